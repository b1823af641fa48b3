/*
 * Declares a tracking plug-in that can stand wherever Plugins::ITracking is expected and needs
 * nothing but the log. It has no fields, so its methods can be called in any order and one object
 * behaves like another. The overloads differ in how much they print.
 */
#pragma once

#include "framework/core/services/IPluginsService.h"

namespace Nembrio::TestPlugins {

// Writes each report into the log.
class Tracking : public Plugins::ITracking {
public:
    using Text = const std::string&;

    void LogEvent(Text eventName) override;
    // Prints the name alone; the parameters do not reach the log, unlike those of LogExponeaEvent.
    void LogEvent(Text eventName, const Plugins::TextMap& parameters) override;
    void LogFiksuEvent(Text eventName) override;
    void LogGAEvent(const Plugins::Texts& parameters) override;
    void LogGAEvent(const Plugins::Texts& parameters, float value) override;
    // The receipt is accepted to satisfy the interface and is then ignored.
    void LogGABusinessEvent(Text currency, int amount, Text itemType, Text itemId, Text cartType,
                            Text receipt) override;
    void LogGAProgressionEvent(Progress status, Text first, Text second, Text third) override;
    void LogGAProgressionEvent(Progress status, Text first, Text second, Text third, int score) override;
    void LogGAResourcessEvent(Plugins::GameAnalyticsResourceFlowType flowType, Text currency, int amount,
                              Text itemType, Text itemId) override;

    void IdentifyExponeaUser(Text userIdentity) override;
    void UpdateExponeaParameter(Text key, const engine::Value& value) override;
    void UpdateExponeaParameters(const Plugins::ValueMap& parameters) override;
    void LogExponeaEvent(Text eventName) override;
    void LogExponeaEvent(Text eventName, const Plugins::ValueMap& parameters) override;
    // Answers "0.99" for any id.
    std::string GetExponeaInappBaseCost(Text inappId) override;
    int GetExponeaSessionNumber() override;
};

} // namespace Nembrio::TestPlugins
