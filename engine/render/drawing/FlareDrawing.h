#pragma once

#include "engine/render/Camera.h"
#include "engine/render/drawing/GpuData.h"

namespace engine {

// Draws the glare of all lens flares that shine.
class FlareDrawing {
public:
    static void Write(const Camera& camera, GpuData& instances);
    static void Draw();
    static bool IsEmpty();
};

} // namespace engine
