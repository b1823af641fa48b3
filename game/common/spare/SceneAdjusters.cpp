/*
 * Four independent components that adjust how a scene is drawn. The lightmap switcher and the fog
 * controller write to the active SceneLook, which is shared by the whole scene, so the last writer
 * wins. The other two work on the objects below their own: one replaces materials at each
 * enabling, one joins meshes at the start.
 */
#include "game/common/spare/SceneAdjusters.h"

#include "engine/input/Input.h"
#include "engine/render/StaticBatch.h"
#include "engine/ui/Graphic.h"
#include "framework/core/logging/Log.h"
#include "game/common/performance/DeviceCatalogues.h"

namespace Performance {

using namespace engine;

DESCRIBE(CustomRenderQueue) {
    c.Base<Component>().FIELD(comparison);
}
DESCRIBE(CustomLightmapSwitcher) {
    c.Base<Component>().FIELD(daylightDir).FIELD(daylightColor).FIELD(nightlightDir).FIELD(nightlightColor);
    c.FIELD(startAsNight).METHOD(LoadDayLightmaps).METHOD(LoadNightLightmaps).METHOD(SwitchLightmaps);
}
DESCRIBE(FogController) {
    c.Base<Component>().FIELD(isFogActive).METHOD(SetValues).METHOD(ChangeActive);
}
DESCRIBE(StaticBatching) {
    c.Base<Component>();
}

void CustomRenderQueue::OnEnabled() {
    for (const Handle<Graphic>& graphic : Object().GetAllBelow<Graphic>()) {
        // A copy, so that other graphics with the same material keep their depth test.
        Ref<Material> own = graphic->MaterialInUse()->Copy();
        own->Set(PropertyId::Of("_DepthCompare"), float(comparison));
        graphic->SetMaterial(own);
    }
}

// If both keys go down in one frame, night wins, since it is installed last.
void CustomLightmapSwitcher::OnFrame() {
    if (input.WentDown(Key('d'))) LoadDayLightmaps();
    if (input.WentDown(Key('n'))) LoadNightLightmaps();
}

void CustomLightmapSwitcher::Install(bool day) {
    // Remembered for SwitchLightmaps, which installs the opposite.
    isDay = day;
    SceneLook::Active().bakedLights = {day ? BakedLight{daylightColor, daylightDir}
                                           : BakedLight{nightlightColor, nightlightDir}};
}

void FogController::OnStarted() {
    SceneLook::Active().hasFog = isFogActive;
    SceneLook::Active().fogMode = IosDevicesConfigHelper::GetFogMode();
    SetValues(IosDevicesConfigHelper::GetFogMultiplier());
}

// A multiplier of 2 gives a start of 80, an end of 200 and a density of 0.02. A larger one thus
// moves the distances away but raises the density.
void FogController::SetValues(float multiplier) {
    Nembrio::Log::InfoFormat("Fog multiplier: {0}", multiplier);
    SceneLook& look = SceneLook::Active();
    look.fogStart = multiplier * 40;
    look.fogEnd = multiplier * 100;
    look.fogDensity = multiplier * 0.01f;
}

// Flips the scene's own flag; isFogActive keeps the value for the start.
void FogController::ChangeActive() {
    SceneLook::Active().hasFog = !SceneLook::Active().hasFog;
}

void StaticBatching::OnStarted() {
    JoinStatic(Object());
}

} // namespace Performance
