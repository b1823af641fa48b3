#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace Lotmark {

// Has the quads below it drawn for one frame, so that their materials are ready when they are needed.
class MaterialLoader final : public engine::Component {
    DESCRIBED(MaterialLoader)

public:
    void OnStarted() override;
};

// Holds the quads of a MaterialLoader right before a camera.
class MaterialLoaderCameraView final : public engine::Component {
    DESCRIBED(MaterialLoaderCameraView)

public:
    engine::Handle<engine::Camera> cam;

    void OnCreated() override;
};

} // namespace Lotmark
