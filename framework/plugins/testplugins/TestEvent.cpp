/*
 * Runs the action that belongs to a result, or logs a warning if none was set.
 */
#include "framework/plugins/testplugins/TestEvent.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::TestPlugins {

namespace {

// The action is taken by value: it may replace the event it came from, which would destroy a
// function still running if this were a reference.
void PerformOrWarn(std::function<void()> action, const char* warning) {
    if (!action) return Log::Warning(warning);
    action();
}

} // namespace

void TestEvent::PerformAction(ActionResult result) const {
    Log::InfoFormat("PerformAction {0}", result);
    if (result == ActionResult::Success) return PerformOrWarn(SuccessAction, "Undefined succes action");
    if (result == ActionResult::Fail) return PerformOrWarn(FailAction, "Undefined fail action");
}

void TestEvent::PerformAction(ActionResultExtended result) const {
    // Success and Fail have the same numbers in both enums, so 1 stays Fail after the cast. Cancel
    // has no counterpart and is handled below.
    if (result != ActionResultExtended::Cancel) return PerformAction(ActionResult(result));
    Log::InfoFormat("PerformAction {0}", result);
    PerformOrWarn(CancelAction, "Undefined cancel action");
}

} // namespace Nembrio::TestPlugins
