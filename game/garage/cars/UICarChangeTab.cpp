/*
 * Paints a car tab in its chosen or unchosen colours. Both public calls end in Paint, whose first
 * run also fetches the icon and colour of the garage that the tab names, if it names one.
 */
#include "game/garage/cars/UICarChangeTab.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "game/garage/scene/GarageModule.h"
#include "game/ui/controls/ControlMarks.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UICarChangeTab) {
    c.Base<Component>().FIELD(icon).FIELD(garageColor).FIELD(selectionColor);
}

void UICarChangeTab::TakeLookOfGarage() {
    Handle<UIGarageIDParam> named = Get<UIGarageIDParam>();
    Ref<Garage::GarageInfo> garage = named ? Garage::GarageModule::GetGarageInfo(named->key) : nullptr;
    if (!garage) return;
    garageColor = garage->garageColor;
    icon->SetSprite(resources.Load<Sprite>(garage->garageIconResourcePath));
}

// The window is filled before it first shows, so before its components are created.
void UICarChangeTab::Paint(bool isChosen) {
    Handle<Image> selectionBg = Get<Image>();
    // An unset baseColor marks the first painting. The background's colour must be read before
    // SetColor below overwrites it, or the tab could not return to it.
    if (!baseColor) {
        baseColor = selectionBg->Color();
        TakeLookOfGarage();
    }
    icon->SetColor(isChosen ? garageColor : Color::White());
    selectionBg->SetColor(isChosen ? selectionColor : *baseColor);
}

} // namespace Lotmark
