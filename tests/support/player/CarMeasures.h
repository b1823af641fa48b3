#pragma once

#include "tests/support/player/Way.h"

namespace Lotmark {

// What a driver knows of his vehicle. Metres; a pose is that of the middle of its rear axle.
struct CarMeasures {
    explicit CarMeasures(engine::SceneObject& car);

    GroundPose Pose() const;
    GroundPose PoseIn(const GroundPose& bay) const; // at which the middle of its body stands there
    // Whether it would have this much room all round there. What is lower than `floor` does not count.
    bool Fits(GroundPose& pose, float room, float floor) const; // also puts the pose onto the ground
    // Its nose would meet a car or a person, or pass with less than this room at its sides.
    bool MeetsBody(const GroundPose& pose, float room) const;

    engine::Handle<engine::SceneObject> car;
    float rearAxle = 0; // ahead of the car's object
    float wheelbase = 0;
    float lock = 0;   // radians, of the front wheels
    float middle = 0; // of the body, ahead of the rear axle
    engine::Vector3 halfSize;
};

} // namespace Lotmark
