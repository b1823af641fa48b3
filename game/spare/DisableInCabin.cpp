/*
 * Follows the position of the player's camera and switches its own object off for cabin positions,
 * and on for others.
 */
#include "game/spare/DisableInCabin.h"

#include "engine/base/Text.h"
#include "engine/scene/SceneObject.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Weather {

using namespace engine;

DESCRIBE(DisableInCabin) {
    c.Base<Component>();
}

void DisableInCabin::OnCreated() {
    // Checked only on creation: if there is no camera yet, the object doesn't follow the view
    // later.
    if (!Lotmark::PlayersCar::Camera()) return;
    Lotmark::PlayersCar::Camera()->CameraController().CameraRelativePositionChanged.Add(
        this, &DisableInCabin::FollowView);
}

void DisableInCabin::FollowView(const std::string& positionId) {
    // A match within the text is enough, so longer ids that contain the cabin's id count as well.
    Object().SetActive(!Contains(positionId, Lotmark::Cameras::LotmarkCamera::CabinCameraID));
}

} // namespace Weather
