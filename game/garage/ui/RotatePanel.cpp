#include "game/garage/ui/RotatePanel.h"

#include "game/garage/cars/GarageCarList.h"
#include "game/garage/scene/GarageManager.h"

namespace Lotmark {

using namespace engine;

namespace {

Handle<Garage::GarageCar> CurrentCar() {
    Handle<Garage::GarageCarList> cars = Garage::GarageCarList::Instance();
    return cars ? cars->CurrentCar() : nullptr;
}

} // namespace

DESCRIBE(RotatePanel) {
    c.Base<Component, EventHandler>();
    c.FIELD(elementsToHideWhenRotating)
        .FIELD(behaviour)
        .FIELD(cameraFocusSpeed)
        .FIELD(maxCameraRotationIncrease);
}

void RotatePanel::OnEnabled() {
    if (Handle<Garage::GarageManager> garage = Garage::GarageManager::Instance())
        behaviour = garage->cameraBehaviour;
}

// A finger that is lifted now is no longer heard of.
void RotatePanel::OnDisabled() {
    if (!std::exchange(touches, {}).empty()) RestoreUI();
}

void RotatePanel::OnPointerDown(PointerEvent& e) {
    if (std::ranges::find(touches, e.pointerId) != touches.end()) return;
    touches.push_back(e.pointerId);
    if (touches.size() == 1) HideUI();
}

void RotatePanel::OnPointerUp(PointerEvent& e) {
    if (std::erase(touches, e.pointerId) > 0 && touches.empty()) RestoreUI();
}

void RotatePanel::OnDrag(PointerEvent& e) {
    if (touches.size() == 1 && behaviour)
        behaviour->yawAngle += ClampLength(e.movement.x * 5, maxCameraRotationIncrease) / 3;
}

void RotatePanel::HideUI() {
    if (behaviour) behaviour->SetEnabled(true);
    for (SmartHideableObject& element : elementsToHideWhenRotating) element.Hide();
    if (Handle<Garage::GarageCar> car = CurrentCar()) car->ResetCamera(cameraFocusSpeed);
}

void RotatePanel::RestoreUI() {
    if (behaviour) behaviour->SetEnabled(false);
    for (const SmartHideableObject& element : elementsToHideWhenRotating) element.Restore();
    if (Handle<Garage::GarageCar> car = CurrentCar()) car->MoveCamerToCurrentPart(cameraFocusSpeed);
}

} // namespace Lotmark
