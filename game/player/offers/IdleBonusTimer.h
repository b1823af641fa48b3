#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"

namespace Lotmark {

// Lets the player collect what his cars earn, once in each interval of server time. The first interval begins
// when somebody first asks; before the server has told the time, nothing begins and nothing is due.
class IdleBonusTimer {
public:
    static bool IsIdleAvailable(); // his cars earn something
    static bool CanIdleBeCollected();
    static bool CollectIdleBonus();
    inline static engine::Event<> IdleBonusCollected;

    static engine::TimeSpan GetTimeSinceCollecting();
    static engine::TimeSpan GetTimeLeftToCollect(); // below zero once it is due

    static std::string GetIdleLastCollectedString();                // 2021-06-01T12:00:00, or empty
    static engine::DateTime GetIdleLastCollected();                 // the earliest date when there is none
    static void SetIdleLastCollected(const std::string& time = ""); // empty: now
};

} // namespace Lotmark
