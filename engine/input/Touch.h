#pragma once

#include "engine/base/Vector2.h"

namespace engine {

enum class TouchPhase { Began = 0, Moved = 1, Stationary = 2, Ended = 3, Cancelled = 4 };

// A finger on the screen, or the primary mouse button while it is down. Pixels of the screen from the lower
// left.
struct Touch {
    int id = 0; // the lowest free number; free again in the frame after the end
    TouchPhase phase = TouchPhase::Began;
    Vector2 position;
    Vector2 movement; // since the last frame

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
};

} // namespace engine
