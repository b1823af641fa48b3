/*
 * Registers the fields of the timer configuration, from a single offer up to the list of all
 * timers.
 */
#include "game/common/timers/TimersConfig.h"

namespace Lotmark {

DESCRIBE(TimerEntry) {
    c.FIELD(timeForCurrency).FIELD(currency).FIELD(amount).FIELD(timeForVideo).FIELD(videoVariant);
}

DESCRIBE(TimerSettings) {
    c.FIELD(ID).FIELD(baseSettings).FIELD(prolongSettings).FIELD(prologsLimit);
}

DESCRIBE(TimersConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(timers);
}

} // namespace Lotmark
