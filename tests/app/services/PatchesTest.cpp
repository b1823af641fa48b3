/*
 * Applies patches to a running game and checks that the settings already in use follow them, while
 * the catalogue of missions stays as it was. NodesInUse holds deserialized nodes from before a
 * patch and compares them with a fresh load after it. RandomPatches draws changes from the
 * delivered settings, and PatchesTest gives each mission a number of wins that must still be there
 * after a restart. One test goes through a fixed list of patches. The other sends showers of
 * random ones in town, over open windows, in the garage and in a mission, with a new start between
 * the stages.
 */
#include "framework/core/serialization/JsonProperty.h"
#include "framework/core/serialization/JsonUtility.h"
#include "framework/core/serialization/StoredValues.h"
#include "game/common/properties/PropertyManager.h"
#include "game/progression/milestones/MilestonesHandler.h"
#include "tests/app/garage/GarageTest.h"
#include "tests/app/services/Patch.h"
#include "tests/support/player/MilestonePrompts.h"

#include <map>

namespace Lotmark {
namespace {

using namespace engine;
using namespace Nembrio::Serialization;
using Nembrio::PropertyTree;
using Nembrio::Config::ConfigNode;
using Nembrio::Config::ConfigTools;

// A part's default name stands in its field from the first time that it is asked for.
void AskForNames(Place value) {
    Kind kind = value.type->GetKind();
    if (IsPointer(*value.type)) {
        Described* object = value.type->Pointer().get(value.data);
        // A null pointer has no parts, and a raw property tree is not walked.
        if (!object || dynamic_cast<PropertyTree*>(object)) return;
        // The result is dropped on purpose: the call is made so that the default name gets written
        // into its field.
        if (auto* keyed = dynamic_cast<Nembrio::IKeyedEntry*>(object)) keyed->EntryKey();
        return AskForNames(ContentOf(*object));
    }
    // Lists and arrays are walked item by item, and each item may again be a pointer, a list or an
    // object with fields.
    if (kind == Kind::List || kind == Kind::Array) {
        for (std::size_t i = 0; i < value.Size(); ++i) AskForNames(value.Item(i));
    }
    for (const Field& field : value.type->Fields()) AskForNames({field.type, field.At(value.data)});
}

// Both sides of a comparison go through here. Otherwise a name that the game has asked for on one
// side, and not yet on the other, would look like a difference.
std::string ContentOfNode(const Ref<Described>& node) {
    AskForNames(ContentOf(*node));
    return Json::SerializeToString(node);
}

// The nodes of the configuration, held as by services that use them.
class NodesInUse {
public:
    NodesInUse() {
        // Maps each key to its node class, learned by creating one object of each class and asking
        // for its key. Classes of the tests stay out, so that they cannot take a key.
        std::map<std::string, const Class*> types;
        for (const Class* type : Registry::CreatableFrom(ClassOf<ConfigNode>())) {
            if (type->Module() != "Tests") types.emplace(As<ConfigNode>(type->Create())->Key(), type);
        }
        for (auto& [key, tree] : Core::Config()->PropertyTrees()) {
            // A tree with a type tag names its own class, so the general base is enough to read
            // it. One without a tag needs its key in the map, and at() throws if no class has it.
            bool isTagged = tree->ContainsPropertyKey(Json::EncodedTypeKey);
            const Class& type = isTagged ? ClassOf<Described>() : *types.at(key);
            auto node = As<ConfigNode>(Core::Config()->GetDeserializedPropertyTree(type, key));
            // Nodes that want no updates from outside are not compared, nor are those that others
            // change.
            if (node->WantsExternalUpdates() && std::ranges::count(changedByOthers, key) == 0)
                nodes[key] = node;
        }
    }

    // The keys of those that differ from what the next start reads.
    std::string Differing() const {
        auto next = ConfigTools::LoadConfigFromFile();
        std::string keys;
        for (const auto& [key, node] : nodes) {
            // Read with the class of the node in use, so that both texts come from the same type.
            Ref<Described> read = next->GetDeserializedPropertyTree(node->GetClass(), key);
            std::string used = ContentOfNode(node), wanted = ContentOfNode(read);
            if (used == wanted) continue;
            // Cuts the texts down to the neighbourhood of the first difference. A difference at
            // 200 shows 120 characters from 140 on, and one at 20 shows them from 0 on, since the
            // step back is limited to the place itself and the unsigned number cannot wrap. If one
            // text is the beginning of the other, the place is at most its length, which substr
            // still accepts.
            std::size_t place = std::size_t(std::ranges::mismatch(used, wanted).in1 - used.begin());
            place -= std::min<std::size_t>(place, 60);
            keys += Format("{0}: {1} and not {2}\n", key, used.substr(place, 120), wanted.substr(place, 120));
        }
        return keys;
    }

private:
    // The tests arrange two for themselves, the shop marks the parts that it has drawn, and some windows
    // keep the key that leads back.
    static constexpr std::string_view changedByOthers[] = {"states", "testPlugins", "lotmark_StoreOffers",
                                                           "UI"};

    // Filled once in the constructor, so Differing looks at objects that were there before the
    // patch. Create it ahead of ApplyPatch.
    std::map<std::string, Ref<ConfigNode>> nodes;
};

// Changes numbers and switches at random places, and takes entries out of lists.
class RandomPatches {
public:
    explicit RandomPatches(std::uint32_t seed) : chance(seed) {}

    // Within these nodes only, if there are any.
    std::string Next(const std::vector<std::string>& nodes = {}) {
        // Loaded anew on each call, so changes are drawn from the delivered values and not from
        // those that an earlier patch has set.
        Ref<PropertyTree> delivered = Json::GetPropertyTreeFromJson(*ConfigTools::LoadConfigText());
        auto patch = Make<PropertyTree>();
        // Range leaves out its upper end, as the index in the next line needs, so a patch is made
        // of one to four changes.
        for (int changes = chance.Range(1, 5); changes > 0;) {
            const std::string node = nodes.empty() ? "" : nodes[chance.Range(0, int(nodes.size()))];
            // A node named by the caller must be among the delivered ones, for the result of Find
            // is used unchecked.
            PropertyTree& tree = node.empty() ? *delivered : **delivered->PropertyTrees().Find(node);
            std::string change = ChangeIn(tree, nodes.empty());
            // A draw that found nothing to change is not counted, and the loop draws again.
            if (change.empty()) continue;
            if (!node.empty()) change = PatchOf(node, change);
            patch->Update(*Json::GetPropertyTreeFromJson(change));
            --changes;
        }
        return Json::GetJsonFromPropertyTree(*patch);
    }

    // One sequence serves all calls of Next, so each patch depends on the seed and on how much was
    // drawn before it.
    Random chance;

private:
    // Empty when there is nothing to change at the place that was drawn.
    std::string ChangeIn(PropertyTree& tree, bool isTop = false) {
        int trees = int(tree.PropertyTrees().Size()), values = int(tree.Properties().Size());
        if (trees + values == 0) return "";
        // Trees come first and values after them. With three trees and two values, 0 to 2 pick a
        // tree, and 4 picks the second value.
        int drawn = chance.Range(0, trees + values);
        if (drawn >= trees) {
            const auto& [key, value] = *std::next(tree.Properties().begin(), drawn - trees);
            JsonObjectType kind = JsonProperty::TypeOf(*value);
            // A number becomes 1, or 2 if it was 1 already, so it changes in any case. Switches
            // are turned over, and other kinds of value, such as texts, give no change.
            if (kind == JsonObjectType::Number) return PatchOf(key, value->Value() == "1" ? "2" : "1");
            bool isOn = value->Value() == "true";
            return kind == JsonObjectType::Boolean ? PatchOf(key, isOn ? "false" : "true") : "";
        }
        const auto& [key, inner] = *std::next(tree.PropertyTrees().begin(), drawn);
        if (isTop && std::ranges::count(fixedAtTheStart, key) > 0) return "";
        // Half of the draws that hit a tree inside a list take the whole entry out. The other half
        // go on to change something within it.
        if (tree.HasSequentialLayout && chance.Value() < 0.5f) return PatchOf(key, "null");
        std::string change = ChangeIn(*inner);
        // An empty result is passed up unwrapped, so that Next can see that the draw failed.
        return change.empty() ? "" : PatchOf(key, change);
    }
};

class PatchesTest : public Garage::GarageTest {
protected:
    PatchesTest() {
        milestonesOpenByThemselves = true; // the other tests change their settings
        Allow("is empty or unreadable and is left out.");
    }

    using Missions = std::vector<Ref<LotmarkMission>>;

    // Without the jobs, which come and go.
    static Missions CatalogueNow() {
        Missions missions = LevelsConfigHelper::GetAllMissions();
        std::erase_if(missions, [](const Ref<LotmarkMission>& mission) { return mission->IsGenerated(); });
        return missions;
    }
    // The nodes must have followed the patch, but the missions must not. Comparing whole vectors
    // also notices a mission that is doubled or has moved to another position.
    static void Check(const NodesInUse& nodes, const Missions& before) {
        EXPECT_EQ(nodes.Differing(), "");
        EXPECT_TRUE(CatalogueNow() == before);
    }
    // Each mission has a number of wins of its own.
    static void Win(int first) {
        // The number goes up before it is used, so Win(100) gives the first mission 101 wins and
        // the second 102. The map remembers them by identifier for ExpectWins.
        for (const Ref<LotmarkMission>& mission : CatalogueNow())
            mission->GetData().completionCount = wins[mission->Identifier()] = ++first;
        PropertyManager::Save("lapsOfTheTest", first);
    }
    // Goes by the catalogue as it is now. A mission that a patch took out before the restart is
    // not asked for, and one that Win has not met is expected to have no wins, as the map then
    // gives 0.
    static void ExpectWins() {
        for (const Ref<LotmarkMission>& mission : CatalogueNow())
            EXPECT_EQ(mission->GetData().completionCount, wins[mission->Identifier()])
                << mission->Identifier();
    }

    inline static std::map<std::string, int> wins;
};

TEST_F(PatchesTest, NoMissionIsDoubledOrLostAndTheNextStartFindsEveryWin) {
    struct Step {
        const char* patch;
        // Where this is false, the next patch arrives in the same running game, upon the one
        // before.
        bool endsTheGame = true;
    };
    const Step steps[] = {
        {R"({"ParkingMissionsConfigNode":{"missions":{"0":{"maxActiveLocalPedestrians":20}}}})", false},
        {R"({"SingleplayerMissionsConfigKey":{"missions":{"5":null}}})"},
        {R"({"SingleplayerMissionsConfigKey":{"missions":{"4":null,"5":{"localTrafficEnabled":true}}}})",
         false},
        {R"({"MilestonesDataConfigKey":{"Milestones":{"3":null}},"MissionTemplatesConfig":{"templates":{"1":null}}})"},
        {R"({"data":{"dataContainers":{"0":null}},"lotmark_PropertiesConfig":{"items":{"2":null}}})", false},
        {"{}"},
    };
    StartCore();
    int count = 0;
    for (const auto& [patch, endsTheGame] : steps) {
        SCOPED_TRACE(patch);
        NodesInUse nodes;
        // Taken anew in each step, since a restart may rightly leave the catalogue without the
        // missions that the patch took out. Until then the running game must keep them.
        Missions before = CatalogueNow();
        ConfigTools::ApplyPatch(patch, true);
        Check(nodes, before);
        // Steps count from 101, 201 and so on, so wins left over from the step before do not
        // match.
        Win(count += 100);
        if (endsTheGame) RestartCore();
        ExpectWins();
    }
}

// Plays on while patch upon patch arrives, and starts anew with the last one.
class LongPatches : public PatchesTest, public testing::WithParamInterface<int> {
protected:
    LongPatches() {
        noTickets.End(); // it changes the settings of the penalties
        Allow("");       // numbers without sense have their lines in the log
    }

    // Settings limits the patches to the named nodes, and without it they may touch the whole
    // configuration.
    void Shower(std::string_view place, const std::vector<std::string>& settings = {}, int count = 40) {
        const Missions before = CatalogueNow();
        NodesInUse nodes;
        // A difference that exists before the first patch would otherwise be blamed on that patch.
        EXPECT_EQ(nodes.Differing(), "") << "in " << place << ", before any patch";
        for (int i = 0; i < count; ++i) {
            // The patches at 4, 9, 14 and so on are empty, which tests the way back to the
            // delivered settings. A shower of 40 has eight of them.
            std::string patch = i % 5 == 4 ? "{}" : patches.Next(settings);
            // Kept in a member as well, because the listener for log lines reports it with an
            // exception.
            trace = Format("{0} {1}: {2}", place, i, patch);
            SCOPED_TRACE(trace);
            ConfigTools::ApplyPatch(patch, true);
            Check(nodes, before);
            player.Wait(settings.empty() ? 0.1 : 0.8); // a window may move for a while
        }
    }
    // What a window shows changes while he looks at it.
    void ShowerOnWindows() {
        const std::pair<const char*, std::vector<std::string>> windows[] = {
            {"UIMilestonesWindow", {"MilestonesDataConfigKey"}},
            {"UIStoreWindow", {"storeConfig", "lotmark_StoreOffers"}},
            {"LootWindow", {"LootContentConfigKey", "LootCrateImagesConfigKey"}},
            {"DailyMissionsWindow", {"DailyMissionsConfigKey"}},
            {"UIPlayerProfileWindow", {"PlayerProfileConfigKey", "lotmark_PropertiesConfig"}},
            {"UIInventory", {"CraftingPartTypesConfigKey", "CraftingRarityConfigKey"}},
        };
        Milestones::MilestonesHandler::CurrentMilestone()->SetObjectiveDone(1000);
        for (const auto& [window, settings] : windows) {
            Core::UI()->ShowWindow(window);
            player.WaitFor(window);
            // Each window gets patches for its own settings, so that they are likely to change
            // something it shows.
            Shower(window, settings, 10);
            Core::UI()->HideWindow(window);
            player.WaitUntil("the window to close",
                             [&] { return Core::UI()->GetWindow(window)->IsHidden(); });
        }
    }
    // Wins are given just before the game stops and checked as soon as it has begun again. The
    // empty patch then clears the settings before he drives off, and the method ends with a level
    // loaded, from which the next stage goes on.
    void StartAnew() {
        Win(1000);
        StopCore();
        Begin();
        ExpectWins();
        ConfigTools::ApplyPatch("{}", true);
        PressDrive();
        WaitForLevel();
    }

    RandomPatches patches{std::uint32_t(GetParam())};
    std::string trace; // the latest of them
    // Lines already printed, so that a complaint that comes back with many patches is shown once.
    std::set<std::string> complaints;
    Subscription grumbling = LineLogged.Add([this](const LogLine& line) {
        // Information and entries that are left out pass in silence. Exceptions fail the test, and
        // all other lines are just printed.
        if (line.kind == LogKind::Info || line.text.ends_with("is left out.")) return;
        if (line.kind == LogKind::Exception)
            ADD_FAILURE() << trace << "\n" << line.text << "\n" << line.place;
        if (complaints.insert(line.text).second) std::cout << line.text << "\n" << line.place << "\n";
    });
};

// The stages build on each other: StartAnew leaves him on the road, from where he enters the
// garage or begins the mission.
TEST_P(LongPatches, ComeInTownInTheGarageAndInAMission) {
    DriveOffOwning({"hatch"});
    Shower("town");
    ShowerOnWindows();
    StartAnew();
    Enter("MainGarage");
    Shower("the garage");
    player.Press("Bay2"); // which is empty
    player.WaitFor("UICarDealerWindow");
    Shower("the dealer", {"UpgradesConfig", "CraftingCarConfig", "CustomizeConfig", "storeConfig"}, 20);
    StartAnew();
    Play("cones");
    Shower("a mission");
    StartAnew();
}
// The seeds run from 0 to 7, as the end of the range is not part of it.
INSTANTIATE_TEST_SUITE_P(, LongPatches, testing::Range(0, 8));

} // namespace
} // namespace Lotmark
