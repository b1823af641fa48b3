/*
 * Checks how networking data looks outside the program: the bytes of the message records, the
 * bytes of an object in a sync, and the text of matchmaking queries. Records are read from given
 * bytes and written back, so that reading and writing are both held to the same form. No
 * connection is needed.
 */
#include "framework/networking/messages/Records.h"

#include "framework/networking/connection/NetworkInstantiateData.h"
#include "framework/networking/matchmaking/MatchmakingSetup.h"
#include "framework/networking/messages/MessageReader.h"
#include "framework/networking/messages/MessageWriter.h"
#include "tests/support/EngineTest.h"

namespace Nembrio::Networking {

using namespace engine;
using Records = EngineTest;

namespace {

Bytes BytesOf(const Messages::MessageBase& record) {
    Messages::MessageWriter writer;
    record.Serialize(writer);
    return writer.bytes;
}

// The record takes these bytes and gives them back, and fails on each shorter piece of them.
template <class Record>
Record ExpectKept(const Bytes& bytes) {
    SCOPED_TRACE(typeid(Record).name());
    Record record;
    // Tries each length from zero up, and just the full one may succeed. The same record serves
    // for all tries, so what a failed read leaves behind must not show in the last.
    for (std::size_t size = 0; size <= bytes.size(); ++size) {
        Messages::MessageReader reader(ByteView(bytes).first(size));
        EXPECT_EQ(record.Deserialize(reader), size == bytes.size()) << size;
    }
    EXPECT_EQ(BytesOf(record), bytes);
    return record;
}

Bytes WithFloats(Bytes bytes, int count) {
    // Little-endian floats that differ, so that swapped fields show: the first is 2, the second
    // 2.015625.
    for (int i = 0; i < count; ++i) bytes.insert(bytes.end(), {0, 0, std::uint8_t(i), 0x40});
    return bytes;
}

} // namespace

TEST_F(Records, EachKeepsItsBytesAndFailsWhenTheyEndEarly) {
    using namespace Messages;
    // Whole numbers take seven bits to a byte, the lowest first, and a set high bit means that
    // more follow. So 0x80 0x01 is 0 + 128, and 0xac 0x02 is 44 + 256 = 300.
    EXPECT_EQ(ExpectKept<ConnectingInfo>({0xac, 0x02, 2, 0, 1, 0x80, 0x01}).playersIDs,
              (std::vector{1, 128}));
    // A negative number goes as its 32 bits: four bytes of seven and a last one with four.
    EXPECT_EQ(ExpectKept<PlayerConnected>({0xff, 0xff, 0xff, 0xff, 0x0f}).playerID, -1);
    EXPECT_EQ(ExpectKept<PlayerDisconnected>({3}).playerID, 3);
    EXPECT_EQ(ExpectKept<PublicMessage>({2, 1, 9, 0, 0, 0, 0, 2, 'h', 'i'}).parameter2, Value("hi"));
    EXPECT_EQ(ExpectKept<InternalMessage>(WithFloats({15, 1, 9, 0, 0, 0, 3, 1, 7, 'x', 6, 0, 0, 0, 0, 4}, 4))
                  .parameter3,
              Value(0.0f));
    EXPECT_EQ(ExpectKept<Ping>({0, 0, 0, 0x40, 5}).timestamp, 2);
    EXPECT_EQ(ExpectKept<Pong>(WithFloats({5}, 2)).timestamp, 2);
    EXPECT_EQ(ExpectKept<PropertyChanged>(WithFloats({1, 4, 0, 0, 0, 1, 'k', 5}, 2)).playerID, 4);
    EXPECT_EQ(ExpectKept<Messages::StartGame>({0xac, 0x02}).startGameTime, 300);
    EXPECT_EQ(ExpectKept<NetworkViewCreate>(WithFloats({1, 'p', 7}, 7)).position.x, 2);
    EXPECT_EQ(ExpectKept<NetworkViewDestroy>({7}).networkViewID, 7);
    EXPECT_EQ(ExpectKept<NetworkViewSyncData>(WithFloats({7}, 14)).position.x, 2);
    EXPECT_EQ(ExpectKept<InputData>({1, 0, 0, 0, 0x40, 9}).compressedInput, 9);

    PublicMessage odd;
    odd.messageID = 9;
    odd.parameter1 = Value::Ints{1};
    // A value of a kind that records can't hold is logged and left out. The first byte tells which
    // parameters follow, 2 for the second one above, and so it is 0 here.
    Expect("Unknown type in network message!!!!");
    EXPECT_EQ(BytesOf(odd), (Bytes{0, 1, 9, 0, 0, 0}));
}

TEST_F(Records, AnObjectOfTheSyncIsBigEndianAndAscii) {
    using VeltranCore::NetworkInstantiateData;
    Value written = NetworkInstantiateData{"Cars/café", {1, 2, 3}, {}, 2001}.Write();
    Bytes bytes = written.As<Value::Custom>()->bytes;
    // Seven floats and the id take 32 bytes, and the path nine more, since the é becomes a single
    // question mark. A wrong size ends the test here, before the bytes are indexed.
    ASSERT_EQ(bytes.size(), 41u);
    EXPECT_EQ(Bytes(&bytes[0], &bytes[4]), (Bytes{0x3f, 0x80, 0, 0}));
    EXPECT_EQ(Bytes(&bytes[28], &bytes[32]), (Bytes{0, 0, 0x07, 0xd1}));
    std::optional<NetworkInstantiateData> read = NetworkInstantiateData::Read(written);
    EXPECT_TRUE(read->templatePath == "Cars/caf?" && read->position.z == 3 && read->viewID == 2001);
    // One byte short of the fixed part.
    EXPECT_FALSE(NetworkInstantiateData::Read(Value::Custom{65, Bytes(31)}));
}

TEST_F(Records, QueriesAreBuiltFromConditionsThatFitTheSetup) {
    using enum PARAMETER_ID;
    MatchmakingQuery all(5);
    all.AddParamCondition({C2, 3, 7});
    all.AddParamCondition({C0, std::vector{1, -2}});
    all.AddParamCondition({C1, std::vector<std::string>{"it's", "b"}});
    all.AddParamCondition({C3, "C3 = 1", true});
    // A parameter takes one condition in a query; the second is refused, and the range from 3 to 7
    // stays.
    Expect("ALLREADY CONTINES CONDITION FOR THIS QUERRY: C2");
    all.AddParamCondition({C2, 4});
    // A quote inside a text is doubled, so that it can't end the text early.
    EXPECT_EQ(all.queryRaw(), "C2 BETWEEN 3 AND 7 AND C0 IN (1, -2) AND C1 IN ('it''s', 'b') AND C3 = 1");

    MatchmakingSetup setup("bucket");
    Expect("CONDITION USING NOT EXISTING PARAMETER: C2");
    setup.AddMatchmakingQuery(all);
    for (PARAMETER_ID id : {C0, C1, C2}) setup.SetParameter(id, 1);
    Expect("THIS ID IS ALREADY USED: C1");
    // Refused, so C1 keeps its number. That is why the next query, which compares C1 with texts,
    // fails for its type.
    setup.SetParameter(C1, std::string("b"));
    Expect("CONDITION IS FOR TYPE: text BUT PARAMETER IS TYPE: int");
    setup.AddMatchmakingQuery(all);
    // A condition given as text is taken as it stands, and this is the one query that gets in.
    setup.AddMatchmakingQuery({5, "C9 = 1"});
    EXPECT_EQ(setup.queries().size(), 1u);
}

} // namespace Nembrio::Networking
