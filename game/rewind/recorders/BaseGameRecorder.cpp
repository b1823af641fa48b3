#include "game/rewind/recorders/BaseGameRecorder.h"

namespace Lotmark {

DESCRIBE(BaseGameRecorder) {}

} // namespace Lotmark
