#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
class Slider;
} // namespace Nembrio::UI

namespace Lotmark::Garage {

// One figure of a car as a bar: where it is, where the next level takes it, and where it can get. Figures
// come from 0 to 1 and show from 0 to 100.
class CarStatisticSlider final : public engine::Component {
    DESCRIBED(CarStatisticSlider)

public:
    engine::Handle<Nembrio::UI::Slider> statSlider, upgradeSlider, maxUpgradeSlider;
    engine::Handle<Nembrio::UI::Label> statSliderNumber, upgradeSliderNumber;

    void SetStats(float value);
    void SetMaxStats(float value);
    void SetStatsUpgrade(float value, float difference);
};

} // namespace Lotmark::Garage
