/*
 * Checks that the hour, the time of the storm and the rest of a rental survive another car, a
 * mission, a garage and a new start of the game. All three are first set to known values; then the
 * breaks follow one another in the same game, with readings before and after.
 */
#include "game/garage/rental/RentCarTimer.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/RainSystem.h"
#include "tests/app/garage/GarageTest.h"

namespace Lotmark {
namespace {

using namespace engine;
using TownGoesOnTest = Garage::GarageTest;

TEST_F(TownGoesOnTest, HourStormAndRentalOutlastCarMissionGarageAndStart) {
    auto take = [&](const std::string& car) {
        Garage::GarageModule::Config()->SetLastSelectedVehicle(car);
        Loader().ReloadVehicle();
        WaitForLevel();
    };
    // These look up their source at each call, since a break may have replaced it.
    auto hour = [] { return scenes.Find<Weather::DayNightCycle>()->CurrentTime(); };
    auto storm = [] { return ::Weather::RainSystem::Instance()->CurrentStormTime(); };
    auto rental = [] { return Gameplay::RentCarTimer::Instance().RemainingTime().TotalSeconds(); };

    DriveOff();
    AddLevel("first", "Bakery");
    Gameplay::RentCarTimer::Instance().Prolong(600);
    take("truck");
    scenes.Find<Weather::DayNightCycle>()->SetCurrentTime(0.55f);
    ::Weather::RainSystem::Instance()->SetStormTime(100);
    player.Wait(5);
    take("hatch");
    const double rest = rental();
    // Of the 600 s, the 5 s of waiting and the loading are gone by now.
    ASSERT_TRUE(rest > 580 && rest < 596) << rest;

    const std::pair<const char*, std::function<void()>> breaks[] = {
        {"another car", [&] { take("van"); }},
        {"a mission", [&] { Play("first"), player.Wait(2), Play("level00"); }},
        {"a garage", [&] { Enter("MainGarage"), player.Press("DriveOut"), WaitForLevel(); }},
        {"the next start", [&] { StopCore(), Begin(), PressDrive(), WaitForLevel(); }},
    };
    for (const auto& [name, leave] : breaks) {
        SCOPED_TRACE(name);
        player.Wait(1);
        // Hour and storm run on, so they are read right before the break.
        const float hourBefore = hour(), stormBefore = storm();
        leave();
        player.Wait(0.5);
        EXPECT_NEAR(hour(), hourBefore, 0.01f);
        EXPECT_NEAR(storm(), stormBefore, 10);
        // Compared with the one reading taken before all breaks: the truck's rental must not run
        // down while other cars are driven.
        EXPECT_NEAR(rental(), rest, 1);
    }
}

} // namespace
} // namespace Lotmark
