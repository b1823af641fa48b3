#pragma once

#include "framework/core/config/PropertyTree.h"

namespace Nembrio {

// For showing one scene or template, and for tests: on this configuration all services start, but the game
// itself does not begin.
inline void LeaveOutMainStates(PropertyTree& config) {
    engine::Ref<PropertyTree> states = config.GetPropertyTree("states");
    if (!states) return;
    states->RemoveProperty("initialState");
    states->RemovePropertyTree("states");
}

} // namespace Nembrio
