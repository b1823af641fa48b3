#pragma once

#include "engine/reflect/Generic.h"
#include "framework/core/services/ICoreService.h"

#include <functional>

namespace Nembrio::States {

class State;
class SubState;

// Default: as the configuration of the new state says.
enum class LoadingWindowBehaviour : std::int32_t { Default = 0, ForceShow = 1, ForceDontShow = 2 };

// The moments at which others look at what a state has brought.
enum class StateEvent : std::int32_t { StateChange = 0, SceneLoad = 1, StateLoad = 2 };

// The states of the game: `Core::States()`. One main state lies at the bottom, sub-states above it. While a
// switch runs, other requests are refused: they log an error, answer none and call nobody back.
class IStateService : public virtual ICoreService {
public:
    template <class T>
    using Callback = engine::Delegate<void(engine::Ref<T>)>;

    engine::Event<> StartSucceeded;
    engine::Event<engine::Ref<State>, engine::Ref<State>> ActiveStateWillChange; // the previous, the new one
    engine::Event<engine::Ref<State>, engine::Ref<State>> ActiveStateChanged;
    engine::Event<> ScenesWereUpdated;
    engine::Event<> StateWasLoaded;
    engine::Event<float> ProgressChangedTo;
    engine::Event<> OperationCompleted;

    virtual engine::Ref<State> Active() const = 0;       // the top one; during a switch the transition state
    virtual engine::Ref<State> CurrentState() const = 0; // the main state that was entered last
    virtual const std::vector<engine::Ref<State>>& StateStack() const = 0;
    virtual bool IsStarted() const = 0;
    virtual bool IsShuttingDown() const = 0;
    virtual bool IsSwitchingState() const = 0;
    virtual float Progress() const = 0; // of the running switch, 0..1

    virtual void StartUp() = 0; // enters the first state
    virtual void ShutDown(std::function<void()> callback) = 0;
    virtual void ProcessBackRequest() = 0;

    // Replaces the main state and calls back when the new one is active.
    virtual engine::Ref<State> SwitchState(const std::string& stateName, Callback<State> callback = nullptr,
                                           LoadingWindowBehaviour behaviour = {}) = 0;
    virtual engine::Ref<State> SwitchState(const engine::Class& type, Callback<State> callback,
                                           LoadingWindowBehaviour behaviour) = 0;
    engine::Ref<State> SwitchState(const std::string& stateName, LoadingWindowBehaviour behaviour) {
        return SwitchState(stateName, nullptr, behaviour);
    }
    template <class T>
    engine::Ref<T> SwitchState(Callback<T> callback = nullptr, LoadingWindowBehaviour behaviour = {}) {
        return engine::As<T>(SwitchState(engine::ClassOf<T>(), Untyped<State>(callback), behaviour));
    }
    template <class T>
    engine::Ref<T> SwitchState(LoadingWindowBehaviour behaviour) {
        return SwitchState<T>(nullptr, behaviour);
    }

    // Lays a sub-state over the active one and calls back when it is about to Leave.
    virtual engine::Ref<SubState> EnterSubstate(const std::string& stateKey,
                                                Callback<SubState> callback = nullptr) = 0;
    virtual engine::Ref<SubState> EnterSubstate(const engine::Class& type, Callback<SubState> callback) = 0;
    template <class T>
    engine::Ref<T> EnterSubstate(Callback<T> callback = nullptr) {
        return engine::As<T>(EnterSubstate(engine::ClassOf<T>(), Untyped<SubState>(callback)));
    }

    // One of the two above, as fits the state.
    virtual engine::Ref<State> EnterState(const std::string& identifier, Callback<State> callback = nullptr,
                                          LoadingWindowBehaviour behaviour = {}) = 0;
    engine::Ref<State> EnterState(const std::string& identifier, LoadingWindowBehaviour behaviour) {
        return EnterState(identifier, nullptr, behaviour);
    }
    template <class T>
    engine::Ref<T> EnterState(Callback<T> callback = nullptr, LoadingWindowBehaviour behaviour = {}) {
        if constexpr (std::derived_from<T, SubState>) {
            return EnterSubstate<T>(callback);
        } else {
            return SwitchState<T>(callback, behaviour);
        }
    }
    template <class T>
    engine::Ref<T> EnterState(LoadingWindowBehaviour behaviour) {
        return EnterState<T>(nullptr, behaviour);
    }

    // Leaves the active main state, unloads its scenes and enters it again.
    virtual void ReloadCurrentState(LoadingWindowBehaviour behaviour = {},
                                    engine::Delegate<void()> callback = nullptr) = 0;
    void ReloadCurrentState(engine::Delegate<void()> callback) { ReloadCurrentState({}, callback); }

    // Only the top one can be left. Without its main state the game is idle.
    virtual void ExitCurrentState() = 0;
    virtual void ExitState(const std::string& identifier) = 0;
    virtual void ExitState(const engine::Ref<State>& state) = 0;
    virtual void ExitState(const engine::Class& type) = 0;
    template <class T>
    void ExitState() {
        ExitState(engine::ClassOf<T>());
    }

    // A sub-state that was left keeps its scenes until this or the next switch.
    virtual void UnloadSubstate(const std::string& key) = 0;
    virtual void UnloadSubstate(const engine::Ref<SubState>& substate) = 0;

private:
    template <class Base, class T>
    static Callback<Base> Untyped(Callback<T> callback) {
        return [callback](const engine::Ref<Base>& state) {
            if (callback) callback(engine::As<T>(state));
        };
    }
};

} // namespace Nembrio::States
