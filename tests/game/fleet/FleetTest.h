#pragma once

#include "engine/base/JsonValue.h"
#include "engine/physics/BoxCollider.h"
#include "game/vehicles/entities/Car.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "tests/support/CoreTest.h"

namespace Lotmark {

using namespace engine;

// The records of all cars, as they are written. Their tests are made from them.
JsonValue CarTable();

// Drives as the test says.
class FleetDriver : public Kordyn::CarController {
    DESCRIBED(FleetDriver)

public:
    Kordyn::DriverInput wish;

protected:
    Kordyn::DriverInput GetInput() override;
};

// The gameplay state without a level, on a wide plane, for the delivered vehicles.
class FleetTest : public Nembrio::CoreTest {
protected:
    void Enter(const std::string& moreConfig = ""); // members of a JSON object, each followed by a comma

    Handle<CompoundVehicle> Spawn(const std::string& id, const Vector3& position = {},
                                  const Quaternion& rotation = {});
    // Makes it the player's in place of the one before, as the level loader does.
    void Give(const std::string& id, const Vector3& position = {}, const Quaternion& rotation = {});
    // The same in a running game, once it has settled.
    void Take(const std::string& id, const Vector3& position = {}, const Quaternion& rotation = {});
    Handle<SceneObject> AddBox(const Vector3& centre, const Vector3& size);

    // Both answer the seconds that it took, and fail after two minutes.
    float DriveUntil(const std::function<bool()>& condition);
    float SpeedUpTo(float kmh);
    void Stop();
    float Kmh() const { return Dot(body->Velocity(), body->Transform().Forward()) * 3.6f; }
    Vector3 Position() const { return body->Position(); }

    Handle<SceneObject> ground;
    Handle<CompoundVehicle> vehicle;
    Handle<Car> car;
    Handle<RigidBody> body;
    Handle<FleetDriver> driver;
};

} // namespace Lotmark
