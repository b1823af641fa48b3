/*
 * Places its object 10 units above its parent in each frame, looking down with its upper edge
 * towards the parent's rear; without a parent it stays put.
 */
#include "game/vehicles/physics/spare/BlobShadowController.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(BlobShadowController) {
    c.Base<Component>();
}

void BlobShadowController::OnFrame() {
    if (!Object().Parent()) return;
    const engine::Transform& car = Object().Parent()->Transform();
    Transform().SetPose(car.Position() + Vector3::Up() * 10,
                        Quaternion::LookRotation(Vector3::Down(), -car.Forward()));
}

} // namespace Kordyn
