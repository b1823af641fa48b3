#pragma once

#include "engine/ui/UiComponent.h"

namespace Nembrio::UI {

class Window;

// Lets a part of a window, such as its background, reach out over the safe area to the edges of the screen.
class SafeAreaStretch final : public engine::UiComponent {
    DESCRIBED(SafeAreaStretch)

public:
    bool alwaysAddSmallPadding = true;
    float smallPadding = 2; // units further out, so that rounding leaves no seam
    bool stretchToTheRight = true;
    bool stretchToTheLeft = true;
    bool stretchToTheTop = true;
    bool stretchToTheBottom = true;

    void Apply(const Window& window);
    static void ApplyAll(const Window& window); // those below it, active or not
};

} // namespace Nembrio::UI
