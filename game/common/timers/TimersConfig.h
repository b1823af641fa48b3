#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// What time costs: a price or a rewarded video, and the seconds that each gives.
struct TimerEntry {
    int timeForCurrency = 0;
    std::string currency;
    int amount = 0;
    int timeForVideo = 0;
    std::string videoVariant;
};

// The offers of one timer.
struct TimerSettings {
    std::string ID; // the described name of its class
    TimerEntry baseSettings;
    TimerEntry prolongSettings;
    int prologsLimit = 0; // videos a day that prolong it; 0: any number
};

// The offers of all timers.
class TimersConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(TimersConfig)

public:
    static constexpr const char* configKey = "TimersConfig";
    std::string Key() const override { return configKey; }

    std::vector<TimerSettings> timers;
};

} // namespace Lotmark
