#pragma once

#include "engine/base/Number.h"

#include <cmath>

namespace PM {

// A number in a document or a parameter. "nan" and "inf" are none: no rest could be measured with them.
inline std::optional<float> NumberIn(std::string_view text) {
    std::optional<float> number = engine::ParseFloat(text);
    return number && std::isfinite(*number) ? number : std::nullopt;
}

} // namespace PM
