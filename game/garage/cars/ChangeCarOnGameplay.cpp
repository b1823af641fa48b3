#include "game/garage/cars/ChangeCarOnGameplay.h"

#include "engine/physics/Queries.h"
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

namespace Lotmark {

using namespace engine;

DESCRIBE(ChangeCarOnGameplay) {
    c.Base<Component>().FIELD(carChangeLabel).FIELD(baseText).FIELD(notEnoughSpace).FIELD(layer);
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

std::vector<std::string> ChangeCarOnGameplay::GetAllGarageObjectTypesOrdered() {
    std::vector<std::string> cars;
    for (const Ref<Garage::GarageInfo>& garage : Garage::GarageConfigNode::GetItems())
        cars.insert(cars.end(), garage->carOrder.begin(), garage->carOrder.end());
    return cars;
}

void ChangeCarOnGameplay::ChangeCar(const std::string& carStoreType) {
    if (!VehiclesInfo::ContainsItem(carStoreType))
        return Nembrio::Log::WarningFormat("There is no vehicle '{0}' to change to", carStoreType);
    ResetLabel();
    Handle<CompoundVehicle> car = CarToChange();
    if (!car || car->VehicleID() == carStoreType) return;
    if (!CheckForFreeSpace(carStoreType)) return SayThatThereIsNoRoom();
    SwapFor(carStoreType);
}

void ChangeCarOnGameplay::SwapFor(const std::string& carStoreType) {
    Garage::GarageModule::Config()->SetLastSelectedVehicle(carStoreType);
    Garage::GarageUtils::CreateCarPlacementInCurrentCarPosition();
    GameplayState::Instance()->levelLoader->ReloadVehicle();
}

bool ChangeCarOnGameplay::HasRoomFor(const std::string& carStoreType, const std::string& obstacleLayer) {
    Ref<VehicleInfo> info = VehiclesInfo::GetItem(carStoreType);
    Handle<CompoundVehicle> car = CarToChange();
    if (!info || !car) return false;
    Handle<SceneObject> whole = car->Object().Parent() ? car->Object().Parent() : &car->Object();
    const QueryFilter obstacles = {
        .layers = LayerMask::Of({obstacleLayer, "Posts"}), .triggers = false, .ignore = whole};
    Quaternion heading = car->Transform().Rotation();
    return !OverlapBox(car->Transform().Position() + heading * info->boundsCenter, info->boundsSize / 2,
                       heading, obstacles);
}

void ChangeCarOnGameplay::SayThatThereIsNoRoom() {
    Nembrio::Log::Info("Not enough space to change car");
    carChangeLabel->SetText(notEnoughSpace);
    if (Handle<UICarChangeWindow> window = Core::UI()->GetWindow<UICarChangeWindow>())
        window->Refuse(notEnoughSpace);
}

void ChangeCarOnGameplay::ResetLabel() {
    carChangeLabel->SetText(baseText);
}

} // namespace Lotmark
