#include "framework/core/logging/Logger.h"

#include "engine/base/Text.h"
#include "framework/core/logging/CallCategories.h"
#include "framework/core/logging/Log.h"
#include "framework/core/logging/OrvaneOutput.h"

namespace Nembrio::FilteredLogger {

using namespace engine;

Logger::Logger() {
    OutputConfiguration everything;
    everything.outputType = &ClassOf<Output::OrvaneOutput>();
    everything.output = Make<Output::OrvaneOutput>();
    builtIn = std::make_shared<OutputConfiguration>(std::move(everything));
    Publish({builtIn});
}

void Logger::LoadConfigs() {
    bool generates = false;
    for (const Class* type : Registry::CreatableFrom(ClassOf<ILoggerOutputConfigLoader>())) {
        auto loader = As<ILoggerOutputConfigLoader>(type->Create());
        loaders.push_back(loader);
        loaderEvents.push_back(loader->LoggerOutputConfigChangedFrom.Add(
            [this](const Config& newConfig, const Config& oldConfig) {
                OnConfigChanged(newConfig, oldConfig);
            }));
        Config config = loader->Load();
        if (!config) continue;
        AddConfig(config);
        generates |= loader->AutogenerateCategories();
    }
    autogenerateCategories = loaders.empty() || generates;
}

void Logger::OnConfigChanged(const Config& newConfig, const Config& oldConfig) {
    if (oldConfig) RemoveConfig(oldConfig);
    if (newConfig) AddConfig(newConfig);
    autogenerateCategories =
        std::ranges::any_of(loaders, [](const auto& loader) { return loader->AutogenerateCategories(); });
}

void Logger::AddConfig(const Config& config) {
    std::shared_ptr<const OutputConfiguration> added = Process(config);
    if (!added) return;
    Outputs changed = *Current();
    if (added->disablesBuiltIn) std::erase(changed, builtIn);
    changed.push_back(added);
    Publish(std::move(changed));
}

void Logger::RemoveConfig(const Config& config) {
    Outputs changed = *Current();
    auto found = std::ranges::find_if(changed, [&](const auto& output) { return output->config == config; });
    if (!config || found == changed.end()) return;
    bool disabledBuiltIn = (*found)->disablesBuiltIn;
    changed.erase(found);
    bool isStillDisabled =
        std::ranges::any_of(changed, [](const auto& output) { return output->disablesBuiltIn; });
    if (disabledBuiltIn && !isStillDisabled) changed.push_back(builtIn);
    Publish(std::move(changed));
}

std::shared_ptr<const Logger::OutputConfiguration> Logger::Process(const Config& config) const {
    std::shared_ptr<const Outputs> current = Current();
    if (std::ranges::any_of(*current, [&](const auto& output) { return output->config == config; })) {
        Log::Warning("You are trying to load already loaded config.");
        return nullptr;
    }
    OutputConfiguration made{.config = config,
                             .output = nullptr,
                             .outputType = config->OutputProviderType(),
                             .typeFilter = config->TypeFilter(),
                             .disablesBuiltIn = config->DisableBuiltInOutput(),
                             .sortedCategories = Sort(config)};
    auto sameType = std::ranges::find_if(
        *current, [&](const auto& output) { return output->outputType == made.outputType; });
    if (sameType != current->end()) {
        made.output = (*sameType)->output;
    } else if (made.outputType) {
        made.output = As<ILoggerOutput>(made.outputType->Create());
    }
    if (!made.output) {
        Log::WarningFormat(
            "The logger has no output of type '{0}'. The configuration that names it is ignored.",
            made.outputType ? made.outputType->Name() : "");
        return nullptr;
    }
    return std::make_shared<OutputConfiguration>(std::move(made));
}

std::vector<CategoryConfig> Logger::Sort(const Config& config) {
    std::vector<CategoryConfig> sorted = config->Categories();
    std::ranges::stable_sort(sorted, std::greater(), [](const CategoryConfig& rule) {
        return std::ranges::count(rule.category, '.');
    });
    std::vector<CategoryConfig> unique;
    std::vector<std::string> repeated;
    for (CategoryConfig& rule : sorted) {
        if (std::ranges::find(unique, rule.category, &CategoryConfig::category) == unique.end()) {
            unique.push_back(std::move(rule));
        } else if (std::ranges::find(repeated, rule.category) == repeated.end()) {
            repeated.push_back(rule.category);
        }
    }
    if (!repeated.empty()) {
        Log::WarningFormat(
            "Output config '{0}' contains duplicate categories:\n{1}\nFirst found category will be "
            "used and duplicates will be removed. Remove duplicates from config to get rid of this "
            "warning.",
            config.Object()->GetClass().Name(), Join(repeated, "\n"));
    }
    return unique;
}

bool Logger::Passes(const OutputConfiguration& output, Severity severity, std::uint32_t priority,
                    const std::source_location& place) const {
    if (!Includes(output.typeFilter, severity)) return false;
    if (output.sortedCategories.empty() || !autogenerateCategories) return true;
    const std::vector<std::string>& categories = CategoriesOf(place);
    for (const CategoryConfig& rule : output.sortedCategories) {
        if (std::ranges::find(categories, rule.category) == categories.end()) continue;
        return Includes(rule.logTypeFilter, severity) && priority >= rule.minimumPriority;
    }
    return true;
}

bool Logger::CanDisplay(const Config& config, Severity severity, std::uint32_t priority,
                        const std::source_location& place) const {
    std::shared_ptr<const Outputs> current = Current();
    for (const auto& output : *current) {
        bool isAsked = config ? output->config == config : output->disablesBuiltIn;
        if (isAsked) return Passes(*output, severity, priority, place);
    }
    return true;
}

void Logger::Write(Severity severity, std::uint32_t priority, Handle<Described> context,
                   const std::source_location& place, const TextMaker& text) const {
    std::shared_ptr<const Outputs> current = Current();
    std::optional<LogMessage> message;
    for (const auto& output : *current) {
        if (!Passes(*output, severity, priority, place)) continue;
        if (!message) message = LogMessage{text(), priority, severity, context, place};
        output->output->Log(*message);
    }
}

Severity Logger::Wanted() const {
    Severity wanted = Severity::None;
    std::shared_ptr<const Outputs> current = Current();
    for (const auto& output : *current) wanted = wanted | output->typeFilter;
    return wanted;
}

std::shared_ptr<const Logger::Outputs> Logger::Current() const {
    std::lock_guard guard(lock);
    return outputs;
}

void Logger::Publish(Outputs changed) {
    auto published = std::make_shared<const Outputs>(std::move(changed));
    {
        std::lock_guard guard(lock);
        outputs.swap(published);
    }
    Log::OnOutputsChanged(*this);
}

} // namespace Nembrio::FilteredLogger
