#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// How careful driving is judged.
class ComfortPointsConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(ComfortPointsConfig)

public:
    static constexpr std::string_view configKey = "ComfortPointsConfig";
    std::string Key() const override { return std::string(configKey); }
    static engine::Ref<ComfortPointsConfig> Get(); // none when nothing is configured

    float invulnerabilityTime = 1; // seconds after the car was put back onto the road
};

} // namespace Lotmark
