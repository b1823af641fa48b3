#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace PM {

// Keeps the scene's fog out of the picture of the camera on its object.
class DisableFogPerCamera : public engine::Component {
    DESCRIBED(DisableFogPerCamera)

public:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void TakeFog(engine::Camera&);
    void GiveFogBack(engine::Camera&);

    bool revertFogState = false;
};

} // namespace PM
