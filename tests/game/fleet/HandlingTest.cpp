/*
 * Measures how delivered cars behave at the limit and compares the figures with bands that feel
 * right for a driver. Each test takes a car on the plane of FleetTest, sends it through a scripted
 * manoeuvre and watches its body frame by frame: slide angle, lean, yaw rate, blows from a kerb,
 * particles from the ground. Pull and MostAngle put the car back at the origin and bring it to 60
 * km/h first, so one car can serve several measurements in a row.
 */
#include "engine/physics/Contact.h"
#include "engine/render/ParticleSystem.h"
#include "tests/game/fleet/FleetTest.h"

#include <deque>

namespace Lotmark {

namespace {

// Where the car goes, seen from its bonnet, in degrees; positive to the right.
float SlideOf(const RigidBody& body) {
    // The speed is split into its parts along the car's right and forward axes: 10 m/s forward and
    // 10 to the right give 45 degrees.
    Vector3 way = body.Velocity();
    return ToDegrees(Atan2(Dot(way, body.Transform().Right()), Dot(way, body.Transform().Forward())));
}

// Notes the hardest blow that a body takes, in m/s that it loses.
class BlowLog final : public Component {
    DESCRIBED(BlowLog)

public:
    float hardest = 0;

    void OnContactEnter(const Contact& contact) override {
        // An impulse divided by the mass is a change of speed: 1500 N s on a car of 1000 kg count
        // as 1.5 m/s.
        hardest = std::max(hardest, contact.impulse.Length() / Get<RigidBody>()->Mass());
    }
};

DESCRIBE(BlowLog) {
    c.Base<Component>();
}

class HandlingTest : public FleetTest {
protected:
    struct Slide {
        float widest = 0; // degrees
        float late = 0;   // the widest from 1.8 s after the pull on
        float kmh = 0;    // at the end
    };

    HandlingTest() { Enter(); }

    // Into a bend at 60 km/h, the handbrake for so long, and then gas and countersteering with a person's
    // delay.
    Slide Pull(float seconds) {
        constexpr int reaction = 8; // steps
        constexpr float step = 0.02f;
        // Back to the origin and a second to settle on the springs, so that the run before leaves
        // no trace in this one.
        vehicle->PlaceAt({}, {});
        RunSeconds(1);
        SpeedUpTo(60);
        driver->wish = {.steer = 1};
        RunSeconds(0.1);
        Slide slide;
        // Filled with eight zeros, the queue hands out at its front what was seen eight steps ago,
        // which is 0.16 s. Until then the driver sees no slide and keeps the wheel straight if the
        // handbrake is already off.
        std::deque<float> seen(reaction, 0.f);
        for (float time = 0; time < 3.5f; time += step) {
            // The push comes before front() is read and the pop after it; another order would
            // change the delay by a step.
            seen.push_back(SlideOf(*body));
            if (time < seconds)
                driver->wish = {.steer = 1, .handbrake = 1};
            else
                driver->wish = {.throttle = 1, .steer = ClampLength(seen.front() / 20, 1.f)};
            seen.pop_front();
            RunFrames();
            float now = std::abs(SlideOf(*body));
            slide.widest = std::max(slide.widest, now);
            // With a pull of 0.5 s this begins 1.3 s after the handbrake is let go, when the slide
            // should have been caught.
            if (time > 1.8f) slide.late = std::max(slide.late, now);
        }
        slide.kmh = Kmh();
        return slide;
    }

    // The most that an axis of the car leaves the level by within 1.5 s at 60 km/h, in degrees.
    float MostAngle(const Kordyn::DriverInput& wish, const std::function<Vector3(const Transform&)>& axis) {
        vehicle->PlaceAt({}, {});
        RunSeconds(1);
        SpeedUpTo(60);
        // A moment of coasting lets the squat from full throttle fade, or it would be counted as
        // part of the angle.
        driver->wish = {};
        RunSeconds(0.3);
        driver->wish = wish;
        float most = 0;
        for (int i = 0; i < 75; ++i) {
            RunFrames();
            // The height of a unit axis is the sine of its angle to the level: y = 0.05 is about
            // 2.9 degrees. The absolute value makes either direction count.
            most = std::max(most, std::abs(ToDegrees(Asin(axis(body->Transform()).y))));
        }
        return most;
    }
};

TEST_F(HandlingTest, TheHandbrakeStartsASlideThatCanBeCaught) {
    for (std::string id : {"coupe", "saloon", "taxi", "hatch", "police"}) {
        SCOPED_TRACE(id);
        Take(id);
        const Slide usual = Pull(0.5f), lengthy = Pull(0.8f);
        // The widest slide has to lie between 14 and 32 degrees: clearly a slide, but not a spin.
        EXPECT_NEAR(usual.widest, 23, 9);
        EXPECT_GT(lengthy.widest, usual.widest);
        EXPECT_LT(usual.late, 12);
        EXPECT_GT(usual.kmh, 40);
    }
}

TEST_F(HandlingTest, CarsLeanIntoABendAndDiveUnderTheBrakes) {
    for (std::string id :
         {"trainer", "hatch", "saloon", "taxi", "coupe", "police", "van", "pickup", "bus", "truck"}) {
        SCOPED_TRACE(id);
        Take(id);
        // The right axis shows the roll in a bend, the forward axis in the next check the pitch
        // under braking.
        EXPECT_NEAR(MostAngle({.steer = 1}, [](const Transform& car) { return car.Right(); }), 2.7, 1.5);
        EXPECT_NEAR(MostAngle({.brake = 1}, [](const Transform& car) { return car.Forward(); }), 2, 1.5);
    }
}

TEST_F(HandlingTest, ATailStopsWaggingByItself) {
    for (std::string id : {"pickup", "van"}) {
        SCOPED_TRACE(id);
        Take(id);
        SpeedUpTo(100);
        // A swing to one side, a longer one to the other and two seconds with the wheel straight,
        // without gas. What is left of the yaw must then be under 4 degrees per second.
        for (auto [steer, seconds] : {std::pair(1.f, 0.4f), {-1.f, 0.5f}, {0.f, 2.f}}) {
            driver->wish = {.steer = steer};
            RunSeconds(seconds);
        }
        EXPECT_LT(std::abs(ToDegrees(body->AngularVelocity().y)), 4);
    }
}

TEST_F(HandlingTest, AKerbStopsNobody) {
    // The box is 2 m high with its centre at -0.88, so the kerb stands 0.12 m above the ground; 60
    // m deep around z = 130, it begins at z = 100.
    AddBox({0, -0.88f, 130}, {200, 2, 60})->SetLayer(Layers::Find("Chanks"));
    for (std::string id : {"trainer", "hatch", "saloon", "taxi", "coupe", "police", "van", "pickup", "bus"}) {
        for (auto [kmh, degrees] : {std::pair(50, 20), {60, 0}, {70, 35}, {70, 60}, {85, 50}}) {
            SCOPED_TRACE(testing::Message() << id << " at " << kmh << " km/h and " << degrees << " degrees");
            const Quaternion heading = Quaternion::Euler(0, float(degrees), 0);
            // The start lies 60 m back along the heading, so the car aims at the point (0, 0, 100)
            // on the kerb's edge. At 60 degrees that is z = 70.
            Take(id, Vector3{0, 0, 100} - heading * Vector3::Forward() * 60, heading);
            // It goes on the vehicle's own object, where Get finds the rigid body, and starts at
            // zero because Take has just made a new car.
            const Handle<BlowLog> log = vehicle->Object().Add<BlowLog>();
            driver->wish = {.throttle = 0.5f};
            for (int i = 0; i < 400 && Position().z < 112; ++i) {
                // Only along the road, so that the springs carry the car as they would.
                const Vector3 way = heading * Vector3::Forward() * (float(kmh) / 3.6f);
                // The speed is held up to z = 93 and the last metres are left to the car, so that
                // a loss of speed at the kerb is not covered up. The vertical speed is kept as it
                // is.
                if (Position().z < 93) body->SetVelocity({way.x, body->Velocity().y, way.z});
                RunFrames();
            }
            EXPECT_GE(Position().z, 112);
            EXPECT_LT(log->hardest, 1.5f);
        }
    }
}

TEST_F(HandlingTest, RollingOffTheRoadRaisesWhatLiesThere) {
    auto flying = [&] {
        int count = 0;
        for (const auto& system : vehicle->Object().GetAllBelow<ParticleSystem>()) count += system->Count();
        return count;
    };
    for (auto [surface, isLoose] : {std::pair("Asphalt", false), {"Grass", true}, {"Sand", true}}) {
        SCOPED_TRACE(surface);
        // The surface is changed before the car is taken, so the car spends its whole life on it.
        ground->Get<BoxCollider>()->SetMaterial(
            resources.Load<PhysicsMaterial>(std::string("Physics/") + surface));
        Take("hatch");
        SpeedUpTo(45);
        driver->wish = {};
        RunSeconds(1.5);
        // More than five particles must be in the air on grass and sand, and five at most on
        // asphalt.
        EXPECT_EQ(flying() > 5, isLoose) << flying();
    }
}

} // namespace

} // namespace Lotmark
