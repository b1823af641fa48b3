#include "game/common/performance/PerLayerCulling.h"

#include "engine/render/Camera.h"
#include "game/common/performance/PerformanceConfigNode.h"

namespace Performance {

using namespace engine;

DESCRIBE(PerLayerCulling) {
    c.Base<Component>().FIELD(distances).METHOD(DisablePerLayerCulling);
}

void PerLayerCulling::OnStarted() {
    Camera& camera = *Get<Camera>();
    camera.far = PerformanceConfigNode::CurrentTier().viewDistance;
    distances.resize(camera.cullDistances.size());
    std::ranges::copy(distances, camera.cullDistances.begin());
}

void PerLayerCulling::DisablePerLayerCulling() {
    Get<Camera>()->cullDistances = {};
    SetEnabled(false);
}

} // namespace Performance
