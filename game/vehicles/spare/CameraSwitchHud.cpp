/*
 * Links the camera buttons to a controller and shows just those whose view the current profile
 * has.
 */
#include "game/vehicles/spare/CameraSwitchHud.h"

#include "game/vehicles/cameras/CameraController.h"
#include "game/vehicles/spare/SwitchCameraButton.h"

namespace OrbitingFollowCamera {

using namespace engine;

DESCRIBE(CameraSwitchHud) {
    c.Base<CameraHudWindow>();
}

void CameraSwitchHud::SetControllerReference(CameraController& cameraController) {
    for (auto button : Object().GetAllBelow<SwitchCameraButton>(true)) button->Initialize(cameraController);
    // Called by hand once, since the event added below reports only later changes.
    OnCameraProfileChange(cameraController.CurrentProfile());
    cameraController.CameraProfileChanged.Add(this, &CameraSwitchHud::OnCameraProfileChange);
}

void CameraSwitchHud::OnCameraProfileChange(const Ref<CameraProfile>& profile) {
    // The search has to reach inactive objects as well: a button hidden for one profile may be
    // needed by the next.
    for (auto button : Object().GetAllBelow<SwitchCameraButton>(true))
        button->Object().SetActive(bool(profile->Find(button->cameraRelativePosition)));
}

} // namespace OrbitingFollowCamera
