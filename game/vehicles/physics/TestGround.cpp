#include "game/vehicles/physics/TestGround.h"

#include "engine/render/Renderer.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarBuilder.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

namespace {

// The picture of a wheel keeps its distance from the car's middle, so that it stays in its arch.
void Mount(Handle<SceneObject> picture, Wheel& wheel) {
    Handle<SceneObject> hub = wheel.Object().CreateChild("Hub");
    picture->SetParent(hub);
    picture->Transform().SetLocalPosition({picture->Transform().LocalPosition().x, 0, 0});
    wheel.SetModel(hub);
}

} // namespace

DESCRIBE(TestGround) {
    c.Base<Component>().FIELD(carModel).FIELD(physicMaterials);
}

void TestGround::OnCreated() {
    car = CarBuilder::CreateNewCar();
    Scene().Adopt(*car);
    car->Get<CarDynamics>()->physicMaterials = physicMaterials;
    if (carModel) Dress();
    car->Transform().SetPose(Transform().Position(), Transform().Rotation());
}

// The boxes and balls of the builder are only hidden, so the wheels still take their size from them.
void TestGround::Dress() {
    for (const Handle<Renderer>& plain : car->GetAllBelow<Renderer>()) plain->SetEnabled(false);
    Handle<SceneObject> model = carModel->Create(car);
    model->SetLayer(car->Layer(), true);
    static constexpr std::array pictures = {"FL_Wheel", "FR_Wheel", "RL_Wheel", "RR_Wheel"};
    for (const Handle<Wheel>& wheel : car->Get<Axles>()->allWheels)
        Mount(model->FindBelow(pictures[std::size_t(wheel->wheelPos)]), *wheel);
    Handle<CarDynamics> dynamics = car->Get<CarDynamics>();
    dynamics->UseController(dynamics->carController); // the steering wheel is new
}

} // namespace Kordyn
