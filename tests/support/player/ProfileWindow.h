/*
 * Opens the side panel, gives it 25 frames, then presses Profile and waits for the window.
 */
#pragma once

#include "tests/support/player/Player.h"

namespace Lotmark {

// From the street.
inline void OpenProfile(Player& player) {
    player.Tap("SidePanel");
    player.Wait(0.5);
    player.Press("Profile");
    player.WaitFor("UIPlayerProfileWindow");
}

} // namespace Lotmark
