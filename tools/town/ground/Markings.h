#pragma once

#include "tools/town/layout/Town.h"

namespace town {

// A patch of paint or dirt. Two that cross lie at different heights, or they would flicker.
struct Marking {
    // Metres over the ground.
    static constexpr float tone = 0.003f, track = 0.005f, crossingTrack = 0.0065f, patch = 0.008f,
                           line = 0.012f;

    Outline outline;
    Color32 color;
    float height = line;
    std::vector<float> shades{}; // how light each corner is, 0..1, or all are light
};

// Lines, zebras, arrows, bays, joints, and what traffic and repairs have left on roads and pavements.
std::vector<Marking> MarkingsOf(const Town& town);
// From where to where along a way its double line runs: between the stop lines, with gaps at driveways.
std::vector<std::pair<float, float>> DoubleLinesOf(const Town& town, const Way& way);

} // namespace town
