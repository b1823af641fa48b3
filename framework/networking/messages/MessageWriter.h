#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Quaternion.h"

namespace Nembrio::Networking::Messages {

// Writes the fields of a message record, little-endian.
class MessageWriter : public engine::ByteWriter {
public:
    // 7 bits a byte, the lowest first; a negative number as its unsigned pattern.
    void WritePacked(std::int32_t number) { WriteLength(std::uint32_t(number)); }
    void WriteVector2(const engine::Vector2& v) { WriteFloats({v.x, v.y}); }
    void WriteVector3(const engine::Vector3& v) { WriteFloats({v.x, v.y, v.z}); }
    void WriteQuaternion(const engine::Quaternion& q) { WriteFloats({q.x, q.y, q.z, q.w}); }

private:
    void WriteFloats(std::initializer_list<float> numbers) {
        for (float number : numbers) Write(number);
    }
};

} // namespace Nembrio::Networking::Messages
