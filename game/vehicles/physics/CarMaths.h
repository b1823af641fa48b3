#pragma once

namespace Kordyn {

inline constexpr float kmhPerMetreASecond = 3.6f;

// Zero counts as positive.
constexpr float Sign(float value) {
    return value >= 0 ? 1.0f : -1.0f;
}

// For limits that are computed and may cross, which std::clamp does not allow. The lower one counts first.
constexpr float Limit(float value, float low, float high) {
    return value < low ? low : value > high ? high : value;
}

} // namespace Kordyn
