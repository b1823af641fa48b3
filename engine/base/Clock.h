#pragma once

#include "engine/base/DateTime.h"

#include <optional>

namespace engine {

// The clocks of the running frame. The frame loop advances them; everybody reads them on the main thread.
class Clock {
public:
    // Seconds of this frame; inside a physics step the length of the step.
    static float FrameTime();
    static float UnscaledFrameTime();
    static double GameTime();     // scaled; in a step the time of the step
    static double UnscaledTime(); // stands still while the application is paused
    static double RealTime();     // never stands still
    static std::int64_t FrameCount();

    static float TimeScale();
    static void SetTimeScale(float scale); // 0 stops steps and game time; frames go on
    static float StepTime();
    static void SetStepTime(float seconds); // refused outside 0.005 to 0.05

    // Frames per second to stay below; the display's own rate unless one is set.
    static float FrameRateCap();
    static void SetFrameRateCap(std::optional<float> framesPerSecond);
    static void SetDisplayRate(float framesPerSecond); // told by the window

    // The wall clock. A test may set it; it then runs on with real time.
    static DateTime UtcNow();
    static DateTime LocalNow();
    static void SetUtcNow(DateTime now);

private:
    friend class Frame;
    static void BeginFrame(double seconds, bool isPaused); // real seconds since the last frame
    static bool BeginStep();                               // false when no further step is due
    static void EndSteps();
};

// Shorthands for the two that are read everywhere.
inline float FrameTime() {
    return Clock::FrameTime();
}
inline double GameTime() {
    return Clock::GameTime();
}

} // namespace engine
