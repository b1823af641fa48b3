#pragma once

#include "engine/base/Handle.h"

namespace Lotmark {

class LevelGroupParam;
class VehicleParam;

// Lets the events of controls fill the GameplaySettings.
struct CommonCommands {
    static void SetVehicle(engine::Handle<VehicleParam> vehicle);
    static void SetLevelGroup(engine::Handle<LevelGroupParam> levelGroup);
};

// Lets the event of a control enter the state "game" once in a player's life.
struct StateCommands {
    static constexpr const char* wasGameStateEnteredKey = "wasGameStateEntered";
    static constexpr const char* gameStateName = "game";

    static void LoadGameStateIfCalledFirstTime();
};

} // namespace Lotmark
