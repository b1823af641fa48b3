/*
 * Keeps the game's states on one stack, whose back is the top, and declares the calls that switch
 * the main state, lay sub-states over it and take them off. Callers use the IStateService
 * overrides, by name or by class. The longer work is declared as private routines, with flags that
 * tell whether a switch, an activation or a shutdown is under way. Work handed to WaitFor is
 * collected in awaited for the switch. A sub-state that leaves comes back here through
 * FinalizeSubstate.
 */
#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/ui/states/CoreStates.h"
#include "framework/ui/states/StateLoader.h"

namespace Nembrio::States {

// Keeps the stack of entered states and takes the game from one to the next behind the loading window.
class StateService final : public AsyncCoreService, public IStateService {
    DESCRIBED(StateService)

public:
    engine::Ref<State> Active() const override { return active; }
    engine::Ref<State> CurrentState() const override { return currentState; }
    // A reference to the live stack: whoever enters or leaves states while going over it must copy
    // it first.
    const std::vector<engine::Ref<State>>& StateStack() const override { return stateStack; }
    bool IsStarted() const override { return isStarted; }
    bool IsShuttingDown() const override { return isShuttingDown; }
    bool IsSwitchingState() const override { return isSwitchingState; }
    // The loader starts out null, and until it is set the progress reads 0.
    float Progress() const override { return loader ? loader->Tracker().Progress() : 0; }

    // Whoever hears that the state will change may have more to do than a frame has room for. The switch
    // loads no scenes before that is done.
    void WaitFor(engine::Answer<> work) { awaited.push_back(std::move(work)); }
    void StartUp() override;
    void ShutDown(std::function<void()> callback) override;
    void ProcessBackRequest() override;

    engine::Ref<State> SwitchState(const std::string& stateName, Callback<State> callback,
                                   LoadingWindowBehaviour behaviour) override;
    engine::Ref<State> SwitchState(const engine::Class& type, Callback<State> callback,
                                   LoadingWindowBehaviour behaviour) override;
    engine::Ref<SubState> EnterSubstate(const std::string& stateKey, Callback<SubState> callback) override;
    engine::Ref<SubState> EnterSubstate(const engine::Class& type, Callback<SubState> callback) override;
    engine::Ref<State> EnterState(const std::string& identifier, Callback<State> callback,
                                  LoadingWindowBehaviour behaviour) override;
    void ReloadCurrentState(LoadingWindowBehaviour behaviour, engine::Delegate<void()> callback) override;

    void ExitCurrentState() override;
    void ExitState(const std::string& identifier) override;
    void ExitState(const engine::Ref<State>& state) override;
    void ExitState(const engine::Class& type) override;
    void UnloadSubstate(const std::string& key) override;
    void UnloadSubstate(const engine::Ref<SubState>& substate) override;

    // Public because SubState::Leave calls it, after WillLeave was raised and the leave callbacks
    // have run.
    void FinalizeSubstate(const engine::Ref<SubState>& substate); // takes it off the stack

protected:
    void Initialize(std::function<void(bool)> onFinished) override;
    void Deinitialize(std::function<void()> onDone) override;

private:
    using Step = engine::Delegate<void()>;
    enum class Release { AsConfigured, Forced };

    // Either flag is enough, so a shutdown counts as busy even while no switch is running.
    bool IsBusy() const { return isSwitchingState || isShuttingDown; }
    bool RefusesSwitch(const std::string& target) const;
    bool RefusesSubstate() const;
    // Null on an empty stack, so the result needs a test before use.
    engine::Ref<State> Top() const { return stateStack.empty() ? nullptr : stateStack.back(); }

    void StartAt(const engine::Ref<State>& first);
    engine::Ref<State> SwitchTo(const engine::Ref<State>& next, Callback<State> callback,
                                LoadingWindowBehaviour behaviour);
    void SwitchToIdleState();
    void BeginSwitch(const engine::Ref<State>& next, Release release, LoadingWindowBehaviour behaviour,
                     Step completion);
    void BeginShutDown();
    // Takes next by value, where BeginSwitch takes a reference, so the routine keeps its own hold
    // on the state however long it runs.
    engine::Routine ProcessStateSwitch(engine::Ref<State> next, Release release,
                                       LoadingWindowBehaviour behaviour, Step completion);
    engine::Routine ProcessSubstateEnter(engine::Ref<SubState> substate);
    void AbortSubstates();
    void RemoveSubstate(const engine::Ref<SubState>& substate);

    bool PutOnStack(const engine::Ref<State>& state); // false: it went beneath the activity
    void Deactivate(const engine::Ref<State>& last, const engine::Ref<State>& next);
    void Enter(const engine::Ref<State>& last, const engine::Ref<State>& next, bool becomesActive);
    void Activate(const engine::Ref<State>& last, const engine::Ref<State>& next);

    // What hooks and handlers ask for during an activation is accepted at once and begins after it.
    void RunActivation(const Step& activation);
    void AfterActivation(Step step);

    engine::Ref<StatesConfigNode> config;
    engine::Ref<StateLoader> loader;
    std::vector<engine::Ref<State>> stateStack;
    engine::Ref<State> active;
    engine::Ref<State> currentState;
    // Made along with the service, so it is there before config and loader are set.
    engine::Ref<State> transitionState = engine::Make<CoreTransitionState>();
    // WaitFor adds to this without looking at isSwitchingState, so work handed in between two
    // switches is kept as well.
    std::vector<engine::Answer<>> awaited;
    Callbacks<> postponed;
    Callbacks<> shutDownCallbacks;
    bool isStarted = false;
    bool isShuttingDown = false;
    bool shutDownWaits = false; // for the running switch
    bool isSwitchingState = false;
    bool isActivating = false;
};

} // namespace Nembrio::States
