/*
 * Widens the camera's field of view with the speed of the player's car, smoothly outside the cabin
 * and not at all inside.
 */
#include "game/vehicles/cameras/SpeedView.h"

#include "engine/render/Camera.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/CameraBehaviour.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(SpeedView) {
    c.Base<Component>().FIELD(from).FIELD(to).FIELD(wider).FIELD(damping);
}

void SpeedView::OnCreated() {
    camera = Get<engine::Camera>();
    // Taken once, before any widening, so that the additions do not pile up.
    usual = camera->fieldOfView;
}

void SpeedView::OnFrame() {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // The frames of the cabin's windows would seem to walk away.
    bool isInCabin = PlayersCar::Camera() && PlayersCar::Camera()->IsCabinView();
    float speed = vehicle && !isInCabin ? vehicle->Velocity() * 3.6f : 0;
    // At 80 km/h, halfway from 40 to 120, this is 4.5 of the 9 degrees.
    float wanted = wider * std::clamp((speed - from) / (to - from), 0.0f, 1.0f);
    // In the cabin the widening drops to 0 at once, without damping.
    added = isInCabin ? 0 : Lerp(added, wanted, OrbitingFollowCamera::DampedShare(damping, FrameTime()));
    camera->fieldOfView = usual + added;
}

} // namespace Lotmark::Cameras
