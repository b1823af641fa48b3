/*
 * Switches between the select, buy and rent buttons of a card and fills in their texts. Every
 * switch goes through Show, which activates one button, deactivates the other two and remembers
 * the choice.
 */
#include "game/garage/cars/UICarChangeButton.h"

#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "game/common/catalogues/VehiclesInfoConfigNode.h"
#include "game/garage/rental/RentCarTimer.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UICarChangeButton) {
    c.Base<Component>().FIELD(selectButton).FIELD(buyButton).FIELD(rentCarButton);
    c.FIELD(label).FIELD(buyLabel).FIELD(rentLabel).FIELD(buyLocalKey);
}

void UICarChangeButton::Show(Handle<Nembrio::UI::Button> button) {
    shown = button;
    for (const auto& each : {selectButton, buyButton, rentCarButton}) each->Object().SetActive(each == shown);
}

void UICarChangeButton::ShowRentCarButton() {
    Show(rentCarButton);
    const Gameplay::RentCarTimer& rental = Gameplay::RentCarTimer::Instance();
    // The remaining time is written as minutes and seconds at the moment of the call; it does not
    // count down by itself.
    rental.IsActive() ? rentLabel->SetText("carChange.rented", ToText(rental.RemainingTime(), R"(mm\:ss)"))
                      : rentLabel->SetText("carChange.rent");
}

std::string UICarChangeButton::Text() const {
    return label->Text();
}

void UICarChangeButton::SetText(const std::string& carStoreType) {
    Ref<VehicleInfo> car = VehiclesInfoConfigNode::GetVehicleInfoByStoreKey(carStoreType);
    // A car without vehicle info or garage info goes by its store key, so the labels are never
    // left with another car's name.
    const std::string& name = car && car->garageObjectInfo ? car->garageObjectInfo->id : carStoreType;
    label->SetText(name);
    buyLabel->SetText(buyLocalKey, name);
}

} // namespace Lotmark
