/*
 * Drives buttons, toggles and sliders with pointer and keys, as a player would, and checks which
 * events they raise and in what order. The controls come from markup opened as windows; their
 * events are noted as short texts, and each TakeNotes covers what happened since the one before.
 * CallTarget receives the calls written in the markup, so these can be told apart from handlers
 * added in code. The toggle and slider fixtures start the UI themselves, the other tests do it in
 * their first line.
 */
#include "tests/framework/ui/controls/ControlsTest.h"

#include "engine/ui/ReadingDirection.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/controls/Slider.h"
#include "framework/ui/controls/Toggle.h"
#include "framework/ui/controls/ToggleGroup.h"

namespace Nembrio::UI {

// What the calls of the controls reach.
class CallTarget : public engine::Component {
    DESCRIBED(CallTarget)

public:
    void Count() { ++calls; }
    // Destroys the object above, and with it the control and this component, while the call that
    // led here is still running.
    void Vanish() { Object().Parent()->DestroyNow(); }

    int calls = 0;
};

DESCRIBE(CallTarget) {
    c.Base<engine::Component>();
    // These names are what the method attributes in the markup refer to.
    c.METHOD(Count).METHOD(Vanish);
}

namespace {

using engine::MouseButton;

TEST_F(ControlsTest, AClickGoesToTheWindowFirstAndOnlyTheLeftOnePresses) {
    StartUi();
    auto button = OpenControl<Button>(
        "Button",
        "<CallTarget/><Button trackingId='buy'><events><call target='.' method='Count'/></events></Button>");
    Handle<FreeWindow> window = button->GetAbove<FreeWindow>();
    Handle<CallTarget> target = button->Get<CallTarget>();
    subscriptions.push_back(window->Focused.Add([&] { notes.push_back("focused"); }));
    // Notes the count as it is at this moment: "click 1" shows that the call from the markup ran
    // before the handler in code.
    subscriptions.push_back(
        button->Click.Add([&](Button&) { notes.push_back("click " + std::to_string(target->calls)); }));
    Note(Core::UI()->ButtonClicked, "tracked");
    auto clickFromBehind = [&](MouseButton mouseButton) {
        // Each round opens another window in front, moved aside so that the button can still be
        // hit. The button's own window is therefore behind and has to be focused anew.
        Open()->Rect().SetAnchoredPosition({900, 0});
        Click(PixelOf(button->Rect()), mouseButton);
        return TakeNotes();
    };
    // The right button brings the window forward but does not press.
    EXPECT_EQ(clickFromBehind(MouseButton::Right), Notes{"focused"});
    EXPECT_EQ(clickFromBehind(MouseButton::Left), (Notes{"focused", "click 1", "tracked \"buy\""}));
    EXPECT_GT(button->selectionMark->DrawnAlpha(), 0);

    button->SetInteractable(false);
    Click(PixelOf(button->Rect()));
    Hit(Key::Return);
    // Gives the selection mark time to fade before it is expected to be gone.
    RunSeconds(0.2);
    EXPECT_EQ(TakeNotes(), Notes{});
    EXPECT_EQ(button->selectionMark->DrawnAlpha(), 0);
}

TEST_F(ControlsTest, AButtonMayDestroyItsOwnWindow) {
    StartUi();
    for (int i = 0; i < 1000; ++i) {
        bool byCall = i % 2; // else by a handler in code
        std::string call = byCall ? "<call target='.' method='Vanish'/>" : "";
        auto button = OpenControl<Button>("Button", "<CallTarget/><Button trackingId='x'><events>" + call +
                                                        "</events></Button>");
        // Added on every round. On odd ones the call from the markup has already destroyed the
        // button when this handler's turn would come. The subscription itself ends after the
        // button, at the end of the round.
        engine::Subscription closing =
            button->Click.Add([](Button& clicked) { clicked.Get<CallTarget>()->Vanish(); });
        Click(PixelOf(button->Rect()));
        // Leaves the test at the first failure instead of repeating it for the rounds that remain.
        ASSERT_FALSE(button);
    }
    auto button = OpenControl<Button>(
        "Button", "<CallTarget/><Button><events><call target='.' method='Vanish'/></events></Button>");
    // The same by key: Return presses the selected button, which is gone when Hit comes back.
    button->Select();
    Hit(Key::Return);
    EXPECT_FALSE(button);
}

TEST_F(ControlsTest, APressedButtonShrinksAndStillGetsAClickAtItsEdge) {
    StartUi();
    auto button = OpenControl<Button>("Button");
    int clicks = 0;
    auto counting = button->Click.Add([&](Button&) { ++clicks; });
    // One unit inside the corner at full size. The pressed button shrinks away from under the
    // pointer, yet the release there must still count as a click; the opposite corner is tried
    // too.
    engine::Vector2 edge = button->Rect().Area().Size() / 2 - engine::Vector2::One();
    engine::Vector2 places[] = {PixelOf(button->Rect(), edge), PixelOf(button->Rect(), edge * -1.0f)};
    for (engine::Vector2 place : places) {
        Press(place);
        for (int i = 0; i < 5; ++i) {
            Move(place);
            EXPECT_LT(button->Transform().LocalScale().x, 1);
        }
        Release(place);
        EXPECT_EQ(button->Transform().LocalScale(), engine::Vector3::One());
    }
    EXPECT_EQ(clicks, 2);
}

class ToggleTest : public ControlsTest {
protected:
    ToggleTest() {
        StartUi();
        // The group '..' is the object above the toggle, where the ToggleGroup sits. A lies 100
        // units above B, which is why Key::Down leads from A to B.
        auto toggle = [](const std::string& name, const std::string& y, const std::string& isOn) {
            return "<use template='UI/Controls/Toggle' name='" + name +
                   "'><at><RectTransform anchoredPosition='0 " + y +
                   "'/><CallTarget/><Toggle group='..' isOn='" + isOn +
                   "'><onValueChanged><call target='.' method='Count'/></onValueChanged></Toggle></at></use>";
        };
        group = Open("<ToggleGroup/>" + toggle("A", "100", "true") + toggle("B", "0", "false"))
                    ->Get<ToggleGroup>();
        a = group->Object().Child("A")->Get<Toggle>();
        b = group->Object().Child("B")->Get<Toggle>();
        // Noted only after opening, so the state that the markup sets does not show up in the
        // first notes.
        Note(a->ValueChanged, "A");
        Note(b->ValueChanged, "B");
    }

    Handle<ToggleGroup> group;
    Handle<Toggle> a;
    Handle<Toggle> b;
};

TEST_F(ToggleTest, AGroupKeepsExactlyOneOn) {
    a->SetIsOn(true);
    EXPECT_EQ(TakeNotes(), Notes{});
    Click(PixelOf(a->Rect()));
    // The group must keep one on, so a click cannot switch A off; it stays on and tells so again,
    // unlike SetIsOn above with the value it already has.
    EXPECT_EQ(TakeNotes(), Notes{"A true"});
    Hit(Key::Down);
    Hit(Key::Return);
    // The toggle that goes off is told before the one that goes on.
    EXPECT_EQ(TakeNotes(), (Notes{"A false", "B true"}));
    RunSeconds(0.2);
    EXPECT_EQ(a->graphic->DrawnAlpha(), 0);
    EXPECT_EQ(b->graphic->DrawnAlpha(), 1);

    a->Set(true, false);
    EXPECT_EQ(TakeNotes(), (Notes{"B false", "A true"}));
    // The click and the switch to B are the two. Set with false still raised ValueChanged but left
    // out the call from the markup.
    EXPECT_EQ(a->Get<CallTarget>()->calls, 2);

    group->SetAllTogglesOff();
    // Switching off the whole group by code works although allowSwitchOff is false; that setting
    // holds back the clicks.
    EXPECT_FALSE(group->AnyTogglesOn() || group->allowSwitchOff);
}

TEST_F(ToggleTest, TogglesMayLeaveAndJoinAtAnyTime) {
    // Takes A out while the group is still switching over to B, since the change of B is what
    // turns A off.
    subscriptions.push_back(a->ValueChanged.Add([&](bool) { a->Object().SetActive(false); }));
    b->SetIsOn(true);
    EXPECT_EQ(group->ActiveToggles(), std::vector{b});
    // A left the group when it was deactivated, and the group refuses to be notified by a toggle
    // that is not its own.
    EXPECT_THROW(group->NotifyToggleOn(a), std::invalid_argument);

    Handle<ToggleGroup> other = Create()->Add<ToggleGroup>();
    Handle<Toggle> resident = Create()->Add<Toggle>();
    resident->SetGroup(other);
    resident->SetIsOn(true);
    b->SetGroup(other);
    EXPECT_FALSE(group->AnyTogglesOn());
    // B arrives switched on, so the resident that was on has to give way, and the old group is
    // left with none.
    EXPECT_EQ(other->ActiveToggles(), std::vector{b});
}

class SliderTest : public ControlsTest {
protected:
    SliderTest() {
        StartUi();
        slider = OpenControl<Slider>("Slider", "<Slider maxValue='10' wholeNumbers='true'/>");
        Note(slider->ValueChanged, "value");
    }

    Handle<Slider> slider;
};

TEST_F(SliderTest, ValuesAreRoundedToEvenAndHeldInRange) {
    for (float input : {2.5f, 2.4f, 3.5f, 11.0f, -2.5f}) slider->SetValue(input);
    // Five inputs but four notes: 2.5 goes to the even 2, and 2.4 gives 2 again, which is no
    // change. 3.5 goes to 4, and the last two are held at 10 and 0.
    EXPECT_EQ(TakeNotes(), (Notes{"value 2", "value 4", "value 10", "value 0"}));
    slider->Set(8, false);
    EXPECT_FLOAT_EQ(slider->FillRect()->AnchorMax().x, 0.8f);
    slider->SetMaxValue(5);
    // The 8 was set silently; lowering the maximum pulls it to 5, and this change is told.
    EXPECT_EQ(TakeNotes(), Notes{"value 5"});
    slider->SetMinValue(5);
    // With minimum and maximum equal there is no range to divide by, and the fill is empty.
    EXPECT_EQ(slider->FillRect()->AnchorMax().x, 0);
}

TEST_F(SliderTest, ArrowsAndPointerMoveItTheWayItRuns) {
    using enum Slider::Direction;
    struct Case {
        Slider::Direction direction;
        Key raising;
        Vector2 towardsMaximum;
    };
    for (const Case& c : {Case{LeftToRight, Key::Right, {1, 0}}, Case{RightToLeft, Key::Left, {-1, 0}},
                          Case{TopToBottom, Key::Down, {0, -1}}, Case{BottomToTop, Key::Up, {0, 1}}}) {
        SCOPED_TRACE(int(c.direction));
        slider->SetDirection(c.direction, true);
        const float step = 48; // units for one number
        // The middle of the slider is 5, so two steps towards the maximum give 7, and the key adds
        // one.
        Click(PixelOf(slider->Rect(), c.towardsMaximum * 2 * step));
        Hit(c.raising);
        EXPECT_EQ(TakeNotes(), (Notes{"value 7", "value 8"}));

        // 26 units is more than half a step of 48. Grabbing the handle off its centre must not
        // move it; the distance is kept during the drag, so seven steps back lead from 8 to 1.
        Vector2 grabbed = PixelOf(*slider->HandleRect(), c.towardsMaximum * 26); // nearer to 9 than to 8
        Press(grabbed);
        EXPECT_EQ(TakeNotes(), Notes{});
        Move(grabbed - c.towardsMaximum * 7 * step);
        Release(grabbed - c.towardsMaximum * 7 * step);
        EXPECT_EQ(TakeNotes(), Notes{"value 1"});
    }
}

TEST_F(SliderTest, AFilledPictureGetsItsAmountInsteadOfAnchors) {
    Handle<engine::Image> fill = slider->FillRect()->Get<engine::Image>();
    fill->SetKind(engine::ImageKind::Filled);
    slider->SetValue(3);
    EXPECT_FLOAT_EQ(fill->FillAmount(), 0.3f);
    // The anchors stay at full size, or the picture would be cut down twice.
    EXPECT_EQ(slider->FillRect()->AnchorMax(), Vector2(1, 1));
}

TEST_F(SliderTest, WithoutAHandleItGrowsFromWherePeopleBeginToRead) {
    engine::ReadingDirection::Set(true);
    slider->SetValue(3);
    // As long as there is a handle, the fill starts at the left whatever the reading direction is.
    EXPECT_FLOAT_EQ(slider->FillRect()->AnchorMax().x, 0.3f);
    slider->SetHandleRect(nullptr);
    // Taking the handle away is enough to lay the fill out anew: 3 of 10 now grow from the right,
    // from 0.7 to 1.
    EXPECT_FLOAT_EQ(slider->FillRect()->AnchorMin().x, 0.7f);
    EXPECT_EQ(slider->FillRect()->AnchorMax().x, 1);
}

} // namespace
} // namespace Nembrio::UI
