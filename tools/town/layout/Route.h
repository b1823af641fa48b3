#pragma once

#include "tools/town/layout/Town.h"

namespace town {

// One point of a lane.
struct RouteStep {
    const Lane* lane;
    int point;

    const Pose& GetPose() const { return lane->points[point].pose; }
    bool operator==(const RouteStep&) const = default;
};

// The shortest way from the first spot over each of the others, point by point.
std::vector<RouteStep> FindRoute(const Town& town, Network network, const std::vector<Spot>& via,
                                 const Origin& asking);

} // namespace town
