/*
 * Mixes three loops by speed and by what the wheels stand on. OnStarted has the SoundController
 * create them, which puts them among the sources its StopAll ends. Each physics step then sets
 * their volumes from the pace, the shares of wheels on and beside the track, and the controller's
 * presence.
 */
#include "game/vehicles/effects/RollingSounds.h"

#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(RollingSounds) {
    c.Base<Component>();
    c.FIELD(roadKey).FIELD(offRoadKey).FIELD(windKey).FIELD(roadVolume).FIELD(offRoadVolume);
    c.FIELD(windVolume).FIELD(loudestAt);
}

void RollingSounds::OnStarted() {
    sounds = Get<SoundController>();
    dynamics = Get<CarDynamics>();
    axles = Get<Axles>();
    road = sounds->CreateAudioSource(roadKey, true, false);
    offRoad = sounds->CreateAudioSource(offRoadKey, true, false);
    wind = sounds->CreateAudioSource(windKey, true, false);
}

void RollingSounds::OnPhysicsStep() {
    // The three go together: if one key is empty or unknown, none of them is played.
    if (!road || !offRoad || !wind || sounds->IsFinished()) return;
    float onRoad = 0, besideIt = 0; // shares of the wheels
    for (const Handle<Wheel>& wheel : axles->allWheels) {
        // A wheel in the air counts for neither share. Of four wheels with two on the track, one
        // on grass and one lifted, onRoad is 0.5 and besideIt 0.25.
        if (!wheel->onGroundDown) continue;
        (wheel->surfaceType == SurfaceType::track ? onRoad : besideIt) += 1 / float(axles->allWheels.size());
    }
    constexpr float standing = 0.2f; // m/s
    // With loudestAt at 30, a speed of 15.1 m/s gives 14.9 / 29.8 = 0.5. The road's pitch is then
    // 1, and the wind has a quarter of its volume.
    float pace = InverseLerp(standing, loudestAt, dynamics->velo);
    float presence = sounds->Presence();
    road->SetVolume(roadVolume * onRoad * Pow(pace, 0.75f) * presence);
    road->SetPitch(Lerp(0.7f, 1.3f, pace));
    offRoad->SetVolume(offRoadVolume * besideIt * std::sqrt(pace) * presence);
    // The loops were created without being started, and SoundController::PlayLoops does not
    // include them, so these calls also bring them back after Resume.
    road->Play();
    wind->SetVolume(windVolume * pace * pace * presence);
    offRoad->Play();
    wind->Play();
}

} // namespace Kordyn
