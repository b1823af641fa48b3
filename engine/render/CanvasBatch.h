#pragma once

#include "engine/base/Rect.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"

namespace engine {

struct CanvasVertex {
    Vector3 position; // in the space of the canvas
    Vector2 coordinates;
    Color32 color;
};

// Neighbouring triangles of a canvas with one look: one draw call.
struct CanvasBatch {
    std::uint32_t firstIndex = 0;
    std::uint32_t indexCount = 0;
    Ref<Texture> texture;     // none: white
    Ref<Material> material;   // none: Material::SharedUi
    bool isText = false;      // the texture has only a shape, in its alpha
    std::optional<Rect> clip; // in the space of the canvas
    // A picture whose alpha cuts all to its shape, and the place of a canvas point in it:
    // u = maskU.x * x + maskU.y * y + maskU.z, v likewise.
    Ref<Texture> mask;
    Vector3 maskU;
    Vector3 maskV;
};

enum class CanvasMode { Overlay = 0, Camera = 1, World = 2 };

// What one canvas shows. The user interface fills it, and it is drawn from there until it changes. It counts
// while it lives.
class CanvasPicture {
public:
    CanvasPicture();
    ~CanvasPicture();
    CanvasPicture(const CanvasPicture&) = delete;

    // In drawing order. After changing them call MarkChanged; matrix, opacity and the rest may change freely.
    std::vector<CanvasVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<CanvasBatch> batches;
    void MarkChanged() { isChanged = true; }

    bool isShown = true;
    CanvasMode mode = CanvasMode::Overlay;
    // Of mode Camera; a canvas in the world is drawn by every camera that sees its layer.
    Handle<Camera> camera;
    int layer = 0;
    int sortingOrder = 0;
    int order = 0;   // among those of equal sorting order
    Matrix4 toWorld; // for the overlay: to pixels of the screen

private:
    friend class CanvasDrawing;
    bool isChanged = true;
    std::uint32_t gpuPlace = 0; // 0: not on the graphics card yet
};

// Draws after all cameras, over everything: the immediate user interface.
void SetLastStep(std::function<void()> draw);

} // namespace engine
