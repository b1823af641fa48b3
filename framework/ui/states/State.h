#pragma once

#include "engine/base/Event.h"
#include "engine/reflect/Describe.h"
#include "engine/scene/Routine.h"

namespace Nembrio::States {

// One part of the game, such as the menu or the drive. The configuration "states" names its class and its
// scenes; the state service makes it and calls the hooks. What a hook throws is logged and the switch goes
// on.
class State : public engine::Described {
    DESCRIBED(State)

public:
    const std::string& Identifier() const { return identifier; }
    const std::string& Key() const { return identifier; }
    bool HasResourcesLoaded() const { return hasResourcesLoaded; }

    // Each follows the hooks of its name. The argument is the other state of the change.
    engine::Event<> Created;
    engine::Event<> Loaded;
    engine::Event<engine::Ref<State>> Entered;
    engine::Event<engine::Ref<State>> Activated;
    engine::Event<engine::Ref<State>> Deactivated;
    engine::Event<engine::Ref<State>> Exited;
    engine::Event<> Destroyed;
    engine::Event<> Unloaded;

    virtual void ProcessBackRequest(); // hides the focused window

protected:
    explicit State(std::string identifier = "") : identifier(std::move(identifier)) {}

    // In the order of a life. Overrides of OnLoaded and OnUnloaded call the base.
    virtual void OnCreated();
    virtual engine::Routine ProcessLoad(); // its scenes are there, the loading window is still up
    virtual void OnLoaded();
    virtual void OnEntered(const engine::Ref<State>& previousState);
    virtual void OnEnter(const engine::Ref<State>& previousState);
    virtual void OnActivated(const engine::Ref<State>& previousActiveState); // again after each sub-state
    virtual void BecameActive(const engine::Ref<State>& previousActiveState);
    virtual void OnDeactivated(const engine::Ref<State>& currentActiveState);
    virtual void BecameInactive(const engine::Ref<State>& currentActiveState);
    virtual void OnExited(const engine::Ref<State>& nextState);
    virtual void OnExit(const engine::Ref<State>& nextState);
    virtual engine::Routine ProcessUnload(engine::Ref<State> loadedState); // its scenes are still there
    virtual void OnDestroyed(); // the service lets go of it; a reload still uses the object afterwards
    virtual void OnUnloaded();

private:
    friend class StateLoader;
    friend class StateService;

    // The hooks, then the event.
    void NotifyCreated(const std::string& key);
    void NotifyLoaded();
    void NotifyEntered(const engine::Ref<State>& previous);
    void NotifyActivated(const engine::Ref<State>& previous);
    void NotifyDeactivated(const engine::Ref<State>& current);
    void NotifyExited(const engine::Ref<State>& next);
    void NotifyDestroyed();
    void NotifyUnloaded();

    std::string identifier;
    bool hasResourcesLoaded = false;
};

} // namespace Nembrio::States
