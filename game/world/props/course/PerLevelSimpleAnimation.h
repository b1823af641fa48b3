#pragma once

#include "engine/base/Vector3.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// Slides an object from one local place to another when it is told to.
class PerLevelSimpleAnimation final : public engine::Component {
    DESCRIBED(PerLevelSimpleAnimation)

public:
    engine::Handle<engine::SceneObject> objectToAnimate;
    engine::Vector3 startPosition, endPosition;
    float lenght = 2; // seconds

    void Play();

    void OnLateFrame() override;

private:
    double startTime = 0;
    bool isAnimating = false;
};

} // namespace Lotmark
