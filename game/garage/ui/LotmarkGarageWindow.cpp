#include "game/garage/ui/LotmarkGarageWindow.h"

#include "framework/core/Core.h"
#include "framework/ui/effects/Effect.h"
#include "game/common/Moment.h"
#include "game/garage/cars/GarageCarList.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageWindow) {
    c.Base<Nembrio::UI::StandardWindow>();
}

DESCRIBE(LotmarkGarageWindow) {
    c.Base<GarageWindow>().FIELD(idlePanel);
}

void GarageWindow::OnShown() {
    constexpr float farFromTap = 50; // pixels
    StandardWindow::OnShown();
    if (Handle<EventDispatcher> dispatcher = EventDispatcher::Current())
        dragThreshold = dispatcher->HoldDragThreshold(farFromTap);
}

void GarageWindow::OnHidden() {
    StandardWindow::OnHidden();
    dragThreshold.reset();
}

void LotmarkGarageWindow::Initialize() {
    GarageWindow::Initialize();
    GarageCarList::OnStateChanged.Add(this, &LotmarkGarageWindow::FollowState);
}

void LotmarkGarageWindow::ToggleIdleBonus(bool on) {
    if (idlePanel) idlePanel->SetActive(on);
}

// It may stay up from one hall to the next.
void LotmarkGarageWindow::FollowState() {
    if (IsVisible()) ToggleIdleBonus(GarageCarList::State() == GarageState::Overview);
}

// Who was to choose a bay may think better of it, but for a lesson that waits for his choice.
void LotmarkGarageWindow::ProcessBackRequest() {
    Handle<GarageCarList> list = GarageCarList::Instance();
    if (list && GarageCarList::State() == GarageState::SlotSelect && !Moment::IsLesson())
        return list->SetState(GarageState::Overview);
    Core::UI()->ShowWindow("QuitPopup");
    if (GarageCarList::State() == GarageState::Overview) ToggleIdleBonus(true);
}

void LotmarkGarageWindow::OnWillShow() {
    GarageWindow::OnWillShow();
    for (const Ref<SceneObject>& part : Object().Children()) { // its own effect is its transition
        for (const auto& effect : part->GetAllBelow<Nembrio::Effects::Effect>()) {
            if (effect->IsActive()) effect->Play();
        }
    }
}

// Coming back from a car's window means the overview.
void LotmarkGarageWindow::OnShown() {
    GarageWindow::OnShown();
    GarageState state = GarageCarList::State();
    ToggleIdleBonus(state == GarageState::Overview || state == GarageState::FocusCar);
    Handle<GarageCarList> list = GarageCarList::Instance();
    if (!list || state == GarageState::SlotSelect) return;
    list->SetState(GarageState::Overview);
    if (std::exchange(forceDealerFromTrigger, false)) list->SetState(GarageState::Dealer);
}

void LotmarkGarageWindow::OnHidden() {
    ToggleIdleBonus(false);
    GarageWindow::OnHidden();
}

} // namespace Lotmark::Garage
