#pragma once

#include "game/progression/tutorials/BaseTutorialGoal.h"

namespace Tutorials {

// One step of a tutorial: it sets the scene, runs its overlays, and waits for its goal.
class TutorialNode final : public engine::Described {
    DESCRIBED(TutorialNode)

public:
    std::string nodeName; // for log and statistics; empty: the class of the goal
    int completionOrder = 0;
    bool doNotReportThisNode = false;
    std::string optionalSceneToLoad; // beside the others, while the step runs
    std::string optionalWindowToShow;
    std::string setPlayerVehicle;
    bool markTutorialCompleted = false;         // once this step ends, though others follow
    std::vector<std::string> overlaysOnStart;   // one that is not there yet begins when it comes
    engine::Ref<BaseTutorialGoal> tutorialGoal; // none: it never ends

    engine::Event<> onNodeFinished;
    engine::Event<> onAllOverlaysCompleted;

    void StartNode();
    void FinishNode();
    void CancelNode();

private:
    std::string Name() const;
    void ShowWindow();
    void BeginOverlays();
    void CountOverlay(const std::string& overlayID);

    std::vector<std::string> overlaysToComplete;
    bool sceneIsLoaded = false;
    engine::Subscription waitingForChunks, waitingForOverlays;
};

} // namespace Tutorials
