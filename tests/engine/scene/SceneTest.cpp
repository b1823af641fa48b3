/*
 * Checks how scenes, templates and resources are loaded from files and let go again. The fixture
 * writes a small set of content into the test's data folder and makes that the only content
 * folder, so nothing depends on real content. Loading gives an Answer that is finished by running
 * frames, which Get() does. House records what a component can see of its scene as it wakes, and
 * Tuning is a data asset that refers to another resource.
 */
#include "engine/base/Files.h"
#include "tests/support/EngineTest.h"

namespace {

using namespace engine;

class House : public Component {
    DESCRIBED(House)

public:
    Handle<House> neighbour;
    // Static, so that the tests can read them without a House at hand; each House that wakes
    // overwrites them.
    static inline bool wasLoadedWhenWoken = false;
    static inline std::size_t housesWhenWoken = 0;
    void OnCreated() override {
        wasLoadedWhenWoken = Scene().IsLoaded();
        housesWhenWoken = scenes.FindAll<House>().size();
    }
};
DESCRIBE(House) {
    c.Name("Tests.House").Base<Component>();
    // Lets a scene file set the handle by a path that starts at the object itself: "../B" goes up
    // from A and down to its neighbour B.
    c.FIELD(neighbour);
}

class Tuning : public Resource {
    DESCRIBED(Tuning)

public:
    float grip = 1;
    Ref<TextResource> notes;
};
DESCRIBE(Tuning) {
    c.Name("Tests.Tuning").Base<Resource>();
    c.FIELD(grip).FIELD(notes);
}

class SceneTest : public EngineTest {
protected:
    SceneTest() {
        folders.content = {folders.data};
        Write("Town/Yard.scene.xml", R"(<scene>
          <object name="A"><House neighbour="../B"/></object><object name="B"><House/></object></scene>)");
        Write("Town/Field.scene.xml", "<scene><object name=\"C\"/></scene>");
        Write("Town/Broken.scene.xml", "<scene><object></scene>");
        // The element is the described name of the class. The asset and its notes share the path
        // Samples/fast, and the type asked for decides between the two files.
        Write("Samples/fast.asset.xml", "<Tests.Tuning grip=\"2\" notes=\"Samples/fast\"/>");
        Write("Samples/fast.txt", "goes well");
        Write("Samples/slow.txt", "goes");
    }
    // A void function because ASSERT_TRUE returns from where it stands, which a constructor does
    // not allow. A failure leaves only this function.
    void Write(const std::string& name, std::string_view text) {
        ASSERT_TRUE(WriteText(folders.data / name, text));
    }
    Handle<Scene> Get(const Answer<Handle<Scene>>& answer) {
        RunUntil([&] { return answer.IsDone(); });
        return answer.Value();
    }
};

TEST_F(SceneTest, ScenesLoadBesideOrInsteadOfOthers) {
    std::vector<std::string> events;
    Subscription loaded =
        scenes.loaded.Add([&](Handle<Scene> scene) { events.push_back("+" + scene->Name()); });
    Subscription unloaded =
        scenes.unloaded.Add([&](Handle<Scene> scene) { events.push_back("-" + scene->Name()); });
    Create("Forever")->KeepForGood();
    // The name without its folder is enough.
    Handle<Scene> yard = Get(scenes.Load("Yard", LoadMode::Beside, LoadPriority::Low));
    EXPECT_TRUE(yard->IsLoaded());
    // False is also the starting value; the count of 2 in the next check shows that the hook did
    // run, and that both houses were there when it did.
    EXPECT_FALSE(House::wasLoadedWhenWoken);
    EXPECT_EQ(House::housesWhenWoken, 2u);
    EXPECT_EQ(scenes.Active()->Name(), "Test");
    EXPECT_EQ(scenes.FindObject("A")->Get<House>()->neighbour, scenes.FindObject("B")->Get<House>());
    // Without a mode the new scene replaces all others, Yard included. Only what was kept for good
    // stays.
    Handle<Scene> field = Get(scenes.Load("Town/Field"));
    EXPECT_EQ(scenes.Loaded(), std::vector{field});
    EXPECT_EQ(scenes.Active(), field);
    EXPECT_FALSE(yard);
    EXPECT_TRUE(scenes.FindObject("Forever"));
    Answer<> gone = scenes.Unload(field);
    // The scene counts as unloaded and its objects are gone at once, while the answer is finished
    // later.
    EXPECT_FALSE(field->IsLoaded());
    EXPECT_FALSE(scenes.FindObject("C"));
    RunUntil([&] { return gone.IsDone(); });
    EXPECT_EQ(events, (std::vector<std::string>{"+Yard", "-Test", "-Yard", "+Field", "-Field"}));
}

TEST_F(SceneTest, ALargeTemplateIsBuiltInPlaceLikeACopy) {
    // The long XML comment adds no objects and only makes the file large. "/" stands for the root
    // of the template, so the two houses point at each other.
    Write("Town/Row.template.xml",
          R"(<template><object name="Row"><House neighbour="Last"/>
          <object name="Last"><House neighbour="/"/></object></object></template><!--)" +
              std::string(100'000, 'x') + "-->");
    Write("Town/Rows.scene.xml", R"(<scene>
          <use template="Town/Row" name="A"><at path="Last" position="0 0 5"/><object name="Inside"/></use>
          <use template="Town/Row" name="B"/></scene>)");
    Get(scenes.Load("Rows", LoadMode::Beside, LoadPriority::High));
    // Each use must be linked within itself: no handle of B may lead into A, nor to the root of
    // the scene.
    for (const char* name : {"A", "B"}) {
        Handle<SceneObject> row = scenes.FindObject(name), last = row->Child("Last");
        EXPECT_EQ(row->Get<House>()->neighbour, last->Get<House>());
        EXPECT_EQ(last->Get<House>()->neighbour, row->Get<House>());
    }
    EXPECT_EQ(scenes.FindObject("A")->Child("Last")->Transform().LocalPosition().z, 5);
    EXPECT_TRUE(scenes.FindObject("A")->Child("Inside"));
}

TEST_F(SceneTest, MissingBrokenAndUnwantedScenesFail) {
    Expect("there is no scene Nowhere");
    Expect("Broken.scene.xml:1");
    Answer<Handle<Scene>> broken = scenes.Load("Broken");
    Answer<Handle<Scene>> unwanted = scenes.Load("Yard", LoadMode::Beside);
    // Withdraws the load that was just asked for, so its answer fails without an error in the log.
    scenes.Unload("Yard");
    Answer<Handle<Scene>> missing = scenes.Load("Nowhere");
    RunUntil([&] { return broken.IsDone() && unwanted.IsDone() && missing.IsDone(); });
    EXPECT_FALSE(broken.Succeeded() || unwanted.Succeeded() || missing.Succeeded());
    // Neither failed load was allowed to remove the scene that was there, though both were meant
    // to replace it.
    EXPECT_EQ(scenes.Loaded().size(), 1u);
}

TEST_F(SceneTest, ResourcesAreSharedByPathAndType) {
    Ref<Tuning> tuning = resources.Load<Tuning>("Samples/fast");
    ASSERT_TRUE(tuning);
    EXPECT_EQ(tuning->grip, 2);
    EXPECT_EQ(tuning->notes->text, "goes well");
    EXPECT_EQ(tuning->notes, resources.Load<TextResource>("Samples/fast"));
    // There is a slow.txt but no asset of that path, and a wrong type gives null just as a missing
    // file does.
    EXPECT_FALSE(resources.Load<Tuning>("Samples/slow"));
    EXPECT_FALSE(resources.Load<TextResource>("Samples/none"));
    EXPECT_EQ(resources.Load<BytesResource>("Samples/slow")->bytes.size(), 4u);
    // Samples/fast is listed once although two files bear the name.
    EXPECT_EQ(resources.Names("Samples"), (std::vector<std::string>{"Samples/fast", "Samples/slow"}));
    EXPECT_EQ(resources.LoadAll<TextResource>("Samples").size(), 2u);
    Answer<Ref<TextResource>> later = resources.LoadLater<TextResource>("Samples/slow");
    // The answer is never ready at once, even for a text that LoadAll has just loaded.
    EXPECT_FALSE(later.IsDone());
    RunUntil([&] { return later.IsDone(); });
    EXPECT_EQ(later.Value()->text, "goes");
}

TEST_F(SceneTest, WhatADataAssetNamesIsReadAheadWithIt) {
    resources.ReadAhead("Samples/fast", ClassOf<Tuning>());
    // With the file gone, the text can only come from what was read ahead along with the asset.
    std::filesystem::remove(folders.data / "Samples/fast.txt");
    EXPECT_EQ(resources.Load<Tuning>("Samples/fast")->notes->text, "goes well");
}

TEST_F(SceneTest, ResourcesThatNobodyHoldsLeaveOnRequest) {
    Ref<TextResource> held = resources.Load<TextResource>("Samples/slow");
    // A Handle does not hold a resource, so nobody holds the asset after this line.
    Handle<Tuning> tuning = resources.Load<Tuning>("Samples/fast");
    Handle<TextResource> notes = tuning->notes;
    Answer<> freed = resources.FreeUnused();
    RunUntil([&] { return freed.IsDone(); });
    EXPECT_FALSE(tuning);
    // Only the asset held its notes, so both leave with the same request.
    EXPECT_FALSE(notes);
    EXPECT_EQ(held, resources.Load<TextResource>("Samples/slow"));
}

} // namespace
