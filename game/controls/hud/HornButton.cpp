/*
 * Starts the horn on a press and stops it on release, and offers the button only for a car whose
 * profile names a horn.
 */
#include "game/controls/hud/HornButton.h"

#include "game/flow/states/GameplayCommands.h"
#include "game/vehicles/setup/VehicleAudioProfile.h"

namespace Steering::UI {

using namespace engine;

DESCRIBE(HornButton) {
    c.Base<CarSoundButton>();
}

bool HornButton::CurrentCarHornAvailable() {
    Ref<Kordyn::VehicleAudioProfile> profile = CurrentAudioProfile();
    return profile && !profile->carHorn.empty();
}

void HornButton::EnableButton(bool state) {
    // Goes first, so that a horn still sounding does not outlast its button.
    Release();
    CarSoundButton::EnableButton(state);
}

void HornButton::OnPointerDown(PointerEvent&) {
    isHeld = true;
    Lotmark::GameplayCommands::PlayCarHorn();
}

void HornButton::Release() {
    // Clearing the flag in the same step sends one stop for each press, even if release and
    // disabling both come.
    if (std::exchange(isHeld, false)) Lotmark::GameplayCommands::StopCarHorn();
}

} // namespace Steering::UI
