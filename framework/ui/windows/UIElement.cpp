/*
 * Takes a UI element through its shows and hides, with handlers running along the way. The public
 * calls wrap their callbacks in a request, which waits in the hierarchy's queue or runs at once,
 * plays a transition of the effect group and then completes. The visibility value and the two
 * running requests are the shared state, and a request that starts replaces the opposite one still
 * running. Handlers may end a request or destroy the element in between, so the steps ask GoesOn
 * before they continue. TryInitialize must come first, because it creates the effect group and
 * lets requests through.
 */
#include "framework/ui/windows/UIElement.h"

#include "engine/base/Guarded.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/effects/EffectGroup.h"
#include "framework/ui/windows/Hierarchy.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(UIElement) {
    using Request = void (UIElement::*)();
    c.Base<UiComponent>();
    c.FIELD(visibleOnActivation).FIELD(showTransitionTime).FIELD(hideTransitionTime);
    c.FIELD(equalTransitionTime);
    c.Method("Show", Request(&UIElement::Show));
    c.Method("ShowWithoutTransition", Request(&UIElement::ShowWithoutTransition));
    c.Method("Hide", Request(&UIElement::Hide));
    c.Method("HideWithoutTransition", Request(&UIElement::HideWithoutTransition));
    c.Method("Enable", Request(&UIElement::Enable));
    c.Method("Disable", Request(&UIElement::Disable));
}

namespace {

// Floor for both directions: a time of 0 still gives 0.05 seconds, while 0.25 stays as it is.
constexpr float shortestTransition = 0.05f; // seconds

enum class Transition { Played, Skipped };

template <class Args>
Ref<Args> NewRequest(Transition transition, IUIElement::Callback success, IUIElement::Callback fail) {
    Ref<Args> args = Make<Args>();
    // Skipping the transition skips the queue as well, so such a call doesn't wait behind earlier
    // requests.
    args->SkipTransition = args->SkipQueue = transition == Transition::Skipped;
    args->WhenSucceeded(std::move(success));
    args->WhenFailed(std::move(fail));
    return args;
}

// A request that throws on its way has failed.
template <class F>
void Attempt(ShowHideCallArgs& args, F&& step) {
    if (!Guarded("a show or hide", step)) args.Terminate();
}

} // namespace

float UIElement::ShowTransitionTime() const {
    return std::max(showTransitionTime, shortestTransition);
}

float UIElement::HideTransitionTime() const {
    // With equalTransitionTime the show's field counts: times of 0.4 and 0.1 give a hide of 0.4,
    // and without it 0.1.
    return std::max(equalTransitionTime ? showTransitionTime : hideTransitionTime, shortestTransition);
}

Effects::EffectGroup& UIElement::EffectGroup() const {
    return *effectGroup;
}

void UIElement::Show() {
    Show(nullptr, nullptr);
}

void UIElement::Show(Callback successCallback, Callback failCallback) {
    LogElementEvent("Public show call requested");
    Show(NewRequest<ShowCallArgs>(Transition::Played, successCallback, failCallback));
}

void UIElement::ShowWithoutTransition() {
    ShowWithoutTransition(nullptr, nullptr);
}

void UIElement::ShowWithoutTransition(Callback successCallback, Callback failCallback) {
    LogElementEvent("Public show w/o transition call requested");
    Show(NewRequest<ShowCallArgs>(Transition::Skipped, successCallback, failCallback));
}

void UIElement::Hide() {
    Hide(nullptr, nullptr);
}

void UIElement::Hide(Callback successCallback, Callback failCallback) {
    LogElementEvent("Public hide call requested");
    Hide(NewRequest<HideCallArgs>(Transition::Played, successCallback, failCallback));
}

void UIElement::HideWithoutTransition() {
    HideWithoutTransition(nullptr, nullptr);
}

void UIElement::HideWithoutTransition(Callback successCallback, Callback failCallback) {
    LogElementEvent("Public hide w/o transition call requested");
    Hide(NewRequest<HideCallArgs>(Transition::Skipped, successCallback, failCallback));
}

// Without a hierarchy the request runs at once. With one, it runs at once if it skips the queue or
// overrides a running hide, and otherwise waits for its turn. A request that has already ended is
// dropped before it is tracked.
void UIElement::Show(const Ref<ShowCallArgs>& args) {
    LogElementEvent("Internal show call");
    if (args->HasEnded()) return LogElementEvent("Show call aborted, because of args termiate flag.");
    if (!hierarchy) return InvokeShow(args);

    hierarchy->TrackRequest(*this, args);
    // IsHiding becomes true only after OnWillHide, so a show requested inside that hook is queued
    // unless it skips the queue.
    bool overrides = IsHiding() && MayOverride(*args);
    if (!args->SkipQueue && !overrides) {
        LogElementEvent("Show call will be registered in the queue");
        Wait(args, &UIElement::waitingShows);
        return hierarchy->CreateShowRequest(*this, args);
    }
    LogElementEvent(
        Format("Show call will invoke immediately becasue SkipQueue: {0} | Hiding & Override: {1}",
               args->SkipQueue, overrides));
    // Read before InvokeShow, because the show itself moves visibility away from Hiding.
    args->CausedCallOverride = IsHiding();
    if (!args->SkipQueue) hierarchy->LockQueueDuring(*args);
    InvokeShow(args);
}

void UIElement::Hide(const Ref<HideCallArgs>& args) {
    LogElementEvent("Internal hide call");
    if (args->HasEnded()) return LogElementEvent("Hide call aborted, because of args terminate flag.");
    if (!hierarchy) return InvokeHide(args);

    hierarchy->TrackRequest(*this, args);
    bool overrides = IsShowing() && MayOverride(*args);
    if (!args->SkipQueue && !overrides) {
        LogElementEvent("Hide call will be registered in the queue");
        Wait(args, &UIElement::waitingHides);
        return hierarchy->CreateHideRequest(*this, args);
    }
    LogElementEvent(
        Format("Hide call will invoke immediately because SkipQueue: {0} | Showing & Override: {1}",
               args->SkipQueue, overrides));
    args->CausedCallOverride = IsShowing();
    if (!args->SkipQueue) hierarchy->LockQueueDuring(*args);
    InvokeHide(args);
}

bool UIElement::MayOverride(const ShowHideCallArgs& args) const {
    return args.OverrideCall && hierarchy->CountTasksForElement(*this) == 0;
}

// The pointer to member lets shows and hides share this code while each kind keeps its own count.
// The interrupt handler takes the request out of the count if it ends before its turn.
void UIElement::Wait(const Ref<ShowHideCallArgs>& args, int UIElement::*waiting) {
    ++(this->*waiting);
    args->isWaiting = true;
    args->interrupt = {this, [this, args, waiting] { StopWaiting(*args, waiting); }};
}

// Clearing isWaiting makes a second call do nothing: a count of 1 goes to 0 and stays there.
// Requests that never waited can pass through as well.
void UIElement::StopWaiting(ShowHideCallArgs& args, int UIElement::*waiting) {
    if (std::exchange(args.isWaiting, false)) --(this->*waiting);
}

// Turns the loss of the element, or its deinitialisation, into the end of the request. An answer
// holds only until the next step that runs handlers, so ask again after it.
bool UIElement::GoesOn(ShowHideCallArgs& args) const {
    if (IsDestroyed() || !takesRequests) args.Terminate();
    return !args.HasEnded();
}

void UIElement::InvokeShow(const Ref<ShowCallArgs>& args) {
    if (!GoesOn(*args)) return LogElementEvent("Show invoke aborted, because of args terminate flag.");
    if (IsShownOrOnItsWay()) {
        LogElementEvent(
            Format("Show invoke aborted, because IsShowing {0} | IsVisible {1}.", IsShowing(), IsVisible()));
        return args->Terminate();
    }
    LogElementEvent("Show execution will be invoked.");
    Attempt(*args, [&] { RunExecuteShow(args); });
}

void UIElement::InvokeHide(const Ref<HideCallArgs>& args) {
    if (!GoesOn(*args)) return LogElementEvent("Hide invoke aborted, because of args termiate flag.");
    // runningHide is tested as well, because during OnWillHide the hide has begun while IsHiding
    // is still false.
    if (runningHide || IsHidden()) {
        LogElementEvent(
            Format("Hide invoke aborted, because IsHiding {0} | IsHidden {1}.", IsHiding(), IsHidden()));
        return args->Terminate();
    }
    LogElementEvent("Hide execution will be invoked.");
    Attempt(*args, [&] { ExecuteHide(args); });
}

void UIElement::RunExecuteShow(const Ref<ShowCallArgs>& args) {
    ExecuteShow(args);
}

// Claims the element, ends the opposite request, runs the hooks, activates the object and then
// plays. It repeats the checks of InvokeShow, because an override of RunExecuteShow may call it
// later.
void UIElement::ExecuteShow(const Ref<ShowCallArgs>& args) {
    if (IsShownOrOnItsWay()) args->Terminate(); // another show has overtaken it
    if (!GoesOn(*args)) return LogElementEvent("Show execution aborted, because of args terminate flag.");
    StopWaiting(*args, &UIElement::waitingShows);
    // The interrupt handler changes from leaving the queue to stopping the transition, so
    // StopWaiting has to come first.
    args->interrupt = {this, [this, args] { ShowFailed(args); }};
    runningShow = args;
    visibility = Visibility::Between;
    // runningHide is emptied before the old hide is terminated. HideFailed then finds that this
    // hide is no longer the running one and leaves the visibility and the transition alone.
    if (Ref<HideCallArgs> replaced = std::exchange(runningHide, nullptr)) replaced->Terminate();
    // The result of Guarded is ignored here, so a hook that throws doesn't end the show, while one
    // that terminates the request does.
    if (GoesOn(*args)) Guarded("the start of a show", [&] { PrepareShow(args); });
    if (GoesOn(*args)) Guarded("OnWillShow", [this] { OnWillShow(); });
    if (!GoesOn(*args)) return;

    visibility = Visibility::Showing;
    Object().SetActive(true);
    if (!GoesOn(*args)) return;
    if (args->SkipTransition) {
        LogElementEvent("Show execution will start without transition.");
        effectGroup->PlayImmediateShowTransition();
        return CompleteShow(args);
    }
    LogElementEvent("Show execution will start with transition.");
    effectGroup->ShowTransitionTime = ShowTransitionTime();
    effectGroup->PlayShowTransition({this, [this, args] { CompleteShow(args); }},
                                    [args] { args->Terminate(); });
}

void UIElement::ExecuteHide(const Ref<HideCallArgs>& args) {
    if (runningHide || IsHidden()) args->Terminate(); // another hide has overtaken it
    if (!GoesOn(*args)) return;
    StopWaiting(*args, &UIElement::waitingHides);
    args->interrupt = {this, [this, args] { HideFailed(args); }};
    runningHide = args;
    visibility = Visibility::Between;
    if (Ref<ShowCallArgs> replaced = std::exchange(runningShow, nullptr)) replaced->Terminate();
    if (GoesOn(*args)) Guarded("OnWillHide", [this] { OnWillHide(); });
    if (!GoesOn(*args)) return;

    // Hiding is set before Disable, so an Enable call from a handler of OnElementDisabled is
    // refused and can't turn input on again.
    visibility = Visibility::Hiding;
    Disable();
    if (!GoesOn(*args)) return;
    if (args->SkipTransition) {
        LogElementEvent("Hide execution will start without transition.");
        effectGroup->PlayImmediateHideTransition();
        return CompleteHide(args);
    }
    LogElementEvent("Hide execution will start with transition.");
    effectGroup->HideTransitionTime = HideTransitionTime();
    effectGroup->PlayHideTransition({this, [this, args] { CompleteHide(args); }},
                                    [args] { args->Terminate(); });
}

void UIElement::CompleteShow(const Ref<ShowCallArgs>& args) {
    if (!GoesOn(*args)) return;
    args->Succeed();
    Guarded("the end of a show", [&] { ShowSuccessful(args); });
}

void UIElement::CompleteHide(const Ref<HideCallArgs>& args) {
    if (!GoesOn(*args)) return;
    args->Succeed();
    Guarded("the end of a hide", [&] { HideSuccessful(args); });
    if (!IsDestroyed()) AfterHide();
}

// OnShown may start a hide, so runningShow is compared again after it. If it calls
// HideWithoutTransition, that hide empties runningShow and leaves the element hidden. The
// callbacks of the show still run, but Enable is left out because IsVisible is false.
void UIElement::ShowSuccessful(const Ref<ShowCallArgs>& args) {
    LogElementEvent("Show succeeded");
    if (runningShow == args) {
        visibility = Visibility::Visible;
        Guarded("OnShown", [this] { OnShown(); });
    }
    if (runningShow == args) runningShow = nullptr;
    args->RunCallbacks();
    if (IsVisible() && !IsDestroyed()) Enable();
}

void UIElement::HideSuccessful(const Ref<HideCallArgs>& args) {
    if (runningHide == args) {
        visibility = Visibility::Hidden;
        if (!IsDestroyed()) Object().SetActive(false);
        Guarded("OnHidden", [this] { OnHidden(); });
    }
    if (runningHide == args) runningHide = nullptr;
    args->RunCallbacks();
}

// A request that was replaced leaves the transition running, so that the new one turns it round.
void UIElement::ShowFailed(const Ref<ShowCallArgs>& args) {
    LogElementEvent("Show failed");
    if (runningShow != args) return;
    runningShow = nullptr;
    // Between accepts both directions: a later show isn't taken for a repeat, and neither is a
    // later hide.
    visibility = Visibility::Between;
    effectGroup->StopTransition();
}

void UIElement::HideFailed(const Ref<HideCallArgs>& args) {
    if (runningHide != args) return;
    runningHide = nullptr;
    visibility = Visibility::Between;
    effectGroup->StopTransition();
}

void UIElement::Enable() {
    LogElementEvent(Format("Enable requested. Is enabled: {0}", takesInput));
    if (!takesInput) Enable(EnableCallArgs());
}

void UIElement::Disable() {
    if (takesInput) Disable(DisableCallArgs());
}

void UIElement::Enable(EnableCallArgs) {
    if (IsHiding()) return;
    takesInput = true;
    Guarded("OnElementEnabled", [this] { OnElementEnabled(); });
}

void UIElement::Disable(DisableCallArgs) {
    takesInput = false;
    Guarded("OnElementDisabled", [this] { OnElementDisabled(); });
}

void UIElement::TryInitialize() {
    if (takesRequests) return;
    // Set before Initialize, so that a Show called from there gets past GoesOn. It also makes a
    // nested TryInitialize return at once.
    takesRequests = true;
    InitializeInternal();
    Guarded("Initialize", [this] { Initialize(); });
    if (!takesRequests) return;
    isInitialized = true;
    Initialized.Raise();
    if (visibleOnActivation) ShowWithoutTransition();
}

// Requests are refused from the first line on, so handlers can't start a new show during the
// teardown. Waiting requests aren't ended here; GoesOn terminates them when they are invoked.
void UIElement::TryDeinitialize() {
    if (!std::exchange(takesRequests, false)) return;
    // The local reference keeps the request alive, because ShowFailed empties runningShow
    // meanwhile.
    if (Ref<ShowCallArgs> show = runningShow) show->Terminate();
    if (Ref<HideCallArgs> hide = runningHide) hide->Terminate();
    Guarded("Deinitialize", [this] { Deinitialize(); });
    isInitialized = false;
    Deinitialized.Raise();
}

void UIElement::InitializeInternal() {
    takesInput = false;
    visibility = Visibility::Hidden;
    runningShow = nullptr;
    runningHide = nullptr;
    if (!effectGroup) effectGroup = Make<Effects::EffectGroup>(this);
}

// Takes away input, makes the object inactive and only then stores the parent, so handlers of
// OnElementDisabled still see the former ParentHierarchy. The base ignores the last parameter.
void UIElement::BindToHierarchy(Handle<Hierarchy> parent, int layer, bool) {
    Object().SetLayer(layer);
    Disable();
    Object().SetActive(false);
    hierarchy = parent;
}

void UIElement::OnWillShow() {
    WillShow.Raise();
}

void UIElement::OnShown() {
    Shown.Raise();
}

void UIElement::OnWillHide() {
    WillHide.Raise();
}

void UIElement::OnHidden() {
    Hidden.Raise();
}

void UIElement::OnElementEnabled() {
    Enabled.Raise();
}

void UIElement::OnElementDisabled() {
    Disabled.Raise();
}

void UIElement::LogElementEvent(const std::string& message) const {
    Log::InfoFormat("[ui] '{0}' - {1}.", Object().Name(), message);
}

} // namespace Nembrio::UI
