/*
 * Passes each report to the plug-in manager's function of the same name, with the same arguments.
 * Nothing is checked, kept or put off here.
 */
#include "pluginmanager/bridges/Tracking.h"

#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

void Tracking::LogEvent(Text eventName) {
    PluginManager::LogEvent(eventName);
}

void Tracking::LogEvent(Text eventName, const Nembrio::Plugins::TextMap& parameters) {
    PluginManager::LogEvent(eventName, parameters);
}

void Tracking::LogFiksuEvent(Text eventName) {
    PluginManager::LogFiksuEvent(eventName);
}

void Tracking::LogGAEvent(const Nembrio::Plugins::Texts& parameters) {
    PluginManager::LogGAEvent(parameters);
}

// Kept apart from the overload without a value, so that a report with no value isn't turned into
// one with the value 0.
void Tracking::LogGAEvent(const Nembrio::Plugins::Texts& parameters, float value) {
    PluginManager::LogGAEvent(parameters, value);
}

// The amount goes on as the whole number given, with no change of unit.
void Tracking::LogGABusinessEvent(Text currency, int amount, Text itemType, Text itemId, Text cartType,
                                  Text receipt) {
    PluginManager::LogGABusinessEvent(currency, amount, itemType, itemId, cartType, receipt);
}

void Tracking::LogGAProgressionEvent(Progress status, Text first, Text second, Text third) {
    PluginManager::LogGAProgressionEvent(status, first, second, third);
}

// As with the value above, a missing score stays different from a score of 0.
void Tracking::LogGAProgressionEvent(Progress status, Text first, Text second, Text third, int score) {
    PluginManager::LogGAProgressionEvent(status, first, second, third, score);
}

// The spelling is that of the interface; changed here alone, the method would no longer override
// anything.
void Tracking::LogGAResourcessEvent(Nembrio::Plugins::GameAnalyticsResourceFlowType flowType, Text currency,
                                    int amount, Text itemType, Text itemId) {
    PluginManager::LogGAResourcessEvent(flowType, currency, amount, itemType, itemId);
}

} // namespace PM::CoreModule
