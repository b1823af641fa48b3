#pragma once

#include <atomic>
#include <cstdint>
#include <functional>

namespace engine {

// Tells whether an object still lives without touching the object: a place in a table and the number of the
// life that stood there.
struct Identity {
    std::uint32_t slot = 0;
    std::uint32_t life = 0;

    bool Lives() const;
    bool operator==(const Identity&) const = default;
};

// The table behind all identities. Its chunks never move, so any thread may read it.
class IdentityTable {
public:
    static Identity Take();
    static void End(Identity identity); // the object is gone for everybody
    static void Free(std::uint32_t slot);

private:
    friend struct Identity;
    static constexpr std::uint32_t chunkBits = 12;
    static constexpr std::uint32_t chunkSize = 1u << chunkBits;
    static constexpr std::uint32_t chunkCount = 1u << 13;
    using Life = std::atomic<std::uint32_t>;

    static Life& At(std::uint32_t slot) {
        return chunks[slot >> chunkBits].load(std::memory_order_acquire)[slot & (chunkSize - 1)];
    }
    static inline constinit std::atomic<Life*> chunks[chunkCount] = {};
};

inline bool Identity::Lives() const {
    return slot != 0 && IdentityTable::At(slot).load(std::memory_order_acquire) == life;
}

} // namespace engine

template <>
struct std::hash<engine::Identity> {
    std::size_t operator()(const engine::Identity& identity) const noexcept {
        return std::hash<std::uint64_t>()(std::uint64_t(identity.life) << 32 | identity.slot);
    }
};
