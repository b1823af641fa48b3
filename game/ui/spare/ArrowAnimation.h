#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// Sweeps an object to and fro between two places, in game time.
class ArrowAnimation final : public engine::Component {
    DESCRIBED(ArrowAnimation)

public:
    engine::Handle<engine::Transform> objectToAnimate;
    engine::Vector3 startPosition; // local
    engine::Vector3 endPosition;
    float animationLenght = 0; // seconds of one sweep; without any it stands at the end

    void OnStarted() override;
    void OnLateFrame() override;

private:
    double startTime = 0;      // of this sweep
    bool isLerpingDown = true; // towards the end position
};

} // namespace Lotmark
