/*
 * Keeps the title and the back button in step with the state of GarageCarList, and picks what
 * going back means at the moment of the press. Texts change on the state event, while OnLateFrame
 * decides which of the two buttons shows and whether the key works. The press and the frame both
 * look at the focused window, so a window on top changes the result without a change of state.
 */
#include "game/garage/ui/UITopPanel.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/controls/DefaultSelection.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/ModalWindow.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/crafting/CraftingCarPanel.h"
#include "game/garage/scene/GarageLoader.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/ui/CarWindows.h"
#include "game/garage/ui/LotmarkGarageWindow.h"
#include "game/store/UIStoreWindow.h"
#include "game/ui/windows/BlockRequestBack.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(UITopPanel) {
    c.Base<Nembrio::UI::HudWindow>();
    c.FIELD(backButton).FIELD(quitButton).FIELD(title).FIELD(backKey).METHOD(PerformBackAction);
}

namespace {

template <class T>
bool HasGarageFocus() {
    return bool(As<T>(Core::UI()->GetCurrentFocusedWindow()));
}

} // namespace

void UITopPanel::Initialize() {
    HudWindow::Initialize();
    GarageCarList::OnStateChanged.Add(this, &UITopPanel::ShowName);
}

void UITopPanel::ShowName() {
    Ref<GarageInfo> garage = GarageModule::CurrentGarage();
    const bool isAtDealer = GarageCarList::State() == GarageState::Dealer;
    title->SetText(isAtDealer ? garage->DealerNameKey() : garage->DisplayNameKey());
    backButton->GetBelow<Nembrio::UI::Label>(true)->SetText(isAtDealer ? "garage.outside" : "back");
}

bool UITopPanel::CanReturnFromCarDealer() {
    // State and focus must both fit: with another window in front of the dealer this is false, and
    // the press goes on to the later cases.
    return GarageLoader::Instance() && GarageCarList::State() == GarageState::Dealer &&
           HasGarageFocus<UICarDealerWindow>();
}

bool UITopPanel::CanReturnFromGarage() {
    return GarageLoader::Instance() && GarageCarList::State() != GarageState::SlotSelect &&
           HasGarageFocus<GarageWindow>();
}

void UITopPanel::PerformBackAction() {
    // The first case that fits takes the press. Leaving for the game is tried before closing the
    // store, and the plain request to go back is left for when nothing else fits.
    if (CanReturnFromCarDealer()) return GarageUtils::ReturnToGameFromCarDealer();
    if (CanReturnFromGarage()) return GarageUtils::ReturnToGameFromGarage();
    if (auto store = Core::UI()->GetWindow<Shop::UIStoreWindow>(); store && store->IsVisible())
        return store->Hide();
    if (CraftingCarPanel::upgradeMode()) return CraftingCarPanel::ReturnFromUpgradeMode();

    Handle<GarageCarList> list = GarageCarList::Instance();
    // The car is put back before the request, which follows with or without a list.
    if (list && GarageCarList::State() == GarageState::Customize) list->MoveCarToOrigin();
    Core::RequestBack();
}

// Under a dialog or the map the panel takes no input, and the key is theirs.
void UITopPanel::OnLateFrame() {
    GarageState state = GarageCarList::State();
    backKey->SetEnabled(IsEnabled() && state != GarageState::Overview && state != GarageState::SlotSelect);
    // Who has just picked a car would give it up again by a second press.
    Get<Nembrio::UI::DefaultSelection>()->SetEnabled(!GarageCarList::IsChoiceAhead());
    if (HasGarageFocus<Nembrio::UI::ModalWindow>()) return; // a question leaves what is behind it
    const bool quits = state == GarageState::Overview && HasGarageFocus<GarageWindow>();
    // The two buttons are switched together and opposite, so the quit button alone tells whether
    // there is anything to change.
    if (quitButton->Object().IsActiveSelf() == quits) return;
    quitButton->Object().SetActive(quits);
    backButton->Object().SetActive(!quits);
}

} // namespace Lotmark::Garage
