/*
 * Blinks a lamp and plays the car's ticking sound while a boolean temporary property is true. The
 * handler of that property subscribes OnUpdate to the host's update event, and OnUpdate picks the
 * image's colour from a second property that holds the time. The sound's key is read from the car
 * when a vehicle is loaded. The playing source is kept in a member, so that pausing and switching
 * off can reach it.
 */
#include "game/controls/hud/UIBlinker.h"

#include "engine/base/Maths.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIBlinker) {
    c.Base<Component>();
    c.FIELD(blinkSpeedMultiplier).FIELD(blinkerPropertyKey).FIELD(timePropertyKey).FIELD(colorOff);
    c.FIELD(colorOn);
}

void UIBlinker::OnCreated() {
    auto isOn = Core::Data()->GetTemporaryProperty<bool>(blinkerPropertyKey);
    isOn->ValueChanged.Add(this, &UIBlinker::Blinker_ValueChanged);
    elapsedTime = Core::Data()->GetTemporaryProperty<float>(timePropertyKey);
    blinkerImage = Get<Image>();
    GameplayEvents::VehicleLoaded.Add(this, &UIBlinker::GetBlinkersSound);
    Moment::isCarPaused.Changed.Add(this, [this](bool isPaused) {
        if (blinkersAudio) isPaused ? blinkersAudio->Pause() : blinkersAudio->Resume();
    });
}

void UIBlinker::GetBlinkersSound() {
    auto sounds = PlayersCar::Vehicle()->GetBelow<Kordyn::SoundController>();
    blinkersSound = sounds ? sounds->blinkers : "";
}

void UIBlinker::Blinker_ValueChanged(bool isOn) {
    if (isOn) {
        if (!blinkersSound.empty()) blinkersAudio = Core::Audio()->Play(blinkersSound);
        Core::TarselHost()->Update.Add(this, &UIBlinker::OnUpdate);
        return;
    }
    StopSound();
    Core::TarselHost()->Update.Remove(this, &UIBlinker::OnUpdate);
    blinkerImage->SetColor(colorOff);
}

void UIBlinker::OnUpdate() {
    // The sine is positive for half of its period: at a multiplier of 10 a full blink takes 2π/10,
    // about 0.63 seconds.
    blinkerImage->SetColor(Sin(elapsedTime->Value() * blinkSpeedMultiplier) > 0 ? colorOn : colorOff);
}

void UIBlinker::StopSound() {
    // The exchange clears the member before the stop, so a second call or a later pause finds
    // nothing to act on.
    if (auto playing = std::exchange(blinkersAudio, nullptr)) playing->Stop();
}

} // namespace Lotmark
