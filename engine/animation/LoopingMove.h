#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Moves its object evenly from one local position to another, again and again.
class LoopingMove final : public Component {
    DESCRIBED(LoopingMove)

public:
    Vector3 from;
    Vector3 to;
    float seconds = 2; // of one way

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class AnimationStep;
    void Advance(float step);

    float time = 0;
};

} // namespace engine
