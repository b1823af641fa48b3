/*
 * Checks that a clip player writes named fields of a control below it, plays queued clips in turn
 * and calls methods by name. The clips fade the lamp's alpha from 0 to 1 in a second, so alpha
 * equals the time played. Fields and methods are found through the lamp's description, so what a
 * clip uses must be listed there.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/AnimationTarget.h"
#include "engine/base/Color.h"
#include "tests/support/EngineTest.h"

namespace engine {
namespace {

// A control whose fields clips write.
class Lamp : public Component, public AnimationTarget {
    DESCRIBED(Lamp)

public:
    Color color = {1, 0.5f, 0.25f, 1};
    int applied = 0;
    std::string said;
    void OnAnimationApplied() override { ++applied; }
    void Say(const std::string& text) { said += text; }
};

DESCRIBE(Lamp) {
    c.Name("Lamp").Base<Component>();
    c.FIELD(color).METHOD(Say);
}

class ClipPlayerTest : public EngineTest {
protected:
    ClipPlayerTest() {
        object = Create("Window");
        lamp = object->CreateChild("Lamp")->Add<Lamp>();
        player = object->Add<ClipPlayer>();
        for (const char* name : {"up", "idle"}) {
            auto clip = Make<Clip>();
            clip->name = name;
            clip->length = 1;
            clip->wrap = clip->name == "idle" ? ClipWrap::Loop : ClipWrap::Once;
            clip->tracks.push_back({"Lamp", "Lamp", "color.a", {Curve::Linear(0, 0, 1, 1)}});
            player->Add(clip);
        }
    }

    Handle<SceneObject> object;
    Handle<Lamp> lamp;
    Handle<ClipPlayer> player;
};

TEST_F(ClipPlayerTest, PlaysOneAfterTheOther) {
    EXPECT_TRUE(player->Play("up"));
    // A name that was not added is refused, and "up" plays on.
    EXPECT_FALSE(player->Play("down"));
    player->Queue("idle");
    RunSeconds(0.5);
    EXPECT_TRUE(player->IsPlaying("up"));
    EXPECT_NEAR(lamp->color.a, 0.5f, 1e-4f);
    EXPECT_EQ(lamp->color.r, 1); // what the clip does not name stays
    // 1.1 s in all is past the end of "up", so the queued clip has taken over; it loops and needs
    // Stop to end.
    RunSeconds(0.6);
    EXPECT_TRUE(player->IsPlaying("idle"));
    RunSeconds(3);
    EXPECT_TRUE(player->IsPlaying("idle"));
    player->Stop();
    EXPECT_FALSE(player->IsPlaying());
}

TEST_F(ClipPlayerTest, SampleShowsATimeAtOnceAndTellsTheControl) {
    player->Play("up");
    player->SetNormalizedTime(0.25f);
    player->Sample();
    EXPECT_NEAR(lamp->color.a, 0.25f, 1e-4f);
    // Exactly one call: Play and SetNormalizedTime alone do not tell the control.
    EXPECT_EQ(lamp->applied, 1);
}

TEST_F(ClipPlayerTest, EventsCallTheirMethodOnceEachRound) {
    auto clip = Make<Clip>();
    clip->name = "blink";
    clip->length = 0.5f;
    clip->wrap = ClipWrap::Loop;
    clip->events = {{0.25f, "Say", "x"}};
    auto own = lamp->Object().Add<ClipPlayer>();
    own->Add(clip);
    own->Play("blink");
    RunSeconds(1.4);
    // Rounds of 0.5 s put the event at 0.25, 0.75 and 1.25; the next, at 1.75, lies beyond the 1.4
    // s.
    EXPECT_EQ(lamp->said, "xxx");
}

} // namespace
} // namespace engine
