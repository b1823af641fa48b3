#include "engine/net/Network.h"
#include "engine/online/RoomClient.h"
#include "engine/online/Servers.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Application.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/MultiplayerSpawnHelper.h"
#include "game/multiplayer/windows/ConnectionWindows.h"
#include "game/world/roads/SpawnPoint.h"
#include "tests/app/flow/FlowTest.h"
#include "tests/support/ServerProcess.h"

namespace Lotmark::Multiplayer {
namespace {

using namespace engine;
namespace Networking = Nembrio::Networking;

class SessionTest : public FlowTest {
protected:
    static Networking::Value Mine(std::string_view key) {
        return Networking::myPlayer()->GetPlayerProperty(key);
    }

    void WaitForOwnCar(bool isOffline) {
        player.WaitUntil("a room and a car", [&] {
            return MultiplayerModule::OfflineMode() == isOffline && MultiplayerModule::GetLocalCar() &&
                   Car() && !ConnectionWindows::IsUp(ConnectionWindows::Reconnect);
        });
        EXPECT_EQ(CountCars(), 1u);
    }

    // Answers where he stands then.
    Vector3 DriveABit() {
        Vector3 from = Car()->Transform().Position();
        player.Hold("Throttle", 2);
        EXPECT_GT(CarDistanceTo(from), 1);
        return Car()->Transform().Position();
    }
};

TEST_F(SessionTest, WithoutAnAddressThePlayerNoticesNoRoom) {
    network.pretendConnected = false;
    DriveOff();
    EXPECT_EQ(Mine("#Name"), Networking::Value("Player 1"));
    EXPECT_EQ(Mine("#ViewGroup"), Networking::Value(0));
    EXPECT_EQ(MultiplayerModule::GetLocalCar()->Scene().Name(), "Town");

    AddLevel("first", "Docks");
    Play("first");
    Networking::Value alone = Mine("#ViewGroup");
    EXPECT_NE(alone, Networking::Value(0));
    GameplayCommands::SetVisibilityAndCollision(false);
    EXPECT_EQ(Mine("#ViewGroup"), Networking::Value(33));
    GameplayCommands::SetVisibilityAndCollision(true);
    EXPECT_EQ(Mine("#ViewGroup"), alone);

    Handle<CompoundVehicle> before = Car();
    application.Pause();
    application.Resume();
    MultiplayerModule::PrepareReconnecting();
    MultiplayerModule::Disconnect();
    player.Wait(3);
    EXPECT_TRUE(before && Car() == before);

    Networking::Value inMenu;
    Core::States()->SwitchState("menu", [&](const auto&) { inMenu = Mine("#ViewGroup"); });
    WaitForLevel();
    EXPECT_EQ(inMenu, Networking::Value(-1));
    WaitForOwnCar(true);
    EXPECT_EQ(MultiplayerModule::Cars.size(), 1u);
    EXPECT_FALSE(Core::UI()->GetWindow(ConnectionWindows::Reconnect));
}

TEST_F(SessionTest, AServerThatIsNotFoundLeavesTheGameAlone) {
    online::chosenServer = online::ServerAddress{.host = "rooms.invalid"};
    network.pretendConnected = true;
    network.pretendResolves = false;
    Begin();
    PressDrive();
    player.WaitUntil("the window", [&] { return player.Sees("room.playOffline"); });
    player.Wait(1);
    player.Picture("session/not-found");
    player.Press("TryAgain");
    player.Press("PlayOffline");
    WaitForLevel();
    WaitForOwnCar(true);
    DriveABit();
}

TEST_F(SessionTest, MessagesWithWrongValuesAreDropped) {
    using Type = MultiplayerMessageType;
    DriveOff();
    MultiplayerModule::Car car = MultiplayerModule::GetLocalCar();
    auto hear = [](Type id, Networking::Value first, Networking::Value second = {},
                   Networking::Value third = {}) {
        Networking::SendMessage(Networking::NetworkTargets::All, id, first, second, third);
    };
    Networking::myPlayer()->SetPlayerProperty("MissionLoaded", true);
    Networking::myPlayer()->SetPlayerProperty("#ViewGroup", "seven");
    hear(Type::DestroyNetworkObject, car->ViewID()); // it is not claimable
    hear(Type::PlayerHornMessage, car->ViewID(), "loud");
    hear(Type::MissionStartSetCounter, "all", 1.0f, "m1");
    hear(Type::MissionStartSetCounter, Networking::Value::Ints{7}, 1.0f, "m1");
    hear(Type::MaterialShaderMessage, 1, 2);
    player.Step(5);
    ASSERT_TRUE(car);
    EXPECT_FALSE(car->isHornOn);
    EXPECT_EQ(car->viewGroup, 0);
    EXPECT_EQ(Mine("MissionLoaded"), Networking::Value(true));

    hear(Type::MissionStartSetCounter, Networking::Value::Ints{7, 1}, 1.0f, "m1");
    EXPECT_EQ(Mine("MissionLoaded"), Networking::Value(false));
    hear(Type::AdjustGameMessage, Vector3(), Quaternion{0.5f, 0, 0, 0});
    EXPECT_EQ(car->view->rigidbodyForwardPrediction, 0.5f);
    Expect("#Name           \t->\tPlayer 1");
    hear(Type::SendDiagnosticMessage, {});

    // The car stands on the nearest point, which is also the first.
    std::vector<MultiplayerSpawnHelper::Point> points;
    for (float height : {0, 90, 40}) {
        points.push_back(Make<TrafficSystem::SpawnPoint>());
        points.back()->data = Make<TrafficSystem::TrafficPointData>();
        points.back()->data->cachedGlobalPosition = car->Transform().Position() + Vector3{0, height, 0};
    }
    auto freePoint = [&](Handle<RigidBody> own) {
        return MultiplayerSpawnHelper::GetCollisionFreeSpawnPoint(car->Transform().Position(),
                                                                  LayerMask::Of({"Vehicle"}), points, own);
    };
    EXPECT_EQ(freePoint(nullptr), points[2]);
    EXPECT_EQ(freePoint(Car()->Body()), points[0]);
}

// With ./serve beside the game.
class LongWaitSessionTest : public SessionTest {
protected:
    void StartServer() {
        int port = server ? server->Address().port : 0;
        server.emplace(folders.data / "server.key", Path(), port);
        online::chosenServer = server->Address();
    }

    void JoinAndDriveOff() {
        Begin();
        StartServer();
        player.KeepToWallClock();
        PressDrive();
        WaitForLevel();
        WaitForOwnCar(false);
    }

    std::optional<online::ServerProcess> server;
};

TEST_F(LongWaitSessionTest, ThePlayerDrivesOnWhenTheServerDies) {
    JoinAndDriveOff();
    server->End(SIGKILL);
    Expect("DisconnectByClientTimeout");
    DriveABit();
    Vector3 last;
    player.WaitUntil("the loss", [&] {
        if (Car()) last = Car()->Transform().Position();
        return !Car();
    });
    WaitForOwnCar(true);
    EXPECT_LT(CarDistanceTo(last), 1);
    player.Wait(1);
    EXPECT_TRUE(player.Sees("room.unreachable"));
    EXPECT_FALSE(Core::UI()->GetWindow(ConnectionWindows::Reconnect));
    player.Picture("session/offline");

    StartServer();
    player.Tap("Pause");
    player.WaitFor("UIGameplayMenu");
    player.Picture("session/panel");
    player.Press("Connect");
    WaitForOwnCar(false);
}

TEST_F(LongWaitSessionTest, ThePlayerComesBackAfterARestartOfTheServerAndAfterAPause) {
    JoinAndDriveOff();
    server->End(SIGTERM);
    StartServer();
    Expect("DisconnectByServerLogic");
    player.WaitFor("DisconnectedWindow");
    EXPECT_TRUE(ConnectionWindows::IsUp(ConnectionWindows::Reconnect));
    player.Picture("session/lost");
    WaitForOwnCar(false);
    EXPECT_FALSE(ConnectionWindows::IsUp(ConnectionWindows::Disconnected));
    player.Wait(0.5);
    Vector3 last = DriveABit();

    int actor = Networking::myID();
    application.Pause();
    EXPECT_FALSE(MultiplayerModule::IsConnected());
    application.Resume();
    WaitForOwnCar(false);
    EXPECT_EQ(Networking::myID(), actor);
    EXPECT_LT(CarDistanceTo(last), 5);
}

TEST_F(LongWaitSessionTest, AWrongKeyAndAClosedPortLeadOfflineEachWithItsMessage) {
    Begin();
    StartServer();
    (*online::chosenServer->key)[0] ^= 1;
    Expect("SecurityExceptionOnConnect");
    player.KeepToWallClock();
    PressDrive();
    player.WaitUntil("the message", [&] { return player.Sees("room.wrongKey"); });
    player.Picture("session/wrong-key"); // from now on there is a screen to take a screenshot of
    WaitForOwnCar(true);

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

// The guest of the next test, in a process of his own.
TEST_F(LongWaitSessionTest, DISABLED_Guest) {
    online::chosenServer = online::ServerAddress::Parse(std::getenv("SESSION_SERVER"));
    Begin();
    player.KeepToWallClock();
    PressDrive();
    WaitForLevel();
    for (const char* id : {"van", "bike", "truck", "pickup", "bus"}) {
        GameplayState::Instance()->SetMissionCarType(id);
        Loader().ReloadVehicle();
        WaitForLevel();
    }
    player.Wait(2);
    ASSERT_EQ(MultiplayerModule::Cars.size(), 2u);
    Vector3 hosts = MultiplayerModule::GetCarByOwner(1)->Transform().Position();
    Networking::myPlayer()->SetPlayerProperty("sees", hosts);
    Networking::myPlayer()->SetPlayerProperty("stands", Car()->Transform().Position());
    player.WaitUntil("his turn as master", [] { return Networking::isMasterClient(); });
    player.WaitUntil("the host's word",
                     [] { return !Networking::GetPlayer(1)->GetPlayerProperty("done").IsNone(); });
    player.Wait(1);
    EXPECT_EQ(MultiplayerModule::Cars.size(), 2u);
}

TEST_F(LongWaitSessionTest, TwoPlayersHaveEachOthersCarAlsoAfterTheMastersPause) {
    JoinAndDriveOff();
    Car()->PlaceAt(PlaceOf("Home") + Car()->Transform().Rotation() * Vector3{0, 0, 8},
                   Car()->Transform().Rotation());
    setenv("SESSION_SERVER", server->Address().Text().c_str(), true);
    int guest = fork();
    if (guest == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        execl("/proc/self/exe", "guest", "--gtest_also_run_disabled_tests", "--gtest_filter=*.DISABLED_Guest",
              nullptr);
        _exit(127);
    }
    auto told = [](std::string_view key) {
        return MultiplayerModule::GetCustomData<Vector3>(Networking::GetPlayer(2), key);
    };
    player.WaitUntil(
        "the guest", [&] { return told("stands") != Vector3(); }, 120);
    ASSERT_EQ(MultiplayerModule::Cars.size(), 2u);
    MultiplayerModule::Car his = MultiplayerModule::GetCarByOwner(2);
    EXPECT_EQ(his->view->TemplatePath(), "Cars/Templates/bus/Normal/CarRemote");
    EXPECT_LT(Distance(his->Transform().Position(), told("stands")), 0.1f);
    EXPECT_LT(Distance(Car()->Transform().Position(), told("sees")), 0.1f);

    application.Pause();
    application.Resume();
    WaitForOwnCar(false);
    EXPECT_EQ(Networking::myID(), 1);
    EXPECT_FALSE(Networking::isMasterClient());
    EXPECT_EQ(MultiplayerModule::Cars.size(), 2u);
    Networking::myPlayer()->SetPlayerProperty("done", true);
    int status = -1;
    player.WaitUntil("the guest's end", [&] { return waitpid(guest, &status, WNOHANG) != 0; });
    EXPECT_EQ(status, 0);
}

} // namespace
} // namespace Lotmark::Multiplayer
