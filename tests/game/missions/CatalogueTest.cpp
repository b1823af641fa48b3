/*
 * Plays missions that are written as configuration text, from loading to pay, and checks what they
 * keep over restarts. Begin stores the texts, Launch lists them before the core starts, and the
 * tests then fetch missions by identifier through Get. Run starts a mission and Win meets its
 * parking goal without any driving. The fixture keeps the texts, so each restart lists the same
 * missions and only the saved data can differ. Other tests set the clock, the store or the crates
 * to see when a mission may start and what it gives.
 */
#include "engine/base/Clock.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/missions/ChallengeBase.h"
#include "framework/missions/MissionsModule.h"
#include "framework/missions/spare/DescriptivePresentation.h"
#include "framework/ui/localization/Label.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/model/CustomMissionModule.h"
#include "game/missions/model/LootCrateRewards.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/objectives/PrecisionParkingObjective.h"
#include "game/missions/requirements/AttemptsRequirement.h"
#include "game/missions/requirements/CalendarRequirements.h"
#include "game/missions/ui/UIRewardPanel.h"
#include "game/missions/ui/UIRewardsPanel.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/MultiplayerHitHandler.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/progression/crates/LootHandler.h"
#include "tests/game/RoomGuest.h"
#include "tests/support/CoreTest.h"
#include "tests/support/WrittenMissions.h"

namespace Lotmark::Written {
namespace {

using namespace engine;
using namespace Nembrio::Missions;

// Built during static initialisation, so the helpers that write it must work without a core. One
// flag on the bay meets this goal, which makes it the cheapest way to finish a mission or a
// challenge.
const std::string parking = Goals({New("Lotmark.PrecisionParkingObjective")});

class MissionCatalogueTest : public Nembrio::CoreTest {
protected:
    void Begin(Texts written) {
        missions = std::move(written);
        Launch();
    }
    // The order matters: the texts must be listed before StartCore, which builds the missions from
    // them.
    void Launch() {
        List(missions);
        StartCore();
    }
    // An orderly restart: whatever StopCore writes is kept and found again, unlike in
    // KillAndStartAnew.
    void StartAnew() {
        StopCore();
        Launch();
    }
    // Only what has reached the disk by now is found again.
    void KillAndStartAnew() {
        namespace fs = std::filesystem;
        // The copy is made before StopCore, so whatever stopping writes lands in the folder that
        // is then deleted. The second flush gets pending writes out before the deletion, as they
        // could otherwise reach the restored folder. The preferences are reopened because their
        // files have been exchanged underneath them. Renaming uses the copy up, so a test can do
        // this more than once.
        Path left = folders.data.parent_path() / "left";
        ASSERT_TRUE(preferences.FlushNow());
        fs::copy(folders.data, left, fs::copy_options::recursive);
        StopCore();
        ASSERT_TRUE(preferences.FlushNow());
        fs::remove_all(folders.data);
        fs::rename(left, folders.data);
        preferences.Open(folders.data / "preferences");
        Launch();
    }

    // A failed ASSERT leaves only this helper and not the calling test, which goes on with a
    // mission that has not started.
    static void Run(std::string_view name = "m1") {
        Get(name).StartTracking();
        ASSERT_TRUE(Get(name).Start());
    }
    // Takes the component rather than a mission, so that a challenge's own goal can be met too.
    // Update is called directly, so no frame has to run before the goal notices the flag.
    static void Park(ObjectivesComponent& objectives) {
        auto bay = objectives.GetFirstObjective<PrecisionParkingObjective>();
        bay->GetData().isParked = true;
        bay->Update();
    }
    static void Win(std::string_view name = "m1") {
        Park(*Get(name).GetFirstComponent<ObjectivesComponent>());
    }
    // Takes month/day/year and sets noon, which the test of times of day relies on. The parsed
    // value is used unchecked, so the text must be a valid date.
    static void SetDay(const char* date) {
        Clock::SetUtcNow(*ParseDateTime(std::string(date) + " 12:00:00"));
    }

    Texts missions;
};

TEST_F(MissionCatalogueTest, HoldsTheObjectsOfTheServiceEachOnce) {
    Begin({AMission("m1", {parking})});
    // Keeps the first configuration alive across the restarts, so the lookups below must give the
    // new core's objects even while an old set still exists.
    Ref<ParkingMissionsConfig> survivor = LevelsConfigHelper::Current().config;
    // The restart sits in the loop's step and so also follows the second round: the lines after
    // the loop work on a third core.
    for (int start = 0; start < 2; ++start, StartAnew()) {
        std::set<std::string> seen;
        for (const Ref<LotmarkMission>& mission : LevelsConfigHelper::GetAllMissions()) {
            EXPECT_TRUE(seen.insert(mission->Identifier()).second);
            EXPECT_EQ(Core::GetService<MissionsModule>()->GetMission<LotmarkMission>(mission->Identifier()),
                      mission);
        }
        EXPECT_TRUE(seen.contains("level00") && seen.contains("m1"));
    }
    // With the list turned round, a lookup that went by position would now return another mission.
    std::ranges::reverse(LevelsConfigHelper::GetAllMissions());
    EXPECT_EQ(Get("level00").Identifier(), "level00");
}

TEST_F(MissionCatalogueTest, StarsAddUpOverRunsAndOutlastAFailedReplay) {
    // Each challenge has a parking goal of its own but also needs the mission to be completed, so
    // meeting that goal alone earns nothing yet.
    auto challenge = [](const std::string& name) {
        return New("Nembrio.Missions.BasicChallenge",
                   "'identifier': '" + name +
                       "', 'requiresMissionCompletion': true, 'objectivesComponent': " + parking);
    };
    Begin({AMission("m1", {parking, New("Nembrio.Missions.ChallengesComponent",
                                        ListOf("challenges", {challenge("neat"), challenge("quick")}))}),
           AMission("m2", {parking, Needs({New("Lotmark.ParkingMissionRequirement",
                                               "'requiredMissions': ['m1']")})})});
    EXPECT_FALSE(Get("m2").IsUnlocked());
    // Each round meets a different challenge, before Win ends the run. Round 0 gives one star for
    // the mission and one for "neat", so 2. Round 1 adds "quick" and must still have the star of
    // "neat" from before the restart, so 3.
    for (int won : {0, 1}) {
        Run();
        Park(*Get().Challenges()[won]->objectivesComponent);
        Win();
        EXPECT_EQ(Get().GetData().starCount, 2 + won);
        StartAnew();
    }
    Run();
    Get().Fail();
    EXPECT_EQ(Get().GetData().starCount, 3);
    // The two counters differ on purpose: m1 was finished twice, which makes 2 finished runs but 1
    // completed mission. The failed third run adds to neither.
    EXPECT_EQ(CustomMissionModule::CareerMissionsFinishedCount()->Value(), 2);
    EXPECT_EQ(LevelsConfigHelper::CountCompletedStandardMissions(), 1);
    EXPECT_TRUE(Get("m2").IsUnlocked());
}

TEST_F(MissionCatalogueTest, EachMedalsRowHasThePayOfThoseBelow) {
    Texts medals;
    // The medals pay 10, 20 and 30 by themselves. The rows must show running sums: 10, then 10 +
    // 20 = 30, then 30 + 30 = 60.
    for (int place : {1, 2, 3}) {
        std::string pay =
            New("Nembrio.Missions.Presets.CurrencyReward",
                Format("'rewardedCurrencyId': 'Gold', 'rewardedCurrencyAmount': {0}", 10 * place));
        medals.push_back(
            New("Nembrio.Missions.BasicChallenge",
                Format("'identifier': 'medal{0}', 'objectivesComponent': {1}, 'rewardsComponent': {2}", place,
                       parking, Pay({pay}))));
    }
    Begin({AMission("m1",
                    {parking, New("Nembrio.Missions.ChallengesComponent", ListOf("challenges", medals))})});
    auto panel = FromText(R"(<template><object name="Panel">
        <UIGeneratedMissionRewardsPanel bronzeRewardPanel="Bronze" silverRewardPanel="Silver" goldRewardPanel="Gold"/>
        <use template="Missions/Screens/Pay" name="Bronze"/><use template="Missions/Screens/Pay" name="Silver"/>
        <use template="Missions/Screens/Pay" name="Gold"/></object></template>)");
    panel->Get<UIRewardsPanel>()->SetRewards(Get());
    std::string shown;
    // The rows are read in the order in which the template lists them, bronze first, so a swapped
    // row would change the joined text.
    for (const auto& row : panel->GetAllBelow<UIRewardPanel>())
        shown += row->cashPanel->currencyCount->Text() + " ";
    EXPECT_EQ(shown, "10 30 60 ");
}

TEST_F(MissionCatalogueTest, AKillNeitherBlocksAMissionNorPaysItTwice) {
    Begin({AMission("m1",
                    {parking, Pay({New("Nembrio.Missions.Presets.CurrencyReward",
                                       "'rewardedCurrencyId': 'Gold', 'rewardedCurrencyAmount': 70")})})});
    // Taken after the start, so the check at the end does not depend on what the player is given
    // to begin with.
    std::int64_t gold = Core::Store()->GetCurrencyCount("Gold");
    Run();
    // Puts the state of a mission that is still running on the disk, so the next start finds it
    // half done. That must count neither as a failure nor as a best time, and must not stop a new
    // start.
    Core::Data()->SaveAllImmediately();
    KillAndStartAnew();
    EXPECT_TRUE(Get().CanBeStarted());
    EXPECT_EQ(Get().GetData().failsCount, 0);
    EXPECT_EQ(Get().GetData().TimeBest(), 0);

    // This time nothing is saved by hand: completion and pay must reach the preferences through
    // winning alone. The total must then be exactly 70 higher, so the next start may neither lose
    // the reward nor give it again.
    Run();
    Win();
    KillAndStartAnew();
    EXPECT_TRUE(Get().IsCompleted());
    EXPECT_EQ(Core::Store()->GetCurrencyCount("Gold"), gold + 70);
}

TEST_F(MissionCatalogueTest, AttemptsRunOutAndReturnOnTheNextDay) {
    SetDay("12/31/2030");
    Begin({AMission("m1", {parking, Needs({New("Lotmark.AttemptsRequirement", "'maxAttempts': 3")})})});
    auto attempts = As<AttemptsRequirement>(Get().Requirements()[0]);
    int ends = 0;
    Subscription counting = LotmarkMission::MissionFinished.Add([&](LotmarkMission&) { ++ends; });
    // Run takes the first of three attempts and the two restarts take the others without finishing
    // the mission. The third restart has none left: it returns false and raises MissionFinished
    // once.
    Run();
    EXPECT_TRUE(Get().Restart() && Get().Restart());
    EXPECT_EQ(ends, 0);
    EXPECT_FALSE(Get().Restart());
    EXPECT_EQ(ends, 1);

    SetDay("12/31/2029"); // a clock that was ahead and is put right costs him nothing
    EXPECT_EQ(attempts->AttemptsLeft(), 3);
    // No attempt was spent since the clock was put back, so moving on over the new year must leave
    // all 3.
    SetDay("01/01/2031");
    EXPECT_EQ(attempts->AttemptsLeft(), 3);
    Run();
    // Run has just spent an attempt. A stored date that cannot be read must bring back the full 3
    // and not lock the player out.
    attempts->GetData().lastUpdateDate = "x";
    EXPECT_EQ(attempts->AttemptsLeft(), 3);
}

TEST_F(MissionCatalogueTest, DatesCompareTheirGivenPartsOnly) {
    SetDay("06/15/2030");
    struct Case {
        Date date;
        bool isAfter;
    };
    // A part of -1 is not given and is left out of the comparison. 15 June is not after 1 July of
    // no given year, but day 15 is after day 3 of no given month. In a full date the year decides
    // first, so 2029-12-31 has passed despite its later month and day. The date itself does not
    // count as after.
    for (auto [date, isAfter] : {Case{{2030, 6, 15}, false},
                                 {{2030, 6, 14}, true},
                                 {{2029, 12, 31}, true},
                                 {{-1, 7, 1}, false},
                                 {{-1, -1, 3}, true}}) {
        DataRequirement requirement;
        requirement.missionEnabled = EnableType::After;
        requirement.date = date;
        EXPECT_EQ(requirement.IsMet(), isAfter) << date.ToString();
    }
}

TEST_F(MissionCatalogueTest, TimesOfDayCompareTheirGivenPartsOnly) {
    SetDay("06/15/2030"); // at noon
    // Noon is not after 12:00:00, but it is after 11:59:59. Seconds of -1 are not given, and a
    // time with nothing filled in must not count as passed.
    for (auto [time, isAfter] : {std::pair{TimeOfDay{12, 0, 0}, false},
                                 {TimeOfDay{11, 59, 59}, true},
                                 {TimeOfDay{18, 30, -1}, false},
                                 {TimeOfDay{}, false}}) {
        DataTimeRequirement requirement;
        requirement.missionEnabled = EnableType::After;
        requirement.date = time;
        EXPECT_EQ(requirement.IsMet(), isAfter) << requirement.ProgressText();
    }
}

TEST_F(MissionCatalogueTest, AMissionTakesATicketWantsAGarageAndPaysWithACar) {
    // The store item has to be changed before Begin, since the core takes its store from this
    // configuration when it starts. The parts serve as tickets here and must stay in the inventory
    // to be counted.
    auto store = Nembrio::Config::ConfigTools::LoadConfig()->GetPropertyTree("storeConfig/storeItems");
    for (auto& [place, item] : store->PropertyTrees()) {
        if (item->GetProperty("itemID")->Value() == "Common_Engine")
            item->GetProperty("autoconsumeOnPurchase")->SetValue("false");
    }
    Begin({AMission(
        "m1", {parking,
               Needs({New("Lotmark.ItemRequirement", "'requiredItemId': 'Common_Engine', "
                                                     "'requiredItemAmount': 2, 'consume': true"),
                      New("Lotmark.VehicleGarageRequirement",
                          "'allowedGarages': ['Nowhere', 'PassengerTransportGarage'], 'presentation': " +
                              New("Nembrio.Missions.Presets.DescriptivePresentation",
                                  "'localizedTitle': {'localizedEntry': {'isValueLocalizedStringKey': true, "
                                  "'localizedStringKey': 'car.bus'}}"))}),
               Pay({New("Nembrio.Missions.Presets.ItemReward", "'rewardedItemId': 'saloon'")})})});
    auto tickets = [] { return Core::Store()->GetItemCount("Common_Engine"); };
    // One of the two tickets gives a progress of 0.5 and keeps the mission shut, although the bus
    // already suits the second of the allowed garages.
    Core::Store()->AddConsumableItems("Common_Engine", 1);
    Core::Store()->UnlockStoreItem("bus");
    EXPECT_FALSE(Get().CanBeStarted());
    EXPECT_FLOAT_EQ(Get().Requirements()[0]->Progress(), 0.5f);
    EXPECT_EQ(Get().Requirements()[1]->GetPresentation<Presets::DescriptivePresentation>()->TranslatedTitle(),
              "Bus");
    // Now there are 1 + 2 = 3 tickets. Starting takes 2 and leaves 1, while the car is paid only
    // after the win.
    Core::Store()->AddConsumableItems("Common_Engine", 2);
    Run();
    EXPECT_EQ(tickets(), 1);
    EXPECT_FALSE(Core::Store()->IsItemPurchased("saloon"));
    Win();
    EXPECT_TRUE(Core::Store()->IsItemPurchased("saloon"));
}

TEST_F(MissionCatalogueTest, AMissionWaitsForItsCarAndAFullShelfOnlyKeepsANamedCrateWaiting) {
    Begin({AMission(
        "m1", {parking,
               Needs({New("Lotmark.VehicleRequirement", "'allowedCars': [{'id': 'van'}, {'id': 'taxi'}]")}),
               Pay({New("Nembrio.Missions.RandomLootCrateReward"),
                    New("Nembrio.Missions.LootCrateReward",
                        "'rewardedCrateId': 'GoldenCargoCrate', 'acquiresPermanently': true")})})});
    EXPECT_FALSE(Get().CanBeStarted());
    // One of the allowed cars is enough; the taxi is never bought.
    Core::Store()->UnlockStoreItem("van");
    // Three crates fill every slot, so the win below finds no room for either reward.
    for (int i = 0; i < 3; ++i) LootHandler::GiveCrateLocked("BigCargoCrate");
    Run();
    Win();
    EXPECT_TRUE(As<RandomLootCrateReward>(Get().Rewards()[0])->hasNoSlotsAvailable);
    EXPECT_FALSE(LootHandler::FirstCargoReceived()); // the order has not moved on

    // Goes by index while removing, so an emptied slot must stay in place and not move the others
    // up.
    for (int i = 0; i < 3; ++i) LootHandler::RemoveCargoCrateLocked(LootHandler::CargoCratesLocked()[i]);
    // After the first win slot 1 holds the named crate and slot 2 is still empty. The second win
    // fills slot 2, so the random reward again finds room, and the named crate stays where it was.
    for (int wins = 1; wins <= 2; ++wins) {
        Run();
        Win();
        EXPECT_TRUE(As<RandomLootCrateReward>(Get().Rewards()[0])->wasAquired);
        EXPECT_EQ(LootHandler::CargoCratesLocked()[1]->crateID, "GoldenCargoCrate");
        EXPECT_EQ(bool(LootHandler::CargoCratesLocked()[2]), wins == 2);
    }
}

TEST_F(MissionCatalogueTest, TheTargetOfOneContestHuntsInTheNext) {
    auto contest = [](const std::string& name, const std::string& slot) {
        return AMission(
            name,
            {Goals({New("Lotmark.Missions.Police.MultiplayerHitObjective",
                        "'missionID': '" + name + "', 'numberOfHits': 2, 'timeLimit': 60, 'targetSlots': ['" +
                            slot + "']")})});
    };
    Begin({contest("m1", "first"), contest("m2", "second")});
    auto guest = Make<RoomGuest>(OrderedMap<std::string, RoomGuest::Value>());
    // The guest stands in the first place and nobody in the second, so m1 has a target to hunt and
    // m2 has none.
    MultiplayerMissionManager::Starters() = {guest, nullptr};
    Run();
    // The car is added only after the mission has started, so it cannot be marked as a target at
    // the start. Its ownerID ties it to the guest, and the change of ElapsedTime makes the running
    // mission look at the cars again.
    Handle<SceneObject> car = scenes.Active()->Create("Late car");
    Multiplayer::RoomCars::Cars().push_back(car->Add<Multiplayer::MultiplayerCarController>());
    Multiplayer::RoomCars::Cars().back()->ownerID = guest->actorID();
    SharedProperties::ElapsedTime()->SetValue(1);
    EXPECT_TRUE(car->Get<MultiplayerHitHandler>()->isTarget);
    EXPECT_EQ(Get().Status(), MissionStatus::Completed) << "the robber is in no room";
    // The mark from m1 must not carry over: the guest is not in the place that m2 aims at.
    Run("m2");
    EXPECT_FALSE(car->Get<MultiplayerHitHandler>()->isTarget);
}

} // namespace
} // namespace Lotmark::Written
