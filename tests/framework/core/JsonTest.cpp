/*
 * Checks JSON at two levels: text to a property tree and back, and text to described classes and
 * back. Most tests compare the rewritten text exactly, so field order, number format and escapes
 * all count. Broken syntax ends in an exception, while a bad value in a field is logged and costs
 * only that field. The last test looks at the schema made from the same class descriptions.
 */
#include "framework/core/serialization/Json.h"

#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/serialization/Attributes.h"
#include "framework/core/serialization/DeserializationException.h"
#include "framework/core/serialization/ICustomJsonSerialization.h"
#include "framework/core/spare/JsonSchemaGenerator.h"
#include "tests/framework/core/StoredSamples.h"
#include "tests/support/EngineTest.h"

namespace Nembrio::Serialization {
namespace {

using namespace Samples;
using engine::Make;
using engine::OrderedMap;
using JsonTest = engine::EngineTest;

struct Marked {
    int count = 0;
    int total = 0;
    Gear gear = Gear::High;
    Ref<Axle> axle;
};
// The order here, not that of the struct, is the order in the text: "sum" comes before "count". As
// a string, a number is quoted and an enum is written by its name.
DESCRIBE(Marked) {
    c.FIELD(total).With(SerializeToJsonAs{"sum"}).With(SerializeToJsonAsString{});
    c.FIELD(count).FIELD(gear).With(SerializeToJsonAsString{}).FIELD(axle).With(EncodeInstanceTypeToJson{});
}

struct Partly {
    int binaryOnly = 1;
    int jsonOnly = 2;
};
// The two attributes work against the default: one keeps a stored field out of JSON, the other
// takes in a field that is not stored.
DESCRIBE(Partly) {
    c.FIELD(binaryOnly).With(DontSerializeToJson{}).FIELD(jsonOnly).NotStored().With(SerializeToJson{});
}

TEST_F(JsonTest, FieldsMayBeLeftOutOrTakenIn) {
    EXPECT_EQ(Json::SerializeToString(Partly{}), R"({"jsonOnly":2})");
    EXPECT_EQ(Json::DeserializeFromString<Partly>(R"({"jsonOnly":5})")->jsonOnly, 5);
}

// Keeps the tree it is given, so the text of a number such as 1.50 survives, which a float field
// would not preserve.
class Words : public engine::Described, public ICustomJsonSerialization {
    DESCRIBED(Words)

public:
    Ref<PropertyTree> Serialize() override { return tree; }
    void Deserialize(const Ref<PropertyTree>& read) override { tree = read; }
    Ref<PropertyTree> tree;
};
DESCRIBE(Words) {}

// Goes through the tree alone, with no class involved.
std::string Rewritten(std::string_view text) {
    return Json::GetJsonFromPropertyTree(*Json::GetPropertyTreeFromJson(text));
}

// Goes through T, so the result shows what T's types make of the values.
template <class T>
std::string ReadAndWritten(std::string_view text) {
    return Json::SerializeToString(Json::DeserializeFromString<T>(text));
}

TEST_F(JsonTest, TextComesBackFromItsTree) {
    // Numbers keep their spelling, as 1.50 and -0.5E-3 show. Control characters and U+2028 stay
    // escaped, while the slash and ż stay plain.
    for (const char* text : {R"({"a":1.50,"b":"x","c":true,"d":null,"e":-0.5E-3,"":"1","f":[],"g":{}})",
                             R"([1,{"a":2},null,[3],4])", R"({"[,:}":"\"\\\n/\u2028\u000b\u007fż"})"}) {
        EXPECT_EQ(Rewritten(text), text);
    }
    // What the reader forgives: empty text, a comma before a closing brace, text after the end and
    // stray words after a value. An array closed by a brace becomes an object with the index as
    // its key. Half of a surrogate pair becomes U+FFFD.
    const std::pair<const char*, const char*> changed[] = {
        {"", "{}"},
        {" \n", "{}"},
        {"\u00a0{ \"a\" : 1 ,} trailing", R"({"a":1})"},
        {R"({"a":1 2,"b":"x" y})", R"({"a":1,"b":"x"})"},
        {"[1}", R"({"0":1})"},
        {R"(["x\u0041\/\ud83d\ude97"])", R"(["xA/🚗"])"},
        {R"(["\ud83dx\ude97"])", R"(["\ufffdx\ufffd"])"},
    };
    for (auto [text, written] : changed) EXPECT_EQ(Rewritten(text), written);
    // An unquoted word that is no JSON value is reported and kept as a string, so [01] becomes
    // ["01"].
    for (std::string word : {"hello", "01", "-", "1.", "1e+"}) {
        Expect("The value " + word + " is not a proper unescaped value");
        EXPECT_EQ(Rewritten("[" + word + "]"), "[\"" + word + "\"]");
    }
}

TEST_F(JsonTest, BrokenTextSaysWhatIsWrong) {
    // Positions count from 0: in {"a" 1} the 1 stands at 5. The last text nests 100,000 arrays and
    // must be refused for its depth before it exhausts the stack.
    const std::pair<std::string, const char*> cases[] = {
        {R"({"a" 1})", R"(JSON error at '5' '{"a" 1}': Read a '1' character, but because)"},
        {"{:1}", "no key before it"},
        {R"({"a":"x" "y"})", "at '9'"},
        {R"({"a":1 "b":2})", "parsing unenquoted value"},
        {R"({"a":"\q"})", "'q' (113) is not a valid escaped"},
        {R"(["\u00g0"])", "'0x00g0' can not be parsed"},
        {"[1,]", "missing"},
        {R"({"a":})", "missing"},
        {"[{} {}]", "Read a '{'"},
        {R"({"a":{"b":1})", "ends too early"},
        {R"(["a)", "ends too early"},
        {R"(["\u00)", "ends too early"},
        {std::string(100'000, '['), "too deep"},
    };
    for (const auto& [text, message] : cases) {
        try {
            Json::GetPropertyTreeFromJson(text);
            ADD_FAILURE() << text;
        } catch (const InvalidJsonFormatException& error) {
            EXPECT_PRED_FORMAT2(testing::IsSubstring, message, error.what());
        }
    }
}

TEST_F(JsonTest, DuplicateKeyIsAProgrammingError) {
    Expect("A property with the same key 'a'");
    // Before Initialize the error is only logged, and the first value stays.
    EXPECT_EQ(Rewritten(R"({"a":1,"a":2})"), R"({"a":1})");
    // From here on the same mistake throws.
    Exceptions::Initialize(nullptr);
    EXPECT_THROW(Rewritten(R"({"a":1,"a":{}})"), std::invalid_argument);
}

TEST_F(JsonTest, MergedTreeIsStillJson) {
    Ref<PropertyTree> tree = Json::GetPropertyTreeFromJson(R"({"a":1,"b":[1]})");
    // Key "2" goes into the array as index 2, and the missing index 1 is filled with null. The new
    // text for "a" holds a comma and a quote, so it must be escaped again when written.
    tree->Update(*Json::GetPropertyTreeFromJson(R"({"a":"x,\"y","b":{"2":3}})"));
    EXPECT_EQ(Json::GetJsonFromPropertyTree(*tree, true),
              "{\n\t\"a\": \"x,\\\"y\",\n\t\"b\": [\n\t\t1,\n\t\tnull,\n\t\t3\n\t]\n}");
}

TEST_F(JsonTest, EveryKindOfFieldIsWrittenAndReadBack) {
    // Used three times: in the parts, as the thing towed and in the spares.
    std::string axle = R"({"core_InstanceType":"Samples.Axle, Tests","wheels":4,"price":5})";
    // Some values sit at the edge of their types. The money exceeds a signed 64-bit number, and
    // the distance needs all its 17 digits to come back as the same double.
    std::string text =
        R"({"isOpen":true,"floor":-3,"money":18000000000000000000,"grip":16777215,)"
        R"("distance":0.30000000000000004,"letter":9,"name":"Łódź \"A\"\n🚗","owner":"","gear":2,)"
        R"("built":"2024-01-02T03:04:05","best":"00:01:01.5000000",)"
        R"("id":"01234567-89ab-cdef-0123-456789abcdef","paint":[0,255],"door":{"x":1,"y":2.5,"z":-3},)"
        R"("gate":{"x":1,"y":2.5,"z":-3},"size":[4,6],)"
        R"("laps":[{"number":7,"driver":"Ann"},{"number":7,"driver":"Ann"}],"parts":[)" +
        axle + R"(,null,{"core_InstanceType":"Samples.Towbar, Tests","towed":)" + axle +
        R"(,"price":9}],"spares":{"High":)" + axle +
        R"(},"score":{"core_InstanceType":"Nembrio.SmartProperty`1[[list`1[[int, Base]], Base]], Nembrio",)"
        R"("storedValue":[8,8]},"fixed":{"towed":null,"price":11}})";
    EXPECT_EQ(Json::SerializeToString(Garage::Filled()), text);

    Ref<Garage> read = Json::DeserializeFromString<Garage>(text);
    EXPECT_EQ(Json::SerializeToString(*read), text);
    // Exactly one entry is expected: a second would mean that the price was recorded twice during
    // one read.
    EXPECT_EQ(engine::As<Towbar>(read->parts[2])->pricesWhenRead, std::vector{9});
    EXPECT_EQ(read->fixed.pricesWhenRead, std::vector{11});
    EXPECT_EQ(Json::SerializeToString(Ref<Garage>()), "null");
}

TEST_F(JsonTest, AttributesRenameQuoteAndTag) {
    std::string text =
        R"({"sum":"3","count":2,"gear":"Low","axle":{"core_InstanceType":"Samples.Axle, Tests","wheels":2,"price":5}})";
    EXPECT_EQ(ReadAndWritten<Marked>(text), text);
    // The field's own name is still read beside "sum", and the number need not be quoted.
    EXPECT_EQ(Json::DeserializeFromString<Marked>(R"({"total":4})")->total, 4);
}

TEST_F(JsonTest, ContainersKeepOrderAndNone) {
    std::string axles = R"([{"wheels":1,"price":5},null,{"wheels":2,"price":5}])";
    EXPECT_EQ(ReadAndWritten<std::vector<Ref<Axle>>>(axles), axles);
    // A plain string cannot be none, so null turns into the word "null". The optional below keeps
    // the two apart.
    EXPECT_EQ(ReadAndWritten<std::vector<std::string>>(R"(["x",null])"), R"(["x","null"])");
    EXPECT_EQ(ReadAndWritten<std::vector<std::optional<std::string>>>(R"(["null",null])"),
              R"(["null",null])");
    // A comma groups digits, so "1,5" is 15, and brackets mean a negative number, so "(2)" is -2.
    // NaN is quoted because JSON has no such number.
    EXPECT_EQ(ReadAndWritten<std::vector<float>>(R"json(["1,5","(2)",1e-5,"NaN"])json"),
              R"([15,-2,1E-05,"NaN"])");
    // Read without a more specific class, numbers become strings and k0 comes out before k1.
    EXPECT_EQ(ReadAndWritten<engine::Described>(R"({"k1":{"v":[1,null]},"k0":5})"),
              R"({"k0":"5","k1":{"v":["1",null]}})");
    EXPECT_EQ((ReadAndWritten<OrderedMap<std::string, Ref<Words>>>(R"({"a\"b":{"c":1.50}})")),
              R"({"a\"b":{"c":1.50}})");
    // "1" and "01" are different texts but the same int key, so the second one is refused.
    EXPECT_THROW((ReadAndWritten<OrderedMap<int, int>>(R"({"1":1,"01":2})")), DeserializationException);
}

TEST_F(JsonTest, BadValueCostsItsOwnFieldOnly) {
    Expect("for field: gear with value 'high'");
    Expect("for field: floor with value '300'");
    Expect("for field: laps with value '3'");
    Expect("for field: grip with value '{}'");
    Expect("3 items don't fit");
    // Each refused field keeps its default and reading goes on, so money after them still becomes
    // 7. An array with one item too many keeps the first two. The unsaved and the unknown field
    // are passed over without a message.
    Ref<Garage> read = Json::DeserializeFromString<Garage>(
        R"({"gear":"high","floor":300,"laps":3,"grip":{},"size":[1,2,3],"money":7,"name":"null","owner":null,)"
        R"("unsaved":1,"unknown":1})");
    EXPECT_EQ(read->gear, Gear::Park);
    EXPECT_EQ(read->floor, 0);
    EXPECT_EQ(read->size, (std::array{1, 2}));
    EXPECT_EQ(read->money, 7u);
    EXPECT_EQ(read->name, "");
    EXPECT_FALSE(read->owner);
    EXPECT_EQ(read->unsaved, 0);
    EXPECT_EQ(read->fixed.price, 5);
}

TEST_F(JsonTest, TagCountsOnlyWhereItsClassFits) {
    Expect("Samples.Garage can't stand in the place of Samples.Axle");
    // Garage is a known class but no Axle, which is reported; Gone is not known at all. Both times
    // the tag is ignored and the field's own class is read.
    for (std::string name : {"Samples.Garage, Tests", "Samples.Gone, Tests"}) {
        EXPECT_EQ(ReadAndWritten<Axle>(R"({"core_InstanceType":")" + name + R"(","wheels":6})"),
                  R"({"wheels":6,"price":5})");
    }
    // With no tag, nothing names a class that could stand for a Part.
    EXPECT_THROW(Json::DeserializeFromString<Part>("{}"), DeserializationException);
}

TEST_F(JsonTest, CycleIsAnError) {
    auto towbar = Make<Towbar>();
    towbar->towed = towbar;
    EXPECT_THROW(Json::SerializeToString(towbar), std::runtime_error);
    // Unties the loop, so that the towbar no longer holds itself.
    towbar->towed = nullptr;
}

TEST_F(JsonTest, SchemaNamesWhatMayStandInEachField) {
    using engine::ClassOf;
    using Texts = std::vector<std::string>;
    Schema schema = JsonSchemaGenerator::Generate({{"parts", &ClassOf<Towbar>()},
                                                   {"marked", &ClassOf<Marked>()},
                                                   {"laps", &ClassOf<std::vector<Lap>>()}});
    EXPECT_EQ(schema.GetFieldDefinition("parts")->title, "Towbar");
    // The field is looked up within its owner, since other classes may use the same name.
    const SchemaFieldDefinition* towed = schema.GetFieldDefinition("towed", &ClassOf<Towbar>());
    EXPECT_TRUE(towed->isGeneric);
    EXPECT_EQ(towed->possibleTypesId, (Texts{"Samples.Axle", "Samples.Towbar"}));
    // The items of a list have no name of their own and are found under an empty one.
    EXPECT_EQ(schema.GetFieldDefinition("", &ClassOf<std::vector<Lap>>())->possibleTypesId,
              Texts{"Samples.Lap"});
    EXPECT_EQ(schema.GetTypeDefinitionForRef("List<Samples.Lap>")->type, "array");
    EXPECT_EQ(schema.GetTypeDefinitionForRef("int")->type, "integer");
    auto& gear = dynamic_cast<const EnumSchemaTypeDefinition&>(*schema.GetTypeDefinition(ClassOf<Gear>()));
    // Enum values are kept as text, hence "2" and not 2.
    EXPECT_EQ(gear.values.At("High"), "2");
}

} // namespace
} // namespace Nembrio::Serialization
