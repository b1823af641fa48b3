/*
 * Replaces the car that the player drives in a level with one picked from a window, at the place
 * where it stands. The window is given the cars of all garages and calls ChangeCar back with the
 * pick. Then either the swap goes through, or a refusal appears on the button's label and in the
 * window. The selection and the level stay untouched until the checks have passed.
 */
#include "game/garage/cars/ChangeCarOnGameplay.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayState.h"
#include "game/garage/cars/UICarChangeWindow.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/roads/VehicleRoom.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ChangeCarOnGameplay) {
    c.Base<Component>().FIELD(carChangeLabel).FIELD(baseText).FIELD(notEnoughSpace);
    c.METHOD(SetCarChangeWindow).METHOD(ResetLabel);
}

namespace {

Handle<CompoundVehicle> CarToChange() {
    return PlayersCar::Vehicle();
}

} // namespace

void ChangeCarOnGameplay::SetCarChangeWindow() {
    Handle<UICarChangeWindow> window = Core::UI()->GetWindow<UICarChangeWindow>();
    if (!window) return;
    ResetLabel();
    window->UpdateContent(GetAllGarageObjectTypesOrdered(), {this, &ChangeCarOnGameplay::ChangeCar}, nullptr,
                          true);
    window->Show();
}

// Garage by garage, each in its own carOrder. Nothing is filtered, so a car that two garages list
// comes twice.
std::vector<std::string> ChangeCarOnGameplay::GetAllGarageObjectTypesOrdered() {
    std::vector<std::string> cars;
    for (const Ref<Garage::GarageInfo>& garage : Garage::GarageConfigNode::GetItems())
        cars.insert(cars.end(), garage->carOrder.begin(), garage->carOrder.end());
    return cars;
}

void ChangeCarOnGameplay::ChangeCar(const std::string& carStoreType) {
    if (!VehiclesInfo::ContainsItem(carStoreType))
        return Nembrio::Log::WarningFormat("There is no vehicle '{0}' to change to", carStoreType);
    // The refusal of an earlier try is wiped first, even when this pick changes nothing.
    ResetLabel();
    Handle<CompoundVehicle> car = CarToChange();
    if (!car || car->VehicleID() == carStoreType) return;
    // A rental skips the test for room and is swapped in wherever the player stands.
    const bool isPaidFor = Garage::GarageUtils::IsCarForRent(carStoreType);
    if (!isPaidFor && !CheckForFreeSpace(carStoreType)) return SayThatThereIsNoRoom();
    SwapFor(carStoreType);
}

// ReloadVehicle is given neither car nor place, so the selection and the placement must both be
// set before it.
void ChangeCarOnGameplay::SwapFor(const std::string& carStoreType) {
    Garage::GarageModule::Config()->SetLastSelectedVehicle(carStoreType);
    Garage::GarageUtils::CreateCarPlacementInCurrentCarPosition();
    GameplayState::Instance()->levelLoader->ReloadVehicle();
}

// Tries the new vehicle at the pose of the present one. An unknown vehicle, or no present car,
// counts as no room.
bool ChangeCarOnGameplay::CheckForFreeSpace(const std::string& carStoreType) {
    Ref<VehicleInfo> info = VehiclesInfo::GetItem(carStoreType);
    Handle<CompoundVehicle> car = CarToChange();
    return info && car &&
           VehicleRoom(*info).IsFree({car->Transform().Position(), car->Transform().Rotation()});
}

void ChangeCarOnGameplay::SayThatThereIsNoRoom() {
    Nembrio::Log::Info("Not enough space to change car");
    carChangeLabel->SetText(notEnoughSpace);
    if (Handle<UICarChangeWindow> window = Core::UI()->GetWindow<UICarChangeWindow>())
        window->Refuse(notEnoughSpace);
}

// OnEnabled comes here too, so carChangeLabel must be set by then.
void ChangeCarOnGameplay::ResetLabel() {
    carChangeLabel->SetText(baseText);
}

} // namespace Lotmark
