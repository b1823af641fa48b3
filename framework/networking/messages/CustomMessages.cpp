/*
 * Gives values a one-byte type tag so that a reader can tell what follows. WriteAsType and
 * GetNextType share one table, and GetNextValue consumes the tag before reading the value. The two
 * switches must agree on the layout of each kind.
 */
#include "framework/networking/messages/CustomMessages.h"

#include "framework/core/logging/Log.h"
#include "framework/networking/messages/MessageReader.h"
#include "framework/networking/messages/MessageWriter.h"

#include <algorithm>

namespace Nembrio::Networking::Messages::CustomMessages {

using namespace engine;
using online::ValueKind;

namespace {

// The index is the tag on the wire: Text is 0, Int is 1, Byte is 7. Reordering entries would
// change what sent bytes mean, and a new kind needs a case in both switches.
constexpr std::array KindsByTag = {ValueKind::Text,  ValueKind::Int,        ValueKind::Vector3,
                                   ValueKind::Bool,  ValueKind::Quaternion, ValueKind::Vector2,
                                   ValueKind::Float, ValueKind::Byte};

void LogUnknownType() {
    Log::Error("Unknown type in network message!!!!");
}

} // namespace

bool WriteAsType(const Value& value, MessageWriter& writer) {
    auto tag = std::ranges::find(KindsByTag, value.Kind());
    if (tag == KindsByTag.end()) {
        LogUnknownType();
        return false;
    }
    // The int 7 becomes tag 1, then the bytes 7, 0, 0, 0.
    writer.Write(std::uint8_t(tag - KindsByTag.begin()));
    switch (value.Kind()) {
    case ValueKind::Text: writer.WriteText(*value.As<std::string>()); break;
    case ValueKind::Int: writer.Write(*value.As<std::int32_t>()); break;
    case ValueKind::Vector3: writer.WriteVector3(*value.As<Vector3>()); break;
    case ValueKind::Bool: writer.WriteBool(*value.As<bool>()); break;
    case ValueKind::Quaternion: writer.WriteQuaternion(*value.As<Quaternion>()); break;
    case ValueKind::Vector2: writer.WriteVector2(*value.As<Vector2>()); break;
    case ValueKind::Float: writer.Write(*value.As<float>()); break;
    // Only Byte gets here, because the table lookup has turned away other kinds.
    default: writer.Write(*value.As<std::uint8_t>());
    }
    return true;
}

std::optional<ValueKind> GetNextType(MessageReader& reader) {
    auto tag = reader.Read<std::uint8_t>();
    if (tag < KindsByTag.size()) return KindsByTag[tag];
    LogUnknownType();
    return std::nullopt;
}

Value GetNextValue(MessageReader& reader) {
    // An unknown tag becomes None and yields a default Value. Its tag byte is already consumed, so
    // the reader then stands at the unread payload.
    switch (GetNextType(reader).value_or(ValueKind::None)) {
    case ValueKind::Text: return reader.ReadText();
    case ValueKind::Int: return reader.Read<std::int32_t>();
    case ValueKind::Vector3: return reader.ReadVector3();
    case ValueKind::Bool: return reader.ReadBool();
    case ValueKind::Quaternion: return reader.ReadQuaternion();
    case ValueKind::Vector2: return reader.ReadVector2();
    case ValueKind::Float: return reader.Read<float>();
    case ValueKind::Byte: return reader.Read<std::uint8_t>();
    default: return {};
    }
}

} // namespace Nembrio::Networking::Messages::CustomMessages
