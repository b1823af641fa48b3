/*
 * Tracks the busy window and the deadline of one exchange with the platform, each of which can be
 * ended without the other.
 */
#include "framework/store/checkout/Errand.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IActivityService.h"
#include "framework/store/purchases/IInAppPurchasesService.h"

namespace OlvexStore {

using namespace engine;
using Nembrio::Log;

DESCRIBE(Errand) {}

void Errand::ShowActivity(Delegate<void()> next) {
    Log::Info("Show Activity");
    if (!Core::Activity()) return next();
    // Set before Enter, which may answer at once. If HideActivity clears it before the answer
    // comes, next is not called.
    isInActivity = true;
    Core::Activity()->Enter(true, {this, [this, next](bool) {
                                       if (isInActivity) next();
                                   }});
}

void Errand::HideActivity() {
    if (!std::exchange(isInActivity, false)) return;
    Log::Info("Hide Activity");
    if (Core::Activity()) Core::Activity()->Exit();
}

void Errand::AwaitPlatform() {
    deadline = Clock::UnscaledTime() + Nembrio::InAppPurchases::PlatformPatience;
}

bool Errand::IsOverdue() const {
    // False without a deadline; the exact moment of the deadline already counts as overdue.
    return deadline && Clock::UnscaledTime() >= *deadline;
}

} // namespace OlvexStore
