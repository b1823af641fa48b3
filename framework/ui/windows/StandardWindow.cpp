/*
 * Runs screens as a chain along the hierarchy's history. A show goes to the hierarchy with two
 * callbacks: ContinueShow executes it, GiveUpShow ends it. ReactOnShowCall hides this window for a
 * newer one and reports when that may go on; ReactOnHideCall brings it back or enables it again.
 * Without a parent hierarchy a show executes at once and no history is kept.
 */
#include "framework/ui/windows/StandardWindow.h"

#include "engine/base/Format.h"
#include "engine/base/Guarded.h"
#include "framework/ui/windows/Hierarchy.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(StandardWindow) {
    c.Base<FocusableWindow, IHistoryTrigger>();
    c.FIELD(supportsSimultaneousTransition);
}

void StandardWindow::RunExecuteShow(const Ref<ShowCallArgs>& args) {
    Handle<Hierarchy> parent = ParentHierarchy();
    if (!parent) return ExecuteShow(args);
    // Position 0 is the top. A history show that finds its window at 1, beneath a newer one, or at
    // -1, no longer listed, ends here.
    bool wasOvertaken = args->callType == CallType::History && parent->GetHistoryPosition(this) != 0;
    if (wasOvertaken) return args->Terminate(); // it comes back after the newer window

    Callback goOn(this, [this, args] { ContinueShow(args); });
    Callback giveUp(this, [this, args] { GiveUpShow(args); });
    parent->RegisterHistoryTriggerShow(this, args, goOn, giveUp);
}

void StandardWindow::ContinueShow(const Ref<ShowCallArgs>& args) {
    if (!IsInHistory()) args->Terminate();
    ExecuteShow(args);
}

void StandardWindow::GiveUpShow(const Ref<ShowCallArgs>& args) {
    // A show that is already running is past the point of giving up.
    if (args->HasEnded() || args == RunningShow()) return;
    // The place in the history stays if another show has the window up or on its way.
    if (ParentHierarchy() && !IsShownOrOnItsWay()) ParentHierarchy()->RemoveWindowFromHistory(this);
    args->Terminate();
}

void StandardWindow::ShowSuccessful(const Ref<ShowCallArgs>& args) {
    if (Handle<Hierarchy> parent = ParentHierarchy()) {
        parent->ShowTransitionFinished(this, *args);
        if (args->ClearHistoryWhenShown && ParentHierarchy()) parent->RebuildWindowHistory(this);
    }
    FocusableWindow::ShowSuccessful(args);
}

void StandardWindow::ExecuteHide(const Ref<HideCallArgs>& args) {
    args->unfocusAtStart = false;
    // Must be read before the base call, which starts the hide and so changes what
    // IsShownOrOnItsWay answers.
    wasStray = IsShownOrOnItsWay() && !IsInHistory();
    FocusableWindow::ExecuteHide(args);
    // With a transition the history is left as soon as the hide has begun, so the window below can
    // react during it; with SkipTransition that waits for HideSuccessful.
    if (!args->SkipTransition && !args->IsTerminated()) LeaveHistory(args);
}

void StandardWindow::HideSuccessful(const Ref<HideCallArgs>& args) {
    FocusableWindow::HideSuccessful(args);
    if (args->SkipTransition) LeaveHistory(args);
}

void StandardWindow::LeaveHistory(const Ref<HideCallArgs>& args) {
    if (!ParentHierarchy() || IsDestroyed() || IsShownOrOnItsWay()) return;
    if (!IsInHistory() && !wasStray) return; // a drop, or a hide that was cut short, has taken it out
    Guarded("the window history", [&] { ParentHierarchy()->HistoryTriggerHide(this, args); });
}

bool StandardWindow::IsInHistory() {
    return ParentHierarchy() && ParentHierarchy()->GetHistoryPosition(this) >= 0;
}

void StandardWindow::ReactOnShowCall(Handle<IHistoryTrigger> newTopWindow,
                                     Callback continueTransitionCallback, Callback failAction) {
    bool together = SupportsSimultaneousTransition() && newTopWindow->SupportsSimultaneousTransition();
    LogElementEvent(Format(together ? "will hide simultaneously with the show of window {0}."
                                    : "will hide triggering show of window  {0}.",
                           newTopWindow->Key()));
    Ref<HideCallArgs> running = RunningHide();
    // Nothing is left to wait for, and callbacks added to an ended hide could come too late.
    if (IsHidden() || (running && running->HasEnded())) return continueTransitionCallback();

    // A hide under way is joined rather than started twice.
    Ref<HideCallArgs> args = running ? running : Make<HideCallArgs>();
    if (!together) {
        // Added before Hide is called, so that a hide that ends within the call still reports.
        args->WhenSucceeded(continueTransitionCallback);
        args->WhenFailed(failAction);
    }
    if (!running) {
        args->callType = CallType::History;
        args->SkipQueue = true;
        args->CallSourceWindow = newTopWindow;
        Hide(args);
    }
    // If both windows support it, the new show goes on right after this hide was started; if only
    // one does, it waits for the hide to succeed.
    if (together && continueTransitionCallback) continueTransitionCallback();
}

void StandardWindow::ReactOnHideCall(Handle<IHistoryTrigger> prevTopWindow) {
    bool together = SupportsSimultaneousTransition() && prevTopWindow->SupportsSimultaneousTransition();
    LogElementEvent(Format(together ? "will show simultaneously during {0} window hide."
                                    : "will show after {0} window hide.",
                           prevTopWindow->Key()));
    // A window that stayed visible beneath the other needs no show, only its input back, at the
    // latest when the covering window is hidden.
    if (IsVisible()) {
        if (together || prevTopWindow->IsHidden()) return EnableIfVisible();
        coveringWindowHidden = prevTopWindow->Hidden.Add({this, &StandardWindow::EnableIfVisible});
        return;
    }
    Ref<ShowCallArgs> args = Make<ShowCallArgs>();
    args->callType = CallType::History;
    args->SkipQueue = together;
    args->CallSourceWindow = prevTopWindow;
    // Announced before Show, so that the transition already counts this show even if it ends at
    // once.
    ParentHierarchy()->ShowTransitionStarted(prevTopWindow, this, args);
    Show(args);
}

void StandardWindow::EnableIfVisible() {
    // Ended first, so that one covering window enables this one only once.
    coveringWindowHidden.End();
    if (IsVisible()) Enable(EnableCallArgs{.CallType = EnableCallType::History});
}

} // namespace Nembrio::UI
