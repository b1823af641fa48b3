/*
 * Describes the fields of a view and gives views made by code their usual limits.
 */
#include "game/vehicles/cameras/RelativePosition.h"

namespace OrbitingFollowCamera {

using namespace engine;

DESCRIBE(RelativePosition) {
    c.Base<Described>();
    c.FIELD(id).FIELD(localizedName).FIELD(isFixed).FIELD(detectObstacles).FIELD(instantTransition);
    c.FIELD(distance).FIELD(yawAngle).FIELD(pitchAngle).FIELD(rotationDamping).FIELD(distanceMin);
    c.FIELD(distanceMax).FIELD(cameraTargetOffset).FIELD(freeMoveEnabled);
    c.FIELD(freeMoveDistanceChangeSpeed).FIELD(freeMoveMaxCameraRotationIncrease).FIELD(freeMoveRestricted);
    c.FIELD(yawAngleMin).FIELD(yawAngleMax).FIELD(pitchAngleMin).FIELD(pitchAngleMax);
}

// A default-made view has zero limits and ignores obstacles; this one does not. What is not listed
// keeps its value from the header: rotationDamping stays 0 and freeMoveEnabled false, so callers
// who need them must set them.
RelativePosition::RelativePosition(std::string_view id, float distance, float yawAngle, float pitchAngle)
    : id(id), detectObstacles(true), distance(distance), yawAngle(yawAngle), pitchAngle(pitchAngle),
      distanceMin(5), distanceMax(80), freeMoveDistanceChangeSpeed(0.8f),
      freeMoveMaxCameraRotationIncrease(30), yawAngleMin(-40), yawAngleMax(40), pitchAngleMin(-15),
      pitchAngleMax(15) {}

} // namespace OrbitingFollowCamera
