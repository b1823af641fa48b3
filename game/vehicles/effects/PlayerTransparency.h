#pragma once

#include "engine/render/Renderer.h"

namespace Lotmark {

// Draws an object and all below it as a ghost, by giving each mesh see-through copies of its materials, or
// hides it.
class PlayerTransparency : public engine::Component {
    DESCRIBED(PlayerTransparency)

public:
    // It is see-through while any of these wants that.
    enum class Wish { Own, Camera, Zone }; // a zone's ends with the mission

    engine::Handle<engine::SceneObject> sourceObject; // none: its own
    engine::Handle<engine::SceneObject> spared;       // keeps its materials, with all below it
    engine::Color defaultColorTransparent = {0.2f, 0.2f, 0.2f, 0.2f};

    engine::Event<bool> MeshVisibilityChanged;

    bool IsTransparent() const { return isTransparent; }
    // It turns solid a moment later, unless `immediately`.
    void SetTransparent(bool transparent, bool immediately = false, Wish wish = Wish::Own);
    void ToggleTransparency() { SetTransparent(!isTransparent, true); }

    bool IsMeshVisible() const { return isMeshVisible; }
    void SetMeshVisibility(bool visible);

    void CollectRenderingData(); // after somebody has given its meshes other materials
    int IndexOf(const engine::Renderer& renderer) const; // of its first material; -1
    void UpdateTransparentMaterialColor(int index, const engine::Color& color);

    void OnDestroyed() override { SetTransparency(false); }

private:
    using Materials = std::vector<engine::Ref<engine::Material>>;
    struct Look {
        engine::Handle<engine::Renderer> renderer;
        Materials solid;
        Materials ghost;
        bool wasHidden = false; // by this component
    };

    engine::SceneObject& Source() const { return sourceObject ? *sourceObject : Object(); }
    void Collect(const engine::Handle<engine::Renderer>& renderer);
    void CatchUp();
    void SetTransparency(bool transparent);
    void Show(Look& look) const;
    engine::Ref<engine::Material> GhostOf(const engine::Ref<engine::Material>& solid);

    std::vector<Look> looks;
    Materials carMaterials;            // each once
    Materials carTransparentMaterials; // at the same index
    std::optional<std::uint32_t> collectedTree;
    unsigned wishes = 0; // a bit each
    engine::RunningRoutine delayedReset;
    std::array<engine::Subscription, 3> endingZone;
    bool isTransparent = false;
    bool isMeshVisible = true;
};

} // namespace Lotmark
