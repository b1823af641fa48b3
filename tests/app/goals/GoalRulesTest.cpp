/*
 * Checks the rules behind daily missions, daily rewards and the milestone chain: what is drawn,
 * what counts, what is paid, and that nothing is paid twice. The tests work on the game's own
 * modules and windows, and set up saved state through the callback of StartWithoutTown. Many of
 * them stop or kill the core and start it again, so that what they check has to come from the
 * save. Balances are therefore read before a step and compared after the restart.
 */
#include "framework/core/services/IDataService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/properties/PropertyManager.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/customizing/CustomizePartInfo.h"
#include "game/player/offers/IdleBonusTimer.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/drops/DropCrate.h"
#include "game/progression/crates/drops/DropLootCratesButton.h"
#include "game/progression/daily/DailyRewardsWindow.h"
#include "game/progression/milestones/MilestonesWindow.h"
#include "game/spare/MilestoneMessage.h"
#include "game/ui/labels/AnimatedLabel.h"
#include "tests/app/goals/GoalsTest.h"

#include <set>

namespace Lotmark {
namespace {

using namespace engine;
using DailyMissions::DailyMissionsConfig;
using Garage::CarStateManager;

// The helpers here read and trigger; the start, stop and day functions that the tests call are
// inherited from GoalsTest.
class GoalRulesTest : public GoalsTest {
protected:
    // Puts the whole set into one string, with progress and pay, so that a single comparison
    // notices a mission that was swapped, reset or priced anew.
    static std::string Today() {
        std::string all;
        for (const auto& mission : Daily::GetActiveMissions())
            all += Format("{0} {1}/{2} for {3} {4}; ", mission->Name(), mission->ObjectiveDone(),
                          mission->ObjectiveAmount(), mission->RewardAmount(), mission->RewardCurrency());
        return all;
    }
    static void Finish(std::string_view id, Nembrio::Missions::MissionStatus status) {
        // The status is written before the event is raised, because the listeners are handed the
        // mission and read the status from it.
        Mission(id).GetData().status = status;
        LotmarkMission::MissionFinished.Raise(Mission(id));
    }
    // Reads the number on display, which can lag behind Gold() while it counts up.
    static int ShownGold() {
        Handle<SceneObject> counter =
            Core::UI()->GetWindow<DailyRewards::DailyRewardsWindow>()->Object().FindBelow("GoldCounter");
        return counter->GetBelow<AnimatedLabel>(true)->Count();
    }
    void ClaimMilestone() {
        // The bar has to fill before Claim takes the press.
        player.Wait(0.7);
        player.Press("Claim");
    }
};

TEST_F(GoalRulesTest, TheSetLastsForItsDayAndEveryRowComesUpAndPays) {
    StartWithoutTown();
    ASSERT_EQ(Daily::GetActiveMissions().size(), 4u);
    // Half a step on one mission makes the set differ from a fresh one, so a restart that lost the
    // progress would show up in the string.
    Daily::GetActiveMissions().back()->IncreaseObjectiveDone(0.5f);
    const std::string today = Today();
    for (int i = 0; i < 5; ++i) {
        // A set drawn anew might match by luck once, but hardly five times in a row.
        StopCore();
        StartWithoutTown();
        EXPECT_EQ(Today(), today);
    }
    Open(missionsWindow);
    EXPECT_TRUE(player.Sees("0/3"));
    const TimeSpan left = Misc::AppTime::TimeToDayEnd();
    // The seconds are left out, since they may move on between the two readings.
    EXPECT_TRUE(player.Sees(Format("{0:00}:{1:00}:", left.Hours(), left.Minutes())));

    std::set<std::string> seen;
    // With four missions a day, 200 draws leave practically no chance that one of the 11 kinds
    // never comes up.
    for (int day = 0; day < 200; ++day) {
        Daily::StartRandomMissions();
        EXPECT_EQ(Daily::GetActiveMissions().size(), 4u);
        for (const auto& mission : Daily::GetActiveMissions()) {
            seen.insert(mission->Name());
            EXPECT_GT(mission->RewardAmount(), 0) << mission->Name();
            EXPECT_GE(Balance(mission->RewardCurrency()), 0) << mission->Name();
        }
    }
    EXPECT_EQ(seen.size(), 11u);
}

TEST_F(GoalRulesTest, AMissionKeepsItsTitleWhenAPatchTakesItsKindOut) {
    StartWithoutTown();
    // The mission is already running when the patch takes its group away, so its title can no
    // longer depend on that group.
    SetMissions({{"DriveDistance", 4}});
    Nembrio::Config::ConfigTools::ApplyPatch(
        R"({"DailyMissionsConfigKey":{"dailyMissionsGroups":{"0":null}}})", true);
    // The first pass looks in the running game and the second after a restart, so the title must
    // also survive being loaded again.
    for (int start = 0; start < 2; ++start) {
        Open(missionsWindow);
        EXPECT_TRUE(player.Sees("Drive 4 km"));
        StopCore();
        StartWithoutTown();
    }
}

TEST_F(GoalRulesTest, ThePayGrowsWithTheQuantityAndAStepNeverReachesTheTop) {
    DailyMissions::DailyMissionSetting setting;
    setting.objectiveQuantityMin = 2, setting.objectiveQuantityMax = 6;
    setting.rewardQuantityMin = 100, setting.rewardQuantityMax = 300;
    // The pay runs in a straight line between the two ends: from 2 to 6 it rises by 200, which is
    // 50 a step, so 3 gives 100 + 50 = 150 and 5 gives 250.
    for (auto [quantity, pay] : {std::pair(2, 100), {3, 150}, {5, 250}, {6, 300}})
        EXPECT_EQ(setting.GetRewardAmount(quantity), pay);

    // With steps of 10 from 10, the draw yields 10, 20, 30 and 40; the maximum of 50 is left out.
    // After 200 draws, a value that can come up will have done so.
    setting.objectiveQuantityMin = setting.roundNumberToNearest = 10, setting.objectiveQuantityMax = 50;
    std::set<int> drawn;
    for (int i = 0; i < 200; ++i) drawn.insert(setting.DrawQuantity());
    EXPECT_EQ(drawn, (std::set{10, 20, 30, 40}));
}

TEST_F(GoalRulesTest, EachKindCountsItsOwnEventOnce) {
    using enum Nembrio::Missions::MissionStatus;
    // Pairs a daily kind and a milestone kind with one happening that must add exactly one to
    // each. The parameter goes to the milestone only, for kinds that count one particular car,
    // mission or currency.
    struct Row {
        std::string daily, milestone; // either may be empty
        std::function<void()> happens;
        std::string parameter = {};
    };
    // Where a row raises more than one event, only one may count. For PlayMissions a failed
    // mission counts and one that never started does not; for CompleteMissions only the completed
    // one does; for WinMultiplayerMissions only one of the two completed missions does.
    const Row rows[] = {
        {"CollectIdleIncomes", "CollectIdleIncomes", [] { IdleBonusTimer::IdleBonusCollected.Raise(); }},
        {"GrabCrates", "GrabCrates", [] { DropCrate::OnCrateClaimed.Raise(); }},
        {"OpenCrates", "OpenCrates", [] { LootHandler::CrateOpened.Raise(); }},
        {"OpenFreeCrates", "OpenFreeCrates", [] { LootHandler::FreeCrateOpened.Raise(); }},
        {"OpenCargoCrates", "OpenCargoCrates", [] { LootHandler::CargoCrateOpened.Raise(); }},
        {"OpenSocialCrates", "OpenSocialCrates", [] { LootHandler::SocialCrateOpened.Raise(); }},
        {"PlayMissions", "PlayMissions", [] { Finish("cones", Failed), Finish("cones", NotStarted); }},
        {"CompleteMissions", "WinSingleplayerStandardMission",
         [] { Finish("cones", Failed), Finish("cones", Completed); }, "cones"},
        {"UpgradeCar", "UpgradeCars", [] { CarStateManager::VehicleUpgraded.Raise(); }},
        {"PlayForMinutes", "", [] { Misc::AppTime::OnGameplayMinutePassed.Raise(); }},
        {"FinishAllDailyMissions", "CompleteDailyMissions", [] { Daily::DailyMissionCompleted.Raise(); }},
        {"", "SpawnCrates", [] { DropLootCratesButton::OnCratesSpawned.Raise(); }},
        {"", "UpgradeCarsToMax", [] { CarStateManager::VehicleMaxUpgraded.Raise(); }},
        {"", "UpgradeSpecificCarToMax",
         [] {
             CarStateManager::VehicleMaxUpgraded.Raise(); // of another car
             // The event names no car, so the milestone has to look at the van's saved stars. The
             // first event finds too few and the second finds enough, which makes one.
             PropertyManager::Save("van_Stars", 99);
             CarStateManager::VehicleMaxUpgraded.Raise();
         },
         "van"},
        {"", "WinMultiplayerMissions",
         [] { Finish("cones", Completed), Finish("joint-parking", Completed); }},
        {"", "CraftCustomizations", [] { CarStateManager::CustomizationCrafted.Raise({}); }},
        {"", "GainCurrency", [] { Core::Store()->SetCurrencyCount("SocialPoints", 1); }, "SocialPoints"},
        {"", "BuySpecificCar", [] { CarStateManager::CraftVehicleDebug("van"); }, "van"},
        {"", "DaysInGame", [] { EndDay(); }}};
    StartWithoutTown([&] {
        // A daily kind needs a setting to start from. These two get a copy of the first one under
        // their own key, added before the missions are read.
        auto& settings = DailyMissionsConfig::Read()->dailyMissionsGroups[0].dailyMissions;
        for (std::string name : {"OpenCargoCrates", "OpenSocialCrates"})
            settings.emplace_back(settings[0]).key = "DailyMissions.Daily" + name;
    });
    // Ids from 101 up keep these milestones apart from each other and from the chain, which ends
    // at 30.
    int id = 100;
    for (const Row& row : rows) {
        SCOPED_TRACE(row.daily + " " + row.milestone);
        // Clears the missions of the row before, so that its count cannot carry over when a kind
        // comes up again.
        SetMissions({});
        // This kind is about the other missions of the day, so it gets two beside it. At five
        // each, neither is finished here.
        if (row.daily == "FinishAllDailyMissions") SetMissions({{"DriveDistance", 5}, {"PlayMissions", 5}});
        if (!row.daily.empty()) Kind(row.daily).StartMission(5);
        Ref<Milestones::BaseMilestone> milestone;
        if (!row.milestone.empty()) {
            // The milestone is created from its registered name: "GrabCrates" becomes
            // "Milestones.MilestoneGrabCrates".
            milestone = As<Milestones::BaseMilestone>(
                Registry::Find("Milestones.Milestone" + row.milestone)->Create());
            // A goal of 1000 is out of reach, so the milestone is still open when it is checked.
            // Amount and parameter are in place before Init and before it becomes active.
            milestone->objectiveAmount = 1000;
            milestone->objectiveParameter = row.parameter;
            milestone->Init(++id);
            milestone->SetActive(true);
            // Activating it again must not subscribe it again, or one event would count as two.
            milestone->SetActive(true);
        }
        row.happens();
        // An empty name passes its half of the check, since there is nothing to count.
        EXPECT_TRUE(row.daily.empty() || Kind(row.daily).ObjectiveDone() == 1);
        EXPECT_TRUE(!milestone || milestone->ObjectiveDone() == 1);
    }
}

TEST_F(GoalRulesTest, WhatWasNotClaimedIsPaidOnceAfterDaysAway) {
    StartWithoutTown();
    SetMissions({{"DriveDistance", 3}, {"OpenCrates", 2}, {"CompleteMissions", 4}});
    const std::string part = Kind("CompleteMissions").RewardCurrency();
    const auto gold = Gold(), diamonds = Balance("Diamonds"), parts = Balance(part);
    // OpenCrates is finished twice here, which must not make it pay twice.
    for (auto name : {"CompleteMissions", "DriveDistance", "OpenCrates", "OpenCrates"})
        Kind(name).ForceFinish();
    Open(missionsWindow);
    // Only this mission is claimed by hand, for four parts. The gold and the diamonds are left for
    // the next start to pay.
    player.Press("Mission1/State/Claim");
    EXPECT_EQ(Balance(part), parts + 4);
    KillCore();

    int draws = 0;
    // Subscribed before the restarts, so that it counts every new draw in both passes of the loop.
    subscriptions.push_back(Daily::DailyMissionsReset.Add([&] { ++draws; }));
    SetDay(4);
    // The first start finds a new day, pays what was left and draws a new set. The second is on
    // the same day and must do neither: the balances stay as they are and draws stays at 1.
    for (int start = 0; start < 2; ++start) {
        StartWithoutTown();
        EXPECT_EQ(std::tuple(Gold(), Balance("Diamonds"), Balance(part)),
                  std::tuple(gold + 300, diamonds + 3, parts + 4));
        EXPECT_TRUE(draws == 1 && Daily::RewardsToClaim().empty());
        // The second pass leaves the core running, because the rest of the test needs it.
        if (start == 0) KillCore();
    }

    Daily::GetActiveMissions().back()->ForceFinish();
    Open(missionsWindow);
    EXPECT_TRUE(player.Sees("Claim"));
    // One group fewer means one mission fewer in the new set. The window is open while the day
    // ends, so it has to drop the finished row and its Claim by itself.
    DailyMissionsConfig::Read()->dailyMissionsGroups.pop_back();
    EndDay();
    player.Step(2);
    EXPECT_FALSE(player.Sees("Claim") || player.Sees("Bonus"));
}

TEST_F(GoalRulesTest, WhoHasNeverClaimedIsPaidButNotTwiceForTheMissionThatComesAgain) {
    // Set before the start, so that the player still has the claiming lesson ahead.
    hasLessons = true;
    StartWithoutTown();
    ASSERT_TRUE(Daily::TutorialExpected());
    SetMissions({{"DriveDistance", 3}, {"OpenCrates", 1}});
    const auto gold = Gold(), diamonds = Balance("Diamonds");
    for (auto name : {"DriveDistance", "OpenCrates"}) Kind(name).ForceFinish();
    EndDay();
    // Only the gold arrives. OpenCrates comes up again for the lesson, so paying its diamonds now
    // would reward it twice.
    EXPECT_EQ(std::pair(Gold(), Balance("Diamonds")), std::pair(gold + 300, diamonds));
    // A second day's end must not pay the same gold again.
    EndDay();
    EXPECT_EQ(Gold(), gold + 300);
}

TEST_F(GoalRulesTest, TheRewardsGoRoundAndARandomPartIsPaidOnce) {
    StartWithoutTown();
    // The round has seven days, so the eighth shows that it begins again.
    for (int day = 1; day <= 8; ++day) {
        const auto gold = Gold();
        Rewards::DebugPromptDailyRewards();
        player.WaitFor(rewardsWindow);
        // The game ends between the prompt and the claim. The reward must still be on offer after
        // the restart, and the check at the end of the loop allows for one payment only.
        if (day == 1) {
            KillCore();
            StartWithoutTown();
            Open(rewardsWindow);
        }
        if (day == 2) {
            // The part was drawn when the reward came up. After the restart it must be the same
            // part with the same balance: neither drawn again nor paid again.
            const std::string part = Rewards::CreditToday()->currency;
            const auto parts = Balance(part);
            player.Back(); // it is still turning over
            EXPECT_EQ(Rewards::Today()->dayCounter, 1);
            KillCore();
            StartWithoutTown();
            Open(rewardsWindow);
            EXPECT_EQ(std::pair(Rewards::CreditToday()->currency, Balance(part)), std::pair(part, parts));
        }
        // Gives the day's card time to finish turning over.
        player.Wait(2);
        EXPECT_TRUE(player.Sees("Day " + std::to_string(day)));
        if (day == 3) {
            // Day 7 lies outside the view until the list is moved, and focusing on the current day
            // brings the beginning back.
            EXPECT_FALSE(player.Sees("Day 7"));
            player.Hold("MoveRight", 1);
            EXPECT_TRUE(player.Sees("Day 7"));
            Core::UI()->GetWindow<DailyRewards::DailyRewardsWindow>()->FocusOnCurrentDay();
            EXPECT_TRUE(player.Sees("Day 1"));
        }
        EXPECT_EQ(ShownGold(), gold); // it counts up with the claim
        // Two presses get through the claim and out of the window.
        player.Back();
        player.Back();
        WaitUntilClosed(rewardsWindow);
        EXPECT_EQ(ShownGold(), Gold());
        // Days 1 and 8 leave 1 when divided by 7 and pay 500 gold, day 4 pays 1500, and the other
        // days pay no gold.
        EXPECT_EQ(Gold() - gold, day % 7 == 1 ? 500 : day == 4 ? 1500 : 0) << day;
    }
}

TEST_F(GoalRulesTest, HistoryCountsOnceAndTheChainRunsToItsEnd) {
    // The van and the distance are saved before the milestones start, so they can only be counted
    // from history.
    StartWithoutTown([] {
        CarStateManager::CraftVehicleDebug("van");
        ExperienceModule::SaveDistance(4000);
    });
    const auto cars = float(CarStateManager::CraftedCarsTotalCount());
    for (int i = 0; i < 5; ++i) StopCore(), StartWithoutTown();
    // History must be taken over once, however often the game starts: one car stays 1 after five
    // restarts, and a distance of 4000 counts as 4.
    EXPECT_EQ(std::pair(Chain::All()[2]->ObjectiveDone(), Chain::All()[4]->ObjectiveDone()),
              std::pair(cars, 4.f));
    EXPECT_EQ(cars, 1);

    Chain::CurrentMilestone()->ForceFinishMission();
    ClaimMilestone();
    // Reads the saved draw afresh on each call, since the core is replaced between the two uses.
    auto drawn = [] { return Core::Data()->GetProperty<std::string>("MilestoneGen2")->Value(); };
    const std::string part = drawn();
    const auto gold = Gold(), parts = Balance(part);
    KillCore();
    StartWithoutTown();
    Open(milestonesWindow);
    player.Wait(1);
    EXPECT_FALSE(player.Sees("Claim"));
    // After the restart the first milestone stays claimed, nothing more is paid, and the part
    // drawn for a later one is unchanged.
    EXPECT_EQ(std::tuple(drawn(), Gold(), Chain::CurrentMilestoneID()), std::tuple(part, gold, 1));
    Close(milestonesWindow);

    // Every milestone gets enough progress to be finished, so from here the chain only waits for
    // claims.
    for (const auto& milestone : Chain::All()) milestone->SetObjectiveDone(1000);
    Open(milestonesWindow);
    ClaimMilestone();
    Core::UI()->GetWindow<Milestones::MilestonesWindow>()->CompleteMilestone(); // before the next bar is full
    // The extra call came too early and must pay nothing, so the balances show a single claim: 200
    // gold and two parts.
    EXPECT_EQ(std::pair(Gold(), Balance(part)), std::pair(gold + 200, parts + 2));
    // Two milestones are already claimed, and these 28 bring the chain to its 30.
    for (int i = 2; i < 30; ++i) ClaimMilestone();
    EXPECT_TRUE(player.Sees("ALL MILESTONES COMPLETED"));
    EXPECT_EQ(PlayerProfileManager::GetPlayerMilestoneLevel(), 30);
    EXPECT_EQ(PlayerProfileManager::GetMedalProperty("MilestoneMedalReward")->Amount(), 30);
}

TEST_F(GoalRulesTest, CarsThatWereFullyUpgradedBeforeCountForTheLastMilestone) {
    StartWithoutTown([] {
        for (std::string car : {"van", "hatch"}) {
            CarStateManager::CraftVehicleDebug(car);
            // The stars are saved without raising an upgrade event, and before the start, so the
            // milestone has to find both cars by looking.
            PropertyManager::Save(car + CarStateManager::starsPrefix, 99);
        }
    });
    EXPECT_EQ(Chain::All().back()->ObjectiveDone(), 2);
}

TEST_F(GoalRulesTest, AnOpenMilestonePaysWhatAPatchHasLeftOfIt) {
    StartWithoutTown();
    const std::int64_t gold = Balance("Gold"), diamonds = Balance("Diamonds");
    // The milestone is finished and on display before the patch arrives, so the claim has to
    // follow the changed rewards and not those the window opened with.
    Chain::CurrentMilestone()->SetObjectiveDone(1);
    Open(milestonesWindow);
    // The message is announced before the patch that causes it.
    Expect("Entry 0 of \"rewards\" is empty");
    Nembrio::Config::ConfigTools::ApplyPatch(
        R"({"MilestonesDataConfigKey":{"Milestones":{"0":{"rewards":{"0":null}}}}})", true);
    player.Wait(2);
    player.Press("Claim");
    EXPECT_EQ(Balance("Gold"), gold);
    // With entry 0 gone, the gold is not paid, but the reward after it still is.
    EXPECT_EQ(Balance("Diamonds"), diamonds + 5);
}

TEST_F(GoalRulesTest, AllWindowsOpenOnAWrongSaveOrSetting) {
    // The saved level is brought into the range of the chain when it is read: -1 becomes 0 and 99
    // becomes 30.
    for (auto [saved, read] : {std::pair(-1, 0), {99, 30}}) {
        StartWithoutTown([saved] {
            PlayerProfileManager::SetPlayerMilestoneLevel(saved);
            Rewards::Today()->configDayID = 50;
        });
        // The fourth group now offers a kind that does not exist. Each wrong name must lead to a
        // message and no mission, which leaves three of the usual four.
        DailyMissionsConfig::Read()->dailyMissionsGroups[3].dailyMissions[0].key = "Nonsense";
        Expect("Nonsense");
        Daily::StartRandomMissions();
        Expect("has no setting");
        Kind("GreetAllFriends").StartMission();
        EXPECT_EQ(Daily::GetActiveMissions().size(), 3u);
        EXPECT_EQ(Chain::CurrentMilestoneID(), read);
        if (Rewards::Today()->historyAmount > 0) Expect("no item record"); // of the day before the 50th
        for (auto window : {missionsWindow, milestonesWindow, rewardsWindow}) {
            Open(window);
            player.Wait(1.5);
            player.Back();
            WaitUntilClosed(window);
        }
        // The day that was out of range has been replaced by one that exists.
        EXPECT_EQ(Rewards::Today()->configDayID, 2);
        StopCore();
    }
}

TEST_F(GoalRulesTest, AMilestoneMessageBringsItsOwnWords) {
    StartCore();
    // The button attribute refers to an object by name, so the second text is called Answer.
    auto view = FromText(R"(<template><use template="UI/Parts/Row">
        <Effect container="Effects/Bump"/>
        <MilestoneMessage button="Answer" messageText="milestones.title" buttonText="goals.claim"/>
        <use template="UI/Texts/Number"/><use template="UI/Texts/Number" name="Answer"/>
        </use></template>)")
                    ->Get<Milestones::MilestoneMessage>();
    view->ShowMessage(Make<Milestones::MilestoneMessageBase>());
    // Compares the keys and not the translated words, so the result does not depend on the
    // language.
    EXPECT_EQ(view->Text().LocalizedStringKey() + " " + view->button->LocalizedStringKey(),
              "milestones.title goals.claim");
}

} // namespace
} // namespace Lotmark
