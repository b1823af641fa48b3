#pragma once

#include "engine/base/Rect.h"
#include "engine/render/Texture.h"

namespace engine {

// A part of a texture as the user interface shows it. The border is what does not stretch: left, bottom,
// right, top, in pixels.
class Sprite final : public Resource {
    DESCRIBED(Sprite)

public:
    Sprite() = default;
    // The whole of a texture.
    explicit Sprite(Ref<Texture> texture, Vector2 pivot = {0.5f, 0.5f}, float pixelsPerUnit = 100);

    Rect TextureRect() const; // the rectangle as texture coordinates, 0..1

    std::string name;
    Ref<Texture> texture;
    Rect rect;                    // in pixels of the texture, from its lower left
    Vector2 pivot = {0.5f, 0.5f}; // within the rectangle, 0..1
    float pixelsPerUnit = 100;
    Vector4 border;

    void Destroy() { EndLife(); }
};

} // namespace engine
