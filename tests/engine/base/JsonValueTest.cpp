/*
 * Checks reading, converting, building and writing JSON values. What is read must be written back
 * unchanged, down to the spelling of its numbers, while the accessors turn a value into whatever
 * kind the caller asks for and fall back when they can't. Broken text is the one case that throws,
 * with the line and column of the trouble.
 */
#include "engine/base/JsonValue.h"

#include <gtest/gtest.h>

namespace engine {

TEST(JsonValue, KeepsOrderKindsAndExactNumbers) {
    // The second "b" replaces the value of the first but keeps its place in front. The long number
    // is above 2^53, so a detour through double would lose its last digit.
    JsonValue value = JsonValue::Read(R"({"b":1,"a":638000000000000001,"b":true})");
    ASSERT_EQ(value.Size(), 2u);
    EXPECT_EQ(value.Members()[0].first, "b");
    EXPECT_EQ(value["b"].Text(), "True");
    EXPECT_EQ(value["a"].Integer(), 638000000000000001);
    EXPECT_EQ(value.Write(), R"({"b":true,"a":638000000000000001})");

    const char* text = R"([null,false,-0,1.50,1e400,18446744073709551615,"a\"\\\n\u0001",{},[],{"x":[1.0]}])";
    EXPECT_EQ(JsonValue::Read(text).Write(), text);
    EXPECT_EQ(JsonValue(2.0).Write(), "2.0") << "it stays no whole number";
    // The first two escapes form one surrogate pair. The third is a half without its partner and
    // becomes U+FFFD, after which reading goes on with the é.
    EXPECT_EQ(JsonValue::Read(R"("\ud83d\ude00\ud83d\u00e9")").Text(), "😀\xEF\xBF\xBDé");
}

TEST(JsonValue, ReadsAsWhatIsAskedFor) {
    JsonValue list = JsonValue::Read(R"([" +12 ","2.5","x",3.0,2.5,true,null,"nan",{"a":1}])");
    struct {
        std::int64_t integer;
        double number;
        const char* text;
    } wanted[] = {{12, 12, " +12 "}, {-1, 2.5, "2.5"}, {-1, -1, "x"},
                  {3, 3, "3.0"},     {-1, 2.5, "2.5"}, {-1, -1, "True"},
                  {-1, -1, ""},      {-1, -1, "nan"},  {-1, -1, R"({"a":1})"}};
    // The -1 passed below is the fallback: 3.0 counts as the whole number 3, but 2.5 gives -1 as
    // an integer and stays 2.5 as a number.
    ASSERT_EQ(list.Size(), std::size(wanted));
    for (std::size_t i = 0; i < list.Size(); ++i) {
        EXPECT_EQ(list[i].Integer(-1), wanted[i].integer) << i;
        EXPECT_EQ(list[i].Number(-1), wanted[i].number) << i;
        EXPECT_EQ(list[i].Text(), wanted[i].text) << i;
    }
    // Stepping into something absent gives an empty value again, so a chain of lookups needs no
    // checks in between.
    EXPECT_TRUE(list[99]["deep"][3].IsNone());
    std::string names;
    for (const auto& [name, value] :
         JsonValue::Read(R"([{"a long name, not held in place":1}])")[0].Members())
        names += name;
    EXPECT_EQ(names, "a long name, not held in place") << "a loop over a part of a temporary value";
}

TEST(JsonValue, BrokenTextTellsItsPlace) {
    std::string deep = std::string(101, '[') + std::string(101, ']');
    // Cutting one bracket off each end leaves 100 levels, the deepest that is accepted. The uncut
    // text fails at column 101, on the bracket that goes too deep.
    EXPECT_NO_THROW(JsonValue::Read(std::string_view(deep).substr(1, 200)));
    struct {
        std::string text;
        int line, column;
    } cases[] = {{R"({"a":)", 1, 6}, {"", 1, 1},        {"[1,\n é]", 2, 2}, {"[\"é\" 1]", 1, 6},
                 {"{a:1}", 1, 2},    {"[1,]", 1, 4},    {"[01]", 1, 3},     {"1 2", 1, 3},
                 {"\"a\nb\"", 1, 3}, {"\"\\x\"", 1, 3}, {"[1.]", 1, 4},     {"\"abc", 1, 5},
                 {"\"\\u12", 1, 3},  {deep, 1, 101},    {"nul", 1, 1}};
    // Columns count characters from 1, not bytes: in ["é" 1] the stray 1 is at column 6, though it
    // is the seventh byte.
    for (auto& [text, line, column] : cases) {
        try {
            JsonValue::Read(text);
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_EQ(std::pair(error.line, error.column), std::pair(line, column))
                << text << ": " << error.what();
        }
    }
}

TEST(JsonValue, IsBuiltStepByStep) {
    JsonValue record = JsonValue::Object({{"app", 7}, {"data", "x"}});
    record.Set("app", "eight");
    record.Set("list", JsonValue::List({1, 2.5}));
    record.Remove("data");
    JsonValue grown;
    // Adding to an empty value turns it into a list.
    grown.Add(record);
    EXPECT_EQ(grown.Write(), R"([{"app":"eight","list":[1,2.5]}])");
}

} // namespace engine
