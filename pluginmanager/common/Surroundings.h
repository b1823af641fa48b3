#pragma once

#include <optional>

namespace PM {

// What the program tells the plug-in manager about the game around it. Tests set the same.
class Surroundings {
public:
    inline static bool isPermitted = false;  // the plug-in manager may start
    inline static bool isForTesters = false; // its log and the testers' screens are there
    inline static bool isInEditor = false;   // a designer looks at a single scene or template

    // Documents that are files of the game are always within reach; servers need a network.
    static bool IsOnline();
    inline static std::optional<bool> pretendedOnline; // for tests
};

} // namespace PM
