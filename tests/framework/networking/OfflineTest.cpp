/*
 * Runs the networking in this one process, with a single player at most, and checks what a game
 * sees of it: defaults without a connection, events, the clock, ownership of objects, inputs,
 * replays and received states. Time passes when a test runs frames, so seconds here are game time
 * and not wall time. A text given to Expect stands ahead of the call that logs it. Most tests
 * begin with ConnectAndStart, because boxes and inputs need a room and a running game.
 */
#include "engine/online/RoomClient.h"
#include "engine/physics/RigidBody.h"
#include "framework/networking/IConnection.h"
#include "framework/networking/NetworkGameTime.h"
#include "framework/networking/NetworkingInput.h"
#include "framework/networking/connection/VeltranPlayerInstance.h"
#include "framework/networking/messages/Records.h"
#include "tests/framework/networking/NetworkTest.h"

namespace Nembrio::Networking {

using namespace engine;
using Offline = NetworkTest;
using Texts = std::vector<std::string>;

TEST_F(Offline, WithoutAConnectionQuestionsGetDefaultsAndCommandsWarn) {
    EXPECT_EQ(myID(), -1);
    EXPECT_EQ(timestamp(), 0);
    EXPECT_TRUE(players().empty() && viewsList().empty() && !myPlayer() && !Client());
    EXPECT_FALSE(SetRoomProperty("a", 1));
    // One text for each of the three commands that follow. Disconnect logs another spelling, so it
    // can't share this loop.
    for (int i = 0; i < 3; ++i) Expect("No connection avalible");
    SendMessage(NetworkTargets::All, 14004);
    Networking::StartGame();
    EXPECT_FALSE(CreateBox("Posed"));
    Expect("No connection available");
    Disconnect();
}

TEST_F(Offline, OnePlayerGetsARoomAClockAndHisOwnMessages) {
    Texts heard;
    // The handlers write to `heard`; the array is declared after it and is therefore destroyed
    // before it.
    Subscription kept[] = {
        ConnectionStateChangedEvent.Add(
            [&](auto, ConnectionStatus to) { heard.push_back(Format("status {0}", int(to))); }),
        PlayerConnectedEvent.Add(
            [&](auto& player) { heard.push_back(Format("player {0}", player->actorID())); }),
        StartGameReceivedEvent.Add(
            [&](StartGameMode mode) { heard.push_back(Format("start {0}", int(mode))); }),
        onMessageReceived.Add([](int, auto&, auto&, auto&) { throw std::runtime_error("a faulty handler"); }),
        onMessageReceived.Add([&](int id, const Value& text, auto&, auto&) {
            heard.push_back(Format("{0} {1} from {2}", id, text.Or<std::string>(""), Sender()));
        }),
        DisconnectedEvent.Add([&](const std::string& reason) { heard.push_back(reason); })};
    allowConnectAfterGameStart = true;
    ConnectUsingVeltran("app", "test");
    // A second connect while the first is under way must change nothing: the list below has each
    // status and the player just once.
    ConnectUsingVeltran("app", "another");
    RunFrames(3);
    Networking::StartGame();
    // No frame runs after StartGame, so "start 0" has to come from within that call. The exchange
    // empties the list for the next check.
    EXPECT_EQ(std::exchange(heard, {}), (Texts{"status 1", "status 2", "player 1", "status 3", "start 0"}));
    EXPECT_TRUE(isMasterClient() && GetMasterClient() == myPlayer());

    // The handler that throws was added ahead of the one that records. The message must still
    // reach the second, with the error merely logged.
    Expect("a faulty handler");
    SendMessage(NetworkTargets::All, true, 14004, "race");
    EXPECT_EQ(std::exchange(heard, {}), Texts{"14004 race from 1"});
    // Others leaves out the sender, and nobody else is here. So this adds no text, and the last
    // list begins with "status 0".
    SendMessage(NetworkTargets::Others, 14004, "race");
    // 600 frames of 1/60 s are 10 s; the tolerance is a little more than one frame.
    RunFrames(600, 1 / 60.0);
    EXPECT_NEAR(timestamp(), 10, 0.02);
    EXPECT_EQ(GetRoomProperty(StartGameTimeKey), Value(connection()->gameTime().startGameTime()));

    // The reference outlives the connection: afterwards his properties can still be read but no
    // longer set.
    Ref<IPlayer> me = myPlayer();
    me->SetPlayerProperty("name", "Ada");
    RunFrames(5);
    Disconnect();
    EXPECT_EQ(heard, (Texts{"status 0", "manual disconnect"}));
    EXPECT_EQ(me->GetPlayerProperty("name"), Value("Ada"));
    EXPECT_FALSE(me->SetPlayerProperty("name", "Bo"));
}

TEST_F(Offline, TheClockCountsAcrossTheWrapOfTheServersTime) {
    ConnectAndStart();
    // Unsigned, so that going below zero wraps round, where a signed overflow would be undefined.
    // From this start to now is 0x7fffffff ms, the most that 32 signed bits hold: 2147483.647 s.
    auto halfRoundAgo = std::uint32_t(connection()->GetServerTime()) - 0x7fff'ffffu;
    connection()->gameTime().GameStart(std::int32_t(halfRoundAgo));
    EXPECT_NEAR(timestamp(), 2'147'483.647, 1e-6);
    RunFrames();
    // One frame adds 20 ms. The difference 2147483667 no longer fits and reads as -2147483629 ms,
    // so the clock jumps from its greatest value to about its least.
    EXPECT_NEAR(timestamp(), -2'147'483.629, 0.002);
}

TEST_F(Offline, ObjectsKnowTheirOwnersAndEndWithTheirViews) {
    ConnectAndStart();
    Handle<NetworkingView> own = CreateBox("Predicted", false, "Remote");
    Handle<NetworkingView> scene = CreateBox("Posed", true);
    // 1001 is the first id of player 1, as 2001 is that of player 2 in the tests with peers.
    EXPECT_TRUE(own->viewID() == 1001 && own->isMine() && !own->isScene());
    EXPECT_EQ(own->TemplatePath(), "Boxes/PredictedRemote");
    // Objects of the scene have owner 0 and are controlled by the master, here the lone player.
    // That is why control and ownership are asked separately.
    EXPECT_TRUE(scene->ownerID() == 0 && scene->isScene() && scene->isControlledByMe() && !scene->isMine());
    // A missing variant is logged and the plain box is created instead; a missing box gives null.
    Expect("has no variant 'Remote'");
    EXPECT_EQ(CreateBox("Still", true, "Remote")->TemplatePath(), "Boxes/Still");
    Expect("Can't load object at path 'Boxes/Nope'.");
    EXPECT_FALSE(CreateBox("Nope"));
    Handle<NetworkingView> badge = CreateBox("Badge");
    RunFrames(2);
    EXPECT_FALSE(own->myRigidbody->IsKinematic());
    EXPECT_EQ(badge->Get<VeltranCore::VeltranPlayerInstance>()->myPlayer(), myPlayer());
    EXPECT_TRUE(badge->GetAbove<IConnection>());

    for (const auto& [id, view] : viewsList()) {
        if (view->isScene()) Client()->Destroy(id);
    }
    for (int i = 0; i < 100; ++i) { // more than a player may have at once
        // The object is destroyed directly and not through the client, so the end of its view has
        // to give back the id. Otherwise the ids would run out before the hundredth box.
        CreateBox("Replayed")->Object().Destroy();
        RunFrames(3);
    }
    EXPECT_FALSE(scene);
    // Of the four views before the loops, two were of the scene and are destroyed. `own` and
    // `badge` remain, and the room's table of owners must agree.
    EXPECT_EQ(viewsList().size(), 2u);
    EXPECT_EQ(Client()->Current()->owners.size(), 2u);
    Disconnect();
    RunFrames();
    EXPECT_FALSE(own || badge);
}

TEST_F(Offline, InputsRunOnceAndInTheirTime) {
    std::vector<int> run;
    Subscription kept =
        executeInput.Add([&](auto&, auto& input) { run.push_back(input.GetCompressedInput()); });
    ConnectUsingVeltran("app", "test");
    // Moves the clock well away from where a new game begins, so that the first input carries a
    // time that doesn't fit the game's clock. It must still run once, and before the second.
    RunSeconds(5);
    AddInput(Make<NumberInput>(1)); // by the server's own clock, which the start is about to replace
    RunFrames();
    Networking::StartGame();
    AddInput(Make<NumberInput>(2));
    RunFrames(3);
    EXPECT_EQ(std::exchange(run, {}), (std::vector{1, 2}));

    // A queue of the test's own, which no frame empties.
    NetworkingInput queue;
    auto add = [&](int number, float secondsAhead) {
        Ref<NumberInput> input = Make<NumberInput>(number);
        input->executeTimestamp = float(timestamp()) + secondsAhead;
        queue.RegisterInput(input);
    };
    add(3, 0.1f), add(4, 0.2f), add(5, 2.1f);
    // The input 2.1 s ahead is turned away as too far in the future; the other two stay.
    EXPECT_EQ(queue.input().size(), 2u);
    EXPECT_EQ(queue.GetLastInput()->GetCompressedInput(), 0);
    RunSeconds(0.3);
    add(6, 0.1f);
    // Both 3 and 4 are due by now, and the later one is taken while the earlier is passed over. 6
    // still lies 0.1 s ahead, so the next call finds nothing.
    EXPECT_EQ(queue.TakeDue()->GetCompressedInput(), 4);
    EXPECT_FALSE(queue.TakeDue());
    for (int i = 0; i < 1000; ++i) add(7, 1);
    // The queue is capped, so a flood can't make it grow: 6 and the thousand new ones end at 64.
    EXPECT_EQ(queue.input().size(), 64u);
}

TEST_F(Offline, AReplayUsesTheInputsOfItsTimeAndCoversASecondAtMost) {
    ConnectAndStart();
    Handle<NetworkingView> view = CreateBox("Replayed");
    // `inputs` has to hold the steps of the replay and nothing else, so the view is kept from
    // working in the frames. PredictObjectData answers all the same.
    view->SetEnabled(false);
    std::vector<int> inputs;
    view->calculatePhysics = [&](NetworkObjectData state, const Ref<NetworkInputData>& input, float seconds) {
        inputs.push_back(input->GetCompressedInput());
        state.position.z += 100 * seconds;
        return state;
    };
    RunFrames(1, 0.03);
    AddInput(Make<NumberInput>(7));
    RunFrames(1, 0.02);
    EXPECT_NEAR(view->PredictObjectData().position.z, 5, 0.11);
    // The replay covers 0.05 s in three steps, and 100 a second for that time gives 5. Input 7
    // came after 0.03 s, so the first two steps use the empty input.
    EXPECT_EQ(inputs, (std::vector{0, 0, 7}));
    RunSeconds(60);
    // Without the limit of a second the box would be about 6000 away.
    EXPECT_NEAR(view->PredictObjectData().position.z, 100, 0.01);
}

TEST_F(Offline, SnapshotsThatCannotBeTrueAreDropped) {
    ConnectAndStart();
    Handle<NetworkingView> view = CreateBox("Predicted");
    Vector3 place{5, 0, 0}, none;
    Quaternion turn{0, 2, 0, 0};
    // Each entry breaks one rule: five values of the right kinds, a place within bounds, a speed
    // within bounds, and a rotation with a usable length. The square of 3e38 overflows a float, so
    // that length is infinite.
    std::pair<const char*, online::Values> wrong[] = {
        {"too few", {1.0f, place, turn}},
        {"too many", {1.0f, place, turn, none, none, none}},
        {"another kind", {1, place, turn, none, none}},
        {"too far", {1.0f, Vector3{0, 100'001, 0}, turn, none, none}},
        {"too fast", {1.0f, place, turn, Vector3{201, 0, 0}, none}},
        {"no rotation", {1.0f, place, Quaternion{0, 0, 0, 0}, none, none}},
        {"an endless rotation", {1.0f, place, Quaternion{3e38f, 0, 0, 0}, none, none}}};
    for (const auto& [name, snapshot] : wrong) {
        view->ReadSnapshot(snapshot);
        // CreateBox places a box at (0, 1, 0), so this position means that nothing was taken over.
        EXPECT_EQ(view->LastObjectData().position, Vector3::Up()) << name;
    }
    view->ReadSnapshot({1.0f, place, turn, none, none});
    EXPECT_EQ(view->LastObjectData().position, place);
    // A rotation of length 2 is accepted and scaled to length 1.
    EXPECT_EQ(view->LastObjectData().rotation, (Quaternion{0, 1, 0, 0}));
}

TEST_F(Offline, AStateMayComeAsARecord) {
    ConnectAndStart();
    Messages::NetworkViewSyncData record;
    record.position = {5, 0, 0};
    record.rotation = {0, 1, 0, 0};
    record.velocity = {0, 0, 20};
    record.timestamp = 3;
    for (const char* name : {"Predicted", "Posed"}) {
        Handle<NetworkingView> view = CreateBox(name);
        view->NetworkViewSyncDataReceived(record);
        const NetworkObjectData& state = view->LastObjectData();
        EXPECT_EQ(state.position, record.position);
        EXPECT_EQ(state.rotation, record.rotation);
        EXPECT_EQ(state.sendTimestamp, 3);
        // A view that predicts by its rigid body takes the velocity over; in another mode it stays
        // 0, although the record has 20.
        EXPECT_EQ(state.velocity.z, view->syncMode == SyncMode::RigidbodyPrediction ? 20 : 0);
    }
}

TEST_F(Offline, TheConnectionEndsWithTheServicesAndOnQuitting) {
    StartCore();
    ConnectAndStart();
    Handle<NetworkingView> box = CreateBox("Posed", true);
    RestartCore();
    RunFrames();
    EXPECT_FALSE(connection() || box);
    // Connecting must work again after the restart; quitting then has to end this second
    // connection too.
    ConnectAndStart();
    application.Quit();
    RunFrames();
    EXPECT_FALSE(connection());
}

} // namespace Nembrio::Networking
