/*
 * Small components for car pages: some follow events of the garage and the store, others act on a
 * click or a drag. The arrows and the buy or select pair work out what to show from the list or
 * the store when an event comes, and keep no state of their own. The click players share one test,
 * which keeps them silent while a button on their object can't be used.
 */
#include "game/garage/widgets/CarButtons.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/effects/Effect.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/CraftingCarPanel.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/ui/GarageCarUI.h"
#include "game/store/DisplayStoreItemCurrencyCost.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(NextPreviousCarButton) {
    c.Base<Component>();
}

DESCRIBE(FocusAssignedCar) {
    c.Base<Component>().FIELD(assignedCar).METHOD(Focus);
}

DESCRIBE(GarageObjectParam) {
    c.Base<Nembrio::Events::EventParameterComponent>().FIELD(garageObject);
}

DESCRIBE(GarageObjectSelectionButton) {
    c.Base<Component>().FIELD(buyButton).FIELD(selectButton).FIELD(selectButtonVehicleParam);
    c.FIELD(displayIAPCurrencyCost).METHOD(BuyCurrentGarageObject);
}

DESCRIBE(PlayEffectOnClick) {
    c.Base<Component, EventHandler>().FIELD(effect);
}

DESCRIBE(PlaySoundOnClick) {
    c.Base<Component, EventHandler>().FIELD(soundKey);
}

DESCRIBE(RotateCarObject) {
    c.Base<Component, EventHandler>().FIELD(rotSpeed);
}

namespace {

// An object without a button answers too.
bool AnswersClicks(const Component& component) {
    Handle<Nembrio::UI::Button> button = component.Get<Nembrio::UI::Button>();
    return !button || button->IsUsable();
}

} // namespace

void NextPreviousCarButton::OnCreated() {
    GarageCarList::OnStateChanged.Add(this, &NextPreviousCarButton::RefreshButton);
    // The end of upgrade mode doesn't simply show the arrow: with one car in the hall it must stay
    // hidden, so the cars are counted again.
    CraftingCarPanel::OnUpgradeModeToggle.Add(
        this, [this](bool isOn) { isOn ? Object().SetActive(false) : RefreshButton(); });
    // The list may be there already, with its event gone by.
    if (GarageCarList::Instance()) RefreshButton();
}

void NextPreviousCarButton::RefreshButton() {
    if (Handle<GarageCarList> list = GarageCarList::Instance())
        Object().SetActive(list->GetOccupiedSlotAmount() > 1);
}

void FocusAssignedCar::Focus() {
    Handle<GarageCarUI> panel = GetAbove<GarageCarUI>();
    // The key found is kept, so the panel is asked only while none is assigned.
    if (assignedCar.empty() && panel) assignedCar = panel->carStoreKey;
    if (assignedCar.empty()) return Nembrio::Log::Error("Car cannot be focused, no assigned car found.");
    if (Handle<GarageCarList> list = GarageCarList::Instance()) list->FocusCarOfType(assignedCar);
}

void GarageObjectSelectionButton::OnStarted() {
    // The arguments of the two store events are ignored and the current type is read at each call,
    // which also serves for the first one below.
    auto refresh = [this](const auto&...) { SetState(GarageModule::Config()->CurrentGarageObjectType()); };
    GarageModule::Config()->CurrentGarageObjectTypeChanged.Add(this, &GarageObjectSelectionButton::SetState);
    Core::Store()->CurrencyCountChanged.Add(this, refresh);
    Core::Store()->ItemPurchaseSuccess.Add(this, refresh);
    refresh();
}

void GarageObjectSelectionButton::SetState(const std::string& type) {
    Nembrio::Log::Info("Set State " + type);
    // Set for an unknown type too, since the select button is shown then.
    if (selectButtonVehicleParam) selectButtonVehicleParam->garageObject = type;
    Ref<GarageObjectInfo> info = VehiclesInfoConfigNode::GetGarageObject(type);
    std::string key = info ? info->GarageObjectStoreItemKey() : "";
    auto store = Core::Store();
    // A price of 0 isn't for sale. A known car at 500 that isn't owned shows the buy button; once
    // it is bought, ItemPurchaseSuccess leads here again and the select button takes its place.
    bool isForSale = info && store->IsItemDefined(key) && !store->IsItemPurchased(key) &&
                     store->GetItemCurrencyCost(key) > 0;
    if (isForSale && displayIAPCurrencyCost) displayIAPCurrencyCost->SetItemID(key);
    buyButton->SetActive(isForSale);
    selectButton->SetActive(!isForSale);
}

void GarageObjectSelectionButton::BuyCurrentGarageObject() {
    Core::Store()->TryItemPurchaseForCurrency(GarageModule::Config()->CurrentGarageObjectStoreType(), "Gold",
                                              1);
}

void PlayEffectOnClick::OnPointerClick(PointerEvent&) {
    if (effect && AnswersClicks(*this)) effect->Play();
}

void PlaySoundOnClick::OnPointerClick(PointerEvent&) {
    if (!AnswersClicks(*this)) return;
    // The sound plays on while the listener is paused.
    if (auto sound = Core::Audio()->Play(soundKey)) sound->SetIgnoreListenerPause(true);
}

void RotateCarObject::OnDrag(PointerEvent& e) {
    constexpr float degreesPerPixel = 0.017453292f; // at a rotSpeed of 1
    // At a rotSpeed of 20, a movement of 100 in x gives -100 * 20 * 0.01745, about -34.9 degrees
    // round the y axis.
    Transform().Turn({0, -e.movement.x * rotSpeed * degreesPerPixel, 0});
    Transform().Turn({e.movement.y * rotSpeed * degreesPerPixel, 0, 0});
}

} // namespace Lotmark::Garage
