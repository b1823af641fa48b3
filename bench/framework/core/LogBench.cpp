/*
 * Measures what a log call costs when its severity drops it, when its category drops it, and when
 * it is written. Configured swaps the loaded logger configuration for a BenchConfig, whose output
 * class is Nowhere, so no time goes into a console or file. The benchmarks differ in the severity
 * they log with and the categories they pass. Each creates its Configured before the allocations
 * are counted.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "framework/core/logging/Log.h"
#include "framework/core/logging/LoggerConfiguratorOutputLoader.h"
#include "framework/core/logging/LoggerOutput.h"

namespace Nembrio::FilteredLogger {

namespace {

// Runs while the program's statics are initialized, and so before Configured prepares the
// framework. Nothing reads the value.
[[maybe_unused]] const bool hasModule = engine::Registry::AddModule("bench", "", "Bench");

class Nowhere final : public engine::Described, public ILoggerOutput {
    DESCRIBED(Nowhere)

public:
    // Uses the text's address, so that the compiler can't drop the message as unused.
    void Log(const LogMessage& message) override { benchmark::DoNotOptimize(message.text.data()); }
};

class BenchConfig final : public engine::Described, public ILoggerOutputConfig {
    DESCRIBED(BenchConfig)

public:
    std::vector<CategoryConfig> Categories() override { return categories; }
    Severity TypeFilter() override { return filter; }
    const engine::Class* OutputProviderType() override { return &engine::ClassOf<Nowhere>(); }
    bool DisableBuiltInOutput() override { return true; }

    Severity filter = Severity::Warning | Severity::Error; // as delivered
    std::vector<CategoryConfig> categories;
};

DESCRIBE(Nowhere) {
    c.Base<engine::Described, ILoggerOutput>();
}
DESCRIBE(BenchConfig) {
    c.Base<engine::Described, ILoggerOutputConfig>();
}

// The logger writes by this configuration alone while it lives.
class Configured {
public:
    explicit Configured(std::vector<CategoryConfig> categories = {}) {
        PrepareFrameworkOnce();
        // Taking out the loaded configuration leaves BenchConfig to decide. The destructor removes
        // only the latter and doesn't put the loaded one back.
        Log::RemoveConfig(
            FilteredLoggerConfigurator::LoggerConfiguratorOutputLoader::InUse()->LoggerOutputConfig());
        // Filled in before AddConfig, so that the logger never sees the configuration without its
        // categories.
        config->categories = std::move(categories);
        Log::AddConfig(config);
    }
    ~Configured() { Log::RemoveConfig(config); }

private:
    engine::Ref<BenchConfig> config = engine::Make<BenchConfig>();
};

void DropMessage(benchmark::State& state) {
    Configured configured;
    Allocations allocations(state);
    // Info isn't in the filter, which lets only warnings and errors through.
    for (auto _ : state) Log::InfoFormat("car {0} of {1} is far away", state.iterations(), "player");
}
BENCHMARK(DropMessage); // at most 2 ns, no allocation

void DropMessageByCategory(benchmark::State& state) {
    // A warning passes the type filter, so it is the category that must stop it: the one named
    // like this namespace admits errors only.
    Configured configured({{"Nembrio.Data"}, {"Nembrio.FilteredLogger", Severity::Error}});
    Log::SetAutogenerateCategories(true);
    Allocations allocations(state);
    for (auto _ : state) Log::WarningFormat("car {0} of {1} is far away", state.iterations(), "player");
}
BENCHMARK(DropMessageByCategory); // at most 200 ns, no allocation

void WriteMessage(benchmark::State& state) {
    Configured configured;
    Allocations allocations(state);
    for (auto _ : state) Log::WarningFormat("car {0} of {1} is far away", state.iterations(), "player");
}
BENCHMARK(WriteMessage); // at most 400 ns

} // namespace

} // namespace Nembrio::FilteredLogger
