#pragma once

#include "engine/base/Color.h"
#include "engine/base/IntVector2.h"
#include "engine/scene/Resources.h"

#include <span>

namespace engine {

enum class TextureWrap { Repeat, Clamp, Mirror };
enum class TextureFilter { Nearest, Linear, Mipmaps };

// A picture on surfaces and in the user interface. Its pixels stay readable in memory, also without a window;
// rows begin at the bottom.
class Texture : public Resource {
    DESCRIBED(Texture)

public:
    Texture() = default;
    Texture(int width, int height, Color32 fill = {255, 255, 255, 255});
    Texture(int width, int height, std::vector<Color32> pixels); // as many as that size has

    static Ref<Texture> White(); // shared by all who need a plain colour

    std::string name;

    int Width() const { return width; }
    int Height() const { return height; }

    std::span<const Color32> Pixels() const { return pixels; }
    Color32 Pixel(int x, int y) const; // the nearest one when outside
    // Changes show once Upload is called. What does not fit is refused with a log line.
    void SetPixel(int x, int y, Color32 color);
    bool SetPixels(std::span<const Color32> all);
    bool SetPixels(int x, int y, int width, int height, std::span<const Color32> part);
    void Fill(Color32 color);
    void Resize(int width, int height); // the new pixels are clear
    void Upload() { MarkChanged(0, 0, width, height); }
    void Upload(int x, int y, int partWidth, int partHeight) { MarkChanged(x, y, partWidth, partHeight); }
    std::uint32_t Version() const { return version; } // grows with each upload

    TextureWrap Wrap() const { return wrap; }
    void SetWrap(TextureWrap newWrap);
    TextureFilter Filter() const { return filter; }
    void SetFilter(TextureFilter newFilter);

    // Gives its memory back early; every holder reads none from now on.
    void Destroy() { EndLife(); }
    ~Texture() override;

protected:
    friend class GpuTextures; // keeps the copy on the graphics card

    void MarkChanged(int x, int y, int partWidth, int partHeight);

    int width = 0;
    int height = 0;
    // Of the pixels, since the last upload; the whole size also for a new size, wrap or filter.
    int changedLeft = 0, changedBottom = 0, changedRight = 0, changedTop = 0;
    TextureWrap wrap = TextureWrap::Repeat;
    TextureFilter filter = TextureFilter::Mipmaps;
    std::vector<Color32> pixels;
    std::uint32_t version = 1;
    std::uint32_t gpuVersion = 0; // of the pixels that were last uploaded
    std::uint32_t gpuName = 0;
};

// A texture that cameras draw into. It has no pixels in memory; Read fetches them.
class RenderTexture final : public Texture {
    DESCRIBED(RenderTexture)

public:
    RenderTexture() = default;
    RenderTexture(int width, int height, int samples = 1);

    // What was last drawn, or none without a window.
    Ref<Texture> Read() const;

    int samples = 1; // for smooth edges
};

} // namespace engine
