/*
 * Draws one swatch and moves the single, shared selection from slot to slot, telling listeners
 * through one static event.
 */
#include "game/garage/customizing/windows/ColorSlot.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(ColorSlot) {
    c.Base<Component>().FIELD(icon).FIELD(selection).METHOD(Select);
}

// A palette may be filled and selected in before it is first shown.
void ColorSlot::OnCreated() {
    SetActive(Selected.Get() == this);
}

// SetColor and SetActive both call this first, because they may run before OnCreated.
void ColorSlot::FindImages() {
    if (!icon) icon = Get<Image>();
    if (!selection) selection = GetBelow<Image>(true);
}

void ColorSlot::SetColor(const engine::Color& color) {
    FindImages();
    assignedColor = color;
    // Only the image is made opaque; the stored colour keeps its alpha.
    icon->SetColor({color.r, color.g, color.b, 1});
}

void ColorSlot::Select() {
    if (Selected.Get() == this) return;
    if (Selected) Selected->SetActive(false);
    SetActive(true);
    // Set before the event, so that listeners already read the new slot.
    Selected = this;
    ColorChanged.Raise();
}

void ColorSlot::SetVisible(bool visible) {
    Object().SetActive(visible);
}

void ColorSlot::SetActive(bool active) {
    FindImages();
    selection->SetEnabled(active);
}

} // namespace Lotmark::Customization
