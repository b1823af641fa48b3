/*
 * Registers the volume group as a resource with two fields.
 */
#include "engine/audio/AudioGroup.h"

namespace engine {

DESCRIBE(AudioGroup) {
    c.Name("AudioGroup").Base<Resource>();
    c.FIELD(name).FIELD(volume);
}

} // namespace engine
