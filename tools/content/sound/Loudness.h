#pragma once

#include "tools/content/sound/Stage.h"

#include <vector>

namespace soundmaker {

// The power of all channels together as an ear weighs it: of the whole loop, or of the loudest 0.4 s
// otherwise.
double HeardPower(const std::vector<Samples>& channels, const Stage& stage);

// Turns the sound down around each peak above the ceiling, all channels alike.
void Limit(std::vector<Samples>& channels, bool loop, double ceiling);

} // namespace soundmaker
