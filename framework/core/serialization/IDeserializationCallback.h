#pragma once

namespace Nembrio::Serialization {

// For objects that have something to do once all their fields are read.
class IDeserializationCallback {
public:
    virtual ~IDeserializationCallback() = default;
    virtual void OnDeserialization() = 0;
};

} // namespace Nembrio::Serialization
