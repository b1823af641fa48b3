/*
 * Drives the default car through the town and checks that the roads carry it: nothing is touched
 * on the GPS lanes, no wheel leaves the ring, and no wall lets the car out. Each test enters a
 * scene, which also creates the car, and then launches that car again and again from chosen spots.
 * The lane tests first join linked lanes into one line of points, which is then followed by the
 * driver or by velocities that the test sets itself.
 */
#include "engine/physics/BoxCollider.h"
#include "engine/physics/Queries.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarBuilder.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "tests/support/player/Driver.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;
using TrafficSystem::GroupConnection;
using TrafficSystem::TrafficLineGroup;

// The default car alone in the town.
class LongTownDrive : public PlayerTest {
protected:
    void Enter(std::string_view scene) {
        StartCore();
        Answer<Handle<Scene>> loading = scenes.Load(scene, LoadMode::Beside, LoadPriority::High);
        RunUntil([&] { return loading.IsDone(); });
        car = Kordyn::CarBuilder::CreateNewCar();
        driver.Take(car);
        RunFrames(2);
    }

    // Wipes the motion left from the run before, as one car serves all launches of a test. The
    // wheels get the spin of rolling without slip, speed / radius: at 33.3 m/s a wheel of 0.3 m
    // turns at 111 rad/s.
    void Launch(const Vector3& from, const Vector3& ahead, float speed) {
        Handle<RigidBody> body = car->Get<RigidBody>();
        body->SetPosition(from + Vector3::Up() * 0.42f);
        body->SetRotation(Quaternion::LookRotation(ahead));
        body->SetVelocity(ahead.Normalized() * speed);
        body->SetAngularVelocity({});
        for (const Handle<Kordyn::Wheel>& wheel : car->Get<Kordyn::Axles>()->allWheels)
            wheel->angularVelocity = speed / wheel->radiusLoaded;
    }

    static std::vector<Handle<TrafficLineGroup>> GpsLanes() {
        std::vector<Handle<TrafficLineGroup>> lanes = scenes.FindAll<TrafficLineGroup>();
        std::erase_if(lanes, [](auto& lane) { return lane->pointType != TrafficSystem::PointType::GPS; });
        return lanes;
    }

    // From a lane on, for as long as one that may follow is wanted.
    static std::vector<Vector3> LineFrom(Handle<TrafficLineGroup> lane,
                                         const std::function<bool(const GroupConnection&)>& takes) {
        std::vector<Vector3> line;
        while (true) {
            Vector3 origin = lane->Transform().Position();
            for (const auto& point : lane->points) line.push_back(origin + point->position);
            // The callers' conditions mark a lane as driven when they take it. The search stops at
            // the first link taken, so the links after it stay unmarked, and the marks end the
            // loop where lanes form a ring.
            auto next = std::ranges::find_if(lane->nextGroups, [&](auto& link) { return takes(*link); });
            if (next == lane->nextGroups.end()) return line;
            lane = (*next)->group;
            if ((*next)->transitionType == TrafficSystem::TransitionType::Line) continue;
            // A quadratic curve whose control point is an offset from the lane just left, hence
            // the old origin. From (0, 0) by (0, 10) to (10, 10), t = 0.2 gives (0, 2) and (2,
            // 10), and between them (0.4, 3.6).
            Vector3 start = line.back(), control = origin + (*next)->curvePoint,
                    end = lane->Transform().Position();
            for (float t : {0.2f, 0.4f, 0.6f, 0.8f})
                line.push_back(Lerp(Lerp(start, control, t), Lerp(control, end, t), t));
        }
    }

    // Cuts each corner by putting points at a quarter and three quarters of every stretch, and
    // keeps both ends. The number of points doubles, so three rounds make 80 of 10. The line must
    // not be empty.
    static std::vector<Vector3> Rounded(const std::vector<Vector3>& line) {
        std::vector<Vector3> rounded{line.front()};
        for (size_t i = 1; i < line.size(); i++) {
            for (float share : {0.25f, 0.75f}) rounded.push_back(Lerp(line[i - 1], line[i], share));
        }
        rounded.push_back(line.back());
        return rounded;
    }

    Handle<SceneObject> car;
    Driver driver{player};
};

TEST_F(LongTownDrive, EveryGpsLaneIsFree) {
    Enter("Scenes/TownWhole");
    driver.speed = 25;
    std::set<std::string> driven;
    for (const Handle<TrafficLineGroup>& lane : GpsLanes()) {
        // A lane that an earlier line has already run through starts no line of its own.
        if (!driven.insert(lane->GUID).second) continue;
        std::vector<Vector3> line =
            LineFrom(lane, [&](auto& link) { return driven.insert(link.group->GUID).second; });
        Launch(line[0], line[1] - line[0], 0);
        RunSeconds(0.3);
        driver.Follow(Rounded(Rounded(Rounded(line))));
    }
    EXPECT_EQ(driver.Touched(), std::vector<std::string>());
}

// The car is held to its lane and its speed, since only the road is on trial.
TEST_F(LongTownDrive, NoWheelLeavesTheRingAt120) {
    Enter("Scenes/Town");
    std::vector<Handle<TrafficLineGroup>> lanes = GpsLanes();
    constexpr float speed = 120 / 3.6f;
    Handle<RigidBody> body = car->Get<RigidBody>();
    for (std::string start : {"Ring.NorthGate.HillEnd.0", "Ring.HillEnd.NorthGate.0"}) {
        std::set<std::string> driven{start};
        std::vector<Vector3> line = LineFrom(
            *std::ranges::find(lanes, start, [](auto& lane) { return lane->GUID; }), [&](auto& link) {
                return link.group->GUID.starts_with("Ring") && driven.insert(link.group->GUID).second;
            });
        // A gap in the ring's links would end the line early and let the test pass on a short
        // stretch.
        ASSERT_GT(line.size(), 300);
        Launch(line[0], line[1] - line[0], speed);
        RunFrames(10);
        for (size_t next = 1; next < line.size();) {
            Vector3 way = (line[next] - body->Position()).WithY(0);
            // Points nearer than 15 m are skipped without running a frame, so the car aims well
            // ahead. The increment is never zero here and only moves on to the next point.
            if (way.Length() < 15 && ++next) continue;
            // Keeps the vertical speed, so that a crest can still throw the car up. The turn rate
            // grows with the error: 2 degrees off the way give 0.035 * 25, about 0.87 rad/s.
            body->SetVelocity((way.Normalized() * speed).WithY(body->Velocity().y));
            body->SetAngularVelocity(body->AngularVelocity().WithY(
                ToRadians(SignedAngle(car->Transform().Forward(), way, Vector3::Up())) * 25));
            RunFrames();
            for (const Handle<Kordyn::Wheel>& wheel : car->Get<Kordyn::Axles>()->allWheels)
                ASSERT_TRUE(wheel->onGroundDown) << body->Position().x << " " << body->Position().z;
        }
    }
}

// Without the chunks, whose trees would only help.
TEST_F(LongTownDrive, NothingLeadsOutOfTheTownOrIntoTheWater) {
    Enter("Scenes/Town");
    constexpr int tries = 200;
    Handle<SceneObject> allWalls = scenes.FindObject("Walls");
    std::vector<Handle<BoxCollider>> walls = allWalls->GetAllBelow<BoxCollider>();
    const QueryFilter ground{LayerMask::Of({"Chanks"})}, solid{LayerMask::Of({"Default"}), false, car};
    RayHit hit;
    for (int i = 0; i < tries; i++) {
        // Spreads the tries evenly over the walls. The angle runs through -40 to 40 degrees in
        // five steps and the spot along the wall through three, so 15 tries in a row give 15
        // different pairs.
        const BoxCollider& wall = *walls[size_t(i) * walls.size() / tries];
        Vector3 ahead = Quaternion::Euler(0, float(i % 5 - 2) * 20, 0) * wall.Transform().Right();
        Vector3 rim = wall.Transform().Position() +
                      wall.Transform().Forward() * wall.Size().z * (float(i % 3 - 1) * 0.3f);
        ASSERT_TRUE(Raycast((rim - wall.Transform().Right() * 2 - ahead * 7).WithY(60), Vector3::Down(), 70,
                            ground, hit))
            << i;
        Launch(hit.point, ProjectOnPlane(ahead, hit.normal), 150 / 3.6f);
        Vector3 last = hit.point;
        for (int frame = 0; frame < 100; frame++) {
            RunFrames();
            // The step is checked as a ray from the last place to this one, since a fast car may
            // be before a wall in one frame and beyond it in the next. At 150 km/h it covers 41.7
            // m in a second. A car that hardly moved gives no direction for a ray.
            Vector3 now = car->Get<RigidBody>()->Position(), step = (now - last).WithY(0);
            bool passes = step.Length() > 0.001f &&
                          Raycast(last.WithY(15), step, step.Length(), solid, hit) &&
                          hit.collider->Object().IsBelow(*allWalls);
            ASSERT_TRUE(!passes && now.y > -0.3f) << now.x << " " << now.y << " " << now.z;
            last = now;
        }
    }
}

} // namespace Lotmark
