#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// The settings of the game that belong to no feature and to no catalogue.
class MiscConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(MiscConfigNode)

public:
    static constexpr const char* configKey = "lotmark_MiscConfig";
    static engine::Ref<MiscConfigNode> Config();
    std::string Key() const override { return configKey; }

    std::string GameplayStateName = "gameplay";
    // Metres between which a camera's view ends on a slow machine; both 0: it stays as it is.
    float minCameraDistance = 0;
    float maxCameraDistance = 0;
};

} // namespace Lotmark
