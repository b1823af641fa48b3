#include "framework/ui/states/ActivityService.h"

#include "engine/base/Guarded.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/core/services/IStateService.h"
#include "framework/ui/dialogs/IActivityWindow.h"
#include "framework/ui/windows/Hierarchy.h"

namespace Nembrio {

using namespace engine;
using States::State;

DESCRIBE(ActivityConfig) {
    c.Base<Config::ConfigNode>();
    c.FIELD(activityStateKey).Formerly("activitySubstateKey");
}

DESCRIBE(ActivityService) {
    c.Base<AsyncCoreService, IActivityService>();
    c.With(RequiredServices{ClassOf<Logging::ILoggerConfiguratorService>(), ClassOf<States::IStateService>(),
                            ClassOf<UI::IUIService>()});
}

namespace {

Handle<UI::Window> ActivityWindow() {
    return Core::UI() ? As<UI::Window>(Core::UI()->GetWindow<UI::IActivityWindow>()) : nullptr;
}

} // namespace

void ActivityService::Initialize(std::function<void(bool)> onFinished) {
    config = Core::Config()->GetDeserializedPropertyTree<ActivityConfig>(ActivityConfig::ConfigKey);
    if (const Ref<States::IStateService>& states = Core::States()) {
        subscriptions.push_back(
            states->ActiveStateChanged.Add({this, &ActivityService::OnActiveStateChanged}));
        subscriptions.push_back(states->StartSucceeded.Add({this, &ActivityService::OnStatesStarted}));
    }
    if (Core::Plugins()) {
        Plugins::ISystem& system = Core::Plugins()->System();
        subscriptions.push_back(system.DisableAllTouches.Add([this] { Enter(true, nullptr); }));
        subscriptions.push_back(system.EnableAllTouches.Add([this] { Exit(true, nullptr); }));
    }
    onFinished(true);
}

void ActivityService::Deinitialize(std::function<void()> onDone) {
    subscriptions.clear();
    onDone();
}

// Entering.

void ActivityService::Enter(bool withTransition, Callback callback) {
    Log::Info("Activity Enter");
    enterWithTransition = withTransition;
    entered.Raise();
    bool isFirst = entered.Value() == 1;
    if (isFirst && awaiting == Awaiting::Substate) { // the exit that waited for it is called off
        FinishExiting(false);
        if (callback) callback(true);
        return;
    }
    if (!isFirst) {
        Log::InfoFormat("Activity was already entered. Raising entered state to '{0}'", entered.Value());
        if (isEntering) return enterCallbacks.Add(std::move(callback));
        if (callback) callback(true);
        return;
    }
    isEntering = true;
    enterCallbacks.Add(std::move(callback));
    if (activityState || !Core::States()) return ShowWindow();
    EnterActivityState();
}

void ActivityService::EnterActivityState() {
    const States::IStateService& states = *Core::States();
    if (states.IsShuttingDown()) {
        Log::Warning(
            "Activity attempting to enter activity state while state machine is shutting down. This is "
            "a prohibited action.");
        awaiting = Awaiting::StartUp;
    } else if (!states.IsStarted()) {
        Log::Info("Activity awaiting for state machine startup.");
        awaiting = Awaiting::StartUp;
    } else if (states.IsSwitchingState()) {
        Log::Info("Activity awaiting for end of state transition.");
        awaiting = Awaiting::Transition;
    } else {
        awaiting = Awaiting::Substate;
        if (TryEnterSubstate()) return;
        awaiting = Awaiting::Nothing;
        ShowWindow();
    }
}

bool ActivityService::TryEnterSubstate() {
    if (config->activityStateKey.empty()) {
        Log::Error("Activity State in activity config is not configured. Check ActivityConfig.");
        return false;
    }
    Log::InfoFormat("Enter ActivityState '{0}'", config->activityStateKey);
    bool isAccepted = false;
    Guarded("the activity's sub-state",
            [&] { isAccepted = bool(Core::States()->EnterSubstate(config->activityStateKey)); });
    return isAccepted;
}

void ActivityService::OnStatesStarted() {
    if (awaiting == Awaiting::StartUp) EnterActivityState();
}

void ActivityService::OnActiveStateChanged(Ref<State> previous, Ref<State> current) {
    if (Core::IsDeinitializing()) return;
    bool isActivity = As<States::SubState>(current) && current->Identifier() == config->activityStateKey;
    if (isActivity && awaiting == Awaiting::Substate) {
        Log::InfoFormat("ActivityState became active over '{0}'", previous ? previous->Identifier() : "");
        return OnActivityStateBecameActive(current);
    }
    if (Core::States()->IsSwitchingState()) return;
    if (awaiting == Awaiting::Transition) {
        Handle<UI::Window> window = ActivityWindow();
        if (std::exchange(wasActivityStateAborted, false) && window) window->ShowWithoutTransition();
        if (awaiting == Awaiting::Transition) EnterActivityState();
    } else if (isActivity && !activityState) {
        Log::Warning("Activity State became active without use of Core.Activity service. This is not "
                     "recommended.Use 'Core.Activity.Enter' instead of manipulating ActivityState yourself.");
    }
}

void ActivityService::OnActivityStateBecameActive(const Ref<State>& state) {
    awaiting = Awaiting::Nothing;
    activityState = state;
    state->Exited.Add(this, &ActivityService::OnActivityStateExited);
    if (IsEntered()) return ShowWindow();
    HideWindow();
}

void ActivityService::OnActivityStateExited(Ref<State>) {
    std::exchange(activityState, nullptr)->Exited.Remove(this, &ActivityService::OnActivityStateExited);
    if (!IsEntered()) return;
    Log::Info("ActivityState exited. It will be resumed once next state is loaded.");
    wasActivityStateAborted = true;
    awaiting = Awaiting::Transition;
    if (Handle<UI::Window> window = ActivityWindow()) window->HideWithoutTransition();
}

void ActivityService::ShowWindow() {
    Handle<UI::Window> window = ActivityWindow();
    if (window) window->ParentHierarchy()->CancelHideRequest(*window); // of an exit that still waits its turn
    if (!IsEntered()) return;
    if (!window || window->IsVisible()) {
        Log::Info("Activity cannot show ActivityWindow. Reporting successful show anyways.");
        return FinishEntering(true);
    }
    Log::Info("Activity show ActivityWindow");
    UI::IWindow::Callback shown(this, [this] { FinishEntering(true); });
    UI::IWindow::Callback failed(this, &ActivityService::OnShowFailed);
    if (enterWithTransition) return window->Show(shown, failed);
    window->ShowWithoutTransition(shown, failed);
}

void ActivityService::OnShowFailed() {
    if (!IsEntered() || awaiting != Awaiting::Nothing) return; // the exit or the switch goes on from here
    Log::Error(
        "Something is interfering with ActivityWindow while Activity is using it. This should never happen!");
    LeaveActivityState();
    FinishEntering(false);
}

void ActivityService::FinishEntering(bool succeeded) {
    if (!std::exchange(isEntering, false)) return;
    Log::InfoFormat("Activity finish entering with result '{0}'", succeeded);
    enterCallbacks.Run(succeeded);
}

// Exiting.

void ActivityService::Exit(bool withTransition, Callback callback) {
    Log::Info("Activity Exit");
    exitCallbacks.Add(std::move(callback));
    if (!TryRelease()) return;
    if (IsEntered()) {
        return Log::InfoFormat("Activity entered state released. Current entered state is '{0}'",
                               entered.Value());
    }
    exitWithTransition = withTransition;
    if (awaiting == Awaiting::Substate) return; // it goes on when that is active
    if (awaiting == Awaiting::StartUp)
        Log::Info("Exit Activity during state during state machine startup wait");
    if (awaiting == Awaiting::Transition) Log::Info("Exit Activity during state transition wait");
    awaiting = Awaiting::Nothing;
    wasActivityStateAborted = false;
    HideWindow();
}

bool ActivityService::TryRelease() {
    try {
        entered.Release();
        return true;
    } catch (const std::logic_error&) {
        FinishExiting(false);
    }
    Exceptions::Throw(std::logic_error("Trying to exit Activity when it was not entered"));
    return false;
}

void ActivityService::HideWindow() {
    FinishEntering(false);
    if (IsEntered()) return FinishExiting(false); // a callback has entered again
    if (isHiding) return;                         // that hide answers all who wait
    Handle<UI::Window> window = ActivityWindow();
    if (!window || window->IsHidden()) {
        Log::Info("Activity cannot hide ActivityWindow. Reporting successful hide anyways.");
        return OnHideEnded(true);
    }
    Log::Info("Activity hide ActivityWindow");
    isHiding = true;
    UI::IWindow::Callback hidden(this, [this] { OnHideEnded(true); });
    UI::IWindow::Callback failed(this, [this] { OnHideEnded(false); });
    if (exitWithTransition) return window->Hide(hidden, failed);
    window->HideWithoutTransition(hidden, failed);
}

void ActivityService::OnHideEnded(bool succeeded) {
    isHiding = false;
    if (succeeded) {
        Log::InfoFormat("Hide Activity Window Success. Leaving ActivityState '{0}'",
                        activityState ? activityState->Identifier() : "");
    } else {
        Log::Info("Hide Activity Window Fail.");
    }
    if (IsEntered()) return FinishExiting(false);
    if (awaiting == Awaiting::Substate) return; // entered and left once more meanwhile
    if (!succeeded && activityState) Log::Info("Leaving ActivityState on exit cancel");
    Callbacks<bool> waiting = std::exchange(exitCallbacks, {}); // the state below may enter and exit anew
    LeaveActivityState();
    Log::InfoFormat("Activity call exit callback with result '{0}'", succeeded);
    waiting.Run(succeeded);
}

void ActivityService::LeaveActivityState() {
    Ref<State> state = std::exchange(activityState, nullptr);
    if (!state) return;
    state->Exited.Remove(this, &ActivityService::OnActivityStateExited);
    if (Core::States()) Core::States()->ExitState(state);
}

void ActivityService::FinishExiting(bool succeeded) {
    Log::InfoFormat("Activity call exit callback with result '{0}'", succeeded);
    exitCallbacks.Run(succeeded);
}

} // namespace Nembrio
