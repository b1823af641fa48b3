#pragma once

#include "game/vehicles/cameras/CameraHudWindow.h"

namespace OrbitingFollowCamera {

// One button that steps through the views of the profile in their order.
class ToggleViewHud : public CameraHudWindow {
    DESCRIBED(ToggleViewHud)

public:
    void SetControllerReference(CameraController& cameraController) override;
    void SwitchCamera();

private:
    void OnCameraAttached();

    engine::Handle<CameraController> controller;
    int counter = 0; // the view that it chose last
};

} // namespace OrbitingFollowCamera
