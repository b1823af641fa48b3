#include "game/common/performance/ResultSaver.h"

#include "engine/device/Preferences.h"
#include "framework/core/logging/Log.h"

namespace Benchmarking {

bool ResultSaver::IsBenchmarkDone() {
    return engine::preferences.Has("BENCHMARK_DONE");
}

float ResultSaver::ReadRecord(const std::string& parameterID) {
    std::string key = "BENCHMARK_VALUE_" + parameterID;
    if (!engine::preferences.Has(key)) Nembrio::Log::Error("There is no record for key: " + parameterID);
    return engine::preferences.GetFloat(key);
}

} // namespace Benchmarking
