/*
 * Keeps benchmark results in the preferences under keys made from the parameter's id. For an id
 * "cpu" the number is read from BENCHMARK_VALUE_cpu, and the grade is read and written at
 * BENCHMARK_cpu.
 */
#include "game/common/performance/ResultSaver.h"

#include "engine/device/Preferences.h"
#include "framework/core/logging/Log.h"

namespace Benchmarking {

using namespace engine;

bool ResultSaver::IsBenchmarkDone() {
    // The key's presence decides; its value isn't looked at.
    return preferences.Has("BENCHMARK_DONE");
}

float ResultSaver::ReadRecord(const std::string& parameterID) {
    std::string key = "BENCHMARK_VALUE_" + parameterID;
    if (!preferences.Has(key)) Nembrio::Log::Error("There is no record for key: " + parameterID);
    return preferences.GetFloat(key);
}

std::string ResultSaver::ReadMark(const std::string& parameterID) {
    return preferences.GetText("BENCHMARK_" + parameterID);
}

void ResultSaver::SaveMark(const std::string& parameterID, const std::string& grade) {
    preferences.SetText("BENCHMARK_" + parameterID, grade);
}

} // namespace Benchmarking
