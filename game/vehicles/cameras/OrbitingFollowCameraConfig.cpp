/*
 * Describes the fields of the camera configuration and builds the profile that stands in its list
 * from the start.
 */
#include "game/vehicles/cameras/OrbitingFollowCameraConfig.h"

namespace OrbitingFollowCamera {

using namespace engine;

DESCRIBE(OrbitingFollowCameraConfig) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(defaultProfileID).FIELD(defaultRelativePositionID);
    c.FIELD(pathToCameraBehaviour).FIELD(pathToCameraFreeMoveHUD).FIELD(profiles);
}

Ref<CameraProfile> OrbitingFollowCameraConfig::BuiltInProfile() {
    auto back = Make<RelativePosition>("back", 20, 0, 30);
    auto front = Make<RelativePosition>("front", 20, 180, 30);
    auto fixed = Make<RelativePosition>("fixed", 0, 0, 0);
    auto above = Make<RelativePosition>(RelativePosition::TailcamID, 45, 0, 90);
    back->freeMoveEnabled = front->freeMoveEnabled = fixed->freeMoveEnabled = true;
    // It sits at distance 0 and keeps the constructor's limits: 40 degrees to either side, 15 up
    // and down.
    fixed->isFixed = fixed->freeMoveRestricted = fixed->instantTransition = true;
    above->detectObstacles = false;
    // Lowers the constructor's 80; the view begins at 45.
    above->distanceMax = 60;

    auto profile = Make<CameraProfile>();
    profile->id = "default";
    profile->switchHudPath = "OrbitingFollowCameraConfiguration/CameraToggleViewHud";
    // The order matters, as ToggleViewHud steps through this list.
    profile->relativePositions = {back, front, fixed, above};
    return profile;
}

} // namespace OrbitingFollowCamera
