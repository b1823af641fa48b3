/*
 * Runs a joint mission in two games, breaks the connection in a different way in each test, and
 * checks that both come out with an honest result and meet again in town. RaceTogether brings both
 * to a running race, then the test stops the server, the line or the other game. Errors that the
 * break causes are announced with Expect. BothContinue and ExpectBothTogether are the usual way
 * out. Each test runs once for each mission of the suite.
 */
#include "game/common/GameplayEvents.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "tests/app/joint/JointTest.h"
#include "tests/app/session/SecondPlayer.h"

#include <csignal>
#include <thread>

// Two whole games lose each other in the middle of a joint mission.
namespace Lotmark::Joint {
namespace {

using namespace engine;
using namespace std::chrono_literals;

// The result names the reason, and its one button leads back to the town and into the room.
void ReadWhyAndContinue(Player& who) {
    who.WaitUntil(
        "the result",
        [&] { return Core::UI()->GetWindow("UIEndgameScreen")->IsVisible() && who.Sees("room.lostText"); },
        40);
    EXPECT_TRUE(who.Sees("room.lost"));
    who.Wait(1);
    who.Picture("parted/result");
    // A lost connection must not be told as a lost race.
    for (const char* lie : {"missions.lost", "missions.noRank", "UIFailScreenMultiplayerHitObjective"})
        EXPECT_FALSE(who.Sees(lie)) << lie;
    BackToTown(who);
}

// Both counts include ourselves. The cars are counted too, since a player can be listed before his
// car is there.
bool HasFriend() {
    return !Moment::PlaysOffline() && Net::players().size() == 2 && Multiplayer::RoomCars::Cars().size() == 2;
}

class LongWaitParted : public RoomTest, public testing::WithParamInterface<std::string> {
protected:
    // The second game goes first, while the server and his line still stand. Left to the members'
    // own order, the line would be destroyed before him.
    void TearDown() override {
        other.reset();
        RoomTest::TearDown();
    }

    // Each has a line of his own.
    void RaceTogether() {
        JoinAndDriveOff();
        // Only he connects through this relay, so cutting it hits him and leaves us online. It
        // must exist before he does, because he is given its address.
        hisLine.emplace(server->Address(), online::LineFaults{.delay = std::chrono::milliseconds(10)});
        other.emplace(player, hisLine->Address());
        other->DriveOff();
        SetOffTogether();
        player.Wait(3);
    }
    void SetOffTogether() {
        Join(player, GetParam());
        // His lambdas capture nothing; what they need is handed over and arrives as he.text.
        other->Do([](Guest& he) { Join(he.player, he.text); }, GetParam());
        if (GetParam() == chase) {
            other->Do([](Guest& he) { he.player.Press("Slot1"); });
        }
        player.Wait(1);
        // Begin lets him wait while we go on, and Finish collects the outcome. With Do we would
        // wait for his green light before the start is pressed.
        other->Begin([](Guest& he) { he.player.WaitUntil("green", IsUnderWay); });
        player.Press("StartTogether");
        player.WaitUntil("green", IsUnderWay);
        other->Finish();
    }
    void BothContinue() {
        other->Begin([](Guest& he) { ReadWhyAndContinue(he.player); });
        ReadWhyAndContinue(player);
        other->Finish();
    }
    void ExpectBothTogether() {
        player.WaitUntil("his friend", HasFriend, 25);
        EXPECT_TRUE(other->Do([](Guest& he) {
            he.player.WaitUntil("his friend", HasFriend, 25);
            return HasFriend();
        }));
    }
    // Now he takes longer to load than we do.
    void ExpectNextRace() {
        other->Do([](Guest&) {
            // Static, so that the delay outlives this call and holds for his later loads.
            static Subscription loading =
                GameplayEvents::LevelWillUnload.Add([] { std::this_thread::sleep_for(3s); });
        });
        SetOffTogether();
    }
    void ExpectLossOfBoth(const char* cause) {
        Expect(cause);
        other->Do([](Guest& he) { he.Expect(he.text); }, cause);
    }

    std::optional<SecondPlayer> other;
    std::optional<online::UdpRelay> hisLine;
};
// Test names may not contain a hyphen, so "joint-sprint" becomes "sprint".
INSTANTIATE_TEST_SUITE_P(, LongWaitParted, testing::Values(sprint, parking, chase),
                         [](const auto& info) { return info.param.substr(info.param.find('-') + 1); });

TEST_P(LongWaitParted, ByAServerThatHangs) {
    RaceTogether();
    ExpectLossOfBoth("DisconnectByClientTimeout");
    // A stopped process keeps its sockets but answers nothing, so the games can notice only by
    // their timeout. The 12 seconds must outlast it.
    kill(server->Id(), SIGSTOP);
    player.Wait(12);
    kill(server->Id(), SIGCONT);
    BothContinue();
    ExpectBothTogether();
}

TEST_P(LongWaitParted, ByAServerThatDiesAndComesBackLate) {
    RaceTogether();
    ExpectLossOfBoth("DisconnectByClientTimeout");
    server->End(SIGKILL);
    // With no server left, attempts to connect again fail too, until StartServer below.
    Expect("ExceptionOnConnect");
    other->Do([](Guest& he) { he.Expect("ExceptionOnConnect"); });
    BothContinue();
    player.WaitUntil(
        "how to connect", [&] { return player.Sees("room.unreachable"); }, 15);
    player.Picture("parted/alone");
    StartServer();
    ExpectBothTogether();
}

TEST_P(LongWaitParted, ByAServerThatRestarts) {
    RaceTogether();
    ExpectLossOfBoth("DisconnectByServerLogic");
    // Unlike SIGKILL, this lets the server say goodbye, hence the other reason above. It is back
    // at once, so both can be in the room while the result still shows.
    server->End(SIGTERM);
    StartServer();
    player.WaitUntil(
        "the room behind the result", [] { return !Played().IsStarted() && HasFriend(); }, 25);
    EXPECT_TRUE(Multiplayer::ViewGroups::IsInTown(Net::myPlayer())) << "he stands in the next race";
    BothContinue();
    ExpectBothTogether();
    ExpectNextRace();
}

TEST_P(LongWaitParted, ByALineThatIsLostFor20Seconds) {
    RaceTogether();
    hisLine->isCut = true;
    other->Begin([](Guest& he) {
        he.Expect("DisconnectByClientTimeout");
        he.player.WaitUntil(
            "the loss", [] { return Moment::PlaysOffline(); }, 60);
    });
    player.Wait(20);
    // The line is mended only after he has noticed the loss, even if that takes longer than the 20
    // seconds.
    other->Finish();
    hisLine->isCut = false;
    other->Begin([](Guest& he) { ReadWhyAndContinue(he.player); });
    player.Picture("parted/who-stays-" + GetParam());
    // The mission of the one who stays may be over already. If not, giving it up brings the end
    // screen that BackToTown waits for.
    if (!Moment::isOpenWorld && Played().IsStarted()) GameplayCommands::AbandonMission();
    BackToTown(player);
    other->Finish();
    ExpectBothTogether();
}

TEST_P(LongWaitParted, ByOneWhoQuits) {
    RaceTogether();
    other->Restart();
    // In a chase his leaving completes the mission for us. In a race we are only told that we are
    // the last, and must give up to get a result.
    const bool isChase = GetParam() == chase;
    player.WaitUntil("what it means",
                     [&] { return isChase ? Played().IsCompleted() : player.Sees("joint.lastRacer"); });
    player.Picture("parted/one-quits-" + GetParam());
    if (!isChase) GameplayCommands::AbandonMission();
    other->DriveOff();
    BackToTown(player);
    ExpectBothTogether();
}

} // namespace
} // namespace Lotmark::Joint
