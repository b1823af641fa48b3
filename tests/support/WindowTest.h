#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "tests/support/EngineTest.h"

#include <csignal>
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
    close(ends[1]);
    std::string number;
    for (char c; read(ends[0], &c, 1) == 1 && c != '\n';) number += c;
    close(ends[0]);
    setenv("DISPLAY", (":" + number).c_str(), 1);
    setenv("SDL_VIDEODRIVER", "x11", 1);
    return process;
}

// An engine with a window on a display that exists in memory only.
class WindowTest : public EngineTest {
protected:
    explicit WindowTest(int width = 640, int height = 360);
    ~WindowTest() override;

    // Draws a frame and answers what the window shows.
    Ref<Texture> Picture();
    // A camera in the test's scene, tagged as the main one.
    Handle<Camera> AddCamera(const Vector3& position, const Vector3& target);

private:
    int server = 0; // process that holds the display
};

inline WindowTest::WindowTest(int width, int height) : server(StartDisplay()) {
    application.isHeadless = false;
    Check(Screen::Open("Test", width, height), "the test needs a window");
    Screen::SetVerticalSync(false);
}

inline WindowTest::~WindowTest() {
    Screen::Close();
    kill(server, SIGTERM);
    waitpid(server, nullptr, 0);
}

inline Ref<Texture> WindowTest::Picture() {
    RunFrames();
    return Screen::Capture();
}

inline Handle<Camera> WindowTest::AddCamera(const Vector3& position, const Vector3& target) {
    Handle<SceneObject> object = Create("Camera");
    object->SetTag("MainCamera");
    object->Transform().SetPosition(position);
    object->Transform().LookAt(target);
    return object->Add<Camera>();
}

} // namespace engine
