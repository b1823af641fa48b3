#pragma once

#include <cstdint>

namespace engine {

// What a face of a model is made of. The alpha of its vertex colours carries the kind, so that a whole car or
// house is one mesh with one material; the shaders decide by it what tints and what glows.
enum class SurfaceKind : uint8_t {
    Plain = 0,        // has the vertex colour
    Paint = 1,        // tinted by _Color; also every mesh without vertex colours
    BrakeLamp = 2,    // glows by _Intensity
    Rim = 3,          // tinted by _RimColor
    Brake = 4,        // tinted by _BrakeColor
    Tyre = 5,         // dull black
    Shiny = 6,        // chrome and varnish: vertex colour that mirrors the sky
    Window = 7,       // mirrors the sky by day, some glow at night
    Lamp = 8,         // glows at night
    SignalRed = 9,    // the three lamps of a traffic light, lit by red, green and blue of _Color
    SignalGreen = 10, //
    SignalAmber = 11, //
    Contrast = 12,    // varnish in the vertex colour, but black on a car that is painted as light as it
};

// Sixteen kinds fit into the alpha byte; full alpha is Plain. A shader reads int((1 - alpha) * 15.9375 +
// 0.5).
constexpr uint8_t ToAlpha(SurfaceKind kind) {
    return static_cast<uint8_t>(255 - static_cast<int>(kind) * 16);
}
constexpr SurfaceKind KindOfAlpha(uint8_t alpha) {
    return static_cast<SurfaceKind>((255 - alpha + 8) / 16);
}

} // namespace engine
