#pragma once

#include "engine/base/Vector2.h"

#include <string>
#include <vector>

namespace PM::Testing {

enum class ScreenCorner { TopLeft = 0, BottomLeft = 1, TopRight = 2, BottomRight = 3, None = 4 };

// One stroke of a finger or the mouse through corners of the screen, in a set order.
class CornerStroke {
public:
    // "BL;TL;TR", in any letter case; the last semicolon may be missing. The older names UL, DL, DR and UR
    // work as well. A faulty order is logged, and no stroke fits it.
    void SetSequence(std::string sequence);
    float cornerSize = 0.2f; // of the screen's width and height

    bool FollowTouch(); // each frame; true when the stroke is complete

    ScreenCorner CornerAt(engine::Vector2 place) const; // pixels of the screen from the lower left

private:
    bool Track(engine::Vector2 place);
    void Reset();

    std::vector<ScreenCorner> sequence;
    std::vector<ScreenCorner> entered; // the last ones, at most as many
    ScreenCorner lastCorner = ScreenCorner::None;
};

} // namespace PM::Testing
