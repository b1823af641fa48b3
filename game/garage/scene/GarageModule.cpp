#include "game/garage/scene/GarageModule.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IDataService.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/garage/scene/GaragesInfo.h"

namespace Lotmark::Garage {

DESCRIBE(GarageModule) {
    c.Base<Nembrio::CoreService>();
}

engine::Ref<GarageInfo> GarageModule::GetGarageInfo(std::string_view key) {
    return GaragesInfo::GetItem(key);
}

engine::Ref<GarageInfo> GarageModule::GetGarageInfoByVehicleStoreKey(std::string_view storeKey) {
    engine::Ref<VehicleInfo> vehicle = VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(storeKey);
    return vehicle ? GetGarageInfo(vehicle->garage) : nullptr;
}

void GarageModule::Initialize() {
    currentGarageIndex =
        Core::Data()->GetProperty<int>("CurrendGarageIndex", 0, Core::Data()->DefaultLocalContainerKey());
    config = Core::Config()->GetDeserializedPropertyTree<GarageConfigNode>(GarageConfigNode::configKey);
}

void GarageModule::Deinitialize() {
    config = nullptr;
    currentGarageIndex = nullptr;
}

} // namespace Lotmark::Garage
