/*
 * Packs the record of an object into a custom value and reads it back; both directions must keep
 * the same order of fields and bytes.
 */
#include "framework/networking/connection/NetworkInstantiateData.h"

#include "engine/base/Text.h"

namespace Nembrio::Networking::VeltranCore {

using namespace engine;

Value NetworkInstantiateData::Write() const {
    ByteWriter writer(std::endian::big);
    for (float number : {position.x, position.y, position.z, rotation.x, rotation.y, rotation.z, rotation.w})
        writer.Write(number);
    writer.Write<std::int32_t>(viewID);
    // Takes one byte per code point: a letter outside ASCII becomes a question mark, so the reader
    // gets a different path.
    for (char32_t letter : CodePoints(templatePath))
        writer.Write(std::uint8_t(letter < 0x80 ? letter : U'?'));
    return Value::Custom{TypeCode, std::move(writer.bytes)};
}

std::optional<NetworkInstantiateData> NetworkInstantiateData::Read(const Value& value) {
    constexpr std::size_t numbersSize = 32;
    const auto* custom = value.As<Value::Custom>();
    // Seven floats and the id take four bytes each, which makes 32; a path of 10 letters brings it
    // to 42, and exactly 32 gives an empty path.
    if (!custom || custom->code != TypeCode || custom->bytes.size() < numbersSize) return std::nullopt;
    ByteReader reader(custom->bytes, std::endian::big);
    NetworkInstantiateData data;
    // The braces make the reads run from left to right, as the order of the bytes needs.
    data.position = {reader.Read<float>(), reader.Read<float>(), reader.Read<float>()};
    data.rotation = {reader.Read<float>(), reader.Read<float>(), reader.Read<float>(), reader.Read<float>()};
    data.viewID = reader.Read<std::int32_t>();
    for (std::uint8_t byte : reader.ReadBytes(reader.Remaining()))
        data.templatePath += byte < 0x80 ? char(byte) : '?';
    return data;
}

} // namespace Nembrio::Networking::VeltranCore
