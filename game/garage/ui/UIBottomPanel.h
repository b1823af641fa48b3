#pragma once

#include "framework/ui/windows/HudWindow.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark::Garage {

class CarPageBar;

// The buttons below a garage or dealer, for what can be done with the car on show.
class UIBottomPanel final : public Nembrio::UI::HudWindow {
    DESCRIBED(UIBottomPanel)

public:
    using Part = engine::Handle<engine::SceneObject>;

    Part garageButton;   // may be none
    Part driveOutButton; // from the overview, in the car that he came in
    Part hallButton;     // from the dealer, whose "back" leads to the street
    Part carDealerButton, craftButton, upgradeButton, driveButton, maxedButton, selectButton, rentButton;
    Part tapToChange;
    engine::Handle<Nembrio::UI::Label> craftButtonPrice, upgradeButtonPrice;
    engine::Handle<CarPageBar> navigationDots;
    std::string upgradeSoundKey;

    void HandleStateChanged();
    void ForceRefresh() { HandleStateChanged(); }
    void ShowNavigationDots(bool state);
    void ToggleUpgradeButton(bool state);
    void ShowPrices();
    void ShowMaxedButton();
    void CheckMaxUpgraded();
    void PlayUpgradeSound(); // before the upgrade: it asks about the next level

    void OnLateFrame() override;

protected:
    void OnWillShow() override;
    void OnShown() override;
    void OnWillHide() override;
    void OnPatched() override { ShowPrices(); }

private:
    void ShowWhatHeCanPay();
    void SelectMainButton();

    std::vector<engine::Subscription> following;
    bool hasNewMainButton = false;
};

} // namespace Lotmark::Garage
