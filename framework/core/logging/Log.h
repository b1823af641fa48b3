#pragma once

#include "framework/core/logging/LogText.h"
#include "framework/core/logging/LoggerOutputConfig.h"

#include <atomic>

namespace Nembrio {

namespace FilteredLogger {
class Logger;
}

// The log of everything above the engine. Filters decide which output gets a message; a message that nobody
// wants costs next to nothing, its text is never made. Works from any thread.
//
//     Log::Warning("no profile yet");
//     Log::ErrorFormat("{0} has no key {1}", name, key);
//     Log::Info(2, [&] { return Everything(); }, this);   // priority, text made on demand, context
class Log {
public:
    using Context = engine::Handle<engine::Described>; // the object a message is about

    // Makes the logger with all configurations that loaders bring. `main` calls it once, when classes and
    // folders are known. Until it is done, messages go straight to the engine's log.
    static void Create();
    static bool IsCreated();

    // Whether messages get categories from the namespace, class and method that log them.
    static bool AutogenerateCategories();
    static void SetAutogenerateCategories(bool on);

    static void AddConfig(engine::Ref<FilteredLogger::ILoggerOutputConfig> config);
    static void RemoveConfig(engine::Ref<FilteredLogger::ILoggerOutputConfig> config);

    // Whether a message from this place would be written: by the main output, or by that of the
    // configuration.
    static bool CanDisplayLog(Severity severity, std::uint32_t priority = 0,
                              std::source_location place = std::source_location::current());
    static bool CanDisplayLog(const engine::Ref<FilteredLogger::ILoggerOutputConfig>& config,
                              Severity severity, std::uint32_t priority = 0,
                              std::source_location place = std::source_location::current());

    static void Info(const LogText& text, Context context = {}) { Write(Severity::Info, 0, context, text); }
    static void Info(std::uint32_t priority, const LogText& text, Context context = {}) {
        Write(Severity::Info, priority, context, text);
    }
    static void Warning(const LogText& text, Context context = {}) {
        Write(Severity::Warning, 0, context, text);
    }
    static void Warning(std::uint32_t priority, const LogText& text, Context context = {}) {
        Write(Severity::Warning, priority, context, text);
    }
    static void Error(const LogText& text, Context context = {}) { Write(Severity::Error, 0, context, text); }
    static void Error(std::uint32_t priority, const LogText& text, Context context = {}) {
        Write(Severity::Error, priority, context, text);
    }

    // The pattern's places {0}, {1} ... take the arguments. Before it may stand a priority, a context or
    // both.
    template <class... A>
    static void InfoFormat(const LogFormat& format, const A&... arguments) {
        Write(Severity::Info, 0, {}, format, arguments...);
    }
    template <class... A>
    static void InfoFormat(std::uint32_t priority, const LogFormat& format, const A&... arguments) {
        Write(Severity::Info, priority, {}, format, arguments...);
    }
    template <class... A>
    static void InfoFormat(Context context, const LogFormat& format, const A&... arguments) {
        Write(Severity::Info, 0, context, format, arguments...);
    }
    template <class... A>
    static void InfoFormat(std::uint32_t priority, Context context, const LogFormat& format,
                           const A&... arguments) {
        Write(Severity::Info, priority, context, format, arguments...);
    }
    template <class... A>
    static void WarningFormat(const LogFormat& format, const A&... arguments) {
        Write(Severity::Warning, 0, {}, format, arguments...);
    }
    template <class... A>
    static void WarningFormat(std::uint32_t priority, const LogFormat& format, const A&... arguments) {
        Write(Severity::Warning, priority, {}, format, arguments...);
    }
    template <class... A>
    static void WarningFormat(Context context, const LogFormat& format, const A&... arguments) {
        Write(Severity::Warning, 0, context, format, arguments...);
    }
    template <class... A>
    static void WarningFormat(std::uint32_t priority, Context context, const LogFormat& format,
                              const A&... arguments) {
        Write(Severity::Warning, priority, context, format, arguments...);
    }
    template <class... A>
    static void ErrorFormat(const LogFormat& format, const A&... arguments) {
        Write(Severity::Error, 0, {}, format, arguments...);
    }
    template <class... A>
    static void ErrorFormat(std::uint32_t priority, const LogFormat& format, const A&... arguments) {
        Write(Severity::Error, priority, {}, format, arguments...);
    }
    template <class... A>
    static void ErrorFormat(Context context, const LogFormat& format, const A&... arguments) {
        Write(Severity::Error, 0, context, format, arguments...);
    }
    template <class... A>
    static void ErrorFormat(std::uint32_t priority, Context context, const LogFormat& format,
                            const A&... arguments) {
        Write(Severity::Error, priority, context, format, arguments...);
    }

private:
    friend class FilteredLogger::Logger;

    static void OnOutputsChanged(const FilteredLogger::Logger& changed);

    static void Write(Severity severity, std::uint32_t priority, Context context, const LogText& text) {
        if (IsWanted(severity)) Write(severity, priority, context, text.place, TextMaker(text));
    }
    template <class... A>
    static void Write(Severity severity, std::uint32_t priority, Context context, const LogFormat& format,
                      const A&... arguments) {
        if (!IsWanted(severity)) return;
        auto make = [&] { return engine::Format(format.pattern, InWords(arguments)...); };
        Write(severity, priority, context, format.place, TextMaker(make));
    }
    static void Write(Severity severity, std::uint32_t priority, Context context,
                      const std::source_location& place, const TextMaker& text);

    static bool IsWanted(Severity severity) {
        return Includes(wanted.load(std::memory_order_relaxed), severity);
    }
    // What at least one output takes.
    inline static std::atomic<Severity> wanted = AnySeverity;
};

} // namespace Nembrio
