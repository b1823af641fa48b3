/*
 * Hashes bytes with OpenSSL and spells the digest in hexadecimal, high half of each byte first;
 * the public functions differ only in the method and the letter case of their digits.
 */
#include "engine/base/Hash.h"

#include "engine/base/Check.h"

#include <openssl/evp.h>

namespace engine {

namespace {

std::string Digest(ByteView data, const EVP_MD* method, const char* digits) {
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
    unsigned int size = 0;
    Check(EVP_Digest(data.data(), data.size(), digest.data(), &size, method, nullptr) == 1, "hashing failed");
    std::string text;
    // Only the first size bytes are filled: 16 for MD5, giving 32 digits.
    for (unsigned int i = 0; i < size; ++i) {
        text += digits[digest[i] >> 4];
        text += digits[digest[i] & 15];
    }
    return text;
}

} // namespace

std::string Md5(ByteView data) {
    return Digest(data, EVP_md5(), "0123456789abcdef");
}

std::string Sha1(ByteView data) {
    return Digest(data, EVP_sha1(), "0123456789ABCDEF");
}

std::string Sha256(ByteView data) {
    return Digest(data, EVP_sha256(), "0123456789abcdef");
}

} // namespace engine
