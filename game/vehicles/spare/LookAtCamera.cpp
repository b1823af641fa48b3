/*
 * Aims the object at the camera in every late frame. The camera is looked up when first needed and
 * then kept; until there is one, the object stays as it is.
 */
#include "game/vehicles/spare/LookAtCamera.h"

#include "engine/render/Camera.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(LookAtCamera) {
    c.Base<Component>().FIELD(rotationOffset);
}

void LookAtCamera::OnLateFrame() {
    if (!camera && PlayersCar::Camera()) camera = PlayersCar::Camera()->Camera();
    if (!camera) return;
    Transform().LookAt(camera->Transform().Position());
    // LookAt sets the rotation afresh, so this offset does not add up from frame to frame.
    Transform().Turn(rotationOffset);
}

} // namespace Lotmark::Cameras
