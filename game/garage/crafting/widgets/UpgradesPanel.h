#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
class Slider;
} // namespace Nembrio::UI

namespace Lotmark::Garage {

struct UpgradeValues;

// Shows the four figures of a car and, once it is bought, what its next level adds to them.
class UpgradesPanel final : public engine::Component {
    DESCRIBED(UpgradesPanel)

public:
    using Slider = engine::Handle<Nembrio::UI::Slider>; // from 0 to 1
    using Label = engine::Handle<Nembrio::UI::Label>;

    Slider baseSpeedSlider, baseHandlingSlider, baseBrakingSlider, baseSpecialSlider;
    Slider upgradeSpeedSlider, upgradeHandlingSlider, upgradeBrakingSlider, upgradeSpecialSlider;
    Label currentSpeedLabel, currentHandlingLabel, currentBrakingLabel, currentSpecialLabel;
    Label speedProgressLabel, handlingProgressLabel, brakingProgressLabel, specialProgressLabel;

    const std::string& VehicleId(); // the default vehicle until one is set
    void SetVehicleId(std::string id);

    void SetSliders();
    void SetUpgradeSliders();
    void SetBaseSliderToActualValue();
    void SetBaseSliderToBaseValue();
    void SetBaseSliderToValue(const UpgradeValues& values);

private:
    struct Row {
        float UpgradeValues::*figure;
        Slider base, upgrade;
        Label current, progress;
    };
    std::vector<Row> Rows() const;

    std::string vehicleId;
    bool defaultVehicle = false;
};

} // namespace Lotmark::Garage
