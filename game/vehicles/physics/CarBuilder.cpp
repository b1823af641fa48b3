/*
 * Puts a drivable car together from stretched boxes and balls in the active scene. The car object
 * stays switched off while the body, the dynamics, the drivetrain, the controller, the shapes and
 * the axles are added, and waking it at the end lets the components find each other. Shapes and
 * colliders are placed from the same two boxes, so what is seen is also what collides.
 */
#include "game/vehicles/physics/CarBuilder.h"

#include "engine/physics/BoxCollider.h"
#include "engine/render/MeshHolder.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/controllers/AxisCarController.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

namespace {

constexpr Box lowerBox = {{}, {1.5f, 0.5f, 4}};
// The cabin takes its size from the lower box: 1.5 x 0.333 x 2. Its centre then lies at (0.5 +
// 0.333) / 2 = 0.4165, so that it rests on the lower box without a gap.
constexpr Vector3 cabinSize = Scale(lowerBox.size, {1, 0.666f, 0.5f});
constexpr Box upperBox = {{0, (lowerBox.size.y + cabinSize.y) / 2, 0}, cabinSize};

Handle<SceneObject> AddPart(SceneObject& parent, std::string name, const Box& place) {
    Handle<SceneObject> part = parent.CreateChild(std::move(name));
    part->SetLayer(parent.Layer());
    part->Transform().SetLocalPosition(place.centre);
    // The size becomes the scale, so whatever is added to the part should measure one unit, and
    // children of the part would be stretched too.
    part->Transform().SetLocalScale(place.size);
    return part;
}

Handle<SceneObject> AddShape(SceneObject& parent, std::string name, const Box& place, Ref<Mesh> mesh) {
    Handle<SceneObject> shape = AddPart(parent, std::move(name), place);
    shape->Add<MeshHolder>()->SetMesh(std::move(mesh));
    shape->Add<MeshRenderer>()->SetMaterial(resources.Load<Material>("Materials/Main"));
    return shape;
}

// `side` and `end` are 1 for right and front, else -1.
Handle<Wheel> AddWheel(SceneObject& car, const std::string& place, float side, float end) {
    Handle<SceneObject> object = car.CreateChild("wheel" + place);
    int layer = Layers::Find("Wheel");
    // A project without a "Wheel" layer gives a negative index; the wheel then shares the car's
    // layer.
    object->SetLayer(layer >= 0 ? layer : car.Layer());
    Handle<Wheel> wheel = object->Add<Wheel>();
    object->Transform().SetLocalPosition(
        {side * (lowerBox.size.x - wheel->width) / 2, -0.1f, end * lowerBox.size.z * 3 / 8});
    Vector3 size = {wheel->width, 2 * wheel->radius, 2 * wheel->radius};
    // Only this child is scaled; the wheel's own object keeps its scale.
    wheel->model = AddShape(*object, "model" + place, {{}, size}, Mesh::Sphere());
    return wheel;
}

void AddAxles(SceneObject& car) {
    Handle<Axles> axles = car.Add<Axles>();
    Axle& front = axles->frontAxle;
    front.leftWheel = AddWheel(car, "FL", -1, 1);
    front.rightWheel = AddWheel(car, "FR", 1, 1);
    front.maxSteeringAngle = 33;
    front.tires = Tires::competition_front;
    Axle& rear = axles->rearAxle;
    rear.leftWheel = AddWheel(car, "RL", -1, -1);
    rear.rightWheel = AddWheel(car, "RR", 1, -1);
    // With the default handbrake balance of 0 the rear share is 1, so CarDynamics passes the full
    // 1000 on to both rear wheels.
    rear.handbrakeFrictionTorque = 1000;
    rear.tires = Tires::competition_rear;
}

} // namespace

Handle<SceneObject> CarBuilder::CreateNewCar() {
    Handle<SceneObject> car = scenes.Active()->Create("Kordyn");
    car->SetActive(false); // its components look for each other when they wake
    car->SetLayer(1);
    Handle<RigidBody> body = car->Add<RigidBody>();
    body->SetMass(1000);
    body->SetAngularDrag(0);
    body->SetInterpolated(true);
    car->Add<CarDynamics>()->centerOfMass = &car->CreateChild("COG")->Transform();
    car->Add<Drivetrain>();
    car->Add<AxisCarController>();
    AddShape(*car, "Body", lowerBox, Mesh::Cube());
    AddShape(*car, "Body", upperBox, Mesh::Cube());
    AddPart(*car, "ColliderDown", lowerBox)->Add<BoxCollider>();
    AddPart(*car, "ColliderUp", upperBox)->Add<BoxCollider>();
    // Must come before the car wakes, because CarDynamics looks up the axles when it is created.
    AddAxles(*car);
    car->SetActive(true);
    return car;
}

} // namespace Kordyn
