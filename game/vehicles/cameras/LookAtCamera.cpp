#include "game/vehicles/cameras/LookAtCamera.h"

#include "engine/render/Camera.h"
#include "game/flow/states/GameplayState.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark::Cameras {

DESCRIBE(LookAtCamera) {
    c.Base<engine::Component>().FIELD(rotationOffset);
}

void LookAtCamera::OnLateFrame() {
    engine::Handle<GameplayState> state = GameplayState::Instance();
    if (!camera && state && state->LotmarkCamera()) camera = state->LotmarkCamera()->Camera();
    if (!camera) return;
    Transform().LookAt(camera->Transform().Position());
    Transform().Turn(rotationOffset);
}

} // namespace Lotmark::Cameras
