#pragma once

#include "engine/base/Files.h"
#include "engine/online/wire/Protocol.h"

#include <memory>

struct gnutls_certificate_credentials_st;

namespace engine::online {

// The Ed25519 key that a player or a server proves in each handshake.
class KeyPair {
public:
    static KeyPair New();
    // Makes the file, for its owner's eyes only, if there is none. Throws a line that tells what is wrong.
    static KeyPair OfFile(const Path&);

    const PublicKey& Public() const { return publicKey; }
    gnutls_certificate_credentials_st* Credentials() const { return credentials.get(); }

    // None for anything but such a key in the form that a handshake shows.
    static std::optional<PublicKey> ReadShown(ByteView);

private:
    explicit KeyPair(ByteView secret);

    PublicKey publicKey;
    std::shared_ptr<gnutls_certificate_credentials_st> credentials;
};

} // namespace engine::online
