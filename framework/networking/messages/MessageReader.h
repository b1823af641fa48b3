#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Quaternion.h"

namespace Nembrio::Networking::Messages {

// Reads what a `MessageWriter` wrote. It throws rather than read past the end.
class MessageReader : public engine::ByteReader {
public:
    explicit MessageReader(engine::ByteView bytes) : ByteReader(bytes) {}

    std::int32_t ReadPacked() { return std::int32_t(ReadLength()); }
    engine::Vector2 ReadVector2() { return {Read<float>(), Read<float>()}; }
    engine::Vector3 ReadVector3() { return {Read<float>(), Read<float>(), Read<float>()}; }
    engine::Quaternion ReadQuaternion() {
        return {Read<float>(), Read<float>(), Read<float>(), Read<float>()};
    }
};

} // namespace Nembrio::Networking::Messages
