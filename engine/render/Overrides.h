#pragma once

#include "engine/base/Color.h"
#include "engine/render/PropertyId.h"
#include "engine/render/Texture.h"

namespace engine {

// Values of shader properties by id: what one renderer shows instead of its material's own.
class Overrides {
public:
    void Set(PropertyId id, float value) { Put(id).value = {value, 0, 0, 0}; }
    void Set(PropertyId id, const Vector4& value) { Put(id).value = value; }
    void Set(PropertyId id, const Color& value) { Put(id).value = Vector4(value); }
    void Set(PropertyId id, Ref<Texture> texture) { Put(id).texture = std::move(texture); }
    bool Remove(PropertyId id);
    void Clear() { entries.clear(); }

    // 0, clear or none for what is not set.
    bool Has(PropertyId id) const { return Find(id) != nullptr; }
    float GetFloat(PropertyId id) const { return GetVector(id).x; }
    Vector4 GetVector(PropertyId id) const;
    Color GetColor(PropertyId id) const;
    Ref<Texture> GetTexture(PropertyId id) const;
    bool IsEmpty() const { return entries.empty(); }

private:
    friend class Looks;
    struct Entry {
        PropertyId id;
        Vector4 value;
        Ref<Texture> texture;
    };
    Entry& Put(PropertyId id);
    const Entry* Find(PropertyId id) const;

    std::vector<Entry> entries; // a handful
};

} // namespace engine
