#include "game/flow/states/CarPause.h"

#include "game/flow/states/CarLock.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplayState.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

void CarPause::Begin(Handle<Described> window) {
    Handle<GameplayState> state = GameplayState::Instance();
    if (state && state->Vehicle() && !state->carLock->IsHeld()) momentum.emplace(state->Vehicle());
    GameplayCommands::LockPhysicsInMyCar(window);
    GameplayCommands::SetVisibilityAndCollision(false);
}

void CarPause::End(Handle<Described> window) {
    GameplayCommands::UnlockPhysicsInMyCar(window);
    GameplayCommands::SetVisibilityAndCollision(true);
    Handle<GameplayState> state = GameplayState::Instance();
    if (momentum && state && !state->carLock->IsHeld()) momentum->GiveBack();
    momentum.reset();
}

} // namespace Lotmark
