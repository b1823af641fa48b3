#pragma once

#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"

namespace OrbitingFollowCamera {

class CameraController;

// Sits on a toggle that chooses one view, and lights its picture while that view shows.
class SwitchCameraButton : public engine::Component {
    DESCRIBED(SwitchCameraButton)

public:
    std::array<engine::Ref<engine::Sprite>, 2> sprites; // off, on
    std::string cameraRelativePosition;

    void Initialize(CameraController& cameraController);
    void OnValueChange(bool value); // of the toggle

private:
    void OnCameraRelativePositionChanged(const std::string& position);
    void Light(bool on);

    engine::Handle<CameraController> controller;
};

} // namespace OrbitingFollowCamera
