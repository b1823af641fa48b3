#pragma once

#include "tools/town/ground/Ground.h"

namespace town {

// Refuses a town in which somebody could get lost, stuck or fall. Throws std::runtime_error with file and
// line.
void CheckTown(const Town& town, const Ground& ground);

} // namespace town
