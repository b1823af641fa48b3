#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Nembrio {

// Where the time comes from, and how long it is asked for.
class ServerDateTimeConfigNode : public Config::ConfigNode {
    DESCRIBED(ServerDateTimeConfigNode)

public:
    static constexpr std::string_view ConfigKey = "core_time";
    std::string Key() const override { return std::string(ConfigKey); }

    std::string requestURL; // answers a GET with nothing but date and time
    std::string spanSource = "Nembrio.ServerTime.OrvaneTimeSpanSource";
    std::string requestProcessor = "Nembrio.ServerTime.OrvaneWebRequestTimeRequest";
    float startupRetryInterval = 5;    // seconds
    int startupRetryAttempts = -1;     // below 0: for ever
    float manualRetryInterval = 0.25f; // seconds
    int manualRequestRetryAttempts = 2;
    int timeout = 5; // seconds
    bool updateOnBackFromBackground = false;
};

} // namespace Nembrio
