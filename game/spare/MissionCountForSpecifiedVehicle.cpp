/*
 * Switches a vehicle badge between its locked and unlocked objects by what the store says of the
 * vehicle's item. OnStarted finds that item once and keeps its key in iap; Refresh then reads the
 * store again after a purchase or a change of level group or difficulty.
 */
#include "game/spare/MissionCountForSpecifiedVehicle.h"

#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/spare/CarCarousel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MissionCountForSpecifiedVehicle) {
    c.Base<Component>().FIELD(stateUnlocked).FIELD(stateLocked).FIELD(label).FIELD(vehicleType);
    c.METHOD(SetGarageVehicle);
}

void MissionCountForSpecifiedVehicle::OnStarted() {
    auto refresh = [this](const std::string&) { Refresh(); };
    GameplaySettings::Current().LevelGroup->ValueChanged.Add(this, refresh);
    GameplaySettings::Current().Difficulty->ValueChanged.Add(this, refresh);
    Core::Store()->ItemPurchaseSuccess.Add(this, refresh);

    auto id = GetAbove<Garage::GarageObjectID>();
    // A type that is already set wins over the one from the GarageObjectID.
    if (vehicleType.empty() && id) vehicleType = id->garageObjectType;
    auto info = VehiclesInfoConfigNode::GetGarageObjectInfoByGarageObjectType(vehicleType);
    iap = info ? info->GarageObjectStoreItemKey() : "";
    Refresh();
}

void MissionCountForSpecifiedVehicle::SetGarageVehicle(const std::string& type) {
    vehicleType = type;
    Refresh();
}

// A vehicle is available if the store does not know its item, if it was bought, or if it costs
// less than 1: an unbought item at 0 is open, at 1 it is locked. While locked the label keeps its
// text.
void MissionCountForSpecifiedVehicle::Refresh() {
    auto& store = *Core::Store();
    bool isAvailable =
        !store.IsItemDefined(iap) || store.IsItemPurchased(iap) || store.GetItemCurrencyCost(iap) < 1;
    if (isAvailable) label->SetTextDirectly("0/0");
    stateUnlocked->SetActive(isAvailable);
    stateLocked->SetActive(!isAvailable);
}

} // namespace Lotmark
