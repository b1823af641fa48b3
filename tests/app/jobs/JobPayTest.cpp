/*
 * Checks what generated jobs pay, which limits their medals have and which kinds are dealt, with
 * the core services running but no level loaded. Instead of driving, PayAfter starts a job, sets
 * the shared clock and marks the route as visited, then reads how far the Gold has risen. The
 * career is imitated by adding completed missions to the shared list, so its length only grows
 * within a test.
 */
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/missions/rewards/StoreRewards.h"
#include "game/common/properties/PropertyManager.h"
#include "game/common/properties/SharedProperties.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/generation/GeneratedComponents.h"
#include "game/missions/generation/SingleplayerMissionsGenerator.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/objectives/LotmarkTargetTimeObjective.h"
#include "game/missions/objectives/WaypointObjective.h"
#include "tests/support/CoreTest.h"

namespace Lotmark {
namespace {

using namespace engine;
using namespace Nembrio::Missions;

// Jobs without their levels.
class JobPayTest : public Nembrio::CoreTest {
protected:
    using Jobs = SingleplayerMissionsGenerator;

    JobPayTest() { StartCore(); }

    static void WinCareerMissions(int count) {
        // The count is a total, not an addition: going from 3 to 24 adds 21 missions, and asking
        // for 3 again adds none.
        while (LevelsConfigHelper::CountCompletedStandardMissions() < count) {
            auto mission = Make<LotmarkMission>("won");
            mission->GetData().completionCount = 1;
            mission->GetData().status = MissionStatus::Completed;
            LevelsConfigHelper::GetAllMissions().push_back(mission);
        }
    }
    static Ref<GeneratedMission> NewJob() {
        return Jobs::GetDataFromTemplate(*Jobs::GetMissionTypeData("job-route"));
    }
    static float LimitOf(const ObjectivesComponent& goals) {
        return goals.GetFirstObjective<LotmarkTargetTimeObjective>()->timeLimit;
    }

    // The Gold that a new job pays when it is won after this share of its time.
    static int PayAfter(float share) {
        Ref<GeneratedMission> job = NewJob();
        auto goals = job->GetFirstComponent<ObjectivesComponent>();
        std::int64_t before = Core::Store()->GetCurrencyCount("Gold");
        // The clock is shared by all jobs, so it has to be back at zero before this one starts, or
        // the time of the last run would count.
        SharedProperties::ElapsedTime()->SetValue(0);
        job->StartTracking();
        job->Start();
        SharedProperties::ElapsedTime()->SetValue(share * LimitOf(*goals));
        auto route = goals->GetFirstObjective<WaypointObjective>();
        route->GetData().visitedAll = true;
        // The update notices the flag and completes the route, and the pay follows from that. The
        // clock has to be set before it.
        route->Update();
        job->StopTracking();
        return int(Core::Store()->GetCurrencyCount("Gold") - before);
    }
};

TEST_F(JobPayTest, PayGrowsWithTheCareerAndComesEveryTime) {
    struct Run {
        int careerMissions;
        float share;
        int pay;
    };
    // The rows have to stay in order of career. At 3 missions 0.59 of the limit pays more than
    // 0.61, and the same row twice shows that a repeated win pays in full. At 24 missions the best
    // pay needs less than 0.46, and 60 missions bring no more than 24.
    for (Run run : {Run{0, 0.5f, 720},
                    {3, 0.9f, 400},
                    {3, 0.61f, 560},
                    {3, 0.59f, 720},
                    {3, 0.59f, 720},
                    {3, 1.1f, 0},
                    {3, 0.76f, 400},
                    {24, 0.46f, 2030},
                    {24, 0.44f, 2610},
                    {60, 0.44f, 2610}}) {
        WinCareerMissions(run.careerMissions);
        EXPECT_EQ(PayAfter(run.share), run.pay) << run.careerMissions << " missions, " << run.share;
    }
    // Ten runs, of which the one at 1.1 of the limit is lost.
    EXPECT_EQ(PropertyManager::Load<int>("SinglePlayerGeneratedMissionsCompleted"), 9);
}

TEST_F(JobPayTest, TheTenthJobHasTheLimitsOfTheFirst) {
    Core::Localization()->SetActiveLanguage("German");
    for (int i = 0; i < 10; ++i) {
        Ref<GeneratedMission> job = NewJob();
        float limit = LimitOf(*job->GetFirstComponent<ObjectivesComponent>());
        // The medals go from the loosest limit to the tightest: a job of 100 seconds has 100, 75
        // and 60. Ten jobs in a row would reveal shares applied again and again to objects that
        // the jobs have in common.
        for (int medal = 0; float share : {1.f, 0.75f, 0.6f})
            EXPECT_FLOAT_EQ(LimitOf(*job->Challenges().at(medal++)->objectivesComponent), limit * share);
    }
}

TEST_F(JobPayTest, TheTableReplacesAnAmountOfTheTemplate) {
    auto own = Make<Presets::CurrencyReward>();
    own->rewardedCurrencyId = "Gold";
    own->rewardedCurrencyAmount = 5;
    auto first = Make<GeneratedRewardsComponent>();
    first->CreateRewardsFromConfig(true, 0, {own});
    ASSERT_EQ(first->Rewards().size(), 2u);
    EXPECT_EQ(first->GetFirstReward<Presets::CurrencyReward>()->rewardedCurrencyAmount, 720);
    // The amount from the table may not be written into the reward that was passed in, since a
    // template serves many jobs.
    EXPECT_EQ(own->rewardedCurrencyAmount, 5);

    auto last = Make<GeneratedRewardsAfterFailComponent>();
    last->CreateRewardsFromConfig(true, 3);
    EXPECT_EQ(last->Rewards().size(), 2u);
    WinCareerMissions(100);
    // The second call on the same component has to replace the two rewards of the first, not add
    // to them.
    last->CreateRewardsFromConfig(true, 3);
    EXPECT_TRUE(last->Rewards().empty());
}

TEST_F(JobPayTest, KindsAreDealtForTheCarAndAPreparedOneAfterFive) {
    Garage::GarageModule::Config()->SetLastSelectedVehicle("bus");
    std::set<std::string> dealt;
    // A set drops repeats, and a hundred draws are enough for both kinds to turn up.
    for (int i = 0; i < 100; ++i) dealt.insert(Jobs::GetMissionTypeData()->name);
    EXPECT_EQ(dealt, (std::set<std::string>{"job-any-order", "job-route"}));

    auto prepared = Make<MissionTypeData>();
    Jobs::Config().preparedMissionTypeDatas = {prepared};
    // The prepared type comes at draws 0, 6 and 12, with five others between each two.
    for (int i = 0; i < 13; ++i) EXPECT_EQ(Jobs::GetMissionTypeData() == prepared, i % 6 == 0) << i;

    auto garages = Make<GarageGenerationRequirement>();
    EXPECT_FALSE(garages->IsMet());
    garages->allowedGarages = {"PassengerTransportGarage"};
    EXPECT_TRUE(garages->IsMet());
}

} // namespace
} // namespace Lotmark
