#pragma once

#include "engine/base/Event.h"

#include <string>
#include <vector>

namespace engine {

// The running program as its system sees it: who it is, whether it is paused or in front, and its end.
class Application {
public:
    std::string name;
    std::string identifier;
    std::string version;
    int buildNumber = 0;
    std::string firstScene;
    std::vector<std::string> arguments;
    bool isHeadless = false; // no window: no drawing, silent audio, time stepped by the caller

    static std::string EngineVersion();
    void Load(); // content/app.xml

    // Counted: the game pauses with the first call and resumes with the last. Meanwhile only input, the
    // main-thread queue and screens outside the game run.
    void Pause();
    void Resume();
    bool IsPaused() const { return pauses > 0; }
    bool playsOnMinimized = false; // else a minimised window pauses it

    void SetFocus(bool hasFocus); // told by the window
    bool HasFocus() const { return hasFocus; }

    void Quit(int status = 0); // after the frame, announced before anything is torn down
    bool IsQuitting() const { return isQuitting; }
    int Status() const { return status; }
    // SIGTERM and SIGINT quit like a closed window.
    static void QuitOnSignals();

    // Once per run, for what must be ready before the first scene, or comes after its objects woke. Handlers
    // may be added before `main`.
    inline static Event<> beforeFirstScene;
    inline static Event<> afterFirstScene;

    Event<bool> paused;
    Event<bool> focus;
    Event<> quitting;

private:
    friend class Frame;
    void EndFrame(); // announces the quit that was asked for during the frame

    int pauses = 0;
    bool hasFocus = true;
    bool isQuitting = false;
    bool isAnnounced = false;
    int status = 0;
};

extern Application& application;

} // namespace engine
