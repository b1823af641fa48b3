/*
 * Static commands that controls can call by name: two copy the choice held by a parameter
 * component into the current gameplay settings, and one switches the game's state the first time
 * only, remembering this in a saved flag.
 */
#include "game/spare/CommonCommands.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStateService.h"
#include "game/common/spare/ItemParams.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/spare/LevelParams.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(CommonCommands) {
    c.METHOD(SetVehicle).METHOD(SetLevelGroup);
}
DESCRIBE(StateCommands) {
    c.METHOD(LoadGameStateIfCalledFirstTime);
}

// The parameter must not be null; it is read without a check.
void CommonCommands::SetVehicle(Handle<VehicleParam> vehicle) {
    GameplaySettings::Current().VehicleType->SetValue(vehicle->vehicle);
}

void CommonCommands::SetLevelGroup(Handle<LevelGroupParam> levelGroup) {
    GameplaySettings::Current().LevelGroup->SetValue(levelGroup->levelGroup);
}

void StateCommands::LoadGameStateIfCalledFirstTime() {
    // The default of false makes a player with nothing saved count as new.
    auto wasEntered = Core::Data()->GetProperty<bool>(wasGameStateEnteredKey, false,
                                                      Core::Data()->DefaultLocalContainerKey());
    if (wasEntered->Value()) return;
    // Set before the switch, so that another call during the switch returns early.
    wasEntered->SetValue(true);
    Core::States()->SwitchState(gameStateName);
}

} // namespace Lotmark
