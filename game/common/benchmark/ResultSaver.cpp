/*
 * Turns results into marks by the rules of the configuration, keeps both in the preferences and
 * reports them as tracking events. SaveResult does all of this for one result, and the readers
 * look up the same keys later. Values and marks are stored apart, so a mark can exist without a
 * value.
 */
#include "game/common/benchmark/ResultSaver.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/device/Preferences.h"
#include "framework/core/Core.h"
#include "framework/core/services/IPluginsService.h"
#include "game/common/benchmark/BenchmarkingConfig.h"

namespace Benchmarking {

using namespace engine;

using Config::BenchmarkingConfig;
using Config::BenchmarkParameter;

namespace {

// Saved preferences are found by these names. The prefixes overlap: a parameter called "DONE"
// would have its mark under doneKey, and the mark of "VALUE_FPS" would share a key with the value
// of "FPS".
const std::string doneKey = "BENCHMARK_DONE", markPrefix = "BENCHMARK_", valuePrefix = "BENCHMARK_VALUE_";

std::string RecordKey(const std::string& prefix, const std::string& parameterID) {
    // This only logs: the key is returned all the same, and the caller goes on to read it.
    if (!preferences.Has(prefix + parameterID)) LogError("There is no record for key: " + parameterID);
    return prefix + parameterID;
}

std::string GetResultMark(const std::string& parameterID, float result) {
    Ref<BenchmarkingConfig> config = BenchmarkingConfig::Get();
    auto rule = std::ranges::find(config->BenchmarkParameters, parameterID, &BenchmarkParameter::ParameterID);
    if (rule == config->BenchmarkParameters.end()) {
        LogWarning("Parameter of ID " + parameterID + " NOT FOUND in config!");
        return "";
    }
    // However fast a processor draws the plainest picture, the next one costs it four to five times as much.
    bool getsLowest =
        parameterID == ResultSaver::frameRateID && Device::Get<Machine>().Graphics().isProcessor;
    // Only the grade is taken as for 0; SaveResult still stores and reports the measured rate.
    return rule->MarkOf(getsLowest ? 0 : result);
}

void Report(const std::string& name, const std::string& value) {
    Core::Plugins()->Tracking().LogEvent(markPrefix + Device::Get<Machine>().Model(), {{name, value}});
}

} // namespace

bool ResultSaver::IsBenchmarkDone() {
    // The presence of the key counts, not its value. BenchmarkOnEveryLaunch overrides it.
    return !BenchmarkingConfig::Get()->BenchmarkOnEveryLaunch && preferences.Has(doneKey);
}

bool ResultSaver::HasRecord(const std::string& parameterID) {
    return preferences.Has(valuePrefix + parameterID);
}

float ResultSaver::ReadRecord(const std::string& parameterID) {
    return preferences.GetFloat(RecordKey(valuePrefix, parameterID));
}

std::string ResultSaver::ReadMark(const std::string& parameterID) {
    return preferences.GetText(RecordKey(markPrefix, parameterID));
}

bool ResultSaver::HasMark(const std::string& parameterID) {
    return preferences.Has(markPrefix + parameterID);
}

void ResultSaver::SaveResult(const std::string& parameterID, float result) {
    std::string mark = GetResultMark(parameterID, result);
    preferences.SetFloat(valuePrefix + parameterID, result);
    Report(parameterID + "_RESULT", Format("{0}", result));
    // Without a rule or a fitting band there is no mark, and one saved earlier stays as it is.
    if (!mark.empty()) {
        SaveMark(parameterID, mark);
        Report(parameterID + "_MARK", mark);
    }
    LogInfo(Format("Saved {0} with result: {1} and on mark: {2}", parameterID, result, mark));
}

void ResultSaver::SaveMark(const std::string& parameterID, const std::string& mark) {
    preferences.SetText(markPrefix + parameterID, mark);
}

void ResultSaver::SaveDone() {
    preferences.SetInt(doneKey, 1);
}

} // namespace Benchmarking
