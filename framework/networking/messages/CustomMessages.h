#pragma once

#include "framework/networking/NetworkingTypes.h"

#include <optional>

namespace Nembrio::Networking::Messages {

class MessageReader;
class MessageWriter;

// The type ids of the records, and how a value of any type stands in one.
namespace CustomMessages {

inline constexpr std::int16_t connectingInfo = 1101;
inline constexpr std::int16_t playerConnected = 1102;
inline constexpr std::int16_t playerDisconnected = 1103;
inline constexpr std::int16_t publicMessage = 1104;
inline constexpr std::int16_t internalMessage = 1105;
inline constexpr std::int16_t ping = 1106;
inline constexpr std::int16_t pong = 1107;
inline constexpr std::int16_t propertyChanged = 1108;
inline constexpr std::int16_t startGame = 1109;
inline constexpr std::int16_t networkViewCreate = 1110;
inline constexpr std::int16_t networkViewDestroy = 1111;
inline constexpr std::int16_t networkViewSyncData = 1112;
inline constexpr std::int16_t inputData = 1113;
// These have no record.
inline constexpr std::int16_t BLEserverExist = 1201;
inline constexpr std::int16_t BLEclientExist = 1202;
inline constexpr std::int16_t BLEserverExistCallback = 1203;
inline constexpr std::int16_t BLEclientExistReceived = 1204;
inline constexpr std::int16_t BLEdisconnect = 1205;

// A tag of one byte, then the value: a text, int, vector, bool, quaternion, float, or a character, which a
// `Value` holds as a byte. Any other kind or tag is logged as an error; nothing is written, and none is read.
bool WriteAsType(const Value& value, MessageWriter& writer);
std::optional<engine::online::ValueKind> GetNextType(MessageReader& reader);
Value GetNextValue(MessageReader& reader);

} // namespace CustomMessages

} // namespace Nembrio::Networking::Messages
