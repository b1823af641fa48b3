#pragma once

#include "game/world/gps/PriorityQueue.h"

namespace TrafficSystem::GPS {

// Lanes in the order of driving. One that lies beside the lane before it is reached by changing lanes.
using Route = std::vector<engine::Handle<TrafficLineGroup>>;

struct SearchOptions {
    bool firstMatchEnds = true; // off, it goes on through all that can be reached
    bool neighbours = false;    // the route may begin with a change of lanes
    bool goesRound = false;     // the target lies behind the start: the route must leave and come back
    float additionalCost = 0;   // metres
};

// Finds the shortest way over the open lanes of the GPS, to the target's lane or one beside it. Once it has
// seen the town, a search allocates nothing.
class TrafficAStar {
public:
    static constexpr float laneChangeCost = 1; // metres

    // Leaves the path empty when there is no way.
    void GetPathToTarget(Route& path, TrafficLineGroup& start, const TrafficLineGroup& target,
                         const SearchOptions& options = {});

private:
    enum class Mark : std::uint8_t { Unseen, Open, Closed };

    engine::Handle<TrafficLineGroup> CalculatePathToTarget(const TrafficLineGroup& target,
                                                           bool firstMatchEnds);
    void Begin(TrafficLineGroup& start, const SearchOptions& options);
    void Expand(TrafficLineGroup& group, float cost, const engine::Handle<TrafficLineGroup>& parent);
    bool AddGroupToCheap(const engine::Handle<TrafficLineGroup>& current, TrafficLineGroup& newGroup,
                         float cost);

    PriorityQueue openSet;
    std::vector<Mark> marks; // by the ids of the lanes
};

} // namespace TrafficSystem::GPS
