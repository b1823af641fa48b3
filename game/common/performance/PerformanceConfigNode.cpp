#include "game/common/performance/PerformanceConfigNode.h"

#include "engine/render/Quality.h"
#include "framework/core/logging/Log.h"

namespace Performance {

void PerformanceConfigNode::SetTier(const std::string& tierID) {
    Nembrio::Log::Info("SetTier: " + tierID);
    if (!engine::Quality::Set(tierID)) engine::Quality::Set(0);
}

} // namespace Performance
