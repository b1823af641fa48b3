#pragma once

#include "engine/scene/Component.h"
#include "game/world/roads/TrafficRoute.h"

namespace TrafficSystem {

// The scripted routes of a scene and the lanes that it closes.
class TrafficRouteContainer : public engine::Component {
    DESCRIBED(TrafficRouteContainer)

public:
    std::vector<engine::Ref<TrafficRoute>> routes;
    std::vector<std::string> disabledGroups; // GUIDs
    std::vector<std::string> unguidedGroups; // the same, closed only to the GPS

    // Finds the lanes and spawn points of the routes that have none yet, among the traffic lanes or the
    // pavements.
    void CacheRoutes();
    // Closes what any container that exists closes, and opens the rest. Each level load does it.
    static void CloseStreets();

    void OnCreated() override;
};

} // namespace TrafficSystem
