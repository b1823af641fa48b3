/*
 * Lets several clients meet in rooms: offline, over a pretended line with its own clock, or
 * through relays to a real server process. Begin chooses the stage, Add, Connect and Enter bring
 * in players, and Step moves time on before the players who are not frozen read and update. Run
 * and Await loop over Step, so without them a test sees just what a client does at once. What a
 * player hears is kept in order, for tests to compare.
 */
#pragma once

#include "engine/online/RoomClient.h"
#include "engine/online/Servers.h"
#include "tests/support/EngineTest.h"
#include "tests/support/PretendedLine.h"
#include "tests/support/ServerProcess.h"
#include "tests/support/UdpRelay.h"

#include <list>
#include <utility>

namespace engine::online {

using namespace std::chrono_literals;
using Lines = std::vector<std::string>;

inline const Path OpenRights = "tests/engine/online/open-rights.json";
// In milliseconds: an empty room lasts ten seconds, the seat of a lost player five.
inline const RoomOptions KeepsSeats{.emptyRoomLife = 10'000, .seatTime = 5'000};

// A client who writes down what he hears.
struct TestPlayer : RoomClient {
    explicit TestPlayer(Path keyFile) : keyFile(std::move(keyFile)) {
        Note(Joined, "joined");
        Note(Left, "left");
        Note(JoinFailed, "join failed");
        Note(RandomJoinFailed, "no room");
        Note(PlayerJoined, "came");
        Note(PlayerLeft, "went");
        Note(ActivityChanged, "activity");
        Note(MasterChanged, "master");
        Note(OwnerChanged, "owner");
        Note(UnobservedViewDestroyed, "destroyed");
        On(Disconnected, [this](Cause cause) { heard.emplace_back(NameOf(cause)); });
        On(PropertyChanged, [this](Actor, const std::string& key, const Value&) { heard.push_back(key); });
        On(Called, [this](const std::string&, const Values& values) { messages.push_back(values); });
        // Wrapped in a list, so that calls and events lie in one sequence; the event's code is not
        // kept.
        On(Raised, [this](std::uint8_t, const Value& value) { messages.push_back({value}); });
    }

    // The subscription stays with the player, who outlives the variables of the test body. A
    // handler that captures those by reference must not be dispatched after the body has ended.
    void On(auto& event, auto handler) { subscriptions.push_back(event.Add(handler)); }
    void Note(auto& event, std::string word) {
        // Appends the event's numbers to the word: view 2 passing from 0 to 3 gives "owner 2 3 0".
        On(event, [this, word](auto... numbers) {
            heard.push_back((word + ... + (" " + std::to_string(numbers))));
        });
    }
    Lines TakeHeard() { return std::exchange(heard, {}); }

    Path keyFile;
    std::shared_ptr<LinkCarrier> carrier; // on the pretended line
    std::optional<UdpRelay> relay;        // to a real server
    bool isFrozen = false;                // runs no frames
    bool isDeaf = false;                  // reads nothing
    Lines heard;
    std::vector<Values> messages;
    std::vector<Subscription> subscriptions;
};

enum class Stage { Offline, Pretended, Served };

// Players and their server, in one of the three ways in which they can meet.
class RoomTest : public EngineTest {
protected:
    // A test that does not call this stays offline. The start time counts on the pretended line
    // alone; with a real server the faults wait until Dial hands them to a relay.
    void Begin(Stage where, const LineFaults& given = {}, const Path& rightsFile = OpenRights,
               Time start = 1h) {
        stage = where;
        faults = given;
        rights = rightsFile;
        if (stage == Stage::Pretended) line.emplace(faults, rights, start);
        if (stage == Stage::Served) process.emplace(folders.data / "server.key", rights);
    }

    Time Now() const {
        if (stage == Stage::Offline) return Time(std::int64_t(Clock::UnscaledTime() * 1e6));
        return line ? line->now : SteadyNow();
    }

    void Step() {
        if (stage == Stage::Offline) RunFrames(1, 0.01);
        if (stage == Stage::Pretended) line->Run(10ms);
        if (stage == Stage::Served) std::this_thread::sleep_for(2ms);
        for (TestPlayer& player : players) {
            if (player.isFrozen) continue;
            // Reads until nothing is left, before the update. isDeaf is asked anew each time, so a
            // handler can stop the reading midway.
            while (!player.isDeaf && player.Dispatch()) {
            }
            player.Update();
        }
    }
    // Whole steps are taken, so it may overshoot: 15 ms on the pretended line become two steps of
    // 10 ms.
    void Run(Time duration) {
        for (Time end = Now() + duration; Now() < end;) Step();
    }
    // Asks before the first step, so no time passes if the condition holds already. After 30 s on
    // the stage's clock it throws and names the caller's line, which the default argument
    // supplies.
    void Await(const std::function<bool()>& holds,
               std::source_location place = std::source_location::current()) {
        for (Time end = Now() + 30s; !holds(); Step())
            if (Now() > end)
                throw std::runtime_error("waited in vain at line " + std::to_string(place.line()));
    }

    TestPlayer& Add() {
        return players.emplace_back(folders.data / (std::to_string(players.size()) + ".key"));
    }

    void Dial(TestPlayer& player, ConnectSettings settings = {}) {
        settings.keyFile = player.keyFile;
        settings.rightsFile = rights;
        player.isFrozen = false;
        // The carrier is kept because Kill and the tests find the player's link by it.
        if (line)
            return player.Connect(settings, player.carrier = line->Dial(KeyPair::OfFile(player.keyFile)));
        if (process) {
            // Each dial gets a new relay, with another seed than the one before.
            faults.seed++;
            chosenServer = player.relay.emplace(process->Address(), faults).Address();
        }
        player.Connect(settings);
    }
    TestPlayer& Connect(TestPlayer& player, const ConnectSettings& settings = {}) {
        Dial(player, settings);
        Await([&] { return player.DetailedState() == ClientState::InLobby; });
        return player;
    }
    // Whether the join that he has asked for brings him into a room.
    bool GetsIn(TestPlayer& player) {
        Await([&] { return player.DetailedState() != ClientState::Joining; });
        return player.Current();
    }
    // Returns once the players in that room who are not frozen see the newcomer. Otherwise his
    // arrival could still turn up in their lists after these have been cleared.
    TestPlayer& Enter(const std::string& room = "room", const RoomOptions& options = KeepsSeats) {
        TestPlayer& player = Connect(Add());
        player.JoinOrCreate(room, options);
        EXPECT_TRUE(GetsIn(player));
        Await([&] {
            return std::ranges::none_of(players, [&](const TestPlayer& other) {
                return !other.isFrozen && other.Current() && other.Current()->name == room &&
                       !other.Current()->Player(player.Me());
            });
        });
        for (TestPlayer& each : players) each.heard.clear();
        return player;
    }
    // The server hears nothing more of him.
    void Kill(TestPlayer& player) {
        // Cut first, so that the goodbye of Disconnect does not get through and the server has to
        // notice the silence itself.
        if (line) line->Kill(player.carrier);
        if (player.relay) player.relay->isCut = true;
        player.Disconnect();
    }

    Stage stage = Stage::Offline;
    LineFaults faults;
    Path rights;
    std::optional<PretendedLine> line;
    std::optional<ServerProcess> process;
    // A list, because tests hold references to players while more are added. Declared last, it is
    // destroyed first, while line and process still exist.
    std::list<TestPlayer> players;
};

// The same test on several stages.
class StagedRoomTest : public RoomTest, public testing::WithParamInterface<Stage> {
public:
    static std::string NameOfStage(const testing::TestParamInfo<Stage>& info) {
        // The names must stand in the order of the enumerators.
        return std::array{"Offline", "Pretended", "Served"}[std::size_t(info.param)];
    }
};

} // namespace engine::online
