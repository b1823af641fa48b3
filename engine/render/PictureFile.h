#pragma once

#include "engine/base/Answer.h"
#include "engine/base/Bytes.h"
#include "engine/render/Texture.h"

namespace engine {

// How a picture file becomes a texture.
struct PictureOptions {
    bool mipmaps = true;
    std::int64_t maxPixels = 64 * 1024 * 1024; // checked before anything is decoded
    bool pixels = true;                        // or only the size and the way of drawing
};

// For files that come with the program: checking how far they unfold would decode large ones twice.
inline constexpr PictureOptions OwnPicture{.maxPixels = std::numeric_limits<std::int64_t>::max()};

// PNG or JPEG bytes, read on a worker; fails for other data and for pictures beyond the limit.
Answer<Ref<Texture>> ReadPicture(Bytes file, PictureOptions options = {});
// The same at once, on any thread; none when it fails.
Ref<Texture> ReadPictureNow(ByteView file, PictureOptions options = {});

// Written from the pixels in memory, so also without a window.
Bytes WritePng(const Texture& picture);
Bytes WriteJpeg(const Texture& picture, int quality = 88); // 1 to 100

} // namespace engine
