/*
 * Fills a row of slots from a palette and plays effects to show or hide it. Init has to come
 * before SetSelectedColor, which takes the slot at the same index as the matching colour. The
 * selection lives in ColorSlot and is shared by every palette, so HasSelection looks for it among
 * the slots here.
 */
#include "game/garage/customizing/windows/ColorPicker.h"

#include "engine/scene/SceneObject.h"
#include "framework/ui/controls/DefaultSelection.h"
#include "framework/ui/effects/Effect.h"

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(ColorPicker) {
    c.Base<Component>().FIELD(effects).FIELD(slots).FIELD(slotContainer);
    c.METHOD(Show).METHOD(Hide).METHOD(Toggle);
}

void ColorPicker::OnCreated() {
    if (effects.empty()) effects = Object().GetAllBelow<Nembrio::Effects::Effect>();
}

void ColorPicker::Init(std::vector<Color> palette) {
    colors = std::move(palette);
    // With one slot and four colours this adds "Color2" to "Color4". The mark is switched off in
    // case the copied slot was the selected one.
    while (slots.size() < colors.size()) {
        Handle<SceneObject> copy = slots.at(0)->Object().Clone(slotContainer);
        copy->SetName("Color" + std::to_string(slots.size() + 1));
        slots.push_back(copy->Get<ColorSlot>());
        slots.back()->SetActive(false);
    }
    for (std::size_t i = 0; i < slots.size(); ++i) {
        slots[i]->SetVisible(i < colors.size());
        if (i >= colors.size()) continue;
        slots[i]->SetColor(colors[i]);
        slots[i]->ColorIndex = int(i);
    }
}

Color ColorPicker::SelectedColor() const {
    return ColorSlot::Selected ? ColorSlot::Selected->Color() : Color::Clear();
}

void ColorPicker::SetSelectedColor(const Color& color) {
    // The loop does not stop at a match: if a palette holds the colour at 1 and 3, slot 3 ends up
    // selected.
    for (std::size_t i = 0; i < colors.size(); ++i) {
        if (colors[i] == color) slots[i]->Select();
    }
    // Keys begin at the colour that the car has, unless the window knows a better place.
    Handle<Nembrio::UI::DefaultSelection> start = Object().GetAbove<Nembrio::UI::DefaultSelection>(true);
    if (start && HasSelection() && (!start->first || start->first->Object().IsBelow(Object())))
        start->first = ColorSlot::Selected->Get<Selectable>();
}

bool ColorPicker::HasSelection() const {
    return std::ranges::count(slots, ColorSlot::Selected) > 0;
}

void ColorPicker::Show() {
    // The flag makes a second Show in a row do nothing, so the effects do not start over.
    if (std::exchange(isShown, true)) return;
    for (const auto& effect : effects) {
        if (effect->IsActive()) effect->Play();
    }
}

void ColorPicker::Hide() {
    if (!std::exchange(isShown, false)) return;
    for (const auto& effect : effects) effect->PlayReverse();
}

} // namespace Lotmark::Customization
