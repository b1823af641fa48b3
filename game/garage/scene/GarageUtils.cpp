#include "game/garage/scene/GarageUtils.h"

#include "engine/physics/Queries.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IStoreService.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplayState.h"
#include "game/garage/scene/CarPlacement.h"
#include "game/garage/scene/GarageModule.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Garage {

using namespace engine;

bool GarageUtils::IsCarAvaible(std::string_view storeKey) {
    if (IsCarForRent(storeKey)) return false;
    auto store = Core::Store();
    return !store->IsItemDefined(storeKey) || store->IsItemPurchased(storeKey) ||
           store->GetItemCurrencyCost(storeKey) < 1;
}

namespace {

void MakeCurrent(const std::function<bool(const GarageInfo&)>& isWanted) {
    auto garages = GarageModule::config->GetItems();
    auto found = std::ranges::find_if(garages, [&](const Ref<GarageInfo>& one) { return isWanted(*one); });
    if (found != garages.end()) GarageModule::currentGarageIndex->SetValue(int(found - garages.begin()));
}

} // namespace

bool GarageUtils::IsCarForRent(std::string_view vehicleId) {
    Ref<VehicleInfo> vehicle = VehiclesInfo::GetItem(vehicleId);
    return vehicle && vehicle->isForRent;
}

void GarageUtils::ReturnToGameFromCarDealer() {
    if (!GameplayState::Instance()) GameplayCommands::LoadLevel0();
}

void GarageUtils::OpenGarage(const GarageInfo& garage) {
    MakeCurrent([&](const GarageInfo& one) { return one.id == garage.id; });
    GameplayCommands::UnloadCurrentMission();
    Core::States()->SwitchState("menu");
}

void GarageUtils::LoadGarageWithScene(std::string_view sceneName) {
    MakeCurrent([&](const GarageInfo& one) { return one.garageSceneName == sceneName; });
}

GarageUtils::Object GarageUtils::CreateCarPlacement(const Vector3& position, const Quaternion& rotation,
                                                    std::string_view placementSceneName,
                                                    Object objectToMove) {
    std::vector<Handle<CarPlacement>> others = CarPlacement::All();
    Handle<Scene> scene = scenes.Find(placementSceneName);
    Object placement = (scene ? scene : scenes.Active())->Create("Car Placement");
    placement->Add<CarPlacement>()->index = others.empty() ? 0 : others.front()->index - 1;

    RayHit ground;
    bool isAboveGround =
        Raycast(position + Vector3::Up() * 5, -Vector3::Up(), 20, {LayerMask::Of({"Chanks"})}, ground);
    placement->Transform().SetPose(isAboveGround ? ground.point + Vector3::Up() * 0.01f : position, rotation);
    if (objectToMove) {
        objectToMove->SetParent(placement);
        objectToMove->Transform().SetPose(placement->Transform().Position(), rotation);
    }
    return placement;
}

GarageUtils::Object GarageUtils::CreateCarPlacement(const Transform& place,
                                                    std::string_view placementSceneName,
                                                    Object objectToMove) {
    return CreateCarPlacement(place.Position(), Quaternion::LookRotation(place.Forward()), placementSceneName,
                              objectToMove);
}

GarageUtils::Object GarageUtils::CreateCarPlacementInCurrentCarPosition() {
    Handle<GameplayState> state = GameplayState::Instance();
    if (!state || !state->Vehicle()) return nullptr;
    return CreateCarPlacement(state->Vehicle()->Transform(), MiscConfigNode::Config()->ScenerySceneName);
}

} // namespace Lotmark::Garage
