/*
 * Holds the binary format to exact bytes and checks what reading makes of streams from older
 * classes, of forged ones and of broken ones. Small described classes are serialized, their
 * streams are often edited as raw bytes, and the result is read back into the same class or
 * another. FromHex writes a stream by hand and Replaced swaps names inside one. Errors come in two
 * kinds: those announced with Expect let the call go on, while the others are thrown and caught.
 */
#include "framework/core/serialization/BinarySerializer.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "framework/core/serialization/Attributes.h"
#include "framework/core/serialization/BinaryFormat.h"
#include "framework/core/serialization/Json.h"
#include "tests/framework/core/StoredSamples.h"
#include "tests/support/EngineTest.h"

namespace Nembrio::Serialization {
namespace {

using namespace Samples;
using engine::As;
using engine::Bytes;
using engine::Make;
using BinarySerializerTest = engine::EngineTest;

// Run for its effect before the tests start: it ties the prefix Ns to the module App, which is why
// Ns.Item is stored as "Ns.Item, App".
[[maybe_unused]] const bool hasModule = engine::Registry::AddModule("tests", "Ns", "App");

struct Item {
    int count = 5;
    std::optional<std::string> label;
};
DESCRIBE(Item) {
    c.Name("Ns.Item").FIELD(count).FIELD(label);
}

struct Pairs {
    // The test lets first and second hold one object and gives once an equal but separate one, to
    // tell identity from equality.
    Ref<Item> once, first, second;
    engine::Vector2 here, there;
};
DESCRIBE(Pairs) {
    c.Name("Ns.Pairs").FIELD(once).FIELD(first).FIELD(second).FIELD(here).FIELD(there);
}

// One class before and after an update of the game. The first is renamed in the stream.
struct OldSave {
    int money = 0;
    std::vector<Ref<Part>> wishes;
    std::string level;
    Ref<Part> best;
};
DESCRIBE(OldSave) {
    // As long as "Ns.Save0", the name NewSave used to have, so the one can be put over the other
    // in a stream without touching the length before it.
    c.Name("Ns.Save1").FIELD(money).FIELD(wishes).FIELD(level).FIELD(best);
}
struct NewSave {
    int coins = 0;
    // Not in old streams, so reading one leaves the 3.
    int levelNumber = 3;
    Ref<Part> best;
};
DESCRIBE(NewSave) {
    c.Name("Ns.Progress").Formerly("Ns.Save0, App");
    // Retired members have no field any more but keep their type, so their values can still be
    // read. That matters beyond the values themselves: a later member may refer to an object first
    // written inside a retired one.
    c.With(Retired<std::vector<Ref<Part>>>("wishes")).With(Retired<std::string>("level"));
    c.FIELD(coins).Formerly("money").FIELD(levelNumber).FIELD(best);
}

struct Branch {
    // Branches are held by value, not by Ref, so a reference in the stream has to become a copy.
    // Two of the broken streams below build on that.
    std::vector<Branch> twigs;
};
DESCRIBE(Branch) {
    c.Name("Ns.Branch").FIELD(twigs);
}

// "01 04 'Root'": bytes, and texts in quotes.
Bytes FromHex(std::string_view written) {
    Bytes bytes;
    bool isText = false;
    // Parts alternate between hex and text, starting with hex, so empty parts have to count here:
    // "01 04 'Root'" splits into "01 04 ", "Root" and an empty rest, and gives six bytes. Among
    // the hex digits empty parts are dropped, so double spaces do no harm.
    for (const std::string& part : engine::Split(written, "'")) {
        if (std::exchange(isText, !isText)) {
            bytes.insert(bytes.end(), part.begin(), part.end());
            continue;
        }
        for (const std::string& digits : engine::Split(part, " ", engine::EmptyParts::Drop)) {
            bytes.push_back(std::stoi(digits, nullptr, 16));
        }
    }
    return bytes;
}

Bytes Replaced(const Bytes& stream, std::string_view old, std::string_view replacement) {
    // Lengths stored before a text are not adjusted. Both texts must be equally long, as "level"
    // and "stage" are, or carry their length byte along.
    std::string text = engine::Replace(engine::AsText(stream), old, replacement);
    return {text.begin(), text.end()};
}

TEST_F(BinarySerializerTest, BytesAreThoseThatOldSavesHold) {
    EXPECT_EQ(BinarySerializer::Serialize(Make<Item>()),
              FromHex("01 03 01 04 'Root' 01 05 'count' 01 05 'label' 01 02 01 0C 'Ns.Item, App' 00 "
                      "02 00 00 01 02  06 01 01 01 01 01 05 00 00 00  05 01 02 01 01"));

    auto pairs = Make<Pairs>();
    pairs->once = Make<Item>();
    pairs->first = pairs->second = Make<Item>();
    // The body of an Item with its default values. It appears twice below, for once and for first;
    // second is just a short reference to first. The two equal vectors share one body as well,
    // although they are separate values.
    std::string item = " 01 02 06 01 02 01 01 01 05 00 00 00 05 01 03 01 01 ";
    EXPECT_EQ(
        BinarySerializer::Serialize(pairs),
        FromHex("01 0A 01 04 'Root' 01 04 'once' 01 05 'count' 01 05 'label' 01 05 'first' 01 06 'second' "
                "01 04 'here' 01 01 'x' 01 01 'y' 01 05 'there' 01 02 01 0D 'Ns.Pairs, App' 00 "
                "02 00 00 01 05  02 01 01 01 01" +
                item + "08 01 04 01 01 01 03" + item +
                "09 01 05 01 01 01 03  08 01 06 01 01 01 04 01 02 06 01 07 01 01 01 00 00 00 00 "
                "06 01 08 01 01 01 00 00 00 00  09 01 09 01 01 01 04"));

    auto map = Make<engine::OrderedMap<std::string, std::array<bool, 1>>>();
    map->Add("", {true});
    EXPECT_EQ(BinarySerializer::Serialize(map),
              FromHex("01 02 01 04 'Root' 00 01 05 01 2A 'map`2[[string, Base],[bool[], Base]], Base' "
                      "01 0C 'string, Base' 01 0C 'bool[], Base' 00 01 0A 'bool, Base' "
                      "03 00 00 01 01 01 02 00 01 01  06 01 01 01 03 01 00 "
                      "07 01 01 01 03 01 04 00 01 01  06 01 01 01 03 01 01"));

    engine::ByteWriter numbers;
    // A count of bytes, then the number with its lowest byte first. One byte holds up to 255
    // without a sign, but two bytes are signed: -1 becomes FF FF, and 32768 no longer fits and
    // takes four.
    for (int number : {0, 255, 256, -1, 32768}) Binary::WriteCompact(numbers, number);
    EXPECT_EQ(numbers.bytes, FromHex("00  01 FF  02 00 01  02 FF FF  04 00 80 00 00"));
}

TEST_F(BinarySerializerTest, EveryKindOfFieldComesBack) {
    Ref<Garage> garage = Garage::Filled();
    garage->parts.push_back(Make<Axle>());
    garage->parts.push_back(Make<Axle>());
    Ref<Garage> read = BinarySerializer::Deserialize<Garage>(BinarySerializer::SerializeToString(garage));
    // The JSON text compares values. Whether two places hold the same object is asked separately
    // below.
    EXPECT_EQ(Json::SerializeToString(read), Json::SerializeToString(garage));
    EXPECT_EQ(read->unsaved, 0);
    Ref<Towbar> towbar = As<Towbar>(read->parts[2]);
    EXPECT_EQ(towbar->towed, read->parts[0]);
    EXPECT_EQ(read->spares.At(Gear::High), read->parts[0]);
    EXPECT_NE(read->parts[3], read->parts[4]); // equal, but two
    EXPECT_EQ(towbar->pricesWhenRead, std::vector{9});
    EXPECT_EQ(read->fixed.pricesWhenRead, std::vector{11});
}

TEST_F(BinarySerializerTest, ObjectMayHoldItself) {
    auto towbar = Make<Towbar>();
    towbar->towed = towbar;
    Ref<Towbar> read = As<Towbar>(BinarySerializer::Deserialize<Part>(BinarySerializer::Serialize(towbar)));
    EXPECT_EQ(read->towed, read);
    // Each object holds itself, so without this neither would ever be released.
    towbar->towed = read->towed = nullptr;
}

TEST_F(BinarySerializerTest, ADroppedMemberMakesNoComponentAndNoService) {
    Bytes old =
        BinarySerializer::Serialize(Make<OldSave>(OldSave{.wishes = {}, .level = "", .best = Make<Axle>()}));
    // "gone" is neither a field of NewSave nor retired, so its value would be thrown away. The
    // class named for it must be refused even so, before an object of it is made.
    old = Replaced(Replaced(old, "Ns.Save1", "Ns.Save0"), "best", "gone");
    // Puts the length byte in front, so that a name of another length can take the place of the
    // old one.
    auto counted = [](std::string name) { return char(name.size()) + name; };
    for (const char* name : {"Nembrio.Orvane.HostTarsel", "Nembrio.Input.InputService"}) {
        Bytes forged = Replaced(old, counted(engine::ClassOf<Axle>().StoredName()),
                                counted(engine::Registry::Find(name)->StoredName()));
        try {
            BinarySerializer::Deserialize<NewSave>(forged);
            ADD_FAILURE() << name;
        } catch (const std::exception& error) {
            EXPECT_TRUE(engine::Contains(error.what(), "can't come from stored data")) << error.what();
        }
    }
}

TEST_F(BinarySerializerTest, SaveOutlivesRetiredFieldsAndNewNames) {
    Ref<Part> axle = Make<Axle>();
    axle->price = 70;
    // The axle is written in full inside wishes, and best merely refers to it.
    Bytes old = BinarySerializer::Serialize(Make<OldSave>(OldSave{120, {axle}, "two", axle}));
    old = Replaced(old, "Ns.Save1", "Ns.Save0");
    Ref<NewSave> read = BinarySerializer::Deserialize<NewSave>(old);
    EXPECT_EQ(read->coins, 120);
    EXPECT_EQ(read->levelNumber, 3);
    EXPECT_EQ(read->best->price, 70); // it was written inside the retired list

    try {
        // An unknown name with a plain text behind it: the stream names no type for such a value,
        // and no field or retired member supplies one, so reading can't go on.
        BinarySerializer::Deserialize<NewSave>(Replaced(old, "level", "stage"));
        ADD_FAILURE();
    } catch (const DeserializationException& error) {
        EXPECT_PRED_FORMAT2(testing::IsSubstring, "Unable to resolve type of member 'stage'", error.what());
    }
}

TEST_F(BinarySerializerTest, ClassCountsOnlyWhereItFits) {
    Expect("Ns.Item can't stand in the place of vector2");
    Expect("int can't stand in the place of Ns.Item");
    Ref<Pairs> read = BinarySerializer::Deserialize<Pairs>(
        FromHex("01 04 01 04 'Root' 01 04 'here' 01 01 'x' 01 04 'once' "
                "01 04 01 0D 'Ns.Pairs, App' 00 01 0C 'Ns.Item, App' 01 09 'int, Base' 02 00 00 01 02 "
                "06 01 03 01 03 01 05 00 00 00  02 01 01 01 02 01 01 06 01 02 01 01 01 00 00 80 3F"));
    // The int is refused and once stays empty, whereas the vector is read as the type its field
    // declares. Inside an object a wrong class is reported and reading goes on; for the root,
    // below, it is thrown.
    EXPECT_FALSE(read->once);
    EXPECT_EQ(read->here.x, 1);
    EXPECT_THROW(BinarySerializer::Deserialize<Pairs>(BinarySerializer::Serialize(Make<Item>())),
                 DeserializationException);
    EXPECT_THROW(BinarySerializer::Deserialize<Pairs>(std::string("no Base64")), DeserializationException);
}

TEST_F(BinarySerializerTest, HostileStreamsEndInAnError) {
    std::string tables = "01 02 01 04 'Root' 01 05 'twigs' 01 02 01 0E 'Ns.Branch, App' 00 ";
    std::string root = "02 00 00 ", twigs = " 01 01 01 01 01 01 01 00 00 "; // the count of the list follows
    std::string deep = tables + root, doubling = tables + root + twigs + "01 3C 08 00 00 01 01 00 ";
    // Each round opens one more branch inside the last, 20,000 levels in all.
    for (int i = 0; i < 20'000; ++i) deep += twigs + "01 01 " + root;
    // Branch 1 is empty and each later one holds two references to the one before. As these become
    // copies, branch n unfolds into 2^(n-1) ends, so a short stream would ask for 2^59 of them at
    // id 60. The list holds branches 1 to 60, hence the count 3C.
    for (int id = 2; id <= 60; ++id) {
        std::string last = engine::Format("09 00 00 01 {0:x} ", id - 1);
        doubling += engine::Format("08 00 00 01 {0:x}", id) + twigs + "01 02 " + last + last;
    }
    const std::pair<std::string, const char*> cases[] = {
        {deep, "too deep"},
        {doubling, "unfolds"},
        {tables + root + twigs + "04 FF FF FF 7F", "more than is left"},
        {tables + "08 00 00 01 01" + twigs + "01 01 09 00 00 01 01", "can't be copied"},
    };
    for (const auto& [stream, message] : cases) {
        try {
            BinarySerializer::Deserialize<Branch>(FromHex(stream));
            ADD_FAILURE() << message;
        } catch (const DeserializationException& error) {
            EXPECT_PRED_FORMAT2(testing::IsSubstring, message, error.what());
        }
    }
}

TEST_F(BinarySerializerTest, AsyncTakesTheValuesAtOnceAndAnswersInOrder) {
    Ref<Part> chain;
    for (int i = 0; i < 2 * Binary::MaxDepth; ++i) {
        auto towbar = Make<Towbar>();
        // The new towbar tows the chain so far and becomes its head, which makes the chain twice
        // as deep as allowed.
        towbar->towed = std::exchange(chain, towbar);
    }
    std::vector<int> counts;
    auto note = [&](std::optional<std::string> text) {
        EXPECT_TRUE(engine::IsMainThread());
        // A failure arrives as an empty answer and is noted as -1.
        counts.push_back(text ? BinarySerializer::Deserialize<Item>(*text)->count : -1);
    };
    auto item = Make<Item>();
    BinarySerializer::SerializeToStringAsync(item, note);
    item->count = 6;
    Expect("nested too deep");
    BinarySerializer::SerializeToStringAsync(chain, note);
    BinarySerializer::SerializeToStringAsync(item, note);
    item->count = 7;
    // No answer comes during the calls themselves, not even for the failure.
    EXPECT_TRUE(counts.empty());
    RunUntil([&] { return counts.size() == 3; });
    // The item was 5 and 6 when the calls were made; the 7 set later reaches neither. The failed
    // chain keeps its turn between them.
    EXPECT_EQ(counts, (std::vector{5, -1, 6}));
}

} // namespace
} // namespace Nembrio::Serialization
