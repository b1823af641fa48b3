/*
 * Plays multiplayer rooms through to check who gets a slot, when a mission starts and ends, and
 * what the player sees meanwhile. Each test enters a room with JoinAndDriveOff, adds scripted
 * clients with FillRoomTo, lets them ask, speak or quit, and calls Settle before it looks at the
 * outcome. Settle matters because requests and answers travel through the server, so a check made
 * right after a request could still see the old state. The extras act only when a test tells them
 * to, which makes late, silent or vanished players easy to stage. Their order in the deque, and
 * the order in which they ask, decides who sits where.
 */
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "game/missions/ui/UIMultiVehicleCarPanel.h"
#include "game/screens/menus/UIEndgameScreen.h"
#include "tests/app/joint/JointTest.h"

#include <deque>

// Our game is the master of a room that extras fill.
namespace Lotmark::Joint {
namespace {

using namespace engine;

class CrowdTest : public RoomTest {
protected:
    // The extras are built on the player that the base class provides, so they have to go before
    // the base tears down.
    void TearDown() override {
        extras.clear();
        RoomTest::TearDown();
    }

    // We count as one player, so FillRoomTo(8) makes seven extras. It only ever adds: a smaller
    // number than before does nothing, and extras that have left still count until they are erased
    // from the deque.
    void FillRoomTo(std::size_t players) {
        while (extras.size() + 1 < players) extras.emplace_back(player);
    }
    // Until all that the extras have said has arrived, and our answers have been through the server.
    void Settle() {
        // Sends a marker property and waits until our side is told of it. What the same client
        // sent earlier has come in by then, because the marker was sent last.
        auto hearFrom = [&](online::RoomClient& client) {
            // Extras stay in the deque after they have left or been disconnected. Without a
            // current room no echo would come, and the wait would fail.
            if (!client.Current()) return;
            bool isHeard = false;
            Subscription hearing = Net::PlayerPropertyChangedEvent.Add(
                [&](const auto&, const std::string& key, const auto&) { isHeard |= key == "Echo"; });
            client.SetProperty(client.Me(), "Echo", true);
            player.WaitUntil("the echo", [&] { return isHeard; });
        };
        for (Extra& each : extras) hearFrom(each.client);
        // Our own client comes last: by now we have reacted to the extras, so our echo returns
        // behind the answers that we sent.
        hearFrom(*Net::Client());
        player.Wait(0.5);
    }
    // Each mark counts as 0 or 1, so the result runs from 0 to 2.
    static int CountRaces() { return bool(Mark(sprint)) + bool(Mark(tour)); }
    // The four actor IDs at the mission's table, by slot; -1 is an empty slot.
    static std::array<int, 4> Slots(const std::string& id) {
        return Manager::GetPlayerIdsForMission(id).actors;
    }

    // Takes one picture per language, the second being written from right to left on a wide, low
    // screen. A null window means a picture without inspection. Only the language is put back
    // afterwards; the resolution stays at 1260 by 540.
    void Look(const char* window, const std::string& name) {
        for (auto [language, width, height] : {std::tuple{"German", 1024, 768}, {"Arabic", 1260, 540}}) {
            Screen::SetResolution(width, height, false);
            Core::Localization()->SetActiveLanguage(language);
            player.Step(3);
            player.Picture("joint/" + name + "-" + language);
            if (window) player.Inspect(window);
        }
        Core::Localization()->SetActiveLanguage("English");
        player.Step(3); // what was mirrored goes back
    }

    // A deque keeps its elements in place when it grows at the end, so the references and pointers
    // to extras that the tests hold stay valid while others are added. Clearing it ends them.
    std::deque<Extra> extras;
};
using JointCrowdTest = OnEachLine<CrowdTest>;
using LongWaitJointCrowd = CrowdTest;
// Tests written with TEST_P run twice, once for each value of the parameter; those written with
// TEST_F on the plain fixture run once.
INSTANTIATE_TEST_SUITE_P(LongWait, JointCrowdTest, testing::Bool(), LineName);

TEST_F(LongWaitJointCrowd, TheRacesFollowTheRoomsSize) {
    JoinAndDriveOff();
    EXPECT_TRUE(Mark(parking) && Mark(chase));
    // The sizes must rise, since FillRoomTo can't shrink the room. Alone we get no race, from two
    // players one, and from five two.
    for (auto [players, races] : {std::pair{1, 0}, {2, 1}, {4, 1}, {5, 2}, {8, 2}}) {
        FillRoomTo(players);
        Settle();
        EXPECT_EQ(CountRaces(), races) << players << " players";
    }
    EXPECT_NE(Generator::SeedOf(sprint), Generator::SeedOf(tour));
    EXPECT_EQ(Generator::GeneratedMissionsDatas(), Generator::GeneratedMissionsDatas()) << "made anew";

    // Leaving empties the room but not the deque. With the seven old entries still in it,
    // FillRoomTo(2) further down would add nobody.
    for (Extra& each : extras) each.client.Leave(false);
    player.WaitUntil("no race", [] { return CountRaces() == 0; });
    extras.clear();

    // A prepared kind comes when it is due, and two messages ask for a look at the room.
    auto& config = Generator::Config();
    // The last kind moves from the random list to the prepared one. It has to be copied before
    // pop_back removes it.
    config.preparedMissionTypeDatas = {config.missionTypeDatas.back()};
    config.missionTypeDatas.pop_back();
    config.numberOfRandomMissionsBetweenPreparedOnes = 2;
    FillRoomTo(2);
    Settle();
    EXPECT_TRUE(Mark(tour) && !Mark(sprint));
    // Spoils the seed of the standing race, then raises both messages on our own event, without a
    // sender or content. The look at the room that follows must drop tour and set up sprint in its
    // place.
    Net::SetRoomProperty(std::string(Generator::seedKeyPrefix) + tour, "no seed");
    for (Message message : {Message::GeneratedMissionsPlayersUpdated, Message::GeneratedMissionsUpdated})
        Net::onMessageReceived.Raise(int(message), {}, {}, {});
    EXPECT_TRUE(Mark(sprint) && !Mark(tour));
}

// Five extras and we want the same race, which has four slots. Those left over then fill the
// second race while the first is still running.
TEST_P(JointCrowdTest, FourOfSixGetSlotsAndTwoRacesRunSideBySide) {
    JoinAndDriveOff();
    FillRoomTo(8);
    Net::SetRoomProperty("_mrp_" + sprint, Net::Value::Ints{1, 2}); // reads as none
    for (int i = 0; i < 5; ++i) extras[i].AskFor(sprint);
    Settle();
    // Five have asked and four are in, so no slot may still read -1.
    EXPECT_EQ(Manager::PlayersAssignedForMission(sprint), 4);
    EXPECT_EQ(std::ranges::count(Slots(sprint), -1), 0);

    Mark(sprint)->TriggerRemotely();
    player.WaitUntil("the refusal", [&] { return player.Sees("joint.full"); });
    player.WaitUntil("no panel", [] { return Panel().IsHidden(); });

    // The first race starts without the master, who meanwhile gathers the second.
    std::vector<Extra*> racing, others;
    // Four of the seven extras hold a slot. The other three are the one who was turned away and
    // the two who never asked.
    for (Extra& each : extras) (SlotTable{Slots(sprint)}.Holds(each.id) ? racing : others).push_back(&each);
    int startTimes = 0;
    // Counts the start times announced for either race, so the total expected is one after the
    // first race and two after the second.
    Subscription hearing = Net::onMessageReceived.Add([&](int id, const auto&, const auto&, const auto&) {
        startTimes += id == int(Message::MissionStartSetCounter);
    });
    for (Extra* each : racing) each->Say(Message::StartMissionMessage, sprint);
    // Three of the four report that they are ready. As long as the fourth is still loading, no
    // start time may be given out.
    for (int i = 0; i < 3; ++i) racing[i]->SetOff();
    Settle();
    EXPECT_TRUE(!Mark(sprint) && Generator::SeedOf(sprint) < 0) << "its kind is in use";
    EXPECT_EQ(startTimes, 0);
    // The missing racer drops out of the room, which must release the three who wait for him, and
    // with a single start time.
    racing[3]->client.Disconnect(); // while he loads
    player.WaitUntil("the start time", [&] { return startTimes > 0; });
    Settle();
    EXPECT_EQ(startTimes, 1);

    // Three extras and we make four, so the second table is full as well.
    for (Extra* each : others) each->AskFor(tour);
    Join(player, tour);
    Settle();
    player.Press("StartTogether");
    for (Extra* each : others) each->SetOff();
    player.WaitUntil("green", IsUnderWay);
    EXPECT_EQ(startTimes, 2);
    EXPECT_EQ(MissionLeaderboard::Contestants().size(), 4u);

    // The fourth racer is disconnected, so these three results finish the first race and its kind
    // can be used again.
    for (int i = 0; i < 3; ++i) racing[i]->End(sprint, true, 1.f);
    others[0]->End(tour, false);
    // A finish with a time of -5 must still rank first, but with a time above zero. The one who
    // gave up is the single contestant listed as disconnected, and the third extra is still
    // racing.
    others[1]->End(tour, true, -5.f);
    Settle();
    EXPECT_GE(Generator::SeedOf(sprint), 0) << "its kind is free again";
    const auto& order = MissionLeaderboard::Contestants();
    EXPECT_EQ(order[0]->player->actorID(), others[1]->id);
    EXPECT_GT(order[0]->timeOnLastPoint, 0);
    EXPECT_EQ(std::ranges::count(order, Contestant::State::DISCONNECTED, &Contestant::state), 1);
}

// We sit in slot 0 and the cop in slot 1, while the stranger has no seat. His messages about the
// mission must change nothing, before the start or after it.
TEST_F(LongWaitJointCrowd, AStrangerNeitherStartsNorEndsAMission) {
    JoinAndDriveOff();
    FillRoomTo(3);
    Extra &cop = extras[0], &stranger = extras[1];
    cop.Show("#MissionVehicle", "hatch");

    // Who leaves before the answer has come is not kept.
    cop.AskFor(chase);
    // There is no Settle between asking and ending, so the withdrawal is sent before the answer to
    // the request can have been awaited.
    cop.End(chase, false);
    Settle();
    EXPECT_TRUE(Manager::PlayersAssignedForMission(chase) == 0 && !SlotTable::Read(chase));

    Join(player, chase);
    cop.AskFor(chase);
    Settle();
    // Notes when the start is due before anybody interferes. The start is later compared with
    // this, to within a second.
    const double due = Net::timestamp() + Panel().TimeToStart();
    // The stranger tries to start the mission, to finish it, to take us off the table, to seat
    // himself in slot 2 and to move the start a year ahead.
    auto meddle = [&] {
        stranger.Say(Message::StartMissionMessage, chase);
        stranger.Say(Message::MultiHitMissionFinished, chase);
        stranger.Say(Message::UnregisterPlayerFromMission, Net::myID(), chase);
        stranger.Say(Message::ChangePlayerSlot, stranger.id, chase, 2);
        stranger.client.SetProperty(0, chase + "_StartTime", float(Net::timestamp() + 365 * 86400.));
        Settle();
    };
    meddle();
    // Slot 0 is ours, 4 lies one past the last slot and -1 below the first, so the cop has to stay
    // in slot 1.
    for (int slot : {0, 4, -1}) cop.Say(Message::ChangePlayerSlot, cop.id, chase, slot);
    Settle();
    EXPECT_EQ(Slots(chase), (std::array{Net::myID(), cop.id, -1, -1}));

    player.WaitUntil("the start", [] { return Manager::IsMissionStarted(chase); });
    EXPECT_NEAR(Net::timestamp(), due, 1);
    cop.SetOff();
    player.WaitUntil("green", IsUnderWay);
    // The same attempts again, now against a running mission.
    meddle();
    EXPECT_TRUE(Played().IsStarted() && Slots(chase)[0] == Net::myID());

    cop.End(chase, true);
    // This is the message that had no effect from the stranger. From a cop who takes part it ends
    // the chase, and we, as the robber, have failed.
    cop.Say(Message::MultiHitMissionFinished, chase);
    Settle();
    EXPECT_TRUE(Played().IsFailed());
}

// The robber and we wait. Around the moment of the start, on a bad line, a third comes, or the robber leaves
// or takes another seat.
TEST_F(LongWaitJointCrowd, WhoComesGoesOrMovesAtTheStartSplitsNobody) {
    enum Deed { Comes, Leaves, Moves };
    hasBadLine = true;
    JoinAndDriveOff();
    FillRoomTo(3);
    Extra &robber = extras[0], &third = extras[1];
    for (Extra* each : {&robber, &third}) each->Show("#MissionVehicle", "hatch");
    // Three deeds at 13 moments make 39 rounds. The step runs from -6 to 6, in units of 0.05
    // seconds around the click. Round 7, for example, gives deed 1 and step 2 - 6 = -4, so the
    // robber leaves 0.2 seconds before it.
    for (int round = 0; round < 39; ++round) {
        const Deed deed = Deed(round % 3);
        const int step = round / 3 - 6;
        SCOPED_TRACE(Format("deed {0} at {1}", int(deed), step * 0.05));
        robber.isHeld = third.isHeld = false;
        // The robber is settled before we join, so he has slot 0 and we have slot 1. That leaves
        // slot 2 free for his move.
        robber.AskFor(chase);
        Settle();
        Join(player, chase);
        Settle();
        auto act = [&] {
            if (deed == Comes) third.AskFor(chase);
            // Once he is held for the start he no longer walks out, so in late rounds this deed
            // may do nothing.
            if (deed == Leaves && !robber.isHeld) robber.End(chase, false);
            if (deed == Moves) robber.Say(Message::ChangePlayerSlot, robber.id, chase, 2);
        };
        // A negative step acts first and then waits for the click. Zero or more clicks first,
        // waits and then acts.
        if (step < 0) act();
        player.Wait(std::max(-step, 0) * 0.05);
        Panel().StartMissionButtonClick();
        player.Wait(std::max(step, 0) * 0.05);
        if (step >= 0) act();
        player.Wait(3);

        const bool hasBegun = Manager::IsMissionStarted(chase);
        // A newcomer must not prevent the start. If the robber leaves or moves, either outcome is
        // allowed, as long as both sides agree on it.
        EXPECT_TRUE(hasBegun || deed != Comes);
        if (hasBegun) {
            const auto& starters = Manager::Starters();
            EXPECT_TRUE(starters.at(0) && starters[0]->actorID() == robber.id) << "no robber";
            // The third is among the starters exactly if he was held for the start himself.
            // Anything else would leave him in a mission that the others play without him, or the
            // reverse.
            EXPECT_EQ(std::ranges::count(starters, Net::GetPlayer(third.id)) > 0, third.isHeld);
            GameplayCommands::LoadLevel0();
        } else {
            EXPECT_FALSE(Panel().IsHidden()) << "he waits on";
            player.Back();
        }
        // Both withdraw whatever has happened, so that the next round finds an empty table.
        for (Extra* each : {&robber, &third}) each->End(chase, false);
        player.WaitUntil("the town", [] { return bool(Mark(chase)); });
        Settle();
    }
}

TEST_F(LongWaitJointCrowd, AMasterWhoFallsSilentAtTheStartHoldsNobody) {
    JoinAndDriveOff();
    FillRoomTo(2);
    Extra& master = extras[0];
    Join(player, chase);
    Settle();
    Net::Client()->SetMaster(master.id);
    player.WaitUntil("his room", [] { return !Net::isMasterClient(); });
    // The new master closes the table with the present slots and then says nothing more, so the
    // start that we wait for never comes.
    master.Say(Message::MissionTableClosed, Manager::GetPlayerIdsForMission(chase).ToValue(), chase);
    Settle();
    player.Back();
    player.Wait(1);
    EXPECT_FALSE(Panel().IsHidden()) << "he can't leave just before the start";
    // The hold has to run out by itself: Back is ignored after one second, but works after about
    // six.
    player.Wait(5);
    player.Back();
    player.WaitUntil("no panel", [] { return Panel().IsHidden(); });
}

TEST_F(LongWaitJointCrowd, WhoComesToATableJustBeforeItsStartIsCalledOffGetsASeat) {
    JoinAndDriveOff();
    FillRoomTo(3);
    Extra &waits = extras[0], &leaves = extras[1];
    waits.AskFor(parking);
    leaves.Show(Manager::MissionIdProperty, parking); // and never says that he has heard of the start
    Settle();
    // The start is asked for while one of those at the table never confirms it. The table closes
    // for the one who waits, yet the mission can't begin.
    waits.Say(Message::StartMissionMessage, parking);
    player.WaitUntil("the closed table", [&] { return waits.isHeld; });
    Mark(parking)->TriggerRemotely();
    player.WaitFor("UIMissionPanel");
    // The panel opens although the table is closed, but we have no seat yet.
    EXPECT_TRUE(Manager::MissionOf(Net::myPlayer()).empty());
    // When the silent one is gone the start is called off, and we must get a slot without asking
    // again.
    leaves.Show(Manager::MissionIdProperty, "");
    player.WaitUntil("a seat", [] { return Manager::SlotOf(Net::myPlayer(), parking) >= 0; });
}

TEST_F(LongWaitJointCrowd, ARobberWhoGivesUpOrLeavesTheRoomIsCaught) {
    JoinAndDriveOff();
    FillRoomTo(2);
    Extra& robber = extras[0];
    robber.Show("#MissionVehicle", "hatch");
    auto gold = [] { return Core::Store()->GetCurrencyCount("Gold"); };
    const auto before = gold();
    // Leaving the room comes second, because a disconnected robber could not play another round.
    for (bool leavesRoom : {false, true}) {
        robber.AskFor(chase);
        Settle();
        Join(player, chase);
        player.Press("StartTogether");
        robber.SetOff();
        player.WaitUntil("green", IsUnderWay);
        player.Wait(1);
        EXPECT_TRUE(Played().IsStarted());
        leavesRoom ? robber.client.Disconnect() : robber.End(chase, false);
        player.WaitUntil("the end", [] { return Played().IsCompleted(); });
        BackToTown(player);
    }
    // The limits cover both rounds together: we must earn something, but less than 200.
    EXPECT_TRUE(gold() > before && gold() < before + 200) << "two short rounds have paid " << gold() - before;
}

// The first loads until we wait for him, and the second gives up before that.
TEST_F(LongWaitJointCrowd, WhoWaitsAtTheStartReadsWhyAndWhoIsLeftAloneReadsThatToo) {
    JoinAndDriveOff();
    FillRoomTo(3);
    Extra &slow = extras[0], &quitter = extras[1];
    for (Extra* each : {&slow, &quitter}) each->Show("#MissionVehicle", "hatch");
    // Who sits down first is the robber, so whether the extras ask before or after us decides our
    // part.
    enum Ours { Robber, Cop };
    const std::string race;
    for (auto [kind, ours, staysSlow] : {std::tuple{race, Cop, false},
                                         {race, Cop, true},
                                         {parking, Cop, false},
                                         {chase, Cop, false},
                                         {chase, Cop, true},
                                         {chase, Robber, false},
                                         {chase, Robber, true}}) {
        // A race takes whichever of the two kinds has a seed just now, since one that is in use
        // has a negative seed.
        const std::string id = kind != race ? kind : Generator::SeedOf(sprint) >= 0 ? sprint : tour;
        SCOPED_TRACE(Format("{0}, ours {1}, stays {2}", id, int(ours), staysSlow));
        auto othersSit = [&] {
            // The quitter always sits before the slow one. If we are a cop, the quitter is
            // therefore the robber; if we are the robber, both are cops.
            for (Extra* each : {&quitter, &slow}) {
                each->AskFor(id);
                Settle();
            }
        };
        if (ours == Cop) othersSit();
        Join(player, id);
        if (ours == Robber) othersSit();
        player.Press("StartTogether");
        // Both claim to have started, but the slow one has not loaded, so we have to wait for him
        // once our own level is there.
        slow.Show(Manager::MissionLoadedProperty, false);
        for (Extra* each : {&slow, &quitter}) each->Show(Manager::MissionStartedProperty, true);
        player.WaitUntil("the load", [] { return Loader().IsLoading(); });
        quitter.End(id, false);
        WaitForLevel();
        player.WaitUntil(
            "what he waits for", [&] { return player.Sees("slot.waiting"); }, 4);
        // The second look shows that the message stays for as long as we wait, and does not just
        // flash up.
        player.Wait(4);
        EXPECT_TRUE(player.Sees("slot.waiting"));
        player.Picture(Format("joint/waits-{0}", id));
        staysSlow ? slow.SetOff() : slow.End(id, false);
        player.WaitUntil("green", [] { return bool(Moment::hasGameStarted); });
        EXPECT_FALSE(player.Sees("slot.waiting"));
        player.Wait(2);
        // If we are a cop, the robber has quit and the chase is over in any case. If we are the
        // robber, it goes on as long as the slow cop stays. A race or a parking mission goes on
        // even for one player alone.
        const bool isChase = id == chase, isOver = isChase && (!staysSlow || ours == Cop);
        EXPECT_EQ(Played().IsCompleted(), isOver);
        EXPECT_EQ(Played().IsStarted(), !isOver);
        // Only where both others have gone and the mission still runs are we told that we are the
        // last.
        EXPECT_EQ(player.Sees("joint.lastRacer"), !isChase && !staysSlow);
        if (!isOver) GameplayCommands::AbandonMission();
        slow.End(id, false);
        BackToTown(player);
        Settle();
    }
}

TEST_F(LongWaitJointCrowd, ACopWhoGivesUpReadsWhoHasWonOnceSomebodyHas) {
    JoinAndDriveOff();
    FillRoomTo(3);
    Extra &robber = extras[0], &cop = extras[1];
    for (Extra* each : {&robber, &cop}) each->Show("#MissionVehicle", "hatch");
    for (bool isCaught : {true, false}) {
        // Settling after each request gives the robber slot 0, the cop slot 1 and us slot 2.
        robber.AskFor(chase);
        Settle();
        cop.AskFor(chase);
        Settle();
        Join(player, chase);
        player.Press("StartTogether");
        for (Extra* each : {&robber, &cop}) each->SetOff();
        player.WaitUntil("green", IsUnderWay);
        GameplayCommands::AbandonMission();
        player.WaitFor("UIEndgameScreen");
        player.Wait(1);
        // One character per slot, with '+' where the winner's background is lit. "-+--" means that
        // the cop in slot 1 has won.
        auto winners = [] {
            std::string slots;
            const auto& panels = Core::UI()->GetWindow<UIEndgameScreen>()->multiVehiclesPanels->carsPanels;
            for (const auto& panel : panels) slots += panel->winnerBackground->IsActive() ? '+' : '-';
            return slots;
        };
        EXPECT_EQ(winners(), "----");
        player.Picture(Format("joint/cop-gave-up-{0}", isCaught));
        (isCaught ? robber : cop).End(chase, false);
        (isCaught ? cop : robber).End(chase, true);
        Settle();
        // We gave up, so our slot 2 stays unmarked even when the cops win.
        EXPECT_EQ(winners(), isCaught ? "-+--" : "+---");
        player.Picture(Format("joint/cop-gave-up-and-one-won-{0}", isCaught));
        BackToTown(player);
    }
}

TEST_F(LongWaitJointCrowd, ARaceIsSeenToBeginWhateverLiesOverItsPanelAndNoWindowStopsIt) {
    JoinAndDriveOff();
    FillRoomTo(2);
    Extra& rival = extras[0];
    rival.AskFor(parking);
    Settle();
    Join(player, parking);
    // Piles windows onto the mission panel. None of them, shown or still queued, may hold up the
    // start or take the wheel from the player.
    for (const char* key : {"UICarChangeWindow", "UIPlayerProfileWindow", "UINameGeneratorWindow",
                            "UIStoreWindow", "UIPopupWindow", "UIStorePurchasePopup"})
        Core::UI()->GetWindow(key)->Show();
    player.Wait(1); // the last of them still wait their turn
    rival.Say(Message::StartMissionMessage, parking);
    player.WaitUntil("the load", [] { return Loader().IsLoading(); });
    rival.SetOff();
    player.WaitUntil("green", IsUnderWay);
    EXPECT_TRUE(Moment::IsAtWheel());

    // He has paid at the table.
    Core::Store()->ItemPurchaseSuccess.Raise("Diamonds100");
    player.Wait(2);
    EXPECT_TRUE(Moment::IsAtWheel());
    GameplayCommands::AbandonMission();
    BackToTown(player);
    player.WaitFor("UIStorePurchasePopup");
}

TEST_F(LongWaitJointCrowd, AnInvitationWaitsBehindTheMapForAsLongAsSomebodyDoes) {
    JoinAndDriveOff();
    ShowInvitationsFor(10);
    FillRoomTo(2);
    Extra& inviter = extras[0];
    // In the first round the inviter is still seated when the map closes, so the invitation
    // appears then and runs its time. In the second he has gone, and it must not appear at all.
    for (bool staysInPanel : {true, false}) {
        player.Tap("Map");
        player.Wait(1);
        inviter.Say(Message::RegisterMissionMessage, inviter.id, sprint);
        inviter.AskFor(sprint);
        player.Wait(12); // longer than an invitation is shown
        EXPECT_FALSE(player.Sees("MissionStartedBy"));
        if (!staysInPanel) {
            inviter.Show(Manager::MissionIdProperty, "");
            inviter.Say(Message::UnregisterPlayerFromMission, inviter.id, sprint);
            Settle();
        }
        player.Tap("Map");
        player.Wait(2);
        EXPECT_EQ(player.Sees("MissionStartedBy"), staysInPanel);
        if (staysInPanel)
            player.WaitUntil(
                "its end", [&] { return !player.Sees("MissionStartedBy"); }, 15);
    }
}

TEST_F(LongWaitJointCrowd, AnInvitationIsAcceptedOnlyInViewAndRefusedOnce) {
    JoinAndDriveOff();
    ShowInvitationsFor(10);
    FillRoomTo(2);
    Extra& inviter = extras[0];
    auto sitDown = [&] {
        inviter.Say(Message::RegisterMissionMessage, inviter.id, sprint);
        inviter.AskFor(sprint);
    };
    auto isInvited = [&] { return player.Sees("MissionStartedBy"); };
    player.Use(InputDevice::Keyboard);
    player.Hold("Throttle", 3);

    GameplayCommands::StartTimeRewind();
    player.WaitFor("UITimeRewindHud");
    sitDown();
    player.Wait(2);
    EXPECT_FALSE(isInvited());
    // The one key press must serve the rewind only. That the panel is still hidden afterwards
    // shows that the invitation was not accepted with it.
    player.Tap("Submit"); // ends the rewind, and would also accept
    player.WaitUntil("the invitation", isInvited);
    player.Wait(1);
    EXPECT_TRUE(Panel().IsHidden());

    player.Use(InputDevice::Mouse);
    player.Press("Decline");
    // The refusal has to outlast a reload of the vehicle, while the inviter is still sitting at
    // the table.
    Loader().ReloadVehicle();
    WaitForLevel();
    player.Wait(3);
    EXPECT_FALSE(isInvited()) << "he has refused";

    // The inviter gets up, which ends the matter that we refused. When he sits down again it
    // counts as a new invitation.
    inviter.Show(Manager::MissionIdProperty, "");
    inviter.Say(Message::UnregisterPlayerFromMission, inviter.id, sprint);
    inviter.client.SetProperty(0, sprint + "_StartTime", float(Net::timestamp() + 4)); // is broken off
    Settle();
    sitDown();
    player.WaitUntil("the new invitation", isInvited);
    // Seven seconds go past the start time set four seconds ahead, but stay within the ten for
    // which an invitation is shown. The abandoned start must not take it away.
    player.Wait(7);
    EXPECT_TRUE(isInvited());
}

TEST_F(LongWaitJointCrowd, WhoStillWaitsInvitesHimOnceTheOneWhomHeHasRefusedIsGone) {
    JoinAndDriveOff();
    FillRoomTo(4);
    auto isInvited = [&] { return player.Sees("MissionStartedBy"); };
    player.Use(InputDevice::Mouse);
    for (bool leavesRoom : {false, true}) {
        SCOPED_TRACE(leavesRoom);
        // Each round has a new player to refuse, because the second one leaves the room for good.
        // The one who waits is the same in both.
        Extra &refused = extras[leavesRoom ? 1 : 0], &waits = extras[2];
        for (Extra* each : {&refused, &waits}) {
            each->Say(Message::RegisterMissionMessage, each->id, parking);
            each->AskFor(parking);
            // No invitation is awaited for the second player: he sits at the table that we have
            // just refused.
            if (each == &waits) break;
            player.WaitUntil("the invitation", isInvited);
            player.Wait(1);
            player.Press("Decline");
            player.Wait(1);
        }
        player.Wait(3);
        EXPECT_FALSE(isInvited()) << "he has refused";
        leavesRoom ? refused.client.Leave(false) : refused.End(parking, false);
        // With the refused player gone, the one still waiting must invite us by himself, without
        // sending anything new.
        player.WaitUntil("the new invitation", isInvited, 5);
        player.Press("Decline");
        waits.End(parking, false);
        player.Wait(3);
        EXPECT_FALSE(isInvited()) << "nobody waits any more";
    }
}

TEST_F(LongWaitJointCrowd, NewsSayWhereAFriendIsAndGreetNobodyWhoHasGone) {
    JoinAndDriveOff();
    // The returned reference stays valid when the next friend is added, since the deque grows only
    // at its end.
    auto comes = [&](int group) -> Extra& {
        Extra& friendly = extras.emplace_back(player);
        friendly.Show("Name", "Anna");
        friendly.Show("#ViewGroup", group);
        return friendly;
    };
    constexpr int garage = -1, town = 0;
    Extra& first = comes(garage);
    player.Wait(5);
    EXPECT_FALSE(player.Sees("room.came"));
    // The greeting is held back while the friend is in the garage and comes when he moves to town.
    first.Show("#ViewGroup", town);
    player.WaitUntil(
        "the greeting", [&] { return player.Sees("room.came"); }, 3);

    // The open map delays the greeting, and the friend leaves before it closes. A greeting still
    // waiting by then must be dropped.
    player.Tap("Map");
    Extra& second = comes(town);
    player.Wait(5);
    second.client.Leave(false);
    player.Wait(1);
    player.Tap("Map");
    // Looks every half second for four seconds, as a single look could miss a short message.
    for (int i = 0; i < 8; ++i, player.Wait(0.5)) EXPECT_FALSE(player.Sees("room.came"));
}

TEST_F(LongWaitJointCrowd, Pictures) {
    JoinAndDriveOff();
    player.Picture("joint/town"); // the first one takes long
    FillRoomTo(4);
    // Extremes for the layout: a name of 22 + 178 = 200 characters, a very short one, and one with
    // an unclosed markup tag.
    const std::array<std::string, 3> names = {"Maximilian Feuerstein " + std::string(178, 'x'), "Mira",
                                              "<b>Jo"};
    for (int i = 0; i < 3; ++i) {
        extras[i].Show("Name", names[i]);
        extras[i].Show("#MissionVehicle", std::array{"police", "van", "coupe"}[i]);
    }
    // The longer wait keeps the tables from starting while the pictures are taken in both
    // languages.
    Panel().baseTimeToStart = 120;
    ShowInvitationsFor(60);
    extras[0].AskFor(sprint);
    Settle();
    PutCarAt(Mark(sprint)->Transform(), {0, 0, -16});
    // Two extras announce the same mission, and declining once must do for both.
    for (int i : {0, 1}) extras[i].Say(Message::RegisterMissionMessage, extras[i].id, sprint);
    player.Wait(6);
    Look(nullptr, "invitation");
    player.Use(InputDevice::Mouse);
    player.Press("Decline");
    Settle();
    EXPECT_FALSE(player.Sees("MissionStartedBy")) << "one mission has one invitation";

    for (const std::string& id : {chase, sprint}) {
        extras[0].AskFor(id);
        Settle();
        Join(player, id);
        extras[1].AskFor(id);
        if (id == sprint) extras[2].AskFor(id);
        Settle();
        Look("UIMissionPanel", id);
        // We leave the chase once it is pictured, but stay at the race's table, which is the one
        // started below.
        if (id == chase) player.Back();
        Settle();
    }
    player.Press("StartTogether");
    for (Extra& each : extras) each.SetOff();
    player.WaitUntil("green", IsUnderWay);
    // One rival finishes early and one drops out, so that the leaderboard shows different states
    // at once.
    extras[1].End(sprint, true, 0.5f);
    extras[2].client.Disconnect();
    player.Wait(1.5);
    Look(nullptr, "leaderboard");
    // We pass every gate ourselves before the last rival reports his finish, which completes the
    // standings.
    PassGates(player, 0, CountGates());
    extras[0].End(sprint, true, 75.f);
    player.WaitFor("UIEndgameScreen");
    player.Wait(6);
    Look("UIEndgameScreen", "standings");
}

} // namespace
} // namespace Lotmark::Joint
