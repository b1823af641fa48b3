/*
 * Checks the configured missions against the rest of the game's data. The first test walks the
 * full mission list and hands texts, currencies and requirements to three small helpers, which
 * report with EXPECT, so a run goes on past a broken reference and can list several. The second
 * compares the order of that list with the solutions of the test player. Both call StartCore()
 * before they touch the mission list or a service.
 */
#include "engine/render/Sprite.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/missions/ChallengesComponent.h"
#include "framework/missions/requirements/RequirementsComponent.h"
#include "framework/missions/rewards/StoreRewards.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/ParkingMissionPresentation.h"
#include "game/missions/objectives/IObjective.h"
#include "game/missions/requirements/ProgressRequirements.h"
#include "game/missions/requirements/VehicleRequirements.h"
#include "tests/app/career/Solutions.h"
#include "tests/support/CoreTest.h"

namespace Lotmark {
namespace {

using namespace engine;
using namespace Nembrio::Missions;
using DeliveredMissionsTest = Nembrio::CoreTest;

// An empty key passes without a lookup. The text itself is thrown away, as only its existence
// matters here.
void ExpectText(const std::string& key) {
    std::string text;
    EXPECT_TRUE(key.empty() || Core::Localization()->TryGetString(key, text)) << "no text " << key;
}

void ExpectCurrencies(const RewardsComponent& pay) {
    for (const Ref<RewardBase>& reward : pay.Rewards()) {
        auto money = As<Presets::CurrencyReward>(reward);
        // The cast gives null for a reward of another kind, which then passes unchecked.
        EXPECT_TRUE(!money || Core::Store()->IsCurrencyDefined(money->rewardedCurrencyId));
    }
}

// The three casts are tried one after the other without an else, so a requirement that fits
// several types is checked as each of them, and one that fits none passes.
void ExpectWhatItNames(const Ref<RequirementBase>& requirement) {
    if (auto earlier = As<Presets::MissionsCompletionRequirement>(requirement)) {
        for (const std::string& id : earlier->requiredMissions)
            EXPECT_TRUE(LevelsConfigHelper::GetMission(id)) << id;
    }
    if (auto starred = As<MissionWithStarsRequirement>(requirement)) {
        for (const auto& each : starred->requiredMissions)
            EXPECT_TRUE(LevelsConfigHelper::GetMission(each.missionId)) << each.missionId;
    }
    if (auto cars = As<IVehicleRequirement>(requirement)) {
        for (const std::string& id : cars->GetAllowedVehiclesID())
            EXPECT_TRUE(VehiclesInfo::GetItem(id)) << id;
    }
}

TEST_F(DeliveredMissionsTest, AllThatTheyNameExists) {
    StartCore();
    for (const Ref<LotmarkMission>& mission : LevelsConfigHelper::GetAllMissions()) {
        // The helpers don't know which mission they look at, so the trace adds its identifier to
        // their failures.
        SCOPED_TRACE(mission->Identifier());
        EXPECT_TRUE(VehiclesInfo::GetItem(mission->defaultVehicle));
        EXPECT_TRUE(mission->Symbol() && mission->Icon());
        for (const auto& list : {mission->levelData.requiredScenes, mission->levelData.scenesToReload}) {
            for (const LevelSceneData& scene : list)
                EXPECT_TRUE(folders.FindContent(scene.sceneName + ".scene.xml")) << scene.sceneName;
        }
        ExpectText(mission->missionTargetToDisplay);
        if (mission->GetPresentation<ParkingMissionPresentation>()) {
            ExpectText(mission->Title());
            ExpectText(mission->Description());
        }
        for (const auto& goals : mission->GetComponents<ObjectivesComponent>()) {
            // Goals without a scoring objective give null and are skipped.
            if (auto scoring = LotmarkMission::GetIObjectiveFromObjectives(goals->Objectives()))
                ExpectText(scoring->GetScoreText());
        }
        for (const auto& pay : mission->GetComponents<RewardsComponent>()) ExpectCurrencies(*pay);
        for (const auto& medals : mission->GetComponents<ChallengesComponent>()) {
            for (const auto& challenge : medals->GetChallenges<ChallengeBase>())
                ExpectCurrencies(*challenge->rewardsComponent);
        }
        for (const auto& needs : mission->GetComponents<RequirementsComponent>())
            std::ranges::for_each(needs->Requirements(), ExpectWhatItNames);
    }
}

// Those who play them one after the other go by his list.
TEST_F(DeliveredMissionsTest, TheTestPlayerHasASolutionForEachAtItsPlace) {
    StartCore();
    // This is a copy, so the erasing below leaves the game's own list whole.
    std::vector<Ref<LotmarkMission>> missions = LevelsConfigHelper::GetAllMissions();
    std::erase_if(missions, [](const Ref<LotmarkMission>& mission) {
        return mission->Identifier() == MiscConfigNode::FirstLevelIdentifier || mission->IsMultiplayer() ||
               mission->IsTimeTrial();
    });
    // Runs to the end of the longer list, so a surplus on either side meets "none" and fails. With
    // 40 missions and 39 solutions, round 40 compares "none" with the last identifier.
    for (std::size_t i = 0; i < std::max(missions.size(), AllMissions().size()); ++i) {
        const std::string delivered = i < missions.size() ? missions[i]->Identifier() : "none";
        const std::string solved = i < AllMissions().size() ? AllMissions()[i].id : "none";
        // Stops at the first mismatch, because one entry too many shifts all that follow and would
        // fail them too.
        ASSERT_EQ(solved, delivered) << "in line " << i + 1 << " of the solutions in Solutions.cpp";
    }
}

} // namespace
} // namespace Lotmark
