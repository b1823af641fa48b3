/*
 * Drives the town's vehicles one after another in a running level and checks what a change of
 * vehicle keeps, whether the way is free of collisions and how the views look. The fixture starts
 * the game and waits for a car; the tests then swap it through ChangeTo, which sets place and type
 * before the loader reloads the vehicle. Game() and Driven() look up the current state and car on
 * every call, so they still fit after a swap, which a reference kept from before need not.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/physics/Contact.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/LoadingCover.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/towing/TowController.h"
#include "game/vehicles/towing/TowObject.h"
#include "game/world/town/Places.h"
#include "game/world/traffic/TrafficManager.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

namespace {

using namespace engine;

// The open world without traffic, in which the player changes from vehicle to vehicle.
class FleetInTown : public PlayerTest {
protected:
    FleetInTown() {
        Begin();
        player.Press("Play");
        WaitForCar();
    }

    static GameplayState& Game() { return *GameplayState::Instance(); }
    static CompoundVehicle& Driven() { return *Game().Vehicle(); }
    void WaitForCar() {
        // Instance() is tested first because Game() dereferences it, and there may be none yet.
        player.WaitUntil("the car", [] {
            return GameplayState::Instance() && Game().Vehicle() && !Game().levelLoader->IsLoading() &&
                   !LoadingCover::IsUp();
        });
        // Part of the wait, so that traffic is off again after a reload or a restart of the level
        // too.
        TrafficSystem::TrafficManager::Instance().Deactivate();
        player.Wait(1);
    }
    void ChangeTo(const std::string& id, std::string_view spot = "Home.exit1") {
        // ReloadVehicle() takes no arguments, so place and type have to be set before it.
        Garage::GarageUtils::CreateCarPlacement(Places::Find(spot)->Transform(), "Town");
        Gameplay::RentCarTimer::Instance().Prolong(3600); // or a rental is over at once
        Game().SetMissionCarType(id);
        Game().levelLoader->ReloadVehicle();
        WaitForCar();
    }
    // In the level's own scene, as a mission would have it.
    void HookACar() {
        const Transform& pickup = Driven().Transform();
        Handle<SceneObject> towable = resources.Load<Template>("Cars/Towable")
                                          ->Create(pickup.ToWorld({0, 0.05f, -5.6f}), pickup.Rotation());
        scenes.Find("level00")->Adopt(*towable);
        player.Wait(1);
        EXPECT_TRUE(player.Sees("tow.hook"));
        player.Tap("Hook");
        player.Wait(2);
        EXPECT_TRUE(player.Sees("tow.release"));
    }
};

TEST_F(FleetInTown, ATowedCarOutlastsAChangeOfPickupButNotItsLevel) {
    ChangeTo("pickup");
    HookACar();
    // The new pickup has to appear where the old one stood, with the towed car still behind it.
    Garage::GarageUtils::CreateCarPlacementInCurrentCarPosition();
    Game().levelLoader->ReloadVehicle();
    WaitForCar();
    EXPECT_TRUE(Driven().GetBelow<Kordyn::TowController>()->IsHooked());
    player.Hold("Throttle", 2);
    EXPECT_GT(Driven().Velocity(), 3);

    Game().levelLoader->RestartLevelNew();
    WaitForCar();
    EXPECT_FALSE(Driven().GetBelow<Kordyn::TowController>()->IsHooked());
    // HookACar() gave the towed car to the level's scene, so it has to go when the level restarts.
    EXPECT_FALSE(scenes.Find<Kordyn::TowObject>(true));
    EXPECT_FALSE(player.Sees("tow.release"));
}

// The same fixture under its own suite name, by which a gtest filter can take or leave the long
// tests.
class LongFleetInTown : public FleetInTown {};

TEST_F(LongFleetInTown, EveryVehicleGetsFromHomeOverTheRingToTheLookout) {
    driver.speed = 70;
    driver.keepsRules = true;
    for (const std::string& id : VehiclesInfo::GetAllIDs()) {
        SCOPED_TRACE(id);
        ChangeTo(id);
        // Declared before the subscription, whose callback writes to it: locals die in reverse
        // order, so the callback goes first.
        std::vector<std::string> touched; // by the trailer too
        Subscription watching = Driven().VehicleCollision.Add([&](const Contact& contact) {
            Vector3 place = contact.points.front().position;
            touched.push_back(Format("{0} at {1} {2}", contact.object->Path(), place.x, place.z));
        });
        driver.DriveTo("NorthBridge");
        driver.DriveTo("Lookout");
        // Compared with an empty list, not tested with empty(), so that a failure prints what was
        // touched and where.
        EXPECT_EQ(touched, std::vector<std::string>());
    }
}

TEST_F(LongFleetInTown, Pictures) {
    auto look = [&](const char* view, const std::string& name) {
        Game().LotmarkCamera()->CameraController().SetRelativePosition(view);
        player.Wait(1.5);
        for (int turn = 0; turn < (view == Cameras::LotmarkCamera::CabinCameraID ? 3 : 1); ++turn) {
            player.Picture("vehicles/" + name + "-" + view);
            player.Step(); // the next mirror's turn
        }
    };
    for (const std::string& id : VehiclesInfo::GetAllIDs()) {
        ChangeTo(id);
        for (const char* view : {"Hood", "cabin", "back"}) look(view, id);
    }
    ChangeTo("pickup");
    HookACar();
    player.Picture("vehicles/hooked");
    ChangeTo("bike", "SchoolYard");
    player.Hold("Throttle", 1);
    // The stick is not let go, so the bike is still in the bend when the picture is taken.
    DeviceEvents::GamepadAxis("leftx", 0.6f);
    player.Hold("Throttle", 0.8);
    player.Picture("vehicles/bend");
}

} // namespace

} // namespace Lotmark
