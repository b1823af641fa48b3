/*
 * Turns the object in each late frame towards the camera or the car, as the mode says. Face first
 * sets the whole rotation and then puts the frozen angles back to those kept by OnCreated, so the
 * freezing must come last.
 */
#include "game/screens/signs/Billboard.h"

#include "engine/render/Camera.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Billboard::FocusMode) {
    c.VALUE(Fixed).VALUE(CameraBillboard).VALUE(Camera).VALUE(Vehicle);
}
DESCRIBE(Billboard) {
    c.Base<Component>().FIELD(mode).FIELD(lookOffset).FIELD(useRelativeOffset).FIELD(freezeRotation);
}

Handle<Camera> Billboard::GameplayCamera() {
    return PlayersCar::Camera() ? PlayersCar::Camera()->Camera() : nullptr;
}

void Billboard::OnCreated() {
    cachedRotation = Transform().LocalAngles();
}

void Billboard::Face() {
    if (mode == FocusMode::Vehicle) {
        if (Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle()) TurnFrom(vehicle->Transform());
    } else if (Handle<Camera> camera = GameplayCamera()) {
        if (mode == FocusMode::CameraBillboard) Transform().SetRotation(camera->Transform().Rotation());
        if (mode == FocusMode::Camera) TurnFrom(camera->Transform());
    }
    if (!FreezeRotation()) return;
    Vector3 angles = Transform().LocalAngles();
    for (int axis = 0; axis < 3; ++axis) {
        // The flags are 2, 4 and 8 for X, Y and Z. A freezeRotation of 10 is 2 + 8, so X and Z are
        // restored and only Y follows the target.
        if (freezeRotation & (freezeX << axis)) angles[axis] = cachedRotation[axis];
    }
    Transform().SetLocalAngles(angles);
}

void Billboard::TurnFrom(const engine::Transform& target) {
    Vector3 lookPoint = useRelativeOffset ? target.ToWorld(lookOffset) : target.Position() + lookOffset;
    // Looks at the point opposite the target, so that the object's forward axis leads away from
    // it. A sign at x = 10 with its target at x = 4 looks at 20 - 4 = 16.
    Transform().LookAt(Transform().Position() * 2 - lookPoint);
}

} // namespace Lotmark
