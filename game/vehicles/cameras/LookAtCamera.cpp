/*
 * Turns its object towards the game's camera late in each frame, taking the camera from the
 * gameplay state once that has one.
 */
#include "game/vehicles/cameras/LookAtCamera.h"

#include "engine/render/Camera.h"
#include "game/flow/states/GameplayState.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(LookAtCamera) {
    c.Base<Component>().FIELD(rotationOffset);
}

void LookAtCamera::OnLateFrame() {
    Handle<GameplayState> state = GameplayState::Instance();
    if (!camera && state && state->LotmarkCamera()) camera = state->LotmarkCamera()->Camera();
    if (!camera) return;
    Transform().LookAt(camera->Transform().Position());
    // The offset must follow LookAt, which sets the rotation anew each frame.
    Transform().Turn(rotationOffset);
}

} // namespace Lotmark::Cameras
