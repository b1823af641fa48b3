/*
 * Ends a sub-state, either by Leave, which has the service take it off the stack, or by Abort,
 * which only announces the end and runs the Aborted hook.
 */
#include "framework/ui/states/SubState.h"

#include "engine/base/Guarded.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/states/StateService.h"

namespace Nembrio::States {

using namespace engine;

DESCRIBE(SubState) {
    c.Base<State>();
}

void SubState::Leave() {
    // Keeps the object alive while handlers run.
    Ref<SubState> self(this);
    WillLeave.Raise(self);
    leaveCallbacks.Run(self);
    if (!stateService) return Log::Error("This substate was not initialised yet, but Leave was called!");
    stateService->FinalizeSubstate(self);
}

void SubState::Abort() {
    WillAbort.Raise(Ref<SubState>(this));
    Guarded("Aborted of a state", [this] { Aborted(); });
}

} // namespace Nembrio::States
