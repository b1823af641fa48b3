#pragma once

#include "engine/base/Check.h"
#include "engine/online/link/ServerAddress.h"
#include "tests/support/ChildProcess.h"

#include <fstream>

namespace engine::online {

// ./serve beside the test, on 127.0.0.1. It is ended with this object.
//     ServerProcess server(folder / "server.key");
//     chosenServer = server.Address();
class ServerProcess {
public:
    // With the key and the port of an earlier one it is that server, started again.
    explicit ServerProcess(const Path& keyFile, const Path& rightsFile = {}, int port = 0,
                           std::vector<std::string> more = {}, const Path& log = {})
        : arguments(std::move(more)), log(log) {
        Path program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "serve";
        arguments.insert(arguments.begin(), {program, "--key", keyFile, "--rights", rightsFile});
        Start(port);
    }

    void Restart() {
        End(SIGTERM);
        Start(address.port);
    }

    const ServerAddress& Address() const { return address; }
    int Id() const { return process->Id(); }

    // What it holds of the machine's memory.
    double Megabytes() const {
        std::ifstream figures("/proc/" + std::to_string(Id()) + "/statm");
        double pages = 0;
        figures >> pages >> pages;
        return pages * getpagesize() / 1e6;
    }

    // Answers the status, as waitpid has it.
    int End(int signal) { return process->End(signal); }

private:
    void Start(int port) {
        std::vector<std::string> command = arguments;
        command.insert(command.end(), {"--listen", "127.0.0.1:" + std::to_string(port)});
        int output[2];
        Check(pipe2(output, O_CLOEXEC) == 0, "no pipe");
        process.emplace(std::move(command), ChildProcess::Setup{.log = log, .output = output[1]});
        close(output[1]);
        std::string line;
        for (char letter = 0; read(output[0], &letter, 1) == 1 && letter != '\n';) line += letter;
        close(output[0]);
        Check(!line.empty(), "the server has not started");
        address = ServerAddress::Parse(line.substr(line.rfind(' ') + 1));
    }

    std::vector<std::string> arguments;
    const Path log;
    std::optional<ChildProcess> process;
    ServerAddress address;
};

} // namespace engine::online
