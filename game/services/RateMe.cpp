/*
 * Brings up the rating window once the saved points reach a threshold from the remote
 * configuration. Afterwards the points either go back to 0 for another round or are set to the
 * maximum, which marks the player as settled. RateMeInProgress ties this to the window, which
 * counts its closing as a refusal only while the flag is set.
 */
#include "game/services/RateMe.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IPluginsService.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/services/UIRatemeModal.h"
#include "game/ui/windows/UIWindowsManager.h"

namespace Lotmark {

using namespace engine;

void RateMe::TryDisplayRateMePopup() {
    std::string threshold = Core::Plugins()->Config().GetParameter(MiscConfigNode::rateMeParamName, "-1");
    if (Core::Plugins()->Config().IsInReview() || threshold == "-1") return;
    int points = PropertyManager::Load<int>(MiscConfigNode::rateMePointsPropertyKey);
    Nembrio::Log::InfoFormat("Rate me: {0}/{1}", points, threshold);
    std::optional<int> needed = ParseInt(threshold);
    // A threshold that is not a number counts as none, and points at the maximum mean that the
    // matter is closed.
    if (!needed || points < *needed || points >= MiscConfigNode::rateMeMaxPoints) return;
    // The flag is set only if the window exists, since it is the window's closing that clears it.
    RateMeInProgress = bool(Core::UI()->GetWindow<UI::Game::UIRatemeModal>());
    UIWindowsManager::ShowWindow<UI::Game::UIRatemeModal>();
}

void RateMe::ResetRateMePoints() {
    int refusals = PropertyManager::ChangeIntValueBy(MiscConfigNode::rateMeShownTimesKey, 1);
    int limit =
        ParseInt(Core::Plugins()->Config().GetParameter(MiscConfigNode::rateMeShowLimitParamName, "-1"))
            .value_or(0);
    // A limit that is missing, unreadable or not positive means no limit. With a limit of 3, the
    // third refusal closes the matter.
    if (limit > 0 && refusals >= limit) {
        Nembrio::Log::Info("rateMe timesShown >= remote, setting max");
        return SetRateMeToMax();
    }
    PropertyManager::Save(MiscConfigNode::rateMePointsPropertyKey, 0);
    RateMeInProgress = false;
}

void RateMe::SetRateMeToMax() {
    PropertyManager::Save(MiscConfigNode::rateMePointsPropertyKey, MiscConfigNode::rateMeMaxPoints);
    RateMeInProgress = false;
}

} // namespace Lotmark
