/*
 * Describes the abstract camera window to the engine as a HudWindow.
 */
#include "game/vehicles/cameras/CameraHudWindow.h"

namespace OrbitingFollowCamera {

DESCRIBE(CameraHudWindow) {
    c.Base<Nembrio::UI::HudWindow>();
}

} // namespace OrbitingFollowCamera
