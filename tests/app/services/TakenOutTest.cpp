/*
 * Takes entries out of the delivered settings one at a time, starts the game again, and checks
 * that a player with a long history loses nothing but what the entry stood for. Entries walks the
 * configuration and picks one example for each kind of list or single object, together with the
 * patch that removes it. The test notes what the player has before the first patch, then applies
 * each patch, restarts and compares. The entries are dealt out among several parts that can run at
 * the same time.
 */
#include "engine/base/Files.h"
#include "framework/core/services/IStoreService.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/milestones/MilestonesHandler.h"
#include "tests/app/flow/FlowTest.h"
#include "tests/app/services/Patch.h"

#include <map>

namespace Lotmark {
namespace {

using namespace engine;
using Nembrio::PropertyTree;
using Nembrio::Config::ConfigTools;
using Nembrio::Serialization::Json;

// An entry of one of the lists in the delivered settings, or a single object.
struct Entry {
    std::string path;  // of the list or object: "missions/*/rewards", whichever mission it is
    std::string text;  // with that of the nodes that it names
    std::string patch; // takes it out
};

// One for each kind of list and of single object.
class Entries {
public:
    // The walk belongs in the body, where both the list and the delivered tree declared below it
    // are ready.
    Entries() { Visit(*delivered, "", {}); }

    std::vector<Entry> all;

private:
    using Keys = std::vector<std::string>;

    // Nothing stands in for these: the town itself with its scenes, the way to steer, and the words.
    static constexpr std::string_view alone[] = {
        "ParkingMissionsConfigNode/missions/",
        "ParkingMissionsConfigNode/missions/*/levelData/",
        "ParkingMissionsConfigNode/missions/*/levelData/requiredScenes/",
        "ParkingMissionsConfigNode/missions/*/levelData/scenesToReload/",
        "lotmark_steeringConfig/setup/",
        "lotmark_steeringConfig/setup/*/inputs/",
        "localization/languageTranslationsCollection/",
        "localization/languageTranslationsCollection/english/"};

    Ref<PropertyTree> delivered = Json::GetPropertyTreeFromJson(*ConfigTools::LoadConfigText());

    void Visit(PropertyTree& tree, const std::string& path, const Keys& keys) {
        // A list adds one of its entries here. The loop below adds single objects, but not whole
        // top nodes, entries of a list or lists themselves.
        if (tree.HasSequentialLayout) AddEntryOf(tree, path, keys);
        for (auto& [key, inner] : tree.PropertyTrees()) {
            if (keys.empty() && std::ranges::count(fixedAtTheStart, key) > 0) continue;
            Keys below = keys;
            below.push_back(key);
            // The star stands for the index, so "missions/0/rewards/" and "missions/4/rewards/"
            // become one path and are tried once. The keys keep the real index, which the patch
            // needs.
            const std::string pathBelow = path + (tree.HasSequentialLayout ? "*" : key) + "/";
            if (!keys.empty() && !tree.HasSequentialLayout && !inner->HasSequentialLayout)
                Add(pathBelow, Json::GetJsonFromPropertyTree(*inner), below);
            Visit(*inner, pathBelow, below);
        }
    }
    void AddEntryOf(PropertyTree& list, const std::string& path, Keys keys) {
        const std::size_t count = list.PropertyTrees().Size() + list.Properties().Size();
        if (count == 0) return;
        // The number of entries found so far decides which one is taken, so it is not the first in
        // each list. With 13 found and a list of 5, it is entry 3.
        keys.push_back(std::to_string(all.size() % count));
        // An entry is either a tree or a plain value. If it is not among the trees, it must be
        // among the properties.
        Ref<PropertyTree>* tree = list.PropertyTrees().Find(keys.back());
        Add(path,
            tree ? Json::GetJsonFromPropertyTree(**tree) : (*list.Properties().Find(keys.back()))->Value(),
            keys);
    }
    void Add(const std::string& path, const std::string& text, const Keys& keys) {
        // The first entry found for a path stands for all later ones with the same path.
        if (std::ranges::count(all, path, &Entry::path) > 0 || std::ranges::count(alone, path) > 0) return;
        Entry& entry = all.emplace_back(path, text, "null");
        for (auto& [node, settings] : delivered->PropertyTrees()) {
            // If the entry quotes the name of another node, that node's settings join the text.
            // What they name may then be lost too, but this goes one step and no further.
            if (Contains(text, Json::Enquote(node))) entry.text += Json::GetJsonFromPropertyTree(*settings);
        }
        // Wraps from the inside out: the keys a, b and 3 turn null into {"a":{"b":{"3":null}}}.
        for (std::size_t i = keys.size(); i-- > 0;) entry.patch = PatchOf(keys[i], entry.patch);
    }
};

constexpr int parts = 8; // of the test, which run side by side

// A player who has played for a week starts again and again, each time without another entry.
class LongTakenOut : public FlowTest, public testing::WithParamInterface<int> {
protected:
    LongTakenOut() { Allow(""); } // what is missing is told in the log

    void StartInTown() {
        Begin();
        PressDrive();
        WaitForLevel();
        player.Wait(1);
        EXPECT_TRUE(Moment::isOpenWorld && !Moment::IsLesson());
    }

    using Possessions = std::multimap<std::string, std::string>; // by their ids

    // Several possessions may share an id, such as two crates of one kind, hence the multimap.
    // Counts are part of the text, so a changed number shows up as well.
    static Possessions WhatHeHas() {
        Possessions all{{"milestones", std::to_string(Milestones::MilestonesHandler::CurrentMilestoneID())}};
        for (const Ref<LotmarkMission>& mission : LevelsConfigHelper::GetAllMissions()) {
            if (mission->IsGenerated()) continue; // jobs come and go
            const LotmarkMissionData& won = mission->GetData();
            all.emplace(mission->Identifier(),
                        Format("{0} times, {1} stars", won.completionCount, won.starCount));
        }
        for (const Ref<VehicleInfo>& car : VehiclesInfo::GetAllItems()) {
            if (Garage::CarStateManager::IsVehicleBought(car->id)) all.emplace(car->id, "car");
        }
        for (const auto& shelf : {LootHandler::SocialCratesLocked(), LootHandler::CargoCratesLocked()}) {
            for (const LootHandler::Locked& crate : shelf) {
                if (crate) all.emplace(crate->crateID, "crate");
            }
        }
        for (const std::string& currency : Core::Store()->GetAllCurrencyIDs())
            all.emplace(currency, std::to_string(Core::Store()->GetCurrencyCount(currency)));
        return all;
    }
    static void ExpectAllBut(std::string_view takenOut, const Possessions& wanted, const Possessions& found) {
        // A pair must be found exactly as it was, so a mission with fewer stars counts as lost. It
        // is forgiven if the text of the entry contains its id. Things he has gained are not
        // looked at.
        for (const auto& each : wanted) {
            if (std::ranges::count(found, each) == 0 && !Contains(takenOut, each.first))
                ADD_FAILURE() << "lost " << each.first << ": " << each.second;
        }
    }

    // The constructor allows every line in the log, so exceptions have to be caught here.
    Subscription lines = LineLogged.Add([this](const LogLine& line) {
        if (line.kind == LogKind::Exception) ADD_FAILURE() << line.text << "\n" << line.place;
    });
};
INSTANTIATE_TEST_SUITE_P(, LongTakenOut, testing::Range(0, parts));

TEST_P(LongTakenOut, CostsAPlayerOnlyWhatItIs) {
    // The save must be in place and opened before the game starts, and without it the rest would
    // test a new player. Therefore these two end the test at once.
    ASSERT_TRUE(
        WriteText(folders.data / "preferences", ReadText("tests/app/endurance/finished-week.save").value()));
    ASSERT_EQ(preferences.Open(folders.data / "preferences"), Preferences::Finding::Intact);
    StartInTown();
    // Noted once, before any patch, so each round is measured against the same possessions.
    const Possessions before = WhatHeHas();
    const std::vector<Entry> entries = Entries().all;
    // Each part takes every eighth entry: part 3 tries 3, 11, 19 and so on. Together they cover
    // all of them, as long as the parameters run from 0 to parts.
    for (std::size_t i = GetParam(); i < entries.size(); i += parts) {
        SCOPED_TRACE(Format("{0} {1}", i, entries[i].patch));
        // The patch first meets the running game for a moment, and then the new start has to do
        // without the entry.
        ConfigTools::ApplyPatch(entries[i].patch, true);
        player.Wait(0.1);
        StopCore();
        StartInTown();
        if (entries[i].path.starts_with("data/")) continue; // his save waits for its container
        ExpectAllBut(entries[i].text, before, WhatHeHas());
    }
}

} // namespace
} // namespace Lotmark
