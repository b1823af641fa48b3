/*
 * Keeps what a renderer draws with and tells RenderWorld when it changes. Setters store their
 * value and end in MarkChanged; enabling and disabling add the renderer to RenderWorld and remove
 * it.
 */
#include "engine/render/Renderer.h"

#include "engine/render/drawing/RenderWorld.h"

namespace engine {

DESCRIBE(Renderer) {
    c.Name("Renderer").Base<Component>();
    c.FIELD(materials).FIELD(castsShadows).FIELD(receivesShadows).FIELD(sortingOrder);
}

const std::vector<Ref<Material>>& Renderer::OwnMaterials() {
    if (!ownsMaterials) {
        std::vector<Ref<Material>> copies;
        // Empty slots stay empty, so that materials keep matching their submeshes.
        for (const Ref<Material>& material : materials)
            copies.push_back(material ? material->Copy() : nullptr);
        SetMaterials(std::move(copies));
        // Has to follow SetMaterials, which clears the flag; set earlier, it would be lost and
        // each call would copy again.
        ownsMaterials = true;
    }
    return materials;
}

void Renderer::SetMaterials(std::vector<Ref<Material>> all) {
    materials = std::move(all);
    ownsMaterials = false;
    MarkChanged();
}

void Renderer::SetMaterial(Ref<Material> material) {
    std::vector<Ref<Material>> all = std::move(materials);
    // Makes a first slot when there is none; further slots keep their materials.
    all.resize(std::max<std::size_t>(all.size(), 1));
    all.front() = std::move(material);
    SetMaterials(std::move(all));
}

void Renderer::SetOverrides(const engine::Overrides& values) {
    overrides = values;
    MarkChanged();
}

void Renderer::SetCastsShadows(bool casts) {
    castsShadows = casts;
    MarkChanged();
}
void Renderer::SetSortingOrder(int order) {
    sortingOrder = order;
    MarkChanged();
}

Box Renderer::LocalBounds() const {
    Ref<engine::Mesh> mesh = Mesh();
    return mesh ? mesh->Bounds() : Box();
}

Box Renderer::Bounds() const {
    return Mesh() ? LocalBounds().Transformed(Transform().World()) : Box();
}

void Renderer::Join(Ref<engine::Mesh> whole, int firstSubmesh) {
    joined = std::move(whole);
    joinedSubmesh = firstSubmesh;
    // The version of the place at this moment, against which a later move can be noticed.
    joinedVersion = Transform().Version();
    MarkChanged();
}

void Renderer::LeaveJoined() {
    // Without a joined mesh nothing changes, so RenderWorld is not bothered.
    if (!joined) return;
    joined = nullptr;
    MarkChanged();
}

void Renderer::MarkChanged() {
    RenderWorld::MarkChanged(*this);
}

void Renderer::OnEnabled() {
    RenderWorld::Add(*this);
}
void Renderer::OnDisabled() {
    RenderWorld::Remove(*this);
}

} // namespace engine
