#include "engine/scene/Template.h"
#include "tests/app/traffic/TrafficTest.h"

namespace TrafficSystem {

using namespace engine;

namespace {

// A player's car that stands across one of the ten crossroads with the most lanes.
class LongTrafficJam : public TrafficTest, public testing::WithParamInterface<int> {
protected:
    static Handle<TrafficCrossing> Crossroad(int place) {
        std::vector<Handle<TrafficCrossing>> all = TrafficCrossing::Crossings();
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
                stood = car->Initialized && car->CurrentVelocity() < 0.2f ? stood + 5 * player.frameTime : 0;
                crossed += std::exchange(wasCrossing[car], car->OnCrossroad) && !car->OnCrossroad;
            }
        }
    }

    std::unordered_map<TrafficCar, double> standing;
    std::unordered_map<TrafficCar, bool> wasCrossing;
    int crossed = 0;
};

TEST_P(LongTrafficJam, EndsSoonAfterItsCauseHasLeft) {
    DriveOff();
    Handle<TrafficCrossing> crossing = Crossroad(GetParam());
    Car()->PlaceAt(crossing->Transform().Position(),
                   crossing->Transform().Rotation() * Quaternion::Euler(0, 45, 0));
    player.Wait(180);
    const Lane lane = LaneInto(*crossing);
    StandAt(*lane->points.at(lane->points.size() / 2), {7, 0, 0});
    Watch(120);
    crossed = 0;
    Watch(60);
    const auto stuck = std::ranges::count_if(standing, [](const auto& car) { return car.second > 100; });
    EXPECT_LE(stuck, 1) << crossing->Object().Path();
    EXPECT_GE(crossed, 8) << crossing->Object().Path();
}
INSTANTIATE_TEST_SUITE_P(Crossroad, LongTrafficJam, testing::Range(0, 10));

using LooseThingsTest = TrafficTest;

TEST_F(LooseThingsTest, TrafficPushesWhatWasKnockedOntoItsLaneAndItGoesHomeUnseen) {
    DriveOffAlone();
    Lane lane = LaneToLights(50);
    const TrafficPointData& spot = *lane->points.at(lane->points.size() / 2);
    const Vector3 home = spot.Position();
    StandAt(spot, {0, 0, -7});
    Handle<SceneObject> bin = resources.Load<Template>("Town/Props/Bin")->Create(home, {});
    auto away = [&] { return Distance(bin->Transform().Position(), home); };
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
        40);
    EXPECT_GT(bin->Transform().Position().y, home.y - 0.3f);
    StandAt("SchoolYard.yard");
    player.WaitUntil(
        "it to go home", [&] { return !bin || away() < 0.05f; }, 40);
}

} // namespace

} // namespace TrafficSystem
