/*
 * Answers what other code asks of a garage's catalogue entry, loading its pictures by path and
 * taking the vehicles that belong to it from GarageConfigNode by id at each call, so that the
 * order of cars and the dealer's name follow that list.
 */
#include "game/garage/scene/GarageInfo.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "game/garage/scene/GarageConfigNode.h"
#include "game/garage/scene/GarageUtils.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageInfo) {
    c.Base<Item>().FIELD(id).FIELD(displayName).FIELD(isAvailable).FIELD(garageSceneName);
    c.FIELD(garageStoreItemKey).FIELD(garageSymbolResourcesPath).FIELD(garageIconResourcePath);
    c.FIELD(garageColor).FIELD(carOrder);
    c.FIELD(carDealer).FIELD(carDealerSceneName).FIELD(carDealerIconResourcePath).FIELD(carDealerColor);
}

namespace {

Ref<Sprite> GarageSprite(const std::string& path) {
    return path.empty() ? nullptr : resources.Load<Sprite>(path);
}

} // namespace

Ref<Sprite> GarageInfo::GarageSymbol() const {
    return GarageSprite(garageSymbolResourcesPath);
}

Ref<Sprite> GarageInfo::GarageIcon() const {
    return GarageSprite(garageIconResourcePath);
}

Ref<Sprite> GarageInfo::CarDealerIcon() const {
    return GarageSprite(carDealerIconResourcePath);
}

// Changes the stored order itself and returns a reference to it. With an order of a, b, c and
// vehicles b, c, d, the loop appends d and the erasure drops a, which leaves b, c, d.
const std::vector<std::string>& GarageInfo::CarOrder() {
    std::vector<std::string> vehicles = GarageConfigNode::GetGarageVehiclesStrings(id);
    for (const std::string& vehicle : vehicles) {
        if (std::ranges::count(carOrder, vehicle) == 0) carOrder.push_back(vehicle);
    }
    std::erase_if(carOrder, [&](const std::string& car) { return std::ranges::count(vehicles, car) == 0; });
    return carOrder;
}

// The first vehicle speaks for the whole garage, and a garage without vehicles does not rent out.
bool GarageInfo::RentsOut() const {
    const std::vector<std::string> vehicles = GarageConfigNode::GetGarageVehiclesStrings(id);
    return !vehicles.empty() && GarageUtils::IsCarForRent(vehicles.front());
}

std::string GarageInfo::DealerNameKey() const {
    return RentsOut() ? DisplayNameKey() : "map.dealer";
}

} // namespace Lotmark::Garage
