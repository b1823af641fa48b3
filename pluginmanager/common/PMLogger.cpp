/*
 * Turns settings into a log level, flips the switch and writes finished lines to the engine's log.
 * Info and Warning test switch and level before they call Write, which tests nothing itself.
 * StackTrace looks at the switch alone, so it prints even at level None.
 */
#include "pluginmanager/common/PMLogger.h"

#include "engine/base/CallStack.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/reflect/Describe.h"
#include "pluginmanager/common/Surroundings.h"

namespace PM {

using namespace engine;

DESCRIBE(ShowLogs) {
    c.VALUE(None).VALUE(Warnings).VALUE(Important).VALUE(Standard).VALUE(All);
}

ShowLogs PMLogger::LevelOf(std::string_view word) {
    if (word == "LOW") return ShowLogs::All;
    if (word == "HIGH" || word == "HIGHER" || word == "HIGHEST") return ShowLogs::Important;
    return ShowLogs::Standard;
}

void PMLogger::SetLogsToShow(std::string_view name, std::string_view olderWord) {
    constexpr std::array names{"NONE", "WARNINGS", "IMPORTANT", "STANDARD", "ALL"};
    for (std::size_t i = 0; i < names.size(); ++i) {
        // The names stand in the order of the enum, so "3" and "standard" both give Standard.
        if (EqualsIgnoringCase(name, names[i]) || name == ToText(int(i))) return SetLogsToShow(ShowLogs(i));
    }
    // LevelOf answers Standard for unknown words, so any older word that isn't empty sets a level.
    if (!olderWord.empty()) SetLogsToShow(LevelOf(olderWord));
}

void PMLogger::Switch(bool on) {
    on = on && Surroundings::isForTesters;
    if (isOn == on) return;
    isOn = on;
    // Raised after isOn has changed, so a listener that asks Debug gets the new state.
    Switched.Raise(on);
}

void PMLogger::Write(LogKind kind, const Described* speaker, std::string text) {
    std::string line = kind == LogKind::Warning ? "WARN : " : "INFO : ";
    if (speaker) line += speaker->GetClass().Name() + " : ";
    line += text;
    kind == LogKind::Warning ? LogWarning(std::move(line)) : LogInfo(std::move(line));
}

void PMLogger::StackTrace(std::string_view message) {
    if (!isOn) return;
    LogInfo("-----------START STACK TRACE :: " + std::string(message) + "--------------");
    LogInfo("stack trace to string = " + CallStack::Here().Text());
    LogInfo("-----------END STACK TRACE-------------------------------");
}

} // namespace PM
