/*
 * Runs the same road tests on each vehicle in the car table and holds the results against the
 * figures in its record. FiguresOfAll turns the table into test parameters, and the fixture offers
 * manoeuvres that return one number. Measurements pass through Noted on their way into a check, so
 * the report keeps them even when the test succeeds. Several messages name the entry to change,
 * which makes the tests a tool for tuning as well.
 */
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/util/Util.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/drivetrain/ShiftPoints.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "tests/game/fleet/FleetTest.h"

namespace Lotmark {

namespace {

struct Figures {
    std::string id;
    float secondsTo50, topKmh; // 0 where its record has no "pace"
    float brakingBar;          // 0 where nobody can buy or rent it
    std::string driven;        // "FWD", "RWD" or "AWD"
    bool isHeavy;

    // GoogleTest finds this by argument lookup and prints the id in place of the raw bytes of the
    // struct.
    friend void PrintTo(const Figures& figures, std::ostream* out) { *out << figures.id; }
};

std::vector<Figures> FiguresOfAll() {
    std::vector<Figures> all;
    const JsonValue table = CarTable();
    for (const JsonValue& car : table["cars"].Items()) {
        const JsonValue &pace = car["pace"], &drive = car["drive"];
        // A car without a transmission type of its own takes the one from the table's common
        // "drive".
        const bool says = drive["transmissionData"].Has("transmissionType");
        all.push_back({car["id"].Text(), float(pace["secondsTo50"].Number()), float(pace["topKmh"].Number()),
                       float(car["bars"]["braking"].Number()),
                       (says ? drive : table["drive"])["transmissionData"]["transmissionType"].Text(),
                       drive["bodyData"]["weight"].Number() > 5000});
    }
    return all;
}

class EveryVehicle : public FleetTest, public testing::WithParamInterface<Figures> {
protected:
    EveryVehicle() { Enter(); }

    // The most that it leans meanwhile, in degrees.
    float TiltAtFullLock() {
        driver->wish = {.throttle = 0.3f, .steer = 1};
        float most = 0;
        for (int step = 0; step < 400; ++step) {
            RunFrames();
            // Includes towed parts, so a trailer that tips counts even while the cab stays level.
            for (const Handle<Vehicle>& part : vehicle->vehicles)
                most = std::max(most, Angle(part->Transform().Up(), Vector3::Up()));
        }
        return most;
    }
    // Seconds to 50 and to 80 km/h.
    std::array<float, 2> Sprint() {
        const float to50 = SpeedUpTo(50);
        // The second run goes on from 50 km/h, so its time is added to get the seconds from the
        // start.
        return {to50, to50 + SpeedUpTo(80)};
    }
    // Gears that change within 15 s while the driver keeps his speed, with a pedal or with a key.
    int Shifts(float kmh, bool hasKey) {
        const Kordyn::Drivetrain& drivetrain = *vehicle->Get<Kordyn::Drivetrain>();
        int shifts = 0, gear = 0;
        bool isPressed = true;
        // Thirty seconds in steps of 0.02 s. The first half only brings the car to its speed.
        for (int step = 0; step < 30 * 50; ++step) {
            const float missing = kmh - Kmh();
            // A key is only up or down, so it needs a margin. For 30 km/h it is held until 31 and
            // pressed again below 29.
            isPressed = missing > (isPressed ? -1 : 1);
            // The pedal follows the error smoothly: 2 km/h too slow gives 0.6, and 2 km/h too fast
            // gives 0.
            driver->wish = {.throttle = hasKey ? float(isPressed) : Clamp01(0.3f + missing * 0.15f)};
            RunFrames();
            if (drivetrain.changingGear) continue;
            // The exchange must stay on the left of the test for time. It has to note the gear
            // during the first 15 s too, or an old change would be counted as soon as they are
            // over.
            if (std::exchange(gear, drivetrain.gear) != drivetrain.gear && step > 15 * 50) ++shifts;
        }
        return shifts;
    }
    // Hands the value back, so that a measurement can be recorded and checked in one expression.
    float Noted(const std::string& name, float value) {
        RecordProperty(name, std::to_string(value));
        return value;
    }

    static constexpr const char* leaning = "for \"antiRollBarRate\": more, or a lower \"centerOfMass\"";
    const Figures& wanted = GetParam();
};

TEST_P(EveryVehicle, IsAsFastAsTheDealerSaysAndStaysOnItsWheels) {
    Take(wanted.id);
    EXPECT_NEAR(Noted("settles", Position().y), 0, 0.05);
    // Both lines hold together for "AWD", where neither comparison excludes an axle.
    EXPECT_EQ(car->Axles()->frontAxle.leftWheel->isPowered, wanted.driven != "RWD");
    EXPECT_EQ(car->Axles()->rearAxle.leftWheel->isPowered, wanted.driven != "FWD");
    const float to50 = Noted("to50", SpeedUpTo(50));
    RunSeconds(50);
    const float top = Noted("top", Kmh());
    const std::string measured =
        Format("for the \"pace\" in cars.json: {0:F1} s to 50 km/h, {1:F0} km/h", to50, top);
    EXPECT_NEAR(to50, wanted.secondsTo50, wanted.isHeavy ? 0.5 : 0.2) << measured;
    EXPECT_NEAR(top, wanted.topKmh, 0.03 * wanted.topKmh) << measured;
    // Nobody has steered so far, so the car must still point the way it was placed.
    EXPECT_LT(Noted("veers", Angle(body->Transform().Forward(), Vector3::Forward())), 2);
    if (wanted.id == "truck") return;
    EXPECT_LT(Noted("topTilt", TiltAtFullLock()), 15) << leaning;
}

TEST_P(EveryVehicle, StopsTurnsCreepsAndReverses) {
    Take(wanted.id);
    float longestTap = 0;
    // Three taps forwards and three backwards, as the brake gets what the throttle does not. The
    // longest way counts, whichever direction it was in.
    for (float forward : {1.f, 1.f, 1.f, 0.f, 0.f, 0.f}) {
        Vector3 before = Position();
        driver->wish = {.throttle = forward, .brake = 1 - forward};
        RunSeconds(0.16);
        driver->wish = {};
        RunSeconds(1.5);
        longestTap = std::max(longestTap, (Position() - before).Length());
    }
    EXPECT_LT(Noted("tap", longestTap), 0.3);

    driver->wish = {.brake = 1};
    RunSeconds(10);
    // From a standstill the held brake becomes reverse, and the speed is negative then.
    EXPECT_NEAR(Noted("reverse", Kmh()), wanted.isHeavy ? -15 : -12, 1);
    const Quaternion before = body->Rotation();
    // Changes the steering alone. The brake stays pressed, so the car goes on backing while it
    // turns.
    driver->wish.steer = -1;
    RunSeconds(1);
    EXPECT_LT(Noted("turnsInReverse", Angle(before, body->Rotation())), 60)
        << "for \"maxSteeringAngle\": less";

    vehicle->PlaceAt({}, {});
    SpeedUpTo(50);
    Vector3 from = Position();
    Stop();
    RunSeconds(1);
    const float metres = Noted("stops", (Position() - from).Length());
    EXPECT_LT(metres, wanted.isHeavy ? 20 : 10)
        << "for \"brakeFrictionTorque\": more, or tyres with more grip";
    // Turns the stopping distance into the bar that the dealer shows: 7.9 m gives 0.63, 8.9 m
    // gives 0.41, and from about 9.85 m on it stays at 0.2.
    const float bar = std::max(0.63f - 0.22f * (metres - 7.9f), 0.2f);
    if (wanted.brakingBar > 0) {
        EXPECT_NEAR(wanted.brakingBar, bar, 0.05) << "for \"braking\" among its \"bars\"";
    }

    SpeedUpTo(50);
    EXPECT_LT(Noted("tilt", TiltAtFullLock()), 15) << leaning;
    Noted("turnKmh", Kmh());
    // Sideways acceleration as speed times turning rate: 36 km/h is 10 m/s, and at 0.5 rad/s that
    // makes about 0.51 g. It is recorded but not checked.
    Noted("g", Kmh() / 3.6f * body->AngularVelocity().y / 9.81f);
    EXPECT_LT(Noted("slides", Angle(body->Velocity(), body->Transform().Forward())), 30)
        << "for the rear's \"sidewaysGripFactor\": more";
}

TEST_P(EveryVehicle, ShiftsEarlyForAGentlePedalAloneAndDoesNotHunt) {
    Take(wanted.id);
    const std::array usual = Sprint();
    Take(wanted.id);
    auto shiftPoints = vehicle->Get<Kordyn::ShiftPoints>();
    // With both at 1 the shift points no longer heed a gentle pedal. The sprints must take the
    // same time either way, which shows that full throttle is left as it was.
    shiftPoints->gentlestUp = shiftPoints->gentlestDown = 1;
    RunSeconds(0.1);
    const std::array deaf = Sprint();
    EXPECT_NEAR(usual[0], deaf[0], 0.05);
    EXPECT_NEAR(usual[1], deaf[1], 0.05);

    Take(wanted.id);
    EXPECT_LE(Shifts(30, true), 3);
    // A climb of 8 in 100 is about 4.6 degrees. The minus sign lifts the nose, and ground and car
    // get the same rotation so that the wheels meet the surface.
    const Quaternion uphill = Quaternion::Euler(-ToDegrees(std::atan(0.08f)), 0, 0);
    ground->Transform().SetRotation(uphill);
    Take(wanted.id, {}, uphill);
    EXPECT_LE(Shifts(50, false), 3);
}

TEST_P(EveryVehicle, StandsOnASlopeAndPullsAwayUpIt) {
    Quaternion uphill = Quaternion::Euler(-ToDegrees(std::atan(0.12f)), 0, 0);
    ground->Transform().SetRotation(uphill);
    Take(wanted.id, {}, uphill);
    // The springs settle first, so that their movement is not taken for creeping.
    RunSeconds(2);
    Vector3 from = Position();
    RunSeconds(10);
    EXPECT_LT(Noted("creeps", (Position() - from).Length()), 0.05);
    EXPECT_LT(Noted("uphill", SpeedUpTo(15)), 8);
}

TEST_P(EveryVehicle, HasTheMeasuresOfItsModelAndClearsAKerb) {
    Take(wanted.id);
    // The solid box starts as a single point 1 m above the car's origin and grows with each
    // collider. The point must lie within the car, or it would stretch the box.
    Box drawn = Util::CalculateObjectBounds(*vehicle->Object().Parent()),
        solid{Position() + Vector3::Up(), {}};
    for (const Handle<Collider>& collider : vehicle->Object().Parent()->GetAllBelow<Collider>()) {
        // Triggers only sense things and may reach far beyond the body.
        if (!collider->IsTrigger()) solid.Encapsulate(collider->Bounds());
    }
    EXPECT_GT(solid.Min().y, 0.14);
    EXPECT_NEAR(solid.Max().z, drawn.Max().z, 0.1);
    EXPECT_NEAR(solid.Min().z, drawn.Min().z, wanted.id == "pickup" ? 0.6 : 0.1); // a boom is not solid
    const Vector3 size = vehicle->totalBounds.size;
    // How far the middle of the colliders lies from the centre in the catalogue. Colliders from
    // -2.0 to 2.2 have their middle at 0.1, so with a centre of 0 the model sits 0.1 too far
    // forward.
    const float before =
        (solid.Min().z + solid.Max().z) / 2 - VehiclesInfo::GetItem(wanted.id)->boundsCenter.z;
    const std::string measured =
        Format("for the \"size\" in cars.json: {0:F2}, {1:F2}, {2:F2}; its \"modelZ\" {3:F2} less",
               solid.size.x, solid.Max().y, solid.size.z, before);
    EXPECT_NEAR(size.x, solid.size.x, 0.15) << measured;
    // Height is measured from the ground up, hence the top of the box. Its own size would leave
    // out the clearance below.
    EXPECT_NEAR(size.y, solid.Max().y, 0.25) << measured; // signs on the roof are not solid
    EXPECT_NEAR(size.z, solid.size.z, 0.1) << measured;
    EXPECT_NEAR(before, 0, 0.1) << measured;
    EXPECT_NEAR((VehiclesInfo::GetItem(wanted.id)->boundsSize - size).Length(), 0, 0.01);
}

// The id becomes part of the test's name, so it must be unique and consist of letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(Fleet, EveryVehicle, testing::ValuesIn(FiguresOfAll()),
                         [](const auto& row) { return row.param.id; });

} // namespace

} // namespace Lotmark
