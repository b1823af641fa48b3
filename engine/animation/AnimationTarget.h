#pragma once

namespace engine {

// A component that wants to know when a clip has written its fields.
class AnimationTarget {
public:
    virtual ~AnimationTarget() = default;
    virtual void OnAnimationApplied() = 0;
};

} // namespace engine
