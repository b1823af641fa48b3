/*
 * Opens a garage or its dealer once the wait inside the trigger has ended, or explains why it is
 * locked. The garage is looked up by garageToLoad each time it is needed, for the colour of the
 * mark as well as for the entrance. MultiplayerGarageTrigger narrows this to the vehicle of the
 * local player and can switch the trigger off during lessons.
 */
#include "game/world/triggers/GarageTrigger.h"

#include "engine/physics/Collider.h"
#include "game/common/FinishedTutorials.h"
#include "game/common/Moment.h"
#include "game/garage/scene/GarageInfo.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/scene/GaragesInfo.h"
#include "game/garage/ui/LotmarkGarageWindow.h"
#include "game/ui/windows/UIPopup.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/triggers/WaypointVisual.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GarageTrigger) {
    c.Base<StayInsideTrigger>().FIELD(garageToLoad).FIELD(isCarDealer).FIELD(triggerColor);
}

DESCRIBE(MultiplayerGarageTrigger) {
    c.Base<GarageTrigger>().FIELD(unlockAfterTutorial);
}

void GarageTrigger::OnCreated() {
    StayInsideTrigger::OnCreated();
    OnTimerEnd.Add(this, &GarageTrigger::HandleTimerEnd);
}

void GarageTrigger::InitVisuals() {
    StayInsideTrigger::InitVisuals();
    if (!waypointVisualInstance) waypointVisualInstance = GetBelow<WaypointVisual>();
    Ref<Garage::GarageInfo> garage = Info();
    // Only a colour left at its default is replaced, so one set in the data stays.
    if (garage && triggerColor == Color())
        triggerColor = isCarDealer ? garage->carDealerColor : garage->garageColor;
    if (waypointVisualInstance) waypointVisualInstance->SetColor(triggerColor);
}

void GarageTrigger::HandleTimerEnd() {
    Ref<Garage::GarageInfo> garage = Info();
    if (!garage) return;
    if (!garage->isAvailable) return ExplainLock(*garage);
    // This flag is static and has to be set before OpenGarage, so that it already stands when the
    // garage opens.
    if (isCarDealer) Garage::LotmarkGarageWindow::forceDealerFromTrigger = true;
    AnyGarageEntered.Raise();
    Garage::GarageUtils::OpenGarage(*garage);
}

Ref<Garage::GarageInfo> GarageTrigger::Info() const {
    return Garage::GaragesInfo::GetItem(garageToLoad);
}

void GarageTrigger::ExplainLock(const Garage::GarageInfo& garage) {
    if (garage.id == "EmergencyGarage") UIPopup::Show("EmergencyGarageLocked");
    if (garage.id == "PassengerTransportGarage") UIPopup::Show("TransportGarageLocked");
}

bool MultiplayerGarageTrigger::DisabledByTutorial() const {
    // An empty name never unlocks the entrance during a lesson. Outside lessons the result is
    // false whatever the name says.
    bool isUnlocked = !unlockAfterTutorial.empty() && FinishedTutorials::Has(unlockAfterTutorial);
    return Moment::IsLesson() && !isUnlocked;
}

void MultiplayerGarageTrigger::OnStarted() {
    GarageTrigger::OnStarted();
    SetTriggerEnabled(!DisabledByTutorial());
}

bool MultiplayerGarageTrigger::isCurrentPlayerVehicle(const Collider& collider) const {
    // Without a vehicle of the player's own the answer is no. Otherwise a collider with no vehicle
    // above it could match, as both handles would be empty.
    Handle<CompoundVehicle> own = PlayersCar::Vehicle();
    return own && GarageTrigger::isCurrentPlayerVehicle(collider) &&
           collider.GetAbove<CompoundVehicle>() == own;
}

} // namespace Lotmark
