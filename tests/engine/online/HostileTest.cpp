#include "tests/engine/online/RoomTest.h"

#include <fstream>
#include <thread>
#include <unistd.h>

namespace engine::online {

// Two honest players on ./serve, and 32 others of the same address who do their worst. They take
// HOSTILE_SECONDS, or a minute. Two more players have a server of their own, which tells what the machine
// itself costs at that moment if others use it too.
class LongWaitHostile : public RoomTest {
protected:
    static constexpr int Tricks = 6;

    struct Enemy : TestPlayer {
        using TestPlayer::TestPlayer;
        int turn = 0;
    };

    double ProcessorSecondsOfServer() const {
        std::ifstream file("/proc/" + std::to_string(process->Id()) + "/stat");
        std::string word;
        double user = 0, system = 0;
        for (int i = 0; i < 13; ++i) file >> word;
        file >> user >> system;
        return (user + system) / double(sysconf(_SC_CLK_TCK));
    }

    // How long it could have run, and got no core because others use the machine too.
    static Time WaitOf(const ServerProcess& server) {
        std::ifstream file("/proc/" + std::to_string(server.Id()) + "/schedstat");
        std::int64_t ran = 0, waited = 0;
        file >> ran >> waited;
        return std::chrono::duration_cast<Time>(std::chrono::nanoseconds(waited));
    }

    // Each is tried in every step, so the server's limits alone set the pace.
    void Annoy(Enemy& enemy, int trick) {
        static const std::string Text(15'000, 'x');
        static const Value Nones(Values(15'000));
        static const RoomOptions Greedy{.emptyRoomLife = 2'000'000'000,
                                        .seatTime = 2'000'000'000,
                                        .properties = {{"a", Value(Values(1500))}},
                                        .filterKeys = std::vector<std::string>(16, std::string(32, 'k'))};
        if (enemy.State() == ConnectionState::Disconnected) {
            enemy.keyFile = folders.data / ("enemy" + std::to_string(++enemyKeys) + ".key");
            return enemy.Connect({.keyFile = enemy.keyFile});
        }
        enemy.Update();
        if (trick != 2 || !enemy.Current()) // once inside, the third kind reads nothing
            for (int i = 0; i < 20 && enemy.Dispatch(); ++i) {
            }
        enemy.messages.clear();
        enemy.heard.clear();
        if (enemy.DetailedState() == ClientState::InLobby) {
            if (trick == 0) return enemy.Create(Greedy);
            if (trick == 1)
                return enemy.JoinRandom(
                    "", {.query = "k IN (1,2,3,4,5,6,7,8) AND j BETWEEN 1 AND 2 AND l = 'x'"});
            return enemy.JoinOrCreate("room", {});
        }
        if (!enemy.Current()) return;
        if (trick == 0 || trick == 1) return enemy.Leave(true);
        if (trick == 5) enemy.SetProperty(enemy.Me(), std::to_string(++enemyKeys % 50), Nones);
        if (trick == 4)
            for (int i = 0; i < 20; ++i) enemy.AddView(i % 2);
        int texts = ++enemy.turn % 50 < 30 ? 1 : 0;
        for (int i = 0; i < texts; ++i) enemy.Call(Target::Others(), "Say", {Value(Values{Text})});
        if (trick == 3 && !texts) enemy.Disconnect(); // and comes anew
    }

    int enemyKeys = 0;
};

TEST_F(LongWaitHostile, TheServerStaysSmallAndTheHonestHearEachOther) {
    Begin(Stage::Served);
    chosenServer = process->Address();
    const char* wanted = std::getenv("HOSTILE_SECONDS");
    const Time duration = std::chrono::seconds(wanted ? std::atoi(wanted) : 60);
    ServerProcess quietServer(folders.data / "quiet.key", rights);
    struct Pair {
        const ServerProcess& server;
        TestPlayer &speaker, &listener;
        std::vector<Time> waits{};  // of the server until each word was spoken
        std::vector<Time> delays{}; // of each word, but for what the server waited meanwhile
    };
    std::array pairs{Pair{*process, Add(), Add()}, Pair{quietServer, Add(), Add()}};
    for (Pair& pair : pairs) {
        chosenServer = pair.server.Address();
        for (TestPlayer* honest : {&pair.speaker, &pair.listener}) {
            honest->Connect({.keyFile = honest->keyFile});
            Await([&] { return honest->DetailedState() == ClientState::InLobby; });
            honest->JoinOrCreate("room", {.capacity = 32});
            ASSERT_TRUE(GetsIn(*honest));
        }
    }
    chosenServer = process->Address();
    std::vector<Time> spoken; // when each word was
    for (Pair& pair : pairs)
        pair.listener.On(pair.listener.Raised, [&](std::uint8_t, const Value& word) {
            ASSERT_EQ(word, Value(int(pair.delays.size())));
            const std::size_t number = pair.delays.size();
            pair.delays.push_back(SteadyNow() - spoken[number] - (WaitOf(pair.server) - pair.waits[number]));
        });
    const Time start = SteadyNow();
    auto trickAt = [&](Time now) { return int((now - start) / (duration / (2 * Tricks))) % Tricks; };
    std::list<Enemy> enemies;
    for (int i = 0; i < 32; ++i) enemies.emplace_back(folders.data / "none.key");

    const double before = ProcessorSecondsOfServer();
    double most = 0;
    std::thread attack([&] {
        // In truth they have machines of their own. Linux gives each thread its own, and their links inherit
        // it.
        EXPECT_NE(nice(15), -1);
        for (Time now = start; now - start < duration; now = SteadyNow(), std::this_thread::sleep_for(1ms))
            for (Enemy& enemy : enemies) Annoy(enemy, trickAt(now));
    });
    for (Time now = start, nextWord = start, nextLook = start; now - start < duration; now = SteadyNow()) {
        Step();
        for (TestPlayer& honest : players) honest.messages.clear();
        if (now >= nextWord) {
            nextWord = now + 50ms;
            spoken.push_back(SteadyNow());
            for (Pair& pair : pairs) {
                pair.waits.push_back(WaitOf(pair.server));
                pair.speaker.Raise(1, int(spoken.size()) - 1, Target::Others());
                pair.speaker.Flush();
            }
        }
        if (now >= nextLook) {
            nextLook = now + 1s;
            most = std::max(most, process->Megabytes());
        }
    }
    attack.join();
    const double share = (ProcessorSecondsOfServer() - before) / (double(duration / 1ms) / 1000);
    Run(1s);
    for (const Pair& pair : pairs) {
        EXPECT_TRUE(pair.speaker.Current() && pair.listener.Current());
        ASSERT_EQ(pair.delays.size(), spoken.size()) << "not all was heard";
    }
    std::printf("%.0f MB at most, %.2f of a core, %zu words\n", most, share, spoken.size());
    EXPECT_LT(most, 200);
    EXPECT_LT(share, 0.5);
    for (int trick = 0; trick < Tricks; ++trick) {
        std::vector<Time> all, quiet, costs;
        for (std::size_t word = 0; word < spoken.size(); ++word) {
            if (trickAt(spoken[word]) != trick) continue;
            all.push_back(pairs[0].delays[word]);
            quiet.push_back(pairs[1].delays[word]);
            costs.push_back(all.back() - quiet.back());
        }
        auto slowest = [](std::vector<Time>& times) { // of a hundred words, in ms
            std::ranges::sort(times);
            return double(times[times.size() * 99 / 100] / 1us) / 1000;
        };
        const double heard = slowest(all), cost = slowest(costs);
        std::printf("trick %d: p99 %.1f ms, %.1f on the quiet server, %.1f more in the same moment\n", trick,
                    heard, slowest(quiet), cost);
        EXPECT_TRUE(heard < 100 || cost < 50) << "trick " << trick;
    }
}

} // namespace engine::online
