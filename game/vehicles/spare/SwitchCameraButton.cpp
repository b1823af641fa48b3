/*
 * Ties a toggle to the camera controller in both directions. Switching it on sets and saves the
 * view named by cameraRelativePosition, while the controller's change event lights or darkens the
 * picture whenever the position changes. Initialize has to come first, as OnValueChange does
 * nothing without a controller.
 */
#include "game/vehicles/spare/SwitchCameraButton.h"

#include "engine/ui/Image.h"
#include "game/vehicles/cameras/CameraController.h"

namespace OrbitingFollowCamera {

using namespace engine;

DESCRIBE(SwitchCameraButton) {
    c.Base<Component>().FIELD(sprites).FIELD(cameraRelativePosition).METHOD(OnValueChange);
}

void SwitchCameraButton::Initialize(CameraController& cameraController) {
    controller = &cameraController;
    controller->CameraRelativePositionChanged.Add(this, &SwitchCameraButton::OnCameraRelativePositionChanged);
}

void SwitchCameraButton::OnValueChange(bool value) {
    if (!controller) return;
    // Switching off leaves the controller's position alone and only changes the picture.
    if (value) {
        controller->SetRelativePosition(cameraRelativePosition);
        controller->SaveRelativePosition();
    }
    Light(value);
}

void SwitchCameraButton::OnCameraRelativePositionChanged(const std::string& position) {
    Light(position == cameraRelativePosition);
}

void SwitchCameraButton::Light(bool on) {
    if (auto image = Get<Image>()) image->SetSprite(sprites[on]);
}

} // namespace OrbitingFollowCamera
