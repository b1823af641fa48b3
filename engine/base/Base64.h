#pragma once

#include "engine/base/Bytes.h"

#include <optional>

namespace engine {

// Standard alphabet, padded, without line breaks.
std::string ToBase64(ByteView data);
inline std::string ToBase64(std::string_view text) {
    return ToBase64(AsBytes(text));
}

// None for a text with any other character, a blank included, or with wrong padding.
std::optional<Bytes> FromBase64(std::string_view text);

} // namespace engine
