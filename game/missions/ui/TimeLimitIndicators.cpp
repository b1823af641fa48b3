#include "game/missions/ui/TimeLimitIndicators.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TimeLimitIndicator) {
    c.Base<Component>();
}
DESCRIBE(MedalTimeLimitIndicator) {
    c.Base<Component>();
}

} // namespace Lotmark
