/*
 * Creates state objects from the configuration, caches them by key, and carries out the long steps
 * of a switch: unload hooks, scene updates, load hooks and preloading. Replace sets the order for
 * main states, while LoadSubstate and UnloadSubstate serve single sub-states. Scenes change by
 * locking or releasing them in the shared RequiredScenes and then awaiting its Update. The
 * progress of a switch flows through one tracker, where a share must be announced just before its
 * operation is registered, and reaches the service as events.
 */
#include "framework/ui/states/StateLoader.h"

#include "engine/base/Guarded.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/states/CoreStates.h"

namespace Nembrio::States {

using namespace engine;

DESCRIBE(StateLoader) {
    c.Base<Described>();
}

namespace {

// Shares of a switch's progress.
constexpr float oldScenesShare = 0.3f;
constexpr float newScenesShare = 0.4f;
constexpr float substatesShare = 0.3f;

// Keeps a main state and a sub-state with the same key apart: "shop" is stored as "shop" or as
// "sub_shop".
std::string LookupKey(const std::string& key, bool isSubstate) {
    return isSubstate ? "sub_" + key : key;
}

template <class Data>
std::optional<std::string> TypeOf(const std::optional<Data>& data) {
    return data ? std::optional(data->type) : std::nullopt;
}

// A method that answers a routine may also throw before it has one.
template <class F>
RunningRoutine StartGuarded(const char* what, F makeRoutine) {
    // Stays empty when makeRoutine throws; the callers await it all the same, so the switch goes
    // on.
    RunningRoutine running;
    Guarded(what, [&] { running = Core::TarselHost()->StartRoutine(makeRoutine()); });
    return running;
}

// Empty: the active scene stays.
std::string SceneToActivate(const StateData& data) {
    if (data.scenes.empty() || data.activeSceneIndex < 0) return "";
    // With two scenes the valid indexes are 0 and 1; 2 logs an error and the first scene is taken.
    if (data.activeSceneIndex < std::ssize(data.scenes)) return data.scenes[data.activeSceneIndex];
    Log::ErrorFormat("The state '{0}' has no scene with the index {1}; its first scene becomes active.",
                     data.identifier, data.activeSceneIndex);
    return data.scenes.front();
}

} // namespace

StateLoader::StateLoader(IStateService& service, Ref<StatesConfigNode> config)
    : service(service), config(std::move(config)),
      tracker(std::make_shared<OperationsProgressTracker>(
          [&service](float progress) { service.ProgressChangedTo.Raise(progress); },
          [&service] { service.OperationCompleted.Raise(); })) {
    requiredScenes->ScenesWereLoaded.Add(this, [&service] { service.ScenesWereUpdated.Raise(); });
}

Ref<State> StateLoader::GetStateInstance(const std::string& key, bool isSubstate) {
    if (key.empty()) {
        Log::Error("Requested state instance, but the state key can't be empty!");
        return nullptr;
    }
    if (const Ref<State>* known = loadedStates.Find(LookupKey(key, isSubstate))) return *known;
    std::optional<std::string> type =
        isSubstate ? TypeOf(config->GetSubstateData(key)) : TypeOf(config->GetStateData(key));
    if (!type) return nullptr;

    Ref<State> state = Registry::Create<State>(*type);
    if (!state) {
        const Class* named = Registry::Find(*type);
        Log::ErrorFormat(
            named && !named->DerivesFrom<State>()
                ? "Can't create state instance of type: '{0}'! The type can't be casted to State!"
                : "Can't create state instance of type: '{0}'",
            *type);
        return nullptr;
    }
    // Stored before the hook runs, so an OnCreated that asks for the same key gets this object and
    // not a second one.
    loadedStates.Set(LookupKey(key, isSubstate), state);
    state->NotifyCreated(key);
    return state;
}

Ref<SubState> StateLoader::GetSubstate(const std::string& key) {
    Ref<State> state = GetStateInstance(key, true);
    Ref<SubState> substate = As<SubState>(state);
    if (state && !substate) throw std::invalid_argument("The class of '" + key + "' is no SubState.");
    return substate;
}

Ref<SubState> StateLoader::FindSubstate(const std::string& key) const {
    const Ref<State>* known = loadedStates.Find(LookupKey(key, true));
    return known ? As<SubState>(*known) : nullptr;
}

void StateLoader::Forget(const Ref<State>& state) {
    // Searches by object, because the stored key may carry the prefix. The return right after
    // Erase matters, since the loop's iterator may no longer be valid.
    for (auto entry = loadedStates.begin(); entry != loadedStates.end(); ++entry) {
        if (entry->second != state) continue;
        loadedStates.Erase(entry);
        return;
    }
}

void StateLoader::DestroyStates() {
    // The map is emptied first, so a hook that asks for a state can't change what this loop walks
    // over.
    for (const auto& [key, state] : std::exchange(loadedStates, {})) state->NotifyDestroyed();
}

StateData StateLoader::DataOf(const State& state) const {
    return config->GetStateData(state.Identifier()).value_or(StateData());
}

SubStateData StateLoader::DataOf(const SubState& substate) const {
    return config->GetSubstateData(substate.Identifier()).value_or(SubStateData());
}

Routine StateLoader::Replace(Ref<State> last, Ref<State> next, bool forcesRelease) {
    StateData lastData;
    if (last) {
        lastData = DataOf(*last);
        Log::InfoFormat("Will unload '{0}' state and load '{1}' state.", last->Identifier(),
                        next->Identifier());
        co_await StartUnloading(last, next);
        requiredScenes->Release(last);
    }
    // With an early release the old scenes go before the new ones are locked; otherwise one later
    // update handles both, and shared scenes stay loaded. If the last state alone holds A and B
    // and the next needs B and C, the early way unloads A and B and loads B and C; the other
    // unloads A and loads C.
    bool releasesFirst = last && (forcesRelease || lastData.releaseScenesBeforeLoadingNewState);
    if (releasesFirst) {
        tracker->SetNextSuboperationMagnitude(oldScenesShare);
        co_await requiredScenes->Update(tracker, lastData.clearMemoryImmediately, "");
        last->NotifyUnloaded();
    } else {
        SkipShare(oldScenesShare);
    }
    if (last && !lastData.reuseInstanceObject) {
        Forget(last);
        last->NotifyDestroyed();
    }
    // Sub-states give up their scenes here, before LoadScenes, whose update then unloads them.
    co_await UnloadSubstates(next);

    tracker->SetNextSuboperationMagnitude(newScenesShare);
    co_await LoadScenes(next);
    // The old scenes could stay loaded until the update inside LoadScenes, so the notice waits
    // until here.
    if (last && !releasesFirst) last->NotifyUnloaded();
    co_await LoadState(next);

    tracker->SetNextSuboperationMagnitude(substatesShare);
    co_await PreloadSubstates(next, bool(As<CoreInitState>(last)));
}

void StateLoader::SkipShare(float share) {
    tracker->SetNextSuboperationMagnitude(share);
    // An operation opened and closed at once uses up the announced share, so the parts still add
    // up to the whole. It needs the caller's operation to be open.
    tracker->UnregisterOperation(tracker->RegisterOperation());
}

RunningRoutine StateLoader::StartUnloading(const Ref<State>& state, const Ref<State>& next) {
    return StartGuarded("ProcessUnload of a state", [&] { return state->ProcessUnload(next); });
}

Routine StateLoader::LoadScenes(Ref<State> state) {
    StateData data = DataOf(*state);
    for (const std::string& scene : data.scenes)
        Log::InfoFormat("Will load scene from the new state: '{0}'.", scene);
    Log::InfoFormat("Scene with index '{0}' will be set as the new active scene.", data.activeSceneIndex);
    requiredScenes->Lock(state, data.scenes);
    std::string sceneToActivate = SceneToActivate(data);
    co_await requiredScenes->Update(tracker, false, sceneToActivate);
}

Routine StateLoader::LoadState(Ref<State> state) {
    RunningRoutine loading = StartGuarded("ProcessLoad of a state", [&] { return state->ProcessLoad(); });
    co_await loading;
    // Raised before memory is freed, while the state's own Loaded event comes after.
    service.StateWasLoaded.Raise();
    co_await RequiredScenes::TryFreeMemory();
    state->NotifyLoaded();
}

Routine StateLoader::LoadSubstate(Ref<SubState> substate) {
    requiredScenes->Lock(substate, DataOf(*substate).scenes);
    co_await requiredScenes->Update(tracker, false, "");
    co_await LoadState(substate);
}

RunningRoutine StateLoader::ReleaseSubstate(const Ref<SubState>& substate, const Ref<State>& next) {
    Log::InfoFormat("Unloading substate '{0}'", substate->Identifier());
    requiredScenes->Release(substate);
    Forget(substate);
    return StartUnloading(substate, next);
}

// In the middle of a switch, scenes that both states share are held by neither.
Routine StateLoader::UnloadSubstate(Ref<SubState> substate) {
    co_await ReleaseSubstate(substate, nullptr);
    while (service.IsSwitchingState() || requiredScenes->IsUpdating()) co_await NextFrame();
    // A tracker of its own without receivers keeps this background work off the loading bar and
    // out of other operations.
    auto unwatched = std::make_shared<OperationsProgressTracker>(nullptr, nullptr);
    co_await requiredScenes->Update(unwatched, false, "");
}

Routine StateLoader::UnloadSubstates(Ref<State> next) {
    StateData data = DataOf(*next);
    // Collected first, because ReleaseSubstate erases from loadedStates, which the loop below
    // walks over.
    std::vector<Ref<SubState>> unneeded;
    for (const auto& [key, state] : loadedStates) {
        Ref<SubState> substate = As<SubState>(state);
        if (!substate || data.Preloads(substate->Key())) continue;
        if (!DataOf(*substate).preloadOnApplicationStart) unneeded.push_back(substate);
    }
    for (const Ref<SubState>& substate : unneeded) co_await ReleaseSubstate(substate, next);
}

std::vector<Ref<SubState>> StateLoader::SubstatesToPreload(const StateData& next, bool comesFromInit) {
    std::vector<Ref<SubState>> listed;
    // Walks over a copy, because GetSubstate can run a state's OnCreated, and the loop must
    // survive whatever that does to the list.
    for (const SubStateData& data : std::vector(config->subStates)) {
        if (!(comesFromInit && data.preloadOnApplicationStart) && !next.Preloads(data.key)) continue;
        Ref<SubState> substate;
        Guarded("the making of a sub-state", [&] { substate = GetSubstate(data.key); });
        // Two entries with one key give the same object; it is listed once, so that the shares in
        // PreloadSubstates come out right.
        if (substate && std::ranges::count(listed, substate) == 0) listed.push_back(substate);
    }
    return listed;
}

Routine StateLoader::PreloadSubstates(Ref<State> next, bool comesFromInit) {
    std::vector<Ref<SubState>> listed = SubstatesToPreload(DataOf(*next), comesFromInit);
    // All locks come first, so the first Update below already loads the scenes of all sub-states
    // that still need them, and later ones find them there.
    for (const Ref<SubState>& substate : listed) {
        if (!substate->HasResourcesLoaded()) requiredScenes->Lock(substate, DataOf(*substate).scenes);
    }
    CumulativeProgress& preloading = tracker->RegisterOperation();
    for (const Ref<SubState>& substate : listed) {
        // With four listed sub-states each fills 0.25; one that is loaded already fills it at
        // once.
        float share = 1.f / float(listed.size());
        if (substate->HasResourcesLoaded()) {
            preloading.Add(share);
            continue;
        }
        tracker->SetNextSuboperationMagnitude(share);
        co_await requiredScenes->Update(tracker, false, "");
        co_await LoadState(substate);
    }
    tracker->UnregisterOperation(preloading);
}

} // namespace Nembrio::States
