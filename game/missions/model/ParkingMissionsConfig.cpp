/*
 * Describes the mission lists and their settings for the config, and turns a type name and a key
 * into missions. Since the class is looked up by name, data alone can point to another list, given
 * a class below BaseMissionsConfig.
 */
#include "game/missions/model/ParkingMissionsConfig.h"

#include "engine/render/Sprite.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MultiplierItem) {
    c.FIELD(weight).FIELD(value);
}
DESCRIBE(MultiplierCurve) {
    c.FIELD(items);
}
DESCRIBE(BaseMissionsConfig) {
    c.Base<Nembrio::Missions::MissionsBaseConfig>().FIELD(missions);
}
DESCRIBE(SingleplayerMissionsConfig) {
    c.Base<BaseMissionsConfig>();
}
DESCRIBE(MultiplayerMissionsConfig) {
    c.Base<BaseMissionsConfig>();
}
DESCRIBE(ParkingMissionsConfig) {
    c.Base<BaseMissionsConfig>().FIELD(defaultMissionSymbolPath).FIELD(videoVariantKey);
    c.FIELD(multiplierCurve).FIELD(numberOfMissionsBetweenDoubleRewardsForAdd);
    c.FIELD(maxNumberOfDoubleRewardsDaily);
}
DESCRIBE(MissionConfigData) {
    c.FIELD(configType).FIELD(configKey);
}
DESCRIBE(ActiveMissionsConfigsConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(activeMissionsConfigs).FIELD(refreshConfigsKeys);
}

Ref<Sprite> ParkingMissionsConfig::DefaultSymbol() const {
    return resources.Load<Sprite>(defaultMissionSymbolPath);
}

// An unknown class name, a class that doesn't derive from BaseMissionsConfig, or a node that can't
// be had as that type gives an empty list, not an error. The class is checked before anything is
// deserialized as it.
std::vector<Ref<LotmarkMission>> MissionConfigData::GetMissions() const {
    const Class* type = Registry::Find(configType);
    if (!type || !type->DerivesFrom<BaseMissionsConfig>()) return {};
    auto node = As<BaseMissionsConfig>(Core::Config()->GetDeserializedPropertyTree(*type, configKey));
    return node ? node->missions : std::vector<Ref<LotmarkMission>>();
}

} // namespace Lotmark
