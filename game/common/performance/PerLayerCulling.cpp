/*
 * Sets the view range of the camera on its object from the current tier, and gives the camera its
 * own cull distance for each layer.
 */
#include "game/common/performance/PerLayerCulling.h"

#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "game/common/performance/PerformanceConfigNode.h"

namespace Performance {

using namespace engine;

DESCRIBE(PerLayerCulling) {
    c.Base<Component>().FIELD(distances).METHOD(DisablePerLayerCulling);
}

void PerLayerCulling::OnStarted() {
    FollowTier();
    Quality::changed.Add(this, &PerLayerCulling::FollowTier);
    Camera& camera = *Get<Camera>();
    // Matches the list to the camera's layer count, so the copy can't overrun; added layers get 0.
    distances.resize(camera.cullDistances.size());
    std::ranges::copy(distances, camera.cullDistances.begin());
}

void PerLayerCulling::FollowTier() {
    Get<Camera>()->far = PerformanceConfigNode::CurrentTier().viewDistance;
}

void PerLayerCulling::DisablePerLayerCulling() {
    Get<Camera>()->cullDistances = {};
    SetEnabled(false);
}

} // namespace Performance
