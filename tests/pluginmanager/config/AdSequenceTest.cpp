/*
 * Checks how a text such as "A#2;2-B;C*1" becomes a sequence of adverts and in which order they
 * come. Reading splits the text into entries, whose markers set priority, share, place and daily
 * limit. Sorting then puts the numbered entries in front, and GetNextAd hands them out in turn.
 * Limits and turns depend on AdShowed, so an advert that was fetched but not shown does not count.
 */
#include "pluginmanager/config/AdSequenceReader.h"

#include "tests/support/CoreTest.h"

namespace PM {
namespace {

using namespace engine;

class AdSequenceTest : public Nembrio::CoreTest {
protected:
    static AdSequenceReader Read(std::string_view text) {
        return AdSequenceReader(text, "shop", PMSequenceType::Interstitial);
    }
    // The names that come next, each of them shown.
    static std::string Show(AdSequenceReader& sequence, int count) {
        std::string names;
        for (int i = 0; i < count; ++i) {
            SharedAd ad = sequence.GetNextAd();
            ad->AdShowed();
            names += ad->Name() + " ";
        }
        return names;
    }
};

TEST_F(AdSequenceTest, ATextNamesEntriesInOrder) {
    // "2-AA" stands for two entries, empty ones vanish, and markers and alternatives are not part
    // of the name. In the second text only D is well formed. In the third, B and D share number 0,
    // so D is not listed while B is.
    for (auto [text, names] :
         {std::pair("Empty;2-AA;;IS#1;XX&YY;", "Empty;AA;AA;IS;XX"), std::pair("a-b-c;x-A;0-B;-3-C;D", "D"),
          std::pair(";;", ""), std::pair("B#0;A;D#0;C#1", "B;A;C")})
        EXPECT_EQ(Read(text).ToText(), names) << text;
    // A count is cut to 100, which keeps a mistyped number from filling the memory.
    EXPECT_EQ(Read("100000-X").Count(), 100);
    AdSequenceReader copies = Read("2-X");
    // Copies of one entry are separate adverts, each with its own id.
    EXPECT_NE(copies[0]->Id(), copies[1]->Id());
    EXPECT_FALSE(Read("").GetNextAd()->IsActive());
    EXPECT_TRUE(AdSequenceReader::UsedTags().contains("IS"));
}

TEST_F(AdSequenceTest, MarkersSayHowAnEntryIsUsed) {
    Ad all("MM$@loc&LB&AA%25#2*");
    EXPECT_EQ(all.Name(), "MM");
    EXPECT_EQ(all.Location(), "loc");
    EXPECT_EQ(all.Alternative(), (Texts{"LB", "AA"}));
    EXPECT_EQ(all.Params(), "$@loc&LB&AA%25#2*");
    EXPECT_TRUE(all.AlwaysMoreGames() && all.Forever());
    EXPECT_FLOAT_EQ(all.Percentage(), 0.25);
    EXPECT_EQ(all.Priority(), 2);
    // No number and an unreadable number are different things: the first leaves the entry
    // unordered, the second forces it.
    EXPECT_EQ(Ad("A").Priority(), Ad::unordered);
    EXPECT_EQ(Ad("A#x").Priority(), Ad::forced);
    // A share above 100, one that is no number and an empty one all become 0.
    for (std::string_view bad : {"A%150", "A%abc", "A%", "A%nan"}) EXPECT_EQ(Ad(bad).Percentage(), 0) << bad;

    AdSequenceReader sequence = Read("A;empty");
    EXPECT_EQ(sequence[0]->Variant(), "shop");
    EXPECT_EQ(sequence[1]->Variant(), "unrecognized");
}

TEST_F(AdSequenceTest, ForcedEntriesComeOnceThenOthersTakeTurns) {
    AdSequenceReader sequence = Read("A#2;2-B;C*1;D#1");
    sequence.SortByPriorities();
    // D with 1 and A with 2 lead each round, then the others follow in the order of the text. C
    // reaches its limit of one in the first round, so the rounds are D A B B C, then D A B B, and
    // the tenth is D again.
    EXPECT_EQ(Show(sequence, 10), "D A B B C D A B B D ");
    EXPECT_EQ(sequence.ImpressionCounter(), 10);

    AdSequenceReader forced = Read("X#0;Y#0;Z#1;A");
    forced.SortByPriorities();
    EXPECT_EQ(forced.GetNextAd()->Name(), "X");
    // X was fetched but not marked as shown, so sorting again keeps it in front. Once it is shown,
    // the next sorting drops it and Y, which shares its number, takes the place.
    forced.SortByPriorities();
    EXPECT_EQ(Show(forced, 1), "X ") << "it was not shown the first time";
    forced.SortByPriorities();
    EXPECT_EQ(forced.ToText(), "Y;Z;A");
}

TEST_F(AdSequenceTest, ADailyLimitEndsWithTheDay) {
    AdSequenceReader sequence = Read("A*2");
    EXPECT_EQ(Show(sequence, 3), "A A Empty ");
    EXPECT_TRUE(sequence[0]->LimitReached());
    // The limit of two is counted by the day, so moving the clock on by one day frees the entry
    // again.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(1));
    EXPECT_EQ(Show(sequence, 3), "A A Empty ");
}

} // namespace
} // namespace PM
