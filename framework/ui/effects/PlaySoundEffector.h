#pragma once

#include "framework/ui/effects/OneShotEffector.h"

namespace Nembrio::Audio {
class ICoreAudioSource;
}

namespace Nembrio::Effects {

// Plays a sound of the audio service.
class PlaySoundEffector final : public OneShotEffector {
    DESCRIBED(PlaySoundEffector)

private:
    bool Fire() override;
    void Silence() override;

    engine::Ref<Audio::ICoreAudioSource> sound;
};

} // namespace Nembrio::Effects
