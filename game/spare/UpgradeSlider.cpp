/*
 * Passes each change of one slider on to another, raised to at least 0.5: 0.2 becomes 0.5, while
 * 0.8 stays. The helper is left alone until the first change.
 */
#include "game/spare/UpgradeSlider.h"

#include "framework/ui/controls/Slider.h"

namespace Lotmark::Garage {

DESCRIBE(UpgradeSlider) {
    c.Base<engine::Component>().FIELD(upgradeSlider).FIELD(helperSlider);
}

void UpgradeSlider::OnCreated() {
    if (!upgradeSlider) upgradeSlider = Get<Nembrio::UI::Slider>();
    upgradeSlider->ValueChanged.Add(this, &UpgradeSlider::OnValueChanged);
}

void UpgradeSlider::OnValueChanged(float value) {
    helperSlider->SetValue(std::clamp(value, 0.5f, 1.f));
}

} // namespace Lotmark::Garage
