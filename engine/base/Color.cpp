/*
 * Converts colours to and from hue, saturation and value, and to and from hexadecimal text.
 */
#include "engine/base/Color.h"

#include <charconv>

namespace engine {

Color Color::FromHsv(float hue, float saturation, float value) {
    // Each channel is the same curve around the colour circle, shifted by its offset. At hue 0 red
    // has place 5 and keeps the full value, while green at 3 and blue at 1 lose the whole
    // saturation.
    auto channel = [&](float offset) {
        float place = Repeat(hue * 6 + offset, 6);
        return value * (1 - saturation * Clamp01(std::min(place, 4 - place)));
    };
    return {channel(5), channel(3), channel(1)};
}

Vector3 Color::ToHsv() const {
    float value = std::max({r, g, b});
    float range = value - std::min({r, g, b});
    // Greys have no hue, and black would divide by zero below.
    if (range <= 0) return {0, 0, value};
    // Red sits at 0, green at 2 and blue at 4 of 6. For (1, 0, 0.5) this gives -0.5, which Repeat
    // wraps to a hue of about 0.917.
    float hue = value == r ? (g - b) / range : value == g ? 2 + (b - r) / range : 4 + (r - g) / range;
    return {Repeat(hue / 6, 1), range / value, value};
}

std::optional<Color> Color::FromHex(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    uint32_t bits = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
    // Empty text, a stray character or a number beyond 32 bits is refused here.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if (text.size() == 3 || text.size() == 6) {
        bits = text.size() == 3 ? bits << 4 | 0xF : bits << 8 | 0xFF;
    } else if (text.size() != 4 && text.size() != 8) {
        return {};
    }
    if (text.size() < 6) {
        // Moves each digit into its own byte and doubles it: "F80" is 0xF80F with alpha, spreads
        // to 0x0F08000F and becomes 0xFF8800FF.
        bits = ((bits & 0xF000) << 12 | (bits & 0xF00) << 8 | (bits & 0xF0) << 4 | (bits & 0xF)) * 0x11;
    }
    return Color32{static_cast<uint8_t>(bits >> 24), static_cast<uint8_t>(bits >> 16),
                   static_cast<uint8_t>(bits >> 8), static_cast<uint8_t>(bits)};
}

std::string Color::ToHex(bool withAlpha) const {
    constexpr char digits[] = "0123456789ABCDEF";
    Color32 c = To32();
    std::string text;
    for (uint8_t byte : {c.r, c.g, c.b, c.a}) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    if (!withAlpha) text.resize(6);
    return text;
}

} // namespace engine
