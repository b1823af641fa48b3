#pragma once

#include <optional>

namespace PM {

// What the program tells the plug-in manager about the game around it. Tests set the same.
class Surroundings {
public:
    // The game gets partners: to be called before the configuration is loaded. Nothing else lets the plug-in
    // manager start.
    static void Permit();
    static bool IsPermitted() { return isPermitted; }

    inline static bool isForTesters =
        false;                             // the plug-in manager may log, and the testers' screens are there
    inline static bool isInEditor = false; // a designer looks at a single scene or template

    // Documents that are files of the game are always within reach; servers need a network.
    static bool IsOnline();
    inline static std::optional<bool> pretendedOnline; // for tests

private:
    inline static bool isPermitted = false;
};

} // namespace PM
