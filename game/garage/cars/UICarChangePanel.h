#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class LotmarkMission;
class UICarChangeButton;
class UICarChangeWindow;
namespace Garage {
class UICarPanel;
}

// One card of the UICarChangeWindow above it: a car, and what the player can do to drive it.
class UICarChangePanel final : public engine::Component {
    DESCRIBED(UICarChangePanel)

public:
    engine::Handle<Garage::UICarPanel> carPanel;
    engine::Handle<UICarChangeButton> carChangeButton;
    engine::Handle<engine::SceneObject> drivenMark;

    void UpdateContent(const std::string& carStoreType);
    void Clear(); // it holds no car
    void SetMission(engine::Handle<LotmarkMission> wantedFor) { mission = wantedFor; }
    const std::string& CarStoreType() const { return myCarStoreType; }
    const std::string& CarGarageID() const { return carGarageID; }
    bool IsDriven() const;

    // For its buttons.
    void SelectCar();
    void CraftCar();
    void RentMyCar(); // asks first, unless a rental runs
    void RentMyCarForCurrency();
    void RentMyCarForVideo();

private:
    UICarChangeWindow& Window() const;

    std::string myCarStoreType;
    std::string carGarageID;
    engine::Handle<LotmarkMission> mission; // may be none
};

} // namespace Lotmark
