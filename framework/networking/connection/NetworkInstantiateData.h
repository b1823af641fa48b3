#pragma once

#include "engine/base/Quaternion.h"
#include "framework/networking/NetworkingTypes.h"

#include <optional>

namespace Nembrio::Networking::VeltranCore {

// All that another player needs to create a networked object.
struct NetworkInstantiateData {
    static constexpr std::uint8_t TypeCode = 65;

    std::string templatePath;
    engine::Vector3 position;
    engine::Quaternion rotation;
    int viewID = -1; // below 0 for an object without a view

    // A custom value: seven floats and the id, big-endian, then the path in ASCII.
    Value Write() const;
    static std::optional<NetworkInstantiateData> Read(const Value& value); // none for any other value
};

} // namespace Nembrio::Networking::VeltranCore
