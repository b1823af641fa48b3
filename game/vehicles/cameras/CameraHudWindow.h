#pragma once

#include "framework/ui/windows/HudWindow.h"

namespace OrbitingFollowCamera {

class CameraController;

// Base of the windows with which the player changes the view. Each camera profile names one.
class CameraHudWindow : public Nembrio::UI::HudWindow {
    DESCRIBED(CameraHudWindow)

public:
    virtual void SetControllerReference(CameraController& cameraController) = 0; // before it is shown
};

} // namespace OrbitingFollowCamera
