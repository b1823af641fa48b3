/*
 * Tests how a JSON configuration is loaded, turned into nodes, patched while the game runs and
 * carried over a restart. Nodes are read by key from the loaded configuration and shared between
 * readers; a patch changes the JSON tree and then the live nodes in place. A stored patch lies on
 * disk beside a counter patch that undoes it, so the next patch starts from the delivered text.
 * Most tests compare Seen() of a node, or its JSON, before and after such steps; the last one runs
 * the tool that joins the configuration files.
 */
#include "engine/scene/Resources.h"
#include "framework/core/serialization/Attributes.h"
#include "framework/core/services/CoreService.h"
#include "framework/core/services/IPluginsService.h"
#include "tests/framework/core/StoredSamples.h"
#include "tests/support/CoreTest.h"

namespace Nembrio::ConfigTests {

using Config::ConfigTools;
using engine::Ref;
using Serialization::Json;

class Small : public Config::ConfigNode {
    DESCRIBED(Small)

public:
    Small() {
        // Counts the updates from outside, so that a test can tell one notice from none or
        // several.
        UpdatedExternally.Add(this, [this] { ++told; });
    }
    std::string Key() const override { return "a"; }
    // A fixed node is passed over by patches and keeps its values for as long as somebody holds
    // it.
    bool WantsExternalUpdates() const override { return !isFixed; }
    std::array<int, 4> Seen() const { return {x, y, z, told}; }

    // The 5 is what z falls back to when the configuration has no value for it.
    int x = 0, y = 0, z = 5;
    int told = 0;
    bool isFixed = false;
};
DESCRIBE(Small) {
    // The attribute belongs to z, which can be set as "z" and as "depth"; the patches below use
    // both.
    c.Base<Config::ConfigNode>().FIELD(x).FIELD(y).FIELD(z).With(Serialization::SerializeToJsonAs{"depth"});
}

// An entry that is known by its name.
class Named : public Small, public IKeyedEntry {
    DESCRIBED(Named)

public:
    // Lets a patched list find an entry by its name instead of its place, so the same object stays
    // with the same name.
    std::string EntryKey() const override { return name; }

    std::string name;
};
DESCRIBE(Named) {
    c.Base<Small>().FIELD(name);
}

class Large : public Config::ConfigNode {
    DESCRIBED(Large)

public:
    std::string Key() const override { return "b"; }

    Ref<Small> inner;
    // Made by the class, unlike inner, which starts empty. A patch that sets own to null must not
    // leave it empty.
    Ref<Small> own = engine::Make<Small>();
    Ref<Samples::Garage> garage;
    std::vector<Ref<Small>> list;
    std::vector<int> numbers = {1, 2, 3};
    Samples::Lap lap = {4, "Bo"};
    engine::OrderedMap<std::string, Ref<Small>> map;
    std::array<int, 2> pair{};
    // Keyed entries here, plain ones in queue: the same kinds of patches are tried on both.
    std::vector<Ref<Named>> crew;
    std::vector<Ref<Small>> queue;
};
DESCRIBE(Large) {
    c.Base<Config::ConfigNode>()
        .FIELD(inner)
        .FIELD(own)
        .FIELD(garage)
        .FIELD(list)
        .FIELD(numbers)
        .FIELD(lap)
        .FIELD(map);
    c.FIELD(pair).FIELD(crew).FIELD(queue);
}

// A server that has one remote value and takes plain events.
class Remote : public CoreService, public Plugins::IPluginsService, Plugins::IConfig, Plugins::ITracking {
    DESCRIBED(Remote)

public:
    // Static because the core makes the service from the class name in the configuration; a test
    // sets the patch before there is an object, and reads the events without one.
    inline static std::string patch;
    inline static std::vector<std::string> events;

    IConfig& Config() override { return *this; }
    ITracking& Tracking() override { return *this; }

private:
    using Text = const std::string&;

    void Initialize() override {}
    void Deinitialize() override {}
    std::string GetParameter(Text key, Text otherwise) override {
        // Any other key gets the caller's own fallback, as if the server had no value for it.
        return key == "CORE_CONFIG_DIFF" ? patch : otherwise;
    }
    void LogEvent(Text name) override { events.push_back(name); }

    // The core needs none of the rest.
    [[noreturn]] static void Unused() { throw std::logic_error("the core called more of the plug-ins"); }
    Plugins::GameState GameState() const override { Unused(); }
    void SetGameState(Plugins::GameState) override { Unused(); }
    Plugins::IAds& Ads() override { Unused(); }
    Plugins::ISocial& Social() override { Unused(); }
    Plugins::ISystem& System() override { Unused(); }
    Plugins::IPushNotification& PushNotification() override { Unused(); }
    Plugins::ILocalNotification& LocalNotification() override { Unused(); }
    Plugins::IGameServices& GameServices() override { Unused(); }
    bool IsConfigDownloaded() const override { Unused(); }
    bool IsInReview() const override { Unused(); }
    void LogEvent(Text, const Plugins::TextMap&) override { Unused(); }
    void LogFiksuEvent(Text) override { Unused(); }
    void LogGAEvent(const Plugins::Texts&) override { Unused(); }
    void LogGAEvent(const Plugins::Texts&, float) override { Unused(); }
    void LogGABusinessEvent(Text, int, Text, Text, Text, Text) override { Unused(); }
    void LogGAProgressionEvent(Progress, Text, Text, Text) override { Unused(); }
    void LogGAProgressionEvent(Progress, Text, Text, Text, int) override { Unused(); }
    void LogGAResourcessEvent(Plugins::GameAnalyticsResourceFlowType, Text, int, Text, Text) override {
        Unused();
    }
};
DESCRIBE(Remote) {
    c.Base<engine::Described, Plugins::IPluginsService>(); // runs only where a configuration names it
    c.With(RequiredServices{});
}

class ConfigTest : public CoreTest {
protected:
    // Leaves out z, so undoing a change to z means taking the value away, not writing one.
    static constexpr const char* small = R"({"a":{"x":1,"y":1}})";
    using Seen = std::array<int, 4>;

    // The default argument is evaluated at each call, so Node() after a restart or a reset reads
    // the configuration as it is then.
    template <class T = Small>
    static Ref<T> Node(std::string_view key = "a",
                       const Ref<Config::Config>& from = ConfigTools::LoadConfig()) {
        return from->GetDeserializedPropertyTree<T>(key);
    }
    static engine::Path File(std::string_view name) { return engine::folders.data / name; }
    static bool HasPatchFiles() {
        return engine::Exists(File("lastPatch.json")) || engine::Exists(File("lastCounterPatch.json"));
    }
};

TEST_F(ConfigTest, MergeChangesAllBeforeItTells) {
    Ref<PropertyTree> tree =
        Json::GetPropertyTreeFromJson(R"({"a":1,"b":1,"c":{"d":1},"e":{},"f":{},"g/h":1})");
    Ref<PropertyTree> patch = Json::GetPropertyTreeFromJson(R"({"a":2,"b":{},"c":{"d":2},"e":null,"f":5})");
    std::vector<std::string> told;
    // Notes the whole tree, not the value that changed: a listener called halfway through the
    // merge would give a different text.
    auto note = [&] { told.push_back(Json::GetJsonFromPropertyTree(*tree)); };
    auto first = tree->GetProperty("c/d")->ValueChanged.Add([&](const std::string&) { note(); });
    auto second = tree->ObjectChanged.Add(note);
    Expect("from PropertyTree to Property is not supported");
    tree->Update(*patch);
    // Both listeners saw the finished tree. The value b has become an object and the object e a
    // null, but turning the object f into 5 is refused and f stays.
    EXPECT_EQ(told, std::vector<std::string>(2, R"({"a":2,"g/h":1,"e":null,"c":{"d":2},"f":{},"b":{}})"));
    // The subtree is taken over from the patch as the same object, not copied.
    EXPECT_EQ(tree->GetPropertyTree("b"), patch->GetPropertyTree("b"));

    // A key that has a slash of its own is found by GetProperty, though not by ContainsKey.
    EXPECT_TRUE(tree->GetProperty("g/h"));
    EXPECT_FALSE(tree->ContainsKey("g/h"));
    Expect("Requested path x/y cannot be resolved");
    EXPECT_FALSE(tree->GetPropertyTree("x/y"));
    // With a fallback the missing path is made: the tree x, and in it y with the value "new".
    tree->GetProperty("x/y", "new");
    EXPECT_EQ(tree->GetPropertyTree("x")->GetProperty("y")->Value(), "new");
}

TEST_F(ConfigTest, ReadersShareANodeUntilUnusedAssetsAreFreed) {
    UseConfig(R"({"a":{"x":1},"b":{"inner":{"y":2},"garage":{"parts":[{}]}}})");
    Ref<Small> held = Node("b/inner");
    // Handles don't keep a node alive, so these two show whether the cache does. A key that is not
    // in the configuration gets a cached node with default values too.
    engine::Handle<Small> dropped = Node(), missing = Node("nothing");
    RunFrames();
    EXPECT_EQ(Node().Get(), dropped.Get());
    EXPECT_EQ(Node("nothing").Get(), missing.Get());
    EXPECT_EQ(missing->z, 5);

    (void)engine::resources.FreeUnused();
    EXPECT_FALSE(dropped || missing);
    // Held by a Ref, so it survives; the others are built anew when next asked for.
    EXPECT_EQ(Node("b/inner"), held);
    EXPECT_EQ(Node()->x, 1);

    Expect("is incompatible with instance cache");
    // The cached node under "a" is a Small. The request is reported but still answered with a
    // Large.
    EXPECT_TRUE(Node<Large>("a"));
    Expect("Json deserialization exception"); // an abstract part
    // The part names no class, and that spoils the whole node: inner is empty although the text
    // has a value for it.
    EXPECT_FALSE(Node<Large>("b")->inner);
}

TEST_F(ConfigTest, DeliveredTextIsCheckedAndUsedAllTheSame) {
    ConfigTools::LoadConfig();
    EXPECT_TRUE(ConfigTools::IsConfigFileUnchanged());
    UseConfig(small);
    // The argument makes it read the text again instead of returning the loaded configuration. A
    // changed text is noticed but used.
    EXPECT_EQ(Node("a", ConfigTools::LoadConfig(true))->x, 1);
    EXPECT_FALSE(ConfigTools::IsConfigFileUnchanged());

    UseConfig("");
    Expect("Local config not found");
    // Without a text the game goes on with default values, whereas a broken one, below, throws.
    EXPECT_EQ(Node("a", ConfigTools::LoadConfig(true))->x, 0);
    UseConfig(R"({"a":)");
    Expect("Corrupted config file");
    EXPECT_THROW(ConfigTools::LoadConfig(true), Serialization::InvalidJsonFormatException);
}

TEST_F(ConfigTest, AFileLaidOverTheTextMergesObjectsAndReplacesLists) {
    UseConfig(R"({"a": {"x": 1, "list": [1, 2, 3], "inner": {"y": 2}}, "b": {"z": 3}})");
    AddContent("over.json", R"({"a": {"list": [9], "inner": {"w": 4}}, "c": true})");
    ConfigTools::laidOver = "over.json";
    // x and y are kept beside the new w, but the list is [9] and not a joined one.
    EXPECT_EQ(ConfigTools::LoadConfigText(),
              R"({"a":{"x":1,"list":[9],"inner":{"y":2,"w":4}},"b":{"z":3},"c":true})");
}

TEST_F(ConfigTest, EachPatchUndoesTheLastAlsoOverARestart) {
    StartCore(small);
    Ref<Small> node = Node();
    const std::tuple<const char*, Seen, const char*> steps[] = {
        {R"({"a":{"x":2,"z":9}})", {2, 1, 9, 1}, R"({"a":{"x":1,"z":null}})"},
        {R"({"a":{"y":5}})", {1, 5, 5, 2}, R"({"a":{"y":1}})"},
        {"{}", {1, 1, 5, 3}, "{}"},
    };
    for (auto [patch, seen, counterPatch] : steps) {
        ConfigTools::ApplyPatch(patch, true);
        // The same patch again changes nothing and tells nobody, or told would run ahead of the
        // table.
        ConfigTools::ApplyPatch(patch, true);
        EXPECT_EQ(Node(), node);
        EXPECT_EQ(node->Seen(), seen);
        EXPECT_EQ(engine::ReadText(File("lastCounterPatch.json")), counterPatch);
    }
    for (auto [patch, seen, counterPatch] : steps) {
        ConfigTools::ApplyPatch(patch, true);
        // Deleted to show that the start works it out again from the delivered text and the stored
        // patch.
        engine::Delete(File("lastCounterPatch.json"));
        RestartCore();
        // No update is told, since the new node is built from the configuration with the patch
        // already in it.
        EXPECT_EQ(Node()->Seen(), (Seen{seen[0], seen[1], seen[2], 0}));
        EXPECT_EQ(engine::ReadText(File("lastCounterPatch.json")), counterPatch);
    }
}

TEST_F(ConfigTest, AfterAnyTwoPatchesAllIsAsTheNextStartLoadsIt) {
    UseConfig(
        R"({"b":{"inner":{"x":1},"own":{"x":1},"list":[{"x":1},{"x":2}],"map":{"k":{"x":1}},"pair":[1,2],"garage":{)"
        R"("name":"n","parts":[{"core_InstanceType":"Samples.Axle","wheels":6}]},)"
        R"("crew":[{"name":"Al","x":1},{"name":"Bo","x":2},{"name":"Cy","x":3}],)"
        R"("queue":[{"x":1},{"x":2},{"x":3},{"x":4}]},"c":{}})");
    const char* patches[] = {
        "{}",
        R"({"b":null})",
        R"({"b":{"inner":null,"own":null,"list":null,"map":{"k":null}}})",
        R"({"b":{"inner":{"depth":7},"numbers":[9],"lap":{"number":2},"pair":{"1":5}}})",
        R"({"b":{"numbers":[],"lap":{"driver":"Cy"},"map":{"new":{"y":3}}},"d":{"e":1}})",
        R"({"b":{"list":{"0":null,"4":{"z":1}},"map":{"new":{"x":3},"k":{"z":2}}}})",
        R"({"b":{"garage":{"name":null,"owner":"Di","door":{"y":2},"fixed":{"price":1},"spares":{"Low":null}}}})",
        R"({"b":{"garage":{"parts":[{"core_InstanceType":"Samples.Axle","price":2}]}}})",
        R"({"b":{"garage":{"parts":[{"core_InstanceType":"Samples.Towbar"}]}}})",
        R"({"b":{"crew":{"0":null},"queue":{"0":null}}})",
        R"({"b":{"crew":{"0":{"y":5},"1":null},"queue":{"1":null,"2":{"y":5}}}})",
        R"({"b":{"crew":{"0":{"name":"Bo"},"1":{"name":"Al"},"4":{"name":"Di"}},"queue":{"5":{"x":6}}}})",
    };
    Allow("is empty or unreadable and is left out.");
    Ref<Large> node = Node<Large>("b");
    // Copies of the references, which keep the first three members alive and comparable whatever
    // the patches do to the list.
    const std::vector<Ref<Named>> crew = node->crew;
    // Twelve patches make 144 ordered pairs. The state is not reset between them, so each round
    // also has to undo what the one before it left.
    for (const char* first : patches) {
        for (const char* second : patches) {
            ConfigTools::ApplyPatch(first, true);
            ConfigTools::ApplyPatch(second, true);
            // Read from the files as the next start would do it. A node built from this must equal
            // the one that was changed in place through all the rounds so far.
            Ref<Config::Config> next = ConfigTools::LoadConfigFromFile();
            ASSERT_EQ(Json::SerializeToString(node), Json::SerializeToString(Node<Large>("b", next)))
                << first << second;
            ASSERT_EQ(Json::SerializeToString(ConfigTools::LoadConfig()), Json::SerializeToString(next));
            for (const Ref<Named>& member : node->crew) {
                auto before = std::ranges::find(crew, member->name, &Named::name);
                // A member with one of the first three names must be the very object that had it
                // before; a new name such as Di may bring a new object.
                ASSERT_TRUE(before == crew.end() || *before == member) << first << second << member->name;
            }
            ASSERT_TRUE(node->own) << first << second << "has taken out what the class makes itself";
            // The last patch swaps Al and Bo. The objects must change places for that, not take
            // each other's names.
            ASSERT_EQ(crew[0]->name + crew[1]->name + crew[2]->name, "AlBoCy");
        }
    }
    EXPECT_EQ(Node<Large>("b"), node);
}

TEST_F(ConfigTest, PatchReachesNestedObjectsInPlace) {
    UseConfig(R"({"a":{},"b":{"inner":{},"list":[{},{}],"map":{"k":{}},"pair":[1,2]}})");
    Ref<Small> fixed = Node();
    fixed->isFixed = true;
    Ref<Large> node = Node<Large>("b");
    Ref<Small> inner = node->inner, untouched = node->list[0], item = node->list[1],
               entry = node->map.At("k");
    Expect("Could not find field `typo` for object of type <Nembrio.ConfigTests.Small>");
    Expect("3 items don't fit");
    Expect("Dynamic expansion of arrays is not supported");
    // One patch mixes good and bad values on purpose: a bad one is reported and must not keep the
    // rest from being applied.
    ConfigTools::ApplyPatch(R"({"a":{"x":1},"b":{"inner":{"x":1,"y":2,"typo":3},"list":{"1":{"x":3},"2":{}},)"
                            R"("map":{"k":{"depth":4}},"pair":[7,8,9]}})",
                            false);
    // Two fields changed and one was unknown, yet the node is told once.
    EXPECT_EQ(inner->Seen(), (Seen{1, 2, 5, 1}));
    EXPECT_EQ(untouched->Seen(), (Seen{0, 0, 5, 0}));
    EXPECT_EQ(item->Seen(), (Seen{3, 0, 5, 1}));
    EXPECT_EQ(entry->Seen(), (Seen{0, 0, 4, 1}));
    // The entry at 2 lies behind the end of the list; it is reported, and the list grows to three
    // all the same.
    EXPECT_EQ(node->list.size(), 3u);
    // Three items for an array of two: none of them is taken, not even the first two.
    EXPECT_EQ(node->pair, (std::array{1, 2}));
    // The second argument of ApplyPatch was false, so nothing went to disk.
    EXPECT_FALSE(HasPatchFiles());

    EXPECT_EQ(fixed->Seen(), (Seen{0, 0, 5, 0}));
    // With the last Ref gone, the next reader gets a node built from the patched tree.
    fixed = nullptr;
    EXPECT_EQ(Node()->x, 1);
}

TEST_F(ConfigTest, UnreadablePatchChangesNothing) {
    Expect("A property with the same key 'y'"); // the delivered text may get away with it
    StartCore(R"({"a":{"x":1,"y":1,"y":2}})");
    std::string good = R"({"a":{"x":2}})";
    ConfigTools::ApplyPatch(good, true);
    // Fetched after the good patch, so told stays 0 unless a bad one gets through.
    Ref<Small> node = Node();
    for (const char* bad : {R"({"a":{"x":3,"x":4}})", R"({"a":{"x":3})", "<html>"}) {
        Expect("Unable to apply patch. Invalid json format.");
        ConfigTools::ApplyPatch(bad, true);
        // Refused before anything is undone: x is still the 2 of the good patch. The 1 for y is
        // the first of the two values in the delivered text.
        EXPECT_EQ(node->Seen(), (Seen{2, 1, 5, 0}));
        EXPECT_EQ(engine::ReadText(File("lastPatch.json")), good);
    }
}

TEST_F(ConfigTest, StoredPatchThatCannotBeTrustedIsDropped) {
    StartCore(small);
    // Each mishap happens while the core is stopped: a broken patch file, a delivered text with
    // another hash, and a start that loaded the patch but never finished.
    const std::function<void()> mishaps[] = {
        [&] {
            Expect("Unable to apply patch");
            engine::WriteText(File("lastPatch.json"), R"({"a":{)");
        },
        [&] { AddContent("Core/configHash.txt", "of a newer build"); },
        [&] {
            Expect("did not succeed");
            EXPECT_EQ(Node()->x, 2); // a start that gets no further than this
            // Drops what was loaded, so that StartCore has to load again and comes upon the
            // unfinished start.
            ConfigTools::ResetConfigCache();
        },
    };
    for (const auto& mishap : mishaps) {
        ConfigTools::ApplyPatch(R"({"a":{"x":2}})", true);
        RestartCore();
        ConfigTools::LoadConfig(true); // no start, so it needs no success
        StopCore();
        mishap();
        StartCore();
        EXPECT_EQ(Node()->x, 1);
        EXPECT_FALSE(HasPatchFiles());
        EXPECT_EQ(engine::preferences.GetText("Core_LastPatchId"), "");
    }
}

TEST_F(ConfigTest, PatchThatKeepsBreakingTheStartIsNoLongerStored) {
    std::string breaking = R"({"a":{"x":2}})";
    StartCore(small);
    // Each round stores the patch, loads it without finishing a start, and lets the next start
    // find that out. The second failure is what bars the patch.
    for (int failures = 0; failures < 2; ++failures) {
        ConfigTools::ApplyPatch(breaking, true);
        StopCore();
        EXPECT_EQ(Node()->x, 2); // a start that gets no further than this
        ConfigTools::ResetConfigCache();
        Expect("did not succeed");
        StartCore();
    }
    Ref<Small> node = Node();
    Expect("The game does not start with this patch");
    ConfigTools::ApplyPatch(breaking, true);
    ConfigTools::ApplyPatch(breaking, true);
    // It still works for the running game, and the repeated call tells nobody, but nothing is
    // stored: the restart below is back at 1.
    EXPECT_EQ(node->Seen(), (Seen{2, 1, 5, 1}));
    RestartCore();
    EXPECT_EQ(Node()->x, 1);

    // The bar holds for that one patch; a different one is stored as usual.
    ConfigTools::ApplyPatch(R"({"a":{"x":3}})", true);
    RestartCore();
    EXPECT_EQ(Node()->x, 3);
}

TEST_F(ConfigTest, RemotePatchComesAfterTheStartAndWithEachDownload) {
    // Left without its last brace, so that each start can close it with or without further
    // settings.
    std::string config =
        R"({"a":{},"servicesFacade":{"servicesConfig":{"pluginsServiceType":"Nembrio.ConfigTests.Remote"}})";
    Remote::patch = R"({"a":{"x":2}})";
    // This start sets a key of its own for the remote patch and x stays 0; the next one leaves the
    // setting out and gets the patch.
    StartCore(config + R"(,"PluginsRemoteHandlerConfig":{"coreDiffKey":""}})");
    EXPECT_EQ(Node()->x, 0);
    EXPECT_EQ(Remote::events, std::vector<std::string>{"core_config_hash_mismatch"});

    UseConfig(config + "}");
    RestartCore();
    EXPECT_EQ(Node()->x, 2);
    // Held past StopCore, so that the event can still be raised when the core no longer listens.
    Ref<Plugins::IPluginsService> plugins = Core::Plugins();
    for (const char* downloaded : {R"({"a":{"x":3}})", ""}) {
        Remote::patch = downloaded;
        plugins->Config().NewConfigDownloaded.Raise();
        EXPECT_EQ(Node()->x, 3);
    }

    StopCore();
    Remote::patch = "{}";
    plugins->Config().NewConfigDownloaded.Raise();
    // Had the core still listened, the patch "{}" would have undone the last one and taken x back
    // to 0.
    EXPECT_EQ(Node()->x, 3);
}

TEST_F(ConfigTest, BuildJoinsTheFilesAndRefusesAKeyInTwo) {
    engine::Path root = engine::folders.data;
    // Writes one file and builds from the whole folder, so files from earlier calls take part as
    // well. True if the tool, which lies beside the test program, exits with 0.
    auto make = [&](const std::string& name, std::string_view text) {
        engine::WriteText(root / "Core/config" / name, text);
        engine::Path maker = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "configmaker";
        return std::system(engine::Format(R"("{0}" "{1}" "{1}")", maker.string(), root.string()).c_str()) ==
               0;
    };
    engine::WriteText(root / "app.xml", R"(<app name="Game" version="1.2" build="7"/>)");
    EXPECT_TRUE(make("c.json", R"({"c": {"list": [1.50], "x": 1}})"));
    EXPECT_TRUE(make("b.json", R"({"z": {}})"));
    EXPECT_TRUE(make("a.extend.json", R"({"c": {"list": [2]}})"));
    // An extension may add to a list, but x already has a value.
    EXPECT_FALSE(make("a.extend.json", R"({"c": {"x": 2}})"));
    EXPECT_FALSE(make("a.extend.json", R"({"c": )"));
    engine::Delete(root / "Core/config/a.extend.json");
    // Without "extend" in its name a file may not repeat a top-level key, not even with an empty
    // object.
    EXPECT_FALSE(make("d.json", R"({"c": {}})"));

    // The failed builds have left the result of the third call in place, so the 2 from the deleted
    // extension is still in the list. The keys follow the file names, b before c, and 1.50 keeps
    // its digits.
    std::string text = *engine::ReadText(root / "Core/config.json");
    EXPECT_TRUE(text.starts_with(R"({"z":{},"c":{"list":[1.50,2],"x":1},)")) << text;
    EXPECT_PRED_FORMAT2(testing::IsSubstring, R"("BuildInfo":{"infoString":"Game (1.2 build:7 ()", text);
    // The checksum covers the text as written, BuildInfo included.
    EXPECT_EQ(engine::ReadText(root / "Core/configHash.txt"), ConfigTools::GetChecksum(text));
}

} // namespace Nembrio::ConfigTests
