#pragma once

#include "engine/base/Vector4.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A colour as it is stored in pictures: 8 bits a channel.
struct Color32 {
    uint8_t r = 0, g = 0, b = 0, a = 255;

    constexpr bool operator==(const Color32&) const = default;
};

// A colour in display values, 0..1 and above for what glows.
struct Color {
    float r = 0, g = 0, b = 0, a = 1;

    static constexpr Color White() { return {1, 1, 1, 1}; }
    static constexpr Color Black() { return {0, 0, 0, 1}; }
    static constexpr Color Clear() { return {0, 0, 0, 0}; }
    static constexpr Color Grey() { return {0.5f, 0.5f, 0.5f, 1}; }
    static constexpr Color Red() { return {1, 0, 0, 1}; }
    static constexpr Color Green() { return {0, 1, 0, 1}; }
    static constexpr Color Blue() { return {0, 0, 1, 1}; }
    static constexpr Color Yellow() { return {1, 1, 0, 1}; }

    constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    constexpr Color() = default;
    constexpr Color(const Color32& c) : r(c.r / 255.0f), g(c.g / 255.0f), b(c.b / 255.0f), a(c.a / 255.0f) {}
    // Hue, saturation and value, each 0..1.
    static Color FromHsv(float hue, float saturation, float value);
    // "RGB", "RGBA", "RRGGBB" or "RRGGBBAA", with or without "#".
    static std::optional<Color> FromHex(std::string_view text);

    constexpr Color32 To32() const { return {ToByte(r), ToByte(g), ToByte(b), ToByte(a)}; }
    constexpr explicit operator Vector4() const { return {r, g, b, a}; }
    // Hue, saturation and value, each 0..1.
    Vector3 ToHsv() const;
    // "RRGGBB", or "RRGGBBAA" with alpha.
    std::string ToHex(bool withAlpha = false) const;
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    constexpr Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr Color operator-(const Color& o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    constexpr bool operator==(const Color&) const = default;

private:
    static constexpr uint8_t ToByte(float value) { return static_cast<uint8_t>(Clamp01(value) * 255 + 0.5f); }
};

} // namespace engine
