/*
 * Turns bytes into %XX escapes and back without keeping state. Decoding what was encoded gives the
 * same bytes, since % itself is escaped too.
 */
#include "engine/base/PercentEncoding.h"

#include <charconv>

namespace engine {

std::string PercentEncode(std::string_view text) {
    constexpr const char* digits = "0123456789ABCDEF";
    std::string out;
    for (char letter : text) {
        auto byte = static_cast<unsigned char>(letter);
        // The ASCII test comes first, or the C locale could let isalnum pass bytes from 0x80 up.
        bool plain =
            byte < 0x80 && (std::isalnum(byte) || std::string_view("-._~").find(letter) != std::string::npos);
        if (plain)
            out += letter;
        else
            out.append({'%', digits[byte >> 4], digits[byte & 15]});
    }
    return out;
}

std::string PercentDecode(std::string_view text) {
    std::string out;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char byte = 0;
        const char* digits = text.data() + i + 1;
        // Both digits must be read: in %4G the reader stops after the 4, so the % stays.
        bool encoded = text[i] == '%' && i + 2 < text.size() &&
                       std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
        out += encoded ? static_cast<char>(byte) : text[i];
        if (encoded) i += 2;
    }
    return out;
}

} // namespace engine
