#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
}
namespace Shop {
class PricePanel;
}
namespace Lotmark {
class StarsBar;
}

namespace Lotmark::Garage {

class CraftButton;
class DisplayCarPrice;
class UpgradeButton;
class UpgradesPanel;

// The panel that floats over a car of the garage and faces the camera, with a page for each occasion. All its
// parts may be none.
class GarageCarUI final : public engine::Component {
    DESCRIBED(GarageCarUI)

public:
    using Page = engine::Handle<engine::SceneObject>;

    inline static engine::Event<bool> OnUpgradeStateChanged; // whether the upgrade page is open

    std::string carStoreKey;     // set by its car
    std::string garageProfileID; // empty: the current garage
    Page carTopPanel, carInfoPanel, carBuyPanel, carSelectPanel, carUpgradePanel, carPricePanel,
        carStarsPanel;
    Page carCreatorPanel, carSlotReplacePanel, carEmptySlotPanel, carTutorialPanel;
    engine::Handle<DisplayCarPrice> mainGaragePrice;
    engine::Handle<StarsBar> starsBar, starsPanel;
    engine::Handle<Shop::PricePanel> pricePanel;
    engine::Handle<CraftButton> craftButton;
    engine::Handle<UpgradeButton> upgradeButton;
    engine::Handle<UpgradesPanel> upgradesPanel;
    engine::Handle<engine::Image> infoIcon;
    std::string upgradeTutorialToStart;

    bool SlotIsEmpty() const;
    void Show();
    void Hide(); // all pages
    void RefreshCarPanel();
    void RefreshPopups();
    void ShowUpgradePanel();
    void ShowCarCreatorPanel();
    void SelectCarSlot();

    void OnEnabled() override;
    void OnDisabled() override { following.clear(); }
    void OnLateFrame() override;

private:
    void Float();
    bool IsTimeForUpgradeLesson() const;

    std::vector<engine::Subscription> following;
};

} // namespace Lotmark::Garage
