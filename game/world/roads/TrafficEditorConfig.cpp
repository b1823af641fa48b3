/*
 * Registers the config's fields by name with the type description, after naming ConfigNode as the
 * base they build on.
 */
#include "game/world/roads/TrafficEditorConfig.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(TrafficEditorConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(assetDirectoryPathForRoadPressets);
    c.FIELD(speedSignPath).FIELD(stopSignPath).FIELD(crossroadsDirectory);
    c.FIELD(noLightsCrossingGizmo).FIELD(signalizedCrossingGizmo).FIELD(stopAreaGizmo);
}

} // namespace TrafficSystem
