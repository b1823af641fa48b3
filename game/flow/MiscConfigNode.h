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
};

} // namespace Lotmark
