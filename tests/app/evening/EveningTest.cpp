/*
 * Sets up single situations in the running game and checks that the player can go on and is shown
 * the right way, then that traffic copes with a car held off its lane and with a long tail in a
 * junction. Most player tests move the car straight to the place that matters and give the game a
 * moment to respond before they look. The traffic tests put cars on chosen lanes and watch them by
 * time or by single steps.
 */
#include "engine/physics/Queries.h"
#include "framework/ui/kit/ProgressBar.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/missions/ui/MissionRules.h"
#include "game/missions/waypoints/TurnSign.h"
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
    // Three gaps in both orders make six cases in one session, and each starts from the state that
    // the one before has left.
    for (double gap : {0.02, 0.2, 0.4}) {
        for (auto [first, second] : {std::pair("Rewind", "Pause"), {"Pause", "Rewind"}}) {
            player.Tap(first);
            player.Wait(gap);
            player.Tap(second);
            player.Wait(1.5);
            // A menu may be left open, so he may press Back up to four times, a second apart. Only
            // if he still does not drive after that is it a lock.
            for (int i = 0; i < 4 && !Moment::PlayerDrives(); ++i) player.Back(), player.Wait(1);
            EXPECT_TRUE(Moment::PlayerDrives()) << first << " " << gap;
        }
    }
}

TEST_F(EveningTest, TheArrowComesBackAfterWhatHasEndedByItself) {
    DriveOffAt("bakery-run");
    const Vector3 mark = Trigger("bakery-run").Transform().Position();
    const Quaternion heading = Trigger("bakery-run").Transform().Rotation();
    for (const char* nextCar : {"", "saloon"}) {
        Car()->PlaceAt(mark + heading * Vector3{0, 0, -30}, heading);
        player.Wait(1);
        // Negative z lies before the mark, seen along its heading. From 30 m away he comes to 7.5
        // m, where the arrow must be gone. Without any deed of his it must be back after the wait
        // below.
        Car()->PlaceAt(mark + heading * Vector3{0, 0, -7.5f}, heading);
        player.Wait(1);
        EXPECT_FALSE(ArrowLeadsTo("bakery-run"));
        // In the round with another car the swap falls into the time without the arrow, so its
        // return must survive the change.
        if (*nextCar) ChangeCarOnGameplay::SwapFor(nextCar), WaitForLevel();
        player.Wait(5.5);
        EXPECT_TRUE(ArrowLeadsTo("bakery-run")) << nextCar;
    }

    Car()->PlaceAt(mark + heading * Vector3{0, 0, -30}, heading); // he looks at the offer, and leaves it
    player.Wait(1);
    Car()->PlaceAt(mark, heading);
    player.WaitFor("UIMissionPanel");
    player.Wait(1);
    player.Back();
    // Longer than the 5.5 seconds after which the arrow came back above, so that here it stays
    // away because he declined and not because it is late.
    player.Wait(8);
    EXPECT_FALSE(ArrowLeadsTo("bakery-run"));
}

TEST_F(EveningTest, WhoStartsAMissionAnewHasTheWholeBarOfItsMedals) {
    DriveOffAt("bakery-run");
    StartMission("bakery-run");
    // Looks the rules up at each call, so that the value after the restart is not read from an
    // object of the run before.
    auto used = [] { return scenes.Find<MissionRules>()->medalsLimits->timeLeft->Value(); };
    player.Wait(10);
    // Without this, a bar that never moves would pass the check after the restart.
    EXPECT_GT(used(), 0.1f);
    GameplayCommands::RestartMission();
    WaitForLevel();
    EXPECT_LT(used(), 0.01f);
}

// The arrows on the road end at the gate.
TEST_F(EveningTest, AGateBeforeAJunctionShowsWhereToTurn) {
    DriveOffAt("bakery-run");
    StartMission("bakery-run");
    auto route = scenes.Find<WaypointController>();
    for (bool turnsOff : {false, true}) {
        // Asked anew in each round: standing on the gate at the end of the first round makes the
        // next one active. The first gate must show no arrow, the second must show one.
        const auto gate = route->GetElement(route->ActiveWaypointIndex());
        player.Wait(1);
        const auto sign = gate->GetBelow<TurnSign>(true);
        EXPECT_EQ(sign->arrow->IsActiveSelf(), turnsOff);
        if (turnsOff) {
            // A positive product means that the arrow points less than 90 degrees away from the
            // line to the element with index 2, which is the third, as the count starts at 0.
            EXPECT_GT(Dot(sign->arrow->Transform().Up(), route->GetElement(2)->Center() - gate->Center()), 0);
        }
        Car()->PlaceAt(gate->Center(), gate->Transform().Rotation());
        player.Wait(0.5);
    }
}

// Beside the school yard lie barriers and a lawn.
TEST_F(EveningTest, WhoMissedAGateIsLedBackOnThePaving) {
    DriveOffAt("level09");
    StartMission("level09");
    auto route = scenes.Find<WaypointController>();
    const auto gate = route->GetElement(route->ActiveWaypointIndex());
    Car()->PlaceAt(gate->Center(), gate->Transform().Rotation());
    player.Wait(0.5);
    auto isLawn = [](const Vector3& place) {
        RayHit ground;
        // The ray starts one metre above the place and is five long, so it finds ground down to
        // four metres below. A place with no ground under it does not count as lawn.
        return Raycast(place + Vector3::Up(), Vector3::Down(), 5, {LayerMask::Of({"Chanks"}), false},
                       ground) &&
               ground.collider->Material() == resources.Load<PhysicsMaterial>("Physics/Grass");
    };
    for (auto [place, ahead] : {std::pair(Vector3{-260.7f, 0, 60.8f}, Vector3{1, 0, -0.1f}),
                                {{-299.3f, 0, 61.3f}, {-0.15f, 0, -1}},
                                {{-311, 0, 61.3f}, {0, 0, -1}},
                                {{-246, 0, 67.3f}, {1, 0, 0}}}) {
        Car()->PlaceAt(place, Quaternion::LookRotation(ahead));
        player.Wait(1);
        // This comes first because a count of none on the lawn would also hold if there were no
        // arrows at all.
        EXPECT_FALSE(Driver::Arrows().empty()) << place.x;
        EXPECT_EQ(std::ranges::count_if(Driver::Arrows(), isLawn), 0) << place.x;
    }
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
    // The post stands one metre to the right of the spot and 3.6 m ahead of it, in the heading of
    // the lane, where it holds the car.
    post->Transform().SetPosition(spot.Position() + heading * Vector3{1, 0.5f, 3.6f});
    post->Add<BoxCollider>()->SetSize({0.3f, 3, 0.3f});
    const TrafficCar next = Put({lane, LaneAfter(*lane, TrafficSystem::Direction::Straight)}, 0);
    player.Wait(15);
    // After 15 seconds the car must still be there and stand, which shows that the post really
    // holds it. After 30 it must have been taken out of the traffic.
    EXPECT_TRUE(stuck->Initialized);
    EXPECT_LT(stuck->CurrentVelocity(), 0.2f);
    player.Wait(15);
    EXPECT_FALSE(stuck->Initialized);
    // The post goes before the next car is awaited, so that only what is left of the jam could
    // hold that one up.
    post->Destroy();
    // The product is the distance along the lane, so the next car has passed when it is more than
    // five metres beyond the spot.
    player.WaitUntil(
        "the next one to pass",
        [&] { return Dot(next->Position() - spot.Position(), heading * Vector3::Forward()) > 5; }, 30);
}

// A bus that waits for people behind a right turn stands half in the way of who goes straight on, and of who
// has green next and drives into the same street.
TEST_F(JamInViewTest, ATailInAJunctionIsNotRammed) {
    using namespace TrafficSystem;
    DriveOffAlone();
    ChangeCarOnGameplay::SwapFor("bus");
    WaitForLevel();
    Road().Deactivate();
    int looks = 0;
    auto expectRespect = [&](const std::vector<Lane>& way, const std::string& what) {
        // The light is held at green, so that the car stops for what stands in its way and not for
        // a signal.
        HoldLight(way[0], LightState::Green);
        // Starts eight points before the end of the lane, or at its first point if it is shorter:
        // with 5 points, 5 - 8 gives -3 and so 0. The size becomes an int first, since an unsigned
        // one would wrap round.
        const TrafficCar car = Put(way, std::max(0, int(way[0]->points.size()) - 8));
        float fastest = 0;
        for (int i = 0; i < 600 && !car->Crashed; ++i) {
            player.Step();
            fastest = std::max(fastest, car->CurrentVelocity());
        }
        EXPECT_FALSE(car->Crashed) << what << Format(", {0:F0} km/h", fastest * 3.6f);
        ++looks;
        // Taken away so that the next car finds its lane empty.
        Road().DisableEntity(*car);
    };
    for (const Vector3& place : {Vector3{142, 0, 132}, {142, 0, -127}}) {
        // The nearest crossing is sought on the plan, with its height set to 0. There must be at
        // least one, as the result is dereferenced at once.
        const Handle<TrafficCrossing> crossing =
            *std::ranges::min_element(TrafficCrossing::Crossings(), {}, [&](const auto& each) {
                return Distance(each->Transform().Position().WithY(0), place);
            });
        std::vector<Lane> lanes;
        for (CrossroadSide side : AllSides)
            std::ranges::copy(crossing->IncomingGroups(side), std::back_inserter(lanes));
        for (const Lane& lane : lanes) {
            const Lane right = LaneAfter(*lane, Direction::Right);
            if (!right) continue;
            const Vector3 from = lane->points.back()->Position(), to = right->points.front()->Position();
            // The angle also tells how far the turn has come: at 45 degrees the bus stands halfway
            // between the end of its lane and the start of the street to the right, at 20 degrees
            // 0.22 of the way.
            for (float turn : {20.f, 45.f, 70.f, 85.f}) {
                const Quaternion heading = Quaternion::Euler(lane->points.back()->cachedGlobalRotation) *
                                           Quaternion::Euler(0, turn, 0);
                for (const Lane& other : lanes) {
                    const Lane on = LaneAfter(*other, Direction::Straight);
                    // Two kinds of driver are of interest: who comes from the bus's own lane and
                    // goes straight on, and who goes straight into the street that it turns into.
                    if (!on || (other != lane && on != right)) continue;
                    Car()->PlaceAt(Lerp(from, to, turn / 90), heading);
                    expectRespect({other, on},
                                  Format("{0:F0} {1:F0}, from {2} by {3}, met from {4}", place.x, place.z,
                                         int(lane->incomingSide), turn, int(other->incomingSide)));
                }
            }
        }
    }
    EXPECT_GT(looks, 3);
}

} // namespace
} // namespace Lotmark
