#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Event.h"
#include "engine/reflect/Describe.h"
#include "engine/scene/Routine.h"

namespace engine {

class Collider;
class ComponentClass;
class Scene;
class SceneObject;
class Transform;
struct Contact;

// The hooks of a component, to give each its own place in the order of calls: c.Order(Hook::Frame, 40).
enum class Hook {
    Created,
    Enabled,
    Started,
    PhysicsStep,
    Frame,
    LateFrame,
    Disabled,
    Destroyed,
    ContactEnter,
    ContactStay,
    ContactExit,
    TriggerEnter,
    TriggerStay,
    TriggerExit,
    Paused,
    Focus,
    Quitting,
    Count
};

// Something that a scene object is or does. Override the hooks you need: a class is called only for those
// that it or a base overrides. Constructors and destructors do no work; they know no object yet.
class Component : public Described {
    DESCRIBED(Component)

public:
    // The object it hangs on, and that object's place in the world.
    SceneObject& Object() const { return *object; }
    engine::Transform& Transform() const;
    engine::Scene& Scene() const;

    // Switched on itself, and switched on together with its object and all above.
    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled);
    bool IsActive() const { return isActive; }

    void Destroy(float afterSeconds = 0); // at the end of the frame, or later in game time
    void DestroyNow();

    // Runs the routine until its first wait. It ends when this component is destroyed or its object goes
    // inactive, not when only the component is switched off.
    RunningRoutine Start(Routine routine, Delegate<void()> completed = nullptr);
    void StopRoutines();

    // Searches that begin at this component's object; see SceneObject.
    template <class T>
    Handle<T> Get() const;
    template <class T>
    Handle<T> GetAbove() const;
    template <class T>
    Handle<T> GetBelow(bool inactiveToo = false) const;

    virtual void OnCreated() {}     // once, when its object is active for the first time
    virtual void OnEnabled() {}     // each time it becomes active
    virtual void OnStarted() {}     // once, before its first step or frame
    virtual void OnPhysicsStep() {} // 50 times a second of game time
    virtual void OnFrame() {}
    virtual void OnLateFrame() {} // after all frame hooks and routines
    virtual void OnDisabled() {}  // also before it is destroyed
    virtual void OnDestroyed() {}

    virtual void OnContactEnter(const Contact&) {}
    virtual void OnContactStay(const Contact&) {}
    virtual void OnContactExit(const Contact&) {}
    virtual void OnTriggerEnter(Handle<Collider>) {}
    virtual void OnTriggerStay(Handle<Collider>) {}
    virtual void OnTriggerExit(Handle<Collider>) {}

    virtual void OnPaused(bool) {}
    virtual void OnFocus(bool) {}
    virtual void OnQuitting() {}

    // Whether its class overrides the hook.
    bool Handles(Hook hook) const;

private:
    friend class ComponentClass;
    friend class ComponentLife;
    friend class HookList;
    friend class Routines;
    friend class SceneObject;
    friend class Scenes;
    friend class TreeCopy;

    SceneObject* object = nullptr;
    ComponentClass* kind = nullptr;
    RoutineState* firstRoutine = nullptr; // of those that end with it
    std::uint64_t age = 0;                // counts components as they are made
    std::uint32_t listed = 0;             // the hook lists that hold it, a bit each
    bool isEnabled = true;
    bool isActive = false;
    bool isDying = false; // destroyed at the end of the frame
    bool wasCreated = false;
    bool wasStarted = false;
};

} // namespace engine

#include "engine/scene/SceneObject.h"
