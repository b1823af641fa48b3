/*
 * Brings two games and up to four further members of one room together and checks at which table
 * the two end up. Meet has to run first: it joins, starts the second game and waits until both
 * marks stand in both. Then each game takes a place, shows the flag and reads its own seat, and
 * the two answers are compared. The race that was found stays in `table`, from which the later
 * steps of a test work out the other one.
 */
#include "game/multiplayer/cars/RoomCars.h"
#include "tests/app/joint/JointTest.h"

// Two whole games in a room of five, where two races are on offer.
namespace Lotmark::Joint {
namespace {

using namespace engine;

class LongWaitGathering : public RoomTest {
protected:
    void TearDown() override {
        other.reset();
        extras.clear();
        RoomTest::TearDown();
    }

    void Meet() {
        JoinAndDriveOff();
        other.emplace(player, Address());
        other->DriveOff();
        while (extras.size() < 3) extras.emplace_back(player);
        player.WaitUntil("both races", [] { return Mark(sprint) && Mark(tour); });
        other->Do(
            [](Guest& he) { he.player.WaitUntil("both races", [] { return Mark(sprint) && Mark(tour); }); });
    }
    static void StandNear(const std::string& mark) { PutCarAt(Mark(mark)->Transform(), {0, 0, -14}); }
    // Where he finds himself then.
    static std::string ShowFlag(Player& who) {
        // The seat is read a second after it first appears, so a change of table within that
        // second still counts.
        who.Wait(1);
        who.Tap("Emoticon6");
        who.WaitFor("UIMissionPanel");
        who.WaitUntil("a seat", [] { return !Manager::MissionOf(Net::myPlayer()).empty(); });
        who.Wait(1);
        return Manager::MissionOf(Net::myPlayer());
    }
    // Begin lets his game act while ours does the same at the other mark, so neither has a
    // finished choice to follow.
    void ExpectOneTable() {
        StandNear(sprint);
        other->Begin([](Guest& he) {
            StandNear(tour);
            return ShowFlag(he.player);
        });
        const std::string ours = ShowFlag(player);
        EXPECT_EQ(ours, other->Finish());
        table = ours;
    }
    void BothGoBack() {
        player.Back();
        other->Do([](Guest& he) { he.player.Back(); });
        player.Wait(1);
    }

    std::optional<SecondPlayer> other;
    // A deque keeps references to its elements when one is added at the end, so `third` stays
    // valid after the later emplace_back.
    std::deque<Extra> extras;
    std::string table;
};

TEST_F(LongWaitGathering, AllWhoShowTheFlagFindOneRace) {
    Meet();
    ExpectOneTable();
    BothGoBack();

    // A third has shown it first, and waits at the race that they have not chosen.
    Extra& third = extras.front();
    const std::string wanted = table == sprint ? tour : sprint;
    // An extra has no car until its Instantiate call arrives, so the test waits for that car
    // before the extra shows the flag.
    const auto view = third.client.AddView(false);
    third.client.Call(online::Target::Others(), Net::VeltranCore::CallNames::Instantiate,
                      {Multiplayer::RoomCars::GetLocalCar()->view->TemplatePath(),
                       PlayersCar::Vehicle()->Transform().Position(), Quaternion(), view});
    player.WaitUntil("his car", [&] { return bool(Multiplayer::RoomCars::GetCarByOwner(third.id)); });
    third.Say(Message::EmoticonMessage, third.id, "race");
    third.AskFor(wanted);
    player.Wait(1);
    ExpectOneTable();
    EXPECT_EQ(table, wanted);
    BothGoBack();

    extras.emplace_back(player);
    // Now four extras ask for the same race. With its 4 seats taken, the two must meet at the
    // other one, although the flag points to the full one.
    for (Extra& each : extras) each.AskFor(wanted);
    third.Say(Message::EmoticonMessage, third.id, "race");
    player.WaitUntil("a full table", [&] { return Manager::PlayersAssignedForMission(wanted) == 4; });
    ExpectOneTable();
    EXPECT_NE(table, wanted);
}

// Whoever closes it stands in the other's car, which comes and goes with the windows of its player.
TEST_F(LongWaitGathering, BothWhoStopInOneMarkCanCloseItsPanel) {
    Meet();
    auto stop = [](Player& who) {
        PutCarAt(Mark(sprint)->Transform());
        who.WaitFor("UIMissionPanel");
    };
    auto close = [](Player& who) {
        // The wait after Back leaves time for the panel to open again, which would make the answer
        // false.
        who.Wait(2);
        who.Back();
        who.Wait(2);
        return Panel().IsHidden();
    };
    other->Begin([stop](Guest& he) { stop(he.player); });
    stop(player);
    other->Finish();
    EXPECT_TRUE(close(player));
    EXPECT_TRUE(other->Do([close](Guest& he) { return close(he.player); }));
    for (bool opensMenu : {true, false})
        other->Do([opensMenu](Guest& he) {
            auto menu = Core::UI()->GetWindow("UIGameplayMenu");
            opensMenu ? menu->Show() : menu->Hide();
            he.player.Wait(3);
        });
    EXPECT_TRUE(Panel().IsHidden());
    EXPECT_TRUE(other->Do([](Guest&) { return Panel().IsHidden(); }));
}

} // namespace
} // namespace Lotmark::Joint
