/*
 * Gives the presentation marks their reflection entries and destructors. The pure virtual
 * destructors keep the marks abstract, but a derived object's destruction still calls them, so
 * each needs a body here or linking fails.
 */
#include "framework/missions/Presentations.h"

#include "engine/reflect/Describe.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(IMissionPresentation) {}
DESCRIBE(IObjectivePresentation) {}
DESCRIBE(IRequirementPresentation) {}
DESCRIBE(IRewardPresentation) {}
DESCRIBE(IChallengePresentation) {}
DESCRIBE(IAchievementTierPresentation) {}

IMissionPresentation::~IMissionPresentation() = default;
IObjectivePresentation::~IObjectivePresentation() = default;
IRequirementPresentation::~IRequirementPresentation() = default;
IRewardPresentation::~IRewardPresentation() = default;
IChallengePresentation::~IChallengePresentation() = default;
IAchievementTierPresentation::~IAchievementTierPresentation() = default;

} // namespace Nembrio::Missions
