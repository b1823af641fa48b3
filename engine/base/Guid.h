#pragma once

#include "engine/base/Bytes.h"

#include <array>
#include <compare>
#include <optional>

namespace engine {

// A 128-bit id; its text form is "01234567-89ab-cdef-0123-456789abcdef".
struct Guid {
    std::array<std::uint8_t, 16> bytes{}; // in the order of the text form

    // With or without hyphens or braces, in either letter case.
    static std::optional<Guid> Parse(std::string_view text);
    std::string Text() const;

    // The stored order: the first three groups have their lowest byte first.
    static Guid FromStored(std::span<const std::uint8_t, 16> stored);
    std::array<std::uint8_t, 16> ToStored() const;

    auto operator<=>(const Guid&) const = default;
};

// A random one, unlike all others.
Guid NewGuid();

// Random bytes that nobody can foresee, for ids and keys. For play use Random.
Bytes SecureRandomBytes(std::size_t count);

} // namespace engine

template <>
struct std::hash<engine::Guid> {
    std::size_t operator()(const engine::Guid& guid) const noexcept;
};
