#pragma once

#include "engine/ui/Graphic.h"
#include "game/controls/hud/CarSoundButton.h"

namespace Steering::UI {

// Flashes while the siren is on. The class-wide functions work without any button.
class SirenButton : public CarSoundButton {
    DESCRIBED(SirenButton)

public:
    std::vector<engine::Color> flashColors; // of its symbol, in turn
    float flashTime = 0.3f;                 // seconds for each
    engine::Handle<engine::Graphic> symbol;

    static bool CurrentCarSirenAvailable();
    static bool IsPlaying();              // the player's siren is on
    static void SetAnimating(bool state); // with the car's lights; the sound is for GameplayCommands
    static void Silence();                // sound and lights

    void OnCreated() override;
    void OnFrame() override;

protected:
    bool IsAvailable() const override { return CurrentCarSirenAvailable(); }

private:
    engine::Color originalColor;
};

} // namespace Steering::UI
