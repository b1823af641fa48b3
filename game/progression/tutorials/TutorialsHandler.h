#pragma once

#include <string>

namespace Lotmark {

// Says whether the player is being taught.
class TutorialsHandler {
public:
    static bool tutorialsDisabledByUser() { return true; }
    static bool lobbyTutorialInProgress() { return false; } // the first lessons are unfinished
    static bool MissionIsTutorial(const std::string&) { return false; }
    static bool IsTutorialInProgress() { return !tutorialsDisabledByUser() && lobbyTutorialInProgress(); }
};

} // namespace Lotmark
