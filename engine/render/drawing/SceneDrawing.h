#pragma once

#include "engine/render/Camera.h"
#include "engine/render/drawing/DrawList.h"
#include "engine/render/drawing/FrameBlock.h"
#include "engine/render/drawing/PictureCopies.h"

namespace engine {

// Draws what one camera sees.
class SceneDrawing {
public:
    // Into a frame buffer; with an empty target only what is visible is worked out.
    static void Draw(Camera& camera, const DrawTarget& target) { Draw(camera, target, false); }
    // For Camera::Draw: a picture outside the frame, which makes nothing visible.
    static void DrawOnce(Camera& camera, Ref<RenderTexture> texture);
    static void AdvanceParticles();

private:
    static void Draw(Camera& camera, const DrawTarget& target, bool isOnce);
    static void Collect(const Camera& camera, const Matrix4& viewProjection, bool isOnce);
    static void AddOrdered(const Camera& camera);
    static void BuildOrdered();
    static void DrawOrdered(const DrawTarget& target);
    static FrameBlock Describe(const Camera& camera, const Matrix4& viewProjection, const DrawTarget& target);
    static void WriteInstances(const Camera& camera, FrameBlock& block);
    static void DrawShadows(const FrameBlock& block, bool isOnce);
    static void DrawSky(const FrameBlock& block);
    static void DrawWorld(const Camera& camera, const DrawTarget& target, const FrameBlock& block);
    static void Clear(const Camera& camera);
};

} // namespace engine
