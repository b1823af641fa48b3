/*
 * Keeps entries in a multimap by hash; since different keys may share a hash, Find lets the
 * caller's hasKey decide among them.
 */
#include "engine/base/HashIndex.h"

namespace engine {

HashIndex::HashIndex() = default;
HashIndex::~HashIndex() = default;

void HashIndex::Add(std::size_t hash, Entry entry) {
    entries.emplace(hash, entry);
}

void HashIndex::Remove(std::size_t hash, Entry entry) {
    // The pointer itself picks the entry among those with this hash; an unknown one changes
    // nothing.
    auto [known, end] = entries.equal_range(hash);
    while (known != end && known->second != entry) ++known;
    if (known != end) entries.erase(known);
}

HashIndex::Entry HashIndex::Find(std::size_t hash, const void* key,
                                 bool (*hasKey)(Entry entry, const void* key)) const {
    for (auto [known, end] = entries.equal_range(hash); known != end; ++known) {
        if (hasKey(known->second, key)) return known->second;
    }
    return nullptr;
}

} // namespace engine
