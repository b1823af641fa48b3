/*
 * Describes the settings of the GPS on top of those of ConfigNode. A new setting needs its own
 * entry here to be described.
 */
#include "game/world/gps/GPSConfig.h"

namespace TrafficSystem::GPS {

DESCRIBE(GPSConfig) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(arrowTemplatePath).FIELD(gpsArrowPoosSize).FIELD(distanceBetweenArrows);
    c.FIELD(arrowPathHeighAboveRoad).FIELD(crossroadLayerName).FIELD(closestPointSearchDistance);
    c.FIELD(defaultArrowMaterialPath).FIELD(lightArrowMaterialPath).FIELD(lightArrowMaterialPath2);
    c.FIELD(higlightArrowMaterialPath).FIELD(debugMode);
}

} // namespace TrafficSystem::GPS
