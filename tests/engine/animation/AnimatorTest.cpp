/*
 * Checks how an animator runs a state machine: playing, blending, triggers, events and what
 * survives being switched off. The clips move nothing but x, so the pose can be read as one number
 * through X(). The fixture builds a machine with Idle, Walk and Turn and shares it with the
 * animator, so a test may change states or clips in place before it plays them. Time passes
 * through RunSeconds and RunFrames, while Advance(0) shows a pose without letting any pass.
 */
#include "engine/animation/Animator.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "tests/support/EngineTest.h"

namespace engine {
namespace {

// Moves its object along x from 0 to 1 in the given time.
Ref<Clip> Slide(const char* name, float length, ClipWrap wrap = ClipWrap::Once, float to = 1) {
    auto clip = Make<Clip>();
    clip->name = name;
    clip->length = length;
    clip->wrap = wrap;
    Curve still = Curve::Constant(0);
    // The first curve is x; y and z stay at 0. Half way through a clip x is half of "to", so the
    // walk, which goes to 4, stands at 2 after 0.5 s.
    clip->tracks.push_back({"", "", "position", {Curve::Linear(0, 0, length, to), still, still}});
    return clip;
}

class Steps : public Component {
    DESCRIBED(Steps)

public:
    int count = 0;
    void Step() { ++count; }
};
DESCRIBE(Steps) {
    c.Name("Steps").Base<Component>();
    // Clip events call by name, so Step has to be described here to be found.
    c.METHOD(Step);
}

class AnimatorTest : public EngineTest {
protected:
    AnimatorTest() {
        machine = Make<StateMachine>();
        machine->parameters = {{"Move", ParameterKind::Bool, 0},
                               {"Phone", ParameterKind::Trigger, 0},
                               {"Speed", ParameterKind::Float, 1}};
        AnimatorState idle, walk, turn;
        idle.name = "Idle";
        idle.clip = Slide("idle", 2, ClipWrap::Loop, 0);
        walk.name = "Walk";
        walk.clip = Slide("walk", 1, ClipWrap::Loop, 4);
        turn.name = "Turn";
        turn.clip = Slide("turn", 1);
        turn.speedParameter = "Speed";
        machine->states = {idle, walk, turn};
        AnimatorTransition go, stop, call;
        go.from = stop.to = "Idle";
        go.to = stop.from = "Walk";
        go.conditions = {{"Move", Comparison::True, 0}};
        stop.conditions = {{"Move", Comparison::False, 0}};
        // No state is given to come from, so the call is taken from wherever the machine stands,
        // as from Walk in the trigger test. With 0 seconds it switches without a blend.
        call.to = "Turn";
        call.conditions = {{"Phone", Comparison::True, 0}};
        call.seconds = 0;
        machine->transitions = {go, stop, call};
        animator = Create("Person")->Add<Animator>();
        animator->machine = machine;
    }

    float X() { return animator->Transform().LocalPosition().x; }

    Ref<StateMachine> machine;
    Handle<Animator> animator;
};

TEST_F(AnimatorTest, RunsBackwardsPastItsStartAndHoldsTheFirstPose) {
    animator->Set(ParameterId::Of("Speed"), -1.0f);
    animator->Play(StateId::Of("Base.Turn"), 0, 0.5f);
    animator->Advance(0);
    EXPECT_NEAR(X(), 0.5f, 1e-4f);
    // The time runs on past the ends of the clip while the pose stops there: 0.5 - 1 gives -0.5
    // with x at 0, and two seconds forwards give 1.5 with x at 1.
    RunSeconds(1);
    EXPECT_NEAR(animator->State().normalizedTime, -0.5f, 1e-4f);
    EXPECT_NEAR(X(), 0, 1e-5f);
    animator->Set(ParameterId::Of("Speed"), 1.0f);
    RunSeconds(2);
    EXPECT_NEAR(animator->State().normalizedTime, 1.5f, 1e-4f);
    EXPECT_NEAR(X(), 1, 1e-5f);
}

TEST_F(AnimatorTest, DampedFloatGoesMostOfTheWayInItsTime) {
    animator->Set(ParameterId::Of("Speed"), 0.0f);
    animator->Set(ParameterId::Of("Speed"), 1.0f, 0.1f, 0.1f);
    // When the step is as long as the damping time, the value covers 1 - 1/e of the way, about
    // 0.632.
    EXPECT_NEAR(animator->GetFloat(ParameterId::Of("Speed")), 0.632f, 0.001f);
}

TEST_F(AnimatorTest, TransitionsBlendAndUseUpTheirTrigger) {
    animator->Set(ParameterId::Of("Move"), true);
    RunFrames();
    EXPECT_TRUE(animator->IsInTransition());
    EXPECT_EQ(animator->State().id, StateId::Of("Base.Idle"));
    EXPECT_EQ(animator->NextState().id, StateId::Of("Base.Walk"));
    RunSeconds(0.1);
    EXPECT_NEAR(X(), 0.5f * 0.1f * 4, 0.05f); // half way between standing and walking
    RunSeconds(0.2);
    EXPECT_EQ(animator->State().id, StateId::Of("Base.Walk"));

    animator->SetTrigger(ParameterId::Of("Phone"));
    RunFrames(2);
    EXPECT_EQ(animator->State().id, StateId::Of("Base.Turn"));
    // Taking the transition uses the trigger up; were it still set, the call would be taken again.
    EXPECT_FALSE(animator->GetBool(ParameterId::Of("Phone")));
}

TEST_F(AnimatorTest, ActivatedAgainItStartsAnewAndKeepsItsNumbers) {
    animator->Play(StateId::Of("Base.Turn"));
    RunFrames(5);
    float held = X();
    animator->SetEnabled(false); // the pose stays, as ragdolls need it
    RunFrames(5);
    EXPECT_EQ(X(), held);
    animator->SetEnabled(true);
    EXPECT_EQ(animator->State().id, StateId::Of("Base.Turn"));

    animator->Set(ParameterId::Of("Speed"), 0.25f);
    animator->SetTrigger(ParameterId::Of("Phone"));
    // Unlike disabling the component, deactivating the object sends the machine back to its first
    // state and drops the waiting trigger, while the float stays.
    animator->Object().SetActive(false);
    animator->Object().SetActive(true);
    RunFrames(2);
    EXPECT_EQ(animator->State().id, StateId::Of("Base.Idle"));
    EXPECT_EQ(animator->GetFloat(ParameterId::Of("Speed")), 0.25f);
    EXPECT_FALSE(animator->GetBool(ParameterId::Of("Phone")));
}

TEST_F(AnimatorTest, BlendsClipsByWhereTheirParametersStand) {
    AnimatorState move;
    move.name = "Move";
    move.blendX = "Speed";
    move.blend = {{Slide("stand", 1, ClipWrap::Loop, 0), {0, 0}, 1},
                  {Slide("run", 1, ClipWrap::Loop, 8), {2, 0}, 1}};
    machine->states = {move};
    machine->transitions.clear();
    // At half time "run" stands at 4. Speed 1 lies midway between the clips at 0 and 2 and gives
    // 2; speed 5 lies beyond the last clip and gets that clip alone, so 4.
    for (auto [speed, x] : {std::pair(0.0f, 0.0f), {1.0f, 2.0f}, {2.0f, 4.0f}, {5.0f, 4.0f}}) {
        animator->Set(ParameterId::Of("Speed"), speed);
        animator->Play(StateId::Of("Base.Move"), 0, 0.5f);
        animator->Advance(0);
        EXPECT_NEAR(X(), x, 1e-4f) << speed;
    }
}

TEST_F(AnimatorTest, TheClipOfAStateTellsItsEvents) {
    Handle<Steps> steps = animator->Object().Add<Steps>();
    machine->states[1].clip->events = {{0, "Step", ""}, {0.5f, "Step", ""}};
    animator->Set(ParameterId::Of("Move"), true);
    RunSeconds(1.3);
    // The walk loops each second, so in 1.3 s the events come at 0, 0.5 and 1; the next would be
    // at 1.5.
    EXPECT_EQ(steps->count, 3);
}

TEST_F(AnimatorTest, FallsAsleepWithAnotherMachineThanItHad) {
    animator->SetTrigger(ParameterId::Of("Phone"));
    // The new machine has no parameters, so going to sleep must not reach for the trigger set
    // under the old one, which had three.
    animator->machine = Make<StateMachine>();
    animator->Object().SetActive(false);
    EXPECT_EQ(animator->ParameterCount(), 0);
}

// A car that a clip drives into the garage begins out of view.
TEST_F(AnimatorTest, OnlyCharactersSkipTheirPoseWhileUnseen) {
    auto runUnseen = [&] {
        animator->SetEnabled(false);
        animator->SetEnabled(true);
        animator->Play(StateId::Of("Base.Turn"));
        RunSeconds(0.5);
        EXPECT_NEAR(animator->State().normalizedTime, 0.5f, 1e-4f);
        return X();
    };
    animator->Object().Add<MeshRenderer>();
    EXPECT_NEAR(runUnseen(), 0.5f, 1e-4f);
    animator->Object().CreateChild("Body")->Add<SkinnedMeshRenderer>();
    // The run before left x near 0.5. A value below 0.1 shows that x went back to about the start
    // of Turn and did not follow the clip, though its time ran on to 0.5.
    EXPECT_LT(runUnseen(), 0.1f);
}

} // namespace
} // namespace engine
