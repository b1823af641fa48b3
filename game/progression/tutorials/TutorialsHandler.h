#pragma once

#include "engine/scene/Routine.h"
#include "framework/core/properties/SmartProperty.h"
#include "framework/core/services/RunningService.h"
#include "game/progression/tutorials/TutorialPages.h"
#include "game/progression/tutorials/TutorialsConfigNode.h"

#include <set>
#include <string>
#include <vector>

namespace Tutorials {
class Tutorial;
class TutorialOverlay;
} // namespace Tutorials

namespace Lotmark {

// Starts the tutorials and saves which are finished. A new player goes through those of "tutorialsOrder" one
// after the other: the lobby tutorial, or the lessons. Much of the game holds back meanwhile. One that a
// patch has taken out is passed over.
class TutorialsHandler final : public Nembrio::RunningService<TutorialsHandler> {
    DESCRIBED(TutorialsHandler)

public:
    using Id = const std::string&;
    using Tutorial = engine::Ref<Tutorials::Tutorial>;
    using Overlay = engine::Handle<Tutorials::TutorialOverlay>;

    static constexpr const char* garageEnterTutorial = "GarageEnter";
    static constexpr const char* policeTutorial = "Lesson02_SteeringTutorial";

    inline static engine::Event<Overlay> onOverlayAdded, onOverlayRemoved;
    inline static engine::Event<const std::string&, int> onTutorialStart; // of a step: its name and order
    inline static engine::Event<> LobbyTutorialFinished;

    // The catalogue.
    static Tutorial GetTutorial(Id tutorialID); // none for an unknown one
    static std::vector<std::string> GetTutorialNames();
    static std::vector<std::string> GetActiveTutorialNames();
    static bool MissionIsTutorial(Id missionID);
    static bool TutorialHaveCustomLevel(Id tutorialID); // a hall of the garage is none
    static bool TutorialHavePlacement(Id tutorialID);

    // Progress.
    static bool StartTutorial(Id tutorialID, bool restartIfRunning = false); // false: it may not run
    static void TryRestartTutorials();
    static bool GetTutorialFinished(Id tutorialID);
    static int GetTutorialStep(Id tutorialID); // -1 unless it runs
    static void ReportNodeStart(const std::string& name, int order) { onTutorialStart.Raise(name, order); }

    // The lessons.
    static Tutorial GetCurrentFirstSessionTutorial(); // the first unfinished one, or none
    static Tutorial ResumeFirstSessionTutorials();
    static bool LoadLevelOfLesson(); // or the town at its spawn point; false when it names neither
    static void SkipLessons();       // for good; he drives off from home in the first car
    // What he lacks for the first car, or the car itself, as from an earlier lesson.
    static void HandOverFirstParts();
    static void HandOverFirstCar();

    // For this run of the program, whatever becomes of the services.
    static void UserDisableTutorials();
    static void SetTutorialsDisabled(bool areDisabled); // before they start

    // The overlays that are enabled.
    static void AddOverlay(Overlay overlay);
    static void RemoveOverlay(Overlay overlay);
    static Overlay GetOverlay(Id overlayID);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    using Flags = engine::OrderedMap<std::string, bool>;

    static void LoadProgress();
    static void FinishTutorial(Id tutorialID);
    static void MarkTutorial(Id tutorialID);
    static void SetTutorialFinished(Id tutorialID);
    static void MarkAllFinished();
    static void PassAllBefore(const Tutorials::Tutorial& lesson);
    static void EndLessons(); // with all that he would have from any that were passed over
    static void GoOnlineAfterDriving();
    static void HandleLoadingFinished();

    engine::Ref<Tutorials::TutorialsConfigNode> tutorialsConfig =
        engine::Make<Tutorials::TutorialsConfigNode>();
    engine::Ref<Tutorials::TutorialsOrderConfigNode> orderConfig =
        engine::Make<Tutorials::TutorialsOrderConfigNode>();
    engine::Ref<Nembrio::SmartProperty<engine::Ref<Flags>>>
        tutorialsDone;                  // none until its container is loaded
    std::set<std::string> doneInGroups; // since the progress was loaded
    std::vector<Overlay> tutorialOverlays;
    Tutorials::TutorialPages pages;
    std::vector<engine::Subscription> following;
    engine::Subscription waitingToGoOnline;
    engine::RunningRoutine saving;
};

} // namespace Lotmark
