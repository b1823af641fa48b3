#pragma once

#include "game/world/roads/SpawnPoint.h"

namespace TrafficSystem {

class TrafficLineGroup;

enum class RouteType {
    Inteligent, // its cars choose their own way
    Predefined  // they keep to its lanes
};
enum class RoadEndAction { Despawn, Stay, Loop };

// A chain of lanes with the places where cars or people appear on it.
class TrafficRoute : public engine::Described {
    DESCRIBED(TrafficRoute)

public:
    bool triggered = false; // its cars wait for a trigger
    std::vector<std::string> groupsGUIDS;
    std::vector<engine::Ref<SpawnPoint>> spawnPoints;
    TrafficSystem::RouteType routeType = TrafficSystem::RouteType::Inteligent;
    TrafficSystem::RoadEndAction roadEndAction = TrafficSystem::RoadEndAction::Despawn;

    std::vector<engine::Handle<TrafficLineGroup>> groups; // those of the GUIDs, once they are resolved
    PointType pointType = PointType::Traffic;             // the network in which they were found
    bool isResolved = false;
    bool isGenerated = false; // a manager made it for the optional points of one lane
};

} // namespace TrafficSystem
