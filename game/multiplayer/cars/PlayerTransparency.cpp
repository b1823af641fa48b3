/*
 * Swaps the materials of meshes for ghosts and later gives the originals back. SetTransparent
 * decides when, at once or through a delayed routine; SetTransparency does the swap, and GhostOf
 * makes one ghost for each material and keeps it for the next time.
 */
#include "game/multiplayer/cars/PlayerTransparency.h"

#include "engine/render/MeshRenderer.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerTransparency) {
    c.Base<Component>().FIELD(defaultColorTransparent);
}

namespace {

constexpr double ResetDelay = 0.2; // seconds

} // namespace

void PlayerTransparency::SetTransparent(bool transparent, bool immediately) {
    // Otherwise a return to solid that is still waiting would end a ghost asked for since.
    delayedReset.Stop();
    if (transparent || immediately)
        SetTransparency(transparent);
    else if (isTransparent)
        delayedReset = engine::After(ResetDelay, {this, [this] { SetTransparency(false); }});
}

void PlayerTransparency::SetTransparency(bool transparent) {
    // Ghosting twice would store the ghosts as the solid looks.
    if (std::exchange(isTransparent, transparent) == transparent) return;
    for (auto& [renderer, materials] : std::exchange(solidLooks, {})) {
        if (renderer) renderer->SetMaterials(std::move(materials));
    }
    if (!transparent) return;
    for (auto renderer : Object().GetAllBelow<MeshRenderer>(true)) {
        Materials materials = renderer->SharedMaterials();
        solidLooks.emplace_back(renderer, materials);
        for (Ref<Material>& material : materials) material = GhostOf(material);
        renderer->SetMaterials(std::move(materials));
    }
}

Ref<Material> PlayerTransparency::GhostOf(const Ref<Material>& solid) {
    if (!solid) return nullptr;
    Ref<Material>& ghost = ghosts[solid];
    if (ghost) return ghost;
    ghost = Make<Material>(Shader::Find("Custom/TransparentColor"));
    ghost->name = solid->name;
    engine::Color tint = solid->Has(PropertyId::Of("_Color")) ? solid->Color() : defaultColorTransparent;
    // The alpha is the default's in either case: an opaque red (1, 0, 0, 1) becomes (1, 0, 0,
    // 0.2).
    tint.a = defaultColorTransparent.a;
    ghost->Set(PropertyId::Of("_TintColor"), tint);
    return ghost;
}

} // namespace Lotmark
