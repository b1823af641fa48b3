#include "game/vehicles/effects/HeadLights.h"

#include "engine/physics/Queries.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/SceneLook.h"
#include "game/vehicles/effects/CarBlinkers.h"
#include "game/vehicles/entities/Car.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(HeadLights) {
    c.Base<Component>().FIELD(beam).FIELD(patch).FIELD(patchDistance);
}

namespace {

// Shares of the daylight; between them the street lamps come on too.
constexpr float duskDaylight = 0.55f;
constexpr float dawnDaylight = 0.65f;
constexpr float patchSteps = 64; // so that a slow sunrise does not write to the renderer in every frame

} // namespace

void HeadLights::OnStarted() {
    car = Get<Car>();
    blinkers = Get<Kordyn::CarBlinkers>();
    fullIntensity = beam->intensity;
    ground = LayerMask::Of({"Chanks"});
}

void HeadLights::OnFrame() {
    if (car && !car->IsPlayers()) return;
    float daylight = SceneLook::Active().Daylight();
    if (car) FollowDaylight(daylight);

    float strength = blinkers->FrontStrength();
    bool hasLamps = Quality::Current().lamps > 0;
    beam->intensity = fullIntensity * strength;
    beam->SetEnabled(hasLamps && strength > 0.01f);
    float alpha = hasLamps ? 0 : std::round(strength * Lerp(1, 0.15f, daylight) * patchSteps) / patchSteps;
    ShowPatch(alpha > 0 && LayPatchOnGround() ? alpha : 0);
}

// Only at the change, so the switch is the player's in between.
void HeadLights::FollowDaylight(float daylight) {
    bool wasDark = isDark;
    isDark = daylight < (wasDark ? dawnDaylight : duskDaylight);
    if (isDark != wasDark) car->FrontLights->SetValue(isDark ? 2 : 0);
}

// Fixed to the car, it would dive into the road whenever the nose does.
bool HeadLights::LayPatchOnGround() {
    constexpr float reach = 2.5f; // metres above and below
    constexpr float lift = 0.16f; // clears a kerb
    Vector3 middle = beam->Transform().Position() + Transform().Forward() * patchDistance;
    RayHit hit;
    if (!Raycast(middle + Vector3::Up() * reach, -Vector3::Up(), 2 * reach, {.layers = ground}, hit))
        return false;
    patch->Transform().SetPose(
        hit.point + hit.normal * lift,
        Quaternion::LookRotation(ProjectOnPlane(Transform().Forward(), hit.normal), hit.normal));
    return true;
}

void HeadLights::ShowPatch(float alpha) {
    if (std::exchange(shownAlpha, alpha) == alpha) return;
    patch->Object().SetActive(alpha > 0);
    patchValues.Set(PropertyId::Of("_Alpha"), alpha);
    patch->SetOverrides(patchValues);
}

} // namespace Lotmark
