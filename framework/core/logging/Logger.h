#pragma once

#include "framework/core/logging/LogText.h"
#include "framework/core/logging/LoggerOutput.h"
#include "framework/core/logging/LoggerOutputConfig.h"

#include <atomic>
#include <memory>
#include <mutex>

namespace Nembrio::FilteredLogger {

// Hands each message to the outputs whose configurations let it through. Configurations change on the main
// thread; messages come from all threads, each over the list as it stood when the message began.
class Logger {
public:
    using Config = engine::Ref<ILoggerOutputConfig>;

    Logger(); // writes everything to the engine's log
    void LoadConfigs();

    void AddConfig(const Config& config);
    void RemoveConfig(const Config& config);

    // By the configuration, or by the main one for none. An unknown configuration lets everything through.
    bool CanDisplay(const Config& config, Severity severity, std::uint32_t priority,
                    const std::source_location& place) const;
    void Write(Severity severity, std::uint32_t priority, engine::Handle<engine::Described> context,
               const std::source_location& place, const TextMaker& text) const;

    Severity Wanted() const; // what at least one output takes

    std::atomic<bool> autogenerateCategories = true;

private:
    // A configuration as it was when it was added.
    struct OutputConfiguration {
        Config config; // none for the built-in one
        engine::Ref<ILoggerOutput> output;
        const engine::Class* outputType = nullptr;
        Severity typeFilter = AnySeverity;
        bool disablesBuiltIn = false;
        std::vector<CategoryConfig> sortedCategories = {}; // the narrowest first
    };
    using Outputs = std::vector<std::shared_ptr<const OutputConfiguration>>;

    std::shared_ptr<const OutputConfiguration> Process(const Config& config) const;
    static std::vector<CategoryConfig> Sort(const Config& config);
    bool Passes(const OutputConfiguration& output, Severity severity, std::uint32_t priority,
                const std::source_location& place) const;
    void OnConfigChanged(const Config& newConfig, const Config& oldConfig);

    std::shared_ptr<const Outputs> Current() const;
    void Publish(Outputs changed);

    std::shared_ptr<const OutputConfiguration> builtIn;
    std::vector<engine::Ref<ILoggerOutputConfigLoader>> loaders;
    std::vector<engine::Subscription> loaderEvents;

    mutable std::mutex lock; // for the list below
    std::shared_ptr<const Outputs> outputs;
};

} // namespace Nembrio::FilteredLogger
