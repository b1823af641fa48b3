#pragma once

#include "engine/base/Color.h"
#include "engine/base/IntVector2.h"
#include "engine/scene/Resources.h"

#include <span>

namespace engine {

enum class TextureWrap { Repeat, Clamp, Mirror };
enum class TextureFilter { Nearest, Linear, Mipmaps };

// A picture on surfaces and in the user interface. Its pixels are readable, also without a window: those of a
// file leave the memory once they are drawn, and are read again for whoever asks. Rows begin at the bottom.
class Texture : public Resource {
    DESCRIBED(Texture)

public:
    Texture() = default;
    Texture(int width, int height, Color32 fill = {255, 255, 255, 255});
    Texture(int width, int height, std::vector<Color32> pixels); // as many as that size has

    static Ref<Texture> FromFile(std::filesystem::path file); // that stays as it is; none when it fails
    static Ref<Texture> White();                              // shared by all who need a plain colour

    std::string name;

    int Width() const { return width; }
    int Height() const { return height; }

    bool HasPixels() const { return !pixels.empty() || !file.empty(); }
    std::span<const Color32> Pixels() const;
    Color32 Pixel(int x, int y) const; // the nearest one when outside
    // Changes show once Upload is called. What does not fit is refused with a log line.
    void SetPixel(int x, int y, Color32 color);
    bool SetPixels(std::span<const Color32> all);
    bool SetPixels(int x, int y, int width, int height, std::span<const Color32> part);
    void Fill(Color32 color);
    void Resize(int width, int height); // the new pixels are clear
    void Upload() { MarkChanged(0, 0, width, height); }
    void Upload(int x, int y, int partWidth, int partHeight) { MarkChanged(x, y, partWidth, partHeight); }
    void ForgetPixels() const;                        // as far as a file gives them again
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
    void OwnPixels(); // before they change

    int width = 0;
    int height = 0;
    // Of the pixels, since the last upload; the whole size also for a new size, wrap or filter.
    int changedLeft = 0, changedBottom = 0, changedRight = 0, changedTop = 0;
    TextureWrap wrap = TextureWrap::Repeat;
    TextureFilter filter = TextureFilter::Mipmaps;
    mutable std::vector<Color32> pixels;
    std::filesystem::path file; // has the same pixels
    std::uint32_t version = 1;
    std::uint32_t gpuVersion = 0; // of the pixels that were last uploaded
    std::uint32_t gpuName = 0;
    bool hasCopies = false; // smaller ones on the graphics card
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

// A texture that begins clear and is painted part by part. It has no pixels in memory but those that still
// wait for their upload.
class PaintedTexture final : public Texture {
    DESCRIBED(PaintedTexture)

public:
    PaintedTexture() = default;
    PaintedTexture(int width, int height);

    void Paint(int x, int y, int partWidth, int partHeight, std::vector<Color32> part);

private:
    friend class GpuTextures;

    struct Part {
        int x, y, width, height;
        std::vector<Color32> pixels;
    };
    std::vector<Part> waiting;
};

} // namespace engine
