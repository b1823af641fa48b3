/*
 * Shows, hides, drops and removes windows on a running core and compares what is on the screen and
 * what the callers heard. The usual course is to add windows, make requests, let Settle run the
 * queue and the fades to their end, and then read OnScreen and notes. FadeAnother blocks the queue
 * where requests have to wait for each other. The last test replaces the fixed scripts by seeded
 * dice that also act from within callbacks, and checks rules that must hold whenever all has come
 * to rest.
 */
#include "tests/framework/ui/windows/WindowsTest.h"

#include "engine/ui/CanvasGroup.h"
#include "framework/core/config/Config.h"
#include "framework/ui/windows/IWindowsPools.h"
#include "framework/ui/windows/ModalWindow.h"
#include "framework/ui/windows/UIService.h"

#include <random>

namespace Nembrio::UI {

using engine::Handle;

// Fails at the start of a show and at the end of a hide, the two places where an exception could
// leave the queue or the modal lock behind.
class ThrowingWindow : public ModalWindow {
    DESCRIBED(ThrowingWindow)

    void OnWillShow() override { throw std::runtime_error("will show"); }
    void OnHidden() override { throw std::runtime_error("hidden"); }
};
DESCRIBE(ThrowingWindow) {
    c.Base<ModalWindow>();
}

// Ranks above a plain ModalWindow, so it keeps the input when both are open.
class StrongModal : public ModalWindow {
    DESCRIBED(StrongModal)

    int HierarchyPower() const override { return 6; }
};
DESCRIBE(StrongModal) {
    c.Base<ModalWindow>();
}

namespace {

class Windows : public WindowsTest {
protected:
    void SetUp() override {
        // The popup brings its own hierarchy and is bound to its scene. The shop is a template, so
        // it can be loaded several times under different keys.
        AddContent("Popup.scene.xml", "<scene><object name='Windows'><WindowGroup/><PurgeableUIHierarchy/>" +
                                          Xml("ModalWindow", "Popup", "visibleOnActivation='true'") +
                                          "</object></scene>");
        AddContent("Shop.template.xml", "<template>" + Xml("FreeWindow", "Shop") + "</template>");
        StartCoreWith(R"({"states": {"initialState": ""}})");
    }

    // Keeps the queue busy for a quarter of a second.
    void FadeAnother() { Add("HudWindow", "busy", "useQueue='true'")->Show(); }
};

TEST_F(Windows, EscapeGoesBackThroughModalAndHistory) {
    // Writes a missing window as "-": "-A" is the first window opening, "A-" the way back to none.
    auto keyOf = [](Handle<IHistoryTrigger> window) { return window ? window->Key() : "-"; };
    auto starts = Core::UI()->HistoryTransitionWillStart.Add(
        [&](auto from, auto to) { notes.push_back(keyOf(from) + keyOf(to)); });
    auto ends = Core::UI()->HistoryTransitionEnded.Add(
        [&](auto from, auto to) { notes.push_back("end " + keyOf(from) + keyOf(to)); });
    for (Handle<Window> window :
         {Add("StandardWindow", "A"), Add("StandardWindow", "B"), Add("ModalWindow", "M")}) {
        window->Show();
    }
    Settle();
    EXPECT_EQ(OnScreen(), "(B) M");
    // B is still drawn behind the modal, so its canvas group must stop catching the pointer as
    // well.
    EXPECT_FALSE(Core::UI()->GetWindow<Window>("B")->CanvasGroup()->BlocksRaycasts());

    auto settings = Core::Config()->GetDeserializedPropertyTree<UIConfigNode>("UI");
    settings->enableBack = false;
    PressEscape();
    EXPECT_EQ(OnScreen(), "(B) M");
    settings->enableBack = true;

    // The first escape closes the modal and gives B its input back, the second goes from B to A,
    // the third from A to nothing.
    for (const char* left : {"B", "A", ""}) {
        PressEscape();
        EXPECT_EQ(OnScreen(), left);
    }
    // M has no line here, because a modal takes no part in the history.
    EXPECT_EQ(notes, (Notes{"-A", "end -A", "AB", "end AB", "BA", "end BA", "A-", "end A-"}));
}

TEST_F(Windows, ModalThatLeavesWithItsSceneDuringItsFadeUnlocksTheOthers) {
    Add("FreeWindow", "F")->ShowWithoutTransition();
    auto loading = engine::scenes.Load("Popup", engine::LoadMode::Beside);
    RunUntil([&] { return loading.IsDone(); });
    Core::UI()->LookForNewWindows();
    RunFrames();
    EXPECT_EQ(OnScreen(), "(F) Popup");
    // Once the window has been taken over, the object that brought it is gone from the scene.
    EXPECT_FALSE(engine::scenes.FindObject("Windows"));
    Expect("because it's bound to a scene");
    Core::UI()->UnloadAndUnregisterWindow("Popup");

    Hide(Core::UI()->GetWindow<Window>("Popup"));
    // Stops in the middle of the fade, so that the scene is unloaded under a running hide. Its
    // caller must hear "not hidden", and F must get its input back although the modal never
    // finished.
    RunSeconds(0.1);
    (void)engine::scenes.Unload("Popup");
    RunFrames(2);
    EXPECT_EQ(OnScreen(), "F");
    Show(Add("StandardWindow", "A"));
    Settle();
    EXPECT_EQ(OnScreen(), "F A");
    EXPECT_EQ(notes, (Notes{"Popup not hidden", "A shown"}));
}

TEST_F(Windows, WaitingRequestsEndAsTheLastOneWants) {
    struct Case {
        const char* requests; // capital: show. M begins hidden, L visible
        const char* onScreen;
        Notes heard;
    };
    // The queue is busy, so all requests of a case wait together. In "MlM" the second show of M
    // replaces the first, whose caller hears "M not shown"; the hide of L keeps its place, and M
    // is shown after it. In "mM" the hide fails because M is hidden already.
    const Case cases[] = {
        {"MlM", "M", {"M not shown", "L hidden", "M shown"}},
        {"Ll", "", {"L not shown", "L hidden"}},
        {"lL", "L", {"L not hidden", "L not shown"}},
        {"Mm", "L", {"M not shown", "M not hidden"}},
        {"mM", "M L", {"M not hidden", "M shown"}},
        {"MMm", "L", {"M shown", "M not shown", "M hidden"}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.requests);
        Handle<Window> menu = Add("FreeWindow", "M");
        Handle<Window> loading = Add("FreeWindow", "L", "visibleOnActivation='true'");
        FadeAnother();
        for (char request : std::string(test.requests)) {
            // The letter picks the window, its case the request.
            Handle<Window> window = std::toupper(request) == 'M' ? menu : loading;
            std::isupper(request) ? Show(window) : Hide(window);
        }
        Settle();
        // The next case uses the same keys again, so this window and the two below have to be
        // unregistered.
        Core::UI()->UnloadAndUnregisterWindow("busy");
        EXPECT_EQ(OnScreen(), test.onScreen);
        EXPECT_EQ(TakeNotes(), test.heard);
        for (Handle<Window> window : {menu, loading}) {
            EXPECT_FALSE(window->IsRegisteredInShowQueue() || window->IsRegisteredInHideQueue());
            Core::UI()->UnloadAndUnregisterWindow(window);
        }
    }
}

TEST_F(Windows, AModalThatOpensBeneathAStrongerOneWaitsForItsEnd) {
    Handle<Window> strong = Add("StrongModal", "S"), weak = Add("ModalWindow", "M");
    strong->Show();
    // M opens second but is weaker, so it comes up without input until the escape has closed S.
    weak->Show();
    Settle();
    EXPECT_EQ(OnScreen(), "S (M)");
    PressEscape();
    EXPECT_EQ(OnScreen(), "M");
}

TEST_F(Windows, AFadeIsTurnedRound) {
    Add("HudWindow", "over", "hudLayer='OverModal' visibleOnActivation='true'");
    Add("HudWindow", "under", "visibleOnActivation='true'");
    Handle<Window> modal = Add("ModalWindow", "M");
    Show(modal);
    // A few frames only, so the hide meets a fade that is still under way, and the show after it
    // meets that hide.
    RunFrames(4);
    Hide(modal);
    EXPECT_TRUE(modal->IsHiding());
    RunFrames(1);
    modal->ShowWithoutTransition();
    EXPECT_EQ(OnScreen(), "over (under) M");
    Hide(modal);
    Settle();
    EXPECT_EQ(OnScreen(), "over under");
    // Both requests that were cut short hear of failure; only the last hide is completed. The show
    // without transition passed no callbacks, so it leaves no line.
    EXPECT_EQ(notes, (Notes{"M not shown", "M not hidden", "M hidden"}));
}

TEST_F(Windows, StandardWindowsFadeIntoEachOtherWhenBothCan) {
    Handle<Window> a =
        Add("StandardWindow", "A", "supportsSimultaneousTransition='true' visibleOnActivation='true'");
    Handle<Window> b = Add("StandardWindow", "B", "supportsSimultaneousTransition='true'");
    b->Show();
    // No frame has run since Show: with the flag on both windows, B does not wait until A is gone.
    EXPECT_TRUE(a->IsHiding() && b->IsShowing());
    Settle();
    // Returns the window that comes back, not the one that is hidden.
    EXPECT_EQ(Core::UI()->HideCurrentFocusedWindow(), a);
    EXPECT_TRUE(a->IsShowing() && b->IsHiding());
    Settle();
    EXPECT_EQ(OnScreen(), "A");
}

TEST_F(Windows, AWindowThatWouldComeBackMakesWayForANewerOne) {
    Add("StandardWindow", "A", "visibleOnActivation='true'");
    Handle<Window> b = Add("StandardWindow", "B", "visibleOnActivation='true'");
    Settle();
    FadeAnother();
    // Alone this hide would bring A back. It still waits behind the busy window when C is asked
    // for, so C takes the place, and A returns only when C is closed.
    b->Hide();
    Add("StandardWindow", "C")->Show();
    Settle();
    EXPECT_EQ(OnScreen(), "busy C");
    PressEscape();
    EXPECT_EQ(OnScreen(), "A busy");
}

TEST_F(Windows, DroppedWindowsCallBackAndTheOneBelowReturns) {
    Add("StandardWindow", "A")->Show();
    Add("StandardWindow", "B", "groupIdentifier='shop'")->Show();
    Add("HudWindow", "H", "groupIdentifier='shop' useQueue='true'")->Show();
    Handle<Window> free = Add("FreeWindow", "F");
    free->Show();
    Settle();
    Core::UI()->DropWindowsFromGroup("shop");
    free->Drop(Note("dropped"));
    // Dropping takes time: nobody may hear of it before the frames have run.
    EXPECT_TRUE(notes.empty());
    Settle();
    // B went with its group, so A, which it had covered, is back.
    EXPECT_EQ(OnScreen(), "A");
    EXPECT_EQ(notes, Notes{"dropped"});
}

TEST_F(Windows, APoolInstanceGoesBackLastAndAlsoWhenItWasNeverShown) {
    Handle<Window> origin = Add("ModalWindow", "Q", "useWindowPool='true'");
    origin->Show();
    Settle();
    // Shows again from within the callback, when the first instance is not back in the pool yet.
    // The show therefore takes another one, seen as "Q2".
    origin->Hide([origin] { origin->Show(); }, nullptr);
    Settle();
    EXPECT_EQ(OnScreen(), "Q2");

    FadeAnother();
    origin->Show();
    origin->Hide();
    Settle();
    // The second show was called off while it waited. Its instance must go back too, so one is in
    // use and not two.
    EXPECT_EQ(Core::UI()->WindowsPools().GetWindowPool(origin)->InstancesInUse().size(), 1u);
}

TEST_F(Windows, AreFoundInTheOrderOfRegistration) {
    IUIService& ui = *Core::UI();
    Handle<IWindow> first = ui.LoadAndRegisterWindow("Shop");
    Handle<IWindow> second = ui.LoadAndRegisterWindow("Shop", "second");
    Handle<IWindow> third = ui.LoadAndRegisterWindow("Shop", "third");
    ui.UnloadAndUnregisterWindow(first);
    engine::As<Window>(second)->SetKey("renamed");
    Expect("third is already registered");
    // The key is taken, so the call is reported and the window stays "renamed".
    engine::As<Window>(second)->SetKey("third");

    // The first one is gone, so a search by type finds the next oldest.
    EXPECT_EQ(ui.GetWindow(*engine::Registry::Find("Nembrio.UI.FreeWindow")), second);
    EXPECT_EQ(ui.GetWindow("renamed"), second);
    EXPECT_EQ(ui.GetWindows().back(), third);
    EXPECT_FALSE(ui.GetWindow("second"));
    // The key exists, but its window is of another class, so the result is empty.
    EXPECT_FALSE(ui.GetWindow<ModalWindow>("third"));
    Expect("Nowhere");
    EXPECT_FALSE(ui.LoadAndRegisterWindow("Nowhere"));
}

TEST_F(Windows, HooksThatThrowStopNothing) {
    Add("FreeWindow", "F", "visibleOnActivation='true'");
    Handle<Window> window = Add("ThrowingWindow", "T");
    Expect("will show");
    Expect("hidden");
    Show(window);
    Settle();
    Hide(window);
    Settle();
    // F without brackets proves that the modal lock was lifted although OnHidden threw.
    EXPECT_EQ(OnScreen(), "F");
    EXPECT_EQ(notes, (Notes{"T shown", "T hidden"}));
}

TEST_F(Windows, AWindowThatIsRemovedDuringItsHideMayBeHiddenByThoseWhoHearOfIt) {
    Handle<Window> window = Add("StandardWindow", "A", "visibleOnActivation='true'");
    // Removing the window ends the running hide, and its caller asks for another one from inside
    // that report. This inner hide has to succeed at once, as no frame follows.
    window->Hide(nullptr, [&] { window->HideWithoutTransition(Note("hidden"), Note("not hidden")); });
    Core::UI()->UnregisterWindow(window);
    EXPECT_EQ(notes, Notes{"hidden"});
    EXPECT_EQ(OnScreen(), "");
}

// Does anything to any window at any time, also from within callbacks and handlers. Every run does the
// same, because its dice and the lengths of the frames are fixed.
class Meddler {
public:
    explicit Meddler(std::function<Handle<Window>(int)> add) : add(std::move(add)) {}

    void Act() {
        // Callbacks lead back here through MaybeAct, so without a budget one action could set off
        // others without end.
        if (budget <= 0) return;
        --budget;
        int slot = Pick(std::size(windows));
        Handle<Window> window = windows[slot];
        // Fills an empty slot, or one whose window has left its hierarchy, and spends the action
        // on that.
        if (!window || !window->ParentHierarchy()) {
            windows[slot] = add(slot);
            return;
        }
        // Numbers 4 to 15 match no case and go on to the shows and hides below, so removals stay
        // rare.
        switch (Pick(16)) {
        case 0: return Core::UI()->UnloadAndUnregisterWindow(window);
        case 1: return window->Object().DestroyNow();
        case 2: return window->Drop(Answer(Ask()));
        case 3: return Core::RequestBack();
        }
        // Both callbacks share one question: an answer of success and one of failure to the same
        // request would count as 2.
        int question = Ask();
        switch (Pick(8)) {
        case 0: return window->ShowWithoutTransition(Answer(question), Answer(question));
        case 1: return window->HideWithoutTransition(Answer(question), Answer(question));
        case 2:
        case 3: return window->Hide(Answer(question), Answer(question));
        // Takes 4 to 7, half of the throws, so that there is enough on the screen to hide.
        default: return window->Show(Answer(question), Answer(question));
        }
    }
    void MaybeAct() {
        if (Pick(6) == 0) Act();
    }
    int Pick(std::size_t count) { return int(random() % count); }

    std::vector<int> answers; // how often each caller heard back
    int budget = 0;

private:
    // Gives out an index, because the vector may move its elements while older questions are still
    // open.
    int Ask() {
        answers.push_back(0);
        return int(answers.size()) - 1;
    }
    engine::Delegate<void()> Answer(int question) {
        return [this, question] {
            // Counted before MaybeAct, which may ask new questions and make the vector grow.
            ++answers[question];
            MaybeAct();
        };
    }

    std::function<Handle<Window>(int)> add;
    Handle<Window> windows[8];
    std::mt19937 random{7};
};

TEST_F(Windows, WhateverHappensEachCallerHearsBackOnceAndNothingStaysLocked) {
    int made = 0;
    Meddler meddler([&](int slot) {
        const char* types[] = {"StandardWindow", "ModalWindow", "StandardWindow", "FreeWindow",
                               "StandardWindow", "ModalWindow", "StandardWindow", "HudWindow"};
        // The running number keeps keys unique when a slot is filled again. Slots 4 and 6 hold
        // standard windows without the flag, so both kinds meet.
        return Add(types[slot], types[slot] + std::to_string(++made),
                   slot == 0 || slot == 2 ? "supportsSimultaneousTransition='true'" : "");
    });
    IUIService& ui = *Core::UI();
    auto meddle = [&](const auto&...) { meddler.MaybeAct(); };
    engine::Subscription handlers[] = {ui.WindowWillShow.Add(meddle),      ui.WindowShown.Add(meddle),
                                       ui.WindowWillHide.Add(meddle),      ui.WindowHidden.Add(meddle),
                                       ui.WindowFocused.Add(meddle),       ui.WindowUnfocused.Add(meddle),
                                       ui.WindowEnabled.Add(meddle),       ui.WindowDisabled.Add(meddle),
                                       ui.TransitionWillStart.Add(meddle), ui.TransitionEnded.Add(meddle)};
    Hierarchy& hierarchy = Core::GetService<UIService>()->Hierarchy();

    // Ends at the first failure, as later rounds would build on a broken state.
    for (int round = 0; round < 400 && !HasFailure(); ++round) {
        SCOPED_TRACE(round);
        // Runs 0, 3 or 6 frames between two actions, so some come in the same frame and others in
        // the middle of a fade.
        for (meddler.budget = 12; meddler.budget > 0; RunFrames(meddler.Pick(3) * 3, 0.05)) meddler.Act();
        // The budget is spent by now, so handlers do nothing more and everything can come to rest.
        RunFrames(100, 0.1);

        // Called for the checks inside it, not for its text.
        OnScreen();
        // Each entry must be exactly 1: a forgotten caller leaves 0, one that was called twice 2.
        EXPECT_EQ(std::ranges::count(meddler.answers, 1), std::ssize(meddler.answers));
        bool hasModal = false;
        for (const Handle<Window>& window : ui.GetWindows<Window>()) {
            SCOPED_TRACE(window->Key());
            hasModal |= window->IsVisible() && engine::As<ModalWindow>(window);
            EXPECT_FALSE(window->IsRegisteredInShowQueue() || window->IsRegisteredInHideQueue());
            // Compares a count with a bool, so a window that is listed twice fails too.
            EXPECT_EQ(std::ranges::count(hierarchy.VisibleWindows(), window), window->IsVisible());
            // Under a modal a visible window may be disabled, so the rule is tested only without
            // the lock.
            EXPECT_TRUE(hierarchy.IsLockedByModal() || window->IsEnabled() == window->IsVisible());
            if (auto focusable = engine::As<FocusableWindow>(window)) {
                EXPECT_EQ(hierarchy.IsInFocusQueue(*focusable), window->IsVisible());
                EXPECT_EQ(focusable->IsFocused(), hierarchy.CurrentFocusedWindow() == window);
            }
        }
        EXPECT_EQ(hierarchy.IsLockedByModal(), hasModal);
        // Without a modal there may be no focused window, so hasModal is asked first.
        EXPECT_TRUE(!hasModal || hierarchy.CurrentFocusedWindow()->IsEnabled());
    }
}

} // namespace

} // namespace Nembrio::UI
