/*
 * Turns frame times into eased progress by taking fixed steps, 60 for each second, and blending
 * between the last step and the next.
 */
#include "game/garage/scene/Glide.h"

#include "engine/base/Maths.h"

#include <numbers>

namespace Lotmark::Garage {

using namespace engine;

namespace {

constexpr float glideStepsPerSecond = 60;
constexpr float glideStepTime = 0.02f; // what a step counts for, in seconds
constexpr float leastGlideStep = 0.001f;

} // namespace

bool Glide::Advance(float seconds) {
    if (Progress() >= 1) return false;
    // At 0.025 seconds 1.5 steps are due: one is taken, and the 0.5 left over is what Progress
    // blends with.
    for (stepsDue += seconds * glideStepsPerSecond; stepsDue >= 1 && reached < 1; stepsDue -= 1)
        reached = After(reached);
    return true;
}

// Between two steps it moves evenly.
float Glide::Progress() const {
    return reached >= 1 ? 1 : Clamp01(Lerp(reached, After(reached), stepsDue));
}

float Glide::After(float progress) const {
    // The sine is 0 at the start, so without the least step the glide would never leave it.
    float step = glideStepTime * speed * Sin(progress * std::numbers::pi_v<float>) + leastGlideStep;
    return progress + step * (brakes ? 1 - progress / 2 : 1);
}

} // namespace Lotmark::Garage
