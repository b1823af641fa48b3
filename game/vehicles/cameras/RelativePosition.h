#pragma once

#include "engine/base/Vector3.h"
#include "engine/reflect/Describe.h"

namespace OrbitingFollowCamera {

// One view of the car: where the camera stands, and how far the player may move it by hand. Distances are
// metres, angles degrees.
class RelativePosition : public engine::Described {
    DESCRIBED(RelativePosition)

public:
    static constexpr std::string_view FreeID = "free"; // while the player orbits
    static constexpr std::string_view TailcamID = "Tailcam";

    RelativePosition() = default;
    // A view made by code. The rest has usual values and can be set afterwards.
    RelativePosition(std::string_view id, float distance, float yawAngle, float pitchAngle);

    std::string id;
    std::string localizedName; // a key
    bool isFixed = false;      // rides on the car, without smoothing
    bool detectObstacles = false;
    bool instantTransition = false; // the camera jumps to it and away from it
    float distance = 0;
    float yawAngle = 0;        // 0 behind the car, 180 in front of it
    float pitchAngle = 0;      // 0 level, 90 from above
    float rotationDamping = 0; // per second; with 0 the camera never turns
    float distanceMin = 0;
    float distanceMax = 0;
    engine::Vector3 cameraTargetOffset; // in the car's axes

    bool freeMoveEnabled = false;
    float freeMoveDistanceChangeSpeed = 0;
    float freeMoveMaxCameraRotationIncrease = 0; // of one drag event
    bool freeMoveRestricted = false; // to the limits below, from its own angles; a release returns to these
    float yawAngleMin = 0;
    float yawAngleMax = 0;
    float pitchAngleMin = 0;
    float pitchAngleMax = 0;
};

} // namespace OrbitingFollowCamera
