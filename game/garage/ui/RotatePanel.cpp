/*
 * Turns the garage camera while exactly one pointer is held, counting the key binding as a pointer
 * too. Touch and Lift keep the list of those held: the first to come calls HideUI, the last to go
 * RestoreUI, so the interface changes once however many fingers join in. The camera behaviour is
 * enabled only between these two.
 */
#include "game/garage/ui/RotatePanel.h"

#include "engine/input/Input.h"
#include "framework/ui/windows/Window.h"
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
    c.FIELD(elementsToHideWhenRotating).FIELD(behaviour).FIELD(cameraFocusSpeed);
    c.FIELD(maxCameraRotationIncrease).FIELD(keyTurnSpeed);
}

void RotatePanel::OnEnabled() {
    if (Handle<Garage::GarageManager> garage = Garage::GarageManager::Instance())
        behaviour = garage->cameraBehaviour;
}

// A finger that is lifted now is no longer heard of.
void RotatePanel::OnDisabled() {
    // The list is emptied first, so a late Lift finds nothing to erase and cannot restore the
    // interface twice.
    if (!std::exchange(touches, {}).empty()) RestoreUI();
}

void RotatePanel::OnFrame() {
    constexpr int keysAsPointer = std::numeric_limits<int>::min();
    Handle<Nembrio::UI::Window> window = GetAbove<Nembrio::UI::Window>();
    // A panel with no window above it may always turn. In a disabled window the binding reads as
    // 0, which also lifts it.
    float turn = !window || window->IsEnabled() ? input.Axis("TurnCar") : 0;
    if (turn == 0) return Lift(keysAsPointer);
    Touch(keysAsPointer);
    // With a finger down as well there are two entries, and neither turns the camera.
    if (touches.size() == 1 && behaviour) behaviour->yawAngle += turn * keyTurnSpeed * FrameTime();
}

void RotatePanel::OnPointerDown(PointerEvent& e) {
    Touch(e.pointerId);
}

void RotatePanel::OnPointerUp(PointerEvent& e) {
    Lift(e.pointerId);
}

void RotatePanel::Touch(int pointer) {
    // OnFrame calls this in each frame that the binding is held; a second entry would end the
    // turning.
    if (std::ranges::find(touches, pointer) != touches.end()) return;
    touches.push_back(pointer);
    if (touches.size() == 1) HideUI();
}

void RotatePanel::Lift(int pointer) {
    if (std::erase(touches, pointer) > 0 && touches.empty()) RestoreUI();
}

void RotatePanel::OnDrag(PointerEvent& e) {
    // A movement of 4 gives 20 / 3, about 6.7 degrees; one of 10 gives 50, is cut to 30 and turns
    // 10.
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
    if (Handle<Garage::GarageCar> car = CurrentCar()) car->MoveCameraToCurrentPart(cameraFocusSpeed);
}

} // namespace Lotmark
