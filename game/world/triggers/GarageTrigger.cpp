#include "game/world/triggers/GarageTrigger.h"

#include "game/garage/scene/GarageInfo.h"
#include "game/garage/scene/GaragesInfo.h"
#include "game/ui/windows/UIPopup.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GarageTrigger) {
    c.Base<Component>().FIELD(garageToLoad).FIELD(isCarDealer);
}

Ref<Garage::GarageInfo> GarageTrigger::Info() const {
    return Garage::GaragesInfo::GetItem(garageToLoad);
}

void GarageTrigger::ExplainLock(const Garage::GarageInfo& garage) {
    if (garage.id == "EmergencyGarage") UIPopup::Show("EmergencyGarageLocked");
    if (garage.id == "PassengerTransportGarage") UIPopup::Show("TransportGarageLocked");
}

} // namespace Lotmark
