/*
 * Runs a hall of cars, either a garage with its bays or the dealer's stand, and decides which car,
 * window and camera view is up. The list first chooses its cars, then fills the bays, then applies
 * the current state. That state outlives the list: if it belongs to the other hall, the scene is
 * changed and the list there takes it up. Taps, windows and purchases lead back to SetState,
 * ShowAt or the bays. Changes to the bays are written by the callers of SetSlotEmpty and
 * SetCarAtSlot, not by these two.
 */
#include "game/garage/cars/GarageCarList.h"

#include "engine/base/WorkerPool.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/audio/AudioCommands.h"
#include "game/common/Moment.h"
#include "game/common/util/Util.h"
#include "game/flow/states/LoadingCover.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/scene/GarageManager.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/Glide.h"
#include "game/garage/scene/HallSwitch.h"
#include "game/garage/ui/CarWindows.h"
#include "game/garage/ui/LotmarkGarageWindow.h"
#include "game/progression/tutorials/Tutorial.h"
#include "game/progression/tutorials/TutorialsHandler.h"

namespace Lotmark::Garage {

using namespace engine;

using Nembrio::Log;

DESCRIBE(GarageState) {
    c.VALUE(Overview).VALUE(FocusCar).VALUE(Dealer).VALUE(SlotSelect).VALUE(Customize);
    c.VALUE(PartCustomization);
}

DESCRIBE(GarageCarList) {
    c.Base<GarageObjectList>().FIELD(overviewPoint).FIELD(isCarDealer).FIELD(garageProfileID);
    c.FIELD(stand);
    c.FIELD(customizationTransform).FIELD(upgradeEffect).FIELD(customizeEffect);
}

namespace {

constexpr float tapReach = 200;       // metres
constexpr float pauseAfterTap = 0.8f; // seconds
constexpr float pauseBeforeChoice = 1.5f;
constexpr const char* rentalGarageId = "CarRental";

// The names are picked by the number of the state, so they must stand in the order of the enum.
const char* NameOfGarageState(GarageState state) {
    return std::array{
        "Overview", "FocusCar", "Dealer", "SlotSelect", "Customize", "PartCustomization"}[int(state)];
}

// A window that is visible, on its way or waiting in the queue is left alone, so applying a state
// twice does not show it twice.
template <class T>
void BringGarageWindow() {
    Handle<T> window = Core::UI()->GetWindow<T>();
    if (window && !window->IsVisible() && !window->IsShowing() && !window->IsRegisteredInShowQueue())
        window->Show();
}

Routine PauseOfTaps(float seconds) {
    co_await Seconds(seconds);
}

} // namespace

Handle<GarageCarList> GarageCarList::Instance() {
    return As<GarageCarList>(instance);
}

GarageAnimationType GarageCarList::AnimationType() {
    return isCarDealer ? GarageAnimationType::transition : GarageObjectList::AnimationType();
}

// Settled at the first call: a later change of the current profile does not reach this list.
const std::string& GarageCarList::GarageProfileID() {
    if (garageProfileID.empty()) garageProfileID = GarageModule::CurrentGarageProfile();
    return garageProfileID;
}

Handle<GarageCar> GarageCarList::CurrentCar() const {
    return As<GarageCar>(CurrentGarageObject());
}

bool GarageCarList::IsCarUpgradeReady() const {
    Handle<GarageObject> car = CurrentGarageObject();
    return car && CarStateManager::IsVehicleBought(car->GarageObjectType()) &&
           CarStateManager::IsVehicleUpgradeAffordable(car->GarageObjectType());
}

// Its life.

void GarageCarList::Wake() {
    // Must come before the base wakes, since SetGarageObject reads the slots that this fills.
    ChooseCars();
    GarageObjectList::Wake();
    OnCarChanged.Raise();
}

void GarageCarList::ChooseCars() {
    Ref<GarageInfo> garage = GarageModule::GetGarageInfo(GarageProfileID());
    if (!garage) return Log::ErrorFormat("There is no garage '{0}'.", garageProfileID);
    AllowCarDealer = garage->carDealer;
    // The garage's own order serves the dealer as it is; elsewhere the saved bays take its place.
    slots.carsInSlots = garage->CarOrder();
    if (OutsideCarDealer()) slots = GarageSlots::Load(garage->carOrder);
    if (!isCarDealer) return;
    for (const std::string& rental : GarageConfigNode::GetGarageVehiclesStrings(rentalGarageId)) {
        // A rental that the garage already lists is not put on the stand twice.
        if (std::ranges::count(slots.carsInSlots, rental) == 0) slots.carsInSlots.push_back(rental);
    }
    if (stand) MakeStands();
}

// Neighbours come from opposite sides, so that they do not cross.
void GarageCarList::MakeStands() {
    for (std::size_t i = Object().Children().size(); i < slots.carsInSlots.size(); ++i)
        stand->Create(&Object())->Get<GarageObject>()->garageObjectHidden.x = i % 2 == 0 ? 18 : -20;
}

void GarageCarList::SetGarageObject(int index) {
    // Bays beyond the number of cars are left out of the list.
    if (index >= int(slots.carsInSlots.size())) return;
    GarageObjectList::SetGarageObject(index);
    garageObjects.back()->SetGarageObjectType(slots.carsInSlots[index]);
    // Looks like no change, but it brings the stored flag to the newly made model, which would
    // otherwise stand uncovered in an empty bay.
    SetSlotEmpty(index, GetSlotEmpty(index));
}

void GarageCarList::GarageObjectsSetted() {
    Log::Info("Garage Objects Set");
    SetCurrentGarageCar(GarageModule::Config()->CurrentGarageObjectType());
    // This lesson needs the first car of the buy order in focus, whatever was current before.
    Ref<Tutorials::Tutorial> lesson = TutorialsHandler::GetCurrentFirstSessionTutorial();
    if (lesson && lesson->ID == "CustomizeCar" &&
        TryShowSpecificGarageObject(CarStateManager::GetCarIDFromBuyOrder(0)))
        state = GarageState::FocusCar;

    // The garage window leads on to the dealer, and the player shall not see the hall between.
    if (!OutsideCarDealer()) LotmarkGarageWindow::forceDealerFromTrigger = false;
    bool staysHere =
        !LotmarkGarageWindow::forceDealerFromTrigger && isCarDealer == (state == GarageState::Dealer);
    // Forced, because the state equals itself here and would be ignored.
    SetState(state, true);
    // If the hall is about to change, the cover stays down for the list of the next one to lift.
    if (staysHere) LoadingCover::Lift();
}

void GarageCarList::OnCreated() {
    Core::Config()->Patched.Add(this, &GarageCarList::ForceRefreshFromStore); // prices, as after the shop
}

void GarageCarList::OnDestroyed() {
    // Leaving the garage drops an unfinished choice of a bay. At the dealer's the state must
    // survive, because there it has just been stored for the garage that opens next.
    if (state == GarageState::SlotSelect && OutsideCarDealer()) state = GarageState::Overview;
}

// States.

bool GarageCarList::IsChoiceAhead() {
    Handle<GarageCarList> list = Instance();
    return state == GarageState::SlotSelect && (!list || list->isCarDealer || list->IsMouseBlocked());
}

// A state that needs the other hall is only stored: the list of that hall applies it when it wakes.
void GarageCarList::SetState(GarageState newState, bool force) {
    // Force overrides only the test for the same state. A garage without a dealer refuses that
    // state even then.
    bool isIgnored = (newState == state && !force) || (newState == GarageState::Dealer && !AllowCarDealer);
    Log::InfoFormat("Try Set State: {0} - {1}", NameOfGarageState(newState), isIgnored ? "Ignore!" : "GO!");
    if (isIgnored) return;
    state = newState;
    // Both customising states are only recorded: no car moves, no window opens and OnStateChanged
    // is not raised.
    if (state == GarageState::Customize || state == GarageState::PartCustomization) return;
    if (isCarDealer == (state == GarageState::Dealer)) return ApplyState();

    Log::Info("Try Set State: NEED TO CHANGE SCENE FIRST");
    // The car on show is the picked one. Its type must be kept now, since this list goes with its
    // scene.
    if (state == GarageState::SlotSelect && CurrentGarageObject())
        SlotReplaceCar = CurrentGarageObject()->GarageObjectType();
    HallSwitch::Open(isCarDealer ? GarageModule::CurrentGarageSceneName()
                                 : GarageModule::CurrentCarDealerSceneName());
}

void GarageCarList::ApplyState() {
    Log::InfoFormat("Try Set State: Apply State {0}", NameOfGarageState(state));
    // Not during a choice, or a car just bought would take its own bay before the player has
    // picked one. Lessons leave the bays alone too.
    if (state != GarageState::SlotSelect && !Moment::IsLesson()) ParkBoughtCars();
    if (state == GarageState::FocusCar) {
        // The recorded car may not be in this hall; then the current index decides.
        if (!TryShowSpecificGarageObject(GarageModule::Config()->CurrentGarageObjectType()))
            ShowAt(currentGarageObjectIndex);
        if (IsCarUpgradeReady()) OnUpgradeableCarSelected.Raise();
        BringGarageWindow<UICarFocusWindow>();
    } else if (state == GarageState::Dealer) {
        ShowFirstCarNotBought();
        BringGarageWindow<UICarDealerWindow>();
        OnCarDealerEnter.Raise();
    } else {
        if (state == GarageState::SlotSelect) ExpectChoice();
        ShowOverview();
    }
    OnStateChanged.Raise();
}

// The picked car is read while the player chooses its bay.
void GarageCarList::ExpectChoice() {
    BlockMouse(pauseBeforeChoice);
    if (SlotReplaceCar.empty()) return;
    // The path is copied into the task, so the task does not depend on SlotReplaceCar or on this
    // list.
    RunOnPool(
        [path = GarageCar::ModelPath(SlotReplaceCar)] { resources.ReadAhead(path, ClassOf<Template>()); });
}

void GarageCarList::ShowOverview() {
    // Before hiding, so that a car in the customising area starts its way out from its own bay.
    MoveCarToOrigin();
    if (CurrentGarageObject() && CurrentGarageObject()->IsOnShow()) CurrentGarageObject()->Hide();
    if (overviewPoint) overviewPoint->Show();
    BringGarageWindow<GarageWindow>();
}

void GarageCarList::ShowFirstCarNotBought() {
    auto first = std::ranges::find_if_not(slots.carsInSlots, &CarStateManager::IsVehicleBought);
    int index = int(first - slots.carsInSlots.begin());
    // With every car bought, the search ends one past the last and the first car is shown. Lessons
    // show the first car too.
    ShowAt(index < Count() && !Moment::IsLesson() ? index : 0);
}

void GarageCarList::HideCarDealerWindow() {
    auto window = Core::UI()->GetWindow<UICarDealerWindow>();
    if (window && !window->IsHidden()) window->HideWithoutTransition();
}

// Picking a car.

void GarageCarList::ShowAt(int index) {
    // Showing the same car again leaves it in the customising area; only a change of car sends it
    // back.
    if (index != currentGarageObjectIndex) MoveCarToOrigin();
    if (overviewPoint && overviewPoint->IsOnShow()) overviewPoint->Hide();
    GarageObjectList::ShowAt(index);
}

void GarageCarList::ShowNeighbour(int step) {
    int index = Stepped(currentGarageObjectIndex, step);
    // The loop below ends only if some bay is occupied, so this count guards it. With all bays
    // empty the list moves a single step.
    if (GetOccupiedSlotAmount() == 0)
        Log::Error("Tried to cycle next car while all slots are empty!");
    else
        while (GetSlotEmpty(index)) index = Stepped(index, step);
    ShowAt(index);
    OnCarChanged.Raise();
}

// Sets the index without showing the car. An unknown key keeps the present one.
void GarageCarList::SetCurrentGarageCar(std::string_view carStoreKey) {
    if (int index = IndexOf(carStoreKey); index >= 0) currentGarageObjectIndex = index;
}

void GarageCarList::FocusCarOfType(std::string_view carStoreKey) {
    int index = IndexOf(carStoreKey);
    FocusSlot(index >= 0 ? index : currentGarageObjectIndex);
}

void GarageCarList::FocusSlot(int slot) {
    // Must come before SetState: showing a car records its type as the current one, and ApplyState
    // shows the car that is recorded.
    ShowAt(slot);
    SetState(GarageState::FocusCar);
    OnCarChanged.Raise();
}

void GarageCarList::OnFrame() {
    Handle<SceneObject> pressed = Util::PressedObject(tapReach);
    if (Handle<GarageCar> car = pressed ? pressed->GetAbove<GarageCar>() : nullptr) Tap(SlotOf(car));
}

void GarageCarList::Tap(int slot) {
    Handle<GarageWindow> window = Core::UI()->GetWindow<GarageWindow>();
    bool takesTaps = window && window->IsFocused() && window->IsEnabled() && !IsMouseBlocked() &&
                     (state == GarageState::Overview || state == GarageState::SlotSelect);
    if (!takesTaps || slot < 0 || slot >= Count()) return;
    Nembrio::Audio::AudioCommands::PlayPredefinedButtonSound();
    BlockMouse(pauseAfterTap);
    // Filling the bay marks it as occupied, so the next line focuses the car just placed. An empty
    // bay tapped in the overview leads to the dealer instead.
    if (state == GarageState::SlotSelect) ReplaceCarAtSlot(slot);
    GetSlotEmpty(slot) ? SetState(GarageState::Dealer) : FocusSlot(slot);
}

// The newest pause replaces a running one, even a longer one: 0.8 s begun 0.2 s into a pause of
// 1.5 s ends after 1.0 s in all.
void GarageCarList::BlockMouse(float seconds) {
    blocking.Stop();
    blocking = Start(PauseOfTaps(seconds));
}

// Bays.

int GarageCarList::SlotOf(Handle<GarageCar> car) const {
    auto found = std::ranges::find(garageObjects, Handle<GarageObject>(car));
    return found == garageObjects.end() ? -1 : int(found - garageObjects.begin());
}

// An index without a record counts as occupied.
bool GarageCarList::GetSlotEmpty(int index) const {
    return index >= 0 && index < int(slots.emptySlots.size()) && slots.emptySlots[index];
}

// Record and cover change together here, so the flags should not be written directly. At the
// dealer's nothing happens.
void GarageCarList::SetSlotEmpty(int index, bool empty) {
    if (!OutsideCarDealer() || index < 0 || index >= Count()) return;
    slots.emptySlots[index] = empty;
    if (Handle<GarageCar> car = As<GarageCar>(garageObjects[index])) car->SetCovered(empty);
}

// One that he has bought elsewhere, or left at the dealer's, takes its own bay.
void GarageCarList::ParkBoughtCars() {
    bool hasNewCar = false;
    for (int i = 0; i < Count(); ++i) {
        if (!GetSlotEmpty(i) || !CarStateManager::IsVehicleBought(slots.carsInSlots[i])) continue;
        SetSlotEmpty(i, false);
        hasNewCar = true;
    }
    // Saved once after the loop, and not at all when no bay has changed.
    if (hasNewCar) slots.Save();
}

int GarageCarList::GetOccupiedSlotAmount() const {
    int occupied = 0;
    for (int i = 0; i < Count(); ++i) occupied += GetSlotEmpty(i) ? 0 : 1;
    return occupied;
}

void GarageCarList::SetCarAtSlot(std::string carType, int slot) {
    // Takes the type by value, because the string passed in may lie in the very slots that are
    // being overwritten.
    auto put = [this](int index, std::string type, bool empty) {
        slots.carsInSlots[index] = type;
        garageObjects[index]->SetGarageObjectType(type);
        SetSlotEmpty(index, empty);
    };
    // A car that already has a bay changes places with the one in the target, and the empty flag
    // goes along. Bays A, B, C with C put at 0 become C, B, A. This must precede the second put,
    // which overwrites A. A car without a bay simply replaces the one there.
    if (int before = IndexOf(carType); before >= 0 && before != slot)
        put(before, slots.carsInSlots[slot], GetSlotEmpty(slot));
    put(slot, carType, false);
    GarageModule::Config()->SetLastSelectedVehicle(carType);
}

void GarageCarList::ReplaceCarAtSlot(int index) {
    if (!OutsideCarDealer() || SlotReplaceCar.empty() || index < 0 || index >= Count()) return;
    SetCarAtSlot(SlotReplaceCar, index);
    slots.Save();
    OnCarSlotReplaced.Raise();
}

void GarageCarList::ReplaceCar(Handle<GarageCar> car) {
    int slot = SlotOf(car);
    if (slot < 0) return;
    ReplaceCarAtSlot(slot);
    // Keeps the tap that made this choice from also striking a bay.
    BlockMouse(pauseAfterTap);
    FocusSlot(slot);
}

// The current car.

void GarageCarList::UpgradeCurrent() {
    // Only announces and plays the effect; nothing is paid or raised in level here.
    OnCarUpgraded.Raise();
    if (upgradeEffect) upgradeEffect->Play();
}

void GarageCarList::PlayCustomizationEffect() {
    if (customizeEffect) customizeEffect->Play();
}

void GarageCarList::FocusOnCurrentCar() {
    if (Handle<GarageCar> car = CurrentCar()) car->Focus();
}

void GarageCarList::UnfocusCurrentCar() {
    if (Handle<GarageCar> car = CurrentCar()) car->Unfocus();
}

void GarageCarList::ShowCurrentCarNextPart() {
    if (Handle<GarageCar> car = CurrentCar()) car->MoveCameraToNextPart();
}

void GarageCarList::ShowCurrentCarPreviousPart() {
    if (Handle<GarageCar> car = CurrentCar()) car->MoveCameraToPreviousPart();
}

void GarageCarList::ResetCamera() {
    if (Handle<GarageCar> car = CurrentCar()) car->ResetCamera(Glide::usualSpeed);
}

// The car stays where it is in the picture. Without it the camera would cross an empty hall.
void GarageCarList::MoveWithCamera(GarageCar& car, const Vector3& position, const Quaternion& rotation) {
    const Handle<GarageManager> garage = GarageManager::Instance();
    const Handle<Camera> camera = garage ? garage->garageCamera : nullptr;
    // The turn from the old heading to the new, so it must be taken before the car is moved. The
    // camera's offset and its own rotation are both turned by it, which keeps the picture the
    // same.
    const Quaternion turn = rotation * car.Transform().Rotation().Inverse();
    if (camera) {
        const Vector3 way = camera->Transform().Position() - car.Transform().Position();
        camera->Transform().SetPose(position + turn * way, turn * camera->Transform().Rotation());
    }
    car.Transform().SetPose(position, rotation);
    car.ResetCamera(Glide::usualSpeed);
    car.ResetCameraIndex();
}

void GarageCarList::MoveCarToCustomizationArea() {
    Handle<GarageCar> car = CurrentCar();
    // An origin that is already set means the car is in the area. Going on would store the area
    // itself as the way back.
    if (!customizationTransform || !car || origin.car) return;
    // Otherwise a point halfway along the slide would be stored as the car's origin.
    car->FinishSlide();
    origin = {car, car->Transform().Position(), car->Transform().Rotation()};
    MoveWithCamera(*car, customizationTransform->Position(), customizationTransform->Rotation());
    if (Handle<GarageManager> garage = GarageManager::Instance())
        garage->PrepareOrbit(car->Bounds().centre, car->Bounds().size.Length() + 2);
}

void GarageCarList::MoveCarToOrigin() {
    // Emptied as it is read, so a second call does nothing and the next visit to the area can
    // store a new origin.
    Origin before = std::exchange(origin, {});
    if (!before.car) return;
    MoveWithCamera(*before.car, before.position, before.rotation);
}

} // namespace Lotmark::Garage
