/*
 * Switches the siren of the player's car and flashes the button's symbol meanwhile. The state is
 * kept in the steering module's IsSirenOn, not in the button, so all buttons show the same.
 * SetAnimating passes a change to multiplayer, stores it and then works the lights, while OnFrame
 * reads it back to choose the colour.
 */
#include "game/controls/hud/SirenButton.h"

#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/controls/SteeringModule.h"
#include "game/multiplayer/cars/MultiplayerSoundController.h"
#include "game/multiplayer/session/MultiplayerCommands.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/effects/SirenLights.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/setup/VehicleAudioProfile.h"

namespace Steering::UI {

using namespace engine;

namespace {

Handle<Kordyn::SoundController> SoundsOfPlayersCar() {
    return Lotmark::PlayersCar::Vehicle() ? Lotmark::PlayersCar::Vehicle()->soundController : nullptr;
}

} // namespace

DESCRIBE(SirenButton) {
    c.Base<CarSoundButton>().FIELD(flashColors).FIELD(flashTime).FIELD(symbol);
}

bool SirenButton::CurrentCarSirenAvailable() {
    Ref<Kordyn::VehicleAudioProfile> profile = CurrentAudioProfile();
    return profile && !profile->carSiren.empty();
}

bool SirenButton::IsPlaying() {
    return SteeringModule::Instance() && SteeringModule::Instance()->IsSirenOn->Value();
}

void SirenButton::SetAnimating(bool state) {
    // Must come before the property is written, since IsPlaying reads that property. A repeated
    // state makes no multiplayer call, but still reaches the lights.
    if (state != IsPlaying()) {
        state ? Lotmark::Multiplayer::MultiplayerCommands::ToggleSiren()
              : Lotmark::Multiplayer::MultiplayerSoundController::DisableSiren();
    }
    if (SteeringModule::Instance()) SteeringModule::Instance()->IsSirenOn->SetValue(state);
    Handle<Kordyn::SoundController> sounds = SoundsOfPlayersCar();
    Handle<Lotmark::SirenLights> lights = sounds ? sounds->Get<Lotmark::SirenLights>() : nullptr;
    if (!lights) return;
    if (state)
        lights->Play();
    else
        lights->Stop();
}

void SirenButton::Silence() {
    // Without a car there is no source to stop, yet the state is still switched off below.
    Handle<Kordyn::SoundController> sounds = SoundsOfPlayersCar();
    if (sounds && sounds->CarSirenSource) sounds->CarSirenSource->Stop();
    SetAnimating(false);
}

void SirenButton::OnCreated() {
    CarSoundButton::OnCreated();
    originalColor = symbol->Color();
}

void SirenButton::OnFrame() {
    // An empty list must not get to the modulo below, which would divide by zero.
    bool flashes = IsPlaying() && !flashColors.empty();
    // With a flashTime of 0.3 and two colours, 0.7 seconds give step 2 and so the first colour
    // again.
    symbol->SetColor(flashes
                         ? flashColors[std::size_t(Clock::UnscaledTime() / flashTime) % flashColors.size()]
                         : originalColor);
}

} // namespace Steering::UI
