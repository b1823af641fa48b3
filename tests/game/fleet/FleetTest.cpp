/*
 * Puts a delivered vehicle on a flat plane in a running gameplay state and drives it by script.
 * Enter has to come first, since it starts the state and makes the ground; Give then spawns a
 * vehicle and swaps it in as the player's, and Take also starts the game. A test writes its wishes
 * into driver->wish, GetInput hands them on, and the driving helpers run frames until a condition
 * holds. Give replaces the shared handles vehicle, car, body and driver.
 */
#include "tests/game/fleet/FleetTest.h"

#include "engine/base/Files.h"
#include "framework/core/services/IStateService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/flow/states/GameplayState.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/setup/KordynToLotmark.h"

namespace Lotmark {

JsonValue CarTable() {
    return JsonValue::Read(ReadText("content/Core/config/cars.json").value())["CarTable"];
}

DESCRIBE(FleetDriver) {
    c.Base<Kordyn::CarController>();
}

Kordyn::DriverInput FleetDriver::GetInput() {
    // Asks for the gear that is already in, so that a wish without a gear requests no change.
    wish.targetGear = drivetrain->gear;
    return wish;
}

void FleetTest::Enter(const std::string& moreConfig) {
    // moreConfig goes straight after the brace, hence the comma it must end with.
    StartCoreWith("{" + moreConfig +
                  R"("states": {"initialState": "gameplay", "states": [{"identifier": "gameplay",
        "type": "Lotmark.GameplayState", "scenes": ["Scenes/Gameplay"], "showLoadingWindow": false}]}})");
    RunUntil([] { return !Core::States()->IsSwitchingState(); });
    ground = AddBox({0, -1, 0}, {16000, 2, 16000});
    // The box's centre moves 1 m below an object at the origin, so with a height of 2 the top lies
    // at y = 0.
    ground->Get<BoxCollider>()->SetCentre({0, -1, 0});
    ground->Transform().SetPosition({});
    ground->SetLayer(Layers::Find("Chanks"));
    Gameplay::RentCarTimer::Instance().Prolong(3600); // or the truck's rental is over at once
}

Handle<SceneObject> FleetTest::AddBox(const Vector3& centre, const Vector3& size) {
    Handle<SceneObject> box = Create("Box");
    box->Transform().SetPosition(centre);
    box->Add<BoxCollider>()->SetSize(size);
    return box;
}

Handle<CompoundVehicle> FleetTest::Spawn(const std::string& id, const Vector3& position,
                                         const Quaternion& rotation) {
    Handle<SceneObject> root =
        resources.Load<Template>("Cars/Templates/" + id + "/Normal/Car")->Create(position, rotation);
    return root->GetBelow<CompoundVehicle>();
}

void FleetTest::Give(const std::string& id, const Vector3& position, const Quaternion& rotation) {
    if (vehicle) {
        vehicle->Object().Parent()->Destroy();
        vehicle->LockPhysics();
        GameplayEvents::VehicleDestroyed.Raise();
    }
    vehicle = Spawn(id, position, rotation);
    car = vehicle->Get<Car>();
    body = vehicle->Body();

    // The vehicle's own controllers go at once, so that the new driver is the one source of input.
    for (const auto& own : vehicle->Object().GetAll<Kordyn::CarController>()) own->DestroyNow();
    driver = vehicle->Object().Add<FleetDriver>();
    vehicle->Get<Kordyn::KordynToLotmark>()->LoadVehicleSettingsProfile(nullptr); // for the new driver

    GameplayState::Instance()->SetVehicleInfo(VehiclesInfo::GetItem(id));
    GameplayState::Instance()->OnVehicleLoaded(vehicle);
}

void FleetTest::Take(const std::string& id, const Vector3& position, const Quaternion& rotation) {
    Give(id, position, rotation);
    GameplayEvents::GameStarted.Raise();
    RunSeconds(2);
}

float FleetTest::DriveUntil(const std::function<bool()>& condition) {
    int frames = 0;
    // The condition is checked before a frame is run, so one that already holds gives 0 s.
    for (; !condition() && frames < 6000; ++frames) RunFrames();
    EXPECT_TRUE(condition()) << "at " << Kmh() << " km/h";
    return float(frames) * 0.02f;
}

float FleetTest::SpeedUpTo(float kmh) {
    // The throttle stays down after the return, until the caller sets another wish.
    driver->wish = {.throttle = 1};
    return DriveUntil([&] { return Kmh() >= kmh; });
}

void FleetTest::Stop() {
    driver->wish = {.brake = 1};
    // Kmh is signed, so a car that rolls backwards counts as stopped.
    DriveUntil([&] { return Kmh() < 2.5f; });
    driver->wish = {};
}

} // namespace Lotmark
