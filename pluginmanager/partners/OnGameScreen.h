#pragma once

#include "engine/scene/Template.h"

namespace partners {

// Puts something on the game's own screen: into the lowest open window, where keys and gamepad reach it and
// under all that opens over that one, or behind everything else of a screen without windows. None when there
// is no screen.
engine::Handle<engine::SceneObject> CreateOnGameScreen(const engine::Template& shown);
// Who has selected it by keys finds the next one selected, unless he has moved on.
void RemoveFromGameScreen(const engine::Handle<engine::SceneObject>& shown);

} // namespace partners
