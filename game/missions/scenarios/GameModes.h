#pragma once

#include "engine/base/Ref.h"

#include <string_view>
#include <vector>

namespace Lotmark {

class AppScenario;
class LotmarkMission;

// Applies app scenarios, each of which has only some of the vehicles, garages and missions.
class GameModes {
public:
    // Narrows vehicles, garages and missions to a scenario, the stored one by default, and stores it. With
    // another scenario than before, the player gets its default vehicle.
    static engine::Ref<AppScenario> InitGameMode(engine::Ref<AppScenario> scenario = nullptr);

    // Whether the current scenario has it.
    static bool IsGarageAvailable(std::string_view garageId);
    static bool IsMissionAvailable(std::string_view id);

    // From the catalogue as it is now, in the scenario's order. An unknown mission is none.
    static std::vector<engine::Ref<LotmarkMission>> GetAvailableMissions(const AppScenario& scenario);

private:
    static void InitVehicles(AppScenario& scenario);
    static void InitGarages(const AppScenario& scenario);
    static void ClearData(const AppScenario& scenario);
};

} // namespace Lotmark
