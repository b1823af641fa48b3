/*
 * Hands out the one SimulatedGameStatistics for StandIn, created at the first call and never
 * destroyed.
 */
#include "pluginmanager/partners/SimulatedGameStatistics.h"

namespace partners {

GameStatistics& GameStatistics::StandIn() {
    return SimulatedGameStatistics::Get();
}

SimulatedGameStatistics& SimulatedGameStatistics::Get() {
    static SimulatedGameStatistics& statistics = *new SimulatedGameStatistics;
    return statistics;
}

} // namespace partners
