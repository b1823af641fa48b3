/*
 * Steps through the views of the current profile and saves each choice. The counter is set anew
 * when a camera is attached, so that a press goes on from the view selected then.
 */
#include "game/vehicles/cameras/ToggleViewHud.h"

#include "game/vehicles/cameras/CameraController.h"

namespace OrbitingFollowCamera {

DESCRIBE(ToggleViewHud) {
    c.Base<CameraHudWindow>().METHOD(SwitchCamera);
}

void ToggleViewHud::SetControllerReference(CameraController& cameraController) {
    controller = &cameraController;
    CameraController::CameraAttached.Add(this, &ToggleViewHud::OnCameraAttached);
}

void ToggleViewHud::OnCameraAttached() {
    counter = controller->GetSelectedRelativePositionIndex();
}

void ToggleViewHud::SwitchCamera() {
    const auto& positions = controller->CurrentProfile()->relativePositions;
    // The remainder below needs at least one view.
    if (positions.empty()) return;
    counter = (counter + 1) % int(positions.size());
    controller->SetRelativePosition(positions[counter]);
    controller->SaveRelativePosition();
}

} // namespace OrbitingFollowCamera
