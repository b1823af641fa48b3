#pragma once

#include "engine/render/CanvasBatch.h"

namespace engine {

// Keeps what DebugDraw is told until its time is over, and draws it.
class DebugLines {
public:
    static void Draw(const Camera& camera);
    static void EndFrame();
};

} // namespace engine
