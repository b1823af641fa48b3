#pragma once

#include "engine/base/Matrix4.h"

#include <array>

namespace engine {

// A lamp as the shaders read it.
struct LampBlock {
    Vector4 place; // w: range in metres
    Vector4 color; // linear, with the intensity
    Vector4 way;   // where a spot shines; w: cosine of half its cone, -2 for a lamp that shines all around
};

// What all shaders know about the picture, as content/Shaders/frame.glsl has it. Colours of lights are
// linear.
struct FrameBlock {
    static constexpr int maxLamps = 8;
    static constexpr int maxShadowMaps = 4;

    // For places as they lie to the eye, see InPicture in frame.glsl.
    Matrix4 viewProjection;
    Matrix4 toWorld;      // from the picture to a place in the world
    Vector4 eye;          // w: seconds
    Vector4 ahead;        // where the camera looks; w: 1 for an orthographic one
    Vector4 picture;      // width and height in pixels, and 1 divided by each
    Vector4 sunWay;       // towards the sun or moon, as it lights things; w: strength of its shadows
    Vector4 sunColor;     // w: 1 for soft shadows
    Vector4 sunPlace;     // towards where the sun is seen
    Vector4 above;        // light in the shade, from above; w: 1 by day, 0 at night
    Vector4 below;        // and from below
    Vector4 skyTop;       // the sky's colours as amounts of light; w: 0 clear to 1 a storm
    Vector4 skyMiddle;    // a quarter up
    Vector4 skyEdge;      // at the horizon
    Vector4 skySunSide;   // there, but towards the sun
    Vector4 hazeEdge;     // display values; w: mode of the fog
    Vector4 hazeSunSide;  // likewise
    Vector4 fogRange;     // start, end, density; the far plane
    Vector4 counts;       // lamps, shadow maps
    Vector4 shadowEnds;   // metres ahead, where each map ends
    Vector4 shadowTexels; // metres of a pixel of each map
    Vector4 shadowBias;   // towards the light in metres, along the normal in pixels
    std::array<Matrix4, maxShadowMaps> shadowMatrices;
    std::array<LampBlock, maxLamps> lamps;
};

} // namespace engine
