/*
 * Keeps a list of scenes with the states that hold each one, and on request unloads those without
 * a holder and loads the held ones that are missing. Lock and Release only edit that list; the
 * engine's scenes change when Update runs, so callers edit first and then await Update. Update
 * works out what to unload and load after its turn has come, and reports its steps to the tracker
 * as parts of one operation. The flag isUpdating lets one update through at a time.
 */
#include "framework/ui/states/RequiredScenes.h"

#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::States {

using namespace engine;
using engine::scenes;

DESCRIBE(RequiredScenes) {
    c.Base<Described>();
}

namespace {

// Shares of an update's progress.
constexpr float unloadingShare = 0.4f;
constexpr float memoryShare = 0.2f;
// Together the three shares make 1 (0.4 + 0.2 + 0.4), so a change to one has to be balanced in the
// others.
constexpr float loadingShare = 0.4f;

void ActivateIfLoaded(const std::string& name) {
    if (name.empty()) return;
    if (Handle<engine::Scene> scene = scenes.Find(name)) scenes.SetActive(scene);
}

bool HasActiveScene(const std::vector<std::string>& names) {
    return std::ranges::any_of(names,
                               [](const std::string& name) { return scenes.Find(name) == scenes.Active(); });
}

} // namespace

void RequiredScenes::Lock(const Ref<State>& holder, const std::vector<std::string>& sceneNames) {
    int priority = 0;
    for (const std::string& name : sceneNames) {
        SceneLoadData& entry = EntryOf(name);
        entry.lastAssignedPriority = priority++;
        entry.hasFailed = false;
        // A second lock by the same holder adds a second handle; Release erases all equal ones, so
        // a single release is enough.
        entry.holders.push_back(holder);
    }
}

void RequiredScenes::LockLoaded(const Ref<State>& holder) {
    for (SceneLoadData& entry : entries) {
        if (scenes.Find(entry.name)) entry.holders.push_back(holder);
    }
}

void RequiredScenes::Release(const Ref<State>& holder) {
    for (SceneLoadData& entry : entries) {
        if (std::erase(entry.holders, Handle<State>(holder)) == 0) continue;
        Log::InfoFormat("Will release last state scene: '{0}'", entry.name);
        entry.lastAssignedPriority = DefaultPriority;
    }
}

// The reference holds only until the next new name, because emplace_back may move the entries.
RequiredScenes::SceneLoadData& RequiredScenes::EntryOf(const std::string& name) {
    auto found = std::ranges::find(entries, name, &SceneLoadData::name);
    if (found != entries.end()) return *found;
    entries.emplace_back().name = name;
    return entries.back();
}

std::vector<std::string> RequiredScenes::ScenesToUnload() const {
    std::vector<std::string> names;
    for (const SceneLoadData& entry : entries) {
        if (!entry.holders.empty() || entry.name.empty()) continue;
        Handle<engine::Scene> scene = scenes.Find(entry.name);
        // Only names that were once locked are looked at, so a scene loaded by other means stays,
        // and so does the Core scene.
        if (scene && scene != Core::Scene()) names.push_back(entry.name);
    }
    return names;
}

std::vector<std::string> RequiredScenes::ScenesToLoad() const {
    std::vector<SceneLoadData> ordered = entries;
    // Sorting a copy leaves the entries in place, and equal priorities keep their order. Locking A
    // and B gives them 0 and 1, locking C in another call gives it 0, and the result is A, C, B.
    std::ranges::stable_sort(ordered, {}, &SceneLoadData::lastAssignedPriority);
    std::vector<std::string> names;
    for (const SceneLoadData& entry : ordered) {
        if (entry.holders.empty() || entry.hasFailed) continue;
        if (entry.name.empty()) {
            Log::Warning("Core is unable to load the scene since its name is empty.");
        } else if (!scenes.Find(entry.name)) {
            names.push_back(entry.name);
        }
    }
    return names;
}

// Answers are polled: the engine has logged a failure, and the work goes on without that scene.
Routine RequiredScenes::Update(std::shared_ptr<OperationsProgressTracker> tracker, bool freesMemory,
                               std::string sceneToActivate) {
    while (isUpdating) co_await NextFrame();
    // No suspension lies between the check and this line, so of several waiters one goes on and
    // the rest wait again.
    isUpdating = true;
    CumulativeProgress& update = tracker->RegisterOperation();

    std::vector<std::string> unneeded = ScenesToUnload();
    CumulativeProgress& unloading = update.StartSubprogress(unloadingShare);
    if (HasActiveScene(unneeded)) {
        scenes.SetActive(Core::Scene());
        co_await NextFrame();
    }
    for (const std::string& name : unneeded) {
        Log::InfoFormat("Unloading scene '{0}'", name);
        engine::Answer<> answer = scenes.Unload(name);
        while (!answer.IsDone()) co_await NextFrame();
        unloading.Add(1.f / float(unneeded.size()));
    }
    update.FinishSubprogress();
    if (freesMemory && !unneeded.empty()) co_await TryFreeMemory();
    update.Add(memoryShare);

    std::vector<std::string> missing = ScenesToLoad();
    CumulativeProgress& loading = update.StartSubprogress(loadingShare);
    // Covers a wanted scene that is loaded already and so is not in the list below.
    ActivateIfLoaded(sceneToActivate);
    for (const std::string& name : missing) {
        Log::InfoFormat("Loading scene '{0}' additively.", name);
        CumulativeProgress& one = loading.StartSubprogress(1.f / float(missing.size()));
        engine::Answer<Handle<engine::Scene>> answer =
            scenes.Load(name, LoadMode::Beside, engine::LoadPriority::High);
        while (!answer.IsDone()) {
            one.SetProgress(answer.Progress());
            co_await NextFrame();
        }
        // The entry is looked up afresh because a Lock during the wait may have moved the entries.
        // A failed scene is skipped until Lock clears the flag.
        EntryOf(name).hasFailed = !answer.Succeeded();
        if (name == sceneToActivate) ActivateIfLoaded(name);
        loading.FinishSubprogress();
    }
    update.FinishSubprogress();
    if (!missing.empty()) ScenesWereLoaded.Raise();
    tracker->UnregisterOperation(update);
    isUpdating = false;
}

// What is let go in one frame is freed at its end.
Routine RequiredScenes::TryFreeMemory() {
    co_await NextFrame();
    engine::Answer<> freed = resources.FreeUnused();
    do co_await NextFrame();
    while (!freed.IsDone());
}

} // namespace Nembrio::States
