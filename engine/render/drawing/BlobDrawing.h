#pragma once

#include "engine/render/Camera.h"
#include "engine/render/drawing/GpuData.h"
#include "engine/render/drawing/PictureCopies.h"

namespace engine {

// Darkens the ground under all blob shadows, where the sun has no shadow map.
class BlobDrawing {
public:
    static void Write(const Camera& camera, bool hasShadowMaps, GpuData& instances, PictureCopies& copies);
    static void Draw();
};

} // namespace engine
