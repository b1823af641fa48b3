#include "game/rewind/recorders/KordynStateRecorder.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(KordynStateRecorder) {
    c.Base<Component>();
}

} // namespace Lotmark
