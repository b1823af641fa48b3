#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Slider;
}

namespace Lotmark::Garage {

// Makes a second slider follow this one within its upper half.
class UpgradeSlider final : public engine::Component {
    DESCRIBED(UpgradeSlider)

public:
    engine::Handle<Nembrio::UI::Slider> upgradeSlider; // none: its own
    engine::Handle<Nembrio::UI::Slider> helperSlider;

    void OnValueChanged(float value);
    void OnCreated() override;
};

} // namespace Lotmark::Garage
