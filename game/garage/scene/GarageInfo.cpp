#include "game/garage/scene/GarageInfo.h"

namespace Lotmark::Garage {

DESCRIBE(GarageInfo) {
    c.Base<Item>().FIELD(id).FIELD(displayName).FIELD(isAvailable).FIELD(garageSceneName);
    c.FIELD(garageStoreItemKey).FIELD(garageSymbolResourcesPath).FIELD(garageIconResourcePath);
    c.FIELD(garageColor).FIELD(carOrder);
    c.FIELD(carDealer).FIELD(carDealerSceneName).FIELD(carDealerIconResourcePath).FIELD(carDealerColor);
}

} // namespace Lotmark::Garage
