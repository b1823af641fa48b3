/*
 * Connects the sliders and the toggle to the audio service. Each change by the player is passed on
 * at once, with no step to confirm it.
 */
#include "game/firstdrive/SoundWindow.h"

#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/SoundType.h"

namespace Lotmark::FirstDrive {

using Nembrio::Audio::SoundType;

DESCRIBE(SoundWindow) {
    c.Base<Nembrio::UI::StandardWindow>().FIELD(master).FIELD(effects).FIELD(music).FIELD(playsMusic);
}

void SoundWindow::Initialize() {
    StandardWindow::Initialize();
    master->SetValue(Core::Audio()->GetVolume());
    effects->SetValue(Core::Audio()->GetVolume(SoundType::Sfx));
    music->SetValue(Core::Audio()->GetVolume(SoundType::Music));
    playsMusic->SetIsOn(!Core::Audio()->IsMuted(SoundType::Music));

    // Subscribed only after the controls have been filled, so that filling them does not write the
    // values back.
    master->ValueChanged.Add(this, [](float volume) { Core::Audio()->SetVolume(volume); });
    effects->ValueChanged.Add(this, [](float volume) { Core::Audio()->SetVolume(volume, SoundType::Sfx); });
    music->ValueChanged.Add(this, [](float volume) { Core::Audio()->SetVolume(volume, SoundType::Music); });
    // The toggle says that music plays while the service keeps whether it is muted, hence the
    // negation here and on reading.
    playsMusic->ValueChanged.Add(this, [](bool on) { Core::Audio()->SetMute(!on, SoundType::Music); });
}

} // namespace Lotmark::FirstDrive
