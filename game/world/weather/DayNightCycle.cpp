/*
 * Runs the clock of the day and derives sun, ambient light, sky and fog from it. A loaded vehicle
 * leads to InitLight, which remembers the scene's own light, picks the first hour and may start
 * the cycle. Each tick then advances the hour, announces a change of phase, moves the sun and
 * finally paints sky and fog with the sun's new colour. Rest puts the remembered light back when
 * the driving ends or the component is destroyed.
 */
#include "game/world/weather/DayNightCycle.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "engine/render/SceneLook.h"
#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayState.h"
#include "game/vehicles/PlayersCar.h"
#include "game/world/weather/DayNightDebugClock.h"
#include "game/world/weather/LevelWeather.h"
#include "game/world/weather/RoomSky.h"
#include "game/world/weather/TownSky.h"
#include "game/world/weather/WeatherManager.h"

namespace Lotmark::Weather {

using namespace engine;
using Nembrio::Log;
using ::Weather::TownSky;

DESCRIBE(TimeOfDay) {
    c.VALUE(DUSKTOZENIT).VALUE(ZENITTODAWN).VALUE(NIGHT);
}

DESCRIBE(DayNightCycle) {
    c.Base<Component>().FIELD(sunLight).FIELD(pivotPoint).FIELD(sunriseAngles).FIELD(skyBoxMaterial);
    c.FIELD(curveMultiplier).FIELD(autoStart).FIELD(startingTime).FIELD(cycleTime).FIELD(updateTime);
    c.FIELD(updateTimeNightMultiplier).FIELD(useDebugClock).FIELD(updateClockTime);
    c.FIELD(duskColor).FIELD(zenitColor).FIELD(dawnColor).FIELD(DuskDawnLerpAngle);
    c.FIELD(sunMinIntensity).FIELD(sunMaxIntensity).FIELD(cloudShade).FIELD(shadowIntensityMultiplier);
    c.FIELD(ambientIntensityMultiplier).FIELD(minambientIntensity).FIELD(maxambientIntensity);
    c.FIELD(useFog).FIELD(fogTime).FIELD(minSkyboxExposure).FIELD(zenitLerpAngle);
    c.METHOD(StartCycle).METHOD(StopCycle);
}

namespace {

TimeOfDay PhaseAt(double time) {
    // The night is as long as the other two together: 0.2 is DUSKTOZENIT, 0.3 ZENITTODAWN, and 0.5
    // up to 1 NIGHT.
    if (time < DayNightCycle::quarter) return TimeOfDay::DUSKTOZENIT;
    return time < 2 * DayNightCycle::quarter ? TimeOfDay::ZENITTODAWN : TimeOfDay::NIGHT;
}

void PaintSky(Material& sky, float daylight, const Color& tint) {
    static const PropertyId blendId = PropertyId::Of("_Blend"), tintId = PropertyId::Of("_Tint"),
                            emissionId = PropertyId::Of("_EmissionColor");
    sky.Set(blendId, daylight);
    sky.Set(tintId, tint);
    sky.Set(emissionId, tint);
}

float CloudsOf(const Ref<Material>& sky) {
    static const PropertyId cloudsId = PropertyId::Of("_Clouds");
    return sky ? sky->GetFloat(cloudsId) : 0;
}

} // namespace

void DayNightCycle::OnStarted() {
    GameplayEvents::VehicleLoaded.Add(this, &DayNightCycle::InitLight);
    GameplayEvents::Left.Add(this, &DayNightCycle::Rest);
    // The vehicle may have been loaded before this started listening.
    if (PlayersCar::Vehicle()) InitLight();
}

void DayNightCycle::InitLight() {
    if (!sunLight && !FindSun()) return Log::Warning("Failed to initialize light");
    // Taken only while empty: at a second load the sun already has the colours of the day, and
    // Rest would restore those.
    if (!plainLight) {
        plainLight = {sunLight->Transform().Rotation(),
                      sunLight->color,
                      Look().ambientColor,
                      sunLight->intensity,
                      sunLight->shadowStrength,
                      Look().ambientIntensity};
    }
    // Both town and followsRoom must be set before FirstHour, which reads them.
    town = TownSky::IsShown() ? TownSky::Kept() : nullptr; // a level's own hour stays in the level
    // After the loss of a room the hour goes on with the new car.
    const bool followed = std::exchange(followsRoom, RoomSky::IsShared());
    // Advance sets followsRoom but does not clear it, so a lost room is noticed here. An hour of
    // 0.7 then stays 0.7 instead of falling back to startingTime, unless a level is loading.
    const bool isHandedBack =
        followed && !followsRoom && !GameplayState::Instance()->levelLoader->IsLoading();
    if (!isHandedBack) currentTime = FirstHour();
    sunLight->SetEnabled(true);
    // Set directly and announced without comparison, so listeners hear of the phase even if it is
    // the same as before.
    timeOfDay = PhaseAt(currentTime);
    Handle<WeatherManager> hub = WeatherManager::Instance();
    if (hub) hub->OnTimeOfDayChanged();
    UpdateSun();
    if (hub) hub->OnDayNightCycleInitialized();
    cycleRoutine.Stop();
    // Without autoStart the sun stands still at the first hour until StartCycle is called.
    if (autoStart) StartCycle();
}

// The level's hour comes first, then the room's, then the town's, and startingTime last. A
// negative town hour counts as none.
double DayNightCycle::FirstHour() const {
    if (Handle<LevelWeather> level = LevelWeather::Current()) return level->time;
    if (followsRoom) return RoomHour();
    return town && town->hour >= 0 ? town->hour : startingTime;
}

bool DayNightCycle::FindSun() {
    std::vector<Handle<Light>> lights = Light::All();
    if (lights.empty()) Log::Warning("No directional light on scene with DayNightCycle");
    // A lone light is taken whatever its kind; among several, only directional ones remain.
    if (lights.size() > 1)
        std::erase_if(lights, [](auto& light) { return light->kind != LightKind::Directional; });
    if (!lights.empty()) sunLight = lights.front();
    return bool(sunLight);
}

void DayNightCycle::Rest() {
    cycleRoutine.Stop();
    // Emptied as it is taken, so a second call, as on leaving and then on destruction, changes
    // nothing, and the next load remembers afresh.
    std::optional<PlainLight> plain = std::exchange(plainLight, std::nullopt);
    if (!plain) return;
    // The material is reset even if the sun is already gone, because it does not depend on the
    // light.
    if (skyBoxMaterial) PaintSky(*skyBoxMaterial, 1, Color::White());
    if (!sunLight) return;
    sunLight->Transform().SetRotation(plain->rotation);
    sunLight->color = plain->color;
    sunLight->intensity = plain->intensity;
    sunLight->shadowStrength = plain->shadowStrength;
    Look().ambientColor = plain->ambientColor;
    Look().ambientIntensity = plain->ambientIntensity;
    UpdateFog(false);
}

void DayNightCycle::StartCycle() {
    cycleRoutine.Stop();
    if (!sunLight) return;
    sunLight->Object().SetActive(true);
    cycleRoutine = Start(Cycle());
}

void DayNightCycle::StopCycle() {
    cycleRoutine.Stop();
    if (sunLight) sunLight->Object().SetActive(false);
}

Routine DayNightCycle::Cycle() {
    for (double last = GameTime(); sunLight;) {
        // The time really passed is measured, as a wait can last longer than updateTime. The first
        // pass advances by 0 and so only shows the current hour.
        Advance(GameTime() - std::exchange(last, GameTime()));
        co_await Seconds(updateTime);
    }
}

double DayNightCycle::RoomHour() const {
    return RoomSky::Hour(startingTime, cycleTime, updateTimeNightMultiplier);
}

void DayNightCycle::Advance(double seconds) {
    // With a cycleTime of 30 and a multiplier of 2, the half from sunrise to sunset takes 15
    // seconds and the night 7.5.
    currentTime += seconds * (timeOfDay == TimeOfDay::NIGHT ? updateTimeNightMultiplier : 1) / cycleTime;
    if (RoomSky::IsShared()) {
        constexpr double mostGlide = 0.05;                               // of a day, each second
        if (!std::exchange(followsRoom, true)) currentTime = RoomHour(); // he has just joined
        double way = RoomHour() - currentTime;
        // Takes the shorter way round the day: from 0.05 to 0.95 the difference 0.9 becomes -0.1,
        // so the hour glides back over sunrise.
        way -= std::round(way);
        // A tick of 0.1 seconds corrects by at most 0.005 of a day, so the sun does not visibly
        // leap.
        currentTime += std::clamp(way, -mostGlide * seconds, mostGlide * seconds);
    }
    // Wraps both ends: 1.02 becomes 0.02, and -0.01, which the glide can cause, becomes 0.99.
    currentTime -= std::floor(currentTime);
    // Kept for FirstHour, which resumes from it at the next load in the town.
    if (town && TownSky::IsShown()) town->hour = CurrentTime();
    SetTimeOfDay();
    UpdateSun();
    // Must follow UpdateSun, whose colour goes into the sky and the fog.
    UpdateSkybox();
}

// That of its own scene: while states change, another one is the active one.
SceneLook& DayNightCycle::Look() const {
    for (const Ref<SceneObject>& root : Scene().Roots()) {
        if (Handle<SceneLook> own = root->Get<SceneLook>()) return *own;
    }
    return SceneLook::Active();
}

Color DayNightCycle::SunColor() const {
    // 30 degrees are a third of the quarter, about 0.083. The morning is then halfway between its
    // two colours at about 0.167.
    float time = CurrentTime(), pure = DuskDawnLerpAngle / 90 * quarter;
    if (time <= quarter) return Lerp(duskColor, zenitColor, InverseLerp(pure, quarter, time));
    if (time <= 2 * quarter)
        return Lerp(zenitColor, dawnColor, InverseLerp(quarter, 2 * quarter - pure, time));
    // Spreads the night over 0 to 1: at 0.75 the mix is half and half.
    return Lerp(dawnColor, duskColor, (time - 2 * quarter) * 2);
}

void DayNightCycle::UpdateSun() {
    engine::Transform& sun = sunLight->Transform();
    // The daily turn stands on the left, so it is about the world's axis and not the sun's own.
    // Noon, 0.25, gives 90 degrees.
    sun.SetRotation(Quaternion::AngleAxis(CurrentTime() * 360, Vector3::Forward()) *
                    Quaternion::Euler(sunriseAngles));
    if (pivotPoint) {
        Vector3 pivot = pivotPoint->Position();
        // Uses the direction just set, so it comes after the rotation. The distance to the pivot
        // stays the same.
        sun.SetPosition(pivot - sun.Forward() * Distance(pivot, sun.Position()));
    }
    // With the defaults the full 1.1 holds from 0.2 to 0.3, and sunrise and sunset both give 0.3.
    float intensity = std::clamp(sunMaxIntensity + 0.2f - 4 * std::abs(CurrentTime() - quarter),
                                 sunMinIntensity, sunMaxIntensity);
    // Clouds dim only the direct light; shadows and ambient light below use the unshaded
    // intensity.
    sunLight->intensity = intensity * (1 - cloudShade * CloudsOf(skyBoxMaterial));
    sunLight->shadowStrength = Clamp01(intensity * shadowIntensityMultiplier);
    sunLight->color = SunColor();

    SceneLook& look = Look();
    look.ambientColor = sunLight->color;
    look.ambientIntensity =
        std::clamp(ambientIntensityMultiplier * intensity, minambientIntensity, maxambientIntensity);
}

void DayNightCycle::SetTimeOfDay() {
    TimeOfDay phase = PhaseAt(currentTime);
    // The new phase is stored before anyone is told, since listeners read timeOfDay from here.
    if (std::exchange(timeOfDay, phase) == phase) return;
    if (phase == TimeOfDay::DUSKTOZENIT && useDebugClock && clock) clock->Show(0, sunLight->color);
    if (Handle<WeatherManager> hub = WeatherManager::Instance()) hub->OnTimeOfDayChanged();
}

void DayNightCycle::UpdateSkybox() {
    float time = CurrentTime();
    UpdateFog(useFog && fogTime.x < time && time < fogTime.y);
    if (!skyBoxMaterial) return;
    // The swap puts the material in place and warns only if another one was there.
    if (std::exchange(Look().sky, skyBoxMaterial) != skyBoxMaterial)
        Log::Warning("DayNightCycle.Different material in Render settings, setting skyBoxMaterial");
    // With a multiplier of 2, sunrise gives 0.5 and full daylight is reached at about 0.083, where
    // the sine is 0.5.
    PaintSky(*skyBoxMaterial, InverseLerp(-1, 1, Sin(2 * Pi * time) * curveMultiplier), sunLight->color);
}

void DayNightCycle::UpdateFog(bool isFoggy) {
    // No fog wanted and none remembered: the scene's own settings stay untouched.
    if (!isFoggy && !fogBefore) return;
    SceneLook& look = Look();
    // Remembered on the first foggy tick only, as later ones would find the fog set here.
    if (!fogBefore) fogBefore = {look.hasFog, look.fogColor};
    // Giving the old fog back also empties the memory, so the next foggy spell remembers anew.
    Fog fog = isFoggy ? Fog{true, sunLight->color} : *std::exchange(fogBefore, std::nullopt);
    look.hasFog = fog.isOn;
    look.fogColor = fog.color;
}

// The argument is ignored and all notes are refreshed. They lie in a member because a reference to
// them is returned.
const OrderedMap<std::string, std::string>& DayNightCycle::GetInfo(bool) {
    auto note = [&](const char* key, float value) { statusInfoDictionary.Set(key, Format("{0}", value)); };
    note("CycleTime", cycleTime);
    note("UpdateTime", updateTime);
    note("UpdateTimeNightMultiplier", updateTimeNightMultiplier);
    note("CurrentTime", CurrentTime());
    note("Light intensity", sunLight ? sunLight->intensity : 0);
    note("Ambient intensity", Look().ambientIntensity);
    return statusInfoDictionary;
}

void DayNightCycle::SetClock(Handle<DayNightDebugClock> newClock) {
    // An empty handle leaves the present clock running.
    if (!newClock) return;
    clock = newClock;
    clockRoutine.Stop();
    clockRoutine = Start(RunClock());
}

Routine DayNightCycle::RunClock() {
    // Once this ends, as when useDebugClock is switched off, only another SetClock starts it
    // again.
    while (useDebugClock && clock && sunLight) {
        clock->Show(CurrentTime(), sunLight->color);
        co_await Seconds(updateClockTime);
    }
}

} // namespace Lotmark::Weather
