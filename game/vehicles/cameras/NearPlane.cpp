#include "game/vehicles/cameras/NearPlane.h"

#include "engine/physics/Queries.h"
#include "engine/render/Camera.h"
#include "game/vehicles/cameras/CameraBehaviour.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(NearPlane) {
    c.Base<Component>();
}

// Metres from the eye to a corner of the picture that begins so far ahead.
static float DistanceToCorner(const Camera& camera, float near) {
    const float up = near * Tan(ToRadians(camera.fieldOfView / 2));
    return Vector3{up * camera.Aspect(), up, near}.Length();
}

void NearPlane::OnLateFrame() {
    constexpr float inTheCar = 0.1f, inTheOpen = 0.5f; // metres
    Camera& camera = *Get<Camera>();
    const auto rig = GetAbove<OrbitingFollowCamera::CameraBehaviour>();
    const bool hasRoom =
        !(rig && rig->isFixed) &&
        !OverlapSphere(Transform().Position(), DistanceToCorner(camera, inTheOpen), {.triggers = false});
    camera.near = hasRoom ? inTheOpen : inTheCar;
}

} // namespace Lotmark::Cameras
