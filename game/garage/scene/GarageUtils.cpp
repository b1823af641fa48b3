/*
 * Carries out the player's moves between driving, halls and dealers, and makes the placement where
 * his car will stand. Within a hall, the commands are handed to the current GarageCarList and do
 * nothing without one. Moves to another hall set the current garage first and then open the scene
 * read back from GarageModule. On the way to the game, a spawn point from GarageLoader becomes a
 * CarPlacement before the level is loaded.
 */
#include "game/garage/scene/GarageUtils.h"

#include "engine/physics/Queries.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/audio/AudioCommands.h"
#include "game/common/Moment.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/flow/levels/CarPlacement.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/LoadingCover.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/CraftingCarPanel.h"
#include "game/garage/crafting/UICarCraftingCarBase.h"
#include "game/garage/scene/GarageLoader.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/HallSwitch.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageUtils) {
    c.METHOD(OpenGarageOfDrivenCar).METHOD(LoadCurrentGarage).METHOD(LoadNextGarage);
    c.METHOD(LoadPreviousGarage).METHOD(ReturnToGameFromGarage).METHOD(ReturnToGameFromCarDealer);
    c.METHOD(ShowNexCar).METHOD(ShowPrevoiusCar).METHOD(ShowCurrentCar).METHOD(ShowCurrentCarFromOverview);
    c.METHOD(GoToGarageDealer).METHOD(GoToGarageOverview).METHOD(GoToSlotSelect);
    c.METHOD(ReturnToHallFromCarDealer).METHOD(FocusCurrentCar).METHOD(UnfocusCurrentCar);
    c.METHOD(ShowNextCarPart).METHOD(ShowPreviousCarPart).METHOD(ResetCamera);
    c.METHOD(MoveCarToCustomizationArea).METHOD(BuyCurrentGarageObject).METHOD(BuyCurrentGarageObjectDebug);
    c.METHOD(CraftFocusedGarageObject).METHOD(UpgradeFocusedGarageObject);
}

namespace {

template <class Method, class... Arguments>
void TellCarList(Method method, Arguments... arguments) {
    // The list is looked up at the moment of the call, so callers need not check whether a hall is
    // open.
    if (Handle<GarageCarList> list = GarageCarList::Instance()) std::invoke(method, *list, arguments...);
}

// Whatever the player did in the garage before.
void OpenHallOfGarage(const std::string& sceneName, GarageState state = GarageState::Overview) {
    CraftingCarPanel::ReturnFromUpgradeMode();
    // The state is stored before the hall is opened, so it is already there when the new scene
    // comes.
    GarageCarList::StoreState(state);
    HallSwitch::Open(sceneName);
}

// Of the last selected vehicle's garage, when the group has no name.
GarageUtils::Object PlaceCarAtSpawnPoint(std::string_view group, GarageUtils::Object objectToMove = nullptr) {
    Handle<Transform> point =
        GarageLoader::Instance() ? GarageLoader::Instance()->GetSpawnPoint(group) : nullptr;
    // Without a loader or a point no placement is made, and the callers carry on without one.
    if (!point) return nullptr;
    return GarageUtils::CreateCarPlacement(*point, MiscConfigNode::Config()->ScenerySceneName, objectToMove);
}

void LeaveGarageAt(std::string_view spawnGroup) {
    // A second press while the switch is under way must not place the car and load the level
    // again.
    if (Moment::isGameplay || Core::States()->IsSwitchingState()) return;
    LoadingCover::Raise();
    // The player may have been looking at another car. The garage's choice goes back to the one
    // that he drives.
    GarageModule::Config()->SetCurrentGarageObjectStoreType(GarageModule::Config()->LastSelectedVehicle());
    PlaceCarAtSpawnPoint(spawnGroup);
    GameplayCommands::LoadLevel0();
    HallSwitch::Close();
}

void LeaveDealerFor(GarageState state) {
    // Without a hall there is nothing to change, so the cover is not raised either.
    if (!GarageCarList::Instance()) return;
    // The state is captured by value because the work may run after this function has returned.
    // TellCarList then looks for the list afresh, in case the hall has gone by that time.
    HallSwitch::BehindCover([state] {
        TellCarList(&GarageCarList::SetState, state, false);
        TellCarList(&GarageCarList::HideCarDealerWindow);
    });
}

void ShowCraftedCarAgain() {
    Handle<GarageCarList> list = GarageCarList::Instance();
    if (list && list->CurrentGarageObject()) list->CurrentGarageObject()->Show();
    // Listeners are told even when there is no list or no current object.
    GarageCarList::RunOnCarChanged();
}

} // namespace

bool GarageUtils::IsCarAvailable(std::string_view storeKey) {
    if (IsCarForRent(storeKey)) return false;
    auto store = Core::Store();
    // An item that the store does not define counts as available, and this is asked first, so
    // purchase and price are looked up just for known items. A cost of 0 counts as available
    // without a purchase.
    return !store->IsItemDefined(storeKey) || store->IsItemPurchased(storeKey) ||
           store->GetItemCurrencyCost(storeKey) < 1;
}

bool GarageUtils::IsCarForRent(std::string_view storeKey) {
    Ref<VehicleInfo> vehicle = VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(storeKey);
    // A key that belongs to no vehicle counts as not for rent.
    return vehicle && vehicle->isForRent;
}

bool GarageUtils::IsCarForRent() {
    Handle<GarageCarList> list = GarageCarList::Instance();
    return list && list->CurrentGarageObject() &&
           IsCarForRent(list->CurrentGarageObject()->GarageObjectType());
}

// Coming and going.

void GarageUtils::OpenGarage(const GarageInfo& garage) {
    if (Core::States()->IsSwitchingState()) return; // he has pressed twice
    // The garage is chosen before the switch, because GarageLoader reads the current garage's
    // scene once the switch is over.
    GarageModule::SetCurrentGarageScene(garage.garageSceneName);
    GameplayCommands::UnloadCurrentMission();
    Core::States()->SwitchState(MiscConfigNode::Config()->GarageStateName);
}

void GarageUtils::OpenGarageOfDrivenCar() {
    Handle<CompoundVehicle> car = PlayersCar::Vehicle();
    if (!car) return;
    Ref<GarageInfo> garage = GarageConfigNode::GetGarageInfoByVehicleId(car->VehicleID());
    // A rented car, or one that belongs to no garage, leads to the first garage in the list.
    if (!garage || IsCarForRent(car->VehicleID())) garage = GarageConfigNode::GetItems().at(0);
    OpenGarage(*garage);
}

void GarageUtils::LoadCurrentGarage() {
    HallSwitch::Open(GarageModule::CurrentGarageSceneName());
}

void GarageUtils::LoadGarageWithScene(std::string_view sceneName) {
    GarageModule::SetCurrentGarageScene(sceneName);
    // The scene is read back instead of using the argument: an unknown name leaves the current
    // garage as it was, and that one's hall opens.
    OpenHallOfGarage(GarageModule::CurrentGarageSceneName());
}

void GarageUtils::LoadDealerOf(const GarageInfo& garage) {
    GarageModule::SetCurrentGarageScene(garage.garageSceneName);
    OpenHallOfGarage(GarageModule::CurrentCarDealerSceneName(), GarageState::Dealer);
}

void GarageUtils::LoadNextGarage() {
    // Asking for the name already makes the next garage current, so it must be asked just once for
    // a step.
    OpenHallOfGarage(GarageModule::NextGarageSceneName());
}

void GarageUtils::LoadPreviousGarage() {
    OpenHallOfGarage(GarageModule::PreviousGarageSceneName());
}

void GarageUtils::UnloadCurrentGarage() {
    if (GarageCarList::Instance()) HallSwitch::BehindCover(&HallSwitch::Close);
}

void GarageUtils::ReturnToGameFromGarage() {
    LeaveGarageAt(GarageModule::CurrentGarageProfile());
}

void GarageUtils::ReturnToGameFromCarDealer() {
    std::string dealer = GarageModule::CurrentCarDealerSceneName();
    // The dealer's scene name doubles as the name of a spawn group. If that group has points, the
    // car leaves from there; if it is missing or empty, the current garage's group is used.
    bool hasOwnDoor = GarageLoader::Instance() && GarageLoader::Instance()->HasSpawnPoints(dealer);
    LeaveGarageAt(hasOwnDoor ? dealer : GarageModule::CurrentGarageProfile());
}

// Within a hall.

void GarageUtils::ShowNexCar() {
    TellCarList(&GarageCarList::ShowNext);
}

void GarageUtils::ShowPrevoiusCar() {
    TellCarList(&GarageCarList::ShowPrevious);
}

void GarageUtils::ShowCurrentCar() {
    // Takes the vehicle from the configuration, not from the list, and so brings the list back in
    // line with the stored choice.
    TellCarList(&GarageCarList::TryShowSpecificGarageObject,
                GarageModule::Config()->CurrentGarageObjectType());
}

void GarageUtils::ShowCurrentCarFromOverview() {
    TellCarList(&GarageCarList::SetState, GarageState::FocusCar, false);
}

void GarageUtils::GoToGarageDealer() {
    TellCarList(&GarageCarList::SetState, GarageState::Dealer, false);
}

void GarageUtils::GoToGarageOverview() {
    TellCarList(&GarageCarList::SetState, GarageState::Overview, false);
}

void GarageUtils::GoToSlotSelect() {
    LeaveDealerFor(GarageState::SlotSelect);
}

void GarageUtils::ReturnToHallFromCarDealer() {
    LeaveDealerFor(GarageState::Overview);
}

void GarageUtils::FocusCurrentCar() {
    TellCarList(&GarageCarList::FocusOnCurrentCar);
}

void GarageUtils::UnfocusCurrentCar() {
    TellCarList(&GarageCarList::UnfocusCurrentCar);
}

void GarageUtils::ShowNextCarPart() {
    TellCarList(&GarageCarList::ShowCurrentCarNextPart);
}

void GarageUtils::ShowPreviousCarPart() {
    TellCarList(&GarageCarList::ShowCurrentCarPreviousPart);
}

void GarageUtils::ResetCamera() {
    TellCarList(&GarageCarList::ResetCamera);
}

void GarageUtils::MoveCarToCustomizationArea() {
    TellCarList(&GarageCarList::MoveCarToCustomizationArea);
}

// Crafting.

void GarageUtils::SavePurchaseSourceForExponea(const std::string& location) {
    Analytics::ExponeaReporterModule::Current().virtualCurrencyPurchaseData.location = location;
}

void GarageUtils::BuyCurrentGarageObject() {
    // The location is set before crafting, so that it is in place for whatever is reported during
    // the purchase.
    SavePurchaseSourceForExponea("garage");
    CarStateManager::CraftVehicle(GarageModule::Config()->CurrentGarageObjectStoreType());
    ShowCraftedCarAgain();
}

void GarageUtils::BuyCurrentGarageObjectDebug() {
    CarStateManager::CraftVehicleDebug(GarageModule::Config()->CurrentGarageObjectStoreType());
    ShowCraftedCarAgain();
}

void GarageUtils::CraftFocusedGarageObject(const std::string& successSoundKey) {
    if (UICarCraftingCarBase::CraftVehicle())
        Core::Audio()->Play(successSoundKey);
    else
        Nembrio::Audio::AudioCommands::PlayPredefinedButtonSound();
    // The car is shown again whether or not the crafting worked; the result decides just the
    // sound.
    ShowCraftedCarAgain();
}

void GarageUtils::UpgradeFocusedGarageObject() {
    // The list hears of the upgrade only when it has succeeded.
    if (UICarCraftingCarBase::UpgradeVehicle()) TellCarList(&GarageCarList::UpgradeCurrent);
}

// Where the car will stand.

GarageUtils::Object GarageUtils::CreateCarPlacement(bool moveCar) {
    // When the car is not to move, or none is shown, the placement is still made, but empty. The
    // point comes from the garage of the last selected vehicle, not from the one that the player
    // is looking at.
    Handle<GarageObjectList> list = moveCar ? GarageObjectList::Instance() : nullptr;
    Handle<GarageObject> shown = list ? list->CurrentGarageObject() : nullptr;
    return PlaceCarAtSpawnPoint("", shown ? &shown->Object() : nullptr);
}

GarageUtils::Object GarageUtils::CreateCarPlacementFixedPoints() {
    // Naming the group ties the point to the current garage, even when the last selected vehicle
    // belongs to another.
    return PlaceCarAtSpawnPoint(GarageModule::CurrentGarageProfile());
}

GarageUtils::Object GarageUtils::CreateCarPlacement(const Vector3& position, const Quaternion& rotation,
                                                    std::string_view placementSceneName,
                                                    Object objectToMove) {
    // Gathered before the new placement is added, so that its index is not measured against
    // itself.
    std::vector<Handle<CarPlacement>> others = CarPlacement::All();
    Handle<Scene> scene = scenes.Find(placementSceneName);
    // If the named scene is not loaded, the active one takes the placement.
    Object placement = (scene ? scene : scenes.Active())->Create("Car Placement");
    // The new index is one below that of the first placement found: after 0 comes -1, then -2 if
    // that one is now first. With no others it is 0.
    placement->Add<CarPlacement>()->index = others.empty() ? 0 : others.front()->index - 1;

    RayHit ground;
    // The ray starts 5 above the position and runs 20 down, so it finds ground up to 15 below. For
    // a position at height 10 it covers 15 to -5. Other layers do not stop it.
    bool isAboveGround =
        Raycast(position + Vector3::Up() * 5, -Vector3::Up(), 20, {LayerMask::Of({"Chanks"})}, ground);
    // The car stands 0.01 above the ground that was hit, and without a hit it keeps the given
    // height.
    placement->Transform().SetPose(isAboveGround ? ground.point + Vector3::Up() * 0.01f : position, rotation);
    if (objectToMove) {
        // This removes the garage's component from the car, while the car's object itself is still
        // needed in the next lines.
        if (Handle<GarageObject> shown = objectToMove->Get<GarageObject>()) shown->Destroy();
        objectToMove->SetParent(placement);
        // The pose is set after the change of parent and takes the placement's position, so the
        // car gets the height found by the ray.
        objectToMove->Transform().SetPose(placement->Transform().Position(), rotation);
    }
    return placement;
}

GarageUtils::Object GarageUtils::CreateCarPlacement(const Transform& place,
                                                    std::string_view placementSceneName,
                                                    Object objectToMove) {
    Vector3 ahead = place.Forward();
    // A forward y of 0.7 is a pitch of about 44 degrees. At 30 degrees y is 0.5 and the direction
    // is kept, slope included. Nose down, forward is (0, -1, 0) and says nothing about the
    // heading, but up may be (0, 0, 1), which flattened gives a usable direction.
    if (std::abs(ahead.y) > 0.7f) ahead = ProjectOnPlane(place.Up(), Vector3::Up()); // it stands on its nose
    return CreateCarPlacement(place.Position(), Quaternion::LookRotation(ahead), placementSceneName,
                              objectToMove);
}

GarageUtils::Object GarageUtils::CreateCarPlacementInCurrentCarPosition() {
    // Without a driven car there is no position to take, so no placement is made.
    if (!PlayersCar::Vehicle()) return nullptr;
    return CreateCarPlacement(PlayersCar::Vehicle()->Transform(), MiscConfigNode::Config()->ScenerySceneName);
}

} // namespace Lotmark::Garage
