#include "framework/ui/kit/ProgressBar.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/missions/ui/MissionRules.h"
#include "tests/app/offer/OfferTest.h"
#include "tests/app/traffic/TrafficTest.h"

namespace Lotmark {
namespace {

using namespace engine;

// What once stopped a player who had done nothing wrong.
class EveningTest : public OfferTest {};

TEST_F(EveningTest, APauseThatIsPressedDuringARewindLocksNothing) {
    DriveOffAt("bakery-run");
    player.Hold("Throttle", 3);
    for (double gap : {0.02, 0.2, 0.4}) {
        for (auto [first, second] : {std::pair("Rewind", "Pause"), {"Pause", "Rewind"}}) {
            player.Tap(first);
            player.Wait(gap);
            player.Tap(second);
            player.Wait(1.5);
            for (int i = 0; i < 4 && !Moment::PlayerDrives(); ++i) player.Back(), player.Wait(1);
            EXPECT_TRUE(Moment::PlayerDrives()) << first << " " << gap;
        }
    }
}

TEST_F(EveningTest, TheArrowComesBackAfterWhatHasEndedByItself) {
    DriveOffAt("bakery-run");
    const Vector3 mark = Trigger("bakery-run").Transform().Position();
    const Quaternion heading = Trigger("bakery-run").Transform().Rotation();
    Car()->PlaceAt(mark + heading * Vector3{0, 0, -30}, heading);
    player.Wait(1);
    Car()->PlaceAt(mark + heading * Vector3{0, 0, -7.5f}, heading);
    player.Wait(1);
    EXPECT_FALSE(ArrowLeadsTo("bakery-run"));
    player.Wait(5);
    EXPECT_TRUE(ArrowLeadsTo("bakery-run"));

    Car()->PlaceAt(mark + heading * Vector3{0, 0, -30}, heading); // he looks at the offer, and leaves it
    player.Wait(1);
    Car()->PlaceAt(mark, heading);
    player.WaitFor("UIMissionPanel");
    player.Wait(1);
    player.Back();
    player.Wait(8);
    EXPECT_FALSE(ArrowLeadsTo("bakery-run"));
}

TEST_F(EveningTest, WhoStartsAMissionAnewHasTheWholeBarOfItsMedals) {
    DriveOffAt("bakery-run");
    StartMission("bakery-run");
    auto used = [] { return scenes.Find<MissionRules>()->medalsLimits->timeLeft->Value(); };
    player.Wait(8);
    EXPECT_GT(used(), 0.1f);
    GameplayCommands::RestartMission();
    WaitForLevel();
    EXPECT_LT(used(), 0.01f);
}

using JamInViewTest = TrafficSystem::TrafficTest;

TEST_F(JamInViewTest, ACarThatIsPushedOffItsLaneBlocksNobodyForLong) {
    DriveOffAlone();
    const Lane lane = LaneToLights(50);
    const TrafficSystem::TrafficPointData& spot = *lane->points.at(lane->points.size() / 2);
    const Quaternion heading = Quaternion::Euler(spot.cachedGlobalRotation);
    StandAt(spot, {-6, 0, -14});
    const TrafficCar stuck =
        Put({lane, LaneAfter(*lane, TrafficSystem::Direction::Straight)}, int(lane->points.size() / 2));
    stuck->routeWrapper->StartingSpawnPoint->spawnType = TrafficSystem::SpawnType::Optional;
    Handle<SceneObject> post = Create("Post");
    post->Transform().SetPosition(spot.Position() + heading * Vector3{1, 0.5f, 3.6f});
    post->Add<BoxCollider>()->SetSize({0.3f, 3, 0.3f});
    const TrafficCar next = Put({lane, LaneAfter(*lane, TrafficSystem::Direction::Straight)}, 0);
    player.Wait(15);
    EXPECT_TRUE(stuck->Initialized);
    EXPECT_LT(stuck->CurrentVelocity(), 0.2f);
    player.Wait(15);
    EXPECT_FALSE(stuck->Initialized);
    post->Destroy();
    player.WaitUntil(
        "the next one to pass",
        [&] { return Dot(next->Position() - spot.Position(), heading * Vector3::Forward()) > 5; }, 30);
}

// A bus that waits for people stands half in its turn, and half in the way of who goes straight on.
TEST_F(JamInViewTest, ATailInAJunctionIsNotRammed) {
    using namespace TrafficSystem;
    DriveOffAlone();
    ChangeCarOnGameplay::SwapFor("bus");
    WaitForLevel();
    Road().Deactivate();
    int looks = 0;
    for (const Vector3& place : {Vector3{142, 0, 132}, {142, 0, -127}}) {
        const Handle<TrafficCrossing> crossing =
            *std::ranges::min_element(TrafficCrossing::Crossings(), {}, [&](const auto& each) {
                return Distance(each->Transform().Position().WithY(0), place);
            });
        for (CrossroadSide side : AllSides) {
            if (crossing->IncomingGroups(side).empty()) continue;
            const Lane lane = crossing->IncomingGroups(side)[0];
            const Lane right = LaneAfter(*lane, Direction::Right), on = LaneAfter(*lane, Direction::Straight);
            if (!right || !on || lane->points.size() < 8) continue;
            const Vector3 from = lane->points.back()->Position(), to = right->points.front()->Position();
            for (float turn : {20.f, 45.f, 70.f}) {
                HoldLight(lane, LightState::Green);
                Car()->PlaceAt(Lerp(from, to, turn / 90),
                               Quaternion::Euler(lane->points.back()->cachedGlobalRotation) *
                                   Quaternion::Euler(0, turn, 0));
                const TrafficCar car = Put({lane, on}, std::max(0, int(lane->points.size()) - 8));
                float fastest = 0;
                for (int i = 0; i < 600 && !car->Crashed; ++i) {
                    player.Step();
                    fastest = std::max(fastest, car->CurrentVelocity());
                }
                EXPECT_FALSE(car->Crashed) << Format("{0:F0} {1:F0}, side {2}, turned by {3}: {4:F0} km/h",
                                                     place.x, place.z, int(side), turn, fastest * 3.6f);
                ++looks;
                Road().DisableEntity(*car);
            }
        }
    }
    EXPECT_GT(looks, 3);
}

} // namespace
} // namespace Lotmark
