/*
 * Keeps the game's clocks in one record that is reached through Now, which insists on the main
 * thread. A frame calls BeginFrame once, then BeginStep until it returns false, then EndSteps.
 * Until EndSteps the frame and game times answer for the current step, so skipping it would leave
 * the rest of the frame with step values.
 */
#include "engine/base/Clock.h"

#include "engine/base/MainThread.h"

#include <algorithm>
#include <chrono>
#include <cmath>

namespace engine {

namespace {

constexpr double longestFrame = 0.2; // what the game sees of a longer one

struct Time {
    double frame = 0; // scaled seconds of this frame
    double unscaledFrame = 0;
    double step = 0.02;
    double scale = 1;
    double game = 0;  // at the end of this frame
    // Trails game by the remainder that has not filled a step yet; the next frame carries it on.
    double steps = 0; // game time that steps have covered
    double unscaled = 0;
    double real = 0;
    std::int64_t frames = 0;
    bool isInStep = false;
    std::optional<float> cap;
    float displayRate = 60;
    std::optional<DateTime> setNow;
    double setAt = 0;
};

Time time;

Time& Now() {
    CheckMainThread();
    return time;
}

} // namespace

float Clock::FrameTime() {
    return float(Now().isInStep ? Now().step : Now().frame);
}
float Clock::UnscaledFrameTime() {
    return float(Now().isInStep ? Now().step : Now().unscaledFrame);
}
double Clock::GameTime() {
    return Now().isInStep ? Now().steps : Now().game;
}
double Clock::UnscaledTime() {
    return Now().unscaled;
}
double Clock::RealTime() {
    return Now().real;
}
std::int64_t Clock::FrameCount() {
    return Now().frames;
}

float Clock::TimeScale() {
    return float(Now().scale);
}
void Clock::SetTimeScale(float scale) {
    Check(scale >= 0, "time does not run backwards");
    Now().scale = scale;
}
float Clock::StepTime() {
    return float(Now().step);
}
void Clock::SetStepTime(float seconds) {
    Check(seconds >= 0.005f && seconds <= 0.05f, "a step lasts from 0.005 to 0.05 seconds");
    // Rounded to whole microseconds: 0.02f is really 0.01999999955, and that error would add up
    // over many steps.
    Now().step = std::round(seconds * 1e6) / 1e6;
}

float Clock::FrameRateCap() {
    return Now().cap.value_or(Now().displayRate);
}
void Clock::SetFrameRateCap(std::optional<float> framesPerSecond) {
    Check(!framesPerSecond || *framesPerSecond > 0, "a frame rate is greater than 0");
    Now().cap = framesPerSecond;
}
void Clock::SetDisplayRate(float framesPerSecond) {
    Now().displayRate = framesPerSecond;
}

DateTime Clock::UtcNow() {
    // Set at real time 10 and read at 12.5, it gives 2.5 seconds after the set moment. Real time
    // moves in BeginFrame, so a set clock stands still within a frame.
    if (Now().setNow) return *Now().setNow + TimeSpan::FromSeconds(Now().real - Now().setAt);
    return DateTime::FromSystem(std::chrono::system_clock::now());
}
DateTime Clock::LocalNow() {
    return UtcNow().ToLocal();
}
void Clock::SetUtcNow(DateTime utc) {
    Now().setNow = utc;
    Now().setAt = Now().real;
}

void Clock::BeginFrame(double seconds, bool isPaused) {
    ++Now().frames;
    Now().real += seconds;
    // A hitch of 3 seconds counts as 0.2, about 10 steps of 0.02 at normal scale, while real time
    // takes all 3.
    Now().unscaledFrame = isPaused ? 0 : std::min(seconds, longestFrame);
    Now().frame = Now().unscaledFrame * Now().scale;
    Now().unscaled += Now().unscaledFrame;
    Now().game += Now().frame;
}

bool Clock::BeginStep() {
    constexpr double rounding = 1e-9; // sums of frame times miss the exact multiple by less
    // With steps of 0.02, a first frame of 0.05 gets two; the third would end at 0.06. A scale of
    // 0 refuses even a step that was already due.
    if (Now().scale == 0 || Now().steps + Now().step > Now().game + rounding) return false;
    Now().steps += Now().step;
    Now().isInStep = true;
    return true;
}

void Clock::EndSteps() {
    Now().isInStep = false;
}

} // namespace engine
