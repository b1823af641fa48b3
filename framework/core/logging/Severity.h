#pragma once

#include "engine/reflect/Describe.h"

#include <cstdint>

namespace Nembrio {

// How bad a message is; filters join several.
enum class Severity : std::int32_t { None = 0, Info = 1, Warning = 2, Error = 4, All = 7 };

// What filters let through unless told otherwise: every bit.
constexpr Severity AnySeverity = Severity(0x7FFFFFFF);

constexpr Severity operator|(Severity a, Severity b) {
    return Severity(std::int32_t(a) | std::int32_t(b));
}
// Whether the filter has any of these.
constexpr bool Includes(Severity filter, Severity severity) {
    return (std::int32_t(filter) & std::int32_t(severity)) != 0;
}

} // namespace Nembrio
