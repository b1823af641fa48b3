#pragma once

#include "engine/physics/BoxCollider.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "tests/support/CoreTest.h"

namespace Kordyn {

using namespace engine;

// Drives as the test says.
class TestDriver : public CarController {
    DESCRIBED(TestDriver)

public:
    DriverInput wish;
    std::optional<int> gear;

protected:
    DriverInput GetInput() override;
};

// A wide plane, and the default car once a test asks for it.
class CarTest : public Nembrio::CoreTest {
protected:
    CarTest();

    Handle<BoxCollider> AddGround(const Vector3& top, const Vector3& size);
    // Takes the place of the one before. It starts with the next frame.
    void AddCar(const Vector3& position = {0, 0.45f, 0}, const Quaternion& rotation = {});
    void Use(Handle<SceneObject> vehicle);
    void AddRestingCar();

    // Answers the seconds that it took; fails after a minute.
    float DriveUntil(const std::function<bool()>& condition, double secondsPerFrame = 0.02);
    void SpeedUpTo(float kmh);
    Vector3 Position() const { return body->Position(); }
    float Speed() const { return Dot(body->Velocity(), car->Transform().Forward()); } // m/s

    Handle<BoxCollider> ground;
    Handle<SceneObject> car;
    Handle<RigidBody> body;
    Handle<CarDynamics> dynamics;
    Handle<Axles> axles;
    Handle<Drivetrain> drivetrain;
    Handle<TestDriver> driver;
};

} // namespace Kordyn
