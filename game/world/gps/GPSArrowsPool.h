#pragma once

#include "engine/scene/Component.h"
#include "game/world/gps/IGPSArrow.h"

namespace TrafficSystem::GPS {

class GPSConfig;

// Holds the arrows, which are made once and outlast every level.
class GPSArrowsPool final : public engine::Component {
    DESCRIBED(GPSArrowsPool)

public:
    // Empty when the template is missing.
    static engine::Handle<GPSArrowsPool> Create(const GPSConfig& config);

    std::vector<engine::Handle<IGPSArrow>> arrows; // those that show come first, the nearest before all

    void HideAll() { HideFrom(0); }
    void HideFrom(std::size_t first);
};

} // namespace TrafficSystem::GPS
