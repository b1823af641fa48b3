#pragma once

#include "engine/render/Camera.h"
#include "engine/render/drawing/DrawList.h"
#include "engine/render/drawing/FrameBlock.h"

namespace engine {

// The shadow maps of the sun: one for each stretch of the view, the nearer the finer. They move in whole
// pixels of their own, so that edges stand still while the camera drives.
class SunShadows {
public:
    // Places the maps for a camera and collects what casts into them. Answers their number, 0 without
    // shadows.
    int Prepare(const Camera& camera, FrameBlock& block, GpuData& instances, GpuData& bones);
    // Draws them; the data must be uploaded.
    void Draw(const FrameBlock& block, const std::function<void(const FrameBlock&, const DrawList&)>& draw);

private:
    static Matrix4 Fit(const Camera& camera, const Quaternion& towardsLight, float from, float to, int pixels,
                       float& texel);
    void Collect(const Camera& camera, const Matrix4& toMap, float texel, DrawList& list);
    void MakeMaps(int size, int count);

    std::array<DrawList, FrameBlock::maxShadowMaps> lists;
    std::vector<std::uint32_t> found;
    int count = 0;
    int size = 0;
    int madeSize = 0;
    int madeCount = 0;
    std::uint32_t texture = 0;
    std::uint32_t frameBuffer = 0;
};

} // namespace engine
