/*
 * Checks the jobs that stand in the open town: how far apart they are, what marks them, what
 * survives a restart, when they vanish, and how the generator copes with broken records or missing
 * spots. The tests drive off into the town first, then change the shared job records, the selected
 * car or the generator's configuration, and watch which triggers remain. The fixture adds a way to
 * describe the standing jobs as text and a way to restart the game within a test.
 */
#include "game/flow/levels/SelectedMissionController.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/generation/routes/DefinedSpotsHelper.h"
#include "game/missions/start/MissionNavigationPoint.h"
#include "game/screens/signs/MissionCanvas.h"
#include "game/vehicles/PlayersCar.h"
#include "game/world/map/NavigationWindow.h"
#include "tests/app/jobs/QuickJobsTest.h"

namespace Lotmark {
namespace {

class JobsInTownTest : public QuickJobsTest {
protected:
    // Describes the jobs by type and rounded x and z instead of by handle, so that lists from
    // before and after a restart can be compared. A multiset keeps two equal entries apart.
    static std::multiset<std::string> Standing() {
        std::multiset<std::string> all;
        for (const Trigger& trigger : Triggers()) {
            Vector3 place = trigger->Transform().Position();
            all.insert(Format("{0} at {1:F1} {2:F1}", trigger->missionType, place.x, place.z));
        }
        return all;
    }
    void QuitAndStart() {
        StopCore();
        scenes.Unload("level00"); // as the end of the process would
        DriveOff();
    }
};

TEST_F(JobsInTownTest, ThreeStandApartWithSignsAndMarks) {
    DriveOff();
    WaitForThreeJobs();
    player.Wait(5);
    // The wait before is content with three or more; five seconds later there must be exactly
    // three.
    ASSERT_EQ(Triggers().size(), 3u);
    for (const Trigger& job : Triggers()) {
        const Vector3 place = job->Transform().Position();
        for (const Handle<MissionTrigger>& other : scenes.FindAll<MissionTrigger>(true)) {
            // Jobs that wait for another car take nobody's place.
            const bool isHidden = As<GeneratedMissionTrigger>(other) && !other->Object().IsActiveSelf();
            EXPECT_TRUE(isHidden || other.Get() == job.Get() ||
                        Distance(other->Transform().Position(), place) > 60)
                << job->Object().Path() << " at " << place.x << " " << place.z << ", "
                << other->Object().Path();
        }
        // Nearer to him its offer would open by itself.
        EXPECT_GT(Distance(PlayersCar::Vehicle()->Transform().Position(), place), 60);
        // A window that shows no streets passes as it is; one that does must hold an item for this
        // job.
        for (const Handle<NavigationWindow>& window : NavigationWindow::Tracking())
            EXPECT_TRUE(!window->ShowsStreets() || window->ItemOf(*job->Get<MissionNavigationPoint>()));
        Handle<MissionCanvas> sign = job->GetBelow<MissionCanvas>();
        ASSERT_TRUE(sign);
        EXPECT_NEAR(sign->Transform().Position().y - place.y, 6, 0.01f);
        EXPECT_TRUE(sign->timerPanel->IsActive());
    }
}

TEST_F(JobsInTownTest, TheyOutlastARestartAndTheOnePlayedIsReplaced) {
    DriveOff();
    Offer("job-route", 1);
    Offer("job-route", 2);
    WaitForThreeJobs();
    const std::multiset<std::string> before = Standing();
    QuitAndStart();
    EXPECT_EQ(Standing(), before);

    // Looked up afresh from the records, because the handles that Offer returned belong to the
    // world before the restart.
    Trigger played = TriggerOf(Jobs::Records().front());
    // Holding the mission itself keeps generationData at hand for the check after its trigger has
    // gone.
    Ref<GeneratedMission> job = JobOf(played);
    OpenPanel(played);
    Record newer =
        JobOf(Offer("job-route", 3))->generationData; // it must not take the level from the one shown
    StartJob(*job);
    EXPECT_TRUE(job->IsStarted());
    EXPECT_LT(Distance(Position(), job->generationData->TriggerPosition()), 2);
    Jobs::RemoveMissionData(newer);
    GameplayCommands::AbandonMission();
    ReturnToTown();
    EXPECT_FALSE(TriggerOf(job->generationData));
    // Three stood and the newer offer made four; that one was removed and the played one is gone,
    // which leaves two.
    EXPECT_EQ(Triggers().size(), 2u);
    for (const std::string& left : Standing()) EXPECT_TRUE(before.contains(left)) << left;
    WaitForThreeJobs();
}

TEST_F(JobsInTownTest, AJobGoesWithItsTimeAndWaitsForItsCar) {
    DriveOff();
    OwnAndTake("taxi");
    Trigger fare = Offer("job-taxi", 1), expiring = Offer("job-route", 5);
    WaitForThreeJobs();
    const Vector3 placeOfFare = fare->Transform().Position();
    Garage::GarageModule::Config()->SetLastSelectedVehicle("hatch");
    player.Step();
    // The fare leaves the list one step after another car is selected, and the wait below then
    // needs a job of another kind in its place.
    EXPECT_EQ(std::ranges::count(Triggers(), fare), 0);
    WaitForThreeJobs();
    for (const Trigger& trigger : Triggers()) EXPECT_NE(trigger->missionType, "job-taxi");

    OpenPanel(expiring);
    player.Wait(1); // its first moment takes no press
    player.Back();
    JobOf(expiring)->generationData->disapearTime = Jobs::CurrentTime();
    player.Wait(3);
    // Its time ran out three seconds ago, yet the job must still stand while the car is at it. It
    // may go once the car has been moved 20 away.
    ASSERT_TRUE(expiring);
    PutCarAt(expiring->Transform(), {0, 0, 20});
    player.Wait(1.5);
    EXPECT_FALSE(expiring);
    WaitForThreeJobs();

    QuitAndStart();
    // The restart makes new triggers, so the fare is recognised by its exact place.
    auto isFare = [&](const Trigger& job) { return job->Transform().Position() == placeOfFare; };
    EXPECT_TRUE(std::ranges::none_of(Triggers(), isFare));
    Garage::GarageModule::Config()->SetLastSelectedVehicle("taxi");
    player.Step();
    EXPECT_TRUE(std::ranges::any_of(Triggers(), isFare));
}

TEST_F(JobsInTownTest, DamagedRecordsAreMendedOrDropped) {
    DriveOff();
    Record unknown = NewRecord("job-route", 1), empty = NewRecord("job-route", 2),
           lost = NewRecord("job-route", 3);
    Record odd = NewRecord("job-route", 4), expired = NewRecord("job-route", 5);
    unknown->missionType = "job-gone";
    empty->waypoints.clear();
    // A coordinate that is not a number fails every ordered comparison, so a plain range check
    // written as "too small or too large" would let it through.
    lost->waypoints[2].position.x = std::nanf("");
    odd->waypoints[1].props.push_back({{}, {}, "Props/Gone"});
    expired->disapearTime = Jobs::CurrentTime();
    // Six entries go in, one of them null, and two triggers are expected after the restart. The
    // record with the unknown prop is put first so that front() can find it again below.
    Jobs::Records() = {odd, unknown, empty, nullptr, lost, expired};
    QuitAndStart();
    EXPECT_EQ(Triggers().size(), 2u);
    WaitForThreeJobs();
    ASSERT_EQ(Jobs::MissionsCount(), 3);

    Expect("unknown prop");
    Ref<GeneratedMission> job = JobOf(TriggerOf(Jobs::Records().front()));
    OpenPanel(TriggerOf(job->generationData));
    StartJob(*job);
    EXPECT_TRUE(job->IsStarted());
}

TEST_F(JobsInTownTest, SpotsBesideMissionsLeaveARoute) {
    DriveOff();
    WaitForThreeJobs();
    const Ref<MissionTypeData> type = Jobs::GetMissionTypeData("job-spots");
    TakenPlaces taken;
    for (const Handle<MissionTrigger>& trigger : scenes.FindAll<MissionTrigger>(true))
        taken.push_back(&trigger->Transform());
    int free = 0;
    for (int seed = 0; seed < 300; ++seed) {
        GeneratedRoute route = type->waypointsGenerator->GenerateWaypointsData(*type, taken, 60, seed);
        ASSERT_TRUE(type->CanBePlayedOn(route)) << seed;
        // Adds 1 for a route whose first point is more than 60 from all taken places, else 0. More
        // than 270 of the 300 seeds must manage that, while all 300 must give a playable route.
        free += std::ranges::none_of(taken, [&](const Handle<Transform>& place) {
            return Distance(place->Position(), route.front().position) <= 60;
        });
    }
    EXPECT_GT(free, 270); // the jobs that stand may take some
}

TEST_F(JobsInTownTest, WithoutSpotsTheOtherKindsGoOn) {
    DriveOff();
    DefinedSpots::DefinedSpotsHelper::Config().definedSpotsGroups.clear();
    // A reference to the live configuration, so the assignment and the later push_back change what
    // the generator works with.
    std::vector<Ref<MissionTypeData>>& kinds = Jobs::Config().missionTypeDatas;
    // Fetched before the list is overwritten; the Ref keeps the type alive until it is put back.
    Ref<MissionTypeData> route = Jobs::GetMissionTypeData("job-route");
    kinds = {Jobs::GetMissionTypeData("job-spots")};
    Expect("no route was found for \"job-spots\"");
    player.Wait(10);
    kinds.push_back(route);
    player.WaitUntil(
        "three jobs", [] { return Triggers().size() == 3; }, 120);
}

} // namespace
} // namespace Lotmark
