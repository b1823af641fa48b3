#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Wakes and ends components. What becomes active together wakes as one batch: all created hooks, then all
// enabled ones, each by order, then from the top of the tree down.
class ComponentLife {
public:
    // The tree has come to a scene: searches find it as soon as the scene takes part.
    static void Enter(SceneObject& tree);
    static void Enter(Component& component);

    // Brings objects and components in line with the active flags above them.
    static void Wake(std::span<const Ref<SceneObject>> trees);
    static void Wake(SceneObject& tree);
    static void Wake(Component& component);
    static void Sleep(std::span<const Ref<SceneObject>> trees);
    static void Sleep(SceneObject& tree);
    static void Sleep(Component& component);

    // From now on searches find neither it nor anything below; EndMarked ends it with the frame.
    static void Mark(SceneObject& tree);
    static void Mark(Component& component);
    static void FollowParent(SceneObject& tree); // it has a new one, whose fate it shares from now on
    static void EndMarked();

    static void End(std::span<const Ref<SceneObject>> trees);
    static void End(SceneObject& tree); // disabled and destroyed hooks, then everybody's handles read none
    static void End(Component& component);

private:
    using Batch = std::vector<Component*>;

    static void MarkBelow(SceneObject& tree);
    struct Waking { // who must be called, or asked again when the others were
        Batch created;
        Batch enabled;
    };

    static void Activate(SceneObject& tree, Waking& waking);
    static void Activate(Component& component, Waking& waking);
    static void Deactivate(SceneObject& tree, Batch& batch);
    static void Collect(SceneObject& tree, Batch& batch);
    static void Sort(Batch& batch, Hook hook);
    static void RunWaking(Waking& waking);
    static void RunDestroyed(Batch& batch);
    static void EndIdentity(SceneObject& tree);
    static void EndIdentity(Component& component);
};

} // namespace engine
