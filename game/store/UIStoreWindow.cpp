/*
 * Runs the shop window with its six panels, of which ShowOnly leaves one open. Others choose a
 * panel through PanelToShow before showing the window; OnWillShow sets up the tabs, and OnShown
 * calls ShowPanel, which opens the panel and puts PanelToShow back to its default. The toggles
 * also switch panels, but only while followsTabs is set, so that switching them from code doesn't
 * open panels too. Panels without offers lose their tab.
 */
#include "game/store/UIStoreWindow.h"

#include "engine/render/Curtain.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/controls/Toggle.h"
#include "game/common/Moment.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/store/StoreOfferedItems.h"
#include "game/store/panels/UIStoreItemsPanel.h"
#include "game/ui/indicators/Indicator.h"
#include "game/ui/panels/SlideInEffect.h"
#include "game/ui/windows/UIPopup.h"

namespace Shop {

using namespace engine;
using Lotmark::Multiplayer::MultiplayerModule;

DESCRIBE(StorePanelToShow) {
    c.VALUE(Cash).VALUE(Diamonds).VALUE(Packs).VALUE(Parts).VALUE(Free).VALUE(StoreOffers);
}

DESCRIBE(UIStoreWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(cashItemsPanel).FIELD(diamondsItemsPanel).FIELD(packsItemsPanel);
    c.FIELD(partsItemsPanel).FIELD(freeItemsPanel).FIELD(storeOffersPanel);
    c.FIELD(defaultPanelToShow).FIELD(freeItemsIndictaor).FIELD(curtain).METHOD(HideShopWindow);
    c.METHOD(ShowCashPanel).METHOD(ShowDiamondsPanel).METHOD(ShowPacksPanel);
    c.METHOD(ShowPartsPanel).METHOD(ShowFreePanel).METHOD(ShowOffesrsPanel);
}

void UIStoreWindow::Initialize() {
    ModalWindow::Initialize();
    PanelToShow = defaultPanelToShow;
    UpdateFreeItemsIndicator(StoreOfferedItems::UpdateFreeItemsIndicator());
    for (const Panel& panel : Panels()) {
        // The lambda copies the panel handle, as the array it comes from is gone after the loop.
        panel->ToggleButton->ValueChanged.Add(this, [this, panel](bool isOn) {
            if (isOn && followsTabs) ShowOnly(panel);
        });
    }
}

void UIStoreWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    HideAllPanels();
    ShowTabs();
    const Panel wanted = WantedPanel();
    for (const Panel& panel : Panels()) // each, as a hidden tab doesn't switch off that of last time
        panel->ToggleButton->SetIsOn(panel == wanted);
    for (const auto& effect : Object().GetAllBelow<Lotmark::SlideInEffect>(true)) effect->StartEffect();
}

void UIStoreWindow::OnShown() {
    ModalWindow::OnShown();
    Nembrio::Log::Info("On Show Store ui Window");
    if (curtain) curtain->SetEnabled(true);
    // Without internet the shop closes again at once and offers to reconnect, except to a new
    // player, who may stay.
    if (MultiplayerModule::HasInternet() || Lotmark::Moment::isNewPlayer) return ShowPanel();
    PanelToShow = defaultPanelToShow;
    HideShopWindow();
    Lotmark::UIPopup::Show("NoInternetConnection", true, &TryReconnect, [] { Core::RequestBack(); });
}

void UIStoreWindow::OnWillHide() {
    ModalWindow::OnWillHide();
    // Cleared so that OnWillShow can set the toggles next time without opening a panel before
    // OnShown.
    followsTabs = false;
    if (curtain) curtain->SetEnabled(false);
    if (auto cars = Lotmark::Garage::GarageCarList::Instance()) cars->ForceRefreshFromStore();
}

void UIStoreWindow::OnHidden() {
    HideAllPanels();
    ModalWindow::OnHidden();
}

// The order has to match the values of StorePanelToShow, which serve as indices into this array.
std::array<UIStoreWindow::Panel, 6> UIStoreWindow::Panels() const {
    return {cashItemsPanel,  diamondsItemsPanel, packsItemsPanel,
            partsItemsPanel, freeItemsPanel,     storeOffersPanel};
}

UIStoreWindow::Panel UIStoreWindow::WantedPanel() const {
    // A value outside the six panels gives none, and then no tab is switched on. A panel without
    // offers is replaced by the store offers.
    if (std::size_t(PanelToShow) >= Panels().size()) return nullptr;
    Panel panel = Panels()[std::size_t(PanelToShow)];
    return panel->HasOffers() ? panel : storeOffersPanel;
}

// Goes to the gifts only if the wanted panel has offers, none of them can be paid for, and a gift
// can be taken. A panel without offers is returned unchanged, and WantedPanel deals with it later.
// Unlike there, a value out of range throws here.
StorePanelToShow UIStoreWindow::WithinMeans(StorePanelToShow panel) const {
    const Panel wanted = Panels().at(std::size_t(panel));
    const bool hasMeans = !wanted->HasOffers() || wanted->CanPayForAny();
    return hasMeans || !freeItemsPanel->CanPayForAny() ? panel : StorePanelToShow::Free;
}

void UIStoreWindow::ShowPanel() {
    // Otherwise switching the toggle would run ShowOnly through its handler, and the call below
    // would run it again.
    followsTabs = false;
    if (Panel wanted = WantedPanel()) {
        wanted->ToggleButton->SetIsOn(true);
        ShowOnly(wanted);
    }
    followsTabs = true;
    // A choice holds for one showing; the next one without a choice starts at the default.
    PanelToShow = defaultPanelToShow;
}

void UIStoreWindow::ShowTabs() {
    for (const Panel& panel : Panels()) panel->ToggleButton->Object().SetActive(panel->HasOffers());
}

// The offers or their prices may be others now.
void UIStoreWindow::OnPatched() {
    ShowTabs();
    for (const Panel& panel : Panels()) {
        // Only the open panel is shown anew, without changing tabs. If it has lost its offers,
        // ShowPanel picks another; if no panel is open, the tabs alone are updated.
        if (panel->IsActive()) return panel->HasOffers() ? panel->ShowPanel() : ShowPanel();
    }
}

void UIStoreWindow::ShowOnly(const Panel& panel) {
    HideAllPanels();
    panel->ShowPanel();
    panel->SelectFirstItem();
    // Opening the free tab counts as having seen the gifts, so the badge goes to 0 even if some
    // are left.
    if (panel == freeItemsPanel) StoreOfferedItems::ClearFreeItemsIndicator();
}

void UIStoreWindow::HideAllPanels() {
    for (const Panel& panel : Panels()) panel->HidePanel();
}

void UIStoreWindow::UpdateFreeItemsIndicator(int count) {
    if (freeItemsIndictaor) freeItemsIndictaor->SetValue(count);
}

void UIStoreWindow::TryReconnect() {
    MultiplayerModule::Disconnect();
}

} // namespace Shop
