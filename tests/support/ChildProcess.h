#pragma once

#include "engine/base/Files.h"

#include <chrono>
#include <csignal>
#include <fcntl.h>
#include <optional>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <utility>

namespace engine {

// A program beside the test. It is ended with this object, and with the test's process.
class ChildProcess {
public:
    struct Setup {
        Path folder = {}; // in which it runs
        Path log = {};    // gets its errors
        int output = -1;  // a descriptor that gets what it prints
    };

    ChildProcess(std::vector<std::string> command, const Setup& setup) {
        std::vector<char*> words;
        for (std::string& word : command) words.push_back(word.data());
        words.push_back(nullptr);
        if ((process = fork()) != 0) return;
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        if (setup.output >= 0) dup2(setup.output, STDOUT_FILENO);
        if (!setup.log.empty())
            dup2(open(setup.log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600), STDERR_FILENO);
        if (setup.folder.empty() || chdir(setup.folder.c_str()) == 0) execvp(words.front(), words.data());
        _exit(127);
    }
    ~ChildProcess() { End(SIGKILL); }
    ChildProcess(const ChildProcess&) = delete;

    int Id() const { return process; }

    // Answers the status, as waitpid has it. Signal 0 only waits.
    int End(int signal) {
        int status = 0;
        if (process > 0 && kill(process, signal) == 0) waitpid(std::exchange(process, 0), &status, 0);
        return status;
    }
    // The same for one that ends by itself; none when it still runs after that time.
    std::optional<int> WaitForEnd(double seconds) {
        auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        for (int status = 0; process > 0; std::this_thread::sleep_for(std::chrono::milliseconds(5))) {
            if (waitpid(process, &status, WNOHANG) == process) return process = 0, status;
            if (std::chrono::steady_clock::now() > end) break;
        }
        return std::nullopt;
    }

private:
    int process = 0;
};

} // namespace engine
