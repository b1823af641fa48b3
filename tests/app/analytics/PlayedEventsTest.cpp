/*
 * Plays missions, pays tickets and buys crates through the game's own windows, then checks the
 * events written on the way. The fixture's reader moves forward through one growing file, so each
 * check sees only what came since the last. Where the same stretch is needed twice, a copy of the
 * reader or a fresh one goes over it again. One test withholds consent and shows that play and pay
 * don't depend on the file.
 */
#include "framework/core/services/IAdvertsService.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/objectives/IObjective.h"
#include "game/progression/crates/drops/DropLootCratesButton.h"
#include "game/screens/menus/UITicketWindow.h"
#include "game/services/analytics/GameReporter.h"
#include "tests/app/analytics/EventFile.h"
#include "tests/app/offer/OfferTest.h"

namespace Lotmark::Analytics {

using namespace engine;

namespace {

class PlayedEventsTest : public OfferTest {
protected:
    EventFile::Lines Levels() { return file.Take({"level_open", "level_close", "level_start", "level_end"}); }
    void Restart() {
        GameplayCommands::RestartMission();
        player.Step(5);
        WaitForGreen();
    }

    EventFile file;
};

} // namespace

TEST_F(PlayedEventsTest, AMissionIsToldFromItsPanelToItsPay) {
    GiveConsent();
    DriveOffAt("bakery-run");
    // The chained assignment gives the mission and the expectation the same text.
    const std::string target = Mission("bakery-run").missionTargetToDisplay = "mission.level09.target";
    OpenPanel("bakery-run");
    player.Wait(1); // it takes no press before
    player.Back();
    player.Wait(1);
    // The part that opening and closing the panel have in common; closing adds the time that
    // passed since opening.
    const std::string panel = " objective_type=" + target + " game_mode=singleplayer car_name=hatch" +
                              " mission_name=bakery-run level_number=1 enter_method=trigger";
    EXPECT_TRUE(Fit(Levels(), {"level_open" + panel, "level_close" + panel + " time_from_open=*"}));

    const std::int64_t before = Gold();
    StartMission("bakery-run");
    WinIn(10);
    // The copy remembers the place before the mission. Levels() below moves the original past the
    // rewards, and the copy can still read them.
    EventFile pay = file;
    EXPECT_TRUE(
        Fit(Levels(), {"level_open" + panel,
                       "level_start game_mode=singleplayer car_name=hatch mission_name=bakery-run "
                       "starting_position=-1 level_number=-1 time_before_start=*",
                       "*" + target + " result=win fail_cause=no_fail position=0 rewind_amount=0 *"}));
    // last holds the values of the latest event taken, which is the level_end matched above.
    EXPECT_EQ(file.last.Size(), 13u);
    EXPECT_EQ(file.last["car_name"].Text(), "hatch");
    EXPECT_FLOAT_EQ(float(file.last["level_duration"].Number()), Mission("bakery-run").GetData().TimeLast());
    // Other rewards may come in the same stretch, but exactly one must equal the gold that was
    // gained.
    EXPECT_EQ(std::ranges::count(pay.Take({"reward"}),
                                 "reward name=Gold source=mission type=currency rarity=no_rarity amount=" +
                                     std::to_string(Gold() - before)),
              1);

    Restart();
    WinIn(10);
    EXPECT_TRUE(Fit(pay.Take({"reward"}), {"reward name=Gold source=mission*"}))
        << "won again it pays a share";
    Continue();
    // A restart skips the panel, so no level_open may come with the second run.
    EXPECT_TRUE(Fit(Levels(), {"level_start*", "*result=win*"}));
}

TEST_F(PlayedEventsTest, EachRunEndsOnceAndInItsOwnWay) {
    GiveConsent();
    DriveOffAt("bakery-run"); // the services have been stopped and started before
    Core::Store()->SetCurrencyCount("Gold", 1000);
    StartMission("bakery-run");
    // Expected as 0 in the event all the same: the restart clears the hits before the run is
    // reported.
    Mission("bakery-run").pedestriansHit = 1;
    Restart();
    SetClock(1000);
    WaitForResult();
    // The run has already ended with its loss. Restarting from the result must not report it again
    // as a restart, or the list below would have one line too many.
    Restart();
    // Abandoning keeps the hits in the event, and the run after it must begin again at 0.
    Mission("bakery-run").pedestriansHit = 2;
    GameplayCommands::AbandonMission();
    WaitForResult();
    Restart();
    // Each rewind waits for its display to open and close again, so that the second is a separate
    // one and rewind_amount becomes 2.
    for (int i = 0; i < 2; ++i) {
        player.Wait(4);
        player.Tap("Rewind");
        player.WaitFor("UITimeRewindHud");
        player.Tap("Submit");
        player.WaitUntil("the rewind's end", [] { return !Shows("UITimeRewindHud"); });
    }
    WinIn(20);

    // One line for each of the four runs, in the order played. Position tells them apart too: 0
    // for a win, 1 for a loss or restart, -1 for quitting.
    EXPECT_TRUE(
        Fit(file.Take({"level_end"}), {"*result=restart fail_cause=restart position=1 rewind_amount=0 *hit=0",
                                       "*result=loss fail_cause=time_out position=1 rewind_amount=0 *hit=0",
                                       "*result=quit fail_cause=quit position=-1 rewind_amount=0 *hit=2",
                                       "*result=win fail_cause=no_fail position=0 rewind_amount=2 *hit=0"}));
}

TEST_F(PlayedEventsTest, WithoutConsentOrAFileMissionsStillPayAndCount) {
    DriveOffAt("bakery-run");
    const std::int64_t before = Gold();
    const int won = LevelsConfigHelper::CountCompletedSingleplayerConfigMissions();
    StartMission("bakery-run");
    WinIn(10);
    // Without consent not even an empty file may be made.
    EXPECT_FALSE(Exists(EventFile::Path()));
    EXPECT_GT(Gold(), before);
    EXPECT_EQ(PropertyManager::Load<int>("RateMePoints"), 2);
    EXPECT_EQ(PropertyManager::Load<int>(MiscConfigNode::SinglePlayerMissionsCompletedKey), won + 1);
    // The reporter's own list is filled regardless of consent; only the file stays away.
    EXPECT_EQ(ExponeaReporterModule::Current().lastEventsWithParameters.back().eventName, "level_end");

    auto answer = [&](const char* button) {
        GameplayCommands::ShowConsentManager();
        player.Wait(1);
        player.Press(button);
        player.Wait(1);
        GameReporter::JoinClosed(3);
        // level_end is asked for as well, to show that the mission played before consent isn't
        // written afterwards.
        return file.Take({"join_closed", "level_end"});
    };
    EXPECT_TRUE(Fit(answer("yes"), {"join_closed time_from_appearing=3 gps_set=True car_name=hatch"}));
    // Withdrawing consent must stop the writing at once, although the file exists by now.
    EXPECT_TRUE(Fit(answer("no"), {}));
}

TEST_F(PlayedEventsTest, TicketsCarsAndDroppedCrates) {
    GiveConsent();
    DriveOff();
    Core::Store()->SetCurrencyCount("Gold", 1000);
    // This has to cover the pass and then the crates for 75, so the pass may cost 25 at most.
    Core::Store()->SetCurrencyCount("Diamonds", 100);
    // A reader of its own that starts at the beginning of the file, so what the other one takes in
    // between isn't lost to it.
    EventFile cars;

    // True gives a ticket with the cause pedestrian, false one with the cause points.
    auto fine = [&](bool pedestrian) { Core::UI()->GetWindow<UITicketWindow>()->GetTicket(pedestrian); };
    auto choose = [&](const char* button) {
        player.WaitFor("UITicketWindow");
        player.Press(button);
        player.WaitUntil("the ticket to close", [] { return !Shows("UITicketWindow"); });
        return file.Take({"ticket_received", "ticket_paid", "ad"});
    };
    fine(true);
    EXPECT_TRUE(
        Fit(choose("Pay"),
            {"ticket_received cause=pedestrian vip_mode=inactive",
             "ticket_paid price=300 type=Gold vip_mode_bought=ignored cause=pedestrian vip_mode=inactive"}));
    fine(false);
    player.WaitFor("UITicketWindow");
    LayOverPlugins(R"({"ads": {"video": {"showVideoResult": "Cancel"}}})");
    player.Press("Video");
    // The cancelled result must have been reported before the plugins are switched to success, or
    // the first video could end as the second should.
    player.WaitUntil("the cancel", [] {
        return ExponeaReporterModule::Current().lastEventsWithParameters.back().eventName == "ad";
    });
    player.Wait(3);
    LayOverPlugins(R"({"ads": {"video": {"showVideoResult": "Success"}}})");
    // Nothing was taken after the cancel, so both videos are in this list. The ticket stays open
    // after the first and is paid by the second, just before its ad event.
    EXPECT_TRUE(Fit(choose("Video"), {"ticket_received cause=points vip_mode=inactive",
                                      "ad type=None provider=DefaultValue result=Cancel source=ticket",
                                      "ticket_paid price=0 type=videoAd vip_mode_bought=ignored*",
                                      "ad type=None provider=TestVideo result=End source=ticket"}));
    fine(false);
    // vip_mode tells the state at the time of the ticket, so it is still inactive in the event
    // that reports the pass as bought.
    EXPECT_TRUE(
        Fit(choose("Pass"), {"ticket_received*",
                             "*type=diamonds vip_mode_bought=activated cause=points vip_mode=inactive*"}));
    // The price is checked against the diamonds really spent, not against a fixed number.
    EXPECT_EQ(file.last["price"].Integer(), 100 - Core::Store()->GetCurrencyCount("Diamonds"));

    Core::UI()->ShowWindow("UISpawnCratesWindow");
    player.WaitFor("UISpawnCratesWindow");
    player.Press("ForDiamonds");
    EXPECT_TRUE(Fit(file.Take({"virtual_payment", "dropCrateSpawned"}),
                    {"*cause=crate location=store type=Diamonds price=75*",
                     "dropCrateSpawned cratesNumber=3 currency=Diamonds crate 0=Crates/*"}));
    // Five values are the number of crates, the currency and one entry for each crate, from 0 to
    // 2.
    EXPECT_TRUE(file.last.Size() == 5 && file.last.Has("crate 2"));
    player.Back();
    player.Wait(1);

    AddLevel("first", "Home.bay1");
    Play("first");
    Core::Store()->UnlockStoreItem("saloon");
    GameplayState::Instance()->SetMissionCarType("saloon");
    Play("first");
    EXPECT_EQ(cars.Take({"level_start"}).size(), 2u);
    // This level was given no target, and the event must then carry no value.
    EXPECT_TRUE(cars.last["objective_type"].IsNone());
    // A new reader goes through the whole file, so these are the only two changes of car in the
    // test. The first has no car before it and shows the default.
    EXPECT_TRUE(Fit(EventFile().Take({"change_car"}), {"*name=hatch previous_car=DefaultValue car_stars=0*",
                                                       "*name=saloon previous_car=hatch car_stars=0*"}));
}

} // namespace Lotmark::Analytics
