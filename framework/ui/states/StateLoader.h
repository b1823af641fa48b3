#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/core/services/IStateService.h"
#include "framework/ui/states/RequiredScenes.h"
#include "framework/ui/states/StatesConfigNode.h"
#include "framework/ui/states/SubState.h"

namespace Nembrio::States {

// Makes the objects of states, and loads and unloads them with their scenes. Which of them is active is the
// business of the service, whose events it raises.
class StateLoader final : public engine::Described {
    DESCRIBED(StateLoader)

public:
    StateLoader(IStateService& service, engine::Ref<StatesConfigNode> config); // the service owns it

    // Made on first use; none, with an error, when the configuration doesn't allow it.
    engine::Ref<State> GetState(const std::string& key) { return GetStateInstance(key, false); }
    engine::Ref<SubState> GetSubstate(const std::string& key);        // throws when its class is a main state
    engine::Ref<SubState> FindSubstate(const std::string& key) const; // makes none
    void DestroyStates();

    OperationsProgressTracker& Tracker() const { return *tracker; }
    void HoldLoadedScenes(const engine::Ref<State>& holder) { requiredScenes->LockLoaded(holder); }

    // Unloads the last main state, if any, and loads the next. It fills the operation that the caller has
    // registered.
    engine::Routine Replace(engine::Ref<State> last, engine::Ref<State> next, bool forcesRelease);
    engine::Routine LoadSubstate(engine::Ref<SubState> substate);
    engine::Routine UnloadSubstate(engine::Ref<SubState> substate); // outside of a switch

private:
    engine::Ref<State> GetStateInstance(const std::string& key, bool isSubstate);
    void Forget(const engine::Ref<State>& state);
    StateData DataOf(const State& state) const;
    SubStateData DataOf(const SubState& substate) const;

    engine::Routine LoadScenes(engine::Ref<State> state);
    engine::Routine LoadState(engine::Ref<State> state);
    engine::Routine UnloadSubstates(engine::Ref<State> next);
    engine::Routine PreloadSubstates(engine::Ref<State> next, bool comesFromInit);
    std::vector<engine::Ref<SubState>> SubstatesToPreload(const StateData& next, bool comesFromInit);
    engine::RunningRoutine StartUnloading(const engine::Ref<State>& state, const engine::Ref<State>& next);
    engine::RunningRoutine ReleaseSubstate(const engine::Ref<SubState>& substate,
                                           const engine::Ref<State>& next);
    void SkipShare(float share);

    IStateService& service;
    engine::Ref<StatesConfigNode> config;
    engine::Ref<RequiredScenes> requiredScenes = engine::Make<RequiredScenes>();
    std::shared_ptr<OperationsProgressTracker> tracker;
    engine::OrderedMap<std::string, engine::Ref<State>> loadedStates; // sub-states under "sub_" and their key
};

} // namespace Nembrio::States
