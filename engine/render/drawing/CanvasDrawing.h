#pragma once

#include "engine/render/CanvasBatch.h"
#include "engine/render/drawing/GpuData.h"
#include "engine/render/drawing/Looks.h"

namespace engine {

// Draws the canvases that the user interface hands over.
class CanvasDrawing {
public:
    static std::span<CanvasPicture* const> All() { return pictures; }

    // Whether the camera draws it: its own before the camera, one in the world when it sees the layer.
    static bool IsSeenBy(const CanvasPicture& picture, const Camera& camera);
    // Writes the data of its batches; answers where they begin.
    static std::uint32_t Write(const CanvasPicture& picture, GpuData& instances);
    static void Draw(CanvasPicture& picture, std::uint32_t firstTexel);
    // All that lie over everything, in their order, on a picture of this size.
    static void DrawOverlays(int width, int height);
    static void FreeUnused();

private:
    friend class CanvasPicture;
    static void Upload(CanvasPicture& picture);
    static Surface SurfaceOf(const CanvasBatch& batch);

    inline static std::vector<CanvasPicture*> pictures;
};

} // namespace engine
