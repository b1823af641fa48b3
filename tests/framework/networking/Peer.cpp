/*
 * Lets a test run further players as processes of its own and steer them by text. Peer starts the
 * running test program again with a filter for one test, in which PeerProcess::Run takes orders
 * from a socket and runs frames in turn. Answer replies to questions and hands commands on to
 * Obey, and each order gets one reply, empty for a command, so that Do can wait for it. Events are
 * counted by text in `heard` as they come, and a test asks for the counts later.
 */
#include "tests/framework/networking/Peer.h"

#include "engine/online/RoomClient.h"
#include "engine/online/Servers.h"
#include "engine/physics/RigidBody.h"
#include "framework/networking/NetworkingInput.h"
#include "framework/networking/matchmaking/MatchmakingSetup.h"
#include "tests/framework/networking/NetworkTest.h"

#include <csignal>
#include <iomanip>
#include <poll.h>
#include <spawn.h>
#include <sstream>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Nembrio::Networking {

using namespace engine;

namespace {

constexpr int OrderLine = 100; // the descriptor on which a peer listens

// None once the other end is gone.
std::optional<std::string> ReceiveText(int line) {
    // The socket keeps messages apart, so one call takes one whole text, of up to 64 KiB.
    std::string text(1 << 16, '\0');
    ssize_t size = recv(line, text.data(), text.size(), 0);
    // The last byte is the zero that SendText adds: "hi" comes as three bytes. Thanks to it an
    // empty answer is still one byte long and isn't mistaken for the end of the line, where recv
    // gives 0.
    return size > 0 ? std::optional(text.substr(0, std::size_t(size) - 1)) : std::nullopt;
}

void SendText(int line, const std::string& text) {
    // Without MSG_NOSIGNAL, writing to a peer that has died would end the whole test program with
    // SIGPIPE. This way the ReceiveText that follows in Do notices it.
    send(line, text.c_str(), text.size() + 1, MSG_NOSIGNAL);
}

template <class T = int>
T Next(std::istream& words) {
    // A word that is left out reads as 0 or as an empty text, so "scene Posed" asks for no
    // variant.
    T value{};
    if constexpr (std::is_same_v<T, std::string>) {
        // Takes a plain word, or a text in double quotes that may contain spaces.
        words >> std::quoted(value);
    } else {
        words >> value;
    }
    return value;
}

// The other side of `Peer`.
class PeerProcess : public NetworkTest {
protected:
    void Run();

private:
    void Listen();
    void Watch(Handle<INetworkingView> view);
    std::string Answer(const std::string& order, std::istream& words);
    void Obey(const std::string& order, std::istream& words);
    void ConnectByQueries(std::istream& words);
    void Churn();

    // An unknown id throws and so ends this process; the asking test learns of it in Do.
    static Handle<NetworkingView> View(int id) { return As<NetworkingView>(viewsList().at(id)); }

    std::vector<Subscription> kept;
    std::map<std::string, int> heard;
    std::map<int, NetworkObjectData> states; // the last that each view has told
    double inputRanAt = 0;
    bool isStalled = false; // he runs no frames, but his link lives
    bool isChurning = false;
    // The ids of the boxes that Churn has made, oldest first.
    std::deque<int> churned;
    double lastChurn = 0; // seconds
};

void PeerProcess::Run() {
    folders.data = getenv("PEER_DATA");
    // Preferences lie in the peer's own folder. Peers don't share them, and a peer launched again
    // finds his old ones.
    preferences.Open(folders.data / "preferences");
    online::chosenServer = online::ServerAddress::Parse(getenv("PEER_SERVER"));
    allowConnectAfterGameStart = true;
    syncObjectTimeout = 20;
    // The handlers have to be in place before the first order can connect, or the counts would
    // lack early events.
    Listen();
    for (double last = WallSeconds();;) {
        pollfd waiting = {OrderLine, POLLIN, 0};
        // Waits up to 10 ms for an order, which also sets the pace of the frames while nobody
        // asks.
        if (poll(&waiting, 1, 10) > 0) {
            std::optional<std::string> order = ReceiveText(OrderLine);
            // The test has gone, so the peer ends at once, without destructors or a test report.
            if (!order) _exit(0);
            std::istringstream words(*order);
            SendText(OrderLine, Answer(Next<std::string>(words), words));
        }
        if (isChurning) Churn();
        double now = WallSeconds();
        // A frame gets the wall time since the last one, which keeps this player's clock in step
        // with the other processes.
        if (!isStalled) Frame::Run(now - std::exchange(last, now));
    }
}

void PeerProcess::Listen() {
    auto hear = [this](auto& event, auto handler) { kept.push_back(event.Add(handler)); };
    hear(PlayerConnectedEvent, [](const Ref<IPlayer>& player) {
        // Reacts to his own arrival and not to that of others, so the game isn't started again for
        // each guest. In another connection mode nothing is started here.
        if (player == myPlayer() && isMasterClient() && connectionMode() == ConnectionMode::Veltran)
            Networking::StartGame();
    });
    hear(StartGameReceivedEvent, [this](StartGameMode mode) {
        ++heard[Format("start {0}", int(mode))];
        // The master has the objects already; anyone else has to sync them, which `synced` or
        // `sync failed` then reports.
        isMasterClient() ? FlushCommands() : SyncObjects();
    });
    hear(syncFinished, [this](bool succeeded) { ++heard[succeeded ? "synced" : "sync failed"]; });
    hear(MatchmakingSuccessEvent, [this] { ++heard["match"]; });
    hear(DisconnectedEvent, [this](const std::string& reason) { ++heard[reason]; });
    hear(onMessageReceived,
         [this](int id, auto&, auto&, auto&) { ++heard[Format("{0} from {1}", id, Sender())]; });
    hear(executeInput, [this](const Ref<IPlayer>& player, const NetworkInputData& input) {
        ++heard[Format("input {0} of {1}", input.GetCompressedInput(), player->actorID())];
        // How late the input ran, in seconds; below zero would be too early.
        inputRanAt = timestamp() - input.executeTimestamp;
    });
    hear(ObjectInstantiatedEvent, [this](Handle<INetworkingView> view) { Watch(view); });
}

void PeerProcess::Watch(Handle<INetworkingView> view) {
    view->gainControl.Add(view.Get(), [this] { ++heard["gain"]; });
    // The id is copied, since it's the key under which the states are kept.
    view->setPosition.Add(view.Get(), [this, id = view->viewID()](const NetworkObjectData& state) {
        // Counts changes of position, so a box at rest that keeps sending adds nothing. The state
        // is stored either way.
        if (state.position != states[id].position) ++heard[Format("state {0}", id)];
        states[id] = state;
    });
}

std::string PeerProcess::Answer(const std::string& order, std::istream& words) {
    using std::to_string;
    if (order == "heard") {
        // What was heard may contain spaces, as in "input 7 of 1", so the whole rest of the order
        // is the key.
        std::string what;
        std::getline(words >> std::ws, what);
        return to_string(heard[what]);
    }
    if (order == "id") return to_string(myID());
    if (order == "status") return to_string(int(connectionState()));
    if (order == "players") return to_string(players().size());
    if (order == "room") return Client() && Client()->Current() ? Client()->Current()->name : "";
    if (order == "table") return to_string(Client()->Current()->owners.size());
    if (order == "syncing") return to_string(syncInProgress());
    // Wall time is common to the processes, so this difference doesn't depend on the moment of
    // asking. Two players' clocks can be compared although they are asked one after the other.
    if (order == "clock") return to_string(timestamp() - WallSeconds());
    if (order == "delay") return to_string(inputDelay());
    if (order == "lateness") return to_string(inputRanAt);
    if (order == "inputs") return to_string(GetPlayer(Next(words))->input().input().size());
    if (order == "objects") return to_string(scenes.FindAll<RigidBody>(true).size());
    // Numbers with a fraction come with six decimals; a test that compares the text has to write
    // 80.000000.
    if (order == "x") return to_string(View(Next(words))->Transform().Position().x);
    // A view that has told nothing yet reads as a default state.
    if (order == "told") return to_string(states[Next(words)].position.x);
    if (order == "predicted") return to_string(states[Next(words)].predictedPosition.x);
    if (order == "kinematic") return to_string(View(Next(words))->myRigidbody->IsKinematic());
    if (order == "active") return to_string(View(Next(words))->Object().IsActive());
    if (order == "controls") {
        return to_string(
            std::ranges::count_if(viewsList(), [](auto& entry) { return entry.second->isControlledByMe(); }));
    }
    if (order == "views") {
        std::string all;
        // Tests compare the lists of two peers as text, and search them for whole entries, for
        // which the semicolon marks the end.
        for (const auto& [id, view] : viewsList())
            all += Format("{0} {1} of {2};", id, View(id)->TemplatePath(), view->ownerID());
        return all;
    }
    if (order == "own" || order == "scene") {
        auto name = Next<std::string>(words);
        Handle<NetworkingView> view = CreateBox(name, order == "scene", Next<std::string>(words));
        return to_string(view ? view->viewID() : -1);
    }
    Obey(order, words);
    return "";
}

void PeerProcess::Obey(const std::string& order, std::istream& words) {
    if (order == "connect") return ConnectUsingVeltran("app", "test", Next<std::string>(words));
    if (order == "enter")
        return ConnectUsingVeltranToRoomRegion("app", "test", Next<std::string>(words), "eu");
    if (order == "match") return ConnectUsingMatchmaking("app", "eu", Next<std::string>(words), 2);
    if (order == "query") return ConnectByQueries(words);
    if (order == "reconnect") return Reconnect();
    if (order == "disconnect") return Disconnect();
    if (order == "drop") return Disconnect("", true);
    // The cast to void lets an assignment stand in a return of a void method.
    if (order == "seat") return void(slotReservationTimeInSeconds = Next(words));
    if (order == "reconnecting") return void(allowReconnecting = true);
    if (order == "stall") return void(isStalled = true);
    if (order == "churn") return void(isChurning = Next(words));
    if (order == "input") return AddInput(Make<NumberInput>(Next(words)));
    // The orders from here on begin with the id of a view. One without an id belongs above this
    // line.
    Handle<NetworkingView> view = View(Next(words));
    if (order == "push") return view->Get<RigidBody>()->SetVelocity({Next<float>(words), 0, 0});
    if (order == "put") return view->Transform().SetPosition({Next<float>(words), 0, 0});
    if (order == "switch") return view->SetNetworkActive(Next(words));
    if (order == "transfer") return Client()->Transfer(view->viewID(), Next(words));
    throw std::invalid_argument("no such order: " + order);
}

// The number and text of an own room, then the queries: "text" with a value, or "range" with two.
void PeerProcess::ConnectByQueries(std::istream& words) {
    using enum PARAMETER_ID;
    MatchmakingSetup setup("bucket");
    setup.SetParameter(C0, Next(words));
    setup.SetParameter(C1, Next<std::string>(words));
    // Ends when the words run out. "0 c 0.2 range 20 30 0.2 range 3 7" is a room with 0 and "c",
    // then two queries of 0.2 s each.
    for (float seconds; words >> seconds;) {
        MatchmakingQuery query(seconds);
        bool isText = Next<std::string>(words) == "text";
        // Braces evaluate from left to right, so the lower bound is read before the upper. In the
        // parentheses of a call the order would be open.
        query.AddParamCondition(isText ? ParamCondition{C1, Next<std::string>(words)}
                                       : ParamCondition{C0, Next(words), Next(words)});
        setup.AddMatchmakingQuery(query);
    }
    ConnectUsingCustomMatchmaking("app", "test", 2, setup);
}

// The oldest of ten goes, and a new one comes: on any machine within the 200 messages a second that the
// server takes from a player.
void PeerProcess::Churn() {
    constexpr double pause = 0.02; // seconds
    // At most 50 rounds a second, each with one creation and, from the eleventh box on, one
    // destruction.
    if (WallSeconds() - lastChurn < pause) return;
    lastChurn = WallSeconds();
    // Two frames in three choose "Still" and the third "Posed", so both kinds come and go.
    churned.push_back(CreateBox(Clock::FrameCount() % 3 ? "Still" : "Posed", true)->viewID());
    if (churned.size() <= 10) return;
    Client()->Destroy(churned.front());
    churned.pop_front();
}

} // namespace

TEST_F(PeerProcess, TakesOrders) {
    // In an ordinary run of all tests the variable isn't set, and the test passes without doing
    // anything.
    if (getenv("PEER_SERVER")) Run();
}

double WallSeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void Pass(double seconds) {
    std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
}

Peer::Peer(std::string server, std::filesystem::path data)
    : server(std::move(server)), data(std::move(data)) {
    Launch();
}

void Peer::Launch() {
    int ends[2];
    // SOCK_SEQPACKET keeps one order to one message. SOCK_CLOEXEC keeps both ends out of the peers
    // started later, which would otherwise hold this line open.
    Check(socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends) == 0, "no line to a peer");
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // The copy made by dup2 lacks the close-on-exec flag, so the child keeps it under the number
    // that Run listens on.
    posix_spawn_file_actions_adddup2(&actions, ends[1], OrderLine);
    std::string program = std::filesystem::read_symlink("/proc/self/exe");
    std::string filter = "--gtest_filter=PeerProcess.TakesOrders", brief = "--gtest_brief=1";
    std::string settings[] = {"PEER_SERVER=" + server, "PEER_DATA=" + data.string(),
                              "TMPDIR=" + data.string()};
    char* arguments[] = {program.data(), filter.data(), brief.data(), nullptr};
    // The peer gets these three settings and nothing of the test's own environment.
    char* environment[] = {settings[0].data(), settings[1].data(), settings[2].data(), nullptr};
    MakeFolder(data);
    Check(posix_spawn(&process, program.c_str(), &actions, nullptr, arguments, environment) == 0, "no peer");
    posix_spawn_file_actions_destroy(&actions);
    // While this process kept the child's end open, recv would not report the death of the peer,
    // and Do would wait forever.
    close(ends[1]);
    line = ends[0];
}

std::string Peer::Do(const std::string& order) {
    SendText(line, order);
    // Waits without limit, so a frozen peer must not be asked anything until he is killed and
    // launched again.
    std::optional<std::string> answer = ReceiveText(line);
    if (!answer) throw std::runtime_error("the peer has died of: " + order);
    return *answer;
}

bool Peer::Awaits(const std::string& order, const std::string& answer, double seconds) {
    for (double end = WallSeconds() + seconds; WallSeconds() < end; Pass(0.02)) {
        if (Do(order) == answer) return true;
    }
    // Asks once more, so that the log shows what stood in the way.
    std::cerr << order << " still gives: " << Do(order) << "\n";
    return false;
}

void Peer::Freeze() {
    // A frozen process sends nothing at all, whereas one that stalls still keeps up his link and
    // takes orders.
    kill(process, SIGSTOP);
}

void Peer::Kill() {
    // Makes Kill repeatable, as the destructor calls it again. It matters, for kill with process 0
    // would hit the whole process group of the test.
    if (!process) return;
    kill(process, SIGKILL);
    // Collects the dead process, which would otherwise remain as a zombie.
    waitpid(std::exchange(process, 0), nullptr, 0);
    close(line);
}

} // namespace Nembrio::Networking
