#include "framework/ui/effects/PlaySoundEffector.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/effects/EffectorKinds.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

DESCRIBE(PlaySoundEffector) {
    c.Base<OneShotEffector>();
}

bool PlaySoundEffector::Fire() {
    const std::string& key = DataAs<PlaySoundEffectorData>().SoundKey();
    if (key.empty()) {
        Log::Error("Audio key is not filled", this);
        return false;
    }
    if (Core::Audio()) sound = Core::Audio()->Play(key);
    return true;
}

void PlaySoundEffector::Silence() {
    if (sound && sound->IsPlaying()) sound->Stop();
    sound = nullptr;
}

} // namespace Nembrio::Effects
