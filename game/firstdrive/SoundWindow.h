/*
 * Declares a window whose sliders and toggle mirror the audio service's settings.
 */
#pragma once

#include "framework/ui/controls/Slider.h"
#include "framework/ui/controls/Toggle.h"
#include "framework/ui/windows/StandardWindow.h"

namespace Lotmark::FirstDrive {

// The player's volumes. The audio service saves them.
class SoundWindow final : public Nembrio::UI::StandardWindow {
    DESCRIBED(SoundWindow)

public:
    // Stands for the volume without a sound type; the next two each belong to one type.
    engine::Handle<Nembrio::UI::Slider> master;
    engine::Handle<Nembrio::UI::Slider> effects;
    engine::Handle<Nembrio::UI::Slider> music;
    // Mutes the music without moving its slider.
    engine::Handle<Nembrio::UI::Toggle> playsMusic;

protected:
    void Initialize() override;
};

} // namespace Lotmark::FirstDrive
