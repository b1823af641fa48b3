#pragma once

#include "tools/town/scenery/Scenery.h"
#include "tools/town/writing/Output.h"

// The templates of which a town's scene is put together.
namespace town {

// All that a wheel stands on, the water, and the unseen walls round both.
void WriteGround(const Town& town, const Ground& ground, const Output& output);
// Lanes and crossroads with their lights, zebras and speed signs.
void WriteLanes(const Town& town, const Output& output);
// An empty object for each named spot.
void WritePlaces(const Town& town, const Output& output);
// Stop signs, no-entry signs and the triggers of double lines.
void WriteSigns(const Town& town, const Output& output);
// The points between which people walk, and the scene "Walkable" from which their navigation mesh is baked.
void WriteWalks(const Town& town, const Ground& ground, const Output& output);
// Plain shapes of all that can be seen from beyond the camera's far plane, as children of an object.
XmlNode WriteHorizon(const Scenery& scenery, const Output& output);
// The soft shade round the feet of all that stands on the ground, likewise.
XmlNode WriteShade(const Scenery& scenery, const Output& output);
// "Scenery" with landmarks, backdrop and stand-ins; a scene for each chunk; "Chunks", which loads those; and
// "AllChunks", which holds all that they do.
void WriteScenery(const Scenery& scenery, const Output& output);

} // namespace town
