/*
 * Runs the state machine: it holds a stack with a main state and the sub-states above it, and
 * moves between them. A request is checked first, marks the service as switching, and starts a
 * routine that shows the loading window, lets StateLoader do the long work and ends in Enter,
 * which updates the active state and clears the mark. The hooks and events of that last step run
 * inside RunActivation, and switches they request are put off by AfterActivation until it is over.
 * Shutting down is a switch to a CoreInitState that first waits for a running switch.
 */
#include "framework/ui/states/StateService.h"

#include "engine/base/Guarded.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "framework/ui/states/ActivitySubstate.h"
#include "framework/ui/windows/Hierarchy.h"
#include "framework/ui/windows/WaitForWindow.h"

namespace Nembrio::States {

using namespace engine;
using UI::ILoadingWindow;
using enum LoadingWindowBehaviour;

DESCRIBE(StateService) {
    c.Formerly("Nembrio.States.DefaultStateModule").Base<AsyncCoreService, IStateService>();
    c.With(RequiredServices{ClassOf<Logging::ILoggerConfiguratorService>()});
}

namespace {

Handle<ILoadingWindow> LoadingWindow() {
    return Core::UI() ? Core::UI()->GetWindow<ILoadingWindow>() : nullptr;
}

// The hide of the switch before may still wait its turn, and would uncover this one.
engine::Wait WaitForCover(Handle<UI::IWindow> cover) {
    if (Handle<UI::Window> window = As<UI::Window>(cover))
        window->ParentHierarchy()->CancelHideRequest(*window);
    return WaitForWindowShow(cover);
}

void ShowProgress(float progress) {
    // Guarded, because progress is reported from inside the loading routines, which a throwing
    // window would break off.
    Guarded("the loading window", [&] {
        if (Handle<ILoadingWindow> window = LoadingWindow()) window->SetLoadingProgress(progress);
    });
}

std::string IdentifierOf(const Ref<State>& state) {
    return state ? state->Identifier() : "";
}

void RefuseExit(const std::string& identifier) {
    Log::ErrorFormat("Cannot exit inactive State '{0}'", identifier);
}

} // namespace

void StateService::Initialize(std::function<void(bool)> onFinished) {
    config = Core::Config()->GetDeserializedPropertyTree<StatesConfigNode>(StatesConfigNode::ConfigKey);
    loader = Make<StateLoader>(*this, config);
    ProgressChangedTo.Add(this, [](float progress) { ShowProgress(progress); });
    onFinished(true);
}

void StateService::Deinitialize(std::function<void()> onDone) {
    loader->DestroyStates();
    onDone();
}

// Start and end.

void StateService::StartUp() {
    if (isShuttingDown) {
        return Log::Warning(
            "State machine cannot be started up while process of shutting it down is in progress.");
    }
    if (isStarted) return Log::Warning("States Service already started. Redundant StartUp call.");
    engine::scenes.SetActive(Core::Scene());
    const std::string& firstScene = application.firstScene;
    Log::InfoFormat("Starting Core state machine. Current scene: '{0}'", firstScene);

    if (!config->initialState.empty()) {
        Log::InfoFormat("Initializing state machine with state ('{1}') for scene '{0}'.", firstScene,
                        config->initialState);
        // The switch needs a state to leave. Leaving a CoreInitState also brings up the loading
        // window without a transition and preloads the sub-states marked for application start.
        StartAt(Make<CoreInitState>());
        SwitchState(config->initialState, nullptr, Default);
        isStarted = true;
        // The switch has only begun here; the initial state is not yet entered.
        return StartSucceeded.Raise();
    }
    if (!config->states.empty()) {
        Log::Warning("Could not resolve state identifier for startup. The initial state key is not set in "
                     "the config.");
    }
    StartAt(Make<CoreIdleState>());
    // The idle state holds the required scenes that are already loaded, so an update won't unload
    // them before it is released.
    loader->HoldLoadedScenes(active);
    isStarted = true;
    // isStarted is set first, and a switch that a listener asks for waits until both events are
    // out.
    RunActivation([this] {
        StartSucceeded.Raise();
        ActiveStateChanged.Raise(Make<CoreInitState>(), active);
    });
}

void StateService::StartAt(const Ref<State>& first) {
    // The three have to agree: the only state on the stack is both the active one and the current
    // main one.
    active = currentState = first;
    stateStack = {first};
}

void StateService::ShutDown(std::function<void()> callback) {
    if (!callback) throw std::invalid_argument("Callback is required when using shutdown method!");
    if (!isStarted) {
        Log::Warning("State machine cannot be shut down while it is not started.");
        return callback();
    }
    // Added before the check below, so a repeated call gets its callback run at the same end.
    shutDownCallbacks.Add(std::move(callback));
    if (isShuttingDown) return Log::Warning("State machine is already shutting down. Redundant call.");
    isShuttingDown = true;
    // A running switch is not broken off; Enter sees this flag at its end and calls BeginShutDown.
    shutDownWaits = isSwitchingState;
    if (!shutDownWaits) BeginShutDown();
}

void StateService::BeginShutDown() {
    LoadingWindowBehaviour behaviour = config->showLoadingWindowOnShutdown ? ForceShow : ForceDontShow;
    BeginSwitch(Make<CoreInitState>(), Release::Forced, behaviour, [this] {
        // Both flags drop before the callbacks run, so that a callback can call StartUp again.
        isStarted = isShuttingDown = false;
        shutDownCallbacks.Run();
    });
}

void StateService::ProcessBackRequest() {
    // The copy keeps the object alive if the request makes another state active.
    if (Ref<State> state = active) state->ProcessBackRequest();
}

// Switching.

bool StateService::RefusesSwitch(const std::string& target) const {
    if (IsBusy())
        Log::ErrorFormat("Can't switch state to {0}, because is currently in state switching progress",
                         target);
    return IsBusy();
}

Ref<State> StateService::SwitchState(const std::string& stateName, Callback<State> callback,
                                     LoadingWindowBehaviour behaviour) {
    if (RefusesSwitch("'" + stateName + "'")) return nullptr;
    if (config->IsDefaultConfig()) {
        Log::Error("Used config is default config. Please make sure you have a config created, before using "
                   "State Machine.");
        return nullptr;
    }
    return SwitchTo(loader->GetState(stateName), callback, behaviour);
}

Ref<State> StateService::SwitchState(const Class& type, Callback<State> callback,
                                     LoadingWindowBehaviour behaviour) {
    if (RefusesSwitch("'" + type.Name() + "'")) return nullptr;
    std::string key = config->GetStateKeyForType(type, false);
    Ref<State> next = key.empty() ? nullptr : loader->GetState(key);
    if (!next || !next->GetClass().DerivesFrom(type)) return nullptr;
    return SwitchTo(next, callback, behaviour);
}

Ref<State> StateService::SwitchTo(const Ref<State>& next, Callback<State> callback,
                                  LoadingWindowBehaviour behaviour) {
    // Its OnCreated may have begun another switch.
    if (!next || RefusesSwitch("'" + next->Identifier() + "'")) return nullptr;
    Log::InfoFormat("Will switch state to '{0}'.", next->Identifier());
    BeginSwitch(next, Release::AsConfigured, behaviour, [callback, next] {
        if (callback) callback(next);
    });
    return next;
}

void StateService::SwitchToIdleState() {
    if (RefusesSwitch("IdleState")) return;
    BeginSwitch(Make<CoreIdleState>(), Release::AsConfigured, ForceShow, nullptr);
}

void StateService::ReloadCurrentState(LoadingWindowBehaviour behaviour, Delegate<void()> callback) {
    if (IsBusy()) return Log::Error("Can't switch state, because is currently in state switching progress");
    if (As<SubState>(active))
        return Log::Error("Can't reload state, as the current active state is a substate");
    // The same object is left and entered again. The forced release unloads its scenes before they
    // are locked anew, except those that another state holds.
    if (active) BeginSwitch(active, Release::Forced, behaviour, callback);
}

void StateService::BeginSwitch(const Ref<State>& next, Release release, LoadingWindowBehaviour behaviour,
                               Step completion) {
    // Set before the step may be postponed, so the service counts as switching even while the step
    // waits its turn.
    isSwitchingState = true;
    AfterActivation([=, this] {
        Core::TarselHost()->StartRoutine(ProcessStateSwitch(next, release, behaviour, completion));
    });
}

Routine StateService::ProcessStateSwitch(Ref<State> next, Release release, LoadingWindowBehaviour behaviour,
                                         Step completion) {
    AbortSubstates();
    Ref<State> last = std::exchange(active, transitionState);
    if (Top() != last) {
        Log::ErrorFormat("Top state in stack ('{0}') is incorrect.", IdentifierOf(Top()));
    } else if (last) {
        stateStack.pop_back();
    }
    CumulativeProgress& progress = loader->Tracker().RegisterOperation();

    StateData data = config->GetStateData(next->Identifier()).value_or(StateData());
    // ForceShow and ForceDontShow override the configuration; only Default asks showLoadingWindow
    // of the next state.
    bool isCovered = behaviour == ForceShow || (behaviour == Default && data.showLoadingWindow);
    Handle<UI::IWindow> cover = isCovered ? LoadingWindow() : nullptr;
    if (cover) {
        Log::InfoFormat("Will show loading window '{0}' from ProcessStateSwitch.", cover->Key());
        ShowProgress(0);
        if (As<CoreInitState>(currentState)) {
            cover->ShowWithoutTransition();
        } else {
            co_await WaitForCover(cover);
        }
    }

    Log::InfoFormat("Will invoke ActiveStateWillChange event. Last state: '{0}', new state: '{1}'",
                    IdentifierOf(last), next->Identifier());
    Deactivate(last, next);
    if (last) last->NotifyExited(next);
    // Takes the waits from the back: a finished one is dropped, an unfinished one costs a frame
    // and is asked again. Those added meanwhile are waited for too, and Replace starts only when
    // the list is empty.
    while (!awaited.empty()) {
        if (awaited.back().IsDone())
            awaited.pop_back();
        else
            co_await NextFrame();
    }
    co_await loader->Replace(last, next, release == Release::Forced);

    // With Default the configuration may leave the window up, to be hidden by other code;
    // ForceShow takes it down again in any case.
    if (cover && (data.automaticallyHideLoadingWindow || behaviour == ForceShow)) {
        Log::InfoFormat("Will hide loading window '{0}' from ProcessStateSwitch.", cover->Key());
        Guarded("the loading window", [&] { cover->Hide(); });
    }
    // Closed before the activation: the steps postponed there may open an operation of their own,
    // which would otherwise become a part of this one.
    loader->Tracker().UnregisterOperation(progress);
    Log::InfoFormat("Will switch active state from '{0}' to '{1}'", IdentifierOf(last), next->Identifier());
    RunActivation([&] {
        Enter(last, next, PutOnStack(next));
        if (completion) completion();
    });
}

void StateService::AbortSubstates() {
    while (Ref<SubState> substate = As<SubState>(Top())) {
        // Popped first, so Top() is the state below when the exit is notified. With Menu, A, B on
        // the stack, B exits towards A, then A towards Menu, and Menu ends up active.
        stateStack.pop_back();
        Log::InfoFormat("Will abort substate '{0}'", substate->Identifier());
        substate->Abort();
        substate->NotifyExited(Top());
        active = Top();
    }
    if (stateStack.size() > 1) {
        Log::Error(
            "All substates has been aborted, but there is unexpected amount of states left in the stack");
    }
}

// Sub-states.

Ref<State> StateService::EnterState(const std::string& identifier, Callback<State> callback,
                                    LoadingWindowBehaviour behaviour) {
    // A key without a sub-state falls through to a main switch. For a main state the callback runs
    // on arrival, for a sub-state it joins leaveCallbacks.
    if (!loader->GetSubstate(identifier)) return SwitchState(identifier, callback, behaviour);
    return EnterSubstate(identifier, [callback](const Ref<SubState>& substate) {
        if (callback) callback(substate);
    });
}

bool StateService::RefusesSubstate() const {
    if (IsBusy()) Log::Error("Can't enter substate, because is currently in state switching progress");
    return IsBusy();
}

Ref<SubState> StateService::EnterSubstate(const std::string& stateKey, Callback<SubState> callback) {
    if (RefusesSubstate()) return nullptr;
    Ref<SubState> substate = loader->GetSubstate(stateKey);
    if (!substate || RefusesSubstate()) return nullptr; // its OnCreated may have begun a switch
    substate->stateService = this;
    substate->leaveCallbacks.Add(std::move(callback));
    isSwitchingState = true;
    AfterActivation([this, substate] { Core::TarselHost()->StartRoutine(ProcessSubstateEnter(substate)); });
    return substate;
}

Ref<SubState> StateService::EnterSubstate(const Class& type, Callback<SubState> callback) {
    if (RefusesSubstate()) return nullptr;
    std::string key = config->GetStateKeyForType(type, true);
    return key.empty() ? nullptr : EnterSubstate(key, callback);
}

Routine StateService::ProcessSubstateEnter(Ref<SubState> substate) {
    bool isCovered = config->GetSubstateData(substate->Key()).value_or(SubStateData()).showLoadingWindow;
    Handle<UI::IWindow> cover = isCovered ? LoadingWindow() : nullptr;
    if (cover) co_await WaitForCover(cover);
    // A sub-state preloaded earlier skips this. Otherwise the scene update is the whole operation,
    // since this routine opens none around it.
    if (!substate->HasResourcesLoaded()) co_await loader->LoadSubstate(substate);
    if (cover) Guarded("the loading window", [&] { cover->Hide(); });
    RunActivation([&] {
        // Read only now, since the active state may have changed during the waits above.
        Ref<State> last = active;
        bool becomesActive = PutOnStack(substate);
        if (becomesActive) Deactivate(last, substate);
        Enter(last, substate, becomesActive);
    });
}

void StateService::FinalizeSubstate(const Ref<SubState>& substate) {
    // A sub-state that leaves from one of its own hooks is removed only after that activation, so
    // the stack doesn't change under it.
    AfterActivation([this, substate] { RunActivation([&] { RemoveSubstate(substate); }); });
}

void StateService::RemoveSubstate(const Ref<SubState>& substate) {
    if (stateStack.empty()) return;
    if (Top() != substate) {
        Log::Warning("State that is called to leave is not top substate! Make sure it is intended");
    }
    auto place = std::find(stateStack.rbegin(), stateStack.rend(), substate);
    if (place == stateStack.rend()) return;
    // The reverse iterator's base() lies one place behind it. In [Menu, A, B] with A sought,
    // base() points to B and prev gives A.
    stateStack.erase(std::prev(place.base()));

    Ref<State> next = Top();
    substate->NotifyExited(next);
    if (!next) {
        active = nullptr;
        substate->NotifyDeactivated(nullptr);
        // An empty stack leaves no state to return to, so the idle state follows, unless the
        // service is busy.
        if (!IsBusy()) SwitchToIdleState();
        return;
    }
    Deactivate(substate, next);
    active = next;
    // The state below was not exited when it was covered, so it is activated again without
    // NotifyEntered.
    ActiveStateChanged.Raise(substate, next);
    Activate(substate, next);
}

void StateService::UnloadSubstate(const std::string& key) {
    // FindSubstate is used so that an unknown key doesn't create an object just to unload it.
    if (Ref<SubState> substate = loader->FindSubstate(key)) UnloadSubstate(substate);
}

void StateService::UnloadSubstate(const Ref<SubState>& substate) {
    if (!substate) {
        return Log::ErrorFormat("Invalid substate type. Substate has to be of type '{0}'",
                                ClassOf<SubState>().Name());
    }
    Core::TarselHost()->StartRoutine(loader->UnloadSubstate(substate));
}

// Leaving.

void StateService::ExitCurrentState() {
    if (stateStack.empty()) return;
    // Leaving a sub-state uncovers the state below; a lone main state has none below it, so the
    // idle state takes its place.
    if (Ref<SubState> substate = As<SubState>(Top())) return FinalizeSubstate(substate);
    if (stateStack.size() == 1) return SwitchToIdleState();
    SwitchState(Top()->Identifier(), nullptr, Default);
}

void StateService::ExitState(const std::string& identifier) {
    if (!Top() || Top()->Identifier() != identifier) return RefuseExit(identifier);
    ExitCurrentState();
}

void StateService::ExitState(const Ref<State>& state) {
    if (std::ranges::count(stateStack, state) == 0) return;
    if (Top() != state) return RefuseExit(state->Identifier());
    ExitCurrentState();
}

void StateService::ExitState(const Class& type) {
    if (isSwitchingState) {
        return Log::ErrorFormat("Can't exit state '{0}', because is currently in state switching progress",
                                type.ShortName());
    }
    auto isOfType = [&](const Ref<State>& state) { return state->GetClass().DerivesFrom(type); };
    auto first = std::ranges::find_if(stateStack, isOfType);
    // Prefers the top. If only a lower state matches, it is passed on all the same, and the
    // overload for states logs the refusal.
    if (first != stateStack.end()) ExitState(isOfType(Top()) ? Top() : *first);
}

// Activation.

bool StateService::PutOnStack(const Ref<State>& state) {
    if (Top() == state) return true;
    if (!As<ActivitySubstate>(Top())) {
        stateStack.push_back(state);
        return true;
    }
    // An ActivitySubstate keeps the top: entering S on [Menu, Act] gives [Menu, S, Act] and false,
    // so S is entered but not made active. If S is already right below, nothing is inserted. The
    // test for begin comes first, because there is nothing before the first element.
    auto activity = std::prev(stateStack.end());
    if (activity == stateStack.begin() || *std::prev(activity) != state) stateStack.insert(activity, state);
    return false;
}

void StateService::Deactivate(const Ref<State>& last, const Ref<State>& next) {
    ActiveStateWillChange.Raise(last, next);
    if (last) last->NotifyDeactivated(next);
}

// The end of every switch and of every entry of a sub-state.
void StateService::Enter(const Ref<State>& last, const Ref<State>& next, bool becomesActive) {
    // currentState keeps the main state while sub-states come and go.
    if (!As<SubState>(next)) currentState = next;
    if (becomesActive) active = next;
    // Cleared before the events, so their listeners may ask for the next switch, which is
    // postponed until this activation is over.
    isSwitchingState = false;
    // A waiting shutdown goes ahead of what the listeners below ask for.
    if (std::exchange(shutDownWaits, false)) BeginShutDown();
    if (becomesActive) ActiveStateChanged.Raise(last, next);
    next->NotifyEntered(last);
    if (becomesActive) Activate(last, next);
}

void StateService::Activate(const Ref<State>& last, const Ref<State>& next) {
    next->NotifyActivated(last);
    Log::InfoFormat("Switched active state to '{0}'", next->Identifier());
}

void StateService::RunActivation(const Step& activation) {
    // Nested calls leave the flag as they found it, so only the outermost one runs the postponed
    // steps. By then the flag is down and those steps start directly. The guard sits in between so
    // that a throw can't leave the flag set.
    bool isNested = std::exchange(isActivating, true);
    Guarded("the activation of a state", activation);
    isActivating = isNested;
    if (!isNested) postponed.Run();
}

void StateService::AfterActivation(Step step) {
    if (isActivating) return postponed.Add(std::move(step));
    step();
}

} // namespace Nembrio::States
