/*
 * Scene tests for the motions of UI elements. Most of them build a small scene from XML text with
 * Show, start a motion through a component's own methods, let time pass with RunFrames or
 * RunSeconds, and compare positions, sizes or angles with worked-out values. An unqualified frame
 * lasts 0.02 seconds, so 50 of them make one second. Where a test sets the time scale to 0, it
 * tells motions that follow game time from those that run on in real time.
 */
#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextElement.h"
#include "game/ui/indicators/IndicatorGroup.h"
#include "game/ui/motion/RotateImage.h"
#include "game/ui/panels/PanelWithEffects.h"
#include "game/ui/panels/UISidePanel.h"
#include "game/ui/spare/DateTime.h"
#include "tests/game/ui/MotionScreen.h"

namespace Lotmark {
namespace {

using namespace engine;
using MotionTest = MotionScreen;

TEST_F(MotionTest, SlidesCountGameTimeAndANewOneEndsTheLast) {
    Handle<SceneObject> element =
        Show("<object><RectTransform anchoredPosition='5 5'/>"
             "<SlideInEffect hideOffsetX='100' showOffset='-50' waitingTime='0.2'/></object>");
    Handle<SlideInEffect> slide = element->Get<SlideInEffect>();
    std::string ends;
    // Backward goes from the element's place, x = 5, to the hide offset, 5 + 100 = 105. After 0.7
    // seconds, 0.2 of them spent waiting, half the way is done: 55.
    slide->StartEffectBackward([&] { ends += "out"; });
    RunSeconds(0.7);
    EXPECT_NEAR(PositionOf(element).x, 55, 3);
    // Begun while the slide out is under way, this takes its place. The callback of the first must
    // not run, which is why the text in the end is "in" alone.
    slide->StartEffect([&] { ends += "in"; });
    Clock::SetTimeScale(0);
    RunSeconds(2);
    // The new slide puts the element at its hidden place at once and then stays there, since game
    // time stands still for the whole two seconds.
    EXPECT_EQ(PositionOf(element).x, 105);
    Clock::SetTimeScale(1);
    // A slide in progress has to reach its end on an inactive object too, callback included. The
    // 1.3 seconds cover the wait of 0.2 and the movement.
    element->SetActive(false);
    RunSeconds(1.3);
    EXPECT_EQ(PositionOf(element), (Vector2{5, 5}));
    EXPECT_EQ(ends, "in");

    // This one goes out to the show offset, 5 - 50 = -45, and comes back to 5 by itself.
    slide->StartEffectWithRevind();
    RunSeconds(1.1);
    EXPECT_EQ(PositionOf(element).x, -45);
    RunSeconds(1.2);
    EXPECT_EQ(PositionOf(element).x, 5);
}

TEST_F(MotionTest, APanelShowsItsExtrasAMomentAfterItsParts) {
    Handle<SceneObject> panel = Show(R"(<object active="false"><RectTransform/>
        <PanelWithEffects><objectsToShow><item value="Extra"/></objectsToShow></PanelWithEffects>
        <object name="Part"><RectTransform/><SlideInEffect hideOffsetY="40" playTime="0"/></object>
        <object name="Extra" active="false"/></object>)");
    panel->Get<PanelWithEffects>()->Initialize();
    panel->Get<PanelWithEffects>()->ShowPanel();
    RunFrames(2);
    // In two frames the part has covered 16 of its 40 units, so a playTime of 0 does not put it in
    // place at once. The extra object has to stay hidden for as long as that.
    EXPECT_NEAR(PositionOf(panel->Child("Part")).y, 24, 0.01);
    EXPECT_FALSE(panel->Child("Extra")->IsActive());
    RunFrames(5);
    EXPECT_TRUE(panel->Child("Extra")->IsActive());
}

TEST_F(MotionTest, ASidePanelMovesInRealTimeAndOthersMakeWay) {
    // The count is given before the panel exists, so the indicator must pick it up when it
    // appears.
    IndicatorGroup::Indicate("Loot", 3);
    Handle<UISidePanel> panel = Show("<use template='Effects/Samples/SidePanel'/>")->Get<UISidePanel>();
    Handle<SceneObject> map = Show("<object><RectTransform/><FitToSidePanel target='.'/></object>");
    EXPECT_TRUE(panel->mainIndicator->IsActive());
    EXPECT_TRUE(panel->mainIndicator->Get<Nembrio::Effects::Effect>()->IsPlaying());
    // From here on game time stands still, so whatever moves below does so in real time.
    Clock::SetTimeScale(0);

    panel->ExtendOrRetract();
    EXPECT_FALSE(panel->mainIndicator->IsActive());
    // The button is locked while the panel moves, so a second press cannot turn it round half way.
    EXPECT_FALSE(panel->extendOrRetractButton->IsInteractable());
    RunFrames(15);
    EXPECT_EQ(panel->retractablePanel->AnchorMin(), panel->extendedMinAnchors);
    EXPECT_TRUE(panel->extendOrRetractButton->IsInteractable());
    EXPECT_EQ(PositionOf(map).x, 200);

    // The same call now retracts. The map makes way as soon as the panel is out, but takes its
    // place back only after the panel is in: still at 200 after 10 frames, at 0 after 25.
    panel->ExtendOrRetract();
    RunFrames(10);
    EXPECT_EQ(PositionOf(map).x, 200) << "it waits until the panel is in";
    RunFrames(15);
    EXPECT_EQ(PositionOf(map).x, 0);
    EXPECT_TRUE(panel->mainIndicator->IsActive());
    IndicatorGroup::Indicate("Loot", 0);
    EXPECT_FALSE(panel->mainIndicator->IsActive());
}

TEST_F(MotionTest, AMaskedSidePanelTurnsRoundWhereItStandsAndTellsOnlyWhenItIsIn) {
    Handle<SceneObject> object = Show(R"(<object><RectTransform/>
        <UISidePanel useMask="true" maskTransform="Mask" maskHeight="300" buttonArrow="Arrow" animationTime="1"/>
        <object name="Mask"><RectTransform sizeDelta="80 0"/></object>
        <object name="Arrow"><RectTransform/><Image/></object></object>)");
    Handle<UISidePanel> panel = object->Get<UISidePanel>();
    int retractions = 0;
    Subscription counting = UISidePanel::OnRetracted.Add([&] { ++retractions; });
    auto height = [&] { return panel->maskTransform->SizeDelta().y; };

    // Eight frames are 0.16 of the one second that the animation takes, so the mask is caught
    // between 0 and 300.
    panel->Extend();
    RunFrames(8);
    float partWay = height();
    EXPECT_TRUE(partWay > 0 && partWay < 300) << partWay;
    EXPECT_FALSE(panel->buttonArrow->Get<Image>()->IsEnabled());
    // Retracting starts from the height reached, without a jump, yet takes the full second:
    // nothing is told after 0.9 seconds, and exactly one retraction after 1.1.
    panel->Retract();
    EXPECT_FLOAT_EQ(height(), partWay);
    RunSeconds(0.9);
    EXPECT_EQ(retractions, 0);
    RunSeconds(0.2);
    EXPECT_EQ(retractions, 1);
    // Only the height belongs to the animation; the designed width of 80 must survive.
    EXPECT_EQ(panel->maskTransform->SizeDelta(), (Vector2{80, 0}));
}

TEST_F(MotionTest, MotionsWithoutADurationAreOverAtOnce) {
    Handle<UISidePanel> panel = Show("<use template='Effects/Samples/SidePanel'/>")->Get<UISidePanel>();
    panel->animationTime = 0;
    // No frame is run between the call and the check, so the end has to be reached within Extend
    // itself. The second half asks the same of the mask.
    panel->Extend();
    EXPECT_EQ(panel->retractablePanel->AnchorMax(), panel->extendedMaxAnchors);
    panel->useMask = true;
    panel->maskTransform = panel->retractablePanel;
    panel->maskHeight = 300;
    panel->Extend();
    EXPECT_EQ(panel->maskTransform->SizeDelta().y, 300);

    Handle<SceneObject> arrow =
        Show("<object><ArrowAnimation objectToAnimate='.' endPosition='0 8 0'/></object>");
    EXPECT_EQ(arrow->Transform().LocalPosition().y, 8);
}

TEST_F(MotionTest, AnArrowSweepsToAndFroAndStandsStillInAPause) {
    Handle<SceneObject> arrow = Show(
        "<object><ArrowAnimation objectToAnimate='.' endPosition='0 8 0' animationLenght='0.99'/></object>");
    // The length of 0.99 seconds is no multiple of a frame, so the last step would overshoot; the
    // arrow must stop at exactly 8.
    RunFrames(49);
    Clock::SetTimeScale(0);
    // A frame without game time must not make the arrow turn or jump, so each of the three is
    // checked.
    for (int frame = 0; frame < 3; ++frame) {
        RunFrames();
        EXPECT_EQ(arrow->Transform().LocalPosition().y, 8);
    }
    Clock::SetTimeScale(1);
    // 25 frames are 0.5 seconds, about half of the way back from 8 to 0, hence roughly 4.
    RunFrames(25);
    EXPECT_NEAR(arrow->Transform().LocalPosition().y, 4, 0.2);
}

TEST_F(MotionTest, ADraggedElementKeepsItsDistanceToTheFinger) {
    Handle<SceneObject> element =
        Show("<object><RectTransform anchoredPosition='30 0'/><Image/><DragElement/></object>");
    BeginDrag();
    DragBy({100, -40});
    // The element moves by what the finger moves, (30 + 100, 0 - 40), and does not jump to the
    // finger's own position.
    EXPECT_EQ(PositionOf(element), (Vector2{130, -40}));
}

TEST_F(MotionTest, ALabelTakesTheWidthOfEachNewTextAndKeepsIt) {
    Handle<SceneObject> box = Show(
        "<object><RectTransform sizeDelta='150 200'/>"
        "<Label text='Hi' fontSize='30' wrapMode='Allowed'/><ForcePreferredSize setWidth='true'/></object>");
    Handle<TextElement> label = box->Get<TextElement>();
    float narrow = label->Rect().Size().x;
    EXPECT_LT(narrow, 60);
    label->SetText("A much longer text");
    RunFrames(3);
    Vector2 wide = label->Rect().Size();
    EXPECT_GT(wide.x, 60);
    EXPECT_LT(wide.x, 150) << "its longest line";
    EXPECT_EQ(wide.y, 200);
    // The width follows from the text and the text wraps by the width, so the two could drive each
    // other on. The size has to be the same in every further frame.
    for (int frame = 0; frame < 4; ++frame) {
        RunFrames();
        EXPECT_EQ(label->Rect().Size(), wide);
    }
}

TEST_F(MotionTest, ALabelThatWrapsFromRightToLeftComesToRestToo) {
    Handle<SceneObject> box = Show(R"(<object><RectTransform sizeDelta="200 60"/>
        <Label text="אחת שתיים שלוש ארבע חמש שש שבע שמונה תשע עשר" fontSize="30" wrapMode="Allowed"/>
        <ForcePreferredSize setHeight="true"/></object>)");
    // The wrapped lines need more than the designed height of 60. Checking each frame shows that
    // the height does not swing between two answers.
    for (int frame = 0; frame < 4; ++frame) {
        RunFrames();
        EXPECT_GT(box->Get<RectTransform>()->Size().y, 70);
    }
}

TEST_F(MotionTest, ASpinnerTurnsAboutItsOwnAxesAndGoesBackToItsFirstAngle) {
    Handle<SceneObject> spinner = Show(R"(<object><RectTransform/></object>)");
    const Quaternion first = Quaternion::Euler({30, 0, 0});
    // The angle is set before the component is added, because this is the one it must return to.
    spinner->Transform().SetLocalRotation(first);
    Handle<RotateImage> rotation = spinner->Add<RotateImage>();
    rotation->rotationSpeed = {0, 0, 90};
    rotation->ToggleRotation(true);
    RunFrames(50);
    // 50 frames at 90 degrees a second make 90 degrees. The turn stands on the right of the
    // product, so it is about the spinner's own axis, already tilted by 30. The tolerance of 2
    // degrees is a little more than one frame's turn of 1.8.
    EXPECT_LT(Angle(spinner->Transform().LocalRotation(), first * Quaternion::Euler({0, 0, 90})), 2);
    rotation->ToggleRotation(false);
    RunFrames(5);
    EXPECT_LT(Angle(spinner->Transform().LocalRotation(), first), 0.1);
}

TEST_F(MotionTest, ButtonsSetAnAnimatorsParametersByTheirPlace) {
    AddContent("Animation/Door.asset.xml", R"(<StateMachine>
        <parameters><parameter name="Knock" kind="Trigger"/><parameter name="IsOpen" kind="Bool"/></parameters>
        <states><state name="Closed"/></states></StateMachine>)");
    Handle<SceneObject> door =
        Show("<object><Animator machine='Animation/Door'/><AnimatorPropertyHelper/></object>");
    Handle<Animator> animator = door->Get<Animator>();
    // The number is the parameter's place in the machine's list, counted from 0: 1 is IsOpen and 0
    // is Knock.
    door->Send("SetBoolPropertyToTrue", Value::Of(1));
    EXPECT_TRUE(animator->GetBool(ParameterId::Of("IsOpen")));
    EXPECT_FALSE(animator->GetBool(ParameterId::Of("Knock")));
    door->Send("ToggleProperty", Value::Of(0));
    EXPECT_TRUE(animator->GetBool(ParameterId::Of("Knock")));
}

TEST_F(MotionTest, AnObjectComesToTheFrontWhileItsSiblingsAreStillWaking) {
    Handle<SceneObject> row = Show(R"(<object><object name="First"><SetSiblingIndex target="."/></object>
        <object name="Second"><Image/></object><object name="Third"/></object>)");
    // Moving First to the end shifts its siblings down while they are being woken; Second must not
    // be skipped because of it.
    EXPECT_EQ(row->Child("First")->Index(), 2);
    EXPECT_TRUE(row->Child("Second")->Get<Image>()->IsActive());
}

TEST(TimeOfDayTest, PartsThatAreNotSetReadAsZero) {
    // The -1 stands for minutes that are not set and is written as 00.
    EXPECT_EQ((Lotmark::DateTime{7, -1, 5}.ToString()), "07:00:05");
}

} // namespace
} // namespace Lotmark
