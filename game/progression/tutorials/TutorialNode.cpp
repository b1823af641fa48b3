/*
 * Carries out one step of a tutorial. StartNode loads the scene, opens the window, selects the car
 * and begins the overlays before it hands the node to its goal. FinishNode undoes this through
 * CancelNode and then tells the tutorial, which may start the next node within that call.
 */
#include "game/progression/tutorials/TutorialNode.h"

#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "game/flow/levels/ChunksLoader.h"
#include "game/garage/scene/GarageModule.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/progression/tutorials/overlays/TutorialOverlay.h"

namespace Tutorials {

using namespace engine;
using Lotmark::ChunksLoader;
using Lotmark::TutorialsHandler;
using Nembrio::Log;

DESCRIBE(TutorialNode) {
    c.Base<Described>().FIELD(nodeName).FIELD(completionOrder).FIELD(doNotReportThisNode);
    c.FIELD(optionalSceneToLoad).FIELD(optionalWindowToShow).FIELD(setPlayerVehicle);
    c.FIELD(markTutorialCompleted).FIELD(overlaysOnStart).FIELD(tutorialGoal);
}

std::string TutorialNode::Name() const {
    return nodeName.empty() && tutorialGoal ? std::string(tutorialGoal->GetClass().Name()) : nodeName;
}

void TutorialNode::StartNode() {
    sceneIsLoaded = !optionalSceneToLoad.empty();
    if (sceneIsLoaded) (void)scenes.Load(optionalSceneToLoad, LoadMode::Beside);
    if (!optionalWindowToShow.empty()) {
        waitingForChunks = ChunksLoader::LoadingFinished.Add({this, &TutorialNode::ShowWindow});
        // With the chunks loaded already, the event may not come again, so the window opens now.
        // ShowWindow ends the subscription, so a later loading does not open it twice.
        if (ChunksLoader::chunksLoaded) ShowWindow();
    }
    if (!setPlayerVehicle.empty())
        Lotmark::Garage::GarageModule::Config()->SetLastSelectedVehicle(setPlayerVehicle);
    BeginOverlays();
    if (!tutorialGoal) return;

    Log::InfoFormat("<color=magenta>Node started {0}</color>", Name());
    if (!doNotReportThisNode) TutorialsHandler::ReportNodeStart(Name(), completionOrder);
    // This comes last because the goal may finish the node at once, and CancelNode must then find
    // the scene and overlays set up.
    tutorialGoal->Initialize(this);
}

void TutorialNode::ShowWindow() {
    waitingForChunks.End();
    Core::UI()->ShowWindow(optionalWindowToShow);
}

void TutorialNode::BeginOverlays() {
    overlaysToComplete.clear();
    waitingForOverlays = TutorialOverlay::onOverlayCompleted.Add({this, &TutorialNode::CountOverlay});
    for (const std::string& id : overlaysOnStart) {
        if (id.empty()) {
            Log::Error("Tutorial overlay name is empty!");
            continue;
        }
        Log::InfoFormat("<color=magenta>Tutorial overlay {0} ready.</color>", id);
        overlaysToComplete.push_back(id);
        // The id is marked active even while no such overlay exists; one that is registered
        // already is begun directly.
        TutorialOverlay::SetOverlayActive(id, true);
        if (Handle<TutorialOverlay> overlay = TutorialsHandler::GetOverlay(id)) overlay->BeginOverlay();
    }
}

void TutorialNode::CountOverlay(const std::string& overlayID) {
    // An overlay that is not of this node, or was counted before, erases nothing and so cannot
    // raise the event again.
    if (std::erase(overlaysToComplete, overlayID) > 0 && overlaysToComplete.empty())
        onAllOverlaysCompleted.Raise();
}

void TutorialNode::FinishNode() {
    Log::InfoFormat("<color=magenta>Node finished {0}</color>", Name());
    // Cleaning up must precede the event: the next node starts inside Raise, and a late clean-up
    // would switch off an overlay that both nodes use.
    CancelNode();
    onNodeFinished.Raise();
}

void TutorialNode::CancelNode() {
    if (tutorialGoal) tutorialGoal->StopTrackingGoal();
    waitingForChunks.End();
    waitingForOverlays.End();
    for (const std::string& id : overlaysOnStart) {
        TutorialOverlay::SetOverlayActive(id, false);
        if (Handle<TutorialOverlay> overlay = TutorialsHandler::GetOverlay(id)) overlay->StopOverlay();
    }
    // The exchange keeps a second CancelNode from unloading the scene again.
    if (std::exchange(sceneIsLoaded, false)) scenes.Unload(optionalSceneToLoad);
}

} // namespace Tutorials
