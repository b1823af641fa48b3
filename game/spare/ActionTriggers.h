#pragma once

#include "engine/scene/Calls.h"
#include "framework/core/events/Event.h"
#include "game/world/triggers/TriggerObject.h"

// Triggers whose effect a designer names in a template.

namespace Lotmark {

// Makes its calls when the first collider with the tag has entered, and when the last has left.
class TriggerAction : public engine::Component {
    DESCRIBED(TriggerAction)

public:
    std::string playerTag; // of the collider's own object
    engine::Calls onTriggerEnter, onTriggerExit;

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

protected:
    virtual bool isCurrentPlayerVehicle(const engine::Collider& collider) const;

private:
    TriggerVisitors inside;
};

// Makes its calls when the player comes, stays and goes, each kind no more often than its delay allows.
class ActionTrigger final : public TriggerObject {
    DESCRIBED(ActionTrigger)

public:
    Nembrio::Events::Event<> onEnterEvents, onExitEvents, onStayEvents;
    // Seconds. With 0 a kind is never blocked, below 0 it comes only once.
    float OnEnterResetDelay = 1, OnExitResetDelay = 1, OnStayResetDelay = 1;
    bool blockOnEnter = false, blockOnExit = false, blockOnStay = false;

    void OnCreated() override;

private:
    void Act(const Nembrio::Events::Event<>& calls, float delay, bool ActionTrigger::*isBlocked);
};

// Makes its calls once, some time after its start.
class DelayedAction final : public engine::Component {
    DESCRIBED(DelayedAction)

public:
    float delay = 0; // seconds
    Nembrio::Events::Event<> action;

    void OnStarted() override;
};

// Calls "AnimationStart" and "AnimationBack" on the components of an object as the player comes and goes.
class UniversalTrigger final : public engine::Component {
    DESCRIBED(UniversalTrigger)

public:
    engine::Handle<engine::SceneObject> AnimObject;

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override { Tell(*other, "AnimationStart"); }
    void OnTriggerExit(engine::Handle<engine::Collider> other) override { Tell(*other, "AnimationBack"); }

private:
    void Tell(const engine::Collider& visitor, const char* method);
};

} // namespace Lotmark
