/*
 * Tests of a list that snaps one card to the middle of the screen, as a plain row and as an
 * endless carousel. Open shows a sample and listens to the list; the tests then swipe, press or
 * select, and compare the cards' places with the names of the cards announced so far. Cards are
 * numbered from 1 in PlaceOf and in the names, while the list's own methods count from 0.
 */
#include "game/ui/lists/ScrollRectSnap.h"

#include "tests/game/ui/MotionScreen.h"

namespace Lotmark {
namespace {

using namespace engine;

class ScrollRectSnapTest : public MotionScreen {
protected:
    // The settings are attributes put on the sample's ScrollRectSnap, so one sample serves several
    // tests.
    void Open(const std::string& sample, const std::string& settings = "") {
        root = Show("<use template='Effects/Samples/" + sample + "'><at path='View'><ScrollRectSnap " +
                    settings + "/></at></use>");
        list = root->GetBelow<ScrollRectSnap>();
        listening = list->snappedElement.Add(
            [this](ScrollRectSnap::Element card) { heard += card->Object().Name(); });
    }
    // The three seconds after the release let the list come to rest before places are compared.
    void Swipe(float pixels) {
        BeginDrag();
        DragBy({pixels, 0});
        EndDrag();
        RunSeconds(3);
    }
    // Pixels to the right of the middle of the screen.
    float PlaceOf(int card) const { return list->Elements()[card - 1]->Position().x - 960; }
    std::string Buttons() const {
        return std::string(root->Child("Previous")->IsActive() ? "<" : "") +
               (root->Child("Next")->IsActive() ? ">" : "");
    }

    Handle<SceneObject> root;
    Handle<ScrollRectSnap> list;
    // The names of the announced cards, strung together. Each is one digit, so "21" means card 2
    // and then card 1.
    std::string heard;
    Subscription listening;
};

TEST_F(ScrollRectSnapTest, ASwipeBeyondTwentyPixelsTurnsThePageAlsoInAPause) {
    Open("List");
    Clock::SetTimeScale(0);
    // Exactly 20 pixels do not turn the page and the card slides back; 21 do.
    Swipe(-20);
    EXPECT_EQ(heard, "");
    EXPECT_NEAR(PlaceOf(1), 0, 0.01);
    Swipe(-21);
    EXPECT_EQ(heard, "2");
    EXPECT_NEAR(PlaceOf(2), 0, 0.01);
    Swipe(21);
    EXPECT_EQ(heard, "21");
}

TEST_F(ScrollRectSnapTest, ButtonsStopAtTheEndsUnlessTheListLoops) {
    Open("List");
    EXPECT_EQ(Buttons(), ">");
    list->PrevPage();
    // With three cards the third call has nowhere to go and announces nothing, just like PrevPage
    // on the first card.
    for (int i = 0; i < 3; ++i) list->NextPage();
    EXPECT_EQ(heard, "23");
    EXPECT_EQ(Buttons(), "<");
    list->loopList = true;
    list->NextPage();
    list->PrevPage();
    EXPECT_EQ(heard, "2313");
    EXPECT_EQ(Buttons(), "<>");
}

TEST_F(ScrollRectSnapTest, SelectsByIndexAndIgnoresOneThatIsNotThere) {
    Open("List");
    // Index 2 is card 3. It is announced at once, but the view stays where it is until a call that
    // also moves.
    list->SetCurrentElement(2);
    RunSeconds(1);
    EXPECT_NEAR(PlaceOf(1), 0, 0.01) << "held";
    Expect("has no element 3");
    list->SetCurrentElementAndMove(3);
    EXPECT_EQ(heard, "3");
    // Card 3 is already the current one, so the view moves without a second announcement.
    list->SetCurrentElementAndMove(2);
    RunSeconds(3);
    EXPECT_NEAR(PlaceOf(3), 0, 0.01);
    EXPECT_EQ(heard, "3");
}

TEST_F(ScrollRectSnapTest, AnEmptyOneTakesItsCardsAtTheFirstSelection) {
    root = Show(R"(<use template="Effects/Samples/List"><at path="View">
        <ScrollRectSnap remove="true"/><ScrollRectSnapEmpty snapCenter="Origin/Centre"/></at></use>)");
    list = root->GetBelow<ScrollRectSnap>();
    EXPECT_TRUE(list->Elements().empty());
    list->SetCurrentElementAndMove(2);
    RunSeconds(3);
    EXPECT_NEAR(PlaceOf(3), 0, 0.01);
}

TEST_F(ScrollRectSnapTest, PagesGoUntilNoneIsLeft) {
    Open("List");
    list->NextPage();
    // Removing a card that is not the current one announces nothing; removing the current one
    // selects a neighbour.
    list->RemovePage(2);
    EXPECT_EQ(heard, "2");
    list->RemovePage(&list->CurrentElement()->Object());
    EXPECT_EQ(heard, "21");
    EXPECT_EQ(Buttons(), "");
    list->RemovePage(0);
    // Turning the page of an empty list has to do nothing, and the next card added becomes the
    // current one.
    list->NextPage();
    RunFrames(3);
    EXPECT_FALSE(list->CurrentElement());
    EXPECT_EQ(heard, "21");
    list->AddPage(Load("Effects/Samples/Card"));
    EXPECT_TRUE(list->CurrentElement());
}

TEST_F(ScrollRectSnapTest, ACarouselWithFewCardsStandsStill) {
    Open("List", "carousel='true'");
    RunSeconds(1);
    EXPECT_NEAR(PlaceOf(1), 0, 0.01);
    // Three cards are too few to go round, so card 3 stays on the right and is not moved to the
    // left end.
    EXPECT_NEAR(PlaceOf(3), 400, 0.01);
    EXPECT_EQ(heard, "");
}

TEST_F(ScrollRectSnapTest, ACarouselFollowsTheFingerWhileCardsChangeEnds) {
    Open("Carousel");
    EXPECT_EQ(list->CurrentElement()->Object().Index(), 5);
    EXPECT_NEAR(PlaceOf(1), 0, 0.01);
    BeginDrag();
    for (int step = 1; step <= 8; ++step) {
        DragBy({-70, 0});
        // Checked at every step, since a card that changes ends must not make the others jump.
        ASSERT_NEAR(PlaceOf(1), -70 * step, 0.01);
    }
    // The selection waits for the release, even though card 1 is by now 560 pixels away.
    EXPECT_EQ(list->CurrentElement(), list->Elements()[0]);
    EndDrag();
    RunSeconds(3);
    EXPECT_EQ(heard, "4");
    EXPECT_NEAR(PlaceOf(4), 0, 0.01);
    EXPECT_EQ(list->CurrentElement()->Object().Index(), 5);
}

TEST_F(ScrollRectSnapTest, ButtonsTurnACarouselAllTheWayRound) {
    Open("Carousel");
    for (int i = 0; i < 10; ++i) {
        list->PrevPage();
        RunSeconds(2);
    }
    // There are nine cards, so the tenth step back arrives at 9 again.
    EXPECT_EQ(heard, "9876543219");
}

TEST_F(ScrollRectSnapTest, AFlungCarouselRollsOnAndThenSnaps) {
    Open("Carousel", "customInteria='true'");
    heard.clear();
    BeginDrag();
    for (int step = 0; step < 4; ++step) DragBy({-20, 0});
    // A frame that lasts no time, just before the release, must not lose the speed of the fling.
    RunFrames(1, 0);
    EndDrag();
    RunSeconds(8);
    // Only the card it stops at is announced. This has to hold before stoi, which throws on an
    // empty text.
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_NE(heard, "1");
    EXPECT_NEAR(PlaceOf(std::stoi(heard)), 0, 0.5);
}

} // namespace
} // namespace Lotmark
