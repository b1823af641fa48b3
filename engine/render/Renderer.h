#pragma once

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {

// Draws a mesh at the place of its object. Renderers with equal mesh and material share one draw call, also
// when their overrides differ.
class Renderer : public Component {
    DESCRIBED(Renderer)

public:
    // The mesh that is drawn, or none.
    virtual Ref<engine::Mesh> Mesh() const = 0;

    // One material for each submesh. Shared ones may be on other renderers too; own ones are copies, made
    // when first asked for.
    const std::vector<Ref<Material>>& SharedMaterials() const { return materials; }
    Ref<Material> SharedMaterial() const { return materials.empty() ? nullptr : materials.front(); }
    const std::vector<Ref<Material>>& OwnMaterials();
    Ref<Material> OwnMaterial() { return OwnMaterials().empty() ? nullptr : materials.front(); }
    void SetMaterials(std::vector<Ref<Material>> all);
    void SetMaterial(Ref<Material> material); // of the first slot

    // For this renderer only; the material is untouched. They are copied.
    const engine::Overrides& Overrides() const { return overrides; }
    void SetOverrides(const engine::Overrides& values);
    void ClearOverrides() { SetOverrides({}); }

    void SetCastsShadows(bool casts);
    // Other than 0: drawn in this order among particles and canvases.
    int SortingOrder() const { return sortingOrder; }
    void SetSortingOrder(int order);

    // From the pose at the moment of asking, also when hidden, switched off or never drawn. The zero box
    // without a mesh.
    virtual Box LocalBounds() const;
    Box Bounds() const;

    // Whether an enabled camera had it in view in its last picture; mirrors count, shadows do not. The event
    // comes at the start of the next frame.
    bool IsVisible() const { return isVisible; }
    Event<bool> visibilityChanged;

    // For JoinStatic: from now on it draws its part of a mesh that stands in the world, until it moves or
    // gets another mesh.
    void Join(Ref<engine::Mesh> whole, int firstSubmesh);
    void LeaveJoined();

    // To be called after changing what it draws in any other way than through its methods.
    void MarkChanged();

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    friend class RenderWorld;

    std::vector<Ref<Material>> materials;
    engine::Overrides overrides;
    bool ownsMaterials = false;
    Ref<engine::Mesh> joined;
    int joinedSubmesh = 0;
    std::uint32_t joinedVersion = 0; // of the place at which it was joined
    bool castsShadows = true;
    bool receivesShadows = true;
    bool isVisible = false;
    bool toldNoMaterial = false;
    bool isQueued = false; // to be read anew before the next drawing
    int sortingOrder = 0;
    std::uint8_t levels = 0;           // of its group's, in which it shows
    int levelGroup = -1;               // none
    std::vector<std::uint32_t> places; // in the arrays of RenderWorld, one for each submesh
    Renderer* nextOnObject = nullptr;
};

} // namespace engine
