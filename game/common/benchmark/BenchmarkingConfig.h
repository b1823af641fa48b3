#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Benchmarking::Config {

// The results that get one grade.
struct BenchmarkThreshold {
    std::string ThresholdLabel = "Mark";
    int BottomPercent = 0;
    int TopPercent = 25; // the last band has no upper edge
};

// How the results of one measurement are graded.
struct BenchmarkParameter {
    std::string ParameterID = "Parameter";
    float MaximalThresholdValue = 300; // 100 percent
    std::vector<BenchmarkThreshold> ThresholdList;

    // A configuration may set these; nothing depends on them.
    float MinimalThresholdValue = 0;
    bool AutoAdjustThresholds = false;

    std::string MarkOf(float result) const; // of the last band that holds it; empty for none
};

// When the machine is measured, and what the results mean.
class BenchmarkingConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(BenchmarkingConfig)

public:
    static constexpr const char* configKey = "Benchmarking";
    static engine::Ref<BenchmarkingConfig> Get();

    bool BenchmarkOnEveryLaunch = false;
    std::vector<BenchmarkParameter> BenchmarkParameters;

    std::string Key() const override { return configKey; }
};

} // namespace Benchmarking::Config
