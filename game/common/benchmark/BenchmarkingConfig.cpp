/*
 * Reads from the configuration how results are graded, and turns a result into the label of its
 * band.
 */
#include "game/common/benchmark/BenchmarkingConfig.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Benchmarking::Config {

using namespace engine;

DESCRIBE(BenchmarkThreshold) {
    c.FIELD(ThresholdLabel).FIELD(BottomPercent).FIELD(TopPercent);
}
DESCRIBE(BenchmarkParameter) {
    c.FIELD(ParameterID).FIELD(MaximalThresholdValue).FIELD(ThresholdList);
    c.FIELD(MinimalThresholdValue).FIELD(AutoAdjustThresholds);
}
DESCRIBE(BenchmarkingConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(BenchmarkOnEveryLaunch).FIELD(BenchmarkParameters);
}

std::string BenchmarkParameter::MarkOf(float result) const {
    // Edges are shares of MaximalThresholdValue: with 300, a band from 25 to 50 percent reaches
    // from 75 to 150.
    auto edge = [&](int percent) { return MaximalThresholdValue * (float(percent) * 0.01f); };
    std::string mark;
    for (const BenchmarkThreshold& band : ThresholdList) {
        bool isLast = &band == &ThresholdList.back();
        // Both edges belong to a band, so on a shared edge the later band wins. The last band is
        // open upwards and must therefore be the highest.
        if (result >= edge(band.BottomPercent) && (isLast || result <= edge(band.TopPercent)))
            mark = band.ThresholdLabel;
    }
    return mark;
}

Ref<BenchmarkingConfig> BenchmarkingConfig::Get() {
    return Core::Config()->GetDeserializedPropertyTree<BenchmarkingConfig>(configKey);
}

} // namespace Benchmarking::Config
