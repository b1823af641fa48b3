/*
 * Encrypts, signs and checks data through OpenSSL. Both AES directions run through RunAes; RSA
 * keys travel as Base64 text, which KeyText writes and ReadKey parses again for each signature.
 * Data that cannot be decrypted or verified gives none or false, while wrong sizes and a failure
 * to encrypt or sign throw CheckFailed.
 */
#include "engine/base/Cipher.h"

#include "engine/base/Base64.h"
#include "engine/base/Check.h"

#include <openssl/evp.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

namespace engine {

namespace {

// The freeing function is part of the type, so one template serves each kind of OpenSSL object and
// its pointer stores no deleter.
template <auto free>
struct Freed {
    template <class T>
    void operator()(T* object) const {
        free(object);
    }
};
using CipherContext = std::unique_ptr<EVP_CIPHER_CTX, Freed<EVP_CIPHER_CTX_free>>;
using DigestContext = std::unique_ptr<EVP_MD_CTX, Freed<EVP_MD_CTX_free>>;
using Key = std::unique_ptr<EVP_PKEY, Freed<EVP_PKEY_free>>;

std::optional<Bytes> RunAes(ByteView data, ByteView key, ByteView salt, bool encrypt) {
    // OpenSSL gets bare pointers and reads 16 bytes from each, whatever their real length.
    Check(key.size() == 16 && salt.size() == 16, "AES needs a key and a salt of 16 bytes each");
    CipherContext context(EVP_CIPHER_CTX_new());
    // Padding adds 1 to 16 bytes. Encrypting 20 bytes takes a buffer of 36, of which the update
    // fills 16 and the final block 16 more, so 32 remain after the resize.
    Bytes out(data.size() + 16);
    int body = 0;
    int end = 0;
    bool done =
        EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, key.data(), salt.data(), encrypt) &&
        EVP_CipherUpdate(context.get(), out.data(), &body, data.data(), static_cast<int>(data.size())) &&
        EVP_CipherFinal_ex(context.get(), out.data() + body, &end);
    if (!done) return std::nullopt;
    out.resize(static_cast<std::size_t>(body + end));
    return out;
}

template <class Write>
std::string KeyText(Write write) {
    // Given a null pointer, OpenSSL's writers allocate the buffer themselves; it is released below
    // with their own function.
    unsigned char* bytes = nullptr;
    int size = write(&bytes);
    Check(size > 0, "a key could not be written");
    std::string text = ToBase64(ByteView(bytes, static_cast<std::size_t>(size)));
    OPENSSL_free(bytes);
    return text;
}

Key ReadKey(std::string_view text, bool isPrivate) {
    std::optional<Bytes> bytes = FromBase64(text);
    if (!bytes || bytes->empty()) return nullptr;
    // Parsing moves this pointer forward, so it is a copy and the vector keeps its start.
    const unsigned char* at = bytes->data();
    auto size = static_cast<long>(bytes->size());
    Key key(isPrivate ? d2i_AutoPrivateKey(nullptr, &at, size) : d2i_PUBKEY(nullptr, &at, size));
    // Both parsers accept other kinds of key too. Those give null, just as unreadable or empty
    // text does.
    return key && EVP_PKEY_is_a(key.get(), "RSA") ? std::move(key) : nullptr;
}

} // namespace

Bytes EncryptAes(ByteView plain, ByteView key, ByteView salt) {
    std::optional<Bytes> encrypted = RunAes(plain, key, salt, true);
    Check(encrypted.has_value(), "encrypting failed");
    return *std::move(encrypted);
}

std::optional<Bytes> DecryptAes(ByteView encrypted, ByteView key, ByteView salt) {
    return RunAes(encrypted, key, salt, false);
}

RsaKeys NewRsaKeys() {
    Key key(EVP_RSA_gen(2048));
    Check(key != nullptr, "no RSA key could be made");
    std::unique_ptr<PKCS8_PRIV_KEY_INFO, Freed<PKCS8_PRIV_KEY_INFO_free>> secret(EVP_PKEY2PKCS8(key.get()));
    return {KeyText([&](unsigned char** out) { return i2d_PUBKEY(key.get(), out); }),
            KeyText([&](unsigned char** out) { return i2d_PKCS8_PRIV_KEY_INFO(secret.get(), out); })};
}

bool CheckRsa(ByteView data, ByteView signature, std::string_view publicKey) {
    Key key = ReadKey(publicKey, false);
    if (!key) return false;
    DigestContext context(EVP_MD_CTX_new());
    // Compared with 1 because an error may be negative, which would otherwise count as true.
    return EVP_DigestVerifyInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), signature.data(), signature.size(), data.data(), data.size()) == 1;
}

Bytes SignRsa(ByteView data, std::string_view privateKey) {
    Key key = ReadKey(privateKey, true);
    Check(key != nullptr, "the private key cannot be read");
    DigestContext context(EVP_MD_CTX_new());
    // The largest size a signature can have, 256 bytes for a 2048-bit key. Signing reads it as the
    // room available and replaces it with the length written.
    std::size_t size = static_cast<std::size_t>(EVP_PKEY_get_size(key.get()));
    Bytes signature(size);
    bool done = EVP_DigestSignInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) == 1 &&
                EVP_DigestSign(context.get(), signature.data(), &size, data.data(), data.size()) == 1;
    Check(done, "signing failed");
    signature.resize(size);
    return signature;
}

} // namespace engine
