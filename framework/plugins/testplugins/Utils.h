#pragma once

#include "engine/base/Delegate.h"

#include <functional>
#include <vector>

namespace Nembrio::TestPlugins {

// The waits of the test plug-ins. They pass in real time, so they also end in a paused game.
class Utils {
public:
    // Runs the action once, after a random number of seconds within the limits.
    static void InvokeAfterRealtimeRandom(std::function<void()> action, float delayLowerLimit = 0.2f,
                                          float delayUpperLimit = 0.5f);
    static void CancelAllPendingActions();

private:
    struct Pending {
        std::uint64_t number = 0;
        engine::Delegate<void()> call;
    };

    static std::vector<Pending> actions; // empty whenever the plug-ins have stopped
};

} // namespace Nembrio::TestPlugins
