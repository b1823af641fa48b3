#pragma once

#include "engine/base/Handle.h"
#include "engine/reflect/Describe.h"

namespace Lotmark {

enum class RecorderState : std::int32_t { Idle = 0, Recording = 1, Rewinding = 2, ForcingRewind = 3 };

// Keeps the last moments of a level, so that they can be undone.
class BaseGameRecorder : public engine::Described {
    DESCRIBED(BaseGameRecorder)

public:
    inline static engine::Handle<BaseGameRecorder> Instance; // that of the running game; may be none

    RecorderState recorderState = RecorderState::Idle;

    virtual float ElapsedTime() const = 0;                      // seconds of the level
    virtual void ImmediatelyGoBackInTime(float timeAmount) = 0; // leaves it idle
    virtual void StartRecording() { recorderState = RecorderState::Recording; }
};

} // namespace Lotmark
