/*
 * Checks when components wake, run, sleep and end, how objects are found and moved, and how
 * messages sent by name arrive. Probe writes its hooks with its object's name into one shared
 * list, and the tests compare that list with the order they expect. Taken() reads and empties the
 * list at once, so a bare Taken() drops what the setup has left there. Some tests give a Probe a
 * function that destroys, moves or creates objects from inside a hook.
 */
#include "engine/base/Files.h"
#include "tests/support/EngineTest.h"

namespace {

using namespace engine;

std::vector<std::string> calls;
using Calls = std::vector<std::string>;

Calls Taken() {
    return std::exchange(calls, {});
}

class Openable {
public:
    virtual ~Openable() = default;
    virtual void Open() = 0;
};
DESCRIBE(Openable) {
    c.Name("Tests.Openable");
}

// Notes each of its hooks.
class Probe : public Component {
    DESCRIBED(Probe)

public:
    std::function<void()> whenEnabled;
    std::function<void()> whenDisabled;

    void OnCreated() override { Note("created"); }
    void OnEnabled() override {
        Note("enabled");
        if (whenEnabled) whenEnabled();
    }
    void OnStarted() override { Note("started"); }
    void OnPhysicsStep() override { Note("step"); }
    void OnFrame() override { Note("frame"); }
    void OnLateFrame() override { Note("late"); }
    void OnDisabled() override {
        Note("disabled");
        EXPECT_TRUE(Get<Probe>()); // also while its object is being destroyed
        // The function is taken out of the member before it runs, so it works once, even if it
        // leads to a second OnDisabled. whenEnabled stays in place and runs each time.
        if (whenDisabled) std::exchange(whenDisabled, nullptr)();
    }
    void OnDestroyed() override { Note("destroyed"); }

    void Greet() { Note("greeted"); }
    void Tell(const std::string& text) { Note(text.c_str()); }

private:
    void Note(const char* hook) { calls.push_back(Object().Name() + " " + hook); }
};
DESCRIBE(Probe) {
    c.Name("Tests.Probe").Base<Component>();
    // Send() finds methods by these names.
    c.METHOD(Greet).METHOD(Tell);
}

// Wakes early and steps late.
class Motor : public Probe, public Openable {
    DESCRIBED(Motor)

public:
    void Open() override {}
};
DESCRIBE(Motor) {
    c.Name("Tests.Motor").Base<Probe, Openable>();
    // The lower order goes first. Motor comes before a plain Probe in all hooks but the physics
    // step, where 5 puts it behind.
    c.METHOD(Open).Order(-5).Order(Hook::PhysicsStep, 5);
}

class Faulty : public Component {
    DESCRIBED(Faulty)

public:
    Handle<Probe> missing;
    // Nothing sets the handle, so the call through it fails in the frame.
    void OnFrame() override { missing->Greet(); }
};
DESCRIBE(Faulty) {
    c.Name("Tests.Faulty").Base<Component>();
}

class ComponentTest : public EngineTest {};

TEST_F(ComponentTest, ATreeWakesAsOneBatchByOrderThenFromTheTop) {
    FromText(R"(<template><object name="A"><Probe/>
      <object name="B"><Motor/></object><object name="C"><Probe enabled="false"/></object>
      <object name="D" active="false"><Probe/></object></object></template>)");
    // All created hooks run before the first enabled one. C is switched off itself and gets only
    // the former; D lies on an inactive object and gets neither.
    EXPECT_EQ(Taken(), (Calls{"B created", "A created", "C created", "B enabled", "A enabled"}));
    RunFrames();
    EXPECT_EQ(Taken(), (Calls{"B started", "A started", "A step", "B step", "B frame", "A frame", "B late",
                              "A late"}));
    // D is created only now, and has no started hook because no frame runs before A goes off.
    scenes.FindObject("A")->Child("D")->SetActive(true);
    scenes.FindObject("A")->SetActive(false);
    EXPECT_EQ(Taken(), (Calls{"D created", "D enabled", "B disabled", "A disabled", "D disabled"}));
}

TEST_F(ComponentTest, HooksRunInsideTheCallThatWakes) {
    Handle<SceneObject> object = Create("A");
    object->SetActive(false);
    Handle<Probe> probe = object->Add<Probe>();
    // A component added to an inactive object gets no hook until the object is switched on.
    EXPECT_EQ(Taken(), Calls{});
    object->SetActive(true);
    probe->SetEnabled(false);
    probe->SetEnabled(true);
    EXPECT_EQ(Taken(), (Calls{"A created", "A enabled", "A disabled", "A enabled"}));
    // The object ends inside its own enabled hook, so disabled and destroyed are noted before
    // SetEnabled(true) returns.
    probe->whenEnabled = [probe] { probe->Object().DestroyNow(); };
    probe->SetEnabled(false);
    probe->SetEnabled(true);
    EXPECT_EQ(Taken(), (Calls{"A disabled", "A enabled", "A disabled", "A destroyed"}));
    EXPECT_FALSE(probe);
    EXPECT_FALSE(object);
}

TEST_F(ComponentTest, WhatIsDestroyedLeavesWithTheFrame) {
    Handle<SceneObject> object = Create("A");
    Handle<Probe> probe = object->CreateChild("B")->Add<Probe>();
    Ref<Probe> held(probe.Get());
    object->Destroy();
    // Destroy() waits for the end of the frame: handles still work, but searches pass the object
    // over at once, even those that include inactive ones.
    EXPECT_TRUE(probe);
    EXPECT_FALSE(scenes.Find<Probe>(true));
    EXPECT_FALSE(scenes.FindObject("A"));
    Taken();
    RunFrames();
    EXPECT_EQ(Taken().back(), "B destroyed");
    // Holding a component by Ref does not keep it alive; the Ref tests false as well.
    EXPECT_FALSE(held);
    Handle<SceneObject> later = Create("Later");
    later->Destroy(0.1f);
    RunSeconds(0.08);
    EXPECT_TRUE(later);
    // 0.08 and 0.06 seconds make 0.14, past the 0.1 that was asked for.
    RunSeconds(0.06);
    EXPECT_FALSE(later);
}

TEST_F(ComponentTest, AChildSharesTheFateOfItsLastParent) {
    Handle<SceneObject> wreck = Create("Wreck");
    Handle<SceneObject> saved = wreck->CreateChild("Saved"), broken = wreck->CreateChild("Broken");
    saved->CreateChild("Part");
    wreck->Destroy();
    broken->Destroy();
    // The end of the frame decides by the parent of that moment. Saved has left the wreck and
    // lives on with its Part, while Broken was destroyed by a call of its own and can't be rescued
    // by moving.
    saved->SetParent(nullptr);
    broken->SetParent(nullptr);
    wreck->CreateChild("Late")->Add<Probe>();
    EXPECT_FALSE(scenes.Find<Probe>());
    EXPECT_FALSE(scenes.FindObject("Broken"));
    RunFrames();
    EXPECT_FALSE(broken);
    EXPECT_TRUE(scenes.FindObject("Part"));
    // Having been spared once does not protect it from a later Destroy().
    saved->Destroy();
    RunFrames();
    EXPECT_FALSE(saved);
}

TEST_F(ComponentTest, AnObjectThatItsDisabledHookSwitchesOnIsWhole) {
    Handle<SceneObject> object = Create("A");
    Handle<Probe> first = object->Add<Probe>(), second = object->CreateChild("B")->Add<Probe>();
    // The hook switches the object on while it is being switched off. The later call wins, and the
    // child must not be left behind asleep.
    first->whenDisabled = [object] { object->SetActive(true); };
    object->SetActive(false);
    EXPECT_TRUE(first->IsActive() && second->IsActive());

    // Moving under an active parent wakes A again in the middle of its destruction, hence the
    // second pair of hooks. It must end all the same, and B, not yet reached, is disabled just
    // once.
    first->whenDisabled = [this, object] { object->SetParent(Create("Pool")); };
    Taken();
    object->DestroyNow();
    EXPECT_EQ(Taken(),
              (Calls{"A disabled", "A enabled", "A disabled", "A destroyed", "B disabled", "B destroyed"}));
}

TEST_F(ComponentTest, WhatLastHooksPutIntoASceneEndsWithIt) {
    folders.content = {folders.data};
    WriteText(folders.data / "Next.scene.xml", "<scene/>");
    // The old scene's last hook creates a new object in it, which must not outlive the scene or
    // slip into the next one.
    Create("A")->Add<Probe>()->whenDisabled = [this] { Create("Debris")->Add<Probe>(); };
    Taken();
    Answer<Handle<Scene>> next = scenes.Load("Next");
    RunUntil([&] { return next.IsDone(); });
    Calls taken = Taken();
    // With fewer than two entries, end() - 2 would point before the list.
    ASSERT_GE(taken.size(), 2u);
    EXPECT_EQ(Calls(taken.end() - 2, taken.end()), (Calls{"Debris disabled", "Debris destroyed"}));
}

TEST_F(ComponentTest, AFailingHookIsLoggedWithItsObject) {
    Handle<SceneObject> object = Create("Town")->CreateChild("Gate");
    object->Add<Faulty>();
    object->Add<Probe>();
    Taken();
    Expect("Tests.Faulty.OnFrame on Town/Gate");
    RunFrames();
    // The Probe beside the failing component still gets the rest of its frame.
    EXPECT_EQ(Taken().back(), "Gate late");
}

TEST_F(ComponentTest, SearchesFollowClassInterfaceAndHierarchy) {
    Handle<SceneObject> town = FromText(R"(<template><object name="Town" tag="Place">
      <object name="Yard"><Motor/><object name="Gate"><Probe/></object></object>
      <object name="Off" active="false"><Motor/></object></object></template>)");
    Handle<SceneObject> first = Create("First");
    Handle<Motor> motor = first->Add<Motor>();
    // Puts First before Town, so that its Motor, not Yard's, is the first Openable found.
    first->SetIndex(0);
    EXPECT_EQ(scenes.FindAll<Probe>().size(), 3u);
    EXPECT_EQ(scenes.Find<Openable>(), Handle<Openable>(motor));
    // Yard, First and the inactive Off; the search for Probe above counts Yard, Gate and First,
    // since a Motor is a Probe too.
    EXPECT_EQ(scenes.FindAll<Openable>(true).size(), 3u);
    EXPECT_EQ(town->GetAllBelow<Probe>().size(), 2u);
    EXPECT_EQ(town->GetAllBelow<Motor>(true).size(), 2u);
    Handle<SceneObject> gate = town->FindBelow("Gate");
    // Asked before Gate gets a Motor of its own, so the nearest one is Yard's.
    EXPECT_EQ(gate->GetAbove<Motor>()->Object().Name(), "Yard");
    Handle<Motor> added = gate->GetOrAdd<Motor>();
    EXPECT_EQ(gate->GetOrAdd<Motor>(), added);
    EXPECT_EQ(gate->Child("../../Off"), town->Child("Off"));
    EXPECT_EQ(gate->Path(), "Town/Yard/Gate");
    EXPECT_EQ(scenes.FindTagged("Place"), std::vector{town});
}

TEST_F(ComponentTest, ChildrenKeepTheirOrderHoweverOftenTheyMove) {
    Handle<SceneObject> parent = Create("Parent");
    for (int i = 0; i < 40; ++i) parent->CreateChild(std::to_string(i))->Add<Probe>();
    // Each move turns the 39 children behind "0" by one place. 200 moves are five full turns and 5
    // more, which leaves 0, 35 to 39, then 1 to 34; the search must follow these places and not
    // the order of creation.
    for (int i = 0; i < 200; ++i) parent->Children()[39]->SetIndex(1);
    std::vector<Handle<Probe>> found = scenes.FindAll<Probe>();
    ASSERT_EQ(found.size(), 40u);
    for (int i = 0; i < 40; ++i) EXPECT_EQ(found[i]->Object().Index(), i);
    Handle<SceneObject> moved = parent->Child("7");
    Expect("an object can't be below itself");
    try {
        parent->SetParent(moved);
    } catch (const std::exception& error) {
        // Logged by hand, so that the expected line appears only if SetParent() has thrown.
        LogError(error.what());
    }
}

TEST_F(ComponentTest, MessagesReachMethodsByName) {
    Create("A")->Add<Probe>();
    Taken();
    // The join makes sure that all three were sent before the frame runs. They still wait for that
    // frame, and Greet, which takes no text, is called without the one given.
    std::thread([] {
        Send("A", "Tell", "hello");
        Send("A", "Greet", "unused");
        Send("Nobody", "Greet");
    }).join();
    Expect("there is no object Nobody");
    EXPECT_EQ(Taken(), Calls{});
    // No time passes, so there is no physics step; the messages arrive between the frame and late
    // hooks, in the order they were sent.
    Frame::Run(0);
    EXPECT_EQ(Taken(), (Calls{"A started", "A frame", "A hello", "A greeted", "A late"}));
}

} // namespace
