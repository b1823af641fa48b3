#pragma once

#include "framework/core/config/ExternalUpdates.h"
#include "game/progression/tutorials/TutorialNode.h"

namespace Tutorials {

// Steps that run one after the other. Nothing of a run is saved: the next one begins at step 0, and passes
// the steps whose goals hold already.
class Tutorial final : public engine::Described, public Nembrio::IKeyedEntry {
    DESCRIBED(Tutorial)

public:
    std::string ID;
    int completionOrder = 0;
    std::string optionalLevelToLoad; // of a lesson: a mission, "MainGarage" or "MainGarageDealer"
    std::string carSpawnPosition;    // of a lesson: a spawn point of the misc configuration
    std::string nextTutorialToLoad;
    std::string tutorialCompletionGroup;
    bool allowRestart = false;
    // A player who never had them gets them at the start.
    bool needsFirstCrate = false, needsFirstParts = false, needsFirstCar = false;
    std::vector<engine::Ref<TutorialNode>> tutorialNodes;

    // With its id.
    engine::Event<const std::string&> onTutorialFinished;
    engine::Event<const std::string&> onTutorialMarkedFinished;

    std::string EntryKey() const override { return ID; }
    bool IsTutorialActive() const { return isActive; }
    int CurrentNodeIndex() const { return nodeIndex; }
    bool IsLesson() const { return !optionalLevelToLoad.empty() || !carSpawnPosition.empty(); }
    bool CanBeHeld() const; // not while its crate is taken out
    bool IsAtDealer() const { return optionalLevelToLoad == "MainGarageDealer"; }
    bool IsInGarage() const { return IsAtDealer() || optionalLevelToLoad == "MainGarage"; }

    void StartTutorial(bool restartIfRunning);
    void Cancel(); // it ends unfinished

private:
    void RunNode();
    void ChangeNode();
    void Finish();

    bool isActive = false;
    int nodeIndex = 0;
    engine::Subscription waitingForNode;
};

} // namespace Tutorials
