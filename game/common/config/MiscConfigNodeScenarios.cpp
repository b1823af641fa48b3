#include "game/common/config/MiscConfigNode.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GaragesInfo.h"
#include "game/missions/model/LevelsConfigHelper.h"

namespace Lotmark {

using namespace engine;
using Garage::GarageInfo;
using Garage::GaragesInfo;

Ref<Nembrio::SmartProperty<std::string>> MiscConfigNode::StoredScenarioId() {
    return Core::Data()->GetProperty<std::string>(Config()->gameModePropertyKey,
                                                  AppScenario::fullScenarioPropertyVal);
}

bool MiscConfigNode::IsVehicleAvailable(std::string_view id) {
    Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(id);
    return vehicle && !vehicle->garage.empty();
}

bool MiscConfigNode::IsGarageAvailable(std::string_view garageId) {
    return GaragesInfo::ContainsItem(garageId);
}

bool MiscConfigNode::IsMissionAvailable(std::string_view id) {
    return bool(LevelsConfigHelper::Current().config->GetMission(id));
}

Ref<AppScenario> MiscConfigNode::GetAppScenario(std::string_view id) {
    return AppScenario::Find(Config()->appScenarios, id);
}

Ref<AppScenario> MiscConfigNode::PropertyScenario() {
    auto id = StoredScenarioId();
    Ref<AppScenario> stored = id ? GetAppScenario(id->Value()) : nullptr;
    return stored ? stored : GetAppScenario(AppScenario::fullScenarioPropertyVal);
}

void MiscConfigNode::SetPropertyScenario(const AppScenario& scenario) {
    if (auto id = StoredScenarioId()) id->SetValue(scenario.id);
}

std::string MiscConfigNode::GetScenarioPrefix() {
    if (Config()->ignoreAppScenarios) return "";
    Ref<AppScenario> scenario = PropertyScenario();
    return (scenario ? scenario->id : AppScenario::fullScenarioPropertyVal) + ":";
}

Ref<AppScenario> MiscConfigNode::InitGameMode(Ref<AppScenario> scenario) {
    Ref<AppScenario> previous = PropertyScenario();
    if (!scenario) scenario = previous;
    if (!scenario) return nullptr;

    InitVehicles(*scenario);
    InitGarages(*scenario);
    InitMissions(*scenario);
    ScenarioChanged.Raise();
    SetPropertyScenario(*scenario);
    // Only now: the selection is saved under the scenario's prefix.
    if (!previous || previous->id != scenario->id) ClearData(*scenario);
    return PropertyScenario();
}

void MiscConfigNode::InitVehicles(AppScenario& scenario) {
    if (!VehiclesInfo::Config()) return;
    const auto& vehicles = VehiclesInfo::Config()->InitGameMode(scenario);
    if (scenario.DefaultVehicle().empty() && !vehicles.empty())
        scenario.defaultVehicle = vehicles.front()->id;
    VehiclesInfo::InitGameMode(scenario);
}

// Garages, and the cars in each, come in the order of the vehicles.
void MiscConfigNode::InitGarages(const AppScenario& scenario) {
    if (!GaragesInfo::Config()) return;
    GaragesInfo::Config()->BackupItems();
    GaragesInfo::InitGameMode(scenario);

    std::vector<Ref<GarageInfo>> garages;
    for (const Ref<VehicleInfo>& vehicle : VehiclesInfo::GetAllItems()) {
        Ref<GarageInfo> garage = GaragesInfo::GetItem(vehicle->garage);
        if (!garage) continue;
        if (std::ranges::find(garages, garage) == garages.end()) {
            garage->carOrder.clear();
            garages.push_back(garage);
        }
        garage->carOrder.push_back(vehicle->id);
    }
    GaragesInfo::Config()->items = std::move(garages);
}

void MiscConfigNode::InitMissions(const AppScenario& scenario) {
    ParkingMissionsConfig& node = *LevelsConfigHelper::Current().config;
    node.RestoreItems();
    if (scenario.availableLevels.empty()) return;
    node.BackupItems();
    std::erase_if(node.missions, [&](const Ref<LotmarkMission>& mission) {
        return !mission || std::ranges::count(scenario.availableLevels, mission->Identifier()) == 0;
    });
}

void MiscConfigNode::ClearData(const AppScenario& scenario) {
    Garage::GarageModule::Config()->SetLastSelectedVehicle(scenario.DefaultVehicle());
    Garage::GarageModule::Config()->SetCurrentGarageObjectType(scenario.DefaultVehicle());
    Garage::GarageModule::Current().currentGarageIndex->SetValue(0);
}

} // namespace Lotmark
