/*
 * Describes the sound types by name, under their former type name too, and the audio source
 * interface; DynamicAudioListener is tagged with ServiceIdentifyingType.
 */
#include "engine/reflect/Describe.h"
#include "framework/core/services/ServiceDeclarations.h"
#include "framework/ui/audio/DynamicAudioListener.h"
#include "framework/ui/audio/ICoreAudioSource.h"

namespace Nembrio::Audio {

DESCRIBE(SoundType) {
    c.Formerly("Nembrio.Audio.AudioType");
    c.VALUE(Sfx).VALUE(Music).VALUE(Voice);
}
DESCRIBE(ICoreAudioSource) {}
DESCRIBE(DynamicAudioListener) {
    c.With(Initialization::ServiceIdentifyingType{});
}

} // namespace Nembrio::Audio
