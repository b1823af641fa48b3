#pragma once

#include "engine/render/Camera.h"

namespace engine {

// Puts the picture of a frame together: all cameras in their order, smoothed and scaled where needed, then
// what lies over everything.
class Picture {
public:
    static void Draw();
    static void Show();
    static Ref<Texture> Capture();
    // Uploads what will be drawn later, so that no frame has to wait for it.
    static void Prepare(Texture& texture);

    // Nobody sits at the window: frames run as they do without one, and only captures are drawn.
    inline static bool isUnattended = false;
    inline static bool isMinimized = false; // nothing is drawn, nor shown

private:
    static void DrawFrame(bool intoWindow);
    static void DrawCameras(bool intoWindow);
    static void DrawWorld(Camera& camera);
    static void FinishWorld();
    static void Free();

    inline static Ref<RenderTexture> world;     // what cameras of the world draw, when it needs more work
    inline static bool hasWorld = false;        // and waits for it
    inline static Ref<RenderTexture> stretched; // the whole picture, when the window has another size
    inline static bool isShown = false;
};

} // namespace engine
