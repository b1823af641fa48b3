/*
 * Plays two games, and in one test three, against each other through one server and compares what
 * they report. Ours is `player`; `other` runs the lambdas handed to it, where Do waits for the
 * answer while Begin and Finish let both games act at once. Helpers such as Leader or Played
 * answer for the game in which they are called, which is why the same expression is often
 * evaluated on both sides. A usual round is Meet, Gather, SetOff, the gates, a finish and
 * BothBackToTown, and the next round needs both back in the town. Several tests cut a line or end
 * the server in between.
 */
#include "engine/input/DeviceEvents.h"
#include "framework/core/config/ConfigTools.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/properties/SharedProperties.h"
#include "game/garage/customizing/CarCustomizationModule.h"
#include "game/garage/customizing/CarSettings.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/missions/finish/PrecisionParkingElement.h"
#include "game/missions/finish/VehicleVisualPlacement.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/MultiplayerHitHandler.h"
#include "game/multiplayer/emoticons/EmoticonService.h"
#include "game/multiplayer/missions/UIMissionLeaderboard.h"
#include "game/progression/crates/LootHandler.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/rewind/ui/PedestrianRewindOnHit.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/screens/menus/UIEndgameScreen.h"
#include "game/world/pedestrians/LocalNavMeshManager.h"
#include "game/world/pedestrians/NavMeshPointsContainer.h"
#include "tests/app/joint/JointTest.h"
#include "tests/app/session/SecondPlayer.h"

#include <csignal>
#include <thread>

// Two whole games play together.
namespace Lotmark::Joint {
namespace {

using namespace engine;

// Gives the first car in the room that isn't ours. It throws when there is none, so callers need
// the other player's car to have appeared. With a third player it wouldn't say whose car it is.
Multiplayer::MultiplayerCarController& RivalsCar() {
    for (const auto& car : Multiplayer::RoomCars::Cars()) {
        if (!car->IsMine()) return *car;
    }
    throw std::logic_error("no other car");
}

// The answer is on the room's clock, so the values from two games can be subtracted from each
// other.
double WaitForGreenLight(Player& who) {
    who.WaitUntil("green", IsUnderWay);
    return Net::timestamp();
}

// The hash is taken over the raw bytes of the positions and rotations for 200 seeds. A difference
// in the last bit of one float is therefore enough to tell two games apart, which a comparison
// with a tolerance would hide.
std::size_t HashOfRoutes() {
    std::string bytes;
    for (int seed = 0; seed < 200; ++seed) {
        for (const WaypointData& point :
             Generator::GenerateMissionData(seed, *Generator::FindType(tour))->waypoints) {
            for (const Vector3* part : {&point.position, &point.rotation})
                bytes.append(reinterpret_cast<const char*>(part), sizeof *part);
        }
    }
    return std::hash<std::string>()(bytes);
}

// Needs a running mission with contestants, because front() of an empty list is undefined.
int Leader() {
    return MissionLeaderboard::Contestants().front()->player->actorID();
}

// The car is placed on the outline instead of being driven there. The gates before the bay have to
// be passed first, as the callers do.
void ParkInTheBay(Player& who) {
    PutCarAt(
        scenes.Find<PrecisionParkingElement>()->Get<VehicleVisualPlacement>()->CabOutline()->Transform());
    who.WaitUntil(
        "the end", [] { return Played().IsCompleted(); }, 10);
}

void ChoosePaint(int color) {
    Customization::CarSettings look;
    look.Init("hatch");
    look.SetBodyColorIndex(color);
    Customization::CarCustomizationModule::UpdateCustomizationString(look.ToString());
}

class PairTest : public RoomTest {
protected:
    // The second game was set up with our player and the address of the server or the relay, so it
    // has to go before the base class takes those down.
    void TearDown() override {
        other.reset();
        RoomTest::TearDown();
    }

    void Meet() {
        JoinAndDriveOff();
        other.emplace(player, Address());
        other->DriveOff();
    }
    // The second game reaches the server through a relay of its own, with 10 ms of delay, so its
    // line can be cut while ours goes on. The relay must exist before its address is handed over.
    // Its presence also makes FinishTogether silence the line at the finish.
    void MeetOnTwoLines() {
        JoinAndDriveOff();
        hisLine.emplace(server->Address(), online::LineFaults{.delay = std::chrono::milliseconds(10)});
        other.emplace(player, hisLine->Address());
        other->DriveOff();
    }
    // We join first and so get the first seat, which in the chase is the robber's. The id goes to
    // the other game as an argument and arrives in `he.text`; what the lambdas capture for that
    // game are plain values such as numbers and flags.
    void Gather(const std::string& id) {
        Join(player, id);
        other->Do([](Guest& he) { Join(he.player, he.text); }, id);
        player.Wait(1);
    }
    // His wait is begun before our button is pressed, so that he is already watching when the
    // light turns green. Calling Do here would block us, and nobody would press the button.
    void SetOff() {
        other->Begin([](Guest& he) { return WaitForGreenLight(he.player); });
        player.Press("StartTogether");
        WaitForGreenLight(player);
        other->Finish();
    }
    void AcceptInvitation(bool withGamepad) {
        other->Do([withGamepad](Guest& he) {
            he.player.WaitUntil("the invitation", [&] { return he.player.Sees("MissionStartedBy"); });
            if (withGamepad) {
                // The stick is pushed and then let go. Three frames for each position give the
                // game time to notice both.
                for (float tilt : {-1.f, 0.f}) {
                    DeviceEvents::GamepadAxis("righty", tilt);
                    he.player.Step(3);
                }
            } else {
                he.player.Tap("Join");
            }
            he.player.WaitFor("UIMissionPanel");
            he.player.Wait(2);
        });
    }
    // He follows the arrows for a stretch, and then we pass him.
    void OvertakeHim() {
        // He stops steering once his active waypoint is 2 or higher, so he leads by a couple of
        // gates when we compare for the first time.
        other->Begin([](Guest& he) {
            he.driver.speed = 60;
            he.driver.leavesWheel = [] {
                return scenes.Find<WaypointController>()->ActiveWaypointIndex() >= 2;
            };
            he.driver.FollowArrows();
        });
        other->Finish();
        player.Wait(1);
        EXPECT_NE(Leader(), Net::myID());
        EXPECT_EQ(Leader(), other->Do([](Guest&) { return Leader(); }));
        // The end of the range isn't passed: with 10 gates this takes 0 to 8 and leaves the finish
        // for FinishTogether. It puts us ahead of him in both games.
        PassGates(player, 0, CountGates() - 1);
        EXPECT_EQ(Leader(), Net::myID());
        EXPECT_EQ(Leader(), other->Do([](Guest&) { return Leader(); }));
        // He goes on from the gate he had reached, and he too stops short of the last one.
        other->Do([](Guest& he) {
            PassGates(he.player, scenes.Find<WaypointController>()->ActiveWaypointIndex(), CountGates() - 1);
        });
    }
    // The car is put onto the last gate at the given moment of the room's clock. `side` shifts it
    // off the middle, so that two cars arriving together don't stand in one another.
    static void ArriveAt(Player& who, double time, float side) {
        who.WaitUntil("the moment", [=] { return Net::timestamp() >= time; });
        PutCarAt(Gate(CountGates() - 1), {side, 0, 0});
        who.WaitUntil(
            "the result", [] { return Played().IsCompleted(); }, 8);
        who.Wait(1);
    }
    // We are so many seconds ahead, and both get the same standings.
    void FinishTogether(double lead) {
        // A negative lead means that he comes first, so our own moment is moved back to keep his
        // at least a second away. With a lead of -2 we arrive in 3 s and he in 1 s; with 0.3 it is
        // 1 s and 1.3 s.
        const double soon = Net::timestamp() + 1 + std::max(-lead, 0.);
        other->Begin([=](Guest& he) { ArriveAt(he.player, soon + lead, -1.5f); });
        // The cut begins 0.3 s before the earlier of the two arrivals, so that neither game hears
        // of the other's finish in time. His arrival has been handed over already, which is why
        // this may block.
        if (hisLine) SilenceHisLine(std::min(soon, soon + lead) - 0.3);
        ArriveAt(player, soon, 1.5f);
        other->Finish();
        // The standings can't agree before his line is back, so the comparison waits for the end
        // of the silence.
        if (hisLine) player.WaitUntil("his line", [this] { return silence.HasEnded(); });
        player.Wait(0.5);
        EXPECT_EQ(Standings(), other->Do([](Guest&) { return Standings(); }));
        // Without its first letter the word matches in either case. It would stand for a
        // contestant whose time never arrived.
        EXPECT_FALSE(Contains(Standings(), "nfinity")) << Standings();
        // Places count from 0, so one first and one second add up to 1. Two winners would give 0.
        EXPECT_EQ(Played().position + other->Do([](Guest&) { return Played().position; }), 1)
            << "two winners";
    }
    void Race(const std::string& id, double lead) {
        Gather(id);
        SetOff();
        other->Begin([](Guest& he) { PassGates(he.player, 0, CountGates() - 1); });
        PassGates(player, 0, CountGates() - 1);
        other->Finish();
        FinishTogether(lead);
    }
    // For 3 s.
    void SilenceHisLine(double from) {
        // It returns as soon as the line is cut, and the routine mends the line later while the
        // caller goes on. The routine is kept in a member so that FinishTogether can ask whether
        // it has ended.
        player.WaitUntil("the silence", [=] { return Net::timestamp() >= from; });
        hisLine->isCut = true;
        silence = AfterReal(3, [this] { hisLine->isCut = false; });
    }
    void BothBackToTown() {
        other->Begin([](Guest& he) { BackToTown(he.player); });
        BackToTown(player);
        other->Finish();
    }
    void BothGiveUp() {
        GameplayCommands::AbandonMission();
        // Our giving up may already have ended his mission, so he gives up only if his is still
        // running.
        other->Do([](Guest&) {
            if (Played().IsStarted()) GameplayCommands::AbandonMission();
        });
        BothBackToTown();
    }
    // Both screens, below build/play/pictures/evening.
    void Look(const std::string& name) {
        player.Picture("evening/" + name + "-1");
        other->Do([](Guest& he) { he.player.Picture("evening/" + he.text + "-2"); }, name);
    }
    static std::int64_t Points() { return Core::Store()->GetCurrencyCount("SocialPoints"); }

    std::optional<SecondPlayer> other;
    std::optional<online::UdpRelay> hisLine; // if he has one of his own, it is silent at each finish
    RunningRoutine silence;
};
using JointPairTest = OnEachLine<PairTest>;
using LongWaitPairPictures = PairTest;
// Each JointPairTest runs twice, with false and with true. Some tests also use the value to choose
// between a tap and the gamepad, or to take pictures in one of the two runs.
INSTANTIATE_TEST_SUITE_P(LongWait, JointPairTest, testing::Bool(), LineName);

TEST_P(JointPairTest, AnInvitedPlayerRacesAndBothGetTheSameStandings) {
    Meet();
    // He changes his language and his place before he counts, so the hashes match only if the
    // routes depend on neither.
    EXPECT_EQ(HashOfRoutes(), other->Do([](Guest& he) {
        Core::Localization()->SetActiveLanguage("German");
        PutCarAt(Places::Find("Docks.yard")->Transform());
        he.player.Wait(1);
        return HashOfRoutes();
    }));

    PutCarAt(Mark(sprint)->Transform());
    player.WaitFor("UIMissionPanel");
    AcceptInvitation(GetParam());
    // The time left differs with the moment of asking, but added to the room's clock it gives a
    // fixed point. Both games can thus be asked one after the other and still agree within 0.01.
    auto startTime = [] { return Net::timestamp() + Panel().TimeToStart(); };
    EXPECT_GT(Panel().TimeToStart(), 5);
    EXPECT_NEAR(startTime(), other->Do([startTime](Guest&) { return startTime(); }), 0.01);

    other->Begin([](Guest& he) { return WaitForGreenLight(he.player); });
    const double freed = WaitForGreenLight(player);
    EXPECT_NEAR(freed, other->Finish<double>(), 0.1);
    player.Wait(1);
    // They stand side by side on the grid, between 2.9 and 3.5 apart.
    EXPECT_NEAR(CarDistanceTo(RivalsCar().Transform().Position()), 3.2, 0.3);
    EXPECT_TRUE(RivalsCar().IsSolid());

    OvertakeHim();
    // Points and crates are read before the finish, since the reward is checked as a difference
    // and not as a total.
    const std::int64_t points = Points();
    const auto crates = [] {
        return std::ranges::count_if(LootHandler::SocialCratesLocked(),
                                     [](const auto& slot) { return bool(slot); });
    };
    const auto cratesBefore = crates();
    FinishTogether(0.05);
    EXPECT_GT(Points(), points);
    EXPECT_EQ(crates(), cratesBefore + 1);

    BothBackToTown();
    Gather(tour);
    SetOff();

    // He drops out in the race, comes back, and plays the next.
    other->Restart();
    player.WaitUntil("the plug", [] {
        return std::ranges::count(MissionLeaderboard::Contestants(), Contestant::State::DISCONNECTED,
                                  &Contestant::state) == 1;
    });
    GameplayCommands::AbandonMission();
    other->DriveOff();
    BackToTown(player);
    Gather(sprint);
    SetOff();
}

// His car then leaps over gates on our screen.
TEST_P(JointPairTest, BothNameTheSameLeaderThoughOneGameStandsStillAtEveryThirdGate) {
    Meet();
    Gather(sprint);
    SetOff();
    other->Begin([](Guest& he) { PassGates(he.player, 0, 9); });
    // One second of play alternates with one second in which our thread sleeps and our game draws
    // no frame. News of him piles up meanwhile and is taken in at once afterwards.
    while (other->IsBusy()) {
        player.Wait(1);
        std::this_thread::sleep_for(std::chrono::seconds(1));
    }
    other->Finish();
    player.Wait(1);
    const auto& contestants = MissionLeaderboard::Contestants();
    // He passed gates 0 to 8, as 9 is the end of the range. Our game must have counted them all,
    // although it saw him jump.
    EXPECT_EQ(contestants.front()->LastPointIndex, 8);
    EXPECT_NE(Leader(), Net::myID());
    EXPECT_EQ(Leader(), other->Do([](Guest&) { return Leader(); }));
}

TEST_P(JointPairTest, CopsAndRobbersAndTheLastBay) {
    Meet();
    Gather(chase);
    // We leave the robber's seat for a cop's, and with that seat empty no countdown may run. He
    // then takes it, so in this round he flees and we ram.
    player.Press("Slot3");
    player.Wait(1);
    EXPECT_EQ(Panel().TimeToStart(), 0) << "there is no robber";
    other->Do([](Guest& he) {
        he.player.Use(InputDevice::Gamepad);
        he.player.Press("Slot1");
    });
    player.Wait(1);
    SetOff();
    auto hits = [] { return MissionFacts::Chase(Played())->Hits(); };
    player.Wait(1);
    EXPECT_GT(CarDistanceTo(RivalsCar().Transform().Position()), 59);
    EXPECT_TRUE(player.Sees("Cop. Hits: 0/3"));
    // One ram a round, three at most. The third ends the chase, so the loop leaves through the
    // break before the cars are parted again.
    for (int ram = 1; Played().IsStarted(); ++ram) {
        ASSERT_LE(ram, 3);
        const float now = 20.f * float(ram); // or a slow machine's pictures would outlast the round
        SharedProperties::ElapsedTime()->SetValue(now);
        other->Do([now, pauses = ram == 2](Guest& he) { // which doesn't save him
            SharedProperties::ElapsedTime()->SetValue(now);
            he.player.WaitUntil("his car at rest", // or it would roll on after the pause
                                [] { return PlayersCar::Vehicle()->Body()->Velocity().Length() < 0.1f; });
            auto menu = Core::UI()->GetWindow("UIGameplayMenu");
            // The menu opens in round 2 and closes in round 3. In round 1 it is hidden and should
            // be, so nothing happens.
            if (pauses != menu->IsVisible()) pauses ? menu->Show() : menu->Hide();
            he.player.Wait(1);
        });
        PutCarAt(RivalsCar().Transform(), {0, 0, -9});
        player.Wait(1.5);
        if (ram == 2 && !GetParam()) player.Picture("joint/chase");
        if (ram == 3) { // back onto the road, which saves him neither
            other->Do([](Guest& he) {
                // He waits until he sees us within 12 of him, then puts himself back. We don't
                // touch the throttle this time, so the hit has to come about through his reset.
                he.player.WaitUntil("the cop behind him",
                                    [] { return CarDistanceTo(RivalsCar().Transform().Position()) < 12; });
                ResetCarPosition::Instance()->ResetToNearestTrafficPoint();
            });
        } else {
            player.Set("Throttle", true);
        }
        player.WaitUntil(
            "the hit", [&] { return hits() >= ram; }, 10);
        player.Set("Throttle", false);
        if (!Played().IsStarted()) break;
        // We back off so that the cars are apart before the next ram, and the 3 s let the count
        // reach his game, where it is compared.
        PutCarAt(RivalsCar().Transform(), {0, 0, -14});
        player.Wait(3);
        EXPECT_EQ(other->Do([](Guest&) { return MissionFacts::Chase(Played())->Hits(); }), ram);
    }
    player.Wait(0.5);
    EXPECT_TRUE(Played().IsCompleted());
    EXPECT_TRUE(other->Do([](Guest&) { return Played().IsFailed(); }));
    BothBackToTown();

    Gather(chase);
    SetOff();
    auto lastsOut = [](Player& who) {
        // Both clocks are moved to half a second before the end at 120. This time we have the
        // robber's seat, so lasting out is our victory and his defeat.
        SharedProperties::ElapsedTime()->SetValue(119.5f);
        who.WaitUntil("the verdict", [] { return !Played().IsStarted(); });
        return Played().IsCompleted();
    };
    other->Begin([=](Guest& he) { return lastsOut(he.player); });
    EXPECT_TRUE(lastsOut(player));
    EXPECT_FALSE(other->Finish<bool>());
    BothBackToTown();

    Gather(parking);
    SetOff();
    if (!GetParam()) player.Picture("joint/parking");
    // Do blocks until he has parked, so he is done before we set off for the gates. Our points are
    // read before that, and the difference is what this round alone has paid us.
    const std::int64_t before = Points();
    other->Do([](Guest& he) {
        PassGates(he.player, 0, 3);
        SharedProperties::ElapsedTime()->SetValue(39); // a round of seconds pays both next to nothing
        ParkInTheBay(he.player);
    });
    PassGates(player, 0, 3);
    // Both end up in the same bay, one after the other, so his car must not be an obstacle here.
    EXPECT_FALSE(RivalsCar().IsSolid());
    SharedProperties::ElapsedTime()->SetValue(40);
    ParkInTheBay(player);
    EXPECT_EQ(Points() - before, 25);
}

TEST_F(LongWaitPairPictures, WhoGivesUpIsNotPaidAndWhoWasInTheGarageIsInvitedWhenHeIsBack) {
    Meet();
    auto gold = [] { return Core::Store()->GetCurrencyCount("Gold"); };
    const auto before = gold();
    Gather(sprint);
    SetOff();
    // Some of the race is made to have passed, so the unchanged gold isn't just that of a race
    // given up on the grid.
    SharedProperties::ElapsedTime()->SetValue(40);
    GameplayCommands::AbandonMission();
    player.WaitFor("UIEndgameScreen");
    player.Wait(5);
    EXPECT_TRUE(player.Sees("joint.noPay"));
    EXPECT_EQ(gold(), before);
    Look("given-up");
    other->Begin([](Guest& he) {
        // The range includes the last gate, so he finishes the race that we have given up.
        PassGates(he.player, 0, CountGates());
        BackToTown(he.player);
    });
    BackToTown(player);
    other->Finish();

    other->Do([](Guest& he) {
        // His car is put next to ours first, so that the sign about the garage is where we can see
        // it.
        PutCarAt(RivalsCar().Transform(), {5, 0, 0});
        he.player.Wait(1);
        Garage::GarageUtils::OpenGarage(*Garage::GarageModule::GetGarageInfo("MainGarage"));
        he.player.WaitFor("GarageWindow");
    });
    player.WaitUntil(
        "where he is", [&] { return player.Sees("room.inGarage"); }, 5);
    Look("in-the-garage");
    // We join while he is still in the garage. The invitation he finds on his return is therefore
    // for a table that was opened in his absence.
    Join(player, parking);
    other->Do([](Guest& he) {
        he.player.Wait(2);
        he.player.Press("Drive");
        he.WaitForLevel();
        he.player.WaitUntil("the invitation", [&] { return he.player.Sees("MissionStartedBy"); });
    });
    Look("back-from-the-garage");
}

TEST_F(LongWaitPairPictures, WhoStaysInTownOrComesFromElsewhereReadsThatHisFriendIsOnAMission) {
    Meet();
    enum Place { Town, Garage, Home };
    for (Place place : {Town, Garage, Home}) {
        // In this round he is restarted before we leave and drives off once we are in the mission.
        // He therefore learns of it from what the room still holds, and not by watching us go.
        if (place == Home) other->Restart();
        if (place == Garage) {
            other->Do([](Guest& he) {
                Garage::GarageUtils::OpenGarage(*Garage::GarageModule::GetGarageInfo("MainGarage"));
                he.player.WaitFor("GarageWindow");
            });
        }
        Mark("level09")->TriggerRemotely();
        player.WaitFor("UIMissionPanel");
        player.Wait(1);
        player.Press("Start");
        WaitForLevel();
        if (place == Home) other->DriveOff();
        other->Do([place](Guest& he) {
            if (place == Garage) he.player.Press("Drive");
            he.player.WaitUntil(
                "where we are", [&] { return he.player.Sees("room.onMission"); }, 15);
            if (place == Home) he.player.Picture("evening/comes-while-we-are-away");
        });
        GameplayCommands::LeaveMissionAndLoadLevel0();
        WaitForLevel();
        player.Wait(2);
    }
}

TEST_F(LongWaitPairPictures, WhoComesWhileAFriendWaitsIsInvitedAndStandsBesideHim) {
    Meet();
    const Vector3 start = other->Do([](Guest&) { return Car()->Transform().Position(); });
    other->Restart();
    // Our car takes the very spot on which he stood before his restart. He must then turn up more
    // than 2 away from it, and not inside our car.
    Car()->PlaceAt(start, Car()->Transform().Rotation());
    Join(player, parking);
    player.Wait(1);
    other->DriveOff();
    other->Do([start](Guest& he) {
        he.player.WaitUntil("the invitation", [&] { return he.player.Sees("MissionStartedBy"); });
        he.player.WaitUntil(
            "his own place", [=] { return CarDistanceTo(start) > 2; }, 3);
    });
    Look("newcomer");
}

TEST_F(LongWaitPairPictures, WhoWaitsAtATableKeepsHisSeatWhenTheServerRestarts) {
    Meet();
    Join(player, chase);
    // Both games are told to expect the loss before the server ends; the order of these lines
    // matters.
    Expect("DisconnectByServerLogic");
    other->Do([](Guest& he) { he.Expect("DisconnectByServerLogic"); });
    server->End(SIGTERM);
    StartServer();
    player.Wait(4);
    AcceptInvitation(false);
    SetOff();
    // Over 4 s we look eight times, since a sign that shows for a moment would slip past a single
    // check.
    for (int i = 0; i < 8; ++i, player.Wait(0.5))
        EXPECT_FALSE(player.Sees("room.onMission")) << "of who plays with him";
}

TEST_F(LongWaitPairPictures, BothKeepTheirRaceWhenTheServerRestartsInItsCountdown) {
    Meet();
    // Each game gets the longer countdown, so that it is still running when the server is back and
    // both have their seats again.
    Panel().baseTimeToStart = 60;
    other->Do([](Guest& he) {
        he.Expect("DisconnectByServerLogic");
        Panel().baseTimeToStart = 60;
    });
    Gather(sprint);
    const int route = Generator::SeedOf(sprint);
    Expect("DisconnectByServerLogic");
    server->End(SIGTERM);
    StartServer();
    player.WaitUntil(
        "both seats", [] { return Manager::PlayersAssignedForMission(sprint) == 2; }, 20);
    EXPECT_EQ(Generator::SeedOf(sprint), route);
    player.Wait(1);
    SetOff();
}

TEST_F(LongWaitPairPictures, WhoWaitsForARaceKeepsItsRouteThoughAFriendIsBackFromTheRestartBeforeHim) {
    MeetOnTwoLines();
    // A negative seed means that the sprint isn't on offer at the moment, and then the tour is
    // taken.
    const std::string race = Generator::SeedOf(sprint) >= 0 ? sprint : tour;
    const int route = Generator::SeedOf(race);
    other->Do(
        [](Guest& he) {
            Join(he.player, he.text);
            he.Expect("DisconnectByClientTimeout");
        },
        race);
    Expect("DisconnectByServerLogic");
    // His line is cut before the server ends, so he hears nothing and notices by a timeout, while
    // we are told at once. That is why the two games expect different reasons, and why we are back
    // in the room before him.
    hisLine->isCut = true;
    server->End(SIGTERM);
    StartServer();
    player.WaitUntil("the loss", [] { return !Car(); });
    WaitForRoom(player);
    player.Wait(1);
    hisLine->isCut = false;
    player.WaitUntil(
        "the invitation", [&] { return player.Sees("MissionStartedBy"); }, 30);
    EXPECT_EQ(Generator::SeedOf(race), route);
    player.Tap("Join");
    player.WaitFor("UIMissionPanel");
    player.Wait(2);
    SetOff();
    // The finish stands for the whole route here: two games with different seeds would have it in
    // different places.
    auto lastGate = [] { return Gate(CountGates() - 1).Position(); };
    EXPECT_EQ(lastGate(), other->Do([lastGate](Guest&) { return lastGate(); }))
        << "each has a race of his own";
}

TEST_F(LongWaitPairPictures, WhoWaitsAtATableAndLosesHisLineIsBackThereSoon) {
    MeetOnTwoLines();
    for (const std::string& id : {parking, chase}) {
        SCOPED_TRACE(id);
        other->Do(
            [](Guest& he) {
                Join(he.player, he.text);
                he.Expect("DisconnectByClientTimeout");
            },
            id);
        hisLine->isCut = true;
        // The cut has to outlast his timeout, or he would never lose the room and the test would
        // prove nothing.
        player.Wait(15);
        hisLine->isCut = false;
        other->Do([](Guest& he) {
            he.player.WaitUntil(
                "his friend", [] { return Net::players().size() == 2; }, 20);
        });
        player.WaitUntil(
            "the invitation", [&] { return player.Sees("MissionStartedBy"); }, 5);
        Look("back-at-the-table-" + id);
        player.Tap("Join");
        player.WaitFor("UIMissionPanel");
        player.Wait(2);
        SetOff();
        BothGiveUp();
    }
}

TEST_F(LongWaitPairPictures, WhoWaitsForARaceIsFoundByAFriendWhoHasLostHisLine) {
    MeetOnTwoLines();
    // First he has merely been in the town when his line goes, then he has already sat at our
    // table. In the first case he needs an invitation, in the second he must get his seat back
    // without one.
    for (bool hasJoined : {false, true}) {
        SCOPED_TRACE(hasJoined);
        const std::string race = Generator::SeedOf(sprint) >= 0 ? sprint : tour;
        Join(player, race);
        other->Do([](Guest& he) { he.Expect("DisconnectByClientTimeout"); });
        if (hasJoined) {
            Panel().baseTimeToStart = 60;
            other->Do(
                [](Guest& he) {
                    Panel().baseTimeToStart = 60;
                    Join(he.player, he.text);
                },
                race);
        }
        hisLine->isCut = true;
        player.Wait(13);
        Look(hasJoined ? "lost-at-race" : "lost-before-race");
        player.Wait(2);
        hisLine->isCut = false;
        if (hasJoined)
            player.WaitUntil(
                "his seat", [&] { return Manager::PlayersAssignedForMission(race) == 2; }, 20);
        else
            AcceptInvitation(false);
        Look(hasJoined ? "back-at-race" : "back-before-race");
        SetOff();
        BothGiveUp();
    }
}

// Where the friend lives far away.
TEST_F(LongWaitPairPictures, ARewindARaceAndTheLastBayOnALongLine) {
    // The line has to be made bad before Meet, which sets up the connection.
    hasBadLine = true;
    badLine = {.delay = std::chrono::milliseconds(100), .loss = 0.02f};
    Meet();
    const Vector3 start = Car()->Transform().Position();
    player.Hold("Throttle", 2);
    player.Hold("Handbrake", 2);
    ASSERT_GT(CarDistanceTo(start), 2);
    GameplayCommands::StartTimeRewind();
    player.WaitFor("UITimeRewindHud");
    player.Wait(1);
    // This goes to the beginning of the recording, before the drive, so the car should stand where
    // it started. The other game must see it within 0.3 of the place where we see it.
    BaseGameRecorder::Instance()->SetTime(0);
    player.Step(5);
    GameplayCommands::StopTimeRewindRegular();
    player.Wait(3);
    const Vector3 back = Car()->Transform().Position();
    EXPECT_LT(Distance(back, start), 1);
    EXPECT_LT(other->Do([back](Guest&) { return Distance(RivalsCar().Transform().Position(), back); }), 0.3f);
    Look("rewound");

    Race(sprint, 0.3);
    Look("raced");
    BothBackToTown();

    Gather(parking);
    SetOff();
    other->Begin([](Guest& he) {
        PassGates(he.player, 0, 3);
        ParkInTheBay(he.player);
    });
    PassGates(player, 0, 3);
    // He needs no such pause, so this makes it likely that he parks first.
    player.Wait(1);
    ParkInTheBay(player);
    other->Finish();
    Look("parked");
    BothBackToTown();
}

class LongWaitTwoPlayers : public PairTest {
protected:
    // Set in the constructor, so it holds before a test calls Meet.
    LongWaitTwoPlayers() { hasBadLine = true; }
};

TEST_F(LongWaitTwoPlayers, OneIsFirstHoweverCloseTheyArrive) {
    Meet();
    auto gold = [] { return Core::Store()->GetCurrencyCount("Gold"); };
    // With a lead of 0 nobody can say who wins, so the gold is compared with the place that was
    // given. In the last case he comes 12 s after us, longer than ArriveAt waits for a result, so
    // ours must be there without him.
    for (auto [id, lead] : {std::pair{sprint, 0.}, {tour, 0.1}, {sprint, 0.2}, {tour, 12.}}) {
        SCOPED_TRACE(lead);
        const auto before = gold(), hisBefore = other->Do([gold](Guest&) { return gold(); });
        Race(id, lead);
        const auto ours = gold() - before, his = other->Do([gold](Guest&) { return gold(); }) - hisBefore;
        EXPECT_TRUE(Played().position == 0 ? ours > his : ours < his) << ours << " and " << his << " Gold";
        BothBackToTown();
    }
}

TEST_F(LongWaitPairPictures, OneIsFirstThoughHisLineIsSilentAtTheFinish) {
    MeetOnTwoLines();
    for (auto [id, lead] : {std::pair{sprint, 0.3}, {tour, 2.5}, {sprint, -0.2}, {tour, -2.}}) {
        SCOPED_TRACE(lead);
        Race(id, lead);
        // The sign of the lead decides, even though neither game could hear of the other at the
        // finish. A positive one makes us first, which is place 0.
        EXPECT_EQ(Played().position, lead > 0 ? 0 : 1);
        BothBackToTown();
    }
}

// Until the clock of the mission says so, and the result is there.
void RunOutOfTime(Player& who, float limit) {
    // Moving the clock to half a second before the limit, such as 239.5 for 240, lets the mission
    // end by itself instead of being ended by the test.
    SharedProperties::ElapsedTime()->SetValue(limit - 0.5f);
    who.WaitFor("UIEndgameScreen");
    who.Wait(4);
}

TEST_F(LongWaitPairPictures, TheResultSaysWhatHappened) {
    Meet();
    // Both let the time run out. The first time for a mission pays, and a repetition has to say
    // that there is nothing new, in both games.
    auto endBothRaces = [&](const std::string& id, float limit, bool isPaid) {
        Gather(id);
        SetOff();
        other->Begin([=](Guest& he) { RunOutOfTime(he.player, limit); });
        RunOutOfTime(player, limit);
        other->Finish();
        Look("out-of-time-" + id + (isPaid ? "" : "-again"));
        EXPECT_FALSE(player.Sees("joint.noPay"));
        EXPECT_EQ(player.Sees("missions.nothingNew"), !isPaid);
        EXPECT_EQ(other->Do([](Guest& he) { return he.player.Sees("missions.nothingNew"); }), !isPaid);
        BothBackToTown();
    };
    endBothRaces(sprint, 240, true);

    // The winner sees that the other one gives up later.
    Gather(tour);
    SetOff();
    PassGates(player, 0, CountGates());
    player.WaitFor("UIEndgameScreen");
    player.Wait(2);
    // at(1) throws if the second row is missing, so a leaderboard with one row fails the test
    // instead of passing for an empty label.
    auto placeOfSecond = [] {
        const auto& rows = Core::UI()->GetWindow<UIEndgameScreen>()->multiplayerLeaderboard;
        return rows->leaderboardPositions.at(1)->placeLabel->Text();
    };
    EXPECT_EQ(placeOfSecond(), "2.");
    other->Do([](Guest& he) {
        GameplayCommands::AbandonMission();
        he.player.WaitFor("UIEndgameScreen");
        he.player.Wait(4);
        EXPECT_TRUE(he.player.Sees("joint.noPay"));
    });
    EXPECT_EQ(placeOfSecond(), "");
    Look("one-gave-up");
    BothBackToTown();
    endBothRaces(sprint, 240, false);
    endBothRaces(tour, 480, true); // also for who has only given it up

    for (bool isRobber : {true, false}) {
        Gather(chase);
        SetOff();
        player.Wait(2);
        // The same steps run in our game or in his, depending on the round. We sit in the robber's
        // seat, so our giving up is the robber's.
        auto giveUp = [](Player& who) {
            GameplayCommands::AbandonMission();
            who.WaitFor("UIEndgameScreen");
            who.Wait(4);
            EXPECT_TRUE(who.Sees("missions.lost") && who.Sees("joint.noPay"));
        };
        isRobber ? giveUp(player) : other->Do([=](Guest& he) { giveUp(he.player); });
        player.Wait(4);
        Look(isRobber ? "robber-gave-up" : "cop-gave-up");
        BothBackToTown();
    }
}

TEST_F(LongWaitPairPictures, WhoGivesUpBetweenHisArrivalAndHisResultKeepsHisPlace) {
    MeetOnTwoLines();
    Gather(sprint);
    SetOff();
    other->Begin([](Guest& he) { PassGates(he.player, 0, CountGates() - 1); });
    PassGates(player, 0, CountGates() - 1);
    other->Finish();
    // Cut before we reach the finish, so that our result has to wait and there is a gap in which
    // to give up.
    hisLine->isCut = true; // so that we wait for word of him
    PutCarAt(Gate(CountGates() - 1));
    player.Wait(0.3);
    player.Tap("Pause");
    player.WaitFor("UIGameplayMenu");
    player.Press("GiveUp");
    // If the result were there already, the giving up would have come after it and the rest would
    // test something else.
    ASSERT_TRUE(Played().IsStarted()) << "the machine was too slow";
    player.Wait(1);
    hisLine->isCut = false;
    player.WaitFor("UIEndgameScreen");
    player.Wait(3);
    Look("gave-up-too-late");
    EXPECT_TRUE(Played().IsCompleted());
    EXPECT_FALSE(player.Sees("joint.noPay"));
    EXPECT_EQ(Leader(), Net::myID());
    EXPECT_EQ(Leader(), other->Do([](Guest&) { return Leader(); }));
}

TEST_F(LongWaitPairPictures, EscapeThatWasMeantForTheMapLeavesTheWinnersResult) {
    Meet();
    Gather(chase);
    SetOff(); // we are the robber
    other->Begin([](Guest&) { SharedProperties::ElapsedTime()->SetValue(119); });
    SharedProperties::ElapsedTime()->SetValue(119);
    player.Tap("Map");
    auto result = Core::UI()->GetWindow("UIEndgameScreen");
    player.WaitUntil("the result", [&] { return result->IsVisible(); });
    player.Picture("evening/result-over-the-map");
    // Three presses shortly after one another, while the result has just appeared over the map.
    // They must not close it, but the Back further down, a second later, must.
    for (double seconds : {0.2, 0.2, 0.2}) {
        player.Wait(seconds);
        player.Set("Cancel", true);
        player.Step();
        player.Set("Cancel", false);
    }
    player.Wait(1);
    player.Picture("evening/result-after-escape");
    EXPECT_TRUE(result->IsVisible());
    other->Finish();
    player.Back();
    player.WaitUntil(
        "the town", [] { return bool(Moment::isOpenWorld); }, 15);
}

void Patch(const char* patch) {
    Nembrio::Config::ConfigTools::ApplyPatch(patch, true);
}
// The text opens five braces, and the five at the end close them. Another distance gives other
// settings, and with them another version of the game.
void PatchTheRaces(int metres = 450) {
    const std::string begin = R"({"MultiplayerMissionGeneratorConfigNode":{"missionTypeDatas":
        {"0":{"waypointsGenerator":{"targetDistance":)";
    Patch((begin + std::to_string(metres) + "}}}}}").c_str());
}
// The straight lines from gate to gate are added up. The stretch before the first gate isn't
// counted, and with fewer than two gates the sum is 0.
float MetresOfRoute() {
    float metres = 0;
    for (int i = 1; i < CountGates(); ++i) metres += Distance(Gate(i - 1).Position(), Gate(i).Position());
    return metres;
}
// The room may list a friend whose car hasn't appeared yet, so the cars are counted as well as the
// players.
bool IsWithAFriend() {
    return !Moment::PlaysOffline() && Net::players().size() == 2 && Multiplayer::RoomCars::Cars().size() == 2;
}

TEST_F(LongWaitPairPictures, FriendsRaceOneRouteThoughAPatchReachesThemAtDifferentTimes) {
    Meet();
    const std::string version = Multiplayer::GameVersion();
    Patch(R"({"LocalCarTraffic":{"maxActiveBehaviours":20},"CarTraffic":{"maxActiveBehaviours":20},
        "MissionTemplatesConfig":{"templates":{"0":{"maxActiveLocalPedestrians":5}}}})");
    EXPECT_EQ(Multiplayer::GameVersion(), version) << "of what only the single game uses";

    auto expectOneRoute = [&] {
        SetOff();
        EXPECT_EQ(CountGates(), other->Do([](Guest&) { return CountGates(); }));
    };
    const std::string room = Net::Client()->Current()->name;
    Gather(sprint);
    // He alone gets the patch, and does so after he has sat down. The race must still follow one
    // route for both.
    other->Do([](Guest&) { PatchTheRaces(); }); // at the table
    expectOneRoute();
    EXPECT_GT(MetresOfRoute(), 650); // of 900
    GameplayCommands::AbandonMission();
    other->Do([](Guest&) { GameplayCommands::AbandonMission(); });
    BothBackToTown();
    // Back in the town their versions differ, so they are parted. They meet again once we have the
    // patch as well, in a room of the same name as before.
    player.WaitUntil(
        "a room of his own", [] { return Net::players().size() == 1; }, 20);
    PatchTheRaces();
    player.WaitUntil("his friend", IsWithAFriend);
    EXPECT_EQ(Net::Client()->Current()->name, room);
    other->Do([](Guest& he) { he.player.WaitUntil("his friend", IsWithAFriend); });
    Gather(sprint);
    expectOneRoute();
    // 650 lies between the two targets of 900 and 450, with enough space on either side for routes
    // that miss their target.
    EXPECT_LT(MetresOfRoute(), 650);
}

TEST_F(LongWaitPairPictures, APatchLeavesWhoIsAloneInPeaceUntilAFriendPlays) {
    JoinAndDriveOff();
    const Handle<CompoundVehicle> car = Car();
    PatchTheRaces();
    player.Wait(25);
    // The handle goes empty when its car is destroyed, so it shows whether we were taken out of
    // the room and back in the meantime.
    EXPECT_TRUE(car) << "he was led to another room";
    other.emplace(player, Address());
    other->Do([](Guest& he) {
        he.Begin([] { PatchTheRaces(); });
        he.PressDrive();
        he.WaitForLevel();
    });
    player.WaitUntil("his friend", IsWithAFriend, 20);
}

// The parking game is as before. The sprint has another route now, so he reads that his is no longer on
// offer.
TEST_F(LongWaitPairPictures, WhoWaitsAtATableFollowsHisFriendsToThePatchedVersion) {
    Meet();
    const std::string room = Net::Client()->Current()->name;
    // The second distance differs from the first, because the same patch again would change
    // nothing and nobody would move.
    for (auto [id, metres] : {std::pair{parking, 450}, {sprint, 700}}) {
        SCOPED_TRACE(id);
        other->Do([](Guest& he) { Join(he.player, he.text); }, id);
        // Right after the patch the old room still holds both, so IsWithAFriend alone would be
        // true too early. The flag makes the wait last until we have entered anew.
        bool hasEntered = false;
        Subscription entering =
            Net::PlayerConnectedEvent.Add([&](const RoomPlayer& who) { hasEntered |= IsLocal(who); });
        other->Do([metres = metres](Guest&) { PatchTheRaces(metres); });
        PatchTheRaces(metres);
        player.WaitUntil(
            "his friend", [&] { return hasEntered && IsWithAFriend(); }, 10);
        EXPECT_EQ(Net::Client()->Current()->name, room);
        player.Wait(2);
        Look("patched-at-" + id);
        // The comparison yields 1 or 0: his seat at the parking game is kept, the one at the
        // sprint is gone.
        EXPECT_EQ(Manager::PlayersAssignedForMission(id), id == parking);
        other->Do([](Guest& he) {
            if (Manager::IsAtTable()) he.player.Back();
            he.player.WaitUntil(
                "the street", [] { return Panel().IsHidden(); }, 5);
        });
    }
}

// By a video, say. Before the table is closed he leaves his seat; after that the others wait for him.
TEST_F(LongWaitPairPictures, WhoPausesAtATableLeavesNobodyAloneAtTheStart) {
    Meet();
    Panel().baseTimeToStart = 60;
    other->Do([](Guest&) { Panel().baseTimeToStart = 60; });
    for (double moment : {-3., 0.07, 1.}) { // seconds after the start
        SCOPED_TRACE(moment);
        Gather(parking);
        // A moment of -3 pauses him half a second from now, well before the start, and he is back
        // 3 s after it. With 0.07 and 1 the table has been closed when he stops.
        const double start = Net::timestamp() + 3.5;
        other->Begin([=](Guest& he) {
            he.player.WaitUntil("the moment", [=] { return Net::timestamp() >= start + moment; });
            application.Pause();
            he.player.Wait(6);
            application.Resume();
            he.player.Wait(6);
            return IsUnderWay();
        });
        player.WaitUntil("the start", [=] { return Net::timestamp() >= start; });
        Panel().StartMissionButtonClick();
        // He needs 12 s from his moment on, 6 paused and 6 after it, so both games are asked at
        // about the same time.
        player.Wait(12 + moment);
        EXPECT_EQ(other->Finish<bool>(), IsUnderWay());
        EXPECT_EQ(IsUnderWay(), moment > 0);
        if (IsUnderWay()) {
            BothGiveUp();
        } else {
            EXPECT_EQ(Manager::PlayersAssignedForMission(parking), 2) << "he is back";
            player.Back();
            other->Do([](Guest& he) { he.player.Back(); });
            player.Wait(1);
        }
    }
}

// Seconds of the room's clock at which that of the level stood at 0.
double StartOfClock() {
    // While the level's clock runs evenly this value stays the same. If the clock were set back,
    // it would grow by that amount.
    return Net::timestamp() - MissionLeaderboard::RaceTime();
}

TEST_F(LongWaitTwoPlayers, WhoRunsAPersonOverGoesBackAndTheClockDoesNot) {
    Meet();
    for (const std::string& id : {sprint, parking, chase}) {
        Gather(id);
        SetOff();
        const double started = StartOfClock();
        player.Hold("Throttle", 5);
        // Somebody is taken from the pool and put 9 ahead of the car, so the hit doesn't depend on
        // who happens to walk there.
        Handle<INavMeshAgent> person = GameplayState::Instance()->LocalNavMeshManager->Pool.Take();
        person->Spawn(NavMeshPointsContainer::Instance()->points.front());
        person->SceneObject().Transform().SetPosition(Car()->Transform().ToWorld({0, 0, 9}));
        player.Set("Throttle", true);
        Vector3 hitAt;
        player.WaitUntil(
            "the hit",
            [&] {
                // The place is noted on each check until the hit is counted, so it ends as the
                // last one before it. The car must then be more than 4 away from there, as it has
                // been put back.
                if (Played().pedestriansHit == 0) hitAt = Car()->Transform().Position();
                return Played().pedestriansHit == 1;
            },
            5);
        player.Set("Throttle", false);
        EXPECT_FALSE(Moment::isRewinding);
        EXPECT_GT(CarDistanceTo(hitAt), 4);
        EXPECT_TRUE(player.Sees("UIFailScreenPedestrian"));
        player.Wait(2);
        EXPECT_NEAR(StartOfClock(), started, 0.2);
        const Vector3 place = Car()->Transform().Position();
        EXPECT_LT(other->Do([place](Guest&) { return Distance(RivalsCar().Transform().Position(), place); }),
                  0.5f);
        if (id == chase) {
            EXPECT_TRUE(other->Do([](Guest&) { return RivalsCar().IsSolid(); })) << "nobody can ram him";
        }
        player.Picture("joint/hit-in-" + id);
        BothGiveUp();
    }
}

// We are the robber.
TEST_F(LongWaitTwoPlayers, AHitInTheLastMomentHasOneWinner) {
    Meet();
    // The last hit falls at 119.86, 119.95 or 120. So close to the end either may win, and the
    // test accepts both, as long as the two games agree.
    for (float left : {0.14f, 0.05f, 0.f}) {
        Gather(chase);
        SetOff();
        // Both set their clocks to 116 at one moment of the room's clock, so that they run out
        // together.
        const double moment = Net::timestamp() + 1;
        auto toTheEnd = [=](Player& who) {
            who.WaitUntil("the moment", [=] { return Net::timestamp() >= moment; });
            SharedProperties::ElapsedTime()->SetValue(116);
        };
        other->Begin([=](Guest& he) {
            toTheEnd(he.player);
            auto bumps = Multiplayer::RoomCars::GetLocalCar()->Get<MultiplayerHitHandler>();
            // The hits are raised directly in his game, without a crash, since their timing has to
            // be exact. The first two come early enough to be out of doubt.
            for (float time : {116.5f, 118.f, 120 - left}) {
                he.player.WaitUntil("his time",
                                    [=] { return SharedProperties::ElapsedTime()->Value() >= time; });
                bumps->VehicleCollision.Raise(&RivalsCar().Object());
            }
            he.player.Wait(2);
            return Played().IsCompleted();
        });
        toTheEnd(player);
        const bool isCaught = other->Finish<bool>();
        std::printf("%.2f s before the end: %s\n", left, isCaught ? "caught" : "free");
        EXPECT_EQ(Played().IsFailed(), isCaught);
        EXPECT_EQ(Played().IsCompleted(), !isCaught);
        BothBackToTown();
    }
}

TEST_F(LongWaitTwoPlayers, WhoKeepsPuttingHimselfBackIsCaughtAllTheSame) {
    Meet();
    Gather(chase);
    SetOff();
    other->Begin([](Guest& he) {
        int rams = 0;
        // The limit of 20 ends the loop if nothing is ever counted; the real demand, at most 8
        // rams, is checked below.
        for (; Played().IsStarted() && rams < 20; ++rams) {
            PutCarAt(RivalsCar().Transform(), {0, 0, -9});
            he.player.Hold("Throttle", 2);
        }
        return rams;
    });
    for (; other->IsBusy(); player.Wait(2.5)) player.Tap("Reset");
    const int rams = other->Finish<int>();
    std::printf("caught after %d rams\n", rams);
    player.WaitUntil("his word", [] { return Played().IsFailed(); });
    EXPECT_LE(rams, 8);
}

// Through the gates that are left, until the race ends. Whoever has run somebody over goes on from where he
// is then, and whoever is stuck is put back onto the road.
float DriveTheRace(Player& who, Driver& driver) {
    for (int mishaps = 0; Played().IsStarted();) {
        const int hits = Played().pedestriansHit;
        // The count of hits is captured by value, so it is the one from before this stretch and a
        // new hit calls the driver off. The gates are then gathered afresh from the active one,
        // since a hit may have taken some back.
        driver.isCalledOff = [=] { return Played().pedestriansHit > hits || !Played().IsStarted(); };
        std::vector<GroundPose> left;
        for (int gate = scenes.Find<WaypointController>()->ActiveWaypointIndex(); gate < CountGates(); ++gate)
            left.push_back(GroundPose::Of(Gate(gate).Object()));
        try {
            driver.DriveThrough(left);
            who.WaitUntil("the end", driver.isCalledOff, 8);
        } catch (const PlayerFailure&) {
            // Being called off isn't a mishap and costs nothing. Otherwise the car is reset, four
            // times at most, and the fifth failure is passed on.
            if (driver.isCalledOff()) continue;
            if (++mishaps == 5) throw;
            who.Tap("Reset");
            who.Wait(3);
        }
    }
    // The driver outlives this call, and the condition would otherwise call off his next drive.
    driver.isCalledOff = nullptr;
    return SharedProperties::ElapsedTime()->Value();
}

TEST_F(LongWaitPairPictures, BothDriveTheRacesToTheirEnd) {
    Meet();
    auto gold = [] { return Core::Store()->GetCurrencyCount("Gold"); };
    other->Do([](Guest&) { Core::Store()->AddCurrency("Gold", 200); }); // as everybody has who begins
    for (const std::string& id : {sprint, tour}) {
        const auto before = gold(), hisBefore = other->Do([gold](Guest&) { return gold(); });
        Gather(id);
        SetOff();
        other->Begin([](Guest& he) {
            he.driver.speed = 70;
            // When he reaches waypoint 4 he is sent back once, as after a hit. The flag keeps it
            // from happening again each time he comes by, and the subscription lasts until his
            // race is over.
            Subscription running = he.driver.stepped.Add([hasHit = false]() mutable {
                if (scenes.Find<WaypointController>()->ActiveWaypointIndex() == 4 &&
                    !std::exchange(hasHit, true))
                    PedestrianRewindOnHit::RewindForHit("", *UITimeRewindHud::EndGameAnimationLocaleKey());
            });
            return DriveTheRace(he.player, he.driver);
        });
        driver.speed = 60;
        const float ours = DriveTheRace(player, driver), his = other->Finish<float>();
        player.Wait(3);
        Look(id + "-driven");
        const auto earned = gold() - before,
                   hisEarned = other->Do([gold](Guest&) { return gold(); }) - hisBefore;
        std::printf("%s: %.0f s for %d Gold, and %.0f s for %d\n", id.c_str(), ours, int(earned), his,
                    int(hisEarned));
        EXPECT_TRUE(Played().IsCompleted() && other->Do([](Guest&) { return Played().IsCompleted(); }));
        BothBackToTown();
    }
}

class LongWaitThreePlayers : public LongWaitTwoPlayers {
protected:
    // His last frame before the green light and his first after it, in seconds on the room's clock. Both are
    // 0 if he has stayed in the town.
    struct Green {
        // A default object thus means "didn't start", which the test recognises by `after` being
        // 0.
        double before = 0, after = 0;
    };
    // Gives up quietly after 6 s if he is in the town and nothing loads, and throws after 60 s if
    // neither outcome has come. `before` is renewed on each frame without a green light, so at the
    // end the light lies between the two values.
    static Green WaitForOutcome(Player& who) {
        constexpr double patience = 6; // seconds
        Green green{.before = Net::timestamp()};
        for (const double asked = GameTime(); !IsUnderWay(); who.Step()) {
            if (GameTime() - asked > patience && Moment::isOpenWorld && !Loader().IsLoading()) return {};
            if (GameTime() - asked > 10 * patience) throw PlayerFailure("he waits for ever");
            green.before = Net::timestamp();
        }
        green.after = Net::timestamp();
        return green;
    }
    // Works after either outcome: a race is left, an open panel is closed. It waits until the
    // mission is free again, or the next round would begin with old seats.
    static void BackFromOutcome(Player& who) {
        if (!Moment::isOpenWorld) GameplayCommands::LoadLevel0();
        if (!Panel().IsHidden()) who.Back();
        who.WaitUntil("the town", [] {
            return Moment::isOpenWorld && Mark(chase) && Panel().IsHidden() &&
                   !Manager::IsMissionStarted(chase);
        });
    }
};

// On a bad line the third comes, the robber leaves or he takes another seat, each about when we press
// "Start".
TEST_F(LongWaitThreePlayers, AllStartAtOnceOrNobodyDoes) {
    enum Deed { Comes, Leaves, Moves };
    Meet();
    SecondPlayer third(player, Address());
    third.DriveOff();
    for (float moment : {-0.1f, 0.f, 0.1f}) {
        for (Deed deed : {Comes, Leaves, Moves}) {
            SCOPED_TRACE(Format("deed {0} at {1}", int(deed), moment));
            other->Do([](Guest& he) { Join(he.player, chase); });
            Join(player, chase);
            // In the rounds in which the third comes, he has to be outside until the moment; in
            // the others he sits at the table from the beginning.
            if (deed != Comes) third.Do([](Guest& he) { Join(he.player, chase); });
            player.Wait(1);
            // He acts a tenth of a second before, at or after our press, so on a slow line the two
            // messages can cross.
            const double start = Net::timestamp() + 1, act = start + moment;
            auto play = [=](Guest& he, bool acts) {
                he.player.WaitUntil("the moment", [=] { return Net::timestamp() >= act; });
                const auto mark = Mark(chase); // none if they have set off already
                if (acts && deed == Comes && mark) mark->TriggerRemotely();
                if (acts && deed == Leaves) he.player.Back();
                if (acts && deed == Moves) Manager::ChangePlayerSlot(Net::myPlayer(), chase, 3);
                return WaitForOutcome(he.player);
            };
            other->Begin([=](Guest& he) { return play(he, deed != Comes); });
            third.Begin([=](Guest& he) { return play(he, deed == Comes); });
            player.WaitUntil("the start", [=] { return Net::timestamp() >= start; });
            Panel().StartMissionButtonClick();

            std::vector green = {WaitForOutcome(player), other->Finish<Green>(), third.Finish<Green>()};
            // Who stayed in the town is taken out, so what remains is the number of those who
            // drive: none, two or three are allowed, one isn't.
            std::erase_if(green, [](const Green& one) { return one.after == 0; });
            const std::size_t driving = green.size();
            std::printf("deed %d at %.1f: %d drive\n", deed, moment, int(driving));
            EXPECT_NE(driving, 1u) << "he races alone";
            if (driving > 0) {
                // The latest frame still waiting is compared with the earliest one driving. If one
                // waits until 10.05 and another drives from 10.02, they are at least 0.03 apart,
                // and 0.2 is the limit.
                EXPECT_LT(std::ranges::max(green, {}, &Green::before).before -
                              std::ranges::min(green, {}, &Green::after).after,
                          0.2);
                EXPECT_TRUE(Manager::Starters().at(0)) << "no robber";
            }
            for (SecondPlayer* each : {&*other, &third})
                each->Do([](Guest& he) { BackFromOutcome(he.player); });
            BackFromOutcome(player);
        }
    }
}

TEST_P(JointPairTest, TheRaceStartsWhenTheMasterIsKilledWhileHeLoads) {
    Begin();
    StartServer();
    player.KeepToWallClock();
    // He enters the room before us, which makes him the master; the assertion below makes sure of
    // it, since killing anyone else would prove nothing.
    other.emplace(player, Address());
    other->DriveOff();
    PressDrive();
    WaitForLevel();
    WaitForRoom(player);
    ASSERT_FALSE(Net::isMasterClient());

    Gather(sprint);
    other->Begin([](Guest& he) { return WaitForGreenLight(he.player); });
    player.Press("StartTogether");
    // The kill has to fall into our loading, after the start has been agreed and before he could
    // give the green light.
    player.WaitUntil("the start", [] { return Loader().IsLoading(); });
    other->Kill();
    const double killed = Net::timestamp();
    WaitForLevel();
    const Vector3 grid = Car()->Transform().Position();
    // Full throttle must not move the car before the green light. The light then has to come
    // within 15 s of the kill, without him.
    player.Hold("Throttle", 1);
    EXPECT_LT(CarDistanceTo(grid), 0.5) << "he waits for the others";
    EXPECT_LT(WaitForGreenLight(player) - killed, 15);
}

TEST_F(LongWaitPairPictures, OfAnEvening) {
    Meet();
    ChoosePaint(3);
    other->Do([](Guest&) { ChoosePaint(8); });
    player.Wait(1);
    Look("town");

    const Vector3 start(-25, 0.05f, -370); // of the avenue, straight through the town
    Car()->PlaceAt(start, {});
    // He is placed further and further down the avenue and greets each time, so the pictures show
    // the emoticon from near and far.
    for (float metres : {6.f, 30.f, 80.f, 120.f}) {
        other->Do([=](Guest& he) {
            Car()->PlaceAt(start + Vector3(0, 0, metres), {});
            he.player.Wait(1);
            Core::GetService<Emoticons::EmoticonService>()->SendMessage("hello");
        });
        player.Wait(1);
        player.Picture(Format("evening/emoticon-at-{0}", int(metres)));
    }

    PutCarAt(Mark(sprint)->Transform());
    player.WaitFor("UIMissionPanel");
    player.Wait(2);
    Look("invitation");
    other->Do([](Guest& he) {
        ShowInvitationsFor(10);
        he.player.Tap("Map"); // for longer than that
        he.player.Wait(12);
        he.player.Picture("evening/map-2");
        he.player.Tap("Map");
        he.player.Wait(1);
    });
    AcceptInvitation(false);
    Look("panel");
    // Nobody presses the button here: the countdown itself starts the race.
    other->Begin([](Guest& he) { return WaitForGreenLight(he.player); });
    WaitForGreenLight(player);
    other->Finish();
    Look("grid");
    PassGates(player, 0, CountGates());
    Look("first");
    other->Do([](Guest& he) { PassGates(he.player, 0, CountGates()); });
    player.Wait(5);
    Look("race-ended");
    BothBackToTown();
    Look("after-race");

    Gather(chase);
    Look("roles");
    SetOff();
    Look("chase");
    auto lastsOut = [](Player& who) {
        // The chase ends by its clock half a second later, and the rest of the 6 s lets the result
        // appear before the picture.
        SharedProperties::ElapsedTime()->SetValue(119.5f);
        who.Wait(6);
    };
    other->Begin([=](Guest& he) { lastsOut(he.player); });
    lastsOut(player);
    other->Finish();
    Look("chase-ended");
    BothBackToTown();

    Gather(parking);
    SetOff();
    Look("parking");
    other->Begin([](Guest& he) {
        PassGates(he.player, 0, 3);
        ParkInTheBay(he.player);
        he.player.Wait(5);
    });
    PassGates(player, 0, 3);
    ParkInTheBay(player);
    other->Finish();
    Look("parking-ended");
    BothBackToTown();
    player.Wait(2);
    Look("after-parking");
}

} // namespace
} // namespace Lotmark::Joint
