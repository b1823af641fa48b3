/*
 * Derives two keys from one secret, one for aliases and one for messages, so that the two uses
 * never share a key. Close writes a random salt, then the AES-256-GCM ciphertext with its tag;
 * Open reads the same layout and answers with nothing if the secret, the label or the sealed bytes
 * do not match.
 */
#include "engine/online/link/Seal.h"

#include "engine/base/Check.h"
#include "engine/base/Guid.h"

#include <gnutls/crypto.h>
#include <gnutls/gnutls.h>
#include <memory>

namespace engine::online {

namespace {

using Digest = std::array<std::uint8_t, 32>;
constexpr std::size_t SaltSize = 16, TagSize = 16;
constexpr std::array<std::uint8_t, 12> Nonce{}; // each message has a key of its own, made of its salt

Digest KeyedDigest(ByteView key, ByteView bytes) {
    Digest digest;
    Check(gnutls_hmac_fast(GNUTLS_MAC_SHA256, key.data(), key.size(), bytes.data(), bytes.size(),
                           digest.data()) == 0,
          "GnuTLS knows no SHA-256");
    return digest;
}

auto MessageCipher(Digest key) {
    gnutls_datum_t datum{key.data(), unsigned(key.size())};
    gnutls_aead_cipher_hd_t made = nullptr;
    Check(gnutls_aead_cipher_init(&made, GNUTLS_CIPHER_AES_256_GCM, &datum) == 0, "GnuTLS knows no AES");
    return std::shared_ptr<std::remove_pointer_t<gnutls_aead_cipher_hd_t>>(made, gnutls_aead_cipher_deinit);
}

} // namespace

Seal::Seal(ByteView secret)
    : aliasKey(KeyedDigest(secret, AsBytes("aliases"))), cipherKey(KeyedDigest(secret, AsBytes("messages"))) {
}

std::string Seal::Alias(ByteView bytes) const {
    Digest digest = KeyedDigest(aliasKey, bytes);
    std::string text;
    // Half of the digest is kept, each byte as two digits: 0xa7 becomes "a7". Under one secret the
    // same bytes always give the same alias.
    for (std::uint8_t byte : std::span(digest).first(16))
        for (int digit : {byte >> 4, byte & 15}) text += "0123456789abcdef"[digit];
    return text;
}

Bytes Seal::Close(ByteView plain, std::string_view label) const {
    Bytes sealed = SecureRandomBytes(SaltSize);
    // The key must be made while the buffer holds only the salt. After the resize the digest would
    // cover more than the 16 bytes that Open takes, and the two keys would differ.
    auto cipher = MessageCipher(KeyedDigest(cipherKey, sealed));
    std::size_t size = plain.size() + TagSize;
    sealed.resize(SaltSize + size);
    Check(gnutls_aead_cipher_encrypt(cipher.get(), Nonce.data(), Nonce.size(), label.data(), label.size(),
                                     TagSize, plain.data(), plain.size(), &sealed[SaltSize], &size) == 0,
          "a message cannot be sealed");
    return sealed;
}

std::optional<Bytes> Seal::Open(ByteView sealed, std::string_view label) const {
    // Even an empty message makes 32 bytes, 16 of salt and 16 of tag, so anything shorter cannot
    // be whole.
    if (sealed.size() < SaltSize + TagSize) return {};
    auto cipher = MessageCipher(KeyedDigest(cipherKey, sealed.first(SaltSize)));
    ByteView body = sealed.subspan(SaltSize);
    Bytes plain(body.size());
    std::size_t size = plain.size();
    if (gnutls_aead_cipher_decrypt(cipher.get(), Nonce.data(), Nonce.size(), label.data(), label.size(),
                                   TagSize, body.data(), body.size(), plain.data(), &size) != 0)
        return {};
    // The buffer had room for the tag too: of 132 sealed bytes, 116 were reserved and 100 remain.
    plain.resize(size);
    return plain;
}

} // namespace engine::online
