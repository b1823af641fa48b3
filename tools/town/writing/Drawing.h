#pragma once

#include "tools/content/Picture.h"
#include "tools/town/geometry/Region.h"

namespace town {

// A flat picture of the land about the origin, with +z up and smooth edges.
class Drawing {
public:
    Drawing(const Vector2& metres, float pixelsPerMetre, engine::Color32 background);

    // The alpha of a colour lets through what is there.
    void Fill(const Region& region, engine::Color32 color);
    void Stroke(const Vector2& from, const Vector2& to, float width, engine::Color32 color);
    // Plain letters, to the right of the point.
    void Write(const Vector2& at, std::string text, int pixelsPerDot, engine::Color32 color);

    content::Picture picture;

private:
    Vector2 PixelOf(const Vector2& point) const;
    void Blend(int x, int y, engine::Color32 color, float share);

    float scale; // pixels for each metre
};

} // namespace town
