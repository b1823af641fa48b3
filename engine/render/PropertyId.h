#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

// The name of a shader property as a small number. Kept in a static constant, so that no frame looks up
// names.
struct PropertyId {
    std::int32_t number = 0; // 0 is no property

    static PropertyId Of(std::string_view name);
    const std::string& Name() const;

    constexpr bool operator==(const PropertyId&) const = default;
};

} // namespace engine

template <>
struct std::hash<engine::PropertyId> {
    std::size_t operator()(engine::PropertyId id) const noexcept { return std::size_t(id.number); }
};
