#pragma once

#include "engine/base/Bytes.h"

#include <optional>

namespace engine {

// AES-128-CBC with PKCS#7 padding. Key and salt (the first block) are 16 bytes each.
Bytes EncryptAes(ByteView plain, ByteView key, ByteView salt);
// None when the data was not written with this key and salt, as far as the padding tells.
std::optional<Bytes> DecryptAes(ByteView encrypted, ByteView key, ByteView salt);

// A fresh pair of RSA keys as Base64: SubjectPublicKeyInfo and PKCS#8.
struct RsaKeys {
    std::string publicKey;
    std::string privateKey;
};
RsaKeys NewRsaKeys();

// RSA signatures after PKCS#1 v1.5 over SHA-256. An unreadable key verifies nothing; signing with one throws.
bool CheckRsa(ByteView data, ByteView signature, std::string_view publicKey);
Bytes SignRsa(ByteView data, std::string_view privateKey);

} // namespace engine
