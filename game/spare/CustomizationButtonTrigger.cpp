/*
 * Asks which parts are available for the car the garage shows, and switches its own object off
 * when there are none.
 */
#include "game/spare/CustomizationButtonTrigger.h"

#include "game/garage/cars/CarStateManager.h"
#include "game/garage/scene/GarageConfigNode.h"
#include "game/garage/scene/GarageModule.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(CustomizationButtonTrigger) {
    c.Base<Component>().METHOD(CheckStatus);
}

void CustomizationButtonTrigger::CheckStatus() {
    std::string car = Garage::GarageModule::Config()->CurrentGarageObjectStoreType();
    // This only hides; a car with parts doesn't bring the object back here.
    if (Garage::CarStateManager::GetAvailablePartsIDs(car).empty()) Object().SetActive(false);
}

} // namespace Lotmark
