/*
 * Checks for each mission that a car set back onto a GPS lane would not land inside something the
 * mission has put there. The mission is started with empty streets, and a box of the car's size is
 * laid on each lane point in the lane's direction. The test parameter is an index into
 * AllMissions, which also gives the test its name.
 */
#include "engine/physics/Queries.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "tests/app/career/CareerTest.h"
#include "tests/support/player/CarMeasures.h"

namespace Lotmark {
namespace {

using namespace engine;

// "Back onto the road" and all zones that set a car back leave it on the nearest point of the GPS's lanes.
class LongSetBack : public CareerTest, public testing::WithParamInterface<std::size_t> {};

TEST_P(LongSetBack, NothingOfTheMissionStandsThere) {
    using namespace TrafficSystem;
    const std::string id = AllMissions()[GetParam()].id;
    ArriveAt(AllMissions()[GetParam()]);
    EmptyTheStreets(id);
    StartMission(id);
    const CarMeasures car(Car()->Object());
    // The box is centred half its height plus 0.35 m above the lane, so its underside hangs 0.35 m
    // over the road.
    const Vector3 middle = {0, car.halfSize.y + 0.35f, car.rearAxle + car.middle}; // clear of slopes
    for (const auto& lane : TrafficLineGroup::TrafficLineGroups(PointType::GPS)) {
        for (const auto& point : lane->points) {
            const Quaternion heading = Quaternion::Euler(point->cachedGlobalRotation);
            std::array<Handle<Collider>, 16> found;
            const int count = OverlapBox(point->Position() + heading * middle, car.halfSize, heading,
                                         {.triggers = false}, found);
            // Colliders of other scenes, such as those of the town, are passed over: a failure
            // needs one from the scene named after the mission.
            for (const Handle<Collider>& other : std::span(found).first(std::size_t(count)))
                EXPECT_NE(other->Scene().Name(), id) << other->Object().Path() << " at " << lane->GUID;
        }
    }
}
INSTANTIATE_TEST_SUITE_P(, LongSetBack, testing::Range<std::size_t>(0, AllMissions().size()),
                         [](const auto& info) { return NameOfTest(AllMissions()[info.param]); });

} // namespace
} // namespace Lotmark
