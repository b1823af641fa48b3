#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Button;
class Label;
} // namespace Nembrio::UI

namespace Lotmark::Garage {

class CraftingCarInfo;

// Offers the next level of a bought car with its price, or says that there is none.
class UpgradeButton final : public engine::Component {
    DESCRIBED(UpgradeButton)

public:
    engine::Handle<Nembrio::UI::Label> label;   // none: the first below it
    engine::Handle<Nembrio::UI::Button> button; // none: its own
    engine::Handle<Nembrio::UI::Label> upgradePriceLabel;

    void Init();
    void SetUpgradeButton(const CraftingCarInfo& car);
    void SetUpgradeButton(const std::string& carID);

    void SetUpgrade(const std::string& carId);
    void SetMaxed();
    void TurnButtonOn(bool interactable);
    void TurnButtonOff();
};

} // namespace Lotmark::Garage
