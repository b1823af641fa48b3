/*
 * The fixture behind the driving tests. It lays out a ground, puts a vehicle on it and replaces
 * its controller by a TestDriver, which passes on the inputs that a test has written into wish.
 * Helpers then run frames until a condition or a speed is reached.
 */
#include "tests/game/vehicles/physics/CarTest.h"

#include "game/vehicles/physics/CarBuilder.h"

namespace Kordyn {

DESCRIBE(TestDriver) {
    c.Base<CarController>();
}

DriverInput TestDriver::GetInput() {
    // Without a chosen gear the current one is asked for, so no shift is requested.
    wish.targetGear = gear.value_or(drivetrain->gear);
    return wish;
}

CarTest::CarTest() {
    StartCore();
    ground = AddGround({}, {4000, 1, 4000});
}

Handle<BoxCollider> CarTest::AddGround(const Vector3& top, const Vector3& size) {
    Handle<SceneObject> object = Create("Ground");
    object->SetLayer(Layers::Find("Chanks"));
    object->Transform().SetPosition(top);
    Handle<BoxCollider> box = object->Add<BoxCollider>();
    box->SetSize(size);
    // The box hangs below the object, so the given position is that of its surface: a height of 1
    // puts the centre at -0.5.
    box->SetCentre({0, -size.y / 2, 0});
    return box;
}

void CarTest::AddCar(const Vector3& position, const Quaternion& rotation) {
    Use(CarBuilder::CreateNewCar());
    car->Transform().SetPose(position, rotation);
}

void CarTest::Use(Handle<SceneObject> vehicle) {
    // Destroyed at once, so that the old vehicle does not stand in the way of the new one.
    if (car) car->DestroyNow();
    car = vehicle;
    body = car->Get<RigidBody>();
    dynamics = car->Get<CarDynamics>();
    axles = car->Get<Axles>();
    drivetrain = car->Get<Drivetrain>();
    dynamics->SetController(CarDynamics::Controller::external);
    driver = car->Add<TestDriver>();
}

void CarTest::AddRestingCar() {
    AddCar();
    RunSeconds(3);
}

// The limit is 60 seconds of game time, or 3000 frames at the default length. The condition is
// asked once more at the end, so it must not change anything.
float CarTest::DriveUntil(const std::function<bool()>& condition, double secondsPerFrame) {
    double start = GameTime();
    while (!condition() && GameTime() < start + 60) RunFrames(1, secondsPerFrame);
    EXPECT_TRUE(condition());
    return float(GameTime() - start);
}

// Metres a second times 3.6 are km/h, so 30 means about 8.3 m/s. The throttle is released
// afterwards and the car rolls on.
void CarTest::SpeedUpTo(float kmh) {
    driver->wish.throttle = 1;
    DriveUntil([&] { return Speed() * 3.6f >= kmh; });
    driver->wish.throttle = 0;
}

} // namespace Kordyn
