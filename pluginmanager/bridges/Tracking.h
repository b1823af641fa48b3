/*
 * Declares the reporting part. It has no state and follows no events, so it derives from the
 * interface directly and not from Relaying.
 */
#pragma once

#include "framework/core/services/IPluginsService.h"

namespace PM::CoreModule {

// Hands each report to the plug-in manager.
class Tracking : public Nembrio::Plugins::ITracking {
public:
    using Text = const std::string&;

    // Text is a reference, so these parameters are the caller's own strings and last only as long
    // as those do.
    void LogEvent(Text eventName) override;
    void LogEvent(Text eventName, const Nembrio::Plugins::TextMap& parameters) override;
    void LogFiksuEvent(Text eventName) override;
    void LogGAEvent(const Nembrio::Plugins::Texts& parameters) override;
    void LogGAEvent(const Nembrio::Plugins::Texts& parameters, float value) override;
    void LogGABusinessEvent(Text currency, int amount, Text itemType, Text itemId, Text cartType,
                            Text receipt) override;
    // Two overloads and no default score, so that the manager can tell a report without a score
    // from one with 0.
    void LogGAProgressionEvent(Progress status, Text first, Text second, Text third) override;
    void LogGAProgressionEvent(Progress status, Text first, Text second, Text third, int score) override;
    void LogGAResourcessEvent(Nembrio::Plugins::GameAnalyticsResourceFlowType flowType, Text currency,
                              int amount, Text itemType, Text itemId) override;
};

} // namespace PM::CoreModule
