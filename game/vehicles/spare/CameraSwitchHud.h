#pragma once

#include "game/vehicles/cameras/CameraHudWindow.h"

namespace OrbitingFollowCamera {

class CameraProfile;

// Offers a button for each view that the profile has.
class CameraSwitchHud : public CameraHudWindow {
    DESCRIBED(CameraSwitchHud)

public:
    void SetControllerReference(CameraController& cameraController) override;

private:
    void OnCameraProfileChange(const engine::Ref<CameraProfile>& profile);
};

} // namespace OrbitingFollowCamera
