/*
 * Keeps a solid and a ghost list of materials for each mesh renderer it has collected, and swaps
 * them as a whole. SetTransparent gathers the wishes and decides when to change, while
 * SetTransparency makes the change. Show brings a renderer in line with both the transparent and
 * the visible state, so the two can overlap in any order. Before an object turns ghostly or
 * hidden, CatchUp collects again if the tree or the materials have changed meanwhile.
 */
#include "game/vehicles/effects/PlayerTransparency.h"

#include "engine/render/BlobShadow.h"
#include "engine/render/CommonProperties.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerTransparency) {
    c.Base<Component>().FIELD(sourceObject).FIELD(spared).FIELD(defaultColorTransparent);
    c.METHOD(ToggleTransparency);
}

namespace {

constexpr double ResetDelay = 0.2; // seconds

} // namespace

void PlayerTransparency::SetTransparent(bool transparent, bool immediately, Wish wish) {
    unsigned bit = 1u << int(wish);
    // If Own and Zone both want it, wishes is 1 | 4 = 5; when Own ends, 4 remains and the object
    // stays see-through, even with `immediately`.
    wishes = transparent ? wishes | bit : wishes & ~bit;
    if (transparent && wish == Wish::Zone) {
        auto end = [this] { SetTransparent(false, true, Wish::Zone); };
        endingZone[0] = GameplayEvents::LevelWillUnload.Add({this, end});
        endingZone[1] = GameplayEvents::GameWillRestart.Add({this, end});
        endingZone[2] = GameplayEvents::GameFinished.Add({this, end});
    }

    // A waiting reset is dropped at each call, so a wish that returns within the delay causes no
    // flicker.
    delayedReset.Stop();
    if (wishes != 0 || immediately)
        SetTransparency(wishes != 0);
    else if (isTransparent)
        delayedReset = engine::After(ResetDelay, {this, [this] { SetTransparency(false); }});
}

void PlayerTransparency::SetTransparency(bool transparent) {
    if (isTransparent == transparent) return;
    // Must run before the flag changes, because CatchUp compares what the renderers wear with the
    // list for the present state.
    if (transparent) CatchUp();
    isTransparent = transparent;
    for (Look& look : looks) Show(look);
    for (const Handle<BlobShadow>& shadow : Source().GetAllBelow<BlobShadow>(true))
        shadow->opacity = transparent ? defaultColorTransparent.a : 1;
}

void PlayerTransparency::SetMeshVisibility(bool visible) {
    if (isMeshVisible == visible) return;
    if (!visible) CatchUp();
    isMeshVisible = visible;
    for (Look& look : looks) Show(look);
    for (const Handle<BlobShadow>& shadow : Source().GetAllBelow<BlobShadow>(true))
        shadow->SetEnabled(visible);
    MeshVisibilityChanged.Raise(visible);
}

void PlayerTransparency::CatchUp() {
    // A renderer is stale if it wears something other than what Show last gave it, which means
    // that somebody else has changed its materials.
    auto isStale = [this](const Look& look) {
        return look.renderer && look.renderer->SharedMaterials() != (isTransparent ? look.ghost : look.solid);
    };
    if (collectedTree != Source().TreeVersion() || std::ranges::any_of(looks, isStale))
        CollectRenderingData();
}

// Drops the looks whose renderers are gone or have left the tree, then takes in the meshes that
// are there now. Known ones keep their entry, and with it their solid materials.
void PlayerTransparency::CollectRenderingData() {
    collectedTree = Source().TreeVersion();
    // What has left, such as a car that was towed, gets its own look back.
    std::erase_if(looks, [this](const Look& look) {
        if (!look.renderer) return true;
        if (look.renderer->Object().IsBelow(Source())) return false;
        if (isTransparent) look.renderer->SetMaterials(look.solid);
        if (look.wasHidden) look.renderer->SetEnabled(true);
        return true;
    });
    for (const Handle<Renderer>& renderer : Source().GetAllBelow<Renderer>(true)) {
        bool isMesh = As<MeshRenderer>(renderer) || As<SkinnedMeshRenderer>(renderer);
        if (isMesh && !(spared && renderer->Object().IsBelow(*spared))) Collect(renderer);
    }
}

void PlayerTransparency::Collect(const Handle<Renderer>& renderer) {
    auto known = std::ranges::find(looks, renderer, &Look::renderer);
    Look& look = known != looks.end() ? *known : looks.emplace_back(Look{renderer, {}, {}});
    const Materials& worn = renderer->SharedMaterials();
    // Only foreign materials become the new solid ones. Without this test, a mesh collected while
    // see-through would have its ghosts taken for solids.
    if (worn != look.ghost && worn != look.solid) {
        look.solid = look.ghost = worn;
        for (Ref<Material>& material : look.ghost) material = GhostOf(material);
    }
    Show(look);
}

void PlayerTransparency::Show(Look& look) const {
    if (!look.renderer) return;
    Renderer& renderer = *look.renderer;
    const Materials& wanted = isTransparent ? look.ghost : look.solid;
    if (renderer.SharedMaterials() != wanted) {
        bool isOneSlot = wanted.size() == 1 && renderer.SharedMaterials().size() == 1;
        isOneSlot ? renderer.SetMaterial(wanted.front()) : renderer.SetMaterials(wanted);
    }

    if (isMeshVisible) {
        // Only what this component switched off comes back on; a renderer that was already
        // disabled when the meshes were hidden stays disabled.
        if (std::exchange(look.wasHidden, false)) renderer.SetEnabled(true);
    } else if (renderer.IsEnabled()) {
        look.wasHidden = true;
        renderer.SetEnabled(false);
    }
}

Ref<Material> PlayerTransparency::GhostOf(const Ref<Material>& solid) {
    if (!solid) {
        Nembrio::Log::ErrorFormat("Object '{0}' has missing material!", Object().Name());
        return nullptr;
    }
    // Meshes that share a material share its ghost too, so a new tint shows on all of them.
    if (auto known = std::ranges::find(carMaterials, solid); known != carMaterials.end())
        return carTransparentMaterials[known - carMaterials.begin()];

    auto ghost = Make<Material>(Shader::Find("Custom/TransparentColor"));
    ghost->name = solid->name;
    // Where a material has both textures, the later one, "_MainTex", wins.
    for (const char* name : {"_ColorTex", "_MainTex"}) {
        PropertyId texture = PropertyId::Of(name);
        if (solid->Has(texture)) ghost->SetMainTexture(solid->GetTexture(texture));
    }
    carMaterials.push_back(solid);
    carTransparentMaterials.push_back(ghost);
    // Both lists must have grown before this, as the index is checked against them. The solid
    // colour gives only its red, green and blue; the alpha is that of the default colour, 0.2
    // unless set otherwise.
    UpdateTransparentMaterialColor(int(carMaterials.size()) - 1,
                                   solid->Has(colorId) ? solid->Color() : defaultColorTransparent);
    return ghost;
}

// Gives -1 for a renderer that was not collected or has no first material. Otherwise the search
// succeeds, because GhostOf enters each solid material when its look is collected.
int PlayerTransparency::IndexOf(const Renderer& renderer) const {
    auto look = std::ranges::find(looks, &renderer, [](const Look& each) { return each.renderer.Get(); });
    if (look == looks.end() || look->solid.empty() || !look->solid.front()) return -1;
    return int(std::ranges::find(carMaterials, look->solid.front()) - carMaterials.begin());
}

void PlayerTransparency::UpdateTransparentMaterialColor(int index, const Color& color) {
    // Lets the -1 of IndexOf pass without effect.
    if (index < 0 || index >= std::ssize(carTransparentMaterials)) return;
    carTransparentMaterials[index]->Set(PropertyId::Of("_TintColor"),
                                        Color{color.r, color.g, color.b, defaultColorTransparent.a});
}

} // namespace Lotmark
