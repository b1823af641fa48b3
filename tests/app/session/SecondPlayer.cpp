/*
 * Runs a second copy of the test program and lets a test give it orders over a pair of sockets.
 * Restart forks and starts the same binary with a filter for one disabled test, which sits in
 * TakeOrders until the line closes. An order is one message: a head, the raw bytes of a lambda and
 * a text. The head gives the handler's distance from Landmark, which the guest adds to his own
 * address of it. The answer begins with a sign for success or failure, and it has to be fetched by
 * Finish before the next order's.
 */
#include "tests/app/session/SecondPlayer.h"

#include "engine/online/Servers.h"
#include "game/multiplayer/cars/RoomCars.h"

#include <csignal>
#include <fcntl.h>
#include <poll.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>

namespace Lotmark {

using namespace engine;

namespace {

constexpr int guestsLine = 100; // the descriptor under which he finds it
constexpr char obeyed = '+', failed = '-';

// Both run one program, wherever each has loaded it: a function lies equally far from this one in both.
void Landmark() {}

struct OrderHead {
    std::intptr_t handler; // bytes from the landmark
    std::size_t captures;  // bytes; the text follows them
};

// Also true once the other side has hung up, since poll reports that as well. So a dead guest does
// not count as busy, and Finish goes on to read the empty message and throws.
bool HasMessage(int line) {
    pollfd waiting{line, POLLIN, 0};
    return poll(&waiting, 1, 0) > 0;
}

// Empty once the other side has gone.
std::string ReadMessage(int line) {
    std::string message(1 << 16, '\0');
    message.resize(std::size_t(std::max<ssize_t>(recv(line, message.data(), message.size(), 0), 0)));
    return message;
}

void WriteMessage(int line, std::string_view message) {
    // A longer text is cut to what ReadMessage can hold. Without the flag, writing to a dead guest
    // would raise SIGPIPE and end the test program.
    send(line, message.data(), std::min<std::size_t>(message.size(), 1 << 16), MSG_NOSIGNAL);
}

} // namespace

void Guest::TakeOrders() {
    alarm(0); // he ends with the test that has started him
    folders.data = Path(std::getenv("GUEST_FOLDER")) / "data";
    online::chosenServer = online::ServerAddress::Parse(std::getenv("GUEST_SERVER"));
    player.KeepToWallClock();
    while (true) {
        while (!HasMessage(guestsLine)) player.Step();
        const std::string order = ReadMessage(guestsLine);
        // The test has closed its end. Returning lets the guest finish as a passed test, with the
        // status 0 that the destructor expects.
        if (order.empty()) return;
        const auto head = SecondPlayer::FromBytes<OrderHead>(order);
        const auto handler = SecondPlayer::Handler(std::intptr_t(&Landmark) + head.handler);
        text = order.substr(sizeof head + head.captures);
        try {
            WriteMessage(guestsLine, obeyed + handler(*this, std::string_view(order).substr(sizeof head)));
        } catch (const std::exception& failure) {
            WriteMessage(guestsLine, failed + std::string(failure.what()));
        }
    }
}

TEST_F(Guest, DISABLED_TakesOrders) {
    TakeOrders();
}

SecondPlayer::SecondPlayer(Player& ours, const online::ServerAddress& server)
    : ours(ours), server(server.Text()) {
    static int count = 0;
    folder = folders.data.parent_path() / Format("guest{0}", ++count);
    Restart();
}

SecondPlayer::~SecondPlayer() {
    if (!process) return;
    // A test that is already failing does not wait for an order that may still run for long.
    if (std::uncaught_exceptions() > 0) {
        Kill();
        return;
    }
    close(line);
    int status = -1;
    waitpid(process, &status, 0);
    EXPECT_EQ(status, 0) << "the second player's game has failed";
}

void SecondPlayer::Restart() {
    Kill();
    int ends[2];
    // The sockets close when the guest's program starts, but the copy made by dup2 does not
    // inherit that flag. So he keeps just the one under guestsLine, and our closing ends his loop.
    Check(socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends) == 0, "no pair of sockets");
    setenv("GUEST_FOLDER", folder.c_str(), true);
    setenv("GUEST_SERVER", server.c_str(), true);
    if ((process = fork()) == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        dup2(ends[1], guestsLine);
        execl("/proc/self/exe", "guest", "--gtest_also_run_disabled_tests", "--gtest_brief=1",
              "--gtest_filter=Guest.DISABLED_TakesOrders", nullptr);
        _exit(127);
    }
    // With our copy gone, the guest holds the last one, and his death shows as a hang-up.
    close(ends[1]);
    line = ends[0];
}

void SecondPlayer::Kill() {
    if (!process) return;
    kill(process, SIGKILL);
    waitpid(std::exchange(process, 0), nullptr, 0);
    close(line);
}

void SecondPlayer::DriveOff() {
    Do([](Guest& he) {
        he.Begin();
        he.PressDrive();
        he.WaitForLevel();
        he.player.WaitUntil("a room and a car", [] { return bool(Multiplayer::RoomCars::GetLocalCar()); });
    });
}

void SecondPlayer::Send(Handler handler, std::string_view captures, std::string_view text) {
    const OrderHead head{std::intptr_t(handler) - std::intptr_t(&Landmark), captures.size()};
    WriteMessage(
        line, std::string(reinterpret_cast<const char*>(&head), sizeof head).append(captures).append(text));
}

bool SecondPlayer::IsBusy() const {
    return !HasMessage(line);
}

std::string SecondPlayer::Finish() {
    while (IsBusy()) ours.Step();
    const std::string answer = ReadMessage(line);
    if (answer.empty()) throw PlayerFailure("the second player's game has ended");
    if (answer.front() == failed) throw PlayerFailure("the second player: " + answer.substr(1));
    return answer.substr(1);
}

} // namespace Lotmark
