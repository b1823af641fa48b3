/*
 * Keeps the level's condition controllers sorted by priority, so that the back of the list names
 * the current stage and its next element. RegisterControllers fills the list and starts the top
 * stage; after that, controllers leave from the back through UnRegisterController, which starts
 * whatever is then on top. A handle can go dead while it is listed, so readers test it and Sort
 * drops it.
 */
#include "game/missions/finish/GameFinishController.h"

#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "game/missions/finish/ConditionController.h"

#include <algorithm>

namespace GameFinishMonitor {

using namespace engine;
using Nembrio::Log;

DESCRIBE(GameFinishController) {
    c.Base<Component>();
}

Handle<GameFinishController> GameFinishController::Init(const Class& type, engine::Scene& home) {
    if (instance) return instance;
    scenes.ForEach<GameFinishController>([&](GameFinishController& each) {
        if (!instance && each.GetClass().DerivesFrom(type)) instance = &each;
    });
    if (!instance) instance = As<GameFinishController>(home.Create("GameFinishController")->Add(type));
    return instance;
}

Handle<FinishConditionElement> GameFinishController::NextElement() const {
    return controllers.empty() || !controllers.back() ? nullptr : controllers.back()->NextElement();
}

int GameFinishController::CurrentPriority() const {
    return controllers.empty() || !controllers.back() ? -1 : controllers.back()->Priority();
}

// An empty list and dead handles count as met. Asking can have effects: PrecisionParkingController
// updates its objective when it is asked.
bool GameFinishController::CanEndGame() const {
    return std::ranges::all_of(controllers,
                               [](const Controller& each) { return !each || each->IsConditionMet(); });
}

void GameFinishController::RegisterControllers() {
    controllers.clear();
    scenes.ForEach<ConditionController>([this](ConditionController& each) { controllers.push_back(&each); });
    Sort();
    HandleConditionInit();
}

bool GameFinishController::IsRegistered(const Controller& controller) const {
    return std::ranges::count(controllers, controller) > 0;
}

bool GameFinishController::TryRegisterController(const Controller& controller) {
    if (IsRegistered(controller)) {
        Log::WarningFormat("[GameFinishController] controller {0} already registered",
                           controller->Object().Name());
        return false;
    }
    // With 1 on top, a new controller of priority 3 puts off each live 1, while a new 1 or 0 puts
    // off none. The loop walks a copy, so a callback may change the list.
    for (const Controller& each : std::vector(controllers)) {
        if (each && each->Priority() == CurrentPriority() && each->Priority() < controller->Priority())
            each->OnConditionPutOff();
    }
    controllers.push_back(controller);
    Sort();
    return true;
}

bool GameFinishController::UnRegisterController(const Controller& controller) {
    if (controllers.empty() || controllers.back() != controller) return false;
    // Asked while the leaving controller is still listed, so its own condition counts too.
    if (CanEndGame()) {
        Log::Info("[GameFinishController] all conditions are met");
        GameFinished.Raise();
    }
    std::erase(controllers, controller);
    Sort();
    HandleConditionInit();
    return true;
}

bool GameFinishController::ComparePriority(const ConditionController& controller) {
    for (std::size_t i = 0; i < controllers.size(); ++i) {
        if (controllers[i] && controllers[i]->Priority() > controller.Priority())
            controllers[i]->OnConditionMissed();
    }
    // With 1, 2 and 3 listed, a call for 2 tells 3 that it was missed and returns false.
    return controller.Priority() == CurrentPriority();
}

// Dead handles must go first, because the sort key reads through them. Equal priorities keep their
// order, so the one added last must leave first.
void GameFinishController::Sort() {
    std::erase_if(controllers, [](const Controller& each) { return !each; });
    std::ranges::stable_sort(controllers, {}, [](const Controller& each) { return each->Priority(); });
}

void GameFinishController::HandleConditionInit() {
    int current = CurrentPriority();
    for (const Controller& controller : std::vector(controllers)) {
        // When one of two equals has left, the other gets this call again.
        if (controller && controller->Priority() == current) controller->OnConditionStarted();
    }
}

} // namespace GameFinishMonitor
