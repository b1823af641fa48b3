#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/missions/start/StartMissionTimerDisplay.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/screens/menus/UIGameplayMenu.h"
#include "game/world/props/PhysicalObstacle.h"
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

} // namespace
} // namespace Lotmark
