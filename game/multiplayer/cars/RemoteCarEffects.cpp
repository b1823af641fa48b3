/*
 * Turns the state held by a car's controller into light, wiper movement and sound. OnStarted
 * gathers the parts and makes the looping sources; OnFrame then asks once whether the car is
 * visible and passes the answer to its three helpers, so that they agree within a frame. Lamps,
 * horn and siren are copied from the controller, while the engine sound is derived from the speed
 * of the body.
 */
#include "game/multiplayer/cars/RemoteCarEffects.h"

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/RigidBody.h"
#include "framework/core/Core.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/ViewGroupController.h"
#include "game/vehicles/effects/BrakeLights.h"
#include "game/vehicles/effects/CarBlinkers.h"
#include "game/vehicles/effects/PlayerTransparency.h"
#include "game/vehicles/effects/SirenLights.h"
#include "game/vehicles/setup/VehicleAudioProfile.h"
#include "game/vehicles/setup/VehicleAudioProfiles.h"
#include "game/world/weather/RainSystem.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(RemoteCarEffects) {
    c.Base<Component>().FIELD(audioProfile).FIELD(engineRange).FIELD(highestSpeed);
}

namespace {

void KeepPlaying(const RemoteCarEffects::Source& source, bool isOn) {
    // Called every frame, so it acts on a change alone; a loop that is playing must not be started
    // anew.
    if (source && source->IsPlaying() != isOn) isOn ? source->Play() : source->Stop();
}

} // namespace

void RemoteCarEffects::OnStarted() {
    car = Get<MultiplayerCarController>();
    looks = Get<PlayerTransparency>();
    viewGroup = Get<ViewGroupController>();
    blinkers = Get<Kordyn::CarBlinkers>();
    // Searched from the object of the view, not from this one. The car and its view must exist by
    // now.
    brakeLights = car->view->Object().GetAllBelow<Kordyn::BrakeLights>();
    sirenLights = Get<SirenLights>();
    if (auto model = Object().Child("Model")) wipers = model->Get<Animator>();

    Ref<Kordyn::VehicleAudioProfile> profile = Kordyn::VehicleAudioProfiles::GetAudioProfile(audioProfile);
    // Without a profile the three sources stay empty, so whatever is not about sound has to be set
    // up above.
    if (!profile) return;
    engineVolume = profile->engineThrottleVolume;
    // Starts mute, as PlaySounds sets the volume from the load.
    engineSource = CreateLoop(profile->engineThrottleLow, 0);
    carHornSource = CreateLoop(profile->carHorn, profile->hornVolume);
    carSirenSource = CreateLoop(profile->carSiren, profile->sirenVolume);
    if (auto speaker = engineSource ? engineSource->PivRel()->GetBelow<AudioSource>() : nullptr)
        speaker->maxDistance = engineRange;
}

RemoteCarEffects::Source RemoteCarEffects::CreateLoop(const std::string& key, float volume) {
    // An empty key creates no child object either.
    Source source = key.empty() ? nullptr : Core::Audio()->GetAudioSource(key, Object().CreateChild("audio"));
    if (!source) return nullptr;
    source->SetLoop(true);
    source->SetVolume(volume);
    return source;
}

void RemoteCarEffects::OnFrame() {
    bool isShown = looks->IsMeshVisible();
    ShowLamps(isShown);
    Wipe(isShown);
    PlaySounds(isShown);
}

void RemoteCarEffects::ShowLamps(bool isShown) {
    constexpr int dipped = 2;
    // A hidden car is given a default set of lamps, so that the same lines below also reset what
    // was lit.
    MultiplayerCarController::Lamps lamps = isShown ? car->lamps : MultiplayerCarController::Lamps();
    // The emergency light is both blinkers at once.
    blinkers->Switch(lamps.leftBlinker || lamps.emergencyLight, lamps.rightBlinker || lamps.emergencyLight,
                     lamps.headLights ? dipped : 0);
    for (const Handle<Kordyn::BrakeLights>& lights : brakeLights) lights->isBraking = lamps.braking;
    bool flashes = isShown && car->isSirenOn;
    if (sirenLights && sirenLights->IsPlaying() != flashes)
        flashes ? sirenLights->Play() : sirenLights->Stop();
}

// Who is to be seen has the same sky.
void RemoteCarEffects::Wipe(bool isShown) {
    static const ParameterId isOn = ParameterId::Of("IsOn");
    const Handle<::Weather::RainSystem> rain = ::Weather::RainSystem::Instance();
    if (wipers) wipers->Set(isOn, isShown && rain && rain->stormPower > 0);
}

void RemoteCarEffects::PlaySounds(bool isShown) {
    constexpr float loadRate = 4; // per second
    KeepPlaying(carHornSource, isShown && car->isHornOn);
    // Concerns the siren's sound alone; its lights flash for any visible car.
    const bool isAtWheel = viewGroup->ViewCanShow(); // rather than before a window
    KeepPlaying(carSirenSource, isShown && isAtWheel && car->isSirenOn);
    KeepPlaying(engineSource, isShown);
    // The load is kept while the car is hidden, and glides on from there when it is shown again.
    if (!engineSource || !isShown) return;
    // At 17.5 m/s and a highestSpeed of 35 this is 0.5, which once reached gives a pitch of 1.025
    // and 0.675 of the engine volume. highestSpeed must be above zero.
    float wanted = Clamp01(car->myRigidbody->Velocity().Length() / highestSpeed);
    // At 60 frames per second the load covers about a fifteenth of the difference in a frame; the
    // clamp keeps a long frame from overshooting.
    load = Lerp(load, wanted, Clamp01(FrameTime() * loadRate));
    engineSource->SetPitch(Lerp(0.45f, 1.6f, load));
    engineSource->SetVolume(engineVolume * Lerp(0.35f, 1, load));
}

} // namespace Lotmark::Multiplayer
