/*
 * Decides whether a hint has something to show now, and on which controls. FindControls first
 * checks the window, the time shown and the state of the game, and only then searches the window's
 * objects by name. The search yields controls that can be pressed at this moment, so its result
 * may change from frame to frame and has to be asked for again.
 */
#include "game/progression/tutorials/overlays/TutorialHint.h"

#include "engine/base/Format.h"
#include "engine/ui/Selectable.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/FocusableWindow.h"
#include "framework/ui/windows/HudWindow.h"
#include "game/common/Moment.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"

namespace Tutorials {

using namespace engine;

DESCRIBE(TutorialHint::Side) {
    c.VALUE(Above).VALUE(Below).VALUE(Left).VALUE(Right);
}

DESCRIBE(TutorialHint) {
    c.Base<Component>();
    c.FIELD(window).FIELD(target).FIELD(targetsFirstCar).FIELD(firstChoice).FIELD(alsoUsable).FIELD(text);
    c.FIELD(binding).FIELD(side).FIELD(blocks).FIELD(waitsForLessons).FIELD(closesWindow);
    c.FIELD(finishesOverlay).FIELD(selectsTarget).FIELD(seconds);
}

namespace {

// The name of the object for that bay: index 0 gives "Bay1". It is empty outside the garage
// overview, or while no occupied bay holds the first car in buying order.
std::string BayOfFirstCar() {
    using namespace Lotmark::Garage;
    Handle<GarageCarList> cars = GarageCarList::Instance();
    if (!cars || GarageCarList::State() != GarageState::Overview) return "";
    for (int bay = 0; bay < cars->GarageCarsCount(); ++bay) {
        bool isFirst =
            cars->garageObjects[bay]->GarageObjectType() == CarStateManager::GetCarIDFromBuyOrder(0);
        if (isFirst && !cars->GetSlotEmpty(bay)) return Format("Bay{0}", bay + 1);
    }
    return "";
}

// On the road a window lies over the HUD without locking it, also while the side panel has the focus in front
// of it; that one's own window has nothing to show.
bool IsHudCovered() {
    return std::ranges::any_of(
        Core::UI()->GetWindows<Nembrio::UI::FocusableWindow>(),
        [](const auto& window) { return !window->IsHidden() && !window->Object().Children().empty(); });
}

// Of several objects with the name, such as the rows of a list, the first that has something to press.
TutorialHint::Controls UsableControlsOf(const SceneObject& object, std::string_view name) {
    // Searches depth first. If the first of three rows with the name has only locked buttons, its
    // list ends up empty and the search goes on to the second.
    TutorialHint::Controls controls;
    if (object.Name() == name) {
        controls = object.GetAllBelow<Selectable>();
        std::erase_if(controls, [](const Handle<Selectable>& control) { return !control->IsInteractable(); });
    }
    for (const Ref<SceneObject>& child : object.Children()) {
        // Inactive children are passed over with all that lies below them. Once something is
        // found, the remaining siblings are not searched.
        if (controls.empty() && child->IsActive()) controls = UsableControlsOf(*child, name);
    }
    return controls;
}

} // namespace

// Two results must be kept apart: nullopt means that the hint stays away, an empty list that it
// shows its words without a target.
std::optional<TutorialHint::Controls> TutorialHint::FindControls() const {
    Handle<Nembrio::UI::Window> shown = Core::UI()->GetWindow<Nembrio::UI::Window>(window);
    if (!shown || !shown->IsVisible() || !shown->IsEnabled()) return std::nullopt;
    // The time counts only while the hint is shown; seconds of 0 set no limit.
    if (seconds > 0 && shownFor >= seconds) return std::nullopt;
    if (waitsForLessons && Lotmark::Moment::IsLesson()) return std::nullopt;
    // During gameplay a hint shows only in the open world, and one for the HUD only while no other
    // window covers it.
    if (Lotmark::Moment::isGameplay) {
        bool isCovered = As<Nembrio::UI::HudWindow>(shown) && IsHudCovered();
        if (isCovered || !Lotmark::Moment::isOpenWorld) return std::nullopt;
    }
    if (target.empty() && !targetsFirstCar) return Controls();

    Controls controls = UsableControlsOf(shown->Object(), targetsFirstCar ? BayOfFirstCar() : target);
    // A target that is named but can't be pressed yet must not come back as an empty list, or the
    // bubble would appear without its arrow.
    if (controls.empty()) return std::nullopt;
    return controls;
}

// Looks in the focused window, which need not be the one that holds the target.
TutorialHint::Controls TutorialHint::FindAlsoUsable() const {
    if (alsoUsable.empty()) return {};
    auto focused = As<Nembrio::UI::Window>(Core::UI()->GetCurrentFocusedWindow());
    return focused ? UsableControlsOf(focused->Object(), alsoUsable) : Controls();
}

} // namespace Tutorials
