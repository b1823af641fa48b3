#pragma once

#include "tools/town/layout/Town.h"

namespace town {

// A patch of paint. Its outline has no dents.
struct Marking {
    Outline outline;
    Color32 color;
};

// Lines, zebras, arrows, bays and the joints of the pavements.
std::vector<Marking> MarkingsOf(const Town& town);
// From where to where along a way its double line runs: between the stop lines, with gaps at driveways.
std::vector<std::pair<float, float>> DoubleLinesOf(const Town& town, const Way& way);

} // namespace town
