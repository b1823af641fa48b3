#pragma once

#include <string>

namespace Lotmark::Multiplayer {

// Only games that agree in it meet. It has a sum over what all of a room must have alike: the roads, the
// joint missions and what they say to each other.
std::string GameVersion();

} // namespace Lotmark::Multiplayer
