/*
 * Checks that traffic recovers from disturbances by the player: a crossroad blocked for three
 * minutes, a change of car in the middle of the street, and props knocked onto a lane. The jam
 * test blocks a crossroad, moves the player aside and then samples all cars, adding up in two maps
 * how long each has stood and how many have left a crossroad. The other tests compare positions
 * taken before the disturbance with those after it.
 */
#include "engine/scene/Template.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "tests/app/traffic/TrafficTest.h"

namespace TrafficSystem {

using namespace engine;

namespace {

enum class Cause { Car, CarUnderThePauseMenu, CarOnItsRoof, TruckWithTrailer, CarOnLowest };

// What the player leaves across one of the ten crossroads with the most lanes.
class LongTrafficJam : public TrafficTest, public testing::WithParamInterface<std::tuple<int, Cause>> {
protected:
    // Returns only after the full 180 s of blocking, with the vehicle still in place; the caller
    // has to move it away. The truck is loaded first, because the placing below acts on whatever
    // Car() is by then.
    void Block(const TrafficCrossing& crossing, Cause cause) {
        constexpr double seconds = 180;
        if (cause == Cause::TruckWithTrailer) {
            Lotmark::Gameplay::RentCarTimer::Instance().Prolong(3600);
            Lotmark::Garage::GarageModule::Config()->SetLastSelectedVehicle("truck");
            Loader().ReloadVehicle();
            WaitForLevel();
        }
        const bool isOnRoof = cause == Cause::CarOnItsRoof;
        Car()->PlaceAt(crossing.Transform().Position() + Vector3::Up() * (isOnRoof ? 1.6f : 0),
                       crossing.Transform().Rotation() * Quaternion::Euler(0, 45, 0) *
                           Quaternion::Euler(0, 0, isOnRoof ? 180 : 0));
        if (cause != Cause::CarUnderThePauseMenu) return player.Wait(seconds);
        player.Wait(1);
        player.Tap("Pause");
        player.WaitFor("UIGameplayMenu");
        player.Wait(seconds);
        player.Back();
        player.Wait(1);
    }
    static Handle<TrafficCrossing> Crossroad(int place) {
        std::vector<Handle<TrafficCrossing>> all = TrafficCrossing::Crossings();
        // Sorts by the number of incoming lanes, most first. The sort is stable, so crossroads
        // with equally many keep their order from Crossings() and a place means the same one in
        // each of the five causes.
        std::ranges::stable_sort(all, std::greater(), [](const Handle<TrafficCrossing>& each) {
            std::size_t lanes = 0;
            for (CrossroadSide side : AllSides) lanes += each->IncomingGroups(side).size();
            return lanes;
        });
        return all.at(std::size_t(place));
    }
    static Lane LaneInto(const TrafficCrossing& crossing) {
        for (CrossroadSide side : AllSides) {
            if (!crossing.IncomingGroups(side).empty()) return crossing.IncomingGroups(side)[0];
        }
        throw std::runtime_error("no lane leads there");
    }

    // How long each car has stood.
    void Watch(double seconds) {
        for (double end = GameTime() + seconds; GameTime() < end;) {
            player.Step(5);
            for (const TrafficCar& car : Cars()) {
                double& stood = standing[car];
                // Adds the time of five frames while the car stands and falls back to 0 as soon as
                // it moves or is not Initialized, so the value is the length of the present stop,
                // not a total.
                stood = car->Initialized && car->CurrentVelocity() < 0.2f ? stood + 5 * player.frameTime : 0;
                // Counts a car once, at the look where it was on a crossroad the time before and
                // is no longer. A car seen for the first time starts as false and can't count.
                crossed += std::exchange(wasCrossing[car], car->OnCrossroad) && !car->OnCrossroad;
            }
        }
    }

    std::unordered_map<TrafficCar, double> standing;
    std::unordered_map<TrafficCar, bool> wasCrossing;
    int crossed = 0;
};

TEST_P(LongTrafficJam, EndsSoonAfterItsCauseHasLeft) {
    const auto [place, cause] = GetParam();
    if (cause == Cause::CarOnLowest) allowedCars = 12;
    DriveOff();
    Handle<TrafficCrossing> crossing = Crossroad(place);
    Block(*crossing, cause);
    const Lane lane = LaneInto(*crossing);
    StandAt(*lane->points.at(lane->points.size() / 2), {7, 0, 0});
    Watch(120);
    // The first 120 s are for the jam to dissolve; only crossings in the last 60 s count. The
    // standing times run on, so more than 100 s at the end means a stop that began during the
    // first two minutes. With 12 allowed cars, at least 4 must get across.
    crossed = 0;
    Watch(60);
    const auto stuck = std::ranges::count_if(standing, [](const auto& car) { return car.second > 100; });
    EXPECT_LE(stuck, 1) << crossing->Object().Path();
    EXPECT_GE(crossed, allowedCars / 3) << crossing->Object().Path();
}
INSTANTIATE_TEST_SUITE_P(, LongTrafficJam,
                         testing::Combine(testing::Range(0, 10),
                                          testing::Values(Cause::Car, Cause::CarUnderThePauseMenu,
                                                          Cause::CarOnItsRoof, Cause::TruckWithTrailer,
                                                          Cause::CarOnLowest)));

TEST_F(TrafficTest, AnotherCarLeavesTheStreetAsItWas) {
    DriveOff();
    StandAt("TownSquare.mark");
    player.Wait(20);
    // Who has passed him may go at any time.
    auto hasPassed = [](const TrafficCar& car) {
        return CarDistanceTo(car->Position()) > 30 &&
               Dot(car->Position() - Car()->Transform().Position(), car->Transform().Forward()) > 0;
    };
    std::vector<std::pair<TrafficCar, Vector3>> before;
    for (const TrafficCar& car : Cars()) {
        if (car->Initialized && !hasPassed(car)) before.emplace_back(car, car->Position());
    }
    ASSERT_GT(before.size(), 5u);
    const double start = GameTime();
    Lotmark::ChangeCarOnGameplay::SwapFor("bus");
    player.Wait(0.5);
    // The swap may itself take game time, so the bound grows with the time measured: at 20 m/s,
    // 0.5 s allows 10 m. A car farther off counts as replaced, not as driven on.
    const float farthest = 20 * float(GameTime() - start); // metres
    const auto kept = std::ranges::count_if(before, [&](const auto& each) {
        return each.first->Initialized && Distance(each.first->Position(), each.second) < farthest;
    });
    EXPECT_GE(kept, std::ssize(before) - 1) << "but for one who would stand in the bus";
    // Staying in place isn't enough: more than half of the cars must also drive on after the swap.
    player.Wait(30);
    EXPECT_GT(
        std::ranges::count_if(
            before, [](const auto& each) { return Distance(each.first->Position(), each.second) > 20; }),
        std::ssize(before) / 2);
}

class LooseThingsTest : public TrafficTest, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, LooseThingsTest, testing::Values("Bin", "Crate", "Barrel", "Cone", "Fence"));

TEST_P(LooseThingsTest, TrafficPushesWhatWasKnockedOntoItsLaneAndItGoesHomeUnseen) {
    DriveOffAlone();
    Lane lane = LaneToLights(50);
    const TrafficPointData& spot = *lane->points.at(lane->points.size() / 2);
    const Vector3 home = spot.Position();
    StandAt(spot, {0, 0, -7});
    Handle<SceneObject> bin =
        resources.Load<Template>(Format("Town/Props/{0}", GetParam()))->Create(home, {});
    auto away = [&] { return Distance(bin->Transform().Position(), home); };
    // Pushes again in each step until the thing has moved 1.5 m, but gives up after 200 steps, so
    // one that can't be moved fails the check below instead of hanging.
    for (int i = 0; i < 200 && away() < 1.5f; ++i) {
        Push(18);
        player.Step();
    }
    StandAt(spot, {7, 0, -12});
    player.WaitUntil("it to lie still", [&] { return !bin->Get<RigidBody>(); });
    ASSERT_GT(away(), 1);
    ASSERT_LT(std::abs(bin->Transform().Position().y - home.y), 0.6f);

    TrafficCar car = Put({lane, LaneAfter(*lane, Direction::Straight)}, 0);
    player.WaitUntil(
        "the car to pass",
        [&] { return Dot(car->Position() - bin->Transform().Position(), car->Transform().Forward()) > 3; },
        30);
    EXPECT_GT(bin->Transform().Position().y, home.y - 0.3f);
    StandAt("SchoolYard.yard");
    // The thing may have been destroyed by now, so the handle is tested before away() reads its
    // position.
    player.WaitUntil(
        "it to go home", [&] { return !bin || away() < 0.05f; }, 40);
}

} // namespace

} // namespace TrafficSystem
