/*
 * Switches the game to an app scenario by narrowing the shared catalogues in place, so that later
 * queries see what it allows. InitGameMode drives the rest: vehicles first, then garages, which
 * are rebuilt from the vehicles left, then missions. After that the scenario is stored and, if it
 * is another one than before, the selection is set back. The class keeps no state of its own.
 */
#include "game/missions/scenarios/GameModes.h"

#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GaragesInfo.h"
#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark {

using namespace engine;
using Garage::GarageInfo;
using Garage::GaragesInfo;

bool GameModes::IsGarageAvailable(std::string_view garageId) {
    return GaragesInfo::ContainsItem(garageId);
}

bool GameModes::IsMissionAvailable(std::string_view id) {
    return bool(LevelsConfigHelper::GetMission(id));
}

std::vector<Ref<LotmarkMission>> GameModes::GetAvailableMissions(const AppScenario& scenario) {
    // No levels listed means no limit.
    if (scenario.availableLevels.empty()) return LevelsConfigHelper::GetAllMissions();
    std::vector<Ref<LotmarkMission>> missions;
    for (const std::string& level : scenario.availableLevels)
        missions.push_back(LevelsConfigHelper::GetMission(level));
    return missions;
}

Ref<AppScenario> GameModes::InitGameMode(Ref<AppScenario> scenario) {
    // Read before the new scenario is stored, since the comparison of ids below needs the old one.
    Ref<AppScenario> previous = MiscConfigNode::PropertyScenario();
    if (!scenario) scenario = previous;
    if (!scenario) return nullptr;

    InitVehicles(*scenario);
    InitGarages(*scenario);
    LevelsConfigHelper::NarrowTo(scenario->availableLevels);
    MiscConfigNode::ScenarioChanged.Raise();
    MiscConfigNode::SetPropertyScenario(*scenario);
    // Only now: the selection is saved under the scenario's prefix.
    if (!previous || previous->id != scenario->id) ClearData(*scenario);
    return MiscConfigNode::PropertyScenario();
}

void GameModes::InitVehicles(AppScenario& scenario) {
    if (!VehiclesInfo::Config()) return;
    const auto& vehicles = VehiclesInfo::Config()->InitGameMode(scenario);
    // Filled in before the scenario is stored and before ClearData selects this vehicle. With no
    // vehicles it stays empty.
    if (scenario.DefaultVehicle().empty() && !vehicles.empty())
        scenario.defaultVehicle = vehicles.front()->id;
    VehiclesInfo::InitGameMode(scenario);
}

// Garages, and the cars in each, come in the order of the vehicles.
void GameModes::InitGarages(const AppScenario& scenario) {
    if (!GaragesInfo::Config()) return;
    GaragesInfo::Config()->BackupItems();
    GaragesInfo::InitGameMode(scenario);

    std::vector<Ref<GarageInfo>> garages;
    for (const Ref<VehicleInfo>& vehicle : VehiclesInfo::GetAllItems()) {
        Ref<GarageInfo> garage = GaragesInfo::GetItem(vehicle->garage);
        if (!garage) continue;
        // The first vehicle of a garage empties its old order, and later ones append. Three
        // vehicles in the garages north, south, north give the garages north, south, with the
        // first and third vehicle in north.
        if (std::ranges::find(garages, garage) == garages.end()) {
            garage->carOrder.clear();
            garages.push_back(garage);
        }
        garage->carOrder.push_back(vehicle->id);
    }
    // Replaced after the loop, which still looks garages up in the old list. Garages without a
    // vehicle drop out here.
    GaragesInfo::Config()->items = std::move(garages);
}

void GameModes::ClearData(const AppScenario& scenario) {
    Garage::GarageModule::Config()->SetLastSelectedVehicle(scenario.DefaultVehicle());
    Garage::GarageModule::Config()->SetCurrentGarageObjectType(scenario.DefaultVehicle());
    Garage::GarageModule::Current().currentGarageIndex->SetValue(0);
}

} // namespace Lotmark
