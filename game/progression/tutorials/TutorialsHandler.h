#pragma once

#include "engine/base/Event.h"

#include <optional>
#include <string>

namespace Lotmark {

struct Tutorial {
    std::string optionalLevel; // where it takes place
};

// Says whether the player is being taught.
class TutorialsHandler {
public:
    inline static engine::Event<> LobbyTutorialFinished;

    static bool tutorialsDisabledByUser() { return true; }
    static bool lobbyTutorialInProgress() { return false; } // the first lessons are unfinished
    static bool MissionIsTutorial(const std::string&) { return false; }
    static std::optional<Tutorial> GetCurrentFirstSessionTutorial() { return std::nullopt; }
    static bool IsTutorialInProgress() { return !tutorialsDisabledByUser() && lobbyTutorialInProgress(); }
};

} // namespace Lotmark
