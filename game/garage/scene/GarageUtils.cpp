#include "game/garage/scene/GarageUtils.h"

#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/flow/states/GameplayState.h"

namespace Lotmark::Garage {

using namespace engine;

bool GarageUtils::IsCarForRent(std::string_view vehicleId) {
    Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(vehicleId);
    return vehicle && vehicle->isForRent;
}

void GarageUtils::ReturnToGameFromCarDealer() {
    if (!GameplayState::Instance()) Core::States()->SwitchState(MiscConfigNode::Config()->GameplayStateName);
}

} // namespace Lotmark::Garage
