#pragma once

#include "engine/base/Bytes.h"

namespace engine {

// Digests as hexadecimal text. Stored data and servers depend on the letter case of each.
std::string Md5(ByteView data);    // 32 lower-case digits
std::string Sha1(ByteView data);   // 40 upper-case digits
std::string Sha256(ByteView data); // 64 lower-case digits

inline std::string Md5(std::string_view text) {
    return Md5(AsBytes(text));
}
inline std::string Sha1(std::string_view text) {
    return Sha1(AsBytes(text));
}
inline std::string Sha256(std::string_view text) {
    return Sha256(AsBytes(text));
}

} // namespace engine
