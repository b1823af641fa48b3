#pragma once

#include "engine/base/Files.h"

namespace app {

// What the program was asked for on its command line.
struct Arguments {
    std::string scene;        // to start with, by path; none: the one that content/app.xml names
    std::string templatePath; // to show alone in an empty scene
    bool isHeadless = false;
    int frames = 0;                  // after which it ends by itself; 0: never
    engine::Path screenshot;         // written at the end
    int width = 1280, height = 720;  // pixels
    bool hasSize = false;            // it was asked for, and does not follow the display
    engine::Path data;               // for saves and preferences
    std::optional<std::string> host; // where to serve rooms; empty: everywhere on the usual port
    std::string join;                // the server to play on
    bool isDebug = false;
    bool hasPartners = false;
    bool showsTimes = false; // prints what each room and class cost
    bool wantsHelp = false;  // it has been printed

    // None, after printing why, when they make no sense.
    static std::optional<Arguments> Read(int count, char** texts);
};

} // namespace app
