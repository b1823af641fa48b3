/*
 * Ties the horn to the press: release, disabling and a change of availability all end in the same
 * Release, which does nothing unless the button is held.
 */
#pragma once

#include "engine/ui/EventHandler.h"
#include "game/controls/hud/CarSoundButton.h"

namespace Steering::UI {

// Sounds the horn while it is held.
class HornButton : public CarSoundButton, public engine::EventHandler {
    DESCRIBED(HornButton)

public:
    static bool CurrentCarHornAvailable();

    void OnPointerDown(engine::PointerEvent& e) override;
    void OnPointerUp(engine::PointerEvent&) override { Release(); }
    void OnDisabled() override { Release(); }

protected:
    bool IsAvailable() const override { return CurrentCarHornAvailable(); }
    void EnableButton(bool state) override;

private:
    void Release();

    // Set by a press and cleared by Release, so a button that was not pressed never stops the
    // horn.
    bool isHeld = false;
};

} // namespace Steering::UI
