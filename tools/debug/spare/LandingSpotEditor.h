#pragma once

#include "engine/base/Color.h"
#include "engine/render/Renderer.h"
#include "game/world/props/FlockController.h"

namespace Working {

// Stands for a bird on a landing spot while a level is made, and leaves with its preview when play begins.
class LandingSpotEditor final : public engine::Component {
    DESCRIBED(LandingSpotEditor)

public:
    engine::Handle<engine::Renderer> meshRenderer, skinnedMeshRenderer; // the preview; each may be none
    bool destroyAfterInit = false;
    bool destroyRenderersWithScript = true;

    // For the tool that makes the preview.
    float scale = 0.2f;
    engine::Vector3 offset;
    bool keepBoxColliders = false;
    bool keepMeshesOnPlay = false;
    bool birdMeshInsteadPrimitive = true;
    engine::Color color = {0, 1, 1, 1};
    engine::Handle<Lotmark::FlockController> flockController;

    void OnStarted() override { Destroy(); }
    void OnDestroyed() override;
};

} // namespace Working
