/*
 * Each late frame this matches the number of buttons to the cars of the hall, fits every button
 * round its car on the screen, and makes sure that one is selected. A button and its car share the
 * same index in their lists, and a click passes that index to the car list. At a dealer, or
 * without cars, the buttons are left as they are.
 */
#include "game/garage/ui/BayButtons.h"

#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/RectTransform.h"
#include "framework/ui/controls/Button.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/ui/GarageCarUI.h"

namespace Lotmark::Garage {

using namespace engine;

using Nembrio::UI::Button;

DESCRIBE(BayButtons) {
    c.Base<Component>();
    c.Order(Hook::LateFrame, 1); // after the windows have selected where the player was before a dialog
    c.FIELD(buttonTemplate);
}

void BayButtons::OnLateFrame() {
    Handle<GarageCarList> list = GarageCarList::Instance();
    if (!list || list->isCarDealer || list->GarageCarsCount() == 0) return;
    if (int(buttons.size()) != list->GarageCarsCount()) MakeButtons(list->GarageCarsCount());
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        if (Handle<GarageCar> car = As<GarageCar>(list->garageObjects[i])) Place(*buttons[i], *car);
    }
    // Set before KeepSelection, which does nothing while the group cannot be used.
    Object().GetOrAdd<CanvasGroup>()->SetInteractable(!GarageCarList::IsChoiceAhead());
    KeepSelection(list->currentGarageObjectIndex);
}

void BayButtons::MakeButtons(int count) {
    for (const Handle<Button>& old : std::exchange(buttons, {})) old->Object().DestroyNow();
    for (int slot = 0; slot < count; ++slot) {
        Handle<Button> button = buttons.emplace_back(buttonTemplate->Create(&Object())->Get<Button>());
        button->Object().SetName(Format("Bay{0}", slot + 1));
        // The list is looked up at the click rather than captured, so a button never holds on to
        // one that is gone.
        button->Click.Add(this, [slot](Button&) {
            if (Handle<GarageCarList> list = GarageCarList::Instance()) list->Tap(slot);
        });
    }
}

// Round the car and the panel above. Its parent fills the screen.
void BayButtons::Place(Button& button, const GarageCar& car) const {
    Handle<Camera> camera = Camera::Main();
    if (!camera) return;
    // Starts inside out, so that the first point sets both corners.
    Vector2 min = {1, 1}, max = {0, 0};
    auto enclose = [&](const Vector3& place) {
        Vector2 seen = camera->WorldToViewport(place).XY();
        // Clamped to the screen: a car that reaches from -0.2 to 0.4 gets a button from 0 to 0.4.
        min = {std::min(min.x, Clamp01(seen.x)), std::min(min.y, Clamp01(seen.y))};
        max = {std::max(max.x, Clamp01(seen.x)), std::max(max.y, Clamp01(seen.y))};
    };
    for (const Vector3& corner : car.Corners()) enclose(car.Transform().ToWorld(corner));
    if (car.CarUI) std::ranges::for_each(car.CarUI->Get<RectTransform>()->Corners(), enclose);
    button.Rect().SetAnchors(min, max);
}

void BayButtons::KeepSelection(int slot) {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    // Leaves before hasSelected is set, so the first selection after showing waits until the
    // buttons can be used.
    if (!dispatcher || !CanvasGroup::IsInteractableAbove(Object())) return;
    auto selected = dispatcher->Selected() ? dispatcher->Selected()->Get<Selectable>() : nullptr;
    bool isNew = !std::exchange(hasSelected, true);
    // On the first pass the current bay is selected whatever was selected before. Later any usable
    // control keeps the selection, even one outside the bays, and only a lost or disabled one
    // sends it back here.
    if (isNew || !selected || !selected->IsActive() || !selected->IsInteractable()) buttons[slot]->Select();
}

} // namespace Lotmark::Garage
