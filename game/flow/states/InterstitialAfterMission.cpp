/*
 * Prepares an advert when a mission is over and shows it in the level that loads next.
 * TryShowAfterLevelLoaded checks whether one is wanted, caches it and waits for LevelLoaded; a
 * routine then waits until the loading cover is gone. Show skips all of this and shows the advert
 * at once.
 */
#include "game/flow/states/InterstitialAfterMission.h"

#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/config/AppServicesConfig.h"
#include "game/flow/states/LoadingCover.h"
#include "game/services/RateMe.h"

namespace Lotmark::Gameplay {

using namespace engine;

DESCRIBE(InterstitialAfterMission) {
    c.Base<Component>().FIELD(interstitialKey);
}

namespace {

void ShowAdvert(const std::string& key) {
    Core::Adverts()->Interstitials().Show(key);
    Analytics::ExponeaReporterModule::ReportInterstitial(Analytics::AdSource::after_mission);
}

// The window of the result, on which the component sits, is closed by then and may be gone.
Routine ShowInTheWorld(std::string key) {
    co_await Until([] { return LoadingCover::IsGone(); });
    ShowAdvert(key);
}

} // namespace

std::string InterstitialAfterMission::Key() const {
    return interstitialKey.empty() ? AppServicesConfig::Get()->advertAfterMission : interstitialKey;
}

void InterstitialAfterMission::TryShowAfterLevelLoaded() {
    if (Key().empty() || Core::Plugins()->Config().IsInReview()) return;
    if (Moment::IsLesson() || RateMe::RateMeInProgress) return;
    // Tested last, because the exchange uses the skip up: a lesson or a rating in progress doesn't
    // cost the player his spared advert.
    if (std::exchange(skipAd, false)) return;
    Core::Adverts()->Interstitials().Cache(Key());
    armed = GameplayEvents::LevelLoaded.Add([this] {
        // Ended at the first level, or each later one would bring another advert.
        armed.End();
        engine::Start(ShowInTheWorld(Key()));
    });
}

void InterstitialAfterMission::Show() {
    ShowAdvert(Key());
}

} // namespace Lotmark::Gameplay
