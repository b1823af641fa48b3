/*
 * Packs the state of shared people into bytes and unpacks it for the other players. Write and Read
 * mirror each other, so a field that is added, dropped or moved in one needs the same change in
 * the other and in recordSize. The public functions do the framing and check the length before
 * Read runs, because Read itself does not look at what remains.
 */
#include "game/multiplayer/world/AgentSyncData.h"

namespace NavMeshPedestrians::AgentSyncDataSerializer {

using namespace engine;

namespace {

// Three ids of 2 bytes, flags 1, time 2, three coordinates of 4, three angles of 1: 6 + 1 + 2 + 12
// + 3 = 24.
constexpr std::size_t recordSize = 24;
constexpr std::uint8_t activeBit = 1, waitingBit = 2;
constexpr double ticksPerSecond = 60;
constexpr double timePeriod = 65536 / ticksPerSecond; // seconds
constexpr float stepsPerDegree = 255.0f / 360, degreesPerStep = 360.0f / 255;

void Write(ByteWriter& writer, const AgentSyncData& data) {
    for (int id : {data.viewID, data.startPointID, data.targetPointID}) writer.Write(std::int16_t(id));
    writer.Write(std::uint8_t((data.isActive ? activeBit : 0) | (data.isWaiting ? waitingBit : 0)));
    // Goes through 64 bits because a double too large for 16 has no defined conversion to them.
    // 2000 s make 120000 ticks, of which 54464 remain.
    writer.Write(std::uint16_t(std::int64_t(data.timeToMove * ticksPerSecond)));
    for (float metres : {data.position.x, data.position.y, data.position.z}) writer.Write(metres);
    Vector3 angles = data.rotation.Angles();
    // Cut, not rounded: 90 degrees are 63.75 steps, go out as 63 and are read as about 88.9.
    for (float degrees : {angles.x, angles.y, angles.z})
        writer.Write(std::uint8_t(int(degrees * stepsPerDegree)));
}

std::optional<AgentSyncData> Read(ByteReader& reader, double now) {
    AgentSyncData data;
    for (int* id : {&data.viewID, &data.startPointID, &data.targetPointID}) *id = reader.Read<std::int16_t>();
    auto flags = reader.Read<std::uint8_t>();
    data.isActive = flags & activeBit;
    data.isWaiting = flags & waitingBit;
    double time = reader.Read<std::uint16_t>() / ticksPerSecond;
    // 54464 ticks are 907.73 s. With `now` at 1995 that is 0.995 periods back, rounded to 1, which
    // gives 2000 again. This holds while the true time is within half a period, about 546 s, of
    // `now`.
    data.timeToMove = time + std::round((now - time) / timePeriod) * timePeriod;
    for (float* metres : {&data.position.x, &data.position.y, &data.position.z}) {
        *metres = reader.Read<float>();
        if (!std::isfinite(*metres)) return std::nullopt;
    }
    Vector3 angles;
    for (float* degrees : {&angles.x, &angles.y, &angles.z})
        *degrees = reader.Read<std::uint8_t>() * degreesPerStep;
    data.rotation = Quaternion::Euler(angles);
    return data;
}

} // namespace

Bytes Serialize(const AgentSyncData& data) {
    ByteWriter writer;
    Write(writer, data);
    return std::move(writer.bytes);
}

Bytes SerializeList(std::span<const AgentSyncData> list) {
    ByteWriter writer;
    writer.Write(std::int32_t(list.size()));
    for (const AgentSyncData& data : list) Write(writer, data);
    return std::move(writer.bytes);
}

std::optional<AgentSyncData> Deserialize(ByteView bytes, double now) {
    ByteReader reader(bytes);
    return bytes.size() == recordSize ? Read(reader, now) : std::nullopt;
}

std::optional<std::vector<AgentSyncData>> DeserializeList(ByteView bytes, double now) {
    if (bytes.size() < sizeof(std::uint32_t)) return std::nullopt;
    ByteReader reader(bytes);
    // In 32 bits the product below could wrap: 178956971 * 24 would come out as 8, and eight bytes
    // would pass for a full list.
    std::uint64_t count = reader.Read<std::uint32_t>();
    if (reader.Remaining() != count * recordSize) return std::nullopt;
    std::vector<AgentSyncData> list;
    while (reader.Remaining() > 0) {
        std::optional<AgentSyncData> data = Read(reader, now);
        if (!data) return std::nullopt;
        list.push_back(*data);
    }
    return list;
}

} // namespace NavMeshPedestrians::AgentSyncDataSerializer
