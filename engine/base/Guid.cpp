/*
 * Makes, reads and writes 128-bit ids. Parse and Text use the written order of the bytes, while
 * ToStored and FromStored change to and from the order with the first three groups reversed.
 * NewGuid marks 16 bytes from SecureRandomBytes as a version 4 id.
 */
#include "engine/base/Guid.h"

#include "engine/base/Check.h"

#include <charconv>
#include <openssl/rand.h>

namespace engine {

std::optional<Guid> Guid::Parse(std::string_view text) {
    // 38 is the hyphenated form of 36 plus two braces; braces around 32 bare digits are refused.
    if (text.size() == 38 && text.front() == '{' && text.back() == '}') text = text.substr(1, 36);
    bool hyphens = text.size() == 36;
    if (!hyphens && text.size() != 32) return std::nullopt;
    Guid guid;
    const char* at = text.data();
    for (std::size_t i = 0; i < guid.bytes.size(); ++i, at += 2) {
        bool groupStarts = i == 4 || i == 6 || i == 8 || i == 10;
        // The test itself moves past the hyphen, so at stands on the byte's first digit
        // afterwards.
        if (hyphens && groupStarts && *at++ != '-') return std::nullopt;
        // from_chars is content with one digit; comparing the end demands both.
        if (std::from_chars(at, at + 2, guid.bytes[i], 16).ptr != at + 2) return std::nullopt;
    }
    return guid;
}

std::string Guid::Text() const {
    constexpr const char* digits = "0123456789abcdef";
    std::string text;
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
        text += digits[bytes[i] >> 4];
        text += digits[bytes[i] & 15];
    }
    return text;
}

std::array<std::uint8_t, 16> Guid::ToStored() const {
    std::array<std::uint8_t, 16> stored = bytes;
    // The group 01234567 is stored as 67 45 23 01.
    std::reverse(stored.begin(), stored.begin() + 4);
    std::reverse(stored.begin() + 4, stored.begin() + 6);
    std::reverse(stored.begin() + 6, stored.begin() + 8);
    return stored;
}

Guid Guid::FromStored(std::span<const std::uint8_t, 16> stored) {
    Guid guid;
    std::copy(stored.begin(), stored.end(), guid.bytes.begin());
    guid.bytes = guid.ToStored(); // turning the groups round twice gives the text's order again
    return guid;
}

Guid NewGuid() {
    Bytes random = SecureRandomBytes(16);
    random[6] = static_cast<std::uint8_t>((random[6] & 0x0f) | 0x40); // version 4: random
    // Sets the top two bits to 10, so the fourth group starts with 8, 9, a or b.
    random[8] = static_cast<std::uint8_t>((random[8] & 0x3f) | 0x80);
    Guid guid;
    std::copy(random.begin(), random.end(), guid.bytes.begin());
    return guid;
}

Bytes SecureRandomBytes(std::size_t count) {
    Bytes bytes(count);
    Check(RAND_bytes(bytes.data(), static_cast<int>(count)) == 1, "the system gives no random bytes");
    return bytes;
}

} // namespace engine

std::size_t std::hash<engine::Guid>::operator()(const engine::Guid& guid) const noexcept {
    std::uint64_t halves[2];
    std::memcpy(halves, guid.bytes.data(), sizeof halves);
    // Multiplying one half keeps two equal halves from cancelling to zero.
    return halves[0] ^ halves[1] * 0x9e3779b97f4a7c15u;
}
