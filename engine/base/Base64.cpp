/*
 * Turns bytes into Base64 and back, three bytes to four letters. Decoding looks letters up in a
 * table built from the encoder's alphabet at compile time, so the two cannot disagree, and gives
 * up at the first letter that does not belong.
 */
#include "engine/base/Base64.h"

namespace engine {

namespace {

constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// The value of each letter, 64 for all that do not belong.
constexpr std::array<std::uint8_t, 256> letterValues = [] {
    std::array<std::uint8_t, 256> values{};
    values.fill(64);
    for (std::size_t i = 0; i < alphabet.size(); ++i)
        values[static_cast<unsigned char>(alphabet[i])] = static_cast<std::uint8_t>(i);
    return values;
}();

} // namespace

std::string ToBase64(ByteView data) {
    // Filled with the padding, so a short last group only overwrites its letters. 4 bytes need (4
    // + 2) / 3 * 4 = 8.
    std::string text((data.size() + 2) / 3 * 4, '=');
    char* out = text.data();
    for (std::size_t i = 0; i < data.size(); i += 3, out += 4) {
        std::size_t count = std::min<std::size_t>(3, data.size() - i);
        std::uint32_t group = static_cast<std::uint32_t>(data[i]) << 16;
        if (count > 1) group |= static_cast<std::uint32_t>(data[i + 1]) << 8;
        if (count > 2) group |= data[i + 2];
        // So many bytes fill one letter more: the single byte 77 gives 19 and 16, \"TQ\", and
        // \"==\" stays.
        for (std::size_t letter = 0; letter <= count; ++letter)
            out[letter] = alphabet[group >> (18 - 6 * letter) & 63];
    }
    return text;
}

std::optional<Bytes> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    // Any further '=' stays among the letters and is refused by the table.
    std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    std::string_view letters = text.substr(0, text.size() - padding);
    Bytes data;
    data.reserve(text.size() / 4 * 3);
    std::uint32_t group = 0;
    int bits = 0;
    for (char letter : letters) {
        std::uint8_t value = letterValues[static_cast<unsigned char>(letter)];
        if (value == 64) return std::nullopt;
        group = group << 6 | value;
        bits += 6;
        if (bits < 8) continue;
        bits -= 8;
        // The cast keeps the 8 bits that are due. After \"TQ\" 12 bits are held: 1232 >> 4 is 77,
        // and the 4 left over are dropped.
        data.push_back(static_cast<std::uint8_t>(group >> bits));
    }
    return data;
}

} // namespace engine
