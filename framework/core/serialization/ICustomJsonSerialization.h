#pragma once

#include "framework/core/config/PropertyTree.h"

namespace Nembrio::Serialization {

// For described objects whose JSON is something else than their fields.
class ICustomJsonSerialization {
public:
    virtual ~ICustomJsonSerialization() = default;
    virtual engine::Ref<PropertyTree> Serialize() = 0;
    virtual void Deserialize(const engine::Ref<PropertyTree>& tree) = 0;
};

} // namespace Nembrio::Serialization
