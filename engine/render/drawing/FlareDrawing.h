#pragma once

#include "engine/render/Camera.h"
#include "engine/render/drawing/GpuData.h"
#include "engine/render/drawing/PictureCopies.h"

namespace engine {

// Draws the glare of all lens flares that shine.
class FlareDrawing {
public:
    static void Write(const Camera& camera, GpuData& instances, PictureCopies& copies);
    static void Draw();
};

} // namespace engine
