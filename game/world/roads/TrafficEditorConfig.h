/*
 * Declares a config node that carries asset paths and gizmo colours as plain public fields. Key()
 * answers with the ConfigKey constant, so code that has no instance can name the same node.
 */
#pragma once

#include "engine/base/Color.h"
#include "framework/core/config/ConfigNode.h"

namespace TrafficSystem {

// Settings for tools that make lanes.
class TrafficEditorConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(TrafficEditorConfig)

public:
    static constexpr const char* ConfigKey = "TrafficEditorConfig";

    std::string assetDirectoryPathForRoadPressets = "/Config/TrafficSystem/Presets/";
    std::string speedSignPath;
    std::string stopSignPath;
    std::string crossroadsDirectory;
    engine::Color noLightsCrossingGizmo{0.5f, 0.5f, 0.5f, 0.5f};
    engine::Color signalizedCrossingGizmo{0.6f, 0.6f, 0.5f, 0.5f};
    engine::Color stopAreaGizmo{0, 0, 0.5f, 0.5f};

    std::string Key() const override { return ConfigKey; }
};

} // namespace TrafficSystem
