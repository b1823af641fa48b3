#pragma once

#include "tools/town/scenery/Scenery.h"
#include "tools/town/writing/Drawing.h"

namespace town {

// The picture for the game's map, without words.
content::Picture DrawMap(const Town& town, std::span<const Piece> scenery);
// The same with lanes, spots, names and the metres of each street, for those who write missions.
content::Picture DrawSheet(const Town& town, std::span<const Piece> scenery);
// Every name with its position, and the metres at which each street has its junctions and places.
std::string ListNames(const Town& town);

} // namespace town
