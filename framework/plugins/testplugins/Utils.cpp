/*
 * Runs actions after a random real-time delay and remembers the waiting ones, so that they can be
 * cancelled together. Each entry pairs a number with the very delegate given to the host, which is
 * what the host later needs to cancel it.
 */
#include "framework/plugins/testplugins/Utils.h"

#include "engine/base/Random.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"

namespace Nembrio::TestPlugins {

std::vector<Utils::Pending> Utils::actions;

void Utils::InvokeAfterRealtimeRandom(std::function<void()> action, float delayLowerLimit,
                                      float delayUpperLimit) {
    // Numbers need to differ only among waiting entries. With 1 and 3 waiting the next is 4; an
    // empty list starts again at 1.
    std::uint64_t number = actions.empty() ? 1 : actions.back().number + 1;
    // It leaves the list first: the action may throw, or stop the services.
    engine::Delegate<void()> call = [number, action = std::move(action)] {
        std::erase_if(actions, [number](const Pending& pending) { return pending.number == number; });
        if (action) action();
    };
    actions.push_back({number, call});
    float delay = engine::Random::Shared().Range(delayLowerLimit, delayUpperLimit);
    Core::TarselHost()->InvokeAfterRealtime(call, delay);
}

void Utils::CancelAllPendingActions() {
    if (!Core::TarselHost()) return;
    // The list is emptied before the loop, which then walks its own copy.
    for (const Pending& pending : std::exchange(actions, {})) {
        Log::InfoFormat("CANCELING pending action {0}", pending.number);
        Core::TarselHost()->CancelInvokeAfter(pending.call);
    }
}

} // namespace Nembrio::TestPlugins
