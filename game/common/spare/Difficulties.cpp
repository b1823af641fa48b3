/*
 * Describes the fields of the difficulty types, with each difficulty holding its multipliers and
 * retry rules as one nested value.
 */
#include "game/common/spare/Difficulties.h"

namespace Lotmark {

DESCRIBE(DifficultyParams) {
    c.FIELD(timeMultiplier).FIELD(freeRetriesCount).FIELD(infiniteRetries);
    c.FIELD(scaleMultiplier).FIELD(maxPowerMultiplier).FIELD(maxTorqueMultiplier);
}

DESCRIBE(Difficulty) {
    c.Base<Item>().FIELD(id).FIELD(nameLocaleKey).FIELD(parameters);
}

DESCRIBE(DifficultiesConfigNode) {
    // The items are inherited, not declared in the node itself, yet they are listed here.
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}

DESCRIBE(Difficulties) {
    c.Base<Nembrio::CoreService>();
}

} // namespace Lotmark
