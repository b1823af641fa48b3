#pragma once

#include "tools/town/layout/Town.h"

// Where lights and signs stand. Each looks along the direction in which those drive whom it is for.
namespace town {

// For the cars of a way that ends at lights: one at the stop line, and one beyond the junction.
std::vector<Pose> LightsOf(const Town& town, const Way& way);
// Where the limit differs from that of a street from which one comes.
std::optional<Pose> SpeedSignOf(const Town& town, const Way& way);
std::optional<Pose> StopSignOf(const Town& town, const Way& way);
// At the start of the way against a one-way street.
std::optional<Pose> NoEntrySignOf(const Town& town, const Way& way);
// All of those.
std::vector<Pose> PostsOf(const Town& town, const Way& way);

// Metres from the kerb to a post.
inline constexpr float postFromKerb = 0.8f;

} // namespace town
