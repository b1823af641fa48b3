/*
 * Lists the bases and the four text fields of one presentation that serves requirements,
 * objectives, rewards, challenges and achievement tiers alike.
 */
#include "framework/missions/spare/DescriptivePresentation.h"

namespace Nembrio::Missions::Presets {

using namespace engine;

DESCRIBE(DescriptivePresentation) {
    c.Base<Described, IRequirementPresentation, IObjectivePresentation, IRewardPresentation,
           IChallengePresentation, IAchievementTierPresentation>();
    c.FIELD(titleLocaleKey).FIELD(descriptionLocaleKey).FIELD(localizedTitle).FIELD(localizedDescription);
}

} // namespace Nembrio::Missions::Presets
