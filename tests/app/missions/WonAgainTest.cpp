/*
 * Wins one career mission five times and compares the gold gained: the first win pays in full,
 * later ones a fifth and whatever medals were still missing.
 */
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {
namespace {

using WonAgainTest = OfferTest;

TEST_F(WonAgainTest, PaysAFifthAndTheMedalsThatWereMissing) {
    Begin([&] { OpenCareerUpTo("bakery-run"); });
    PressDrive();
    WaitForLevel();
    struct Run {
        float seconds;
        std::int64_t gold;
    };
    // A fifth of 600 is 120. The faster 33 seconds add 150 and 25 seconds add 300, but 25 once
    // more adds nothing.
    for (const Run& run : {Run{60, 600}, {60, 120}, {33, 120 + 150}, {25, 120 + 300}, {25, 120}}) {
        SCOPED_TRACE(run.gold);
        const std::int64_t before = Gold();
        OpenPanel("bakery-run");
        player.Picture("won-again-offer-" + std::to_string(run.gold));
        player.Press("Start");
        WaitForGreen();
        WinIn(run.seconds);
        EXPECT_EQ(Gold() - before, run.gold);
        player.Picture("won-again-result-" + std::to_string(run.gold));
        Continue();
    }
}

} // namespace
} // namespace Lotmark
