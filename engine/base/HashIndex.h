#pragma once

#include <cstddef>
#include <unordered_map>

namespace engine {

// Finds the entries of a large map by the hashes of their keys, whatever their type is.
class HashIndex {
public:
    using Entry = const void*;

    HashIndex();
    ~HashIndex();
    HashIndex(const HashIndex&) = delete;

    void Add(std::size_t hash, Entry entry);
    void Remove(std::size_t hash, Entry entry);
    // The one with this hash that has the key; none when there is no such entry.
    Entry Find(std::size_t hash, const void* key, bool (*hasKey)(Entry entry, const void* key)) const;

private:
    std::unordered_multimap<std::size_t, Entry> entries;
};

} // namespace engine
