#pragma once

#include <string>

namespace Lotmark {

class TutorialsHandler;

// Which tutorials the player has finished, for those who ask no more than that.
class FinishedTutorials {
public:
    static bool Has(const std::string& tutorialID) { return answer && answer(tutorialID); }

private:
    friend TutorialsHandler;

    inline static bool (*answer)(const std::string& tutorialID) = nullptr;
};

} // namespace Lotmark
