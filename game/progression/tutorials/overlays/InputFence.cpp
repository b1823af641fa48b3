/*
 * Confines navigation to the given controls by putting the selection back whenever it has left
 * them. KeepTo runs repeatedly while the fence is up; it also mutes key shortcuts and remembers
 * which, so that Lift can give back just those.
 */
#include "game/progression/tutorials/overlays/InputFence.h"

#include "engine/scene/Scene.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Selectable.h"
#include "framework/ui/kit/KeyHint.h"

namespace Tutorials {

using namespace engine;
using Nembrio::UI::KeyHint;

void InputFence::KeepTo(const std::vector<Handle<Selectable>>& controls) {
    // New controls may belong to a new window, with shortcuts of its own.
    if (!isUp || hadControls == controls.empty()) MuteShortcuts();
    isUp = true;
    hadControls = !controls.empty();

    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    if (!dispatcher) return;
    dispatcher->SetSendsNavigation(!controls.empty());
    if (controls.empty()) return;
    Handle<Selectable> selected =
        dispatcher->Selected() ? dispatcher->Selected()->Get<Selectable>() : nullptr;
    // A selection inside is only noted; one outside returns to the last control used, or to the
    // first if that one is no longer allowed.
    if (std::ranges::count(controls, selected) > 0) {
        lastInside = selected;
        return;
    }
    if (std::ranges::count(controls, lastInside) == 0) lastInside = controls.front();
    lastInside->Select();
}

void InputFence::MuteShortcuts() {
    for (const Handle<KeyHint>& shortcut : scenes.FindAll<KeyHint>(true)) {
        // Only shortcuts that were on are noted, so a repeated call adds none twice and Lift
        // leaves those alone that were off before.
        if (std::exchange(shortcut->presses, false)) mutedShortcuts.push_back(shortcut);
    }
}

void InputFence::Lift() {
    if (!std::exchange(isUp, false)) return;
    for (const Handle<KeyHint>& shortcut : std::exchange(mutedShortcuts, {})) {
        if (shortcut) shortcut->presses = true;
    }
    if (Handle<EventDispatcher> dispatcher = EventDispatcher::Current()) dispatcher->SetSendsNavigation(true);
}

} // namespace Tutorials
