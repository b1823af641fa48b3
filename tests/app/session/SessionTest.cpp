/*
 * Plays whole sessions against a real server process and checks what the player keeps when the
 * address, the line, the server or another player fails him. Tests end the server by a signal and
 * start it again on the same port and key, so that the game can find its way back. Other players
 * are whole games in processes of their own: they are steered by orders and asked what they see,
 * and their answers are compared with our side. Some of the tests run twice, on a good line and
 * through a relay that delays and loses.
 */
#include "engine/net/Network.h"
#include "engine/online/RoomClient.h"
#include "engine/online/Servers.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Application.h"
#include "engine/ui/Image.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/flow/states/GameplayTime.h"
#include "game/garage/scene/GarageLoader.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/MultiplayerSpawnHelper.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/multiplayer/windows/ConnectionWindows.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/vehicles/towing/TowController.h"
#include "game/world/roads/SpawnPoint.h"
#include "tests/app/session/RoomTest.h"

namespace Lotmark::Multiplayer {
namespace {

using namespace engine;
namespace Networking = Nembrio::Networking;

class SessionTest : public RoomTest {
protected:
    // Reads the property back from the networking layer, so the tests see what was really set
    // there.
    static Networking::Value Mine(std::string_view key) {
        return Networking::myPlayer()->GetPlayerProperty(key);
    }

    void WaitForOwnCar(bool isOffline) {
        // Besides the wait it checks that one car is left: a change between online and offline
        // must not leave the old one behind.
        WaitForRoom(player, isOffline);
        EXPECT_EQ(CountCars(), 1u);
    }

    // He brakes, for a car that rolls on meets a house and has no way left.
    void DriveABit() {
        Vector3 from = Car()->Transform().Position();
        player.Hold("Throttle", 2);
        EXPECT_GT(CarDistanceTo(from), 1);
        player.Hold("Handbrake", 2);
    }
};

// Without a connection the player still has a name, a view group and a car, as if he were in a
// room by himself.
TEST_F(SessionTest, WithoutAnAddressThePlayerNoticesNoRoom) {
    network.pretendConnected = false;
    DriveOff();
    EXPECT_EQ(Mine("#Name"), Networking::Value("Player 1"));
    EXPECT_EQ(Mine("#ViewGroup"), Networking::Value(0));
    EXPECT_EQ(RoomCars::GetLocalCar()->Scene().Name(), "Town");

    AddLevel("first", "Docks");
    Play("first");
    // Kept instead of a fixed number: all that matters is that it is not the town's 0 and that it
    // returns after the car was hidden.
    Networking::Value alone = Mine("#ViewGroup");
    EXPECT_NE(alone, Networking::Value(0));
    GameplayCommands::SetVisibilityAndCollision(false);
    EXPECT_EQ(Mine("#ViewGroup"), Networking::Value(33));
    EXPECT_FALSE(ViewGroups::IsInTown(Networking::myPlayer()));
    GameplayCommands::SetVisibilityAndCollision(true);
    EXPECT_EQ(Mine("#ViewGroup"), alone);

    Handle<CompoundVehicle> before = Car();
    application.Pause();
    application.Resume();
    // Offline, a reconnect or a disconnect must do nothing that the player notices.
    MultiplayerModule::PrepareReconnecting();
    MultiplayerModule::Disconnect();
    player.Wait(3);
    // Two empty handles would be equal too, so the old one is first checked to be alive.
    EXPECT_TRUE(before && Car() == before);

    Networking::Value inMenu;
    Garage::GarageLoader::SkipGarage = [] { return true; };
    // The group is read in the callback of the switch, for it has changed again by the time the
    // level is loaded.
    Core::States()->SwitchState("menu", [&](const auto&) { inMenu = Mine("#ViewGroup"); });
    WaitForLevel();
    EXPECT_EQ(inMenu, Networking::Value(-1));
    WaitForOwnCar(true);
    EXPECT_EQ(RoomCars::Cars().size(), 1u);
    EXPECT_FALSE(Core::UI()->GetWindow(ConnectionWindows::Reconnect));
}

TEST_F(SessionTest, AServerThatIsNotFoundLeavesTheGameAlone) {
    // The ending .invalid is reserved and belongs to no real host.
    online::chosenServer = online::ServerAddress{.host = "rooms.invalid"};
    network.pretendConnected = true;
    network.pretendResolves = false;
    Begin();
    PressDrive();
    player.WaitUntil("the window", [&] { return player.Sees("room.playOffline"); });
    player.Wait(1);
    player.Picture("session/not-found");
    // The first button is pressed by keyboard and the second by gamepad, so the window has to obey
    // both. Trying again fails as before and must leave the choice open.
    player.Use(InputDevice::Keyboard);
    player.Press("TryAgain");
    player.Use(InputDevice::Gamepad);
    player.Press("PlayOffline");
    WaitForLevel();
    WaitForOwnCar(true);
    DriveABit();
}

TEST_F(SessionTest, MessagesWithWrongValuesAreDropped) {
    using Type = MultiplayerMessageType;
    DriveOff();
    RoomCars::Car car = RoomCars::GetLocalCar();
    // Sent to all, which includes the sender, so the one game here hears its own messages.
    auto hear = [](Type id, Networking::Value first, Networking::Value second = {},
                   Networking::Value third = {}) {
        Networking::SendMessage(Networking::NetworkTargets::All, id, first, second, third);
    };
    // Set to a known value, which the messages about a start further down must leave as it is.
    Networking::myPlayer()->SetPlayerProperty("MissionLoaded", true);
    Networking::myPlayer()->SetPlayerProperty("#ViewGroup", "seven");
    hear(Type::DestroyNetworkObject, car->ViewID()); // it is not claimable
    hear(Type::PlayerHornMessage, car->ViewID(), "loud");
    hear(Type::MissionStartSetCounter, "all", 1.0f, "m1");
    // This list names a player who is not here, while the one further down adds player 1 and fails
    // for its mission instead.
    hear(Type::MissionStartSetCounter, Networking::Value::Ints{7}, 1.0f, "m1");
    hear(Type::MaterialShaderMessage, 1, 2);
    // A few frames for the messages to arrive, as a check made at once would pass without proving
    // anything.
    player.Step(5);
    ASSERT_TRUE(car);
    EXPECT_FALSE(car->isHornOn);
    EXPECT_EQ(car->viewGroup, 0);
    EXPECT_EQ(Mine("MissionLoaded"), Networking::Value(true));

    hear(Type::MissionStartSetCounter, Networking::Value::Ints{7, 1}, 1.0f, "m1");
    EXPECT_EQ(Mine("MissionLoaded"), Networking::Value(true)) << "a start time for what he has not loaded";
    // The first part of the rotation carries the prediction, so 0.5 has to arrive in the car's
    // view.
    hear(Type::AdjustGameMessage, Vector3(), Quaternion{0.5f, 0, 0, 0});
    EXPECT_EQ(car->view->rigidbodyForwardPrediction, 0.5f);
    Expect("#Name           \t->\tPlayer 1");
    hear(Type::SendDiagnosticMessage, {});

    // The car stands on the nearest point, which is also the first.
    std::vector<MultiplayerSpawnHelper::Point> points;
    // The points lie 0, 90 and 40 m above the car. The nearest free one comes last, so a search
    // that took the next free point in the list would be caught with the one at 90.
    for (float height : {0, 90, 40}) {
        points.push_back(Make<TrafficSystem::SpawnPoint>());
        points.back()->data = Make<TrafficSystem::TrafficPointData>();
        points.back()->data->cachedGlobalPosition = car->Transform().Position() + Vector3{0, height, 0};
    }
    auto freePoint = [&](Handle<RigidBody> own) {
        return MultiplayerSpawnHelper::GetCollisionFreeSpawnPoint(car->Transform().Position(),
                                                                  LayerMask::Of({"Vehicle"}), points, own);
    };
    // The car itself blocks the first point, so the one at 40 m wins. Once its own body is named
    // as the one to overlook, the first point is free again.
    EXPECT_EQ(freePoint(nullptr), points[2]);
    EXPECT_EQ(freePoint(Car()->Body()), points[0]);
}

using LongWaitSessionTest = SessionTest;

using SessionLineTest = OnEachLine<SessionTest>;
// Both runs get LongWait in front of their name, and GoodLine or BadLine at its end.
INSTANTIATE_TEST_SUITE_P(LongWait, SessionLineTest, testing::Bool(), LineName);

// Leads from an online drive through the loss to offline play, and back online from the pause menu
// once the server runs again.
TEST_P(SessionLineTest, ThePlayerDrivesOnWhenTheServerDies) {
    JoinAndDriveOff();
    player.Wait(3); // the long frames of a load stretch the silence that ends a line
    // SIGKILL leaves the server no time for a goodbye, so the game can tell the loss by the
    // silence alone.
    server->End(SIGKILL);
    Expect("DisconnectByClientTimeout");
    const double killed = GameTime();
    DriveABit();
    Vector3 last;
    player.WaitUntil("the loss", [&] {
        // Noted at each check until the car is gone, so it ends up as the last place before the
        // loss. The new car has to stand within a metre of it.
        if (Car()) last = Car()->Transform().Position();
        return !Car();
    });
    WaitForOwnCar(true);
    // Covers the whole gap, from the kill through the silence to a new car offline.
    EXPECT_LT(GameTime() - killed, 13);
    EXPECT_LT(CarDistanceTo(last), 1);
    player.Wait(1);
    EXPECT_TRUE(player.Sees("room.unreachable"));
    EXPECT_FALSE(Core::UI()->GetWindow(ConnectionWindows::Reconnect));
    player.Picture("session/offline");

    player.Tap("Pause"); // or he would be led back without a press
    player.WaitFor("UIGameplayMenu");
    StartServer();
    player.Picture("session/panel");
    player.Press("Connect");
    WaitForOwnCar(false);
    EXPECT_TRUE(Car()->Body()->IsKinematic()); // the menu still holds it
    EXPECT_FALSE(RoomCars::GetLocalCar()->viewGroup == ViewGroups::LobbyHash) << "the others drive into him";
    player.Wait(1);
    player.Press("Resume");
    player.Wait(1);
    DriveABit();
}

// The loss falls into a running mission with a hooked load. Clock, hook and recording all have to
// outlive the change of rooms.
TEST_F(LongWaitSessionTest, AMissionGoesOnWithItsLoadAndItsRewindAfterTheServersRestart) {
    JoinAndDriveOff();
    AddLevel("first", "Docks");
    GameplayState::Instance()->SetMissionCarType("pickup");
    Play("first");
    Handle<SceneObject> towed = Load("Cars/Towable");
    // Put 5.6 m behind the car in the car's own axes and turned the same way, so that the hook can
    // reach it.
    towed->Transform().SetPose(Car()->Transform().ToWorld({0, 0, -5.6f}), Car()->Transform().Rotation());
    auto clock = GameplayState::Instance()->gameplayTiming->ElapsedTime;
    // The clock moves once the mission has begun, so the hook is not tried during the countdown.
    player.WaitUntil("the start", [&] { return clock->Value() > 1; });
    player.Tap("Hook");
    player.Wait(2);
    // Asks for the car anew each time, as the one from before the loss may not be the one after
    // it.
    auto hook = [] { return Car()->GetBelow<Kordyn::TowController>(); };
    ASSERT_TRUE(hook()->IsHooked());

    // SIGTERM lets the server take its leave, so the game hears of it at once and shows another
    // reason than after a kill.
    server->End(SIGTERM);
    StartServer();
    Expect("DisconnectByServerLogic");
    player.WaitFor("DisconnectedWindow");
    EXPECT_TRUE(ConnectionWindows::IsUp(ConnectionWindows::Reconnect));
    const float stopped = clock->Value();
    player.Wait(0.5);
    // Exactly equal: while the window is up, no mission time may pass.
    EXPECT_EQ(clock->Value(), stopped);
    player.Picture("session/lost");
    WaitForOwnCar(false);
    EXPECT_FALSE(ConnectionWindows::IsUp(ConnectionWindows::Disconnected));
    player.Wait(0.5);
    EXPECT_TRUE(hook()->IsHooked());
    const Vector3 back = Car()->Transform().Position();
    DriveABit();
    // Compared with the time of the loss, so a clock that had started again from zero would not
    // pass so soon.
    EXPECT_GT(clock->Value(), stopped + 1);

    GameplayCommands::StartTimeRewind();
    player.WaitFor("UITimeRewindHud");
    player.Wait(1);
    // Time 0 has to bring the car back to where it stood before the short drive, although the room
    // was lost after the mission began.
    BaseGameRecorder::Instance()->SetTime(0);
    player.Step(5);
    EXPECT_LT(CarDistanceTo(back), 0.5);
}

TEST_F(LongWaitSessionTest, AWrongKeyAndAClosedPortLeadOfflineEachWithItsMessage) {
    Begin();
    // The line below flips one bit of the key that the game has for the server. The address stays
    // right, so the refusal can come from the key alone.
    StartServer();
    (*online::chosenServer->key)[0] ^= 1;
    Expect("SecurityExceptionOnConnect");
    player.KeepToWallClock();
    PressDrive();
    player.WaitUntil("the message", [&] { return player.Sees("room.wrongKey"); });
    player.Picture("session/wrong-key"); // from now on there is a screen to take a screenshot of
    WaitForOwnCar(true);

    // Now nobody listens on the port. The player is offline already, so the attempt has to be
    // started by hand.
    server->End(SIGKILL);
    Expect("ExceptionOnConnect");
    MultiplayerModule::PrepareReconnecting();
    player.WaitFor(ConnectionWindows::Reconnect);
    player.Picture("session/reconnecting");
    player.WaitUntil(
        "the message", [&] { return player.Sees("room.unreachable"); }, 12);
    WaitForOwnCar(true);
    DriveABit();
}

// Each side has to see the other's car in the right place, first after several changes of vehicle
// and then after both were thrown out and came back.
TEST_P(SessionLineTest, TwoPlayersHaveEachOthersCarAlsoAfterTheServersRestart) {
    JoinAndDriveOff();
    Car()->PlaceAt(PlaceOf("Docks.yard"), {});
    // On the bad line a minute passes before the second player comes, so he joins a session that
    // has been losing messages for a while.
    player.Wait(GetParam() ? 60 : 2);
    SecondPlayer other(player, Address());
    other.DriveOff();
    // Each reload replaces his car. The bus comes last, so it is the one that both sides are
    // checked for.
    for (const char* id : {"van", "bike", "police", "pickup", "bus"}) {
        other.Do(
            [](Guest& he) {
                GameplayState::Instance()->SetMissionCarType(he.text);
                he.Loader().ReloadVehicle();
                he.WaitForLevel();
            },
            id);
    }
    // Waits first, so that the cars stand still and their positions can be compared though they
    // are asked for one after the other. A failed ASSERT in here leaves this lambda, not the test.
    auto expectBothCars = [&] {
        player.Wait(3);
        ASSERT_EQ(RoomCars::Cars().size(), 2u);
        ASSERT_EQ(other.Do([](Guest&) { return RoomCars::Cars().size(); }), 2u);
        const int me = Networking::myID();
        RoomCars::Car his = RoomCars::GetCarByOwner(other.Do([](Guest&) { return Networking::myID(); }));
        EXPECT_EQ(his->view->TemplatePath(), "Cars/Templates/bus/Normal/CarRemote");
        EXPECT_LT(Distance(his->Transform().Position(),
                           other.Do([](Guest& he) { return he.Car()->Transform().Position(); })),
                  0.1f);
        // Our number goes over by value: the guest looks up our car in his own game and sends back
        // its position.
        Vector3 seen = other.Do([me](Guest&) { return RoomCars::GetCarByOwner(me)->Transform().Position(); });
        EXPECT_LT(Distance(Car()->Transform().Position(), seen), 0.1f);
    };
    expectBothCars();

    // A goodbye that the line loses costs the ten seconds of a silent server.
    if (GetParam()) relay->losesNothing = true;
    // Begun before the server ends and fetched after it is back, so that he watches for the loss
    // while we go through our own. Do would block here until a loss that had not come yet.
    other.Begin([](Guest& he) {
        he.Expect("DisconnectByServerLogic");
        he.player.WaitFor("DisconnectedWindow");
        WaitForRoom(he.player);
    });
    Expect("DisconnectByServerLogic");
    const double ended = GameTime();
    server->End(SIGTERM);
    StartServer();
    player.WaitFor("DisconnectedWindow");
    if (GetParam()) relay->losesNothing = false;
    WaitForRoom(player);
    other.Finish();
    EXPECT_LT(GameTime() - ended, 10);
    expectBothCars();
}

TEST_F(LongWaitSessionTest, WhoPausesOrIsKilledKeepsHisSeat) {
    Begin();
    StartServer();
    player.KeepToWallClock();
    SecondPlayer master(player, Address());
    master.DriveOff();
    PressDrive();
    WaitForLevel();
    WaitForRoom(player);
    // Returns his number once both games show two cars. We wait for exactly one car under that
    // number, so neither a missing one nor an old one beside the new will do.
    auto comesBackAs = [&] {
        master.Do([](Guest& he) {
            WaitForRoom(he.player);
            he.player.WaitUntil("our car", [] { return RoomCars::Cars().size() == 2; });
        });
        int id = master.Do([](Guest&) { return Networking::myID(); });
        player.WaitUntil("his car", [&] { return RoomCars::GetCarCountByOwner(id) == 1; });
        player.Wait(1);
        EXPECT_EQ(RoomCars::Cars().size(), 2u);
        return id;
    };
    auto pause = [&](double seconds) {
        master.Do([](Guest&) { application.Pause(); });
        player.Wait(1);
        // He came first and was master. While he is away we have to take over, and that within a
        // second.
        EXPECT_TRUE(Networking::isMasterClient());
        player.Wait(seconds - 1);
        master.Do([](Guest&) { application.Resume(); });
    };
    pause(5);
    EXPECT_EQ(comesBackAs(), 1);
    // The new process uses the same data folder as the killed one, and he has to get his old
    // number 1 back.
    master.Restart();
    master.DriveOff();
    EXPECT_EQ(comesBackAs(), 1);
    pause(30);
    EXPECT_EQ(comesBackAs(), 1) << "an advert costs nobody his place";
}

TEST_F(LongWaitSessionTest, TheNinthPlayerGetsARoomOfHisOwn) {
    JoinAndDriveOff();
    // A SecondPlayer can be neither copied nor moved. A deque leaves those it holds in place as it
    // grows, where a vector would have to move them.
    std::deque<SecondPlayer> others;
    // Each has his car before the next one starts, so with us the last guest is the ninth player.
    for (int i = 0; i < 8; ++i) others.emplace_back(player, Address()).DriveOff();
    player.Wait(2);
    EXPECT_EQ(RoomCars::Cars().size(), 8u);
    // The last one sees his own car alone, and the next line makes sure that he is in a room and
    // not offline.
    EXPECT_EQ(others.back().Do([](Guest&) { return RoomCars::Cars().size(); }), 1u);
    EXPECT_FALSE(others.back().Do([](Guest&) { return Moment::PlaysOffline(); }));
}

// He sends well-formed messages about things that are not his, and sets wrong values on himself.
// None of it may reach the game's listeners or our car.
TEST_F(LongWaitSessionTest, AHostilePlayerChangesNothingForUs) {
    JoinAndDriveOff();
    player.Wait(1);
    const RoomCars::Car car = RoomCars::GetLocalCar();
    const Vector3 place = Car()->Transform().Position();
    SecondPlayer hostile(player, Address());
    hostile.DriveOff();
    player.Wait(1); // his new car says that its siren is off
    std::vector<int> heard;
    Subscription listening = Networking::onMessageReceived.Add(
        [&](int id, const auto&, const auto&, const auto&) { heard.push_back(id); });
    // The number of our view is captured by value, since a pointer to our car would mean nothing
    // in his process.
    hostile.Do([view = car->ViewID()](Guest&) {
        using Type = MultiplayerMessageType;
        constexpr auto others = Networking::NetworkTargets::Others;
        Networking::SendMessage(others, Type::RespawnMessage, view, Vector3{0, 500, 0},
                                Quaternion::Identity());
        Networking::SendMessage(others, Type::DestroyNetworkObject, view);
        Networking::SendMessage(others, Type::MaterialShaderMessage, "Main", "unlit");
        Networking::SendMessage(others, Type::MissionStartSetCounter, "all", 1.0f, "m1");
        // These are his own properties, so nobody stops him from setting them. Our side has to
        // drop a text where a number belongs, and his car stays in group 0.
        Networking::myPlayer()->SetPlayerProperty("#ViewGroup", "seven");
        Networking::myPlayer()->SetPlayerProperty("FacebookID", "../x");
    });
    player.Wait(2);
    ASSERT_TRUE(car);
    EXPECT_LT(CarDistanceTo(place), 0.1f);
    EXPECT_EQ(heard, std::vector<int>());
    EXPECT_EQ(RoomCars::GetCarByOwner(2)->viewGroup, 0);
    Handle<Image> avatar = Create("Avatar")->Add<Image>();
    // The id he gave himself contains a path. No request may be made with it, so no picture
    // appears in the two seconds after.
    PlayerProperties::SetAvatar(Networking::GetPlayer(2), avatar); // a request would fail, and be logged
    player.Wait(2);
    EXPECT_FALSE(PlayerProperties::GetAvatar(Networking::GetPlayer(2)));
}

} // namespace
} // namespace Lotmark::Multiplayer
