#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Label;
}
namespace Nembrio::Effects {
class Effect;
}
namespace Lotmark {
class StarsBar;
}

namespace Lotmark::Garage {

class CarStatisticSlider;
class CraftingCarInfo;

// Shows a car's name, stars and figures. In upgrade mode it also shows what the next level adds and takes.
class CraftingCarPanel final : public engine::Component {
    DESCRIBED(CraftingCarPanel)

public:
    engine::Handle<Nembrio::UI::Label> carNameLabel;
    engine::Handle<engine::Image> carTypeSymbol;
    engine::Handle<StarsBar> starsBar;
    engine::Handle<CarStatisticSlider> statsSpeedSlider, statsBrakingSlider, statsHandlingSlider;
    engine::Handle<engine::SceneObject> upgradeButton, customizeButton;
    engine::Handle<engine::SceneObject> upgradeButtonDisabled, customizeButtonDisabled; // may be none
    engine::Handle<engine::SceneObject> craftingParts; // the window's slot area
    std::vector<engine::Handle<engine::Image>> changeCarButtons;
    std::vector<engine::Handle<Nembrio::Effects::Effect>> effectsToPlayOnCarChange;

    void SetCar(const engine::Ref<CraftingCarInfo>& car); // ends upgrade mode
    void SetCarToCurrent() { SetCar(displayedCar); }
    void SetBaseValues();
    void EnableChangeCarButtons(bool state); // never with a single car in the garage

    static bool upgradeMode() { return bool(upgradePanel); }
    void MoveCarAndEnterUpgradeMode(); // to the garage's work place
    void EnterUpgadeMode();
    void RefreshUpgradeMode(); // outside of it, only stars and present figures
    void ExitUpgradeMode();
    static void ReturnFromUpgradeMode(); // and the car goes back to its bay
    void SetUpgradeValues();
    void HideUpgradeValues();
    void SetMaxUpgraded();

    inline static engine::Event<bool> OnUpgradeModeToggle; // true on entering
    inline static engine::Event<> OnUpgradeMaxedShowPanel;

private:
    void ShowGarageSymbol();
    void ShowStars();
    void ShowButtons(bool isAllowed);

    inline static engine::Handle<CraftingCarPanel> upgradePanel; // the one in upgrade mode
    engine::Ref<CraftingCarInfo> displayedCar;
};

} // namespace Lotmark::Garage
