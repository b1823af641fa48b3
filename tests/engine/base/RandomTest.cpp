/*
 * Pins the random numbers and the hash to fixed results, and checks the bounds of the ranges. The
 * generators are seeded, so a run gives the same numbers each time and the tolerance for the
 * spread can't fail by chance.
 */
#include "engine/base/Random.h"

#include <gtest/gtest.h>

namespace engine {

// Saved towns, traffic and loot depend on these numbers: they may never change.
TEST(Random, SequenceAndHashAreFrozen) {
    Random random(1234);
    uint32_t sum = 0;
    for (int i = 0; i < 250; i++) {
        // Multiplying before each addition makes the sum depend on order, so a change in any one
        // of the four kinds of draw shows. Unsigned overflow simply wraps.
        sum = sum * 31 + random.Next();
        sum = sum * 31 + static_cast<uint32_t>(random.Range(-50, 1000));
        sum = sum * 31 + static_cast<uint32_t>(random.Range(0.0f, 3.0f) * 65536);
        sum = sum * 31 + static_cast<uint32_t>(random.Value() * 65536);
    }
    EXPECT_EQ(sum, 4237023783u);
    EXPECT_EQ(StableHash("street"), 1986331710u);
    EXPECT_EQ(StableHash(""), 2166136261u);
}

TEST(Random, RangesKeepTheirEnds) {
    Random random(7);
    int seen[4] = {};
    for (int i = 0; i < 4000; i++) {
        seen[random.Range(0, 4)]++;
        int32_t any = random.RangeInclusive(-1, 1);
        EXPECT_TRUE(any >= -1 && any <= 1);
        float f = random.Range(-2.0f, 3.0f);
        EXPECT_TRUE(f >= -2 && f <= 3);
    }
    // 4000 draws over the four values 0 to 3 give about 1000 each; the upper end, 4, is never
    // drawn.
    for (int count : seen) EXPECT_NEAR(count, 1000, 150);
    EXPECT_EQ(random.Range(5, 5), 5);
    EXPECT_EQ(random.Range(5, 2), 5);
    // This range has 2^32 values, one more than 32 bits can count.
    random.RangeInclusive(INT32_MIN, INT32_MAX);
}

} // namespace engine
