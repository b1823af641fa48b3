#pragma once

#include "engine/base/Color.h"
#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/base/OnlyOne.h"
#include "engine/scene/Component.h"

#include <array>

namespace engine {
class Camera;
class Material;
class ParticleSystem;
class Template;
} // namespace engine

namespace Nembrio::Audio {
class ICoreAudioSource;
}

namespace Weather {

class ScreenDrop;
class TownSky;

// Keeps the clock of the storms, which in a server's room is that of all players, and makes of a storm's
// power rain, clouds, wet ground, sound and drops.
class RainSystem final : public engine::Component, public engine::OnlyOne<RainSystem> {
    DESCRIBED(RainSystem)

public:
    static constexpr float stormDelayModifierInMultiplayer = 3;
    static constexpr const char* thunderAudioKey = "thunder";

    // The storm. Seconds.
    float stormTime = 20;        // its length
    float stormDelay = 20;       // what the clock shows when it begins
    float stormRandomDelay = 60; // how far below 0 the clock may start
    engine::Curve stormCurve;    // the power over 0..1
    bool allowFade = true;       // else it holds once it is at its height

    // Drops on the screen, and on the windscreen in the cabin view.
    engine::Ref<engine::Template> screenDropTemplate;
    int rainOnScreenPooolSize = 20;
    float screenDropDelay = 0.3f; // seconds between two of either kind
    float screenDropLifeTime = 1;
    float screenDropSlip = 0.1f; // share of the car's speed
    int screenDropFrames = 10;
    engine::Color screenDropColor = engine::Color::White();
    float screenDropMinScale = 0.3f;
    float screenDropMaxScale = 1;
    engine::Ref<engine::Template> glassDropTemplate;
    int rainOnGlassPoolSize = 20;
    float glassDropLifeTime = 3;
    float glassDropSlip = 0.01f;
    float glassDropMinScale = 0.03f;
    float glassDropMaxScale = 0.1f;

    // What falls. Metres from the camera.
    engine::Ref<engine::Template> rainParticlesTemplate;
    float maxRainParticlesEmit = 1000; // a second
    float rainHeight = 20;
    float rainForwardOffset = 7;
    float rainInsideForwardOffset = 2.5f;

    engine::Ref<engine::Material> skyMaterial;    // clouds over
    engine::Ref<engine::Material> groundMaterial; // gets wet

    float stormPower = 0;             // 0 to 1
    bool customStormSteering = false; // the clock stands, and the power is what others make it
    bool forceFade = false;           // then it dies away

    engine::Event<> StormEnded;         // it has run its course
    engine::Event<float> SyncStormTime; // the clock was set anew
    engine::Event<> RainBegan;          // the power has left 0,
    engine::Event<> RainStopped;        // and is back there, for whatever reason

    void StartRain(float time); // 0 to 1 along the storm
    void SetStormTime(float seconds);
    float CurrentStormTime() const { return currentStormTime; }
    int ActiveDropCount() const;
    static float Range(float baseMin, float baseMax, float targetMin, float targetMax, float t);

    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    // All drops of one kind.
    struct Drops {
        engine::Handle<engine::SceneObject> parent;
        std::vector<engine::Handle<ScreenDrop>> all;
        float sinceLast = 0; // seconds

        engine::Handle<ScreenDrop> Due(float delay); // an idle one, when the next is to fall
        void DisableAll();
    };

    Drops MakeDrops(std::string name, const engine::Ref<engine::Template>& kind, int count);
    void HandleVehicleLoaded();
    void ShowDrops(bool isCabin);
    void Reset();
    void SetClock(float seconds);
    void StormStep();
    void FollowRoom();
    void EndStorm();
    float PowerNow() const;
    void KeepForTown();
    void Thunder();
    void FollowPower();
    void Dry();
    void SpawnDrops(const engine::Camera& camera);
    void UpdateParticles(const engine::Camera& camera);
    void UpdateSounds();
    void UpdateLook();

    engine::Ref<TownSky> town;
    float currentStormTime = -9999;
    float lastStormPower = 0;
    float shownWetness = 0;
    bool wasShared = false; // the storm was the room's
    bool isCabinView = false;
    Drops screenDrops;
    Drops glassDrops;
    engine::Handle<engine::SceneObject> glassDropPos;
    engine::Handle<engine::SceneObject> emitter;
    engine::Handle<engine::ParticleSystem> rainParticles;
    std::array<engine::Ref<Nembrio::Audio::ICoreAudioSource>, 3> rainAudioSources; // light to heavy
    engine::Ref<Nembrio::Audio::ICoreAudioSource> roofAudioSource;                 // heard in the cabin
};

} // namespace Weather
