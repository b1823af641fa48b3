#pragma once

#include "engine/render/Texture.h"

namespace engine {

// The frame buffer of a texture that cameras draw into.
struct GpuTarget {
    std::uint32_t frameBuffer = 0; // drawn into; with several samples not yet the texture
    std::uint32_t color = 0;       // buffers of the samples
    std::uint32_t depth = 0;
    std::uint32_t resolved = 0; // frame buffer of the texture itself
};

// Keeps the textures on the graphics card. Main thread only, but for Free.
class GpuTextures {
public:
    static constexpr int paintGrid = 8; // pixels; what is painted begins and ends on its lines

    // The OpenGL name, after uploading what changed; 0 while the frame has no time left for a new one.
    static std::uint32_t Prepare(Texture& texture, bool now);
    static bool IsUploaded(const Texture& texture) { return texture.gpuName != 0; }
    // In place of a texture's own sampling: takes one of its smaller copies instead of mixing two, for which
    // a processor needs half the time. 0 for a texture that has none.
    static std::uint32_t QuickSampler(const Texture& texture);
    static GpuTarget& Target(RenderTexture& texture);
    static void Resolve(RenderTexture& texture); // from the samples to the texture, after drawing
    static Ref<Texture> Read(const RenderTexture& texture);
    // From the frame buffer that is bound for reading.
    static Ref<Texture> ReadFrameBuffer(int width, int height);

    static void Free(Texture& texture);
    static void FreeUnused();

private:
    static bool ComesInSteps(const Texture& texture);
    static bool HasWaited(const Texture& texture);
    static bool UploadPart(Texture& texture);
    static void UploadPaint(PaintedTexture& texture, bool isNew);
};

} // namespace engine
