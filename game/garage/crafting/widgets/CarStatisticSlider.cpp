/*
 * Puts the figures of a car on three sliders and two labels, scaling 0 to 1 up to 0 to 100.
 */
#include "game/garage/crafting/widgets/CarStatisticSlider.h"

#include "framework/ui/controls/Slider.h"
#include "framework/ui/localization/Label.h"
#include "game/garage/crafting/UpgradeValues.h"

#include <cmath>

namespace Lotmark::Garage {

DESCRIBE(CarStatisticSlider) {
    c.Base<engine::Component>().FIELD(statSlider).FIELD(statSliderNumber);
    c.FIELD(upgradeSlider).FIELD(upgradeSliderNumber).FIELD(maxUpgradeSlider);
}

void CarStatisticSlider::SetStats(float value) {
    statSlider->SetValue(value * 100);
    statSliderNumber->SetTextDirectly(PercentText(value));
}

void CarStatisticSlider::SetMaxStats(float value) {
    maxUpgradeSlider->SetValue(value * 100);
}

// The value places the bar and the difference is only written beside it: 0.7 and 0.05 put the bar
// at 70 with "+5".
void CarStatisticSlider::SetStatsUpgrade(float value, float difference) {
    constexpr float nothing = 1e-6f;
    upgradeSlider->SetValue(value * 100);
    upgradeSlider->Object().SetActive(value > nothing);
    // Figures this close to zero count as none, which leaves the label empty.
    bool adds = std::abs(value) > nothing && std::abs(difference) > nothing;
    upgradeSliderNumber->SetTextDirectly(adds ? "+" + PercentText(difference) : "");
}

} // namespace Lotmark::Garage
