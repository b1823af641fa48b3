#pragma once

#include <array>
#include <atomic>
#include <cstdint>

namespace engine {

// Collects which meshes and materials changed, from any thread, so that the drawing looks only at renderers
// that use one of them. Ids that lie 65,536 apart share a bit: a set one means "most likely".
class RenderChanges {
public:
    static std::uint32_t NextId() { return ++lastId; }
    static void Note(std::uint32_t id) {
        noted[WordOf(id)] |= BitOf(id);
        isAnyNoted = true;
    }
    static void NoteAll() {
        for (std::atomic<std::uint64_t>& word : noted) word = ~std::uint64_t(0);
        isAnyNoted = true;
    }

    // Main thread only: takes over what was noted since the last call, for WasTaken. False when there was
    // nothing.
    static bool Take() {
        if (!isAnyNoted.exchange(false)) return false;
        for (std::size_t i = 0; i < words; i++) taken[i] = noted[i] != 0 ? noted[i].exchange(0) : 0;
        return true;
    }
    static bool WasTaken(std::uint32_t id) { return taken[WordOf(id)] & BitOf(id); }

private:
    static constexpr std::size_t words = 1024;
    static std::size_t WordOf(std::uint32_t id) { return id / 64 % words; }
    static std::uint64_t BitOf(std::uint32_t id) { return std::uint64_t(1) << id % 64; }

    inline static std::atomic<std::uint32_t> lastId = 0;
    inline static std::atomic<bool> isAnyNoted = false;
    inline static std::array<std::atomic<std::uint64_t>, words> noted;
    inline static std::array<std::uint64_t, words> taken;
};

} // namespace engine
