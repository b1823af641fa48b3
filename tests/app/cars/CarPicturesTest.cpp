/*
 * Drives the catalogue's vehicles through fixed scenes and saves pictures for a person to look at;
 * nothing is asserted here. A vehicle is reloaded through the fixture, brought onto the road with
 * the reset key, then driven or viewed from set positions. The constructor already starts the game
 * and loads the town, so each test begins with a car in place. The same timings lead up to the
 * pictures of different cars, which keeps them comparable.
 */
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/effects/CarBlinkers.h"
#include "game/vehicles/effects/LampProperties.h"
#include "game/vehicles/effects/SirenLights.h"
#include "game/vehicles/entities/Car.h"
#include "game/world/town/Places.h"
#include "game/world/weather/DayNightCycle.h"
#include "tests/app/cars/OpenWorldTest.h"

namespace Lotmark {
namespace {

// For looking at: build/play/pictures/cars.
class LongCarPictures : public OpenWorldTest {
protected:
    LongCarPictures() {
        Screen::SetResolution(640, 360, false);
        DriveOff();
        Quality::Set("Medium");
    }

    static void View(const std::string& id) {
        PlayersCar::Camera()->CameraController().SetRelativePosition(id);
    }
    // Reset moves the freshly loaded car to a lane, and the 1.5 s let it settle before the caller
    // drives on or takes a picture.
    void TakeCarOnRoad(const std::string& id) {
        TakeCar(id);
        if (isNight) scenes.Find<Weather::DayNightCycle>()->SetCurrentTime(0.6f); // each car begins a new day
        player.Tap("Reset");
        player.Wait(1.5);
    }
    // Returns on a frame where the front left lamp is at full intensity. Waits that follow are
    // thus counted from a lit lamp, and each car is caught in the same phase of its blinking.
    void WaitForBlinker() {
        Vehicle().Get<Car>()->LeftBlinkers->SetValue(true);
        Handle<Renderer> lamps = Vehicle().Get<Kordyn::CarBlinkers>()->leftLamps.front();
        player.WaitUntil("the blinker", [&] { return lamps->Overrides().GetFloat(lampIntensityId) == 1; });
    }
    void ShowAllBrakingAndBlinking(const std::string& hour) {
        for (const std::string& id : VehiclesInfo::GetAllIDs()) {
            TakeCarOnRoad(id);
            player.Hold("Throttle", 1.5);
            WaitForBlinker();
            // Together with the 0.16 s of braking, the picture comes 1.2 s after the lamp was seen
            // lit. A change to one wait needs the opposite change to the other, or the blinker's
            // phase shifts.
            player.Wait(1.04);
            player.Set("Brake", true);
            player.Wait(0.16);
            player.Picture("cars/" + hour + "-" + id);
            player.Set("Brake", false);
        }
    }

    // In the car's axes and lengths.
    void Show(const std::string& name, Vector3 from) {
        const Transform& car = Vehicle().Transform();
        // The floor of 3.5 m keeps the eye from coming too close to a short vehicle: one 2 m long
        // counts as 3.5 m, so z = -1.2 puts the eye 4.2 m behind its origin.
        const float length = std::max(Vehicle().totalBounds.size.z, 3.5f);
        Transform& eye = Camera::Main()->Transform(); // at rest in the middle of its rig
        eye.SetPosition(car.ToWorld(from * length));
        eye.LookAt(car.ToWorld({0, 0.17f * length, 0}));
        player.Picture("cars/" + name);
        // The camera itself was moved, not its rig. Without this return to the rig's middle, the
        // offset would remain in the views that follow, such as the cabin.
        eye.SetLocalPosition({});
        eye.SetLocalRotation({});
    }

    bool isNight = false;
};

TEST_F(LongCarPictures, ByDay) {
    ShowAllBrakingAndBlinking("day");
    TakeCar("hatch");
    Vehicle().PlaceAt(Places::Find("NorthBridge")->Transform().Position(), {});
    player.Tap("Reset");
    player.Wait(3);
    player.Hold("Throttle", 4);
    player.Set("Handbrake", true);
    player.Hold("Horizontal", 0.6);
    player.Picture("cars/more-smoke");
    player.Set("Handbrake", false);
    TakeCarOnRoad("saloon");
    View("cabin");
    player.Set("Horizontal", true);
    player.Wait(0.25);
    player.Picture("cars/more-wheel");
}

TEST_F(LongCarPictures, FromAllSides) {
    for (std::string quality : {"Lowest", "High"}) {
        Quality::Set(quality);
        for (const std::string& id : VehiclesInfo::GetAllIDs()) {
            TakeCarOnRoad(id);
            const std::string name = quality + "-" + id;
            Show(name + "-back", {0.36f, 0.45f, -1.2f});
            Show(name + "-front", {-0.65f, 0.34f, 1.1f});
            View("cabin");
            player.Wait(0.5);
            player.Picture("cars/" + name + "-cabin");
            player.Set("Horizontal", true);
            player.Wait(0.5);
            player.Picture("cars/" + name + "-turn");
            player.Set("Horizontal", false);
            View("back");
        }
    }
}

TEST_F(LongCarPictures, ByNight) {
    // Must come before the first TakeCarOnRoad, which reads the flag after each reload.
    isNight = true;
    ShowAllBrakingAndBlinking("night");
    TakeCarOnRoad("police");
    for (std::string quality : {"Lowest", "Medium"}) {
        Quality::Set(quality);
        player.Step(2);
        player.Picture("cars/more-" + quality);
    }
    Vehicle().Get<SirenLights>()->Play();
    player.Step(2);
    player.Picture("cars/more-siren");
    View("front");
    player.Wait(2);
    WaitForBlinker();
    player.Picture("cars/more-front");
}

} // namespace
} // namespace Lotmark
