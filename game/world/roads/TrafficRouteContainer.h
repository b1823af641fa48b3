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
};

} // namespace TrafficSystem
