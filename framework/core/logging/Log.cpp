#include "framework/core/logging/Log.h"

#include "engine/base/Check.h"
#include "framework/core/logging/Logger.h"
#include "framework/core/logging/OrvaneOutput.h"

namespace Nembrio {

using namespace engine;

namespace {

using FilteredLogger::Logger;

constinit std::atomic<Logger*> logger = nullptr; // made once, never destroyed

Logger& TheLogger() {
    Logger* made = logger.load(std::memory_order_acquire);
    Check(made, "the log has no logger yet; Log::Create makes it");
    return *made;
}

} // namespace

void Log::Create() {
    static bool isCreating = false;
    if (std::exchange(isCreating, true)) return;
    auto* made = new Logger;
    made->LoadConfigs();
    logger.store(made, std::memory_order_release);
    OnOutputsChanged(*made);
}

bool Log::IsCreated() {
    return logger.load(std::memory_order_acquire) != nullptr;
}

void Log::OnOutputsChanged(const Logger& changed) {
    if (IsCreated()) wanted = changed.Wanted();
}

bool Log::AutogenerateCategories() {
    return TheLogger().autogenerateCategories;
}

void Log::SetAutogenerateCategories(bool on) {
    TheLogger().autogenerateCategories = on;
}

void Log::AddConfig(Ref<FilteredLogger::ILoggerOutputConfig> config) {
    TheLogger().AddConfig(config);
}

void Log::RemoveConfig(Ref<FilteredLogger::ILoggerOutputConfig> config) {
    TheLogger().RemoveConfig(config);
}

bool Log::CanDisplayLog(Severity severity, std::uint32_t priority, std::source_location place) {
    return CanDisplayLog(nullptr, severity, priority, place);
}

bool Log::CanDisplayLog(const Ref<FilteredLogger::ILoggerOutputConfig>& config, Severity severity,
                        std::uint32_t priority, std::source_location place) {
    return !IsCreated() || TheLogger().CanDisplay(config, severity, priority, place);
}

void Log::Write(Severity severity, std::uint32_t priority, Context context, const std::source_location& place,
                const TextMaker& text) {
    if (Logger* made = logger.load(std::memory_order_acquire)) {
        made->Write(severity, priority, context, place, text);
    } else {
        FilteredLogger::Output::OrvaneOutput().Log({text(), priority, severity, context, place});
    }
}

} // namespace Nembrio
