/*
 * Turns each tracking call into one log entry and does nothing more: no value is kept between
 * calls, and no call depends on an earlier one. Plain events go to Log::InfoFormat with numbered
 * placeholders. The two calls that print a whole value map hand Log::Info a callable instead and
 * share ParameterLines for the listing. The two getters log the question and answer with a
 * constant.
 */
#include "framework/plugins/testplugins/Tracking.h"

#include "engine/base/Text.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::TestPlugins {

namespace {

std::string ParameterLines(const Plugins::ValueMap& parameters) {
    std::string lines;
    // Gives one line per entry in the map's own order, each closed by a line break, so a key
    // "level" whose value reads "3" becomes "level:3". An empty map gives an empty string, which
    // leaves just the heading in the log.
    for (const auto& [key, value] : parameters) lines += key + ":" + value.ToText() + "\n";
    return lines;
}

} // namespace

void Tracking::LogEvent(Text eventName) {
    Log::InfoFormat("Log Event {0}", eventName);
}

// The map has no name here because its contents are not printed; the entry says "With Params" even
// when the map is empty.
void Tracking::LogEvent(Text eventName, const Plugins::TextMap&) {
    Log::InfoFormat("Log Event '{0}' With Params", eventName);
}

void Tracking::LogFiksuEvent(Text eventName) {
    Log::InfoFormat("Log Fiksu Event '{0}'", eventName);
}

void Tracking::LogGAEvent(const Plugins::Texts& parameters) {
    // The parts are joined into one id, so "shop" and "open" are logged as 'shop:open'.
    Log::InfoFormat("Log Game Analytics Event '{0}'", engine::Join(parameters, ":"));
}

void Tracking::LogGAEvent(const Plugins::Texts& parameters, float value) {
    Log::InfoFormat("Log Game Analytics Event '{0}' With value '{1}'", engine::Join(parameters, ":"), value);
}

// A receipt proves a purchase to whoever holds it, so it stays out of the log.
void Tracking::LogGABusinessEvent(Text currency, int amount, Text itemType, Text itemId, Text cartType,
                                  Text) {
    Log::InfoFormat("Log Game Analytics Business Event, currency: {0}, ammount: {1}, itemType: {2}, "
                    "itemId: {3}, cartType: {4}",
                    currency, amount, itemType, itemId, cartType);
}

void Tracking::LogGAProgressionEvent(Progress status, Text first, Text second, Text third) {
    Log::InfoFormat(
        "Log Game Analytics Progression Event, status: {0}, progression1: {1}, progression2: {2}, "
        "progression3: {3}",
        status, first, second, third);
}

void Tracking::LogGAProgressionEvent(Progress status, Text first, Text second, Text third, int score) {
    Log::InfoFormat(
        "Log Game Analytics Progression Event, status: {0}, progression1: {1}, progression2: {2}, "
        "progression3: {3}, score: {4}",
        status, first, second, third, score);
}

void Tracking::LogGAResourcessEvent(Plugins::GameAnalyticsResourceFlowType flowType, Text currency,
                                    int amount, Text itemType, Text itemId) {
    Log::InfoFormat("Log Game Analytics Resources Event, flowType: {0}, currency: {1}, ammount: {2}, "
                    "itemType: {3}, itemId: {4}",
                    flowType, currency, amount, itemType, itemId);
}

void Tracking::IdentifyExponeaUser(Text userIdentity) {
    Log::InfoFormat("Plugins Tracking Identify Exponea User with identity '{0}'", userIdentity);
}

void Tracking::UpdateExponeaParameter(Text key, const engine::Value& value) {
    Log::InfoFormat("Plugins Tracking Update Exponea parameter '{0}' with value '{1}'", key, value.ToText());
}

void Tracking::UpdateExponeaParameters(const Plugins::ValueMap& parameters) {
    // The lambda holds the map by reference, so it may run only while this call lasts.
    Log::Info([&] { return "Plugins Tracking Update Exponea Parameters:\n" + ParameterLines(parameters); });
}

void Tracking::LogExponeaEvent(Text eventName) {
    Log::InfoFormat("Plugins Tracking Log Exponea Event '{0}' without parameters.", eventName);
}

void Tracking::LogExponeaEvent(Text eventName, const Plugins::ValueMap& parameters) {
    // Both the event name and the map are captured by reference, with the same limit as in
    // UpdateExponeaParameters.
    Log::Info([&] {
        return "Plugins Tracking Log Exponea Event '" + eventName + "' with parameters:\n" +
               ParameterLines(parameters);
    });
}

std::string Tracking::GetExponeaInappBaseCost(Text inappId) {
    Log::InfoFormat("Plugins Tracking Get Exponea Inapp '{0}' base cost", inappId);
    // The same text comes back whatever inappId is.
    return "0.99";
}

int Tracking::GetExponeaSessionNumber() {
    Log::Info("Plugins Tracking Get Exponea Session Number");
    // A constant too: no sessions are counted here.
    return 0;
}

} // namespace Nembrio::TestPlugins
