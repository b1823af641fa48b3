/*
 * Hands out the table slots by which an Identity tells whether its object lives. Take reuses a
 * freed slot or opens a new one, End raises the slot's life so that older identities stop
 * matching, and Free offers the slot again. Free leaves the life as it is, so End must come first.
 */
#include "engine/base/Identity.h"

#include "engine/base/Check.h"

#include <mutex>
#include <vector>

namespace engine {

namespace {

struct FreeSlots {
    std::mutex lock;
    std::vector<std::uint32_t> slots;
    std::uint32_t next = 1; // slot 0 means "none"
};

FreeSlots& TheFreeSlots() {
    static auto* free = new FreeSlots; // outlives every static object
    return *free;
}

} // namespace

Identity IdentityTable::Take() {
    FreeSlots& free = TheFreeSlots();
    std::lock_guard guard(free.lock);
    if (!free.slots.empty()) {
        std::uint32_t slot = free.slots.back();
        free.slots.pop_back();
        return {slot, At(slot).load(std::memory_order_relaxed)};
    }
    std::uint32_t slot = free.next++;
    std::uint32_t chunk = slot >> chunkBits;
    Check(chunk < chunkCount, "too many objects at once");
    if (!chunks[chunk].load(std::memory_order_relaxed)) {
        // The release pairs with the acquire in At, so a reader that sees the chunk also sees its
        // zeroed lives.
        chunks[chunk].store(new Life[chunkSize](), std::memory_order_release);
    }
    return {slot, At(slot).load(std::memory_order_relaxed)};
}

void IdentityTable::End(Identity identity) {
    std::uint32_t life = identity.life;
    // A second End with the same identity finds another life and changes nothing.
    At(identity.slot).compare_exchange_strong(life, life + 1, std::memory_order_acq_rel);
}

void IdentityTable::Free(std::uint32_t slot) {
    FreeSlots& free = TheFreeSlots();
    std::lock_guard guard(free.lock);
    free.slots.push_back(slot);
}

} // namespace engine
