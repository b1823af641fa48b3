#include "engine/base/Clock.h"

#include "engine/base/Check.h"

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

Time now;

} // namespace

float Clock::FrameTime() {
    return float(now.isInStep ? now.step : now.frame);
}
float Clock::UnscaledFrameTime() {
    return float(now.isInStep ? now.step : now.unscaledFrame);
}
double Clock::GameTime() {
    return now.isInStep ? now.steps : now.game;
}
double Clock::UnscaledTime() {
    return now.unscaled;
}
double Clock::RealTime() {
    return now.real;
}
std::int64_t Clock::FrameCount() {
    return now.frames;
}

float Clock::TimeScale() {
    return float(now.scale);
}
void Clock::SetTimeScale(float scale) {
    Check(scale >= 0, "time does not run backwards");
    now.scale = scale;
}
float Clock::StepTime() {
    return float(now.step);
}
void Clock::SetStepTime(float seconds) {
    Check(seconds >= 0.005f && seconds <= 0.05f, "a step lasts from 0.005 to 0.05 seconds");
    now.step = std::round(seconds * 1e6) / 1e6;
}

float Clock::FrameRateCap() {
    return now.cap.value_or(now.displayRate);
}
void Clock::SetFrameRateCap(std::optional<float> framesPerSecond) {
    Check(!framesPerSecond || *framesPerSecond > 0, "a frame rate is greater than 0");
    now.cap = framesPerSecond;
}
void Clock::SetDisplayRate(float framesPerSecond) {
    now.displayRate = framesPerSecond;
}

DateTime Clock::UtcNow() {
    if (now.setNow) return *now.setNow + TimeSpan::FromSeconds(now.real - now.setAt);
    return DateTime::FromSystem(std::chrono::system_clock::now());
}
DateTime Clock::LocalNow() {
    return UtcNow().ToLocal();
}
void Clock::SetUtcNow(DateTime utc) {
    now.setNow = utc;
    now.setAt = now.real;
}

void Clock::BeginFrame(double seconds, bool isPaused) {
    ++now.frames;
    now.real += seconds;
    now.unscaledFrame = isPaused ? 0 : std::min(seconds, longestFrame);
    now.frame = now.unscaledFrame * now.scale;
    now.unscaled += now.unscaledFrame;
    now.game += now.frame;
}

bool Clock::BeginStep() {
    constexpr double rounding = 1e-9; // sums of frame times miss the exact multiple by less
    if (now.scale == 0 || now.steps + now.step > now.game + rounding) return false;
    now.steps += now.step;
    now.isInStep = true;
    return true;
}

void Clock::EndSteps() {
    now.isInStep = false;
}

} // namespace engine
