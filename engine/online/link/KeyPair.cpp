/*
 * Turns 32 secret bytes into a public key and into the credentials with which GnuTLS proves it.
 * New takes the bytes from the random source, OfFile from a file that it first makes if there is
 * none, and both end in the one constructor. That wraps the secret in its DER form, derives the
 * public key from it and hands GnuTLS both. ReadShown goes the other way and takes the bare key
 * out of the form that a peer shows.
 */
#include "engine/online/link/KeyPair.h"

#include "engine/base/Check.h"
#include "engine/base/Guid.h"

#include <algorithm>
#include <fcntl.h>
#include <gnutls/gnutls.h>
#include <gnutls/x509.h>
#include <unistd.h>

namespace engine::online {

namespace {

constexpr std::size_t SecretSize = 32;
// What stands before the 32 bytes of each key in its DER form (RFC 8410).
constexpr std::array<std::uint8_t, 16> SecretPrefix{0x30, 0x2e, 0x02, 0x01, 0x00, 0x30, 0x05, 0x06,
                                                    0x03, 0x2b, 0x65, 0x70, 0x04, 0x22, 0x04, 0x20};
constexpr std::array<std::uint8_t, 12> PublicPrefix{0x30, 0x2a, 0x30, 0x05, 0x06, 0x03,
                                                    0x2b, 0x65, 0x70, 0x03, 0x21, 0x00};

Bytes Prefixed(ByteView prefix, ByteView key) {
    Bytes bytes(prefix.begin(), prefix.end());
    std::ranges::copy(key, std::back_inserter(bytes));
    return bytes;
}

PublicKey PublicKeyOf(const gnutls_datum_t& secret) {
    gnutls_x509_privkey_t key = nullptr;
    gnutls_datum_t point{};
    bool isKnown = gnutls_x509_privkey_init(&key) == 0 &&
                   gnutls_x509_privkey_import_pkcs8(key, &secret, GNUTLS_X509_FMT_DER, nullptr,
                                                    GNUTLS_PKCS_PLAIN) == 0 &&
                   gnutls_x509_privkey_export_ecc_raw(key, nullptr, &point, nullptr, nullptr) == 0;
    gnutls_x509_privkey_deinit(key);
    PublicKey publicKey;
    // The size is compared before the copy, which fills publicKey to its last byte.
    Check(isKnown && point.size == publicKey.size(), "GnuTLS knows no Ed25519");
    std::copy_n(point.data, point.size, publicKey.begin());
    gnutls_free(point.data);
    return publicKey;
}

// The file appears whole or not at all.
void MakeKeyFile(const Path& file) {
    // Failures here are silent. OfFile then finds nothing to read and throws.
    if (file.has_parent_path() && !MakeFolder(file.parent_path())) return;
    std::string beside = file.string() + "." + std::string(6, 'X'); // mkostemp replaces these
    int target = mkostemp(beside.data(), O_CLOEXEC);                // with the rights 0600
    if (target < 0) return;
    Bytes secret = SecureRandomBytes(SecretSize);
    // The bytes must be on the disk before the rename, or a crash could leave a key file with only
    // a part of them.
    bool isWritten = write(target, secret.data(), secret.size()) == std::ssize(secret) && fsync(target) == 0;
    // A rename replaces what bears the name already, hence a second look after that of OfFile.
    if (isWritten && !Exists(file)) rename(beside.c_str(), file.c_str());
    close(target);
    // After a rename this name is gone and the call does nothing; otherwise it clears away the
    // unused file.
    unlink(beside.c_str());
}

} // namespace

KeyPair::KeyPair(ByteView secret) {
    Bytes secretForm = Prefixed(SecretPrefix, secret);
    gnutls_datum_t secretDatum{secretForm.data(), unsigned(secretForm.size())};
    publicKey = PublicKeyOf(secretDatum);
    Bytes publicForm = Prefixed(PublicPrefix, publicKey);
    gnutls_datum_t publicDatum{publicForm.data(), unsigned(publicForm.size())};

    gnutls_certificate_credentials_t made = nullptr;
    Check(gnutls_certificate_allocate_credentials(&made) == 0, "no memory for a key");
    // Copies of a KeyPair share these credentials, and the last copy frees them.
    credentials.reset(made, gnutls_certificate_free_credentials);
    Check(gnutls_certificate_set_rawpk_key_mem(made, &publicDatum, &secretDatum, GNUTLS_X509_FMT_DER, nullptr,
                                               0, nullptr, 0, 0) >= 0,
          "GnuTLS refuses a key");
}

KeyPair KeyPair::New() {
    return KeyPair(SecureRandomBytes(SecretSize));
}

KeyPair KeyPair::OfFile(const Path& file) {
    if (!Exists(file)) MakeKeyFile(file);
    // A new key is read back too, so what this process uses is what the file holds.
    std::optional<Bytes> secret = ReadBytes(file);
    if (!secret) throw std::runtime_error("The key file " + file.string() + " can be neither read nor made.");
    if (secret->size() != SecretSize) throw std::runtime_error(file.string() + " holds no key.");
    return KeyPair(*secret);
}

std::optional<PublicKey> KeyPair::ReadShown(ByteView shown) {
    PublicKey key;
    // Asks for 12 + 32 = 44 bytes first, since first and last below must stay within what was
    // shown.
    if (shown.size() != PublicPrefix.size() + key.size() ||
        !std::ranges::equal(shown.first(PublicPrefix.size()), PublicPrefix))
        return {};
    std::ranges::copy(shown.last(key.size()), key.begin());
    return key;
}

} // namespace engine::online
