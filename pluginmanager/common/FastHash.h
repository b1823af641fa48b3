#pragma once

#include <string>
#include <string_view>

namespace PM {

// Short digests by which servers know texts of the game.
class FastHash {
public:
    static std::string
    GenerateFastUniqueHash(std::string_view text); // differs from installation to installation
    static std::string GenerateFastHash(std::string_view text) { return Md5Sum(text); }
    static std::string Md5Sum(std::string_view text); // 32 lower-case hex digits
};

} // namespace PM
