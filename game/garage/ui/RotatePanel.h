#pragma once

#include "engine/ui/EventHandler.h"
#include "game/ui/widgets/SmartHideableObject.h"
#include "game/vehicles/cameras/CameraBehaviour.h"

namespace Lotmark {

// An area of the garage on which one finger, or the binding "TurnCar", turns the camera round the car. The
// interface steps aside meanwhile.
class RotatePanel final : public engine::Component, public engine::EventHandler {
    DESCRIBED(RotatePanel)

public:
    std::vector<SmartHideableObject> elementsToHideWhenRotating;
    engine::Handle<OrbitingFollowCamera::CameraBehaviour> behaviour; // that of the garage, when there is one
    float cameraFocusSpeed = 10;
    float maxCameraRotationIncrease = 30; // three times the degrees that one drag event may turn
    float keyTurnSpeed = 110;             // degrees per second

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnPointerDown(engine::PointerEvent& e) override;
    void OnPointerUp(engine::PointerEvent& e) override;
    void OnDrag(engine::PointerEvent& e) override;

private:
    void Touch(int pointer);
    void Lift(int pointer);
    void HideUI();
    void RestoreUI();

    std::vector<int> touches; // ids of the pointers that are down
};

} // namespace Lotmark
