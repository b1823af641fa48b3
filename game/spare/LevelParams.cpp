/*
 * Field descriptions for two event parameters that carry a level and a level group as plain
 * strings.
 */
#include "game/spare/LevelParams.h"

namespace Lotmark {

DESCRIBE(LevelParam) {
    c.Base<Nembrio::Events::EventParameterComponent>().FIELD(level);
}
DESCRIBE(LevelGroupParam) {
    c.Base<Nembrio::Events::EventParameterComponent>().FIELD(levelGroup);
}

} // namespace Lotmark
