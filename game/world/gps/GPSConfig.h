#pragma once

#include "framework/core/config/ConfigNode.h"

namespace TrafficSystem::GPS {

// How the GPS looks for the car and lays out its arrows.
class GPSConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(GPSConfig)

public:
    static constexpr const char* configKey = "GPSConfig";

    std::string arrowTemplatePath; // with an IGPSArrow below its root
    int gpsArrowPoosSize = 30;
    float distanceBetweenArrows = 3;      // metres
    float arrowPathHeighAboveRoad = 0.6f; // metres
    std::string crossroadLayerName = "Crossroad";
    float closestPointSearchDistance = 50; // metres around the car, along each axis

    // For tools.
    std::string defaultArrowMaterialPath;
    std::string lightArrowMaterialPath;
    std::string lightArrowMaterialPath2;
    std::string higlightArrowMaterialPath;
    bool debugMode = false;

    std::string Key() const override { return configKey; }
};

} // namespace TrafficSystem::GPS
