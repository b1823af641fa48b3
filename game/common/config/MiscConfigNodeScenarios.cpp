/*
 * Keeps the chosen scenario as an id in a stored property and looks it up among the scenarios of
 * the config. Reading and writing both go through the same property, whose key also comes from the
 * config.
 */
#include "game/common/config/MiscConfigNode.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/catalogues/VehiclesInfo.h"

namespace Lotmark {

using namespace engine;

Ref<Nembrio::SmartProperty<std::string>> MiscConfigNode::StoredScenarioId() {
    return Core::Data()->GetProperty<std::string>(Config()->gameModePropertyKey,
                                                  AppScenario::fullScenarioPropertyVal);
}

bool MiscConfigNode::IsVehicleAvailable(std::string_view id) {
    Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(id);
    return vehicle && !vehicle->garage.empty();
}

Ref<AppScenario> MiscConfigNode::GetAppScenario(std::string_view id) {
    return AppScenario::Find(Config()->appScenarios, id);
}

Ref<AppScenario> MiscConfigNode::PropertyScenario() {
    // An id that is not listed falls back to the full scenario. The result can still be null when
    // that one is not listed either.
    auto id = StoredScenarioId();
    Ref<AppScenario> stored = id ? GetAppScenario(id->Value()) : nullptr;
    return stored ? stored : GetAppScenario(AppScenario::fullScenarioPropertyVal);
}

void MiscConfigNode::SetPropertyScenario(const AppScenario& scenario) {
    if (auto id = StoredScenarioId()) id->SetValue(scenario.id);
}

std::string MiscConfigNode::GetScenarioPrefix() {
    // An ignored scenario gives no prefix at all, not even the colon; otherwise an id "x" gives
    // "x:".
    if (Config()->ignoreAppScenarios) return "";
    Ref<AppScenario> scenario = PropertyScenario();
    return (scenario ? scenario->id : AppScenario::fullScenarioPropertyVal) + ":";
}

} // namespace Lotmark
