/*
 * Supplies the default hooks of a state, which do little more than write a log line, and the
 * Notify methods through which the state's friends run them. A Notify method runs its hooks first,
 * each in a guard of its own, and then raises the matching event, so listeners see a state whose
 * hooks have already run. OnLoaded and OnUnloaded also keep the flag that tells whether the
 * resources are there.
 */
#include "framework/ui/states/State.h"

#include "engine/base/Guarded.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"

namespace Nembrio::States {

using namespace engine;

DESCRIBE(State) {
    c.Base<Described>();
}

void State::ProcessBackRequest() {
    if (Core::UI()) Core::UI()->HideCurrentFocusedWindow();
}

void State::OnCreated() {
    Log::InfoFormat("State '{0}' created.", identifier);
}

// Ends at once, so a state without work of its own adds no wait here.
Routine State::ProcessLoad() {
    co_return;
}

void State::OnLoaded() {
    Log::InfoFormat("State '{0}' loaded.", identifier);
    // The flag lets a sub-state that is ready be entered without loading; an override that leaves
    // out the base call would have it loaded again at the next entry.
    hasResourcesLoaded = true;
}

void State::OnEntered(const Ref<State>&) {
    Log::InfoFormat("State '{0}' entered.", identifier);
}

void State::OnEnter(const Ref<State>&) {
    Log::InfoFormat("State '{0}' entered.", identifier);
}

void State::OnActivated(const Ref<State>&) {
    Log::InfoFormat("State '{0}' activated.", identifier);
}

void State::BecameActive(const Ref<State>&) {
    Log::InfoFormat("State '{0}' became active.", identifier);
}

void State::OnDeactivated(const Ref<State>&) {
    Log::InfoFormat("State '{0}' deactivated.", identifier);
}

void State::BecameInactive(const Ref<State>&) {
    Log::InfoFormat("State '{0}' became inactive.", identifier);
}

void State::OnExited(const Ref<State>&) {
    Log::InfoFormat("State '{0}' exited.", identifier);
}

void State::OnExit(const Ref<State>&) {
    Log::InfoFormat("State '{0}' exited.", identifier);
}

Routine State::ProcessUnload(Ref<State>) {
    co_return;
}

void State::OnDestroyed() {
    Log::InfoFormat("State '{0}' destroyed.", identifier);
}

void State::OnUnloaded() {
    Log::InfoFormat("State '{0}' unloaded.", identifier);
    hasResourcesLoaded = false;
}

void State::NotifyCreated(const std::string& key) {
    // Set before the hook, so that OnCreated and the listeners of Created can already read the
    // key; it replaces what the constructor got.
    identifier = key;
    Guarded("OnCreated of a state", [&] { OnCreated(); });
    Created.Raise();
}

void State::NotifyLoaded() {
    Guarded("OnLoaded of a state", [&] { OnLoaded(); });
    Loaded.Raise();
}

void State::NotifyEntered(const Ref<State>& previous) {
    Guarded("OnEntered of a state", [&] { OnEntered(previous); });
    // Runs even if OnEntered threw, and so does the event below.
    Guarded("OnEnter of a state", [&] { OnEnter(previous); });
    Entered.Raise(previous);
}

void State::NotifyActivated(const Ref<State>& previous) {
    Guarded("OnActivated of a state", [&] { OnActivated(previous); });
    Guarded("BecameActive of a state", [&] { BecameActive(previous); });
    Activated.Raise(previous);
}

void State::NotifyDeactivated(const Ref<State>& current) {
    Guarded("OnDeactivated of a state", [&] { OnDeactivated(current); });
    Guarded("BecameInactive of a state", [&] { BecameInactive(current); });
    Deactivated.Raise(current);
}

void State::NotifyExited(const Ref<State>& next) {
    Guarded("OnExited of a state", [&] { OnExited(next); });
    Guarded("OnExit of a state", [&] { OnExit(next); });
    Exited.Raise(next);
}

void State::NotifyDestroyed() {
    Guarded("OnDestroyed of a state", [&] { OnDestroyed(); });
    Destroyed.Raise();
}

void State::NotifyUnloaded() {
    Guarded("OnUnloaded of a state", [&] { OnUnloaded(); });
    Unloaded.Raise();
}

} // namespace Nembrio::States
