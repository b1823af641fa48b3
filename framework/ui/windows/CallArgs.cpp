/*
 * Ends a show or hide request and runs the callbacks that fit its outcome, after dropping those
 * for the other one.
 */
#include "framework/ui/windows/CallArgs.h"

namespace Nembrio::UI {

void ShowHideCallArgs::WhenEnded(Callback callback) {
    if (HasEnded()) {
        if (callback) callback();
        return;
    }
    WhenSucceeded(callback);
    WhenFailed(callback);
}

void ShowHideCallArgs::Terminate() {
    if (HasEnded()) return;
    // Set before interrupt runs, so a Terminate called from there returns at once.
    outcome = Outcome::Failed;
    successCallbacks.Clear();
    if (Callback stop = std::exchange(interrupt, nullptr)) stop();
    RunCallbacks();
}

void ShowHideCallArgs::Succeed() {
    outcome = Outcome::Succeeded;
    failCallbacks.Clear();
    interrupt = nullptr;
}

void ShowHideCallArgs::RunCallbacks() {
    (IsTerminated() ? failCallbacks : successCallbacks).Run();
}

} // namespace Nembrio::UI
