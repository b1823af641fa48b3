#include "tests/engine/online/RoomTest.h"

#include <fstream>
#include <thread>
#include <unistd.h>

namespace engine::online {

// Two honest players on ./serve, and 32 others of the same address who do their worst. They take
// HOSTILE_SECONDS, or a minute.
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
    TestPlayer &a = Add(), &b = Add();
    for (TestPlayer* honest : {&a, &b}) {
        honest->Connect({.keyFile = honest->keyFile});
        Await([&] { return honest->DetailedState() == ClientState::InLobby; });
        honest->JoinOrCreate("room", {.capacity = 32});
        ASSERT_TRUE(GetsIn(*honest));
    }
    std::vector<Time> delays;
    std::map<int, std::vector<Time>> byTrick;
    int currentTrick = 0;
    b.On(b.Raised, [&](std::uint8_t, const Value& value) {
        delays.push_back(SteadyNow() - Time(std::int64_t(value.Or(0)) * 100));
        byTrick[currentTrick].push_back(delays.back());
    });
    std::list<Enemy> enemies;
    for (int i = 0; i < 32; ++i) enemies.emplace_back(folders.data / "none.key");

    const Time start = SteadyNow();
    const double before = ProcessorSecondsOfServer();
    double most = 0;
    int sent = 0;
    std::thread attack([&] {
        for (Time now = start; now - start < duration; now = SteadyNow(), std::this_thread::sleep_for(1ms)) {
            const int trick = int((now - start) / (duration / (2 * Tricks))) % Tricks;
            if (!std::getenv("PEACE"))
                for (Enemy& enemy : enemies) Annoy(enemy, trick);
        }
    });
    for (Time now = start, nextWord = start, nextLook = start; now - start < duration; now = SteadyNow()) {
        currentTrick = int((now - start) / (duration / (2 * Tricks))) % Tricks;
        for (TestPlayer* honest : {&a, &b}) {
            while (honest->Dispatch()) {
            }
            honest->messages.clear();
            honest->Update();
        }
        if (now >= nextWord) {
            nextWord = now + 50ms;
            a.Raise(1, std::int32_t(SteadyNow() / 100us), Target::Others());
            a.Flush();
            ++sent;
        }
        if (now >= nextLook) {
            nextLook = now + 1s;
            most = std::max(most, process->Megabytes());
        }
        std::this_thread::sleep_for(1ms);
    }
    attack.join();
    const double share = (ProcessorSecondsOfServer() - before) / (double(duration / 1ms) / 1000);
    Run(1s);
    std::ranges::sort(delays);
    for (auto& [trick, all] : byTrick) {
        std::ranges::sort(all);
        printf("trick %d: p99 %.1f ms, worst %.1f ms\n", trick,
               double(all[all.size() * 99 / 100] / 1us) / 1000, double(all.back() / 1us) / 1000);
    }
    ASSERT_FALSE(delays.empty());
    const double p50 = double(delays[delays.size() / 2] / 1us) / 1000;
    const double p99 = double(delays[delays.size() * 99 / 100] / 1us) / 1000;
    printf("%.0f MB at most, %.2f of a core, %d words, %zu heard, p50 %.1f ms, p99 %.1f ms\n", most, share,
           sent, delays.size(), p50, p99);
    EXPECT_TRUE(a.Current() && b.Current());
    EXPECT_EQ(delays.size(), std::size_t(sent));
    EXPECT_LT(most, 200);
    EXPECT_LT(share, 0.5);
    EXPECT_LT(p99, 100);
}

} // namespace engine::online
