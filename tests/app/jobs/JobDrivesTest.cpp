/*
 * Drives generated jobs from the offer in town to the pay and back, and checks that they can be
 * won, that they pay Gold and that their level is taken down afterwards. Accept offers and starts
 * a job, and PlayJob builds on it to drive one through and count its medals. A short test does
 * this for one delivery, the parameterised one for many seeds of each kind. Another test watches
 * the medal bar as time passes, and the last one photographs signs, levels and screens. Each test
 * first stops the town from offering jobs of its own.
 */
#include "engine/base/Text.h"
#include "engine/physics/Queries.h"
#include "framework/missions/ChallengeBase.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/levels/ChunksLoader.h"
#include "game/missions/generation/GeneratedLevelCreator.h"
#include "game/missions/generation/MissionTemplatesConfig.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/TimeLimitIndicators.h"
#include "game/world/town/Places.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/WeatherManager.h"
#include "tests/app/jobs/JobSolutions.h"
#include "tests/app/jobs/QuickJobsTest.h"

namespace Lotmark {
namespace {

class JobDriving : public QuickJobsTest {
protected:
    // A job that comes by itself might lie on the same mark.
    void DriveOffWithoutJobs() {
        DriveOff([] { Jobs::Config().maxMissionsCount = 0; });
    }
    // The job is fetched from its trigger before the panel opens and handed back, so that callers
    // can still question it after the level is gone.
    Ref<GeneratedMission> Accept(const JobKind& kind, int seed) {
        Trigger trigger = Offer(kind.name, seed);
        Ref<GeneratedMission> job = JobOf(trigger);
        OpenPanel(trigger);
        StartJob(*job);
        return job;
    }
    static int MedalsOf(const GeneratedMission& job) {
        return int(
            std::ranges::count_if(job.Challenges(), [](const auto& medal) { return medal->IsCompleted(); }));
    }
    static void ExpectPropsOnTheGround() {
        SceneObject& level = scenes.Find<GeneratedLevelCreator>()->Object();
        EXPECT_EQ(level.Child("Route")->Children().size(), 40u);
        for (const Handle<BoxCollider>& prop : level.GetAllBelow<BoxCollider>()) {
            RayHit ground;
            // The ray starts 0.3 above the prop's position and is 0.38 long, so it finds ground
            // down to 0.08 below the prop. A prop that floats higher fails, while triggers may
            // hang in the air.
            EXPECT_TRUE(prop->IsTrigger() ||
                        Raycast(prop->Transform().Position() + Vector3::Up() * 0.3f, Vector3::Down(), 0.38f,
                                {LayerMask::Of({"Chanks"})}, ground))
                << prop->Object().Path();
        }
    }
    // The medals won.
    int PlayJob(const JobKind& kind, int seed) {
        SCOPED_TRACE(seed);
        Ref<GeneratedMission> job = Accept(kind, seed);
        ExpectPropsOnTheGround();
        // Only the growth of the balance is checked, as the amount depends on the medals and the
        // career.
        std::int64_t gold = Core::Store()->GetCurrencyCount("Gold");
        DriveJob(player, driver, *job);
        std::printf("%s %d: %zu points, %.0f s, %d medals\n", kind.name.c_str(), seed,
                    job->generationData->waypoints.size(),
                    MissionFacts::TimeLimit(*job)->GetData().timePassed, MedalsOf(*job));
        // Output still in the buffer would be lost if a later job brought the process down.
        std::fflush(stdout);
        EXPECT_TRUE(job->IsCompleted()) << job->failCase << " at " << Position().x << " " << Position().z;
        EXPECT_GE(MedalsOf(*job), 1);
        EXPECT_GT(Core::Store()->GetCurrencyCount("Gold"), gold);
        ReturnToTown();
        // The generated level has to go with the job, or the next Find could return the old one.
        EXPECT_FALSE(scenes.Find<GeneratedLevelCreator>());
        return MedalsOf(*job);
    }
};

TEST_F(JobDriving, ADeliveryIsDrivenAndPaid) {
    DriveOffWithoutJobs();
    OwnAndTake(jobKinds[5].car);
    // The template is looked up by name but the kind by index, so index 5 has to stay the delivery
    // in the table of kinds.
    Jobs::GetMissionTemplate(*Jobs::GetMissionTypeData("job-delivery"))->localTrafficEnabled = false;
    PlayJob(jobKinds[5], 1);
}

TEST_F(JobDriving, TheMedalBarLeavesGoldAtSixTenthsOfTheLimit) {
    DriveOffWithoutJobs();
    Ref<GeneratedMission> job = Accept(jobKinds[0], 1);
    auto bar = scenes.Find<MedalTimeLimitIndicator>();
    float limit = MissionFacts::TimeLimit(*job)->timeLimit;
    // The shares rise, so a single job serves for all three. With a limit of 100 seconds the bar
    // is read just after 59, 61 and 81, and exactly one medal may be lit each time: 0 up to 0.6 of
    // the limit, 1 up to 0.8, then 2.
    for (auto [share, medal] : {std::pair(0.59f, 0), {0.61f, 1}, {0.81f, 2}}) {
        float seconds = share * limit;
        player.WaitUntil(
            "the time", [seconds] { return SharedProperties::ElapsedTime()->Value() > seconds; }, limit);
        // All three are checked, so a medal that stays lit beside the right one fails too.
        for (int i = 0; i < 3; ++i) EXPECT_EQ(bar->medals[i]->IsActive(), i == medal) << share;
    }
}

class LongWaitJobDriving : public JobDriving, public testing::WithParamInterface<JobKind> {};

// JOBS="first count" chooses the seeds.
TEST_P(LongWaitJobDriving, WhoKeepsTheRulesWinsAMedalButNotAlwaysGold) {
    int first = 0, count = 20;
    if (const char* chosen = std::getenv("JOBS")) std::sscanf(chosen, "%d %d", &first, &count);
    DriveOffWithoutJobs();
    OwnAndTake(GetParam().car);
    int golds = 0;
    // Three completed challenges mean that every medal was won, gold included.
    for (int seed = first; seed < first + count; ++seed) golds += PlayJob(GetParam(), seed) == 3;
    // With the default of 20 seeds at least one job has to end without all three medals.
    EXPECT_LT(golds, 20);
}
INSTANTIATE_TEST_SUITE_P(, LongWaitJobDriving, testing::ValuesIn(jobKinds),
                         [](const auto& info) { return Replace(info.param.name, "-", "_"); });

using LongJobPictures = JobDriving;

TEST_F(LongJobPictures, SignsAndLevels) {
    DriveOffWithoutJobs();
    Jobs::GetMissionTemplate(*Jobs::GetMissionTypeData("job-delivery"))->localTrafficEnabled = false;
    OwnAndTake(jobKinds[5].car); // a delivery wants a van
    auto lookAt = [&](const Transform& place, float metres, const std::string& name) {
        PutCarAt(place, {0, 0.3f, -metres});
        // After the jump the surroundings have to be loaded first, or the picture would show a
        // half-empty town.
        player.WaitUntil("the chunks", [] { return ChunksLoader::chunksLoaded; });
        player.Wait(1);
        player.Picture("jobs/" + name);
    };
    Trigger job = Offer("job-delivery", 1);
    // The keys become part of the picture names, as in "day-job-10".
    std::map<std::string, Handle<MissionTrigger>> shown = {{"job", job}};
    for (const Handle<MissionTrigger>& trigger : scenes.FindAll<MissionTrigger>()) {
        if (trigger->levelName == "level09") shown["career"] = trigger;
        if (trigger->levelName == "first-fare") shown["needsCar"] = trigger;
    }
    auto lookAtSigns = [&](const std::string& time) {
        for (const auto& [name, trigger] : shown) {
            // Career triggers may be switched off at this point of the career, and would then show
            // no sign.
            trigger->SetTriggerEnabled(true);
            for (int metres : {10, 40})
                lookAt(trigger->Transform(), float(metres), Format("{0}-{1}-{2}", time, name, metres));
        }
    };
    lookAtSigns("day");
    SharedProperties::InvertCamera()->SetValue(true);
    lookAt(job->Transform(), 20, "mirrored");
    // Set back at once, since the setting would mirror all later pictures.
    SharedProperties::InvertCamera()->SetValue(false);
    lookAt(Places::Find("SchoolYard")->Transform(), 55, "hint");
    Weather::DayNightCycle& day = *Weather::WeatherManager::Instance()->dayNightCycle;
    day.SetCurrentTime(0.7f);
    lookAtSigns("night");

    Ref<GeneratedMission> delivery = JobOf(job);
    OpenPanel(job);
    player.Picture("jobs/panel");
    StartJob(*delivery);
    player.Picture("jobs/start");
    SceneObject& level = scenes.Find<GeneratedLevelCreator>()->Object();
    for (const Ref<SceneObject>& point : level.Child("Route")->Children()) {
        // Inactive points are not part of this job's route. The pause at each active one gives the
        // route time to count it before the car jumps on.
        if (point->IsActive()) PutCarAt(point->Transform()), player.Wait(0.6);
    }
    player.Wait(1);
    player.Picture("jobs/bay");
    PutCarAt(level.Child("Finish")->Transform());
    player.WaitFor("UIEndgameScreen");
    player.Wait(3);
    player.Picture("jobs/end");
    ReturnToTown();
    // The night set above would otherwise last into the pictures of the kinds.
    Weather::WeatherManager::Instance()->dayNightCycle->SetCurrentTime(0.15f);
    for (const JobKind& kind : jobKinds) {
        OwnAndTake(kind.car);
        Ref<GeneratedMission> started = Accept(kind, 2);
        lookAt(scenes.Find<GeneratedLevelCreator>()->waypoints->Children()[1]->Transform(), 12, kind.name);
        // The job is given up undriven, so that the next kind can be accepted from town.
        started->AbandonMission();
        ReturnToTown();
    }
}

} // namespace
} // namespace Lotmark
