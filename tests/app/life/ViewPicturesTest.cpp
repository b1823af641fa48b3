/*
 * Saves pictures of the driving camera, the windows and the missions for somebody to look at; it
 * expects nothing of them itself. A test brings the car or a window into the wanted state, waits
 * until it has settled and calls Save.
 */
#include "engine/render/EnabledList.h"
#include "engine/render/Quality.h"
#include "game/garage/scene/GarageLoader.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/vehicles/cameras/Overhang.h"
#include "game/world/gps/GPSManager.h"
#include "tests/app/life/LifeTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// Saves build/play/pictures/view: look at them after a change of the camera.
class LongViewPictures : public LifeTest {
protected:
    LongViewPictures() { GeneratedMissionSpawner::disableMissionGenerator = true; }

    // High quality is used for the picture alone, and Lowest for the time between. Lowest also
    // stays set afterwards, whatever was set before.
    void Save(const std::string& name) {
        Quality::Set("High");
        player.Picture("view/" + name);
        Quality::Set("Lowest");
    }
};

TEST_F(LongViewPictures, OfDriving) {
    DriveOffInto("TownSquare.mark");
    Road().Deactivate();
    Save("rest");
    for (float kmh : {50.f, 112.f}) {
        // Back to the same start, so that the two pictures differ by speed and not by where the
        // run began.
        GoTo("TownSquare.mark", {-3, 0, -20});
        Roll(kmh, 2.5);
        Save(Format("at-{0:F0}", kmh));
    }
    // Close to the houses and below the trees, where awnings and crowns hang.
    for (std::string place : {"Hotel.mark", "PoliceStation.mark", "Bakery.mark", "School.mark"}) {
        for (float aside : {2.f, 5.f}) {
            GoTo(place, {aside, 0.15f, -12});
            Roll(20, 1.2);
            Save(Format("{0}-{1:F0}", place, aside));
        }
    }
    GoTo("TownSquare.mark", {-3, 0, 0});
    // The brake held at a standstill drives the car backwards.
    player.Hold("Brake", 3);
    Save("reverse");
}

// The camera stands where one hangs.
TEST_F(LongViewPictures, ThroughCrownsAndAwnings) {
    DriveOffInto("Home.exit1");
    Road().Deactivate();
    for (auto [place, name] : {std::pair{"School.mark", "Oak"}, {"TownSquare.mark", "Awning"}}) {
        GoTo(place);
        const Transform& car = Car()->Transform();
        // Also the limit of the search: something farther off than this is not found.
        float nearest = 1000;
        Vector3 thing;
        for (const Cameras::Overhang* each : EnabledList<Cameras::Overhang>::All()) {
            float distance = Distance(each->Transform().Position(), car.Position());
            if (distance >= nearest || !Contains(each->Object().Path(), name)) continue;
            nearest = distance;
            // The middle of its bounds is kept, as a crown needn't hang right over the point where
            // its object stands.
            thing = each->Bounds().centre;
        }
        Vector3 below = {thing.x, car.Position().y, thing.z};
        // The car goes 4.5 m ahead of the spot below the thing, at its old height, because the
        // camera follows behind it.
        Car()->PlaceAt(below + car.Forward() * 4.5f, car.Rotation());
        player.Wait(1);
        Save(name);
    }
}

TEST_F(LongViewPictures, OfWindows) {
    DriveOffInto("Home.exit1");
    // The target is set before the map opens, so that the picture has a route to show.
    GameplayState::Instance()->GPSManager()->ActivateGPSToSpecifiedTarget(PlaceOf("Docks.mark"), true);
    player.Wait(1);
    player.Tap("Map");
    player.WaitFor("UINavigationMap");
    Save("map");
    // The map has to be closed before the garage opens over the drive.
    player.Back();
    player.Wait(1);
    Garage::GarageUtils::OpenGarage(*Garage::GarageModule::GetGarageInfo("MainGarage"));
    player.WaitFor("GarageWindow");
    player.Wait(1);
    Save("garage");
}

TEST_F(LongViewPictures, OfMissions) {
    DriveOff();
    Play("ring-race");
    player.Wait(12);
    Save("race");
    Play("depot");
    player.Wait(8);
    Save("mission");
}

} // namespace

} // namespace Lotmark
