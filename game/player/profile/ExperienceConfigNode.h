#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// One rank: the experience that it takes, and its reward.
struct LevelUpData {
    int rank = 0;
    int requiredExp = 0;
    std::string rewardCurrency;
    int rewardValue = 0;
};

// The table of ranks.
class ExperienceConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(ExperienceConfigNode)

public:
    static constexpr const char* configKey = "ExperienceConfigKey";
    std::string Key() const override { return configKey; }

    std::vector<LevelUpData> levelUps;

    int GetRequiredExp(std::int64_t rank) const; // throws for a rank that the table lacks
};

} // namespace Lotmark
