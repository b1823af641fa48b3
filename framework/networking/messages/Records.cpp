/*
 * Turns records into bytes and back. The bytes carry no field names, so each ReadFields must
 * mirror its Serialize in order and encoding. Callers decode through Deserialize, which runs
 * ReadFields and turns its runtime errors into false. PublicMessage and InternalMessage share
 * WriteMessage and ReadMessage, which put a byte of flags before the tagged values.
 */
#include "framework/networking/messages/Records.h"

#include "framework/networking/messages/CustomMessages.h"
#include "framework/networking/messages/MessageReader.h"
#include "framework/networking/messages/MessageWriter.h"

namespace Nembrio::Networking::Messages {

using namespace engine;

namespace {

// A parameter that can't be written counts as absent, or the flags would promise what does not come.
void WriteMessage(MessageWriter& writer, int id, std::initializer_list<const Value*> parameters) {
    // The flags are known only once the parameters are written, so a zero holds their place. An
    // index stays valid when the buffer grows, and allows for bytes already in the writer.
    std::size_t flagsAt = writer.bytes.size();
    writer.Write(std::uint8_t(0));
    // The id is written with a type tag too, which ReadMessage relies on.
    CustomMessages::WriteAsType(id, writer);
    std::uint8_t flag = 1;
    for (const Value* parameter : parameters) {
        if (!parameter->IsNone() && CustomMessages::WriteAsType(*parameter, writer))
            writer.bytes[flagsAt] |= flag;
        // Shifts for absent parameters as well, so a bit stands for a position. With the first and
        // third present, the flags are 1 + 4 = 5, and just two values follow.
        flag <<= 1;
    }
}

void ReadMessage(MessageReader& reader, int& id, std::initializer_list<Value*> parameters) {
    auto flags = reader.Read<std::uint8_t>();
    Value number = CustomMessages::GetNextValue(reader);
    // An unknown tag also ends here, as it yields no int.
    if (!number.As<int>()) throw std::runtime_error("the id of a message is no int");
    id = *number.As<int>();
    // Flags of 5 read a value, clear the second parameter, then read another. Clearing keeps a
    // reused record from holding on to an earlier value.
    for (Value* parameter : parameters) {
        *parameter = flags & 1 ? CustomMessages::GetNextValue(reader) : Value();
        flags >>= 1;
    }
}

} // namespace

// Catches std::runtime_error and what derives from it; other exceptions pass through. Fields read
// before the failure keep their new values.
bool MessageBase::Deserialize(MessageReader& reader) {
    try {
        ReadFields(reader);
        return true;
    } catch (const std::runtime_error&) {
        return false;
    }
}

void ConnectingInfo::Serialize(MessageWriter& writer) const {
    writer.WritePacked(myID);
    writer.Write(std::uint16_t(playersIDs.size()));
    for (int id : playersIDs) writer.WritePacked(id);
}

void ConnectingInfo::ReadFields(MessageReader& reader) {
    myID = reader.ReadPacked();
    auto count = reader.Read<std::uint16_t>();
    // A packed id takes at least one byte, so 500 ids can't fit in 20 remaining bytes. Checking
    // before the resize avoids allocating for a count that can't be met.
    if (count > reader.Remaining()) throw BytesEnded();
    playersIDs.resize(count);
    for (int& id : playersIDs) id = reader.ReadPacked();
}

void PublicMessage::Serialize(MessageWriter& writer) const {
    // The order of this list sets the bits, so it must match PARAMETERS_FLAG and the list in
    // ReadFields.
    WriteMessage(writer, messageID, {&parameter1, &parameter2, &parameter3});
}

void PublicMessage::ReadFields(MessageReader& reader) {
    ReadMessage(reader, messageID, {&parameter1, &parameter2, &parameter3});
}

void InternalMessage::Serialize(MessageWriter& writer) const {
    WriteMessage(writer, messageID, {&parameter1, &parameter2, &parameter3, &parameter4});
}

void InternalMessage::ReadFields(MessageReader& reader) {
    ReadMessage(reader, messageID, {&parameter1, &parameter2, &parameter3, &parameter4});
}

void PlayerConnected::Serialize(MessageWriter& writer) const {
    writer.WritePacked(playerID);
}

void PlayerConnected::ReadFields(MessageReader& reader) {
    playerID = reader.ReadPacked();
}

// The bytes are laid out as in PlayerConnected, so only the type id sent with them can tell the
// two apart.
void PlayerDisconnected::Serialize(MessageWriter& writer) const {
    writer.WritePacked(playerID);
}

void PlayerDisconnected::ReadFields(MessageReader& reader) {
    playerID = reader.ReadPacked();
}

void Ping::Serialize(MessageWriter& writer) const {
    writer.Write(timestamp);
    writer.WritePacked(playerID);
}

void Ping::ReadFields(MessageReader& reader) {
    timestamp = reader.Read<float>();
    playerID = reader.ReadPacked();
}

// The player comes before the timestamp here but after it in Ping, so the two layouts can't be
// swapped.
void Pong::Serialize(MessageWriter& writer) const {
    writer.WritePacked(playerID);
    writer.Write(timestamp);
    writer.Write(serverTime);
}

void Pong::ReadFields(MessageReader& reader) {
    playerID = reader.ReadPacked();
    timestamp = reader.Read<float>();
    serverTime = reader.Read<float>();
}

void PropertyChanged::Serialize(MessageWriter& writer) const {
    writer.WriteBool(playerProperty);
    // A fixed four bytes, unlike the packed id in Ping and Pong, so it must be read with Read and
    // not ReadPacked.
    writer.Write(playerID);
    writer.WriteText(propertyName);
    CustomMessages::WriteAsType(propertyValue, writer);
}

void PropertyChanged::ReadFields(MessageReader& reader) {
    playerProperty = reader.ReadBool();
    playerID = reader.Read<std::int32_t>();
    propertyName = reader.ReadText();
    propertyValue = CustomMessages::GetNextValue(reader);
}

void StartGame::Serialize(MessageWriter& writer) const {
    // Packing makes small numbers short: 300 takes two bytes, holding 44 and then 2, as 2 * 128 +
    // 44 = 300.
    writer.WritePacked(startGameTime);
}

void StartGame::ReadFields(MessageReader& reader) {
    startGameTime = reader.ReadPacked();
}

void NetworkViewCreate::Serialize(MessageWriter& writer) const {
    writer.WriteText(templatePath);
    writer.WritePacked(networkViewID);
    writer.WriteVector3(position);
    writer.WriteQuaternion(rotation);
}

void NetworkViewCreate::ReadFields(MessageReader& reader) {
    templatePath = reader.ReadText();
    networkViewID = reader.ReadPacked();
    position = reader.ReadVector3();
    rotation = reader.ReadQuaternion();
}

void NetworkViewDestroy::Serialize(MessageWriter& writer) const {
    writer.WritePacked(networkViewID);
}

void NetworkViewDestroy::ReadFields(MessageReader& reader) {
    networkViewID = reader.ReadPacked();
}

// After the packed id come 14 floats, 56 bytes in all.
void NetworkViewSyncData::Serialize(MessageWriter& writer) const {
    writer.WritePacked(networkViewID);
    writer.WriteVector3(position);
    writer.WriteQuaternion(rotation);
    writer.WriteVector3(velocity);
    writer.WriteVector3(angularVelocity);
    writer.Write(timestamp);
}

void NetworkViewSyncData::ReadFields(MessageReader& reader) {
    networkViewID = reader.ReadPacked();
    position = reader.ReadVector3();
    rotation = reader.ReadQuaternion();
    // Both velocities have the same size, so swapping these reads would raise no error and just
    // mix up the values.
    velocity = reader.ReadVector3();
    angularVelocity = reader.ReadVector3();
    timestamp = reader.Read<float>();
}

void InputData::Serialize(MessageWriter& writer) const {
    writer.WritePacked(playerID);
    writer.Write(executeTimestamp);
    // A value from 0 to 127 packs into one byte, while a negative one takes five because its top
    // bit is set.
    writer.WritePacked(compressedInput);
}

void InputData::ReadFields(MessageReader& reader) {
    playerID = reader.ReadPacked();
    executeTimestamp = reader.Read<float>();
    compressedInput = reader.ReadPacked();
}

} // namespace Nembrio::Networking::Messages
