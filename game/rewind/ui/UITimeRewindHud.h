#pragma once

namespace Lotmark {

// The screen of the rewind.
class UITimeRewindHud {
public:
    inline static bool failMissionAfterExit = false; // a person was hit: closing the screen fails the mission
};

} // namespace Lotmark
