#pragma once

#include "engine/base/Answer.h"

#include <variant>

namespace engine {

// A value of an analytics event: none, bool, whole number, fraction or text.
using AnalyticsValue =
    std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string>;

// Takes the events by which the makers learn how the game is played. The stand-in writes them to
// analytics.jsonl in the data folder, one a line, and only with the player's consent.
class AnalyticsSink {
public:
    using Values = std::vector<std::pair<std::string, AnalyticsValue>>;

    virtual ~AnalyticsSink() = default;
    static AnalyticsSink& StandIn();

    void LogEvent(std::string_view name) { LogEvent(name, {}); }
    virtual void LogEvent(std::string_view name, const Values& values) = 0;
    virtual void SetConsent(bool hasConsent) = 0;
    virtual void SetUserId(std::string id) = 0;
    virtual void SetUserProperty(std::string name, std::string value) = 0;
    virtual Answer<std::string> FetchInstanceId() = 0;
};

} // namespace engine
