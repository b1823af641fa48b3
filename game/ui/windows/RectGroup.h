#pragma once

#include "engine/base/Vector2.h"

#include <string>

namespace engine {
class RectTransform;
}

namespace Lotmark {

// A named rectangle of the screen.
struct RectGroup {
    std::string key;
    int groupId = 0; // those with the same number show one message between them
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;
    float anchorX = 0.5f;
    float anchorY = 0.5f;
    float pivotX = 0.5f;
    float pivotY = 0.5f;

    engine::Vector2 Position() const { return {x, y}; }
    engine::Vector2 Size() const { return {width, height}; }
    engine::Vector2 Anchor() const { return {anchorX, anchorY}; }
    engine::Vector2 Pivot() const { return {pivotX, pivotY}; }
    void SetPosition(float newX, float newY);
    void SetPosition(engine::Vector2 position) { SetPosition(position.x, position.y); }

    void Place(engine::RectTransform& rect) const; // gives it all four
};

} // namespace Lotmark
