#pragma once

#include "engine/base/Vector3.h"
#include "engine/scene/Component.h"

#include <optional>

namespace Lotmark {

// Slides an object from one local place to another when it is told to. A rewind takes it back.
class PerLevelSimpleAnimation final : public engine::Component {
    DESCRIBED(PerLevelSimpleAnimation)

public:
    engine::Handle<engine::SceneObject> objectToAnimate;
    engine::Vector3 startPosition, endPosition;
    float lenght = 2; // seconds

    void Play();

    void OnCreated() override;
    void OnLateFrame() override;

private:
    void TakeBack();

    std::optional<float> playedAt; // by the mission's clock
    double startTime = 0;
    bool isAnimating = false;
};

} // namespace Lotmark
