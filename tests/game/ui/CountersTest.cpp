/*
 * Checks labels that show numbers and times, both while they count and once they have settled.
 * Texts are loaded first, because several labels put their number into a translated sentence. The
 * counting labels are caught partway, then paused, hidden or destroyed, to show that they still
 * end on the right text and size.
 */
#include "framework/core/services/IDataService.h"
#include "game/common/util/Util.h"
#include "game/ui/labels/AnimatedLabel.h"
#include "game/ui/labels/FormatedTimeLabel.h"
#include "game/ui/labels/UIButtonWithTimer.h"
#include "game/ui/spare/DisplayItemCount.h"
#include "tests/support/TextTest.h"

namespace Lotmark {
namespace {

using namespace engine;
using Nembrio::UI::Label;

struct CountersTest : Nembrio::TextTest {
    CountersTest() { StartWithTexts(); }
};
// Bases are constructed in the order written, so the language is set before CountersTest loads the
// texts.
struct FrenchCountersTest : Nembrio::MachineLanguage, CountersTest {
    FrenchCountersTest() : MachineLanguage("fr_FR.UTF-8") {}
};

TEST_F(CountersTest, ALabelCountsAlsoInAPauseAndComesToRest) {
    Handle<AnimatedLabel> label = Add<AnimatedLabel>(R"(scaleFactor="2")");
    Clock::SetTimeScale(0);
    label->SetCount(100);
    // The time scale is 0, so progress here shows that the count does not depend on game time.
    // After thirty frames the number is complete while the label is still near its full scale of
    // 2.
    RunFrames(5);
    EXPECT_GT(label->IntContent(), 0);
    EXPECT_LT(label->IntContent(), 100);
    RunFrames(25);
    EXPECT_EQ(label->Text(), "100");
    EXPECT_NEAR(label->Transform().LocalScale().x, 2, 0.05);
    Clock::SetTimeScale(1);
    RunSeconds(0.5);
    EXPECT_EQ(label->Transform().LocalScale(), Vector3(1, 1, 1));

    label->SetLocalizedStringKey("x{0}");
    label->SetCount(50);
    // Without animation the new count must also stop the one running towards 50, or that would
    // overwrite 12 later.
    label->animate = false;
    label->SetCount(12);
    RunSeconds(1);
    EXPECT_EQ(label->Text(), "x12");
}

TEST_F(CountersTest, HiddenWhileCountingTheyComeBackFinished) {
    Handle<AnimatedLabel> animated = Add<AnimatedLabel>(R"(scaleFactor="2")");
    Handle<Label> driven = Add("", {1000, 100}, R"(<DisplayItemCount displayFormat="test.cars"/>)");
    animated->SetCount(100);
    driven->Get<DisplayItemCount>()->SetCount(1000);
    RunSeconds(0.2);
    ASSERT_NE(animated->Text(), "100");
    ASSERT_GT(driven->Transform().LocalScale().x, 1.2);

    // Hiding and showing with no frame in between has to complete both counts and reset their
    // scale.
    canvas->SetActive(false);
    canvas->SetActive(true);
    EXPECT_EQ(animated->Text(), "100");
    EXPECT_EQ(driven->Text(), "I have 1,000 cars");
    EXPECT_EQ(animated->Transform().LocalScale(), Vector3(1, 1, 1));
    EXPECT_EQ(driven->Transform().LocalScale(), Vector3(1, 1, 1));

    driven->Get<DisplayItemCount>()->SetCount(0);
    RunSeconds(0.2);
    canvas->Destroy(); // in the middle of a count
    // A count that is still running must not touch its destroyed label.
    RunFrames();
}

TEST_F(FrenchCountersTest, ThousandsAreGroupedInTheLabelsOwnFont) {
    Handle<Label> label = Add(R"(font="Fonts/Latin")", {1000, 100}, "<DisplayItemCount/>");
    label->Get<DisplayItemCount>()->SetCount(1234567);
    RunSeconds(1);
    // French groups thousands with a no-break space. The escape takes exactly four digits, so the
    // 234 after it is text.
    EXPECT_EQ(label->Text(), "1\u00A0234\u00A0567");
    EXPECT_EQ(label->Font()->Name(), "Latin");
}

TEST_F(CountersTest, AClockShowsOnlyChangesThatCanBeSeen) {
    Handle<FormatedTimeLabel> clock = Add<FormatedTimeLabel>(R"(timePropertyKey="time")");
    // 10.9 is less than a second from the 10 already shown, so the text stays. 11.2 is far enough
    // away and gives 11, and 59.7 rounds up to a full minute.
    const std::pair<float, const char*> steps[] = {
        {10, "00:10"}, {10.9f, "00:10"}, {11.2f, "00:11"}, {59.7f, "01:00"}};
    for (auto [seconds, shown] : steps) {
        Core::Data()->GetTemporaryProperty<float>("time")->SetValue(seconds);
        EXPECT_EQ(clock->Text(), shown);
    }
    clock->Object().SetActive(false);
    Core::Data()->GetTemporaryProperty<float>("time")->SetValue(0);
    clock->Object().SetActive(true);
    EXPECT_EQ(clock->Text(), "00:00");
    EXPECT_EQ(Util::FormatTime(3725.25f, true, true), "1:02:05.25");
    // Without hours the minutes run past 60: 3725 s are 62 minutes and 5 seconds.
    EXPECT_EQ(Util::FormatTime(3725.25f, false, false), "62:05");
}

TEST_F(CountersTest, AButtonShowsTheTimeLeftOrElseItsNumber) {
    Handle<Label> label =
        Add("", {1000, 100},
            R"(<UIButtonWithTimer label="." baseLocalKey="test.cars" inTimeLocalKey="test.hello"/>)");
    // Fractions are cut off, so 75.9 s reads 1:15, and 3725 s reads 2:05 without its hour. With no
    // time left the number 3 is shown instead.
    const std::pair<float, const char*> cases[] = {
        {75.9f, "Hello 1:15!"}, {3725, "Hello 2:05!"}, {0, "I have 3 cars"}};
    for (auto [seconds, shown] : cases) {
        label->Get<UIButtonWithTimer>()->UpdateTimer(seconds, 3);
        EXPECT_EQ(label->Text(), shown);
    }
}

} // namespace
} // namespace Lotmark
