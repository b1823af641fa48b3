/*
 * Switches the following camera to the zone's mode on entry, and back to the remembered one when
 * the count of active triggers falls to zero.
 */
#include "game/world/triggers/VehicleCameraModeTrigger.h"

#include "game/flow/states/GameplayState.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(VehicleCameraModeTrigger) {
    c.Base<VehicleActionTrigger>().FIELD(cameraModeInside);
}

namespace {

Handle<OrbitingFollowCamera::CameraBehaviour> FollowingCamera() {
    Handle<GameplayState> state = GameplayState::Instance();
    return state && state->LotmarkCamera() ? state->LotmarkCamera()->CameraBehaviour() : nullptr;
}

} // namespace

void VehicleCameraModeTrigger::VehicleEnteredTrigger() {
    // Counted even without a camera, because the exit always counts down.
    ++activeTriggersCount;
    auto camera = FollowingCamera();
    if (!camera) return;
    // Taken once only; a later entry could otherwise remember a zone's mode as the default.
    if (!cameraModeDefault) cameraModeDefault = camera->cameraMode;
    camera->cameraMode = cameraModeInside;
}

void VehicleCameraModeTrigger::VehicleExitedTrigger() {
    // From 2 the first exit leaves 1 and the mode stays; the next gives 0 and restores it.
    if (--activeTriggersCount > 0 || !cameraModeDefault) return;
    if (auto camera = FollowingCamera()) camera->cameraMode = *cameraModeDefault;
}

} // namespace Lotmark
