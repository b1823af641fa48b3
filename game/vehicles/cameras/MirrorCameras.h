#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "game/common/catalogues/MirrorCameraPlacement.h"

namespace Lotmark::Cameras {

// Carries the cameras of the three mirrors along with the player's vehicle. Any of them may be missing. While
// they draw, the glasses of the vehicle's model show their pictures too.
class MirrorCameras : public engine::Component {
    DESCRIBED(MirrorCameras)

public:
    using Placement = MirrorCameraPlacement::Placement;

    // Below this object, and switched off.
    engine::Handle<engine::Camera> leftCamera;
    engine::Handle<engine::Camera> rightCamera;
    engine::Handle<engine::Camera> middleCamera;

    void Setup(); // for the player's vehicle
    void UpdatePosition();

    // What a mirror sees, unflipped, at this size in pixels; none without its camera.
    engine::Ref<engine::RenderTexture> Picture(Placement placement, int width, int height);
    // Each picture is the whole scene once more, so only one of them is drawn per frame.
    void DrawNext();
    void StopDrawing();

private:
    engine::Handle<engine::Camera> CameraAt(Placement placement) const;

    engine::Handle<engine::Transform> vehicleTransform;
    std::array<engine::Handle<engine::Renderer>, 3> glasses; // by placement
    int turn = 0;
};

} // namespace Lotmark::Cameras
