#pragma once

namespace Lotmark {

// What the game needs to know of a tester's run. Nothing here is saved or read from a configuration.
struct DebugSwitches {
    inline static bool isDebugRun = false;                 // started with --debug
    inline static bool areToolsShown = false;              // over the game: see MakeWayForTesters
    inline static bool ignoreMissionsRequirements = false; // every mission may start, whatever it asks
};

} // namespace Lotmark
