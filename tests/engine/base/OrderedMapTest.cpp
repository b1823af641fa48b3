/*
 * Checks a map that is walked in the order its keys were first added. Changing a value keeps the
 * key's place, while erasing a key and adding it again moves it to the end. Copies must share
 * nothing with their source, and values that can only be moved have to work as well.
 */
#include "engine/base/OrderedMap.h"

#include <gtest/gtest.h>
#include <memory>

namespace engine {

namespace {

std::string Keys(const OrderedMap<std::string, int>& map) {
    std::string text;
    for (const auto& [key, value] : map) text += key + std::to_string(value) + " ";
    return text;
}

} // namespace

TEST(OrderedMap, KeepsTheOrderOfInsertion) {
    OrderedMap<std::string, int> map{{"z", 1}, {"a", 2}, {"m", 3}};
    EXPECT_FALSE(map.Add("a", 9));
    map.Set("z", 4);
    // The reference is held across a hundred insertions and removals, so entries may not move in
    // memory when the map grows or shrinks.
    int& kept = map["k"];
    for (int i = 0; i < 100; i++) map["more" + std::to_string(i)] = i;
    for (int i = 0; i < 100; i++) EXPECT_TRUE(map.Erase("more" + std::to_string(i)));
    kept = 5;
    EXPECT_EQ(Keys(map), "z4 a2 m3 k5 ");
    EXPECT_TRUE(map.Erase(std::string_view("a")));
    EXPECT_FALSE(map.Erase("a"));
    map["a"] = 6;
    EXPECT_EQ(Keys(map), "z4 m3 k5 a6 ");
    for (auto entry = map.begin(); entry != map.end();) {
        // Erase hands back the entry after the erased one, so the loop must not step on by itself
        // in that case.
        entry = entry->second > 4 ? map.Erase(entry) : std::next(entry);
    }
    EXPECT_EQ(Keys(map), "z4 m3 ");
    EXPECT_EQ(map.Find("q"), nullptr);
    EXPECT_THROW(map.At("q"), std::out_of_range);
}

TEST(OrderedMap, CopiesAndMovesStandAlone) {
    OrderedMap<std::string, int> map{{"a", 1}, {"b", 2}};
    OrderedMap<std::string, int> copy = map;
    copy["a"] = 7;
    EXPECT_EQ(map.At("a"), 1);
    OrderedMap<std::string, int> moved = std::move(copy);
    EXPECT_EQ(moved.At("a"), 7);
    moved = map;
    // Equality ignores order: the same pairs suffice.
    EXPECT_EQ(moved, (OrderedMap<std::string, int>{{"b", 2}, {"a", 1}}));
    EXPECT_NE(moved, (OrderedMap<std::string, int>{{"a", 1}, {"c", 2}}));

    OrderedMap<int, std::unique_ptr<int>> owners;
    owners.Add(3, std::make_unique<int>(4));
    owners[5] = std::make_unique<int>(6);
    EXPECT_EQ(**owners.Find(3) + *owners.At(5), 10);
}

} // namespace engine
