#pragma once

#include "engine/base/Event.h"

#include <optional>
#include <string>

namespace Lotmark {

struct Tutorial {
    std::string ID;
    std::string optionalLevel;    // where it takes place
    std::string carSpawnPosition; // of the misc configuration; may be empty
};

// Says whether the player is being taught.
class TutorialsHandler {
public:
    inline static engine::Event<> LobbyTutorialFinished;

    static bool tutorialsDisabledByUser() { return true; }
    static bool lobbyTutorialInProgress() { return false; } // the first lessons are unfinished
    static bool MissionIsTutorial(const std::string&) { return false; }
    static std::optional<Tutorial> GetCurrentFirstSessionTutorial() { return std::nullopt; }
    static bool GetTutorialFinished(const std::string&) { return false; }
    static bool TutorialHaveCustomLevel(const std::string&) { return false; }
    static bool TutorialHavePlacement(const std::string&) { return false; }
    static void ResumeFirstSessionTutorials() {}
    static bool IsTutorialInProgress() { return !tutorialsDisabledByUser() && lobbyTutorialInProgress(); }
};

} // namespace Lotmark
