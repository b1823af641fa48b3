#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Selectable;
}
namespace Nembrio::UI {
class KeyHint;
}

namespace Tutorials {

// Keeps keys and gamepad to a few controls: the selection cannot leave them, and no shortcut presses a
// button.
class InputFence {
public:
    // In each late frame, after the windows have chosen their own selection. Without controls nothing is
    // pressed at all.
    void KeepTo(const std::vector<engine::Handle<engine::Selectable>>& controls);
    void Lift();

private:
    void MuteShortcuts();

    bool isUp = false;
    bool hadControls = false;
    engine::Handle<engine::Selectable> lastInside;
    std::vector<engine::Handle<Nembrio::UI::KeyHint>> mutedShortcuts;
};

} // namespace Tutorials
