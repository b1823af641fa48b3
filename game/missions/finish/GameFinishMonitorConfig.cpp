/*
 * Names the fields of the finish settings for the engine's descriptions and fetches the settings
 * from the core configuration.
 */
#include "game/missions/finish/GameFinishMonitorConfig.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace GameFinishMonitor::Config {

using namespace engine;

DESCRIBE(Subcondition) {
    c.FIELD(controller);
}
DESCRIBE(ConditionGroup) {
    c.FIELD(element).FIELD(controller).FIELD(priority).FIELD(subconditions);
}
DESCRIBE(GameFinishMonitorConfig) {
    c.Base<Lotmark::ResourcePathConfig>().FIELD(playerLayer).FIELD(maxAngle).FIELD(groups);
}

// Without delivered settings the caller gets a new object with no groups and a maxAngle of 15,
// never null.
Ref<GameFinishMonitorConfig> GameFinishMonitorConfig::Current() {
    auto delivered = Core::Config()->GetDeserializedPropertyTree<GameFinishMonitorConfig>(configKey);
    return delivered ? delivered : Make<GameFinishMonitorConfig>();
}

} // namespace GameFinishMonitor::Config
