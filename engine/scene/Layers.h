#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct LayerMask;

// The 32 layers that objects lie on, named in content/layers.xml. Physics and cameras choose by them.
class Layers {
public:
    static int Find(std::string_view name);    // -1 for an unknown name
    static const std::string& Name(int layer); // empty for an unnamed one
    static void Load();

    // A mask as names with blanks between; "All" means every layer.
    static std::string Write(const LayerMask& mask);
    static std::optional<LayerMask> Read(std::string_view text); // none for an unknown name
};

// A set of layers.
struct LayerMask {
    std::uint32_t bits = 0;

    static constexpr LayerMask All() { return {~0u}; }
    static constexpr LayerMask None() { return {0}; }
    static constexpr LayerMask Of(int layer) { return {1u << layer}; }
    static LayerMask Of(std::initializer_list<std::string_view> names); // unknown names count for nothing

    constexpr bool Contains(int layer) const { return bits >> layer & 1; }
    constexpr LayerMask operator|(LayerMask other) const { return {bits | other.bits}; }
    constexpr LayerMask operator&(LayerMask other) const { return {bits & other.bits}; }
    constexpr LayerMask operator~() const { return {~bits}; }
    constexpr bool operator==(const LayerMask&) const = default;
};

} // namespace engine
