/*
 * Keeps a picture's size and pixels in memory and notes which part has yet to reach the graphics
 * card. The pixels may be missing while a file is set; Pixels then reads them again. Methods that
 * write pixels first cut the tie to the file, since a later reading would bring the old picture
 * back. Written pixels show only after Upload, which goes through MarkChanged to widen the changed
 * rectangle and raise the version above gpuVersion.
 */
#include "engine/render/Texture.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/render/PictureFile.h"
#include "engine/render/Screen.h"
#include "engine/render/drawing/GpuTextures.h"

namespace engine {

DESCRIBE(TextureWrap) {
    c.VALUE(Repeat).VALUE(Clamp).VALUE(Mirror);
}
DESCRIBE(TextureFilter) {
    c.VALUE(Nearest).VALUE(Linear).VALUE(Mipmaps);
}
DESCRIBE(Texture) {
    c.Name("Texture").Base<Resource>();
    c.With(ReadFrom{{".png", ".jpg", ".jpeg"}, [](const std::filesystem::path& file) -> Ref<Resource> {
                        return Texture::FromFile(file);
                    }});
}
DESCRIBE(RenderTexture) {
    c.Name("RenderTexture").Base<Texture>();
}

DESCRIBE(PaintedTexture) {
    c.Name("PaintedTexture").Base<Texture>();
}

// The pixel count comes from the clamped members, not from the parameters of the same name: a size
// of -1 by 4 gives an empty texture instead of a huge allocation.
Texture::Texture(int width, int height, Color32 fill)
    : width(std::max(width, 0)), height(std::max(height, 0)),
      pixels(std::size_t(this->width) * this->height, fill) {}

Texture::Texture(int width, int height, std::vector<Color32> pixels)
    : width(width), height(height), pixels(std::move(pixels)) {}

Texture::~Texture() {
    GpuTextures::Free(*this);
}

Ref<Texture> Texture::FromFile(std::filesystem::path file) {
    PictureOptions options = OwnPicture;
    // Nobody may ever ask for them without a window, and the main thread has no time for what may never show.
    options.pixels = Screen::IsOpen() && !IsMainThread();
    auto bytes = ReadBytes(file);
    Ref<Texture> texture = bytes ? ReadPictureNow(*bytes, options) : nullptr;
    // Set only after a successful reading; from then on the pixels may be dropped, because Pixels
    // can fetch them again.
    if (texture) texture->file = std::move(file);
    return texture;
}

Ref<Texture> Texture::White() {
    static const Ref<Texture> white = [] {
        auto made = Make<Texture>(4, 4);
        made->name = "White";
        return made;
    }();
    return white;
}

std::span<const Color32> Texture::Pixels() const {
    if (!pixels.empty() || file.empty()) return pixels;
    auto bytes = ReadBytes(file);
    Ref<Texture> again = bytes ? ReadPictureNow(*bytes, OwnPicture) : nullptr;
    // Width and Height were already given out and indexes are worked out from them, so a file that
    // now has another size is replaced by white of the old size.
    if (again && again->width == width && again->height == height) {
        pixels = std::move(again->pixels);
    } else {
        LogError(file.string() + " is no longer the picture that it was");
        pixels.assign(std::size_t(width) * height, {255, 255, 255, 255});
    }
    return pixels;
}

void Texture::ForgetPixels() const {
    if (!file.empty()) pixels = std::vector<Color32>(); // `{}` would keep the memory
}

void Texture::OwnPixels() {
    // Must come before the clearing: without a file Pixels reads nothing, and forgotten pixels
    // would be lost.
    Pixels();
    file.clear();
}

Color32 Texture::Pixel(int x, int y) const {
    // Pixels that are not empty also guarantee a width and height of at least 1, which the
    // clamping needs.
    if (pixels.empty() && Pixels().empty()) return {0, 0, 0, 0};
    x = std::clamp(x, 0, width - 1);
    y = std::clamp(y, 0, height - 1);
    return pixels[std::size_t(y) * width + x];
}

void Texture::SetPixel(int x, int y, Color32 color) {
    if (!file.empty()) OwnPixels();
    if (x < 0 || y < 0 || x >= width || y >= height || pixels.empty()) return;
    pixels[std::size_t(y) * width + x] = color;
}

bool Texture::SetPixels(std::span<const Color32> all) {
    return SetPixels(0, 0, width, height, all);
}

bool Texture::SetPixels(int x, int y, int partWidth, int partHeight, std::span<const Color32> part) {
    OwnPixels();
    // Subtracting avoids an overflow of x + partWidth: with a width of 64 and a part of 16, x may
    // be 48 at most. Negative sizes fail before the multiplication.
    bool fits = x >= 0 && y >= 0 && partWidth >= 0 && partHeight >= 0 && x <= width - partWidth &&
                y <= height - partHeight && part.size() == std::size_t(partWidth) * partHeight &&
                !pixels.empty();
    if (!fits) {
        LogError("the pixels do not fit into texture " + name);
        return false;
    }
    for (int row = 0; row < partHeight; row++) {
        auto from = part.begin() + std::size_t(row) * partWidth;
        std::copy(from, from + partWidth, pixels.begin() + std::size_t(y + row) * width + x);
    }
    return true;
}

void Texture::Fill(Color32 color) {
    OwnPixels();
    std::fill(pixels.begin(), pixels.end(), color);
}

void Texture::Resize(int newWidth, int newHeight) {
    width = std::max(newWidth, 0);
    height = std::max(newHeight, 0);
    file.clear();
    pixels.assign(std::size_t(width) * height, {0, 0, 0, 0});
    Upload();
}

void Texture::MarkChanged(int x, int y, int partWidth, int partHeight) {
    // If the card has the latest version, or nothing was marked yet, the rectangle starts anew;
    // otherwise it grows round both. Columns 0 to 8 and 16 to 24 become 0 to 24, with right and
    // top exclusive.
    if (gpuVersion == version || changedRight == 0) {
        changedLeft = x;
        changedBottom = y;
        changedRight = x + partWidth;
        changedTop = y + partHeight;
    } else {
        changedLeft = std::min(changedLeft, x);
        changedBottom = std::min(changedBottom, y);
        changedRight = std::max(changedRight, x + partWidth);
        changedTop = std::max(changedTop, y + partHeight);
    }
    version++;
}

void Texture::SetWrap(TextureWrap newWrap) {
    if (wrap == newWrap) return;
    wrap = newWrap;
    Upload();
}

void Texture::SetFilter(TextureFilter newFilter) {
    if (filter == newFilter) return;
    filter = newFilter;
    Upload();
}

RenderTexture::RenderTexture(int width, int height, int samples) : samples(samples) {
    // The base constructor that takes a size would allocate pixels, so the default one runs and
    // the size is set here.
    this->width = std::max(width, 1);
    this->height = std::max(height, 1);
    wrap = TextureWrap::Clamp;
    filter = TextureFilter::Linear;
}

Ref<Texture> RenderTexture::Read() const {
    return GpuTextures::Read(*this);
}

PaintedTexture::PaintedTexture(int width, int height) {
    this->width = width;
    this->height = height;
}

void PaintedTexture::Paint(int x, int y, int partWidth, int partHeight, std::vector<Color32> part) {
    waiting.push_back({x, y, partWidth, partHeight, std::move(part)});
    Upload();
}

} // namespace engine
