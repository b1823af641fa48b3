/*
 * Looks up garages and their vehicles, and keeps two saved picks: the vehicle that is driven and
 * the one the garage shows. Most lookups go from a vehicle to the garage id it carries and from
 * there to the garage, and give null or -1 when a link is missing. The picks are stored per
 * scenario. Driving another vehicle also shows it, while showing one leaves the driven one as it
 * is.
 */
#include "game/garage/scene/GarageConfigNode.h"

#include "engine/base/Text.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/scene/GaragesInfo.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageAnimationType) {
    c.VALUE(animator).VALUE(transition).VALUE(replace);
}

DESCRIBE(GarageConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(items).FIELD(garageAnimationType).FIELD(defaultSymbolAssetPath);
}

namespace {

// These are keys of saved data: with another name, the picks that players have already stored
// would no longer be found.
constexpr const char* drivenVehicleKey = "LastSelectedCar";
constexpr const char* shownVehicleKey = "CurrentGarageObjectType";

// Asked for each time, because the prefix changes with the scenario.
Ref<Nembrio::SmartProperty<std::string>> PickedVehicle(const char* key) {
    return Core::Data()->GetProperty<std::string>(MiscConfigNode::GetScenarioPrefix() + key,
                                                  MiscConfigNode::Config()->DefaultVehicle,
                                                  Core::Data()->DefaultLocalContainerKey());
}

} // namespace

GarageConfigNode::List GarageConfigNode::GetItems() {
    return GaragesInfo::GetAllItems();
}

Ref<GarageInfo> GarageConfigNode::GetGarageInfo(std::string_view id) const {
    // Searches the items of this node, whereas the static variant asks GaragesInfo.
    return FindByID(items, id);
}

Ref<GarageInfo> GarageConfigNode::GetGarageInfoStatic(std::string_view id) {
    return GaragesInfo::GetItem(id);
}

Ref<GarageInfo> GarageConfigNode::GetGarageInfoByVehicleId(std::string_view vehicleId) {
    Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(vehicleId);
    return vehicle ? GetGarageInfoStatic(vehicle->garage) : nullptr;
}

Ref<GarageInfo> GarageConfigNode::GetGarageInfoByVehicleStoreKey(std::string_view storeKey) {
    // The mark is removed first, so that a tutorial key finds the same vehicle as the plain one.
    Ref<VehicleInfo> vehicle =
        VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(WithoutTutorialMark(storeKey));
    return vehicle ? GetGarageInfoStatic(vehicle->garage) : nullptr;
}

Ref<Sprite> GarageConfigNode::GetGarageSymbol(std::string_view id) {
    Ref<GarageInfo> garage = GetGarageInfoStatic(id);
    if (!garage) return nullptr;
    // The garage's own symbol comes first, then the common default. Null is left for an unknown
    // garage, or when there is no default path.
    if (Ref<Sprite> symbol = garage->GarageSymbol()) return symbol;
    const std::string& path = GaragesInfo::Config()->defaultSymbolAssetPath;
    return path.empty() ? nullptr : resources.Load<Sprite>(path);
}

std::vector<Ref<VehicleInfo>> GarageConfigNode::GetGarageVehiclesList(std::string_view garageId) {
    std::vector<Ref<VehicleInfo>> vehicles;
    // Keeps the order of the ids, so an index from GetIndexOfGarageObjectKey fits this list too.
    for (const std::string& id : GetGarageVehiclesStrings(garageId))
        vehicles.push_back(VehiclesInfo::GetItem(id));
    return vehicles;
}

std::vector<std::string> GarageConfigNode::GetGarageVehiclesStrings(std::string_view garageId) {
    return VehiclesInfo::FindIDs(
        [garageId](const VehicleInfo& vehicle) { return vehicle.garage == garageId; });
}

std::vector<std::string> GarageConfigNode::GetAllGarageObjectTypes() {
    return VehiclesInfoConfigNode::GetStrings();
}

int GarageConfigNode::GetIndexOfGarageObjectKey(std::string_view vehicleId) {
    Ref<GarageInfo> garage = GetGarageInfoByVehicleId(vehicleId);
    if (!garage) return -1;
    std::vector<std::string> ids = GetGarageVehiclesStrings(garage->id);
    // The position counts within the vehicle's own garage and not in the whole catalogue: the
    // third vehicle of its garage gives 2.
    return int(std::ranges::find(ids, vehicleId) - ids.begin());
}

int GarageConfigNode::GetIndexOfGarageObjectStoreKey(std::string_view storeKey) {
    Ref<VehicleInfo> vehicle = VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(storeKey);
    return vehicle ? GetIndexOfGarageObjectKey(vehicle->id) : -1;
}

std::string GarageConfigNode::WithoutTutorialMark(std::string_view storeKey) {
    // "Car_Tutorial" becomes "Car"; a key without the mark comes back unchanged.
    return Replace(storeKey, "_Tutorial", "");
}

bool GarageConfigNode::HasSelectedVehicle() {
    // The key is checked first, because reading the property would give the default vehicle even
    // if nothing had been picked.
    return Core::Data()->ContainsPropertyKey(MiscConfigNode::GetScenarioPrefix() + drivenVehicleKey) &&
           !PickedVehicle(drivenVehicleKey)->Value().empty();
}

std::string GarageConfigNode::LastSelectedVehicle() const {
    auto picked = PickedVehicle(drivenVehicleKey);
    // An empty pick is replaced by the default in storage as well, so this getter can write.
    if (picked->Value().empty()) picked->SetValue(MiscConfigNode::Config()->DefaultVehicle);
    return picked->Value();
}

void GarageConfigNode::SetLastSelectedVehicle(const std::string& vehicleId) {
    // A vehicle that is already driven raises no event, and the shown one is not brought into line
    // with it either.
    if (vehicleId == LastSelectedVehicle()) return;
    PickedVehicle(drivenVehicleKey)->SetValue(vehicleId);
    // The driven vehicle is stored by now, so listeners to the event of the shown one already read
    // the new value. The event for the driven one comes last, when both are set.
    SetCurrentGarageObjectType(vehicleId);
    LastSelectedVehicleChanged.Raise(vehicleId);
}

std::string GarageConfigNode::CurrentGarageObjectType() const {
    return PickedVehicle(shownVehicleKey)->Value();
}

void GarageConfigNode::SetCurrentGarageObjectType(const std::string& vehicleId) {
    // Stops listeners from hearing of a change that is none.
    if (vehicleId == CurrentGarageObjectType()) return;
    PickedVehicle(shownVehicleKey)->SetValue(vehicleId);
    CurrentGarageObjectTypeChanged.Raise(vehicleId);
}

std::string GarageConfigNode::CurrentGarageObjectStoreType() const {
    Ref<GarageObjectInfo> shown = VehiclesInfoConfigNode::GetGarageObject(CurrentGarageObjectType());
    // A shown vehicle that the catalogue does not know falls back to the default vehicle.
    return shown ? shown->GarageObjectStoreItemKey() : MiscConfigNode::Config()->DefaultVehicle;
}

void GarageConfigNode::SetCurrentGarageObjectStoreType(std::string_view storeKey) {
    Ref<VehicleInfo> vehicle = VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(storeKey);
    // An unknown key, or a vehicle without a garage object, leaves the shown one as it was.
    if (vehicle && vehicle->garageObjectInfo) SetCurrentGarageObjectType(vehicle->garageObjectInfo->id);
}

} // namespace Lotmark::Garage
