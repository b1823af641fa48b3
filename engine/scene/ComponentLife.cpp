/*
 * Takes components through waking, sleeping and ending. The active flags of whole trees change
 * first and the components concerned are gathered in batches; then the hooks run, sorted by order.
 * Since any hook may switch, wake or destroy others, each component's state is looked at again
 * just before its call. Ending goes through sleep, the destroyed hooks and at last the loss of
 * identity. Mark only notes what is to end; EndMarked does it when the frame is over.
 */
#include "engine/scene/ComponentLife.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/HookList.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

std::vector<Handle<SceneObject>> markedObjects;
std::vector<Handle<Component>> markedComponents;

} // namespace

void ComponentLife::Enter(SceneObject& tree) {
    for (const Ref<Component>& component : tree.components) Enter(*component);
    for (const Ref<SceneObject>& child : tree.children) Enter(*child);
}

void ComponentLife::Enter(Component& component) {
    // EndIdentity counts the component as dead in these same lists, so the two must stay a pair.
    for (LiveComponents* list : component.kind->Lists()) list->Add(component);
}

void ComponentLife::Wake(std::span<const Ref<SceneObject>> trees) {
    Waking waking;
    for (const Ref<SceneObject>& tree : trees) Activate(*tree, waking);
    RunWaking(waking);
}

void ComponentLife::Wake(SceneObject& tree) {
    Ref<SceneObject> held(&tree);
    Wake({&held, 1});
}

void ComponentLife::Wake(Component& component) {
    Waking waking;
    Activate(component, waking);
    RunWaking(waking);
}

void ComponentLife::Sleep(std::span<const Ref<SceneObject>> trees) {
    Batch batch;
    // All flags fall before the first hook runs, so no OnDisabled sees a tree that is half
    // switched off.
    for (const Ref<SceneObject>& tree : trees) Deactivate(*tree, batch);
    Sort(batch, Hook::Disabled);
    // A hook may switch its object on again; who has not been told by then goes on as if nothing happened.
    for (Component* component : batch) {
        if (!component->object->isActive) Sleep(*component);
    }
    // A pass of its own: routines end only after everybody's OnDisabled, and an object that a hook
    // has switched on again keeps them.
    for (Component* component : batch) {
        if (!component->object->isActive) Routines::EndAllOf(*component);
    }
}

void ComponentLife::Sleep(SceneObject& tree) {
    Ref<SceneObject> held(&tree);
    Sleep({&held, 1});
}

void ComponentLife::Sleep(Component& component) {
    if (!component.isActive) return;
    // Falls before the hook, so a Sleep from within OnDisabled returns at once and the hook isn't
    // called twice. The hook lists aren't touched here; they drop the component in their next run.
    component.isActive = false;
    if (!component.Handles(Hook::Disabled)) return;
    HookCalls::Run(component, "OnDisabled", [&component] { component.OnDisabled(); });
}

void ComponentLife::Activate(SceneObject& tree, Waking& waking) {
    // Nothing here looks at the parent, so the caller must know that it is active. A child that is
    // switched off itself keeps everything below it asleep.
    if (!tree.isActiveSelf || tree.isActive) return;
    tree.isActive = true;
    for (const Ref<Component>& component : tree.components) Activate(*component, waking);
    for (const Ref<SceneObject>& child : tree.children) Activate(*child, waking);
}

// A large scene wakes in one frame, so those without hooks are done with at first sight.
void ComponentLife::Activate(Component& component, Waking& waking) {
    const ComponentClass& kind = *component.kind;
    // Without an OnCreated it counts as created right away, because RunDestroyed calls OnDestroyed
    // only for those that were created.
    if (component.wasCreated || !kind.Handles(Hook::Created))
        component.wasCreated = true;
    else
        waking.created.push_back(&component);
    // One that has only OnDisabled waits for its turn too. Were it active already, an OnCreated of
    // this batch that switches its object off would bring it an OnDisabled before the enabled
    // hooks had begun.
    if (!component.isEnabled || kind.Handles(Hook::Enabled) || kind.Handles(Hook::Disabled)) {
        waking.enabled.push_back(&component);
    } else if (!component.isActive) {
        component.isActive = true;
        HookList::AddToAll(component);
    }
}

void ComponentLife::Deactivate(SceneObject& tree, Batch& batch) {
    // What is inactive already has been told before, so the walk stops there.
    if (!tree.isActive) return;
    tree.isActive = false;
    for (const Ref<Component>& component : tree.components) batch.push_back(component.Get());
    for (const Ref<SceneObject>& child : tree.children) Deactivate(*child, batch);
}

void ComponentLife::Collect(SceneObject& tree, Batch& batch) {
    for (const Ref<Component>& component : tree.components) batch.push_back(component.Get());
    for (const Ref<SceneObject>& child : tree.children) Collect(*child, batch);
}

void ComponentLife::Sort(Batch& batch, Hook hook) {
    auto byOrder = [hook](const Component* a, const Component* b) {
        return a->kind->Order(hook) < b->kind->Order(hook);
    };
    // Stable, so that with equal orders the walk's sequence remains, parents before children.
    // Where all orders are equal, the check spares the sort.
    if (!std::ranges::is_sorted(batch, byOrder)) std::ranges::stable_sort(batch, byOrder);
}

void ComponentLife::RunWaking(Waking& waking) {
    Sort(waking.created, Hook::Created);
    for (Component* component : waking.created) {
        // An earlier hook may have destroyed it, woken it in a batch of its own or switched off
        // its object. In the last case wasCreated stays false, and OnCreated comes with the next
        // waking.
        if (component->IsDestroyed() || component->wasCreated || !component->object->isActive) continue;
        component->wasCreated = true;
        HookCalls::Run(*component, "OnCreated", [component] { component->OnCreated(); });
    }
    Sort(waking.enabled, Hook::Enabled);
    for (Component* component : waking.enabled) {
        if (component->IsDestroyed() || component->isActive) continue;
        if (!component->isEnabled || !component->object->isActive) continue;
        // Set before the hook, so that a component which switches itself off in OnEnabled is put
        // to sleep properly and gets its OnDisabled.
        component->isActive = true;
        HookList::AddToAll(*component);
        if (!component->Handles(Hook::Enabled)) continue;
        HookCalls::Run(*component, "OnEnabled", [component] { component->OnEnabled(); });
    }
}

void ComponentLife::RunDestroyed(Batch& batch) {
    Sort(batch, Hook::Destroyed);
    for (Component* component : batch) {
        Sleep(*component); // a hook may have woken it again
        // Who never woke has no OnCreated to answer, so it gets no OnDestroyed either. Clearing
        // the flag before the call keeps a nested end from calling the hook again.
        if (component->IsDestroyed() || !component->wasCreated) continue;
        component->wasCreated = false;
        if (!component->Handles(Hook::Destroyed)) continue;
        HookCalls::Run(*component, "OnDestroyed", [component] { component->OnDestroyed(); });
    }
}

void ComponentLife::Mark(SceneObject& tree) {
    // Noted even if it is dying with its parent already: FollowParent must be able to tell its own
    // mark from an inherited one. Being listed twice does no harm, since the second handle reads
    // none.
    markedObjects.push_back(&tree);
    if (!tree.isDying) MarkBelow(tree);
}

void ComponentLife::FollowParent(SceneObject& tree) {
    if (tree.parent && tree.parent->isDying) return MarkBelow(tree);
    // One that is listed itself stays dying wherever it moves. Otherwise the mark came from the
    // old parent and is lifted, here and below, down to children that are listed themselves.
    if (!tree.isDying ||
        std::ranges::find(markedObjects, &tree, &Handle<SceneObject>::Get) != markedObjects.end())
        return;
    tree.isDying = false;
    for (const Ref<SceneObject>& child : tree.children) FollowParent(*child);
}

void ComponentLife::MarkBelow(SceneObject& tree) {
    tree.isDying = true;
    for (const Ref<SceneObject>& child : tree.children) MarkBelow(*child);
}

void ComponentLife::Mark(Component& component) {
    if (component.isDying) return;
    component.isDying = true;
    markedComponents.push_back(&component);
}

void ComponentLife::EndMarked() {
    // The list is taken away before the loop, since hooks may mark more meanwhile. Such components
    // wait for the next frame's end; objects marked by the hooks of this first loop are still
    // ended by the second.
    for (const Handle<Component>& component : std::exchange(markedComponents, {})) {
        if (component) component->DestroyNow();
    }
    for (const Handle<SceneObject>& object : std::exchange(markedObjects, {})) {
        if (object) object->DestroyNow();
    }
}

void ComponentLife::End(std::span<const Ref<SceneObject>> trees) {
    std::vector<Ref<SceneObject>> held(trees.begin(), trees.end()); // their hooks may change the list
    Sleep(held);
    Batch all;
    for (const Ref<SceneObject>& tree : held) {
        if (tree) Collect(*tree, all);
    }
    RunDestroyed(all);
    // Only after the destroyed hooks of all trees, so that in them the components can still reach
    // each other through handles.
    for (const Ref<SceneObject>& tree : held) {
        if (tree) EndIdentity(*tree);
    }
}

void ComponentLife::End(SceneObject& tree) {
    Ref<SceneObject> held(&tree);
    End({&held, 1});
}

void ComponentLife::End(Component& component) {
    Batch batch{&component};
    RunDestroyed(batch);
    EndIdentity(component);
}

void ComponentLife::EndIdentity(SceneObject& tree) {
    for (const Ref<Component>& component : tree.components) {
        if (component) EndIdentity(*component);
    }
    for (const Ref<SceneObject>& child : tree.children) {
        if (child) EndIdentity(*child);
    }
    // Last, because components and children are reached through the object.
    tree.EndLife();
}

void ComponentLife::EndIdentity(Component& component) {
    Routines::EndAllOf(component);
    component.EndLife();
    // Enter is for trees that have come to a scene. Counting others would report more dead than
    // the lists hold.
    if (!component.object->scene) return;
    for (LiveComponents* list : component.kind->Lists()) list->CountDead();
}

} // namespace engine
