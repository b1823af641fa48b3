/*
 * Drives the state service through whole switches on a running core and compares the order of
 * events with an expected list. States and substates built on Telling write a line for each hook
 * into one shared list, and the scene events add lines such as "+X" and "-X" to it, so the order
 * between hooks and scenes can be checked. The fixture starts the core from a JSON text, and
 * Finish runs frames until no switch is left. Later tests put the activity service on top of this,
 * and the last one checks the progress arithmetic with a tracker of its own.
 */
#include "framework/core/services/CoreService.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IStateService.h"
#include "framework/ui/dialogs/IActivityWindow.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "framework/ui/states/ActivitySubstate.h"
#include "framework/ui/states/OperationsProgressTracker.h"
#include "tests/framework/ui/windows/WindowsTest.h"

namespace Nembrio::States {

using engine::Ref;

namespace {
// Lies outside the fixture because the states are made from their type names in the configuration
// and have no way to reach it. It outlives a test, so whoever compares it has to clear it first.
std::vector<std::string> story; // what states and scenes went through
}

template <class Base>
class Telling : public Base {
    // Needs this-> because Identifier comes from a base that depends on the template parameter.
    void Tell(const char* step) { story.push_back(this->Identifier() + " " + step); }
    void OnCreated() override { Tell("created"); }
    // The base does its work first, then the line is written. Only this hook and OnUnloaded pass
    // on to the base.
    void OnLoaded() override { Base::OnLoaded(), Tell("loaded"); }
    void OnEnter(const Ref<State>&) override { Tell("entered"); }
    void OnActivated(const Ref<State>&) override { Tell("activated"); }
    void OnDeactivated(const Ref<State>&) override { Tell("deactivated"); }
    void OnExit(const Ref<State>&) override { Tell("exited"); }
    void OnDestroyed() override { Tell("destroyed"); }
    void OnUnloaded() override { Base::OnUnloaded(), Tell("unloaded"); }
};

class TellingState : public Telling<State> {
    DESCRIBED(TellingState)
};
// Names State itself as the base; Telling, which lies between, has no description.
DESCRIBE(TellingState) {
    c.Base<State>();
}

class TellingSubstate : public Telling<SubState> {
    DESCRIBED(TellingSubstate)
};
DESCRIBE(TellingSubstate) {
    c.Base<SubState>();
}

// Throws at three points: in a plain hook, straight from a call that should hand back a routine,
// and inside a routine that already runs.
class BrokenState : public State {
    DESCRIBED(BrokenState)

    void OnEntered(const Ref<State>&) override { throw std::runtime_error("broken hook"); }
    // With no co_await in it this is an ordinary function, so the exception leaves the call itself
    // before there is a routine to run.
    engine::Routine ProcessUnload(Ref<State>) override { throw std::runtime_error("broken at once"); }
    engine::Routine ProcessLoad() override {
        // This wait makes the function a coroutine and puts the throw a frame later, so the error
        // comes out of the running routine.
        co_await engine::NextFrame();
        throw std::runtime_error("broken routine");
    }
};
DESCRIBE(BrokenState) {
    c.Base<State>();
}

// Lets a test act between the start of the activity service and that of the states.
class EarlyService : public CoreService {
    DESCRIBED(EarlyService)

public:
    // Static, so that a test can subscribe before the core has made the service.
    inline static engine::Event<> Starting;

private:
    void Initialize() override { Starting.Raise(); }
    void Deinitialize() override {}
};
DESCRIBE(EarlyService) {
    // Puts this service after the activity service. Nothing here orders it against the state
    // service, so a test that needs to come before that one checks IsStarted itself.
    c.Base<CoreService>().With(RequiredServices{engine::ClassOf<IActivityService>()});
}

namespace {

// Part of the message for a request that comes during a switch. Tests pass it to Expect before the
// refusal happens.
constexpr const char* refusal = "because is currently in state switching progress";

class StatesTest : public UI::WindowsTest {
protected:
    // Begins the switch to A.
    void Begin(const std::string& activityKey = "activity") {
        // Empty scenes will do, as only their coming and going is watched. "Nowhere" is left out,
        // so the broken state fails to load it.
        for (std::string name : {"X", "Y", "Z"}) AddContent(name + ".scene.xml", "<scene/>");
        // The scene lists overlap on purpose: from A to B, X goes, Y stays and Z comes. Scene
        // indices count from 0, so B's 1 means Z, while C's 3 points past its single scene. The
        // text is split around activityKey so that a test can choose which substate the activity
        // uses, or name one that does not exist.
        StartCoreWith(R"({"activityConfig": {"activityStateKey": ")" + activityKey + R"("},
        "states": {"initialState": "A", "states": [
            {"identifier": "A", "type": "Nembrio.States.TellingState", "scenes": ["X", "Y"]},
            {"identifier": "B", "type": "Nembrio.States.TellingState", "scenes": ["Y", "Z"], "activeSceneIndex": 1},
            {"identifier": "C", "type": "Nembrio.States.TellingState", "scenes": ["Y"], "activeSceneIndex": 3,
             "automaticallyHideLoadingWindow": false, "substatesConfig": [{"key": "map"}]},
            {"identifier": "broken", "type": "Nembrio.States.BrokenState", "scenes": ["Nowhere", "Z"]}
        ], "subStates": [
            {"key": "activity", "type": "Nembrio.ActivitySubstate", "preloadOnApplicationStart": true},
            {"key": "late activity", "type": "Nembrio.ActivitySubstate"},
            {"key": "shop", "type": "Nembrio.States.TellingSubstate", "scenes": ["Y"]},
            {"key": "map", "type": "Nembrio.States.TellingSubstate", "scenes": ["Z"]}
        ]}})");
        loads = engine::scenes.loaded.Add([](auto scene) { story.push_back("+" + scene->Name()); });
        unloads = engine::scenes.unloaded.Add([](auto scene) { story.push_back("-" + scene->Name()); });
    }
    void StartInA(const std::string& activityKey = "activity") {
        Begin(activityKey);
        Finish();
        story.clear();
    }
    // Waits twice, because a handler or the activity may begin another switch while the first one
    // settles. The time in between also lets window fades end.
    void Finish() {
        RunUntil([] { return !States().IsSwitchingState(); });
        Settle();
        RunUntil([] { return !States().IsSwitchingState(); });
    }

    static IStateService& States() { return *Core::States(); }
    // Writes a main state with a substate over it as "/A/map", lowest first.
    static std::string Stack() {
        std::string identifiers;
        for (const Ref<State>& state : States().StateStack()) identifiers += "/" + state->Identifier();
        return identifiers;
    }
    static Notes TakeStory() { return std::exchange(story, {}); }
    static Notes TakeSceneStory() {
        // Scene names here have one letter, so their lines have two characters and every hook line
        // has more. The hook lines are thrown away for good, not kept for a later look.
        std::erase_if(story, [](const std::string& line) { return line.size() > 2; });
        return TakeStory();
    }

    // Members, because the handlers must stay subscribed after Begin has returned.
    engine::Subscription loads;
    engine::Subscription unloads;
};

TEST_F(StatesTest, ASwitchKeepsSharedScenesAndReportsItsProgress) {
    StartInA();
    auto cover = Core::UI()->GetWindow<UI::ILoadingWindow>();
    std::vector<float> progress;
    auto changes = States().ProgressChangedTo.Add([&](float value) {
        progress.push_back(value);
        EXPECT_TRUE(cover->IsVisible());
    });
    auto completion = States().OperationCompleted.Add(Note("completed"));

    // The callback writes into the same list as the hooks, which proves that it comes after "B
    // activated".
    States().SwitchState("B", [](Ref<State> state) { story.push_back("called with " + state->Key()); });
    Expect(refusal);
    EXPECT_FALSE(States().SwitchState("A", [](Ref<State>) { ADD_FAILURE(); }));
    // While the switch runs, a transition state is the active one, neither A nor B.
    EXPECT_EQ(States().Active()->Identifier(), "CoreTransition");
    Finish();

    // The scenes change between the end of A and the loading of B, and Y has no line because both
    // states list it. A is destroyed before it is unloaded here, the reverse of a reload.
    EXPECT_EQ(story, (Notes{"B created", "A deactivated", "A exited", "A destroyed", "-X", "+Z", "A unloaded",
                            "B loaded", "B entered", "B activated", "called with B"}));
    EXPECT_EQ(engine::scenes.Active()->Name(), "Z");
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    // The two marks may carry rounding, hence the tolerance, but the last value has to be exactly
    // 1.
    for (float mark : {0.3f, 0.7f}) {
        EXPECT_TRUE(
            std::ranges::any_of(progress, [&](float value) { return std::abs(value - mark) < 1e-4f; }));
    }
    EXPECT_EQ(progress.back(), 1);
    EXPECT_EQ(cover->LoadingProgress(), 1);
    EXPECT_EQ(notes, Notes{"completed"});
    EXPECT_EQ(OnScreen(), "");
}

TEST_F(StatesTest, AReloadLoadsAllScenesAnewAndLeavingTheLastStateIdles) {
    StartInA();
    States().ReloadCurrentState(Note("reloaded"));
    Finish();
    // Y goes and comes back although the state stays the same, where a switch would have kept it.
    // There is no "A created" after "A destroyed", so the reload does not make the state anew.
    EXPECT_EQ(TakeStory(), (Notes{"A deactivated", "A exited", "-X", "-Y", "A unloaded", "A destroyed", "+X",
                                  "+Y", "A loaded", "A entered", "A activated"}));
    EXPECT_EQ(notes, Notes{"reloaded"});

    // Leaving the only state does not empty the stack: an idle state takes its place.
    States().ExitState<TellingState>();
    Finish();
    EXPECT_EQ(Stack(), "/CoreIdle");
    EXPECT_EQ(TakeSceneStory(), (Notes{"-X", "-Y"}));
}

TEST_F(StatesTest, AStateThatFailsEverywhereStopsNothing) {
    StartInA();
    // The first three errors belong to the switch into the broken state; "broken at once" comes
    // only on the way out, when it is unloaded for B.
    for (const char* error : {"no scene Nowhere", "broken routine", "broken hook", "broken at once"})
        Expect(error);
    States().SwitchState<BrokenState>();
    Finish();
    EXPECT_EQ(Stack(), "/broken");
    EXPECT_EQ(OnScreen(), "");
    States().SwitchState("B");
    Finish();
    EXPECT_EQ(Stack(), "/B");
}

TEST_F(StatesTest, ASubstateThatWasNeverLoadedReleasesNoScene) {
    Begin();
    Expect(refusal);
    // Refused, since the switch to A is still running, so the shop never gets to hold its scene Y.
    // A "-Y" further down would mean that Y was released on its behalf.
    States().EnterState("shop");
    Finish();
    story.clear();
    States().SwitchState("B");
    Finish();
    EXPECT_EQ(Stack(), "/B");
    EXPECT_EQ(TakeSceneStory(), (Notes{"-X", "+Z"}));
}

TEST_F(StatesTest, SubstatesComeAndGoOverTheMainState) {
    StartInA();
    Ref<SubState> map = States().EnterSubstate("map", [](Ref<SubState>) { story.push_back("called"); });
    Finish();
    EXPECT_EQ(Stack(), "/A/map");
    // Leave is done when it returns, as no frame runs before the check. The map is exited before
    // it is deactivated, the other way round from a main state, and Z stays loaded. A was only
    // deactivated beneath it, so it needs no new "A entered".
    map->Leave();
    EXPECT_EQ(TakeStory(),
              (Notes{"map created", "+Z", "map loaded", "A deactivated", "map entered", "map activated",
                     "called", "map exited", "map deactivated", "A activated"}));

    States().EnterSubstate("map");
    auto abort = map->WillAbort.Add([this](auto) { notes.push_back("aborted"); });
    Expect("no scene with the index 3");
    // The configuration of C lists the map, so of the scenes X, Y and Z only X has to go.
    States().SwitchState("C"); // keeps the map, and the loading window
    Finish();
    EXPECT_EQ(notes, Notes{"aborted"});
    EXPECT_EQ(TakeSceneStory(), Notes{"-X"});
    // Index 3 has no scene, which is reported, and Y becomes the active one all the same.
    EXPECT_EQ(engine::scenes.Active()->Name(), "Y");
    EXPECT_EQ(OnScreen(), "LoadingWindow");
}

TEST_F(StatesTest, ANewStateGetsTheSceneThatASubstateIsGivingUp) {
    StartInA();
    // Begins the switch 0 to 3 frames after the unload was asked for, to meet it at different
    // stages. B needs the very scene Z that the map is giving up, so Z must be there at the end
    // whichever of them is quicker.
    for (int frames = 0; frames < 4; ++frames) {
        Ref<SubState> map = States().EnterSubstate("map");
        Finish();
        map->Leave();
        States().UnloadSubstate("map");
        RunFrames(frames);
        story.clear();
        States().SwitchState("B", LoadingWindowBehaviour::ForceDontShow);
        Finish();
        EXPECT_TRUE(engine::scenes.Find("Z")) << frames;
        EXPECT_EQ(std::ranges::count(story, "-Y"), 0);
        States().SwitchState("A");
        Finish();
    }
}

TEST_F(StatesTest, ASwitchAskedForByAHandlerBeginsAfterTheActivation) {
    Begin();
    auto once = States().ActiveStateChanged.Add([](auto, Ref<State> current) {
        // The event comes for other states as well; without this test the handler would ask for B
        // again on a later change.
        if (current->Key() != "A") return;
        story.clear();
        States().SwitchState("B", LoadingWindowBehaviour::ForceDontShow);
        EXPECT_TRUE(States().IsSwitchingState());
    });
    Finish();
    // Only the beginning counts: B is created within the handler, yet A is still entered and
    // activated before it has to go. If there were fewer lines, resize would add empty ones and
    // the comparison would fail.
    story.resize(5);
    EXPECT_EQ(story, (Notes{"B created", "A entered", "A activated", "A deactivated", "A exited"}));
    EXPECT_EQ(Stack(), "/B");
}

TEST_F(StatesTest, TheLoadingWindowStaysUpWhenItsLastHideStillWaits) {
    StartInA();
    auto cover = Core::UI()->GetWindow<UI::ILoadingWindow>();
    cover->ShowWithoutTransition();
    // This show takes 0.05 seconds and holds up the hide that follows. The switch thus begins with
    // a loading window that is still up but has a hide waiting, and that hide must not take it
    // away while progress is reported.
    Add("FreeWindow", "before", "showTransitionTime='0.05'")->Show();
    cover->Hide();
    Add("FreeWindow", "after")->Show();

    auto changes = States().ProgressChangedTo.Add([&](float) { EXPECT_TRUE(cover->IsVisible()); });
    States().SwitchState("B");
    Finish();
    EXPECT_EQ(OnScreen(), "before after");
}

TEST_F(StatesTest, AShutdownWaitsForTheRunningSwitch) {
    StartInA();
    // Asks from the end of the running switch, when the shutdown is already waiting, and is
    // refused as if a switch were still going on.
    States().SwitchState("B", [](Ref<State>) { EXPECT_FALSE(States().SwitchState("A")); });
    Expect(refusal);
    States().ShutDown([this] { notes.push_back("first"); });
    Expect("already shutting down");
    // A second shutdown is reported as an error, but its caller still hears back, after the first.
    States().ShutDown([this] { notes.push_back("second"); });
    Finish();
    EXPECT_EQ(notes, (Notes{"first", "second"}));
    // The switch to B is completed first with "-X" and "+Z"; only then does the shutdown release
    // B's own Y and Z.
    EXPECT_EQ(TakeSceneStory(), (Notes{"-X", "+Z", "-Y", "-Z"}));

    States().StartUp();
    Finish();
    EXPECT_EQ(Stack(), "/A");
    StopCore();
}

// Adds short calls on the activity service whose answers land in notes as "enter true" or "exit
// false", so one list shows both the results and their order.
class ActivityTest : public StatesTest {
protected:
    void Enter() { Core::Activity()->Enter(true, Result("enter")); }
    void Exit() { Core::Activity()->Exit(true, Result("exit")); }
    IActivityService::Callback Result(std::string call) {
        // Copies the word into the callback, which may run many frames after this function has
        // returned.
        return [this, call](bool succeeded) { notes.push_back(call + (succeeded ? " true" : " false")); };
    }
    static engine::Handle<UI::IActivityWindow> Window() {
        return Core::UI()->GetWindow<UI::IActivityWindow>();
    }
};

TEST_F(ActivityTest, OutlastsASwitchAndSwallowsEscape) {
    StartInA();
    Add("StandardWindow", "menu", "visibleOnActivation='true'");
    Enter();
    Finish();
    States().SwitchState("B", [](Ref<State>) { EXPECT_TRUE(Window()->IsVisible()); });
    // The window is taken down as soon as the switch begins and is back by the time the switch
    // calls back.
    EXPECT_TRUE(Window()->IsHidden());
    Finish();
    PressEscape();
    EXPECT_EQ(Stack(), "/B/activity");
    EXPECT_EQ(OnScreen(), "ActivityWindow (menu)");

    States().EnterSubstate("shop");
    Finish();
    // A substate that is entered during an activity goes beneath it, so the activity stays on top.
    EXPECT_EQ(Stack(), "/B/shop/activity");
    Exit();
    Finish();
    EXPECT_EQ(notes, (Notes{"enter true", "exit true"}));
    EXPECT_EQ(States().Active()->Key(), "shop");
    EXPECT_EQ(OnScreen(), "menu");
}

TEST_F(ActivityTest, EveryCallerHearsBackOnEveryRoad) {
    struct Road {
        const char* steps; // Enter, eXit, Switch, a Busy queue, a few frames, all the time it takes
        Notes heard;
    };
    // In "E_X.E_X" the enter is completed, an exit begins, and two frames later a new enter
    // overtakes it: that exit hears false, and the last two calls hear true. In "EX" the exit
    // overtakes the enter in the same way.
    const Road roads[] = {
        {"EE_X_X", {"enter true", "enter true", "exit true", "exit true"}},
        {"EX", {"enter false", "exit true"}},
        {"E.X", {"enter false", "exit true"}},
        {"E_X.E_X", {"enter true", "exit false", "enter true", "exit true"}},
        {"E_BXE_X", {"enter true", "exit false", "enter true", "exit true"}},
        {"SE_X", {"enter true", "exit true"}},
        {"SEX", {"enter false", "exit true"}},
        {"E.S_X", {"enter true", "exit true"}},
        {"E_SX", {"enter true", "exit true"}},
        {"E_XS", {"enter true", "exit true"}},
    };
    StartInA();
    engine::Handle<UI::Window> other = Add("FreeWindow", "other");
    for (const Road& road : roads) {
        SCOPED_TRACE(road.steps);
        // The added '_' makes every road end with a Finish and its checks.
        for (char step : std::string(road.steps) + "_") {
            if (step == 'E') Enter();
            if (step == 'X') Exit();
            if (step == 'S') States().SwitchState("A");
            if (step == 'B') other->Show();
            if (step == '.') RunFrames(2);
            // Window, service and stack need to agree only at rest, so the checks below are for
            // '_' alone.
            if (step != '_') continue;
            Finish();
            EXPECT_EQ(Window()->IsVisible(), Core::Activity()->IsEntered());
            EXPECT_EQ(Stack(), Core::Activity()->IsEntered() ? "/A/activity" : "/A");
        }
        EXPECT_EQ(TakeNotes(), road.heard);
        // Takes back what 'B' may have shown, so that the next road starts from the same screen.
        other->HideWithoutTransition();
    }
}

TEST_F(ActivityTest, AnExitWaitsForASubstateThatStillLoads) {
    // This substate is not preloaded, so Enter has to load it first, and no caller may have an
    // answer before a frame has run.
    StartInA("late activity");
    Enter();
    Exit();
    EXPECT_TRUE(notes.empty());
    Finish();
    EXPECT_EQ(notes, (Notes{"enter false", "exit true"}));
    EXPECT_EQ(Stack(), "/A");
    EXPECT_EQ(OnScreen(), "");
}

TEST_F(ActivityTest, ShowsItsWindowAloneWithoutASubstate) {
    // No substate has this key. The failed search is reported, yet the window comes up and goes
    // away, and both callers hear of success.
    StartInA("missing");
    Expect("Can't find substate with key");
    ActivitySubstate::Enter(Note("entered"));
    Finish();
    EXPECT_EQ(OnScreen(), "ActivityWindow");
    ActivitySubstate::Exit(Note("left"), Note("not left"));
    Finish();
    EXPECT_EQ(notes, (Notes{"entered", "left"}));
    EXPECT_EQ(OnScreen(), "");
}

TEST_F(ActivityTest, ShowsNothingWhenItEndsBeforeTheStatesStart) {
    engine::Subscription shows;
    // Starting is raised inside StartInA, so the handler has to be there before that. The window
    // exists only from then on, which is why the inner subscription is made in the handler but
    // kept outside it.
    auto early = EarlyService::Starting.Add([&] {
        EXPECT_FALSE(States().IsStarted());
        shows = Window()->WillShow.Add(Note("window"));
        Enter();
        Exit();
    });
    StartInA();
    // No "window" among the notes: the exit cancelled the enter before anything was shown.
    EXPECT_EQ(notes, (Notes{"enter false", "exit true"}));
    EXPECT_EQ(Stack(), "/A");
}

TEST_F(ActivityTest, ComesUpOverTheFirstStateWhenItWasEnteredBeforeIt) {
    auto early = EarlyService::Starting.Add([this] { Enter(); });
    StartInA();
    EXPECT_EQ(notes, Notes{"enter true"});
    EXPECT_EQ(Stack(), "/A/activity");
    EXPECT_EQ(OnScreen(), "ActivityWindow");
}

TEST_F(ActivityTest, WaitsForTheNextStartAfterAShutdown) {
    StartInA();
    States().ShutDown([] {});
    Finish();
    auto shows = Window()->WillShow.Add(Note("window"));
    Enter();
    Exit();
    Finish();
    EXPECT_EQ(TakeNotes(), (Notes{"enter false", "exit true"}));

    // The enter and exit above were settled without a start and without the window. This enter has
    // no exit after it, so it waits for StartUp, and the window comes before the answer.
    Enter();
    States().StartUp();
    Finish();
    EXPECT_EQ(TakeNotes(), (Notes{"window", "enter true"}));
}

using ProgressTest = engine::EngineTest;

TEST_F(ProgressTest, EqualSharesEndAtExactlyOne) {
    for (int shares : {1, 3, 10, 12, 49}) {
        float last = 0;
        int completions = 0;
        OperationsProgressTracker tracker([&](float value) { last = value; }, [&] { ++completions; });
        CumulativeProgress& whole = tracker.RegisterOperation();
        for (int i = 0; i < shares; ++i) {
            // Has to come before the registration whose share it sets.
            tracker.SetNextSuboperationMagnitude(1.f / float(shares));
            tracker.RegisterOperation().SetProgress(0.5f);
            // With 10 shares and i = 3, half of the fourth share gives (3 + 0.5) / 10 = 0.35.
            EXPECT_NEAR(last, (float(i) + 0.5f) / float(shares), 1e-5);
            tracker.UnregisterOperation();
        }
        tracker.UnregisterOperation(whole);
        // Compared exactly on purpose: 1/49 has no exact float, so a plain sum of 49 shares could
        // miss 1.
        EXPECT_EQ(last, 1) << shares;
        EXPECT_EQ(completions, 1) << shares;
    }
}

} // namespace

} // namespace Nembrio::States
