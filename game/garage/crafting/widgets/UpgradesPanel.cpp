/*
 * Writes a car's four figures into sliders and labels. SetSliders is the main entry: it takes the
 * car from VehicleId(), shows or hides the upgrade sliders by ownership, and fills the rows with
 * base values for a car not bought, or with current and next-level values for a bought one. Rows()
 * ties each figure to its controls, so the filling methods are plain loops over it.
 */
#include "game/garage/crafting/widgets/UpgradesPanel.h"

#include "framework/core/logging/Log.h"
#include "framework/ui/controls/Slider.h"
#include "framework/ui/localization/Label.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/garage/cars/CarStateManager.h"

namespace Lotmark::Garage {

using Nembrio::Log;

DESCRIBE(UpgradesPanel) {
    c.Base<engine::Component>().FIELD(vehicleId);
    c.FIELD(baseSpeedSlider).FIELD(upgradeSpeedSlider).FIELD(currentSpeedLabel).FIELD(speedProgressLabel);
    c.FIELD(baseHandlingSlider).FIELD(upgradeHandlingSlider).FIELD(currentHandlingLabel);
    c.FIELD(handlingProgressLabel).FIELD(baseBrakingSlider).FIELD(upgradeBrakingSlider);
    c.FIELD(currentBrakingLabel).FIELD(brakingProgressLabel).FIELD(baseSpecialSlider);
    c.FIELD(upgradeSpecialSlider).FIELD(currentSpecialLabel).FIELD(specialProgressLabel);
}

// Built anew on each call from the current handles; the member pointer lets one loop read the
// matching figure from any UpgradeValues.
std::vector<UpgradesPanel::Row> UpgradesPanel::Rows() const {
    return {
        {&UpgradeValues::speed, baseSpeedSlider, upgradeSpeedSlider, currentSpeedLabel, speedProgressLabel},
        {&UpgradeValues::handling, baseHandlingSlider, upgradeHandlingSlider, currentHandlingLabel,
         handlingProgressLabel},
        {&UpgradeValues::braking, baseBrakingSlider, upgradeBrakingSlider, currentBrakingLabel,
         brakingProgressLabel},
        {&UpgradeValues::special, baseSpecialSlider, upgradeSpecialSlider, currentSpecialLabel,
         specialProgressLabel}};
}

// The default is stored in vehicleId, so this branch is not taken again while the id stays set;
// from then on only the flag tells a default from an id that was given.
const std::string& UpgradesPanel::VehicleId() {
    if (!vehicleId.empty()) return vehicleId;
    vehicleId = MiscConfigNode::Config()->DefaultVehicle;
    defaultVehicle = true;
    Log::WarningFormat("UpgradesPanel: vehicle is null, setting default: {0}", vehicleId);
    return vehicleId;
}

void UpgradesPanel::SetVehicleId(std::string id) {
    vehicleId = std::move(id);
    defaultVehicle = false;
}

void UpgradesPanel::SetSliders() {
    if (defaultVehicle)
        Log::WarningFormat("UpgradesPanel: vehicleId was null, setting default: {0}", vehicleId);
    bool isBought = CarStateManager::IsVehicleBought(VehicleId());
    for (const Row& row : Rows()) row.upgrade->Object().SetActive(isBought);
    // The progress labels are not written on this path and keep their text.
    if (!isBought) return SetBaseSliderToBaseValue();
    SetUpgradeSliders();
    SetBaseSliderToActualValue();
}

void UpgradesPanel::SetUpgradeSliders() {
    UpgradeValues next = CarStateManager::GetVehicleValuesSummaryOnNextUpgrade(VehicleId());
    UpgradeValues added = CarStateManager::GetVehicleValuesDifferenceAfterNextUpgrade(VehicleId());
    for (const Row& row : Rows()) {
        // With a speed of 0.6 now and 0.65 next, this slider stands at 0.65, the base slider at
        // 0.6, and the progress label tells the 0.05 added.
        row.upgrade->SetValue(next.*row.figure);
        row.progress->SetTextDirectly("+" + PercentText(added.*row.figure));
    }
}

void UpgradesPanel::SetBaseSliderToActualValue() {
    SetBaseSliderToValue(CarStateManager::GetVehicleCurrentUpgradesValues(VehicleId()));
}

void UpgradesPanel::SetBaseSliderToBaseValue() {
    SetBaseSliderToValue(CarStateManager::GetVehicleBaseValues(VehicleId()));
}

void UpgradesPanel::SetBaseSliderToValue(const UpgradeValues& values) {
    // This one slider stands for all: when it is set, the other base sliders and the current
    // labels must be set too.
    if (!baseSpeedSlider) return;
    for (const Row& row : Rows()) {
        row.base->SetValue(values.*row.figure);
        row.current->SetTextDirectly(PercentText(values.*row.figure));
    }
}

} // namespace Lotmark::Garage
