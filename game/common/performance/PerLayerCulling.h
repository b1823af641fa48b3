#pragma once

#include "engine/scene/Component.h"

namespace Performance {

// Lets the camera on its object see as far as the tier allows.
class PerLayerCulling final : public engine::Component {
    DESCRIBED(PerLayerCulling)

public:
    std::vector<float> distances; // metres by layer; 0 or none: as far as the camera sees

    void DisablePerLayerCulling();
    void OnStarted() override;

private:
    void FollowTier(); // the player may choose another quality in the pause
};

} // namespace Performance
