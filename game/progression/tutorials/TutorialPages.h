#pragma once

#include "engine/base/Event.h"

#include <string_view>

namespace Tutorials {

bool WasMissionWon(std::string_view missionID); // ever

// Opens the pages that explain a lesson, and the window for the name, when a level has loaded. What is shown
// only once counts as shown when the player has closed it.
class TutorialPages {
public:
    // The pages of UITutorialWindow.
    enum Page { Welcome = 0, Town = 1, Parking = 2, FirstLessonPassed = 3, Rules = 4 };

    static constexpr std::string_view lastDrivingLesson = "level33";

    static void MarkAllShown();
    void ShowWhatIsDue(bool isFirstLessonAhead);

private:
    void ShowPages(bool isFirstLessonAhead);
    void AskForName();

    engine::Subscription pagesClosing, nameClosing;
};

} // namespace Tutorials
