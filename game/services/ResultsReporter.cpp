/*
 * Keeps leaderboards and achievements in step with the player's profile. Signing in, finishing a
 * game and completing a milestone all lead to Report, which sends the whole standing and not just
 * what changed. So whatever was gained while signed out is made up for by the next report after
 * signing in.
 */
#include "game/services/ResultsReporter.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/plugins/interfaces/IGameServices.h"
#include "framework/ui/localization/ShownDistance.h"
#include "game/common/GameplayEvents.h"
#include "game/common/properties/PropertyManager.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/progression/goals/ShownCount.h"
#include "game/progression/milestones/MilestonesHandler.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Localization::ShownDistance;

DESCRIBE(ResultsReporter) {
    // The statistics count a finished mission before they are told.
    c.Base<Nembrio::CoreService>().With(Nembrio::RequiredServices{ClassOf<ExperienceModule>()});
}

namespace {

Nembrio::Plugins::IGameServices& GameServices() {
    return Core::Plugins()->GameServices();
}

// Whole numbers; a distance in metres counts in kilometres.
int ScoreOf(const std::string& statistic) {
    PropertyValue value = PropertyManager::Load(statistic);
    // The stored type decides the unit: a float is metres and is cut to whole kilometres, so
    // 12999.0 gives 12. An int is taken as it is, and other types score 0.
    if (auto* metres = std::get_if<float>(&value)) return static_cast<int>(*metres / 1000);
    auto* count = std::get_if<int>(&value);
    return count ? *count : 0;
}

} // namespace

void ResultsReporter::Initialize() {
    // The function captures nothing, so it can stay installed after the service has ended;
    // Deinitialize does not remove it.
    ShownDistance::convert = [](float kilometres) {
        ShownCount shown = ShownCount::Of(kilometres, kilometres, true);
        return ShownDistance{shown.all, shown.unit};
    };
    following.push_back(GameServices().LoginSuccess.Add(&Report));
    following.push_back(GameplayEvents::GameFinished.Add(&Report));
    following.push_back(Milestones::MilestonesHandler::MilestoneCompleted.Add(&Report));
}

bool ResultsReporter::IsAvailable() {
    return GameServices().IsAvailable();
}

void ResultsReporter::Report() {
    if (!IsAvailable() || !GameServices().IsLoggedIn()) return;
    // The key of a statistic is also the name of its board.
    for (const std::string& statistic : PlayerProfileManager::GetPropertyKeys())
        GameServices().ReportLeaderboardsScore(ScoreOf(statistic), statistic);
    int claimed = PlayerProfileManager::GetPlayerMilestoneLevel();
    // Milestones count from 1: level 3 reports Milestone1 to Milestone3, level 0 reports none.
    for (int milestone = 1; milestone <= claimed; ++milestone)
        GameServices().ReportAchievement(Format("Milestone{0}", milestone), 100.0f);
}

void ResultsReporter::ShowLeaderboards() {
    // Brings the boards up to date before they open. Signed out, it does nothing, and the report
    // then follows from LoginSuccess.
    Report();
    GameServices().ShowLeaderboards(Nembrio::Plugins::TimeScope::All);
}

void ResultsReporter::ShowAchievements() {
    Report();
    GameServices().ShowAchievements();
}

} // namespace Lotmark
