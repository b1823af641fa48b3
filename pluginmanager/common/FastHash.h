#pragma once

#include <string>
#include <string_view>

namespace PM {

// Short digests of texts, which name flags in the preferences.
class FastHash {
public:
    // By the rules that the local parameters choose; until those are read it is the plain digest.
    static std::string GenerateFastUniqueHash(std::string_view text);
    static std::string GenerateFastHash(std::string_view text) { return Md5Sum(text); }
    static std::string Md5Sum(std::string_view text); // 32 lower-case hex digits

    // How the oldest versions did it: 44 characters, folded from the text and a salt.
    static std::string Fold(std::string_view text);
};

} // namespace PM
