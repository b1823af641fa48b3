#pragma once

#include "framework/ui/windows/ModalWindow.h"

namespace engine {
class Template;
}
namespace Nembrio::UI {
class Label;
class Tabs;
} // namespace Nembrio::UI

namespace Lotmark {

class LotmarkMission;
class UICarChangePanel;
class UICarChangeTab;
class UIGarageIDParam;

// Lets the player pick one of some cars. A choice closes it, unless who hears of it calls Refuse.
class UICarChangeWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UICarChangeWindow)

public:
    using CarCallback = engine::Delegate<void(const std::string& carStoreType)>;

    engine::Handle<engine::SceneObject> panelsParent;
    engine::Ref<engine::Template> panelTemplate;
    engine::Handle<Nembrio::UI::Tabs> tabsPanel;
    std::vector<engine::Handle<UICarChangeTab>> tabs; // in their order there
    engine::Handle<UICarChangeTab> allCarsTab;        // one of them; the others name their garages
    engine::Handle<Nembrio::UI::Label> noticeLabel;

    // The mission, which may be none, is the one that the car is wanted for.
    void UpdateContent(const std::vector<std::string>& carsToShowStoreKeys, CarCallback onCarSelect,
                       engine::Handle<LotmarkMission> mission, bool showTabs);
    void ShowAllCars();
    void ShowCarsFromGarage(engine::Handle<UIGarageIDParam> garageIDParam);
    void ClearAllTabs();

    void CarSelected(const std::string& carStoreType);
    void Refuse(std::string_view reasonKey); // stays open and says why

protected:
    void OnWillShow() override;

private:
    void FollowTab(int index);
    void ShowPanels(std::string_view garageID);
    void SelectFirstChoice();
    void ClearNotice();

    std::vector<engine::Handle<UICarChangePanel>> carChangePanels; // they only get more
    CarCallback OnCarSelect;
    engine::Subscription followingTabs;
    bool isRefused = false;
};

} // namespace Lotmark
