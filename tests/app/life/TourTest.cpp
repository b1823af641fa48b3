/*
 * Lets an automatic driver tour the town and measures street life, memory, the cost of frames and
 * the look of the quarters. The tours walk through everyPlace with driver.DriveTo, while handlers
 * on driver.stepped watch people, notice a car that is held up, or draw and time a few frames.
 * Tests that stand still step the player themselves and do their watching in that loop. Mission
 * generation is switched off before the drive begins, and the figures are printed besides being
 * checked.
 */
#include "engine/render/Picture.h"
#include "engine/render/drawing/Painter.h"
#include "engine/ui/Canvas.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/RainSystem.h"
#include "game/world/weather/WeatherManager.h"
#include "tests/app/life/LifeTest.h"
#include "tests/app/life/PeopleWatch.h"
#include "tests/support/Heap.h"
#include "tests/support/player/Movers.h"
#include "tests/support/player/StreetMap.h"

#include <ctime>
#include <iostream>
#include <set>
#include <unordered_set>

namespace Lotmark {

using namespace engine;

namespace {

// A place to drive to, and the quarter under which its costs are added up. Several places share a
// quarter.
struct Stop {
    const char* place;
    const char* quarter;
};
// In an order that needs no turning in the road.
constexpr Stop everyPlace[] = {
    {"Bakery", "Gardens"},       {"School", "Gardens"},     {"SchoolYard", "Gardens"},
    {"Hospital", "Centre"},      {"TownSquare", "Centre"},  {"Hotel", "Centre"},
    {"PoliceStation", "Centre"}, {"Station", "Centre"},     {"Market", "Fairground"},
    {"CarPark", "Fairground"},   {"Funfair", "Fairground"}, {"SouthBridge", "Ring"},
    {"RentalYard", "Harbour"},   {"Depot", "Harbour"},      {"Docks", "Harbour"},
    {"FuelStation", "Ring"},     {"Quarry", "Hill"},        {"Lookout", "Hill"},
    {"NorthBridge", "Ring"},     {"Home", "Gardens"}};

class TourTest : public LifeTest {
protected:
    TourTest() {
        GeneratedMissionSpawner::disableMissionGenerator = true; // he would stop in their marks
        driver.keepsRules = true;
        driver.speed = 80;
    }
    static Weather::DayNightCycle& Day() { return *Weather::WeatherManager::Instance()->dayNightCycle; }
    static Weather::RainSystem& Rain() { return *Weather::RainSystem::Instance(); }

    // From beside a lane he joins it once nobody comes.
    void WaitForGap() {
        const StreetMap map;
        const std::optional<int> lane = map.Beside(GroundPose::Of(driver.Car()), 0);
        // Not beside a lane, so there is nothing to wait for.
        if (!lane) return;
        const WayPoint entry{.pose = map.PoseOf(*lane), .isInJunction = true};
        // The lane and the entry are worked out once, since the car stands still meanwhile. The
        // others are gathered anew at each check, because the traffic goes on.
        player.WaitUntil("a gap", [&] {
            const Movers others(CarMeasures(driver.Car()), true);
            return !others.Cross(entry, 2) && !others.Cross(entry, 6);
        });
    }
};

TEST_F(TourTest, AJunctionInTheCentreIsBusy) {
    DriveOffInto("TownSquare.mark");
    player.Wait(20);
    PeopleWatch people;
    std::unordered_set<Ref<TrafficSystem::SpawnPoint>> cars; // a car that is used again starts from a new one
    std::set<int> walkers;
    // The sets count a car or a walker once, however many steps it stays in sight. The loop head
    // moves the game on, so one look is taken for each step.
    for (double end = GameTime() + 60; GameTime() < end; player.Step()) {
        people.Look();
        for (const TrafficCar& car : Cars())
            if (CarDistanceTo(car->Position()) < 100 && car->IsVisible())
                cars.insert(car->routeWrapper->StartingSpawnPoint);
        for (const auto& person : GameplayState::Instance()->LocalNavMeshManager->activeAgents)
            if (CarDistanceTo(person->Position()) < 80 && person->IsVisible()) walkers.insert(person->ID());
    }
    // Printed before the checks, so that a failure shows all three numbers.
    std::cout << cars.size() << " cars, " << walkers.size() << " people, " << people.crossed << " crossed\n";
    EXPECT_GE(cars.size(), 8u);
    EXPECT_GE(walkers.size(), 5u);
    EXPECT_GT(people.crossed, 0);
}

using LongWaitTour = TourTest;

// He stands at the square before and after his drive to every place.
TEST_F(LongWaitTour, AnHourTouchesNothingAndLeavesNothingBehind) {
    DriveOffInto("Home.exit1");
    // The text cache would fill with what the screen counts.
    for (const Handle<Canvas>& canvas : scenes.FindAll<Canvas>()) canvas->SetEnabled(false);
    PeopleWatch people;
    int standing = 0; // frames
    Subscription watching = driver.stepped.Add([&] {
        people.Look();
        // Counts frames in a row; a single frame at 0.1 m/s or more puts it back to 0.
        standing = Car()->Body()->Velocity().Length() < 0.1f ? standing + 1 : 0;
        // Compares for equality, so a long standstill is reported once, at frame 4500, and not
        // again at 4501 and after.
        if (standing != 90 * 50) return;
        player.Picture("tour/held-up");
        ADD_FAILURE() << "he is held up at " << Car()->Transform().Position().x << " "
                      << Car()->Transform().Position().z;
    });
    // Gives the heap's size and the number of components after a stay at the square. It steps the
    // player and not the driver, so it has to look at the people itself.
    auto standAtTheSquare = [&](double seconds) {
        driver.DriveTo("TownSquare.mark");
        for (double end = GameTime() + seconds; GameTime() < end; player.Step()) people.Look();
        return std::pair(HeapBytes(), double(scenes.FindAll<Component>(true).size()));
    };
    // What the first storm and the first visit to a place make stays for the next.
    Rain().StartRain(0);
    for (const Stop& stop : everyPlace) {
        GoTo(stop.place);
        player.Wait(5);
    }
    // The early stand is reached from Home, and so is the late one, as Home is the last of
    // everyPlace. That keeps the two measurements comparable.
    GoTo("Home.exit1");
    auto early = standAtTheSquare(480);
    WaitForGap();
    for (const Stop& stop : everyPlace) {
        driver.DriveTo(stop.place);
        std::cout << stop.place << " after " << int(GameTime()) << " s" << std::endl;
    }
    // Fills up the hour but stays at least a minute: after a tour that ends at 3000 s it stands
    // 600 s, after one that ends at 3590 s it stands 60 s. The time is worked out before the drive
    // to the square, which comes on top.
    auto late = standAtTheSquare(std::max(3600 - GameTime(), 60.0));
    // Compared with an empty list instead of asking for its size, so that a failure prints what
    // was touched.
    EXPECT_EQ(driver.Touched(), std::vector<std::string>());
    // Two percent either way are allowed: 100 MB early may be 102 MB late.
    EXPECT_NEAR(late.first / early.first, 1, 0.02);
    EXPECT_NEAR(late.second / early.second, 1, 0.02);
    // Traffic that has jammed or died out in the hour would leave the memory checks content, so
    // some car must still be moving.
    EXPECT_TRUE(std::ranges::any_of(Cars(), [](auto& car) { return car->CurrentVelocity() > 3; }));
    EXPECT_GT(people.crossed, 50);
}

// Wants a machine that does nothing else. Of each ten seconds of the drive, a few frames are drawn.
class LongWaitFrameRate : public FlowTest {
protected:
    // DrawAndTime adds one value to both lists, so they stay equally long.
    struct Light {
        std::vector<double> rates; // frames a second
        std::vector<double> work;  // milliseconds of processor time a frame, of all threads
    };
    // Drawing is off during the drive and on only in here. The first two frames after the switch
    // are left out, so that its own cost doesn't count.
    void DrawAndTime(Light& light) {
        Picture::isUnattended = false;
        player.Step(2);
        auto began = std::chrono::steady_clock::now();
        std::clock_t workBefore = std::clock();
        player.Step(4);
        // If the processor clock advances 200 ms over the four frames, the work is 50 ms a frame;
        // if they take 0.1 s on the wall, the rate is 40 frames a second.
        light.work.push_back(1e3 * double(std::clock() - workBefore) / CLOCKS_PER_SEC / 4);
        light.rates.push_back(
            4 / std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count());
        Picture::isUnattended = true;
    }
    // Takes a copy, so sorting leaves the samples as they are. It needs at least one value; of an
    // even number it takes the upper middle one, 30 out of 10, 20, 30 and 40.
    static double Median(std::vector<double> values) {
        std::ranges::sort(values);
        return values[values.size() / 2];
    }
};

TEST_F(LongWaitFrameRate, TheLowestTierIsPlayableInEveryQuarter) {
    GeneratedMissionSpawner::disableMissionGenerator = true;
    DriveOff();
    player.Picture("tour/start");
    driver.keepsRules = true;
    driver.speed = 80;
    struct Costs {
        Light day, night;
        int triangles = 0;
    };
    std::map<std::string, Costs> quarters;
    // Points into the map, whose elements stay where they are when others are added. It is set
    // before the first DriveTo, so the handler finds it filled.
    Costs* costs = nullptr;
    int frames = 0;
    Subscription drawing = driver.stepped.Add([&] {
        // Samples at frames 500, 1500, 2500 by day and at 1000, 2000 by night. A quarter needs
        // enough driving for both, since Median can't do without a value.
        if (++frames % 500 != 0) return;
        bool isNight = frames % 1000 == 0;
        Weather::WeatherManager::Instance()->dayNightCycle->SetCurrentTime(isNight ? 0.7f : 0.2f);
        DrawAndTime(isNight ? costs->night : costs->day);
        costs->triangles = std::max(costs->triangles, Painter::triangles);
    });
    for (const Stop& stop : everyPlace) {
        // A quarter that is visited again later, such as Gardens, goes on with the same entry.
        costs = &quarters[stop.quarter];
        driver.DriveTo(stop.place);
    }
    for (const auto& [quarter, cost] : quarters) {
        double day = Median(cost.day.rates), night = Median(cost.night.rates);
        std::cout << Format("{0,-11} by day {1:F0} frames a second, {2:F0} ms of work each; by night {3:F0}, "
                            "{4:F0} ms; {5} triangles at most\n",
                            quarter, day, Median(cost.day.work), night, Median(cost.night.work),
                            cost.triangles);
        EXPECT_GE(std::min(day, night), 30) << quarter;
        EXPECT_LE(cost.triangles, 90'000) << quarter;
    }

    Light dry, wet;
    for (int round = 0; round < 9; ++round) {
        // Dry and wet take turns, so a machine that grows slower during the test burdens both
        // alike.
        for (bool isWet : {false, true}) {
            // The argument says how far the storm has gone: 0.5 is in the midst of it, 1 is its
            // end and so dry.
            Weather::RainSystem::Instance()->StartRain(isWet ? 0.5f : 1);
            player.Wait(2);
            DrawAndTime(isWet ? wet : dry);
        }
    }
    double dearer = Median(wet.work) / Median(dry.work);
    std::cout << Format("a storm makes a frame {0:F2} times as dear\n", dearer);
    EXPECT_LE(dearer, 1.25);
}

using LongTourPictures = TourTest;

TEST_F(LongTourPictures, OfEachQuarterInEachLight) {
    DriveOffInto("Home.exit1");
    int number = 0;
    for (const char* place : {"Hotel", "Bakery", "Docks", "Lookout", "Funfair", "NorthBridge"}) {
        GoTo(place);
        player.Wait(20);
        for (auto [light, time] :
             {std::pair{"1day", 0.2f}, {"2dusk", 0.47f}, {"3night", 0.7f}, {"4rain", 0.25f}}) {
            Quality::Set(++number % 2 ? "High" : "Lowest");
            Day().SetCurrentTime(time);
            // The text is compared, not the pointer. The other lights pass 1, which ends the rain
            // left from the place before.
            Rain().StartRain(light == std::string_view("4rain") ? 0.5f : 1);
            player.Wait(2);
            player.Picture(Format("tour/{0}-{1}", place, light));
        }
        // Four pictures a place would give a light the same quality everywhere. This extra step
        // shifts them: at the first place day is High, at the second Lowest, at the third High
        // again.
        ++number;
    }
}

} // namespace

} // namespace Lotmark
