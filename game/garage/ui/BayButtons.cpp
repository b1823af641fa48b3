#include "game/garage/ui/BayButtons.h"

#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/RectTransform.h"
#include "framework/ui/controls/Button.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/scene/GarageManager.h"

namespace Lotmark::Garage {

using namespace engine;

using Nembrio::UI::Button;

DESCRIBE(BayButtons) {
    c.Base<Component>().FIELD(buttonTemplate).FIELD(halfWidth);
    c.Order(Hook::LateFrame, -1); // before any window selects its first control
}

void BayButtons::OnLateFrame() {
    Handle<GarageCarList> list = GarageCarList::Instance();
    if (!list || list->isCarDealer || list->GarageCarsCount() == 0) return;
    if (int(buttons.size()) != list->GarageCarsCount()) MakeButtons(list->GarageCarsCount());
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        if (Handle<GarageCar> car = As<GarageCar>(list->garageObjects[i])) Place(*buttons[i], *car);
    }
    KeepSelection(list->currentGarageObjectIndex);
}

void BayButtons::MakeButtons(int count) {
    for (const Handle<Button>& old : std::exchange(buttons, {})) old->Object().DestroyNow();
    for (int slot = 0; slot < count; ++slot) {
        Handle<Button> button = buttons.emplace_back(buttonTemplate->Create(&Object())->Get<Button>());
        button->Object().SetName(Format("Bay{0}", slot + 1));
        button->Click.Add(this, [slot](Button&) {
            if (Handle<GarageCarList> list = GarageCarList::Instance()) list->Tap(slot);
        });
    }
}

// Round the front of the bay, from the floor to above the car's panel. Its parent fills the screen.
void BayButtons::Place(Button& button, const GarageCar& car) const {
    constexpr float panelHeight = 2.2f, leastLength = 4.6f; // metres
    Handle<Camera> camera = Camera::Main();
    if (!camera) return;
    float front = std::max(car.Bounds().Max().z, leastLength / 2);
    float top = std::max(car.Bounds().Max().y, 1.5f) + panelHeight;
    Vector2 min = {1, 1}, max = {0, 0};
    for (float x : {-halfWidth, halfWidth}) {
        for (Vector3 corner : {Vector3(x, -0.2f, front), Vector3(x, top, 0)}) {
            Vector2 seen = camera->WorldToViewport(car.Transform().ToWorld(corner)).XY();
            min = {std::min(min.x, Clamp01(seen.x)), std::min(min.y, Clamp01(seen.y))};
            max = {std::max(max.x, Clamp01(seen.x)), std::max(max.y, Clamp01(seen.y))};
        }
    }
    button.Rect().SetAnchors(min, max);
}

void BayButtons::KeepSelection(int slot) {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    if (!dispatcher || !CanvasGroup::IsInteractableAbove(Object())) return;
    auto selected = dispatcher->Selected() ? dispatcher->Selected()->Get<Selectable>() : nullptr;
    bool isNew = !std::exchange(hasSelected, true);
    if (isNew || !selected || !selected->IsActive() || !selected->IsInteractable()) buttons[slot]->Select();
}

} // namespace Lotmark::Garage
