/*
 * Describes the achievement nodes for serialization and makes a node's validity depend on its
 * achievements as well as on ConfigNode's own check, with the node's key and class name as the
 * label.
 */
#include "framework/missions/achievements/AchievementsConfig.h"

#include "engine/base/Format.h"
#include "framework/core/serialization/Attributes.h"

namespace Nembrio::Missions::Achievements {

using namespace engine;

DESCRIBE(AchievementsBaseConfig) {
    c.Base<Config::ConfigNode>().With(Serialization::EncodeInstanceTypeToJson{});
}
DESCRIBE(AchievementsConfig) {
    c.Base<AchievementsBaseConfig>().FIELD(achievements);
}

bool AchievementsBaseConfig::IsValid() const {
    return ConfigNode::IsValid() &&
           AreValid(Format("The node \"{0}\" ({1})", Key(), GetClass().ShortName()), Achievements());
}

} // namespace Nembrio::Missions::Achievements
