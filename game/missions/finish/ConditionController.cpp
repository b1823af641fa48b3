/*
 * Gathers the elements of one condition and tells listeners how it goes. An element registers here
 * and later reports the player through NextProgressStep, which moves the condition on and ends it
 * when it is met. The finish controller, which the derived class is to provide, decides whether
 * its turn has come; by default nothing moves on without one.
 */
#include "game/missions/finish/ConditionController.h"

#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "game/missions/finish/GameFinishController.h"

#include <algorithm>

namespace GameFinishMonitor {

using namespace engine;

DESCRIBE(ConditionController) {
    c.Base<Component>();
}

void ConditionController::OnStarted() {
    Init();
    InitGameFinishController();
    if (!finishController) return;
    SceneObject& leader = finishController->Object();
    if (!leader.Parent() && &leader.Scene() != &Scene()) Scene().Adopt(leader); // so it goes with the level
}

void ConditionController::SetFinishController(Handle<GameFinishController> controller) {
    if (controller) finishController = controller;
}

void ConditionController::RegisterElement(const Element& element) {
    if (std::ranges::count(elements, element) > 0)
        return Nembrio::Log::Info("already have " + element->Object().Path());
    elements.push_back(element);
    element->Init();
}

void ConditionController::ClearEmptyElements() {
    std::erase_if(elements, [](const Element& each) { return !each; });
}

bool ConditionController::CanMoveToNextStep() {
    return finishController && finishController->ComparePriority(*this);
}

bool ConditionController::NextProgressStep(FinishConditionElement& element) {
    // The subconditions come last because asking them also calls their handlers. They hear nothing
    // while it is another condition's turn.
    if (!CanMoveToNextStep() || !CheckElement(element) || !element.AreSubconditionsMet()) return false;
    // Set before the event, so that a derived class can use it in IsConditionMet.
    activeElement = &element;
    OnProgressChanged();
    if (IsConditionMet()) OnConditionMet();
    return true;
}

void ConditionController::OnConditionMet() {
    // Raised while the controller is still registered.
    ConditionMet.Raise();
    if (finishController) finishController->UnRegisterController(this);
}

void ConditionController::OnConditionMissed() {
    if (!IsConditionMet()) ConditionMissed.Raise();
}

} // namespace GameFinishMonitor
