/*
 * Drives each car the player can own at different upgrade levels and checks that upgrades make it
 * better without making it fall over. The level is stored first and the car taken afterwards, as
 * the parts are chosen when it is loaded. One test compares the time to 50 km/h over levels 0 to
 * 14, the other compares top speed, braking distance and tilt at both ends. The measured values
 * are also recorded as properties of the test.
 */
#include "tests/game/fleet/FleetTest.h"
#include "tests/game/garage/crafting/Purse.h"

namespace Lotmark {

namespace {

class UpgradedVehicle : public FleetTest, public testing::WithParamInterface<std::string> {
protected:
    struct Drive {
        float topKmh, metresToStop, tiltInTown, tiltAtTop;
    };

    UpgradedVehicle() { Enter(); }

    void TakeAt(int level) {
        Purse::SetLevel(GetParam(), level);
        Take(GetParam());
    }
    float TiltInATurn() {
        driver->wish = {.throttle = 0.3f, .steer = 1};
        float most = 0;
        // Six seconds at full lock. The angle between the two up axes covers roll and pitch
        // together: 0 is upright, 90 lies on its side.
        for (int step = 0; step < 300; ++step) {
            RunFrames();
            most = std::max(most, Angle(body->Transform().Up(), Vector3::Up()));
        }
        return most;
    }
    Drive DriveAt(int level) {
        Drive drive;
        TakeAt(level);
        SpeedUpTo(50);
        Vector3 from = Position();
        Stop();
        // A straight line from the point where braking began at 50 km/h to where Stop let go,
        // below 2.5 km/h.
        drive.metresToStop = (Position() - from).Length();
        SpeedUpTo(50);
        drive.tiltInTown = TiltInATurn();

        // A fresh car, so that the turn before does not affect the top speed.
        TakeAt(level);
        driver->wish = {.throttle = 1};
        // Long enough to count as top speed, and the plane has room for it: 55 s at 200 km/h are
        // about 3.1 km of the 8 km from the origin to the edge.
        RunSeconds(55);
        drive.topKmh = Kmh();
        drive.tiltAtTop = TiltInATurn();
        RecordProperty("level" + std::to_string(level),
                       Format("top {0}, stops {1}, tilts {2} and {3}", drive.topKmh, drive.metresToStop,
                              drive.tiltInTown, drive.tiltAtTop));
        return drive;
    }
};

TEST_P(UpgradedVehicle, PullsAwayFasterWithEachLevel) {
    std::vector<float> seconds;
    // Starting at 0 keeps the index in seconds equal to the level.
    for (int level = 0; level <= 14; ++level) {
        TakeAt(level);
        seconds.push_back(SpeedUpTo(50));
        if (level > 0) {
            EXPECT_LE(seconds[level], seconds[level - 1]) << "level " << level;
        }
    }
    RecordProperty("to50", Format("{0} to {1}", seconds.front(), seconds.back()));
    EXPECT_LE(seconds.back(), 0.85 * seconds.front());

    Take("taxi"); // shares nothing with the car before
    // The taxi itself is left out, since its own level 14 is still stored.
    if (GetParam() != "taxi") {
        EXPECT_NEAR(SpeedUpTo(50), 4, 0.2);
    }
}

TEST_P(UpgradedVehicle, AtItsMaximumIsFasterStopsSoonerAndStaysUpright) {
    Drive built = DriveAt(0), best = DriveAt(14);
    EXPECT_GE(best.topKmh, 1.08 * built.topKmh);
    EXPECT_LT(best.metresToStop, built.metresToStop);
    EXPECT_LT(best.tiltInTown, 15);
    EXPECT_LT(best.tiltAtTop, 15);
}

// Lent and rented ones have no upgrades.
std::vector<std::string> OwnedCars() {
    std::vector<std::string> ids;
    // The list is needed to name the tests before one of them starts the core, so it comes
    // straight from the file.
    for (const JsonValue& car : CarTable()["cars"].Items()) {
        if (!car["isLent"].Bool() && !car["isForRent"].Bool()) ids.push_back(car["id"].Text());
    }
    return ids;
}

// GoogleTest accepts letters, digits and underscores in these names and wants them unique, so the
// ids in the table must keep to that.
INSTANTIATE_TEST_SUITE_P(Fleet, UpgradedVehicle, testing::ValuesIn(OwnedCars()),
                         [](const auto& row) { return row.param; });

} // namespace

} // namespace Lotmark
