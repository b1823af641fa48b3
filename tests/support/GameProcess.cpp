/*
 * Spawns the program `drive` from the folder of the test program, headless and on a data folder of
 * its own. `process` keeps its id until WaitForEnd has reaped it, and is 0 from then on, so that
 * no later signal reaches a stranger with the same id. The destructor kills, reaps and then
 * removes the folder.
 */
#include "tests/support/GameProcess.h"

#include "engine/base/Check.h"

#include <chrono>
#include <csignal>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace engine {

GameProcess::GameProcess(std::vector<std::string> arguments) {
    static int count = 0;
    std::string name = "game-process-" + std::to_string(getpid()) + "-" + std::to_string(++count);
    data = std::filesystem::temp_directory_path() / name;
    std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "drive";
    arguments.insert(arguments.begin(), {program.string(), "--headless", "--data", data.string()});
    std::vector<char*> texts;
    // The pointers lead into `arguments`, which must not change before the spawn.
    for (std::string& argument : arguments) texts.push_back(argument.data());
    texts.push_back(nullptr);
    int error = posix_spawn(&process, program.c_str(), nullptr, nullptr, texts.data(), environ);
    Check(error == 0, "the game program can't be started");
}

GameProcess::~GameProcess() {
    if (process) kill(process, SIGKILL);
    // Reaped first, so that the game no longer writes into the folder while it is removed.
    WaitForEnd();
    std::error_code ignored;
    std::filesystem::remove_all(data, ignored);
}

void GameProcess::AskToQuit() {
    if (process) kill(process, SIGTERM);
}

std::optional<int> GameProcess::WaitForEnd(double seconds) {
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (process) {
        int status = 0;
        if (waitpid(process, &status, WNOHANG) == process) {
            process = 0;
            // An exit with 3 answers 3, an end by a signal -1.
            return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
        }
        if (std::chrono::steady_clock::now() > end) break;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return std::nullopt;
}

} // namespace engine
