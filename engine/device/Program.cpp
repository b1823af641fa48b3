/*
 * Starts a program found through PATH, with its input and output tied to /dev/null, and lets a
 * detached thread collect its exit status.
 */
#include "engine/device/Program.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace engine {

bool StartProgram(const std::vector<std::string>& nameAndArguments) {
    std::vector<char*> arguments;
    // The pointers lead into the caller's strings, which outlive the spawn call. The list must
    // hold at least the program's name.
    for (const std::string& argument : nameAndArguments)
        arguments.push_back(const_cast<char*>(argument.c_str()));
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
    posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    pid_t process = 0;
    int error = posix_spawnp(&process, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    // posix_spawnp returns the error number itself.
    if (error != 0) return false;
    std::thread([process] { waitpid(process, nullptr, 0); }).detach(); // else its entry would stay
    return true;
}

} // namespace engine
