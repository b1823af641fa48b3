#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

// Collects which meshes and materials changed, from any thread, so that the drawing looks only at renderers
// that use one of them. 64 bits stand for all ids: a set bit means "maybe".
class RenderChanges {
public:
    static std::uint32_t NextId() { return ++lastId; }
    static std::uint64_t BitOf(std::uint32_t id) { return std::uint64_t(1) << (id & 63); }
    static void Note(std::uint32_t id) { changed.fetch_or(BitOf(id), std::memory_order_relaxed); }
    static void NoteAll() { changed = ~std::uint64_t(0); }
    static std::uint64_t Take() { return changed.exchange(0); }

private:
    inline static std::atomic<std::uint32_t> lastId = 0;
    inline static std::atomic<std::uint64_t> changed = 0;
};

} // namespace engine
