#pragma once

#include <limits>
#include <string>
#include <string_view>

namespace Nembrio::Utility {

// Short identifiers over 0-9, A-Z and a-z, random or counted up.
class SimpleGuid {
public:
    static std::string NewGuid(int length);
    static std::string FirstGuid(int length) { return std::string(length, '0'); }

    // The one after this, with the last character as the lowest digit: "0z" is followed by "10". Throws
    // std::length_error when it would be longer than the limit.
    static std::string NextGuid(std::string_view previousGuid,
                                int maxLength = std::numeric_limits<int>::max());
    // The same, but begins anew when the previous one is shorter than this.
    static std::string NextGuidOfLength(std::string_view previousGuid, int length);
};

} // namespace Nembrio::Utility
