/*
 * Plays, seeks and interrupts effects and compares opacity, position, scale and angle with values
 * worked out by hand. Build puts an effect on a new element and notes its endings in `ends`, F for
 * forward and R for reverse. Time passes only in the frames a test runs, while Seek sets a look
 * directly. The first tests deal with the course of a play, the later ones with single effectors
 * and the delivered effects.
 */
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Routines.h"
#include "engine/ui/Layout.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/ui/effects/AlphaEffector.h"
#include "tests/framework/ui/effects/EffectScreen.h"

namespace Nembrio::Effects {
namespace {

using namespace engine;

class EffectTest : public EffectScreen {
protected:
    // Replaces element, effect and subscriptions but does not clear `ends`, so a second Build in a
    // test adds to the letters of the first. The frame at the end lets the start look appear, or
    // an automatic play begin.
    void Build(const std::string& effectors, const std::string& behaviours = "<item/>",
               const std::string& attributes = "", Handle<SceneObject> parent = nullptr) {
        element = Element(EffectOf(attributes, effectors, behaviours), parent);
        effect = element->Get<Effect>();
        forward = effect->PlayFinished.Add([this] { ends += "F"; });
        reverse = effect->PlayReverseFinished.Add([this] { ends += "R"; });
        RunFrames();
    }
    float Opacity() const { return OpacityOf(element); }
    Vector2 Position() const { return RectOf(element).AnchoredPosition(); }
    void ShowAt(float t) {
        effect->Seek(t);
        RunFrames();
    }

    Handle<SceneObject> element;
    Handle<Effect> effect;
    std::string ends;
    Subscription forward, reverse;
};

// Up in the first half and down in the second: progress 0.2 gives opacity 0.4, and 0.9 gives 0.2.
const std::string inAndOut = "<item lifetimeEnd='0.5'/><item behaviour='PlayReverse' lifetimeStart='0.5'/>";

TEST_F(EffectTest, OneLongFrameLeavesTheEndLookOfTheLastBehaviour) {
    Build(Fade(), inAndOut, "durationTime='0.1'");
    for (void (Effect::*play)() : {&Effect::Play, &Effect::PlayReverse}) {
        ((*effect).*play)();
        // A single frame longer than the whole effect passes over both behaviours. What remains
        // must be the end of the last one, not the point where the first was left.
        RunFrames(1, 0.15);
        RunFrames(3);
        EXPECT_EQ(Opacity(), 0);
    }
    EXPECT_EQ(ends, "FR");
}

TEST_F(EffectTest, TurnsRoundWithoutAJump) {
    Build(Fade());
    EXPECT_EQ(Opacity(), 0) << "the start look shows before any play";
    effect->Play();
    RunFrames(14);
    EXPECT_NEAR(Opacity(), 0.3, 1e-4);
    effect->PlayReverse();
    RunFrames();
    // One step back from 0.3. Thirteen more leave 0.02, so the end is not reported yet.
    EXPECT_NEAR(Opacity(), 0.28, 1e-4);
    RunFrames(13);
    EXPECT_EQ(ends, "");
    RunFrames(3);
    EXPECT_EQ(ends, "R");
    EXPECT_EQ(Opacity(), 0);
    EXPECT_EQ(effect->State(), EffectState::Idle);
}

TEST_F(EffectTest, GoesOnWhereAPauseOrAnInactiveObjectHaltedIt) {
    Build(Fade());
    effect->Play();
    RunFrames(9);
    effect->Pause();
    element->SetActive(false);
    element->SetActive(true);
    RunFrames(10);
    // A pause set by hand outlasts the object being switched off and on. Below, an effect halted
    // only by its inactive canvas goes on by itself: 0.4 stays during ten frames and becomes 0.6
    // after ten more.
    EXPECT_FALSE(effect->IsPlaying()) << "waking does not end a pause";
    effect->Play();
    RunFrames(10);
    canvas->SetActive(false);
    RunFrames(10);
    EXPECT_NEAR(Opacity(), 0.4, 1e-4);
    canvas->SetActive(true);
    RunFrames(10);
    EXPECT_NEAR(Opacity(), 0.6, 1e-4);
}

TEST_F(EffectTest, StoppedPlaysLeaveNothingBehind) {
    Build(Fade());
    std::size_t routines = Routines::All().size();
    // Each restart has to give up the routine of the play before it; the count at the end shows
    // any that stayed.
    for (int i = 0; i < 20; ++i) effect->Restart();
    EXPECT_EQ(effect->State(), EffectState::Forward);
    effect->Stop();
    RunSeconds(2);
    EXPECT_EQ(ends, "");
    EXPECT_LE(Routines::All().size(), routines);
}

TEST_F(EffectTest, LoopsAsOftenAsItIsTold) {
    Build(Fade(), "<item/><item behaviour='Loop' loopCount='2'/>");
    for (const char* expected : {"F", "FF"}) {
        effect->Play();
        // The loop count includes the first pass: 2 means two seconds in all, so the effect still
        // plays at 1.9 and has ended at 2.1. The second round shows that counting starts afresh
        // with each play.
        RunSeconds(1.9);
        EXPECT_TRUE(effect->IsPlaying());
        RunSeconds(0.2);
        EXPECT_EQ(ends, expected);
    }
    Build(Fade(), "<item/><item behaviour='Loop'/>", "playAutomatically='true'");
    RunSeconds(5.5);
    // Stops at the next end of a pass, not at once: the sixth pass, half done, runs out and
    // reports one F.
    effect->StopLoop();
    EXPECT_TRUE(effect->IsPlaying());
    RunSeconds(1.1);
    EXPECT_EQ(ends, "FFF");
}

TEST_F(EffectTest, SeeksBothWaysAndRunsOutFromThere) {
    Build(Fade(), inAndOut);
    // Goes back and forth on purpose, as a look must depend on the time alone and not on the one
    // before. It is read without a frame in between.
    for (auto [t, opacity] : {std::pair(0.9f, 0.2f), {0.2f, 0.4f}, {0.5f, 1.0f}}) {
        effect->Seek(t);
        EXPECT_NEAR(Opacity(), opacity, 1e-4) << t;
    }
    effect->Play();
    effect->Seek(0.99f);
    RunFrames(2);
    EXPECT_EQ(ends, "F");
    EXPECT_EQ(Opacity(), 0);
}

TEST_F(EffectTest, NoDurationAndASkipBothFinish) {
    Build(Fade(), "<item/>", "durationTime='0'");
    // Neither the duration nor this frame has any length, yet the play must reach its end look and
    // report it.
    RunFrames(1, 0);
    effect->Play();
    RunFrames();
    EXPECT_EQ(Opacity(), 1);
    Build(Fade(), "<item/><item behaviour='Loop'/>", "playAutomatically='true'");
    // Ends even a loop without a count, and reports the second F.
    effect->Skip();
    RunFrames();
    EXPECT_EQ(ends, "FF");
}

TEST_F(EffectTest, FaultyDescriptionsAreReported) {
    Exceptions::Initialize(Make<SmartProperty<std::string>>("false"));
    Expect("The effector type is not supported");
    // An unknown type is passed over and the fade behind it still works. A known one without its
    // values, as in the loop below, also stops those behind it: opacity stays 1, where a working
    // fade would start at 0.
    Build(Item("Wobble", "") + Fade());
    EXPECT_TRUE(effect->GetEffector<AlphaEffector>());

    for (const char* kind : {"Alpha", "Scale", "Rotate", "Shake", "Slide"}) {
        Expect("An effector of");
        Build(Item(kind, "") + Fade());
        EXPECT_EQ(Opacity(), 1) << kind << ": those behind it are left out";
    }

    Expect("because it's a transition effect instance");
    Build(Fade(), "", "controlMode='Transition'");
    effect->Play();
    EXPECT_FALSE(effect->IsPlaying());
}

TEST_F(EffectTest, ScaleFollowsACurveThatOvershootsAndOpacityDoesNot) {
    Build(Fade() + Item("Scale", "intValues='1' floatValues='0 1' spanEnd='0.5'") +
          Item("Scale", "intValues='0 1'", {"2 1 1", "2 1 1"}));
    effect->data.mainEffectCurve = Curve::Linear(0, 0, 1, 1.5f);
    // The curve gives 1.2 here, and opacity stops at 1. The first scale ended its span at 0.5 and
    // keeps the curve's end, 1.5; the second doubles x alone, hence 3.
    ShowAt(0.8f);
    EXPECT_EQ(Opacity(), 1);
    EXPECT_EQ(element->Transform().LocalScale(), (Vector3{3, 1.5f, 1.5f}));
}

TEST_F(EffectTest, AFullTurnGoesAllTheWayRound) {
    Build(Item("Rotate", "", {"0 0 0", "0 0 360"}));
    for (float t : {0.125f, 0.5f, 0.75f, 1.0f}) {
        ShowAt(t);
        // Going the shortest way from 0 to 360 would not turn at all. Comparing by DeltaAngle lets
        // 360 and 0 count as the same.
        EXPECT_NEAR(DeltaAngle(element->Transform().LocalAngles().z, 360 * t), 0, 0.1) << t;
    }
}

TEST_F(EffectTest, SlidesJustOffACanvasOfAnyWidth) {
    Build(Item("Slide", "intValues='2 1'"), "<item behaviour='PlayReverse'/>");
    effect->Play();
    RunSeconds(1.1);
    // Half the canvas and half the element: 540 + 100. On the wider canvas it is 960 + 100, and
    // the finished effect follows the change without a new play.
    EXPECT_EQ(Position(), (Vector2{640, 0}));
    RectOf(canvas).SetSizeDelta({1920, 1080});
    RunFrames();
    EXPECT_EQ(Position(), (Vector2{1060, 0}));
}

TEST_F(EffectTest, TheWayOffTheCanvasIsMeasuredAtRest) {
    std::string popUp = Item("Scale", "intValues='1 1' floatValues='0 1'");
    Handle<SceneObject> window = Element(EffectOf("", popUp));
    RectOf(window).SetAnchoredPosition({100, 0});
    RunFrames();
    ASSERT_EQ(window->Transform().LocalScale().x, 0);
    Build(popUp + Item("Slide", "intValues='5 1'"), "<item/>", "", window);
    // Worked out as if the window had its full size, though its scale is 0 at this moment. x is
    // -540 - 100, less the 100 by which the window is shifted; y is -960 - 50.
    EXPECT_EQ(Position(), (Vector2{-740, -1010}));
}

TEST_F(EffectTest, AMoveDuringASlideMovesTheRestPositionAsFar) {
    Build(Item("Slide", "intValues='4 1'"), "<item/>", "playAutomatically='true'");
    RunSeconds(0.5);
    // Something else moves the element in the middle of the slide. The shift of 10 is added to the
    // rest position, so the slide ends there and not at 0.
    RectOf(element).SetAnchoredPosition(Position() + Vector2{10, 0});
    RunSeconds(0.6);
    EXPECT_EQ(Position(), (Vector2{10, 0}));
}

TEST_F(EffectTest, ALayoutSetsTheRestPositionAndNotWhatIsSeen) {
    Handle<SceneObject> column = Element("<VerticalLayout/>");
    Build(Item("Slide", "intValues='0 0'", {"0 -300 0"}), "<item behaviour='PlayReverse'/>", "", column);
    // The layout puts the element at (100, -50), and the slide shows it 300 lower.
    EXPECT_EQ(Position(), (Vector2{100, -350}));
    effect->Play();
    RunSeconds(0.5);
    // The two paddings cancel out in height, so the element only moves down by 10. The running
    // slide takes that as its new goal, -60.
    column->Get<VerticalLayout>()->SetPadding({.top = 10, .bottom = -10});
    RunSeconds(0.6);
    EXPECT_EQ(Position(), (Vector2{100, -60}));
}

TEST_F(EffectTest, FadesOneRendererAndNotItsMaterial) {
    Handle<SceneObject> crate = Load("Effects/Samples/FadingCrate");
    Handle<SceneObject> other = Load("Effects/Samples/FadingCrate");
    RunFrames();
    crate->Get<Effect>()->Skip();
    PropertyId alpha = PropertyId::Of("_Alpha");
    // The fade is written to the overrides of one renderer. Both crates share a material, so a
    // value written there would fade the other one too.
    EXPECT_EQ(crate->Get<Renderer>()->Overrides().GetFloat(alpha), 0);
    EXPECT_EQ(other->Get<Renderer>()->Overrides().GetFloat(alpha), 1);
    EXPECT_EQ(crate->Get<Renderer>()->SharedMaterial(), other->Get<Renderer>()->SharedMaterial());
    EXPECT_EQ(crate->Get<Renderer>()->SharedMaterial()->GetFloat(alpha), 1);
}

TEST_F(EffectTest, DeliveredTransitionsLeadFromUnseenToTheRestPose) {
    for (std::string name :
         {"Fade", "FadeAndRise", "FadeFromTop", "FadeFromRight", "FadeFromBottom", "FadeFromLeft", "Pop"}) {
        SCOPED_TRACE(name);
        Build("", "", "controlMode='Transition' container='Effects/" + name + "'");
        // An effect in transition mode refuses Play, so its looks are reached by seeking.
        ShowAt(0);
        EXPECT_EQ(Opacity(), 0);
        ShowAt(1);
        EXPECT_EQ(Opacity(), 1);
        EXPECT_EQ(Position(), Vector2());
        EXPECT_EQ(element->Transform().LocalScale(), Vector3::One());
    }
}

TEST_F(EffectTest, ParticlesStartWithTheirSpanAndGoWithAReset) {
    Handle<ParticleSystem> sparks = Create("Sparks")->Add<ParticleSystem>();
    // Stopped first, or the check at 0.5 would say nothing about the effect.
    sparks->Stop();
    Handle<SceneObject> sparking = Element(EffectOf("", Item("PlayParticle", "spanStart='0.5'")));
    effect = sparking->Get<Effect>();
    effect->data.effectorData[0].objectValues = {&sparks->Object()};
    // The very start of the span does not count as inside it; the particles begin only after 0.5.
    ShowAt(0.5f);
    EXPECT_FALSE(sparks->IsPlaying());
    ShowAt(0.6f);
    EXPECT_TRUE(sparks->IsPlaying());
    effect->ResetEffect();
    ShowAt(0.2f);
    EXPECT_FALSE(sparks->IsPlaying());
}

} // namespace
} // namespace Nembrio::Effects
