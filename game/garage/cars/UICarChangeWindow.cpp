/*
 * Fills a window with a panel for each car, filters the panels by garage and reports the player's
 * choice. UpdateContent has to come first, since it stores the callback and the panels on which
 * the later calls work. Tab changes arrive through FollowTab and end, like the direct calls, in
 * ShowPanels, which sets visibility, drops an old notice and moves the selection. A choice comes
 * back through CarSelected, whose callback may refuse it.
 */
#include "game/garage/cars/UICarChangeWindow.h"

#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/controls/DefaultSelection.h"
#include "framework/ui/kit/Tabs.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/cars/UICarChangeButton.h"
#include "game/garage/cars/UICarChangePanel.h"
#include "game/garage/cars/UICarChangeTab.h"
#include "game/ui/controls/ControlMarks.h"
#include "game/ui/panels/SlideInEffect.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UICarChangeWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(panelsParent).FIELD(panelTemplate);
    c.FIELD(tabsPanel).FIELD(tabs).FIELD(allCarsTab).FIELD(noticeLabel);
    c.METHOD(ShowAllCars).METHOD(ShowCarsFromGarage);
}

void UICarChangeWindow::UpdateContent(const std::vector<std::string>& carsToShowStoreKeys,
                                      CarCallback onCarSelect, Handle<LotmarkMission> mission,
                                      bool showTabs) {
    OnCarSelect = std::move(onCarSelect);
    // Panels of earlier fillings are picked up again, so the loop makes only the shortfall: with 3
    // panels and 5 cars it creates 2; with 5 panels and 3 cars it creates none and the last 2 are
    // cleared further down.
    carChangePanels = panelsParent->GetAllBelow<UICarChangePanel>(true);
    while (carChangePanels.size() < carsToShowStoreKeys.size()) {
        Handle<SceneObject> made = panelTemplate->Create(panelsParent);
        made->SetLayer(panelsParent->Layer(), true);
        carChangePanels.push_back(made->Get<UICarChangePanel>());
    }
    for (std::size_t i = 0; i < carChangePanels.size(); ++i) {
        UICarChangePanel& panel = *carChangePanels[i];
        panel.SetMission(mission);
        if (i < carsToShowStoreKeys.size())
            panel.UpdateContent(carsToShowStoreKeys[i]);
        else
            panel.Clear();
    }

    // With the subscription dropped, switching the tabs below does not reach FollowTab and filter
    // the panels halfway. ShowAllCars is therefore called directly at the end.
    followingTabs = {};
    tabsPanel->Object().SetActive(showTabs);
    for (const Handle<UICarChangeTab>& tab : tabs) tab->Get<Nembrio::UI::Tab>()->SetIsOn(tab == allCarsTab);
    followingTabs = tabsPanel->Changed.Add({this, &UICarChangeWindow::FollowTab});
    ShowAllCars();
}

void UICarChangeWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    for (const Handle<SlideInEffect>& effect : Object().GetAllBelow<SlideInEffect>(true))
        effect->StartEffect();
}

void UICarChangeWindow::FollowTab(int index) {
    // The index from tabsPanel is used in the tabs list as it is, so both must keep the same
    // order. An index outside the list, a negative one included, makes at() throw.
    const Handle<UICarChangeTab>& tab = tabs.at(std::size_t(index));
    if (tab == allCarsTab)
        ShowAllCars();
    else
        ShowCarsFromGarage(tab->Get<UIGarageIDParam>());
}

void UICarChangeWindow::ClearAllTabs() {
    for (const Handle<UICarChangeTab>& tab : tabs) tab->ClearColor();
}

void UICarChangeWindow::ShowAllCars() {
    ClearAllTabs();
    allCarsTab->SetColor();
    ShowPanels({});
}

void UICarChangeWindow::ShowCarsFromGarage(Handle<UIGarageIDParam> garageIDParam) {
    ClearAllTabs();
    if (Handle<UICarChangeTab> tab = garageIDParam->Get<UICarChangeTab>()) tab->SetColor();
    ShowPanels(garageIDParam->key);
}

// Without a garage, all that hold a car.
void UICarChangeWindow::ShowPanels(std::string_view garageID) {
    for (const Handle<UICarChangePanel>& panel : carChangePanels) {
        // An empty garageID lets every panel pass here; the next line still hides those without a
        // car.
        bool fits = garageID.empty() || panel->CarGarageID() == garageID;
        panel->Object().SetActive(fits && !panel->CarStoreType().empty());
    }
    ClearNotice();
    SelectFirstChoice();
}

// The car that is driven, where it is among those shown.
void UICarChangeWindow::SelectFirstChoice() {
    Handle<UICarChangePanel> first;
    for (const Handle<UICarChangePanel>& panel : carChangePanels) {
        // The first visible panel is taken, then replaced by a driven one further on: with A, B
        // and C shown and B driven, A is taken, then B.
        if (panel->Object().IsActiveSelf() && (!first || panel->IsDriven())) first = panel;
    }
    if (!first) return;
    Handle<Nembrio::UI::Button> button = first->carChangeButton->Shown();
    Get<Nembrio::UI::DefaultSelection>()->first = button;
    if (button->IsUsable()) button->Select();
}

void UICarChangeWindow::CarSelected(const std::string& carStoreType) {
    Nembrio::Log::Info("Car selected");
    // This resets isRefused before the callback runs, so that the check at the end sees only a
    // refusal of this choice. One left from an earlier choice would otherwise keep the window
    // open.
    ClearNotice();
    if (OnCarSelect) {
        Nembrio::Log::Info("On Car select");
        OnCarSelect(carStoreType);
    }
    if (!isRefused) Hide();
}

void UICarChangeWindow::Refuse(std::string_view reasonKey) {
    isRefused = true;
    noticeLabel->SetText(reasonKey);
}

void UICarChangeWindow::ClearNotice() {
    isRefused = false;
    noticeLabel->SetTextDirectly("");
}

} // namespace Lotmark
