/*
 * Forks a virtual X display server and points DISPLAY and SDL's video driver at it in this
 * process's own environment; the process id that comes back is what StopDisplay ends and reaps.
 */
#pragma once

#include <csignal>
#include <cstdio>
#include <string>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace engine {

// Starts a display server and waits until it tells the number of its display.
inline int StartDisplay() {
    int ends[2];
    if (pipe(ends) != 0) return 0;
    int process = fork();
    if (process == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        close(ends[0]);
        std::string end = std::to_string(ends[1]);
        if (!freopen("/dev/null", "w", stderr)) _exit(1);
        execlp("Xvfb", "Xvfb", "-displayfd", end.c_str(), "-screen", "0", "1920x1200x24", "-nolisten", "tcp",
               nullptr);
        _exit(1);
    }
    // With this copy still open, the loop below would wait forever if the child ended without
    // writing a number.
    close(ends[1]);
    std::string number;
    for (char c; read(ends[0], &c, 1) == 1 && c != '\n';) number += c;
    close(ends[0]);
    setenv("DISPLAY", (":" + number).c_str(), 1);
    setenv("SDL_VIDEODRIVER", "x11", 1);
    return process;
}

inline void StopDisplay(int process) {
    kill(process, SIGTERM);
    waitpid(process, nullptr, 0);
}

} // namespace engine
