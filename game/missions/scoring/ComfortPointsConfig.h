#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/properties/SmartProperty.h"

namespace Lotmark {

// What one rule gives and takes, and how it says so.
struct ComfortPointSetting {
    struct KeyValuePair {
        std::string key, value;
    };

    std::string key;      // the rule's class: "ComfortPoints.CrashPoints"
    bool enabled = false; // until a level says otherwise
    float baseRewardValue = 0;
    float basePenaltyValue = 0;
    float minRewardInterval = 0; // seconds of the level's clock
    float minPenaltyInterval = 0;
    std::string messageHeaderKey; // empty: it shows no message
    std::string messageCorrectTextKey;
    std::string messageIncorrectTextKey;
    std::string messageIconPath;
    std::vector<KeyValuePair> data; // what only this rule needs
};

// How careful driving is judged.
class ComfortPointsConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(ComfortPointsConfig)

public:
    static constexpr std::string_view configKey = "ComfortPointsConfig";
    std::string Key() const override { return std::string(configKey); }
    static engine::Ref<ComfortPointsConfig> Get(); // none when nothing is configured

    // Keys of temporary properties.
    std::string timePropertyKey = "ElapsedTime";
    std::string positivePointsKey = "PositivePoints";
    std::string negativePointsKey = "NegativePoints";

    float regenerationTime = 1; // seconds
    int maxNegativePoints = 500;
    int maxPositivePoints = 500;
    float invulnerabilityTime = 3; // seconds after the car was put back onto the road
    std::vector<ComfortPointSetting> comfortPointSettings;

    // The totals of all rules.
    engine::Ref<Nembrio::SmartProperty<int>> PositivePoints() const;
    engine::Ref<Nembrio::SmartProperty<int>> NegativePoints() const;
};

} // namespace Lotmark
