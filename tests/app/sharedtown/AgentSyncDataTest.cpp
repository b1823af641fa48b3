/*
 * Checks that a pedestrian's sync record and a list of them come back from their bytes, and that a
 * damaged list is refused whole.
 */
#include "game/multiplayer/world/AgentSyncData.h"

#include <gtest/gtest.h>

namespace NavMeshPedestrians::AgentSyncDataSerializer {
namespace {

using namespace engine;

TEST(AgentSyncDataTest, ARecordHasItsBytesAndComesBackAtAnyTimeOfTheRoom) {
    AgentSyncData sent{300, true, 3, -1, false, 1200, {1, 0, -2}, Quaternion::Euler(0, 90, 0)};
    const Bytes bytes = Serialize(sent);
    // The bytes are compared too, since a new field order could still pass a round trip and yet be
    // unreadable to another build.
    EXPECT_EQ(bytes, (Bytes{0x2C, 1, 3, 0, 0xFF, 0xFF, 1, 0x40, 0x19, 0, 0,  0x80,
                            0x3F, 0, 0, 0, 0,    0,    0, 0,    0xC0, 0, 63, 0}));
    const AgentSyncData heard = Deserialize(bytes, 1195).value();
    EXPECT_EQ(heard.targetPointID, -1);
    EXPECT_EQ(heard.position, sent.position);
    // The angle travels coarser than the position: 90 comes back as 88.94.
    EXPECT_NEAR(heard.rotation.Angles().y, 88.94f, 0.01f);

    // The reader is given the room's present time, and the moment sent may lie before or after it.
    for (auto [time, now] :
         {std::pair{1.5, 0.0}, {1200, 1195}, {1093, 1091}, {1091, 1093}, {90'000, 90'001}}) {
        sent.timeToMove = time;
        EXPECT_NEAR(Deserialize(Serialize(sent), now)->timeToMove, time, 1e-6);
    }
}

TEST(AgentSyncDataTest, NothingOfADamagedListIsUsed) {
    std::vector<AgentSyncData> list(2);
    const Bytes whole = SerializeList(list);
    EXPECT_EQ(DeserializeList(whole, 0)->size(), 2u);
    EXPECT_EQ(SerializeList({}), Bytes(4, 0));

    Bytes longer = whole, huge = whole;
    longer.push_back(0);
    // The count 2 becomes 0x80000002; times 24, its low 32 bits are 48, just as for two records.
    huge[3] = 0x80; // times 24 it wraps to the true length in 32 bits
    list[1].position.y = NAN;
    const std::pair<const char*, Bytes> damaged[] = {{"empty", {}},
                                                     {"cut", {whole.begin(), whole.end() - 1}},
                                                     {"longer", longer},
                                                     {"huge count", huge},
                                                     {"no position", SerializeList(list)}};
    for (const auto& [name, bytes] : damaged) EXPECT_FALSE(DeserializeList(bytes, 0)) << name;
}

} // namespace
} // namespace NavMeshPedestrians::AgentSyncDataSerializer
