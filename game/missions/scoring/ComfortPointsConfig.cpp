/*
 * Describes the fields of the scoring configuration to the engine, and gives access to the
 * configured node and to the two shared totals whose keys it holds.
 */
#include "game/missions/scoring/ComfortPointsConfig.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/catalogues/Catalogue.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ComfortPointSetting::KeyValuePair) {
    c.FIELD(key).FIELD(value);
}
DESCRIBE(ComfortPointSetting) {
    c.FIELD(key).FIELD(enabled).FIELD(baseRewardValue).FIELD(basePenaltyValue).FIELD(minRewardInterval);
    c.FIELD(minPenaltyInterval).FIELD(messageHeaderKey).FIELD(messageCorrectTextKey);
    c.FIELD(messageIncorrectTextKey).FIELD(messageIconPath).FIELD(data);
}
DESCRIBE(ComfortPointsConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(timePropertyKey).FIELD(positivePointsKey);
    c.FIELD(negativePointsKey).FIELD(regenerationTime).FIELD(maxNegativePoints).FIELD(maxPositivePoints);
    c.FIELD(invulnerabilityTime).FIELD(comfortPointSettings);
}

Ref<ComfortPointsConfig> ComfortPointsConfig::Get() {
    // May be null; ComfortPoints::Initialize then works with a node of default values.
    return ReadCatalogueNode<ComfortPointsConfig>();
}

// The key picks the property, so the rules and ComfortPoints meet in the same total as long as
// their nodes have the same key.
Ref<Nembrio::SmartProperty<int>> ComfortPointsConfig::PositivePoints() const {
    return Core::Data()->GetTemporaryProperty<int>(positivePointsKey);
}

Ref<Nembrio::SmartProperty<int>> ComfortPointsConfig::NegativePoints() const {
    return Core::Data()->GetTemporaryProperty<int>(negativePointsKey);
}

} // namespace Lotmark
