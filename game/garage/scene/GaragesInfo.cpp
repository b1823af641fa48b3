#include "game/garage/scene/GaragesInfo.h"

#include "framework/core/logging/Log.h"
#include "game/common/config/AppScenario.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GaragesInfo) {
    c.Base<Nembrio::CoreService>();
}

std::string GaragesInfo::GetGarageStoreKey(std::string_view id) {
    if (Ref<GarageInfo> garage = GetItem(id)) return garage->garageStoreItemKey;
    Nembrio::Log::InfoFormat("GaragesInfo.GetGarageStoreKey no garage with id: {0}, Empty string", id);
    return "";
}

void GaragesInfo::InitGameMode(const AppScenario& scenario) {
    NarrowTo(scenario.GetAvailableGaragesStrings());
}

} // namespace Lotmark::Garage
