#pragma once

#include <cstdint>
#include <string>
#include <variant>

namespace Lotmark {

enum class PropertyType : std::int32_t { STRING = 0, BOOL = 1, INT = 2, FLOAT = 3, NONE = 4 };

// What a player property holds, in the order of PropertyType.
using PropertyValue = std::variant<std::string, bool, int, float>;

inline PropertyType TypeOf(const PropertyValue& value) {
    return PropertyType(value.index());
}

// Nought, false or the empty text, which also serves for NONE.
inline PropertyValue ZeroOf(PropertyType type) {
    switch (type) {
    case PropertyType::BOOL: return false;
    case PropertyType::INT: return 0;
    case PropertyType::FLOAT: return 0.0f;
    default: return std::string();
    }
}

} // namespace Lotmark
