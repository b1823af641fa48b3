/*
 * Describes the switch of the crash rule for reflection.
 */
#include "game/world/triggers/CrashPoints.h"

namespace Lotmark {

DESCRIBE(CrashPoints) {
    c.FIELD(enabled);
}

} // namespace Lotmark
