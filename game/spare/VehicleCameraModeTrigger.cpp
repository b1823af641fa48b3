/*
 * Switches the follow camera's mode while the car is in at least one zone. All zones share the
 * count and the default mode, so the last exit restores it, whichever zone that is.
 */
#include "game/spare/VehicleCameraModeTrigger.h"

#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(VehicleCameraModeTrigger) {
    c.Base<VehicleActionTrigger>().FIELD(cameraModeInside);
}

namespace {

Handle<OrbitingFollowCamera::CameraBehaviour> FollowingCamera() {
    return PlayersCar::Camera() ? PlayersCar::Camera()->CameraBehaviour() : nullptr;
}

} // namespace

void VehicleCameraModeTrigger::VehicleEnteredTrigger() {
    // Counted even without a camera, so that entries and exits stay paired.
    ++activeTriggersCount;
    auto camera = FollowingCamera();
    if (!camera) return;
    if (!cameraModeDefault) cameraModeDefault = camera->cameraMode;
    camera->cameraMode = cameraModeInside;
}

void VehicleCameraModeTrigger::VehicleExitedTrigger() {
    // Leaving one of two overlapping zones keeps the mode that was set last.
    if (--activeTriggersCount > 0 || !cameraModeDefault) return;
    if (auto camera = FollowingCamera()) camera->cameraMode = *cameraModeDefault;
}

} // namespace Lotmark
