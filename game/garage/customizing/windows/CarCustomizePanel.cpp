/*
 * Shows the choice of paint and parts for the current car. Opening the window finds the car's
 * CarCustomizer, fills the palette and shows the buttons of the parts that can be changed; the
 * other methods rely on that customizer and do nothing without it. A click on a colour paints the
 * body at once, while a click on a part opens the UIPartPanel. The look is handed on as text only
 * when the window closes.
 */
#include "game/garage/customizing/windows/CarCustomizePanel.h"

#include "engine/render/Sprite.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/DefaultSelection.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/customizing/CarCustomizationModule.h"
#include "game/garage/customizing/CarCustomizer.h"
#include "game/garage/customizing/windows/ColorPicker.h"
#include "game/garage/customizing/windows/CompatibilePart.h"
#include "game/garage/customizing/windows/UIPartPanel.h"
#include "game/garage/ui/UIBottomPanel.h"

namespace Lotmark::Customization {

using namespace engine;
using Garage::GarageCarList;

DESCRIBE(CarCustomizePanel) {
    c.Base<Nembrio::UI::StandardWindow>().FIELD(colorPicker).FIELD(parts).FIELD(paintSoundKey);
    c.METHOD(SetCustomizeState).METHOD(CopySprite).METHOD(ShowHoods).METHOD(ShowRims).METHOD(ShowSkirts);
    c.METHOD(ShowFrontBumpers).METHOD(ShowRearBumpers).METHOD(ShowExhausts).METHOD(ShowSpoilers);
    c.METHOD(ShowDecals);
}

void CarCustomizePanel::SetCustomizeState() {
    if (Handle<GarageCarList> cars = GarageCarList::Instance())
        cars->SetState(Garage::GarageState::Customize);
}

Handle<CompatibilePart> CarCustomizePanel::GetPart(PartType type) const {
    // The list may have empty entries, so each is tested before its type is read.
    auto found = std::ranges::find_if(parts, [type](const auto& part) { return part && part->type == type; });
    return found == parts.end() ? nullptr : *found;
}

void CarCustomizePanel::OnWillShow() {
    StandardWindow::OnWillShow();
    Handle<GarageCarList> cars = GarageCarList::Instance();
    // This is set anew at each opening, and to none without a car, so that closing the window
    // cannot hand on the look of an earlier one.
    customizer = cars && cars->CurrentCar() ? cars->CurrentCar()->GetBelow<CarCustomizer>() : nullptr;
    if (!customizer) return Nembrio::Log::Error("CarCustomizer not found!");

    ShowPalette();
    ShowPartButtons();
    if (auto bottomPanel = Core::UI()->GetWindow<Garage::UIBottomPanel>())
        bottomPanel->driveButton->SetActive(false);
}

void CarCustomizePanel::ShowPalette() {
    if (!colorPicker) colorPicker = GetBelow<ColorPicker>(true);
    if (!colorPicker) return;
    colorPicker->Init(customizer->customCarSettings->BodyColors);
    colorPicker->SetSelectedColor(customizer->customCarSettings->BodyColor);
    // The subscription is held in a member so that OnWillHide can end it.
    colorChanges = ColorSlot::ColorChanged.Add({this, &CarCustomizePanel::PaintBody});
}

void CarCustomizePanel::ShowPartButtons() {
    const CompatibileParts* car = customizer->customCarSettings->CarParts();
    using enum PartType;
    for (PartType type : {HOOD, FRONT_BUMPER, REAR_BUMPER, SKIRTS, DECALS, EXHAUST, SPOILER}) {
        // A single option leaves nothing to choose: with a count of 1 the button is hidden, with 2
        // it is shown.
        if (Handle<CompatibilePart> button = GetPart(type)) button->SetActive(car && car->Count(type) > 1);
    }
}

void CarCustomizePanel::PaintBody() {
    if (!customizer || !colorPicker->HasSelection()) return;
    // The index has to be set before UpdatePaint, which would otherwise still find the old colour
    // in the settings.
    customizer->customCarSettings->SetBodyColorIndex(ColorSlot::Selected->ColorIndex);
    customizer->UpdatePaint();
    Core::Audio()->Play(paintSoundKey);
}

void CarCustomizePanel::ShowParts(PartType type) {
    Handle<UIPartPanel> partPanel = Core::UI()->GetWindow<UIPartPanel>();
    Handle<CompatibilePart> button = GetPart(type);
    if (!customizer || !partPanel || !button) return;
    // With keys he comes back to where he left.
    if (auto selection = Get<Nembrio::UI::DefaultSelection>()) selection->first = button->Get<Selectable>();
    partPanel->Open(customizer, button);
}

void CarCustomizePanel::CopySprite(Handle<Image> image) {
    if (auto partPanel = Core::UI()->GetWindow<UIPartPanel>()) partPanel->icon->SetSprite(image->GetSprite());
}

void CarCustomizePanel::OnWillHide() {
    StandardWindow::OnWillHide();
    // Ending the subscription before the picker is hidden keeps a late colour change from painting
    // the car.
    colorChanges = {};
    if (colorPicker) colorPicker->Hide();
    if (customizer)
        CarCustomizationModule::UpdateCustomizationString(customizer->customCarSettings->ToString());
}

} // namespace Lotmark::Customization
