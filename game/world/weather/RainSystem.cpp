/*
 * Turns a clock into a storm's power, and the power into what is seen and heard of the rain. In
 * each late frame StormStep takes the power from its own clock, from the room's time or from
 * whoever steers it, and FollowPower compares it with lastStormPower to update sounds, materials
 * and events. Drops and particles are fed while the power is above 0, and drops still alive age on
 * after that. A newly loaded car restarts the clock through Reset, unless a room's storm is to go
 * on.
 */
#include "game/world/weather/RainSystem.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/common/GameplayEvents.h"
#include "game/common/performance/DevicePerformance.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/flow/states/GameplayState.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/weather/LevelWeather.h"
#include "game/world/weather/RoomSky.h"
#include "game/world/weather/ScreenDrop.h"
#include "game/world/weather/TownSky.h"
#include "game/world/weather/WhiteFlashHUD.h"

namespace Weather {

using namespace engine;
using Lotmark::GameplayEvents;
using Lotmark::GameplaySettings;
using Lotmark::GameplayState;
using Lotmark::PlayersCar;
using Lotmark::Cameras::LotmarkCamera;
using Lotmark::Weather::RoomSky;

DESCRIBE(RainSystem) {
    c.Base<Component>();
    c.FIELD(stormTime).FIELD(stormDelay).FIELD(stormRandomDelay).FIELD(stormCurve).FIELD(allowFade);
    c.FIELD(screenDropTemplate).FIELD(rainOnScreenPooolSize).FIELD(screenDropDelay);
    c.FIELD(screenDropLifeTime).FIELD(screenDropSlip).FIELD(screenDropFrames).FIELD(screenDropColor);
    c.FIELD(screenDropMinScale).FIELD(screenDropMaxScale).FIELD(glassDropTemplate);
    c.FIELD(rainOnGlassPoolSize).FIELD(glassDropLifeTime).FIELD(glassDropSlip).FIELD(glassDropMinScale);
    c.FIELD(glassDropMaxScale).FIELD(rainParticlesTemplate).FIELD(maxRainParticlesEmit).FIELD(rainHeight);
    c.FIELD(rainForwardOffset).FIELD(rainInsideForwardOffset).FIELD(skyMaterial).FIELD(groundMaterial);
    c.FIELD(stormPower).FIELD(customStormSteering).FIELD(forceFade).METHOD(StartRain);
}

namespace {

bool IsSlowMachine() {
    using namespace Performance;
    return DevicePerformance::ClassSlowerEqual(DevicePerformanceClass::Slow);
}

// Stretches the delays in a server's room, but not the storm itself: the default delay of 20
// seconds becomes 60, while the storm still lasts 20.
float DelayFactor() {
    return GameplaySettings::IsInServerRoom() ? RainSystem::stormDelayModifierInMultiplayer : 1;
}

Handle<Camera> GameCamera() {
    return PlayersCar::Camera() ? PlayersCar::Camera()->Camera() : nullptr;
}

} // namespace

float RainSystem::Range(float baseMin, float baseMax, float targetMin, float targetMax, float t) {
    return Lerp(targetMin, targetMax, InverseLerp(baseMin, baseMax, t));
}

// Its life.

void RainSystem::OnCreated() {
    if (instance)
        Nembrio::Log::Error("[WeatherSystem] Multiple RainSystems on scene.");
    else
        instance = this;
    // ShowDrops uses the parents of both pools without a check, so they are made here, even for a
    // kind that has no template.
    screenDrops = MakeDrops("ScreenDropParent", screenDropTemplate, rainOnScreenPooolSize);
    glassDrops = MakeDrops("GlassDropParent", glassDropTemplate, rainOnGlassPoolSize);
    if (rainParticlesTemplate) {
        emitter = rainParticlesTemplate->Create(&Object());
        rainParticles = emitter->GetBelow<ParticleSystem>(true);
    }
    auto loop = [](const char* key) {
        auto source = Core::Audio()->GetAudioSource(key);
        if (source) source->SetLoop(true);
        return source;
    };
    // The order matters: UpdateSounds gives each source its part of the power by its place in this
    // array.
    rainAudioSources = {loop("rain_light"), loop("rain_medium"), loop("rain_heavy")};
    roofAudioSource = loop("rain_roof");
}

// Fills a pool once, so that no drop has to be created during the rain. A slow machine gets half,
// 10 instead of 20. The template must carry a ScreenDrop, since the result is used unchecked.
RainSystem::Drops RainSystem::MakeDrops(std::string name, const Ref<Template>& kind, int count) {
    Drops drops{Object().CreateChild(std::move(name)), {}};
    for (int i = IsSlowMachine() ? count / 2 : count; kind && i > 0; --i)
        drops.all.emplace_back(kind->Create(drops.parent)->Get<ScreenDrop>())->Initialize(*this);
    return drops;
}

void RainSystem::OnEnabled() {
    GameplayEvents::VehicleLoaded.Add(this, &RainSystem::HandleVehicleLoaded);
    LotmarkCamera::CabinViewIsSet.Add(this, &RainSystem::ShowDrops);
    // A car loaded before this was enabled sends no further event, so it is handled here.
    if (PlayersCar::Vehicle()) HandleVehicleLoaded();
}

void RainSystem::OnDisabled() {
    GameplayEvents::VehicleLoaded.Remove(this, &RainSystem::HandleVehicleLoaded);
    LotmarkCamera::CabinViewIsSet.Remove(this, &RainSystem::ShowDrops);
    // Without late frames nothing would fade the sounds or end the drops, so everything is stopped
    // at once.
    Dry();
}

void RainSystem::OnDestroyed() {
    auto end = [](auto& source) {
        if (source && source->Clip()) Core::Audio()->DeleteCoreAudioSource(source);
    };
    std::ranges::for_each(rainAudioSources, end);
    end(roofAudioSource);
}

void RainSystem::HandleVehicleLoaded() {
    // A fade that was forced during the last drive must not eat up the next storm.
    forceFade = false;
    glassDropPos = PlayersCar::Vehicle()->Object().FindBelow("DropPos");
    const Ref<LotmarkCamera>& camera = PlayersCar::Camera();
    ShowDrops(camera && camera->IsCabinView());
    // After the loss of a room the storm goes on with the new car.
    if (wasShared && !GameplayState::Instance()->levelLoader->IsLoading()) return;
    // FollowRoom derives clock and power from the room's time in each step, so nothing is drawn by
    // lot here. Steering has to end, though, or StormStep would return before it reaches the room.
    if (RoomSky::IsShared())
        customStormSteering = false;
    else
        Reset();
}

void RainSystem::OnLateFrame() {
    Handle<Lotmark::CompoundVehicle> vehicle = PlayersCar::Vehicle();
    Handle<Camera> camera = GameCamera();
    if (!vehicle || !camera) return;
    // Outside of play the storm's clock stands, but the power is still followed below, so a change
    // made by others shows.
    if (GameplayState::Instance()->GameState() == Lotmark::GameState::Playing) StormStep();
    // Has to come before FollowPower, which overwrites lastStormPower and with it the sign that
    // the rain is just beginning.
    if (lastStormPower <= 0 && stormPower > 0) Thunder();
    FollowPower();
    if (stormPower > 0) {
        SpawnDrops(*camera);
        UpdateParticles(*camera);
    }
    // Asked apart from the power, because drops that fell before the end of the rain still have to
    // live out their time.
    if (ActiveDropCount() == 0) return;
    const engine::Transform& eye = camera->Transform();
    screenDrops.parent->Transform().SetPose(eye.ToWorld({0, 0, rainForwardOffset}), eye.Rotation());
    if (glassDropPos)
        glassDrops.parent->Transform().SetPose(glassDropPos->Transform().Position(),
                                               glassDropPos->Transform().Rotation());
    for (const Drops* drops : {&screenDrops, &glassDrops}) {
        for (const Handle<ScreenDrop>& drop : drops->all) drop->Advance(vehicle->Velocity());
    }
}

// The clock.

void RainSystem::Reset() {
    forceFade = customStormSteering = false;
    // Ends the old storm in full, so that lastStormPower is 0 and listeners hear of the stop
    // before a new clock is set.
    Dry();
    float chance = Random::Shared().Value();
    // Alone, a chance of 0.5 gives a share of 0.55, so the clock starts at -33 and the storm
    // begins 53 seconds later. In a room the same chance gives 0.75 of the tripled 180, so -135,
    // and 195 seconds to wait.
    float share = GameplaySettings::IsInServerRoom() ? Lerp(0.5f, 1, chance) : Clamp01(chance + 0.05f);
    town = TownSky::IsShown() ? TownSky::Kept() : nullptr; // a level's own storm stays in the level
    const bool goesOn = town && town->hasStormClock;
    SetClock(goesOn ? town->stormClock : -share * stormRandomDelay * DelayFactor());
    // FollowPower brings lastStormPower level with stormPower, so the next late frame sees no rise
    // from 0 and leaves out Thunder.
    if (goesOn) {
        stormPower = PowerNow();
        FollowPower(); // no thunder announces a storm that has gone on
    }

    // Comes last, so that the level's weather overrides both the drawn clock and the town's. While
    // steering is custom, StormStep leaves the power alone, and it holds.
    if (auto level = Lotmark::Weather::LevelWeather::Current()) {
        customStormSteering = true;
        stormPower = Clamp01(level->stormPower);
        FollowPower(); // it has been raining for a while, so no thunder announces it
    }
}

// Moves the clock to a point within the storm: with the defaults, 0.5 sets it to 30 when alone.
// The power follows at the next StormStep. In a shared room that step overwrites the clock again.
void RainSystem::StartRain(float time) {
    customStormSteering = false;
    SetClock(stormDelay * DelayFactor() + stormTime * time);
}

// Unlike SetClock it raises no SyncStormTime, so a listener of that event can call it without
// setting off another.
void RainSystem::SetStormTime(float seconds) {
    currentStormTime = seconds;
    customStormSteering = false;
}

void RainSystem::SetClock(float seconds) {
    currentStormTime = seconds;
    SyncStormTime.Raise(seconds);
}

void RainSystem::StormStep() {
    if (customStormSteering) {
        // Loses a hundredth per frame, not per second, and drops to 0 once it would reach 0.1,
        // since it would otherwise only approach 0. From full power that takes 230 frames.
        // forceFade has no effect unless customStormSteering is set too.
        if (forceFade) stormPower = stormPower * 0.99f > 0.1f ? stormPower * 0.99f : 0;
        return;
    }
    // At full height without allowFade the clock stands as well, so the end of the storm is not
    // reached.
    if (stormPower >= 1 && !allowFade) return;
    bool isShared = RoomSky::IsShared();
    // FollowRoom counted with a delay of 60, but outside the room it is 20 again. Five seconds
    // into a storm the clock shows 65, and taking off 40 gives 25, which is the same point. The
    // exchange lets this happen once for each loss of the room.
    if (std::exchange(wasShared, isShared) && !isShared)
        currentStormTime -= stormDelay * (stormDelayModifierInMultiplayer - 1); // the storm goes on
    if (isShared) return FollowRoom();
    currentStormTime += FrameTime();
    KeepForTown();
    stormPower = PowerNow();
    if (currentStormTime >= stormDelay * DelayFactor() + stormTime) EndStorm();
}

// Reads the curve at the clock's place in the storm: with a delay of 20 and a length of 20, a
// clock of 30 gives 0.5. Before the storm the place is clamped to 0, so the wait is dry only if
// the curve starts at 0.
float RainSystem::PowerNow() const {
    const float progress = (currentStormTime - stormDelay * DelayFactor()) / stormTime;
    return Clamp01(stormCurve.Evaluate(Clamp01(progress)));
}

// Saves the clock for the next Reset in the town. It writes nothing if Reset found no town, or if
// the town is no longer shown.
void RainSystem::KeepForTown() {
    if (!town || !TownSky::IsShown()) return;
    town->stormClock = currentStormTime;
    town->hasStormClock = true;
}

void RainSystem::FollowRoom() {
    // Read before the power is replaced, so that the end is reported in the step that leaves the
    // storm. With a curve that ends at 0, later steps find no rain and stay silent.
    bool wasRaining = stormPower > 0;
    double begun =
        RoomSky::SinceStormBegan(stormDelay * DelayFactor(), stormRandomDelay * DelayFactor(), stormTime);
    // Puts the room's time on the scale of the own clock, where a storm begins at the delay, so
    // that CurrentStormTime means the same in both cases.
    currentStormTime = float(begun) + stormDelay * DelayFactor();
    stormPower = Clamp01(stormCurve.Evaluate(Clamp01(float(begun) / stormTime)));
    if (wasRaining && begun >= stormTime) StormEnded.Raise();
}

// Alone, the clock then stands until a new car, StartRain or SetStormTime releases it. In a room
// it runs on towards the next storm. The kind of drops that is hidden in this view is cleared at
// once, while the visible ones fade out by themselves.
void RainSystem::EndStorm() {
    customStormSteering = !GameplaySettings::IsInServerRoom();
    SetClock(-Random::Shared().Range(0.0f, stormRandomDelay * DelayFactor()));
    // Must follow SetClock: the town would otherwise keep a clock past the storm's end, and the
    // next visit would end that storm a second time.
    KeepForTown();
    StormEnded.Raise();
    (isCabinView ? screenDrops : glassDrops).DisableAll();
}

// What the power does.

void RainSystem::Thunder() {
    Core::Audio()->Play(thunderAudioKey);
    Handle<WhiteFlashHUD> flash = Core::UI()->GetWindow<WhiteFlashHUD>();
    if (flash && !IsSlowMachine()) flash->Show();
}

// Passes a changed power on. The step that reaches 0 still runs through sounds and look, which
// silences the sources and dries the ground. From dry to dry there is nothing to do.
void RainSystem::FollowPower() {
    bool wasRaining = std::exchange(lastStormPower, stormPower) > 0;
    if (!wasRaining && stormPower <= 0) return;
    UpdateSounds();
    UpdateLook();
    if (!wasRaining) RainBegan.Raise();
    if (stormPower > 0) return;
    if (rainParticles) rainParticles->Stop();
    RainStopped.Raise();
}

void RainSystem::Dry() {
    stormPower = 0;
    FollowPower();
    // FollowPower merely stops the particles, and does not even do that if it was dry already, so
    // the ones left are removed here.
    if (rainParticles) rainParticles->Clear();
    screenDrops.DisableAll();
    glassDrops.DisableAll();
}

// Each of the three layers swells and fades within its third of the power, and a ninth beyond. Who sits in
// the car hears less of them, and drops on its roof.
void RainSystem::UpdateSounds() {
    constexpr float throughGlass = 0.35f;
    auto sound = [](const auto& source, float volume) {
        if (!source) return;
        source->SetVolume(volume);
        // Started only if silent, as this runs in every frame of rain.
        if (volume > 0 && !source->IsPlaying()) source->Play();
        if (volume == 0 && source->IsPlaying()) source->Stop();
    };
    float power = Clamp01(stormPower - FrameTime()), count = float(rainAudioSources.size()), layer = 0;
    for (const auto& source : rainAudioSources) {
        // The ranges are 0 to 4/9, 1/3 to 7/9 and 2/3 to 10/9. At a power of 0.5 the first layer
        // is past its end, the second is at 0.375 and at full volume, and the third has not begun.
        // As the last range ends beyond 1, heavy rain is still loud at full power.
        float within = InverseLerp(layer / count, (layer + 1) / count + 1 / (3 * count), power);
        // The doubled sine is clamped, which holds full volume from a sixth to five sixths of the
        // range. Past the end the volume is set to exactly 0, because a source is stopped at no
        // other value.
        float volume = within < 1 ? Clamp01(2 * Sin(Pi * within)) : 0;
        ++layer;
        sound(source, isCabinView ? throughGlass * volume : volume);
    }
    sound(roofAudioSource, isCabinView ? power : 0);
}

void RainSystem::UpdateLook() {
    static const PropertyId cloudsId = PropertyId::Of("_Clouds"), glossId = PropertyId::Of("_Gloss");
    // The sky is fully clouded at half power already: 0.3 gives 0.6, and 0.5 gives 1.
    if (skyMaterial) skyMaterial->Set(cloudsId, Clamp01(2 * stormPower));

    // In steps, because the whole town is read anew when its material changes.
    constexpr float steps = 16;
    // A power of 0.3 becomes 5/16. Below 1/32 it rounds to 0, and the ground counts as dry.
    float wetness = std::round(stormPower * steps) / steps;
    // The material is tested first, so that a wetness is not noted as shown while there is nothing
    // to show it on.
    if (!groundMaterial || std::exchange(shownWetness, wetness) == wetness) return;
    groundMaterial->Set(glossId, wetness);
    groundMaterial->SetKeyword("GLOSS_OFF", wetness == 0);
}

void RainSystem::UpdateParticles(const Camera& camera) {
    if (!rainParticles) return;
    // Takes the camera's turn about the vertical alone, so the rain stays ahead and overhead when
    // the view tilts up or down.
    Quaternion heading = Quaternion::Euler(0, camera.Transform().Angles().y, 0);
    Vector3 offset{0, rainHeight, isCabinView ? rainInsideForwardOffset : rainForwardOffset};
    emitter->Transform().SetPose(camera.Transform().Position() + heading * offset, heading);
    rainParticles->rate = maxRainParticlesEmit * stormPower;
    rainParticles->Play();
}

// Drops.

void RainSystem::ShowDrops(bool isCabin) {
    // Both pools live on, and just one parent is active. Drops under the other one still age in
    // Advance and become idle again.
    isCabinView = isCabin;
    screenDrops.parent->SetActive(!isCabin);
    glassDrops.parent->SetActive(isCabin);
}

void RainSystem::SpawnDrops(const Camera& camera) {
    // Without a DropPos on the car there is no place for drops on the glass, so the cabin view
    // goes without them.
    if (isCabinView && !glassDropPos) return;
    Handle<ScreenDrop> drop = (isCabinView ? glassDrops : screenDrops).Due(screenDropDelay);
    if (!drop) return;
    Random& chance = Random::Shared();
    Vector3 inView =
        isCabinView ? Vector3{chance.Range(0.2f, 0.8f), chance.Range(0.5f, 0.9f), rainInsideForwardOffset}
                    : Vector3{chance.Range(-1.0f, 1.0f), chance.Range(-1.0f, 1.0f), rainForwardOffset};
    // The point is taken back into the camera's own axes and loses its depth, which the parent of
    // the drops supplies when OnLateFrame places it.
    Vector3 place = camera.Transform().ToLocal(camera.ViewportToWorld(inView));
    drop->Spawn({place.x, place.y, 0});
}

int RainSystem::ActiveDropCount() const {
    auto isAlive = [](const Handle<ScreenDrop>& drop) { return drop->IsAlive(); };
    return int(std::ranges::count_if(screenDrops.all, isAlive) +
               std::ranges::count_if(glassDrops.all, isAlive));
}

// Gives out at most one drop a frame. If none is idle the waiting time is kept, so the next drop
// to end is used again at once.
Handle<ScreenDrop> RainSystem::Drops::Due(float delay) {
    sinceLast += FrameTime();
    if (sinceLast < delay) return nullptr;
    auto idle = std::ranges::find_if(all, [](const Handle<ScreenDrop>& drop) { return !drop->IsAlive(); });
    if (idle == all.end()) return nullptr;
    sinceLast = 0;
    // Moves the chosen drop to the end, where it is returned from: with the first of a, b, c idle,
    // the order becomes b, c, a.
    std::rotate(idle, idle + 1, all.end()); // each takes its turn
    return all.back();
}

void RainSystem::Drops::DisableAll() {
    sinceLast = 0;
    for (const Handle<ScreenDrop>& drop : all) {
        if (drop) drop->DisableDrop();
    }
}

} // namespace Weather
