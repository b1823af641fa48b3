/*
 * Turns collider visits and the passing of time into calls that are set up as data through the
 * described fields. TriggerAction counts visitors by tag, ActionTrigger sends its three kinds of
 * event through Act, which limits their rate, and UniversalTrigger passes method names to another
 * object. DelayedAction needs no visitor, only its start.
 */
#include "game/spare/ActionTriggers.h"

#include "engine/physics/Collider.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TriggerAction) {
    c.Base<Component>().FIELD(playerTag).FIELD(onTriggerEnter).FIELD(onTriggerExit);
}
DESCRIBE(ActionTrigger) {
    c.Base<TriggerObject>().FIELD(onEnterEvents).FIELD(onExitEvents).FIELD(onStayEvents);
    c.FIELD(OnEnterResetDelay).FIELD(OnExitResetDelay).FIELD(OnStayResetDelay);
    c.FIELD(blockOnEnter).FIELD(blockOnExit).FIELD(blockOnStay);
}
DESCRIBE(DelayedAction) {
    c.Base<Component>().FIELD(delay).FIELD(action);
}
DESCRIBE(UniversalTrigger) {
    c.Base<Component>().FIELD(AnimObject);
}

void TriggerAction::OnTriggerEnter(Handle<Collider> other) {
    // The tag is checked first, so other colliders are never counted as inside.
    if (isCurrentPlayerVehicle(*other) && inside.Enter(*this, other)) onTriggerEnter.Run();
}

void TriggerAction::OnTriggerExit(Handle<Collider> other) {
    if (inside.Leave(*this, other)) onTriggerExit.Run();
}

bool TriggerAction::isCurrentPlayerVehicle(const Collider& collider) const {
    return collider.Object().Tag() == playerTag;
}

void ActionTrigger::OnCreated() {
    TriggerObject::OnCreated();
    using Self = ActionTrigger;
    auto enter = [this](Handle<Collider>) { Act(onEnterEvents, OnEnterResetDelay, &Self::blockOnEnter); };
    auto exit = [this](Handle<Collider>) { Act(onExitEvents, OnExitResetDelay, &Self::blockOnExit); };
    auto stay = [this](Handle<Collider>) { Act(onStayEvents, OnStayResetDelay, &Self::blockOnStay); };
    TriggerEnter.Add(this, enter);
    TriggerExit.Add(this, exit);
    TriggerStay.Add(this, stay);
}

// The pointer to member lets one method serve three separate flags, so blocking one kind leaves
// the others free.
void ActionTrigger::Act(const Nembrio::Events::Event<>& calls, float delay, bool ActionTrigger::*isBlocked) {
    if (this->*isBlocked) return;
    // Set before the calls run, so a call that leads back here finds its kind blocked.
    this->*isBlocked = delay != 0;
    if (delay > 0)
        Core::TarselHost()->InvokeAfter({this, [this, isBlocked] { this->*isBlocked = false; }}, delay);
    calls.Execute();
}

void DelayedAction::OnStarted() {
    Core::TarselHost()->InvokeAfter({this, [this] { action.Execute(); }}, delay);
}

void UniversalTrigger::Tell(const Collider& visitor, const char* method) {
    if (AnimObject && visitor.Object().Tag() == "Player") AnimObject->Send(method);
}

} // namespace Lotmark
