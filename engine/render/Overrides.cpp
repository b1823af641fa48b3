/*
 * Keeps property values in an unsorted list that is searched from the front; what is not found
 * reads as an empty value.
 */
#include "engine/render/Overrides.h"

namespace engine {

const Overrides::Entry* Overrides::Find(PropertyId id) const {
    for (const Entry& entry : entries) {
        if (entry.id == id) return &entry;
    }
    return nullptr;
}

// The reference holds only until the list next changes, since growing or erasing may move the
// entries.
Overrides::Entry& Overrides::Put(PropertyId id) {
    if (const Entry* entry = Find(id)) return const_cast<Entry&>(*entry);
    return entries.emplace_back(Entry{id, {}, nullptr});
}

bool Overrides::Remove(PropertyId id) {
    return std::erase_if(entries, [id](const Entry& entry) { return entry.id == id; }) > 0;
}

Vector4 Overrides::GetVector(PropertyId id) const {
    const Entry* entry = Find(id);
    return entry ? entry->value : Vector4();
}

Color Overrides::GetColor(PropertyId id) const {
    Vector4 value = GetVector(id);
    return {value.x, value.y, value.z, value.w};
}

Ref<Texture> Overrides::GetTexture(PropertyId id) const {
    const Entry* entry = Find(id);
    // An entry that was only given a number has no texture either.
    return entry ? entry->texture : nullptr;
}

} // namespace engine
