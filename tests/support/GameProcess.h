#pragma once

#include "tests/support/ChildProcess.h"
#include "tests/support/TemporaryFolder.h"

namespace engine {

// The game program beside the test, without window and with a data folder of its own.
class GameProcess {
public:
    explicit GameProcess(std::vector<std::string> arguments = {})
        : process(Command(std::move(arguments)), {}) {}

    // As its system would.
    void AskToQuit() {
        if (process.Id() > 0) kill(process.Id(), SIGTERM);
    }
    // The exit status; none when it still runs after that time.
    std::optional<int> WaitForEnd(double seconds = 10) {
        std::optional<int> status = process.WaitForEnd(seconds);
        if (!status) return std::nullopt;
        return WIFEXITED(*status) ? WEXITSTATUS(*status) : -1;
    }

private:
    std::vector<std::string> Command(std::vector<std::string> arguments) const {
        Path program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "drive";
        arguments.insert(arguments.begin(), {program, "--headless", "--data", data / ""});
        return arguments;
    }

    TemporaryFolder data;
    ChildProcess process;
};

} // namespace engine
