/*
 * Hides its object while the camera's position is one in the cabin, and shows it again in other
 * positions.
 */
#include "game/world/weather/DisableInCabin.h"

#include "engine/base/Text.h"
#include "engine/scene/SceneObject.h"
#include "game/flow/states/GameplayState.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Weather {

using namespace engine;

DESCRIBE(DisableInCabin) {
    c.Base<Component>();
}

void DisableInCabin::OnCreated() {
    auto state = Lotmark::GameplayState::Instance();
    if (!state || !state->LotmarkCamera()) return;
    // Added once at creation and not removed when the object goes inactive, because the same
    // handler has to switch it on again.
    state->LotmarkCamera()->CameraController().CameraRelativePositionChanged.Add(this,
                                                                                 &DisableInCabin::FollowView);
}

void DisableInCabin::FollowView(const std::string& positionId) {
    Object().SetActive(!Contains(positionId, Lotmark::Cameras::LotmarkCamera::CabinCameraID));
}

} // namespace Weather
