#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace PM {

// Of the plug-in manager itself. Partners and reports are told.
inline constexpr std::string_view sdkVersion = "2.129.1";

// A version of two to four numbers. One that is missing counts as lower than 0: "1.0" comes before "1.0.0".
struct Version {
    // None when the text is no version.
    static std::optional<Version> Read(std::string_view text);
    std::string ToText() const;

    auto operator<=>(const Version&) const = default;

    std::array<int, 4> numbers{0, 0, -1, -1};
};

} // namespace PM
