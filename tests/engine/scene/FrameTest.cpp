/*
 * Checks how one frame shares out time and work: physics steps, added work, pausing and quitting.
 * Counter counts its steps and frames and notes what it is told, and the tests drive it with
 * frames of chosen lengths. Three clocks are told apart: game time is scaled, unscaled time is
 * not, and both stand still in a pause, while real time goes on.
 */
#include "tests/support/EngineTest.h"
#include "tests/support/Heap.h"

namespace {

using namespace engine;

class Counter : public Component {
    DESCRIBED(Counter)

public:
    int steps = 0, frames = 0;
    double lastStep = 0;
    std::vector<std::string> notices;

    void OnPhysicsStep() override {
        ++steps;
        EXPECT_EQ(FrameTime(), 0.02f);
        // Game time moves on by one step between steps, also when several run in the same frame.
        EXPECT_NEAR(GameTime() - lastStep, 0.02, 1e-9);
        lastStep = GameTime();
    }
    void OnFrame() override { ++frames; }
    void OnPaused(bool paused) override { notices.push_back(paused ? "paused" : "resumed"); }
    void OnFocus(bool focus) override { notices.push_back(focus ? "focus" : "no focus"); }
    void OnQuitting() override { notices.push_back("quitting"); }
    void OnDisabled() override { notices.push_back("disabled"); }
};
DESCRIBE(Counter) {
    c.Name("Tests.Counter").Base<Component>();
}

class FrameTest : public EngineTest {
protected:
    Handle<Counter> counter = Create()->Add<Counter>();
};

TEST_F(FrameTest, StepsFollowGameTime) {
    RunFrames(10, 0.05);
    // 10 frames of 0.05 s are 0.5 s, or 25 steps of 0.02 s.
    EXPECT_EQ(counter->steps, 25);
    RunFrames(1, 5);
    // A frame of 5 s counts as just 0.2 s of game time, so it adds 10 steps and not 250. Real time
    // takes all of it.
    EXPECT_EQ(counter->steps, 35);
    EXPECT_NEAR(GameTime(), 0.7, 1e-9);
    EXPECT_NEAR(Clock::RealTime(), 5.5, 1e-9);
    Clock::SetTimeScale(0);
    RunFrames(10, 0.05);
    EXPECT_EQ(counter->steps, 35);
    EXPECT_EQ(counter->frames, 21);
    EXPECT_EQ(FrameTime(), 0);
    // 0.5 + 0.2 + 0.5: the long frame is cut here too, but the time scale of 0 has no effect.
    EXPECT_NEAR(Clock::UnscaledTime(), 1.2, 1e-9);
    EXPECT_EQ(Clock::UtcNow(), *ParseDateTime("2021-06-01T12:00:06"));
    EXPECT_THROW(Clock::SetStepTime(0.1f), std::exception);
}

TEST_F(FrameTest, RoomsWorkAtTheirPlaces) {
    std::string order;
    auto note = [&](char name) { return [&order, name] { order += name; }; };
    Frame::Add(Frame::Drawing, 0, note('d'));
    // The last argument lets this work run during a pause as well.
    Frame::Add(Frame::Input, 0, note('i'), true);
    Frame::Add(Frame::Step, 5, note('t'));
    Frame::Add(Frame::Step, 1, note('s'));
    Frame::Add(Frame::BeforeLate, 0, note('b'));
    // Fails in both steps of the frame, hence two expected lines, and must not keep 't' from
    // running after it.
    Frame::Add(Frame::Step, 1, [] { throw std::runtime_error("broken work"); });
    Expect("broken work");
    Expect("broken work");
    RunFrames(1, 0.04);
    // 0.04 s hold two steps, and in each the order 1 of 's' beats the 5 of 't', which was added
    // earlier.
    EXPECT_EQ(order, "iststbd");
    order.clear();
    application.Pause();
    RunFrames();
    EXPECT_EQ(order, "i");
}

TEST_F(FrameTest, WhoComesAndGoesLeavesNothingInTheLists) {
    auto visit = [this](int guests) {
        for (int i = 0; i < guests; ++i) {
            Handle<SceneObject> guest = Create();
            guest->Add<Counter>();
            guest->DestroyNow();
            RunFrames(1, 0);
        }
    };
    // The first visits let lists and pools grow to their usual size before memory is measured.
    visit(500);
    double early = HeapBytes();
    visit(5000);
    // 20,000 bytes for 5000 guests are 4 each, less than one 64-bit pointer left behind per guest.
    EXPECT_NEAR(HeapBytes(), early, 20e3);
}

TEST_F(FrameTest, PauseIsCountedAndStopsTheGame) {
    int notices = 0;
    Subscription noticed = application.paused.Add([&](bool) { ++notices; });
    application.Pause();
    application.Pause();
    // One of two pauses is still open, so the game stands still, though posted work runs.
    application.Resume();
    bool isPosted = false;
    Post([&] { isPosted = true; });
    RunFrames(5);
    EXPECT_TRUE(isPosted);
    EXPECT_EQ(counter->frames, 0);
    EXPECT_EQ(GameTime(), 0);
    EXPECT_EQ(Clock::UnscaledTime(), 0);
    EXPECT_NEAR(Clock::RealTime(), 0.1, 1e-9);
    application.Resume();
    application.SetFocus(false);
    RunFrames();
    EXPECT_EQ(counter->frames, 1);
    // Only the first Pause() and the last Resume() change the state and are announced.
    EXPECT_EQ(notices, 2);
    EXPECT_EQ(counter->notices, (std::vector<std::string>{"paused", "resumed", "no focus"}));
}

TEST_F(FrameTest, QuittingIsAnnouncedBeforeAnythingEnds) {
    Subscription announced = application.quitting.Add([&] {
        EXPECT_TRUE(counter->IsActive());
        counter->notices.push_back("event");
    });
    application.Quit(3);
    // Quit() only asks; the notices come from RunUntilQuit(), which also returns the 3.
    EXPECT_TRUE(counter->notices.empty());
    EXPECT_EQ(Frame::RunUntilQuit(), 3);
    EXPECT_EQ(counter->notices, (std::vector<std::string>{"event", "quitting", "disabled"}));
    RunFrames();
    EXPECT_EQ(counter->notices.size(), 3u);
}

} // namespace
