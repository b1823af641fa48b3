/*
 * Lines up a vehicle's wheels with its drawn model once, at creation. Axles must have filled
 * allWheels by then.
 */
#include "game/vehicles/entities/VehicleModel.h"

#include "framework/core/logging/Log.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/HookOrder.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(VehicleModel) {
    c.Base<Component>().Order(Kordyn::StartOrder::model).FIELD(layer);
}

void VehicleModel::OnCreated() {
    Handle<SceneObject> model = Object().Child("Model");
    if (!model) return Nembrio::Log::ErrorFormat("{0} has no child Model", Object().Path());
    // Done while the wheel pictures are still below Model; later they hang from the wheels.
    model->SetLayer(Layers::Find(layer), true);
    for (const Handle<Kordyn::Wheel>& wheel : Get<Kordyn::Axles>()->allWheels) {
        Handle<SceneObject> picture = model->FindBelow(wheel->Object().Name() + "_Wheel");
        if (!picture) continue;
        // The wheel moves first, since the picture's own position is lost once it is centred on
        // the wheel's model.
        wheel->Transform().SetPosition(picture->Transform().Position());
        picture->SetParent(wheel->model, false);
        picture->Transform().SetLocalPosition({});
    }
}

} // namespace Lotmark
