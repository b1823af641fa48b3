#pragma once

#include "engine/base/Handle.h"
#include "engine/base/Ref.h"

namespace engine {
class Selectable;
}
namespace Nembrio::UI {
class Window;
}

namespace Lotmark {

// What the windows of daily missions, daily rewards and milestones do alike.
struct GoalWindow {
    static void SlideIn(Nembrio::UI::Window& window);
    static void PointKeysAt(Nembrio::UI::Window& window, engine::Handle<engine::Selectable> control);
    // Ends the frame's work on a claim. Pay and claim lie in different containers, and must be saved as one.
    static void ConfirmClaim();
};

} // namespace Lotmark
