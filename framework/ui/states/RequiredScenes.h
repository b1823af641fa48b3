#pragma once

#include "framework/ui/states/OperationsProgressTracker.h"
#include "framework/ui/states/State.h"

namespace Nembrio::States {

// Knows which state holds which scene, and brings the loaded scenes in line with that.
class RequiredScenes final : public engine::Described {
    DESCRIBED(RequiredScenes)

public:
    // A state holds a scene once, however often it locks it. They load in the order of the last list.
    void Lock(const engine::Ref<State>& holder, const std::vector<std::string>& sceneNames);
    void LockLoaded(const engine::Ref<State>& holder); // of those that were ever required
    void Release(const engine::Ref<State>& holder);    // all that it holds

    // Unloads those that nobody holds, then loads the missing ones. It begins when the update before has
    // ended.
    engine::Routine Update(std::shared_ptr<OperationsProgressTracker> tracker, bool freesMemory,
                           std::string sceneToActivate);
    bool IsUpdating() const { return isUpdating; }

    static engine::Routine TryFreeMemory(); // drops the resources and settings that nobody holds

    engine::Event<> ScenesWereLoaded;

private:
    static constexpr int DefaultPriority = 100;

    struct SceneLoadData {
        std::string name;
        std::vector<engine::Handle<State>> holders;
        int lastAssignedPriority = DefaultPriority; // lower ones load first
        bool hasFailed = false;                     // is not tried again until it is locked anew
    };

    SceneLoadData& EntryOf(const std::string& name);
    std::vector<std::string> ScenesToUnload() const;
    std::vector<std::string> ScenesToLoad() const;

    std::vector<SceneLoadData> entries;
    bool isUpdating = false;
};

} // namespace Nembrio::States
