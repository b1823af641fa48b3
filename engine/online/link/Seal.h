#pragma once

#include "engine/base/Bytes.h"

#include <array>
#include <optional>

namespace engine::online {

// Lets those who share a secret talk where others can listen and write.
class Seal {
public:
    explicit Seal(ByteView secret);

    // 32 hexadecimal digits that stand for these bytes. Without the secret they cannot even be guessed at.
    std::string Alias(ByteView) const;

    // The label is not enclosed, but the bytes open under no other.
    Bytes Close(ByteView plain, std::string_view label) const;
    std::optional<Bytes> Open(ByteView sealed, std::string_view label) const;

private:
    std::array<std::uint8_t, 32> aliasKey, cipherKey;
};

} // namespace engine::online
