#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Quaternion.h"

namespace NavMeshPedestrians {

// What the master tells the room of one person.
struct AgentSyncData {
    int viewID = 0;
    bool isActive = false;
    int startPointID = 0; // -1 for none
    int targetPointID = 0;
    bool isWaiting = false;
    double timeToMove = 0; // on the shared clock
    engine::Vector3 position;
    engine::Quaternion rotation;
};

// A record is 24 bytes, and a list has its count in front. Ids keep 16 bits, angles 8, and the time 16 bits
// of sixtieths, so it repeats after 1092 s: the reader takes the one nearest to `now`.
namespace AgentSyncDataSerializer {

engine::Bytes Serialize(const AgentSyncData& data);
engine::Bytes SerializeList(std::span<const AgentSyncData> list);

// None unless the length is right and every position is finite.
std::optional<AgentSyncData> Deserialize(engine::ByteView bytes, double now);
std::optional<std::vector<AgentSyncData>> DeserializeList(engine::ByteView bytes, double now);

} // namespace AgentSyncDataSerializer

} // namespace NavMeshPedestrians
