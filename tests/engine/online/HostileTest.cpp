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
    // In the first tenth nobody attacks. That tells what the machine itself costs, if others use it too.
    std::array<std::vector<Time>, Tricks + 1> delays;
    auto phaseAt = [&](Time passed) {
        return passed < duration / 10
                   ? 0
                   : 1 + int((passed - duration / 10) / (duration / (2 * Tricks))) % Tricks;
    };
    const Time start = SteadyNow();
    b.On(b.Raised, [&](std::uint8_t, const Value& value) {
        const Time now = SteadyNow();
        delays[phaseAt(now - start)].push_back(now - Time(std::int64_t(value.Or(0)) * 100));
    });
    std::list<Enemy> enemies;
    for (int i = 0; i < 32; ++i) enemies.emplace_back(folders.data / "none.key");

    const double before = ProcessorSecondsOfServer();
    double most = 0;
    std::size_t sent = 0, heard = 0;
    std::thread attack([&] {
        for (Time now = start; now - start < duration; now = SteadyNow(), std::this_thread::sleep_for(1ms)) {
            const int phase = phaseAt(now - start);
            for (Enemy& enemy : enemies)
                if (phase > 0) Annoy(enemy, phase - 1);
        }
    });
    for (Time now = start, nextWord = start, nextLook = start; now - start < duration; now = SteadyNow()) {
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
    std::array<double, Tricks + 1> slowest{}; // of a hundred words, in ms
    for (std::size_t phase = 0; phase < delays.size(); ++phase) {
        std::vector<Time>& all = delays[phase];
        heard += all.size();
        ASSERT_FALSE(all.empty());
        std::ranges::sort(all);
        slowest[phase] = double(all[all.size() * 99 / 100] / 1us) / 1000;
        std::printf("%s %zu: p99 %.1f ms\n", phase ? "trick" : "peace", phase, slowest[phase]);
    }
    std::printf("%.0f MB at most, %.2f of a core, %zu words, %zu heard\n", most, share, sent, heard);
    EXPECT_TRUE(a.Current() && b.Current());
    EXPECT_EQ(heard, sent);
    EXPECT_LT(most, 200);
    EXPECT_LT(share, 0.5);
    EXPECT_LT(std::ranges::max(slowest), std::max(100., 5 * slowest[0]));
}

} // namespace engine::online
