/*
 * Keeps one flag that GameStarted sets and LevelPreload clears, so a car created in between can
 * ask for it.
 */
#include "game/vehicles/setup/DrivingClearance.h"

#include "framework/core/Core.h"
#include "game/flow/states/GameplayState.h"

namespace Kordyn {

using namespace engine;
using Lotmark::GameplayState;

DESCRIBE(DrivingClearance) {
    c.Base<Nembrio::CoreService>();
}

bool DrivingClearance::IsGiven() {
    Ref<DrivingClearance> service = Core::GetService<DrivingClearance>();
    // Without the service the answer is no, so callers need not check for it.
    return service && service->isGiven;
}

void DrivingClearance::Initialize() {
    isGiven = false;
    subscriptions.push_back(GameplayState::GameStarted.Add({this, [this] { isGiven = true; }}));
    subscriptions.push_back(GameplayState::LevelPreload.Add({this, [this] { isGiven = false; }}));
}

} // namespace Kordyn
