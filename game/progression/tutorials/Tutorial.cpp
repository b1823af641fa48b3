/*
 * Runs the nodes of a tutorial one at a time. StartTutorial hands over what is needed and runs
 * node 0; when a node raises its finish event, ChangeNode moves the index on and RunNode starts
 * the next, until Finish reports the end and looks for a tutorial to follow. Cancel stops the
 * current node and raises neither event.
 */
#include "game/progression/tutorials/Tutorial.h"

#include "framework/core/logging/Log.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/tutorials/TutorialsHandler.h"

namespace Tutorials {

using namespace engine;
using Lotmark::LootHandler;
using Nembrio::Log;

DESCRIBE(Tutorial) {
    c.Base<Described>().FIELD(ID).FIELD(completionOrder).FIELD(optionalLevelToLoad).FIELD(nextTutorialToLoad);
    c.FIELD(tutorialCompletionGroup).FIELD(allowRestart).FIELD(carSpawnPosition).FIELD(needsFirstCrate);
    c.FIELD(needsFirstParts).FIELD(needsFirstCar).FIELD(tutorialNodes);
}

bool Tutorial::CanBeHeld() const {
    return !needsFirstCrate || LootHandler::Knows(LootHandler::initialCargoID);
}

void Tutorial::StartTutorial(bool restartIfRunning) {
    if (restartIfRunning) {
        Log::InfoFormat("<color=magenta>Tutorial {0} reset!</color>", ID);
        Cancel();
    }
    // A second start while it runs ends here and leaves the current node alone; after the Cancel
    // above, the run goes on to node 0.
    if (std::exchange(isActive, true)) return;
    Log::InfoFormat("<color=magenta>Tutorial {0} started!</color>", ID);
    if (needsFirstCrate && !LootHandler::FirstCargoReceived())
        LootHandler::GiveCrateLocked(LootHandler::initialCargoID);
    if (needsFirstParts) Lotmark::TutorialsHandler::HandOverFirstParts();
    if (needsFirstCar) Lotmark::TutorialsHandler::HandOverFirstCar();
    nodeIndex = 0;
    RunNode();
}

void Tutorial::Cancel() {
    if (!std::exchange(isActive, false)) return;
    waitingForNode.End();
    tutorialNodes[nodeIndex]->CancelNode();
}

void Tutorial::RunNode() {
    if (nodeIndex >= std::ssize(tutorialNodes)) return Finish();
    // Subscribed before StartNode, since a goal that holds already may finish the node inside that
    // call.
    waitingForNode = tutorialNodes[nodeIndex]->onNodeFinished.Add({this, &Tutorial::ChangeNode});
    tutorialNodes[nodeIndex]->StartNode();
}

void Tutorial::ChangeNode() {
    waitingForNode.End();
    if (tutorialNodes[nodeIndex]->markTutorialCompleted) {
        Log::InfoFormat("<color=magenta>Tutorial {0} marked finished! Continue...</color>", ID);
        onTutorialMarkedFinished.Raise(ID);
    }
    if (++nodeIndex < std::ssize(tutorialNodes))
        Log::InfoFormat("<color=magenta>Next node index: {0}</color>", nodeIndex);
    RunNode();
}

void Tutorial::Finish() {
    Log::InfoFormat("<color=magenta>Tutorial {0} finished!</color>", ID);
    // Cleared before the event: nodeIndex is now past the last node, and Cancel would use it if
    // the tutorial still counted as active.
    isActive = false;
    onTutorialFinished.Raise(ID);
    // The lessons of a new player go first; the configured successor starts only when no lesson
    // was resumed.
    if (!nextTutorialToLoad.empty() && !Lotmark::TutorialsHandler::ResumeFirstSessionTutorials())
        Lotmark::TutorialsHandler::StartTutorial(nextTutorialToLoad);
}

} // namespace Tutorials
