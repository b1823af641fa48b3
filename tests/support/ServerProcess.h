#pragma once

#include "engine/base/Check.h"
#include "engine/base/Files.h"
#include "engine/online/link/ServerAddress.h"

#include <csignal>
#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

namespace engine::online {

// ./serve beside the test, on 127.0.0.1. It is ended with this object.
//     ServerProcess server(folder / "server.key");
//     chosenServer = server.Address();
class ServerProcess {
public:
    // With the key and the port of an earlier one it is that server, started again.
    explicit ServerProcess(const Path& keyFile, const Path& rightsFile = {}, int port = 0) {
        Path program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "serve";
        std::string listen = "127.0.0.1:" + std::to_string(port);
        int output[2];
        Check(pipe2(output, O_CLOEXEC) == 0, "no pipe");
        if ((process = fork()) == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            dup2(output[1], STDOUT_FILENO);
            execl(program.c_str(), "serve", "--listen", listen.c_str(), "--key", keyFile.c_str(), "--rights",
                  rightsFile.c_str(), nullptr);
            _exit(127);
        }
        close(output[1]);
        std::string line;
        for (char letter = 0; read(output[0], &letter, 1) == 1 && letter != '\n';) line += letter;
        close(output[0]);
        Check(!line.empty(), "the server has not started");
        address = ServerAddress::Parse(line.substr(line.rfind(' ') + 1));
    }
    ~ServerProcess() { End(SIGKILL); }
    ServerProcess(const ServerProcess&) = delete;

    const ServerAddress& Address() const { return address; }
    int Id() const { return process; }

    // Answers the status, as waitpid has it.
    int End(int signal) {
        int status = 0;
        if (process > 0 && kill(process, signal) == 0) waitpid(std::exchange(process, 0), &status, 0);
        return status;
    }

private:
    int process = 0;
    ServerAddress address;
};

} // namespace engine::online
