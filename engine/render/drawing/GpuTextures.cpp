/*
 * Keeps textures on the graphics card, along with the frame buffers for those that are drawn into.
 * Prepare is the centre: it compares versions and then uploads nothing, a changed part, painted
 * parts or the whole picture, and it may put work off when the frame's budget is spent. Target
 * builds on it, Resolve turns samples into a plain texture, and Read fetches that back. As with
 * meshes, Free only notes a name under a lock and FreeUnused deletes it later.
 */
#include "engine/render/drawing/GpuTextures.h"

#include "engine/base/Clock.h"
#include "engine/base/Heap.h"
#include "engine/base/InParallel.h"
#include "engine/render/Curtain.h"
#include "engine/render/GraphicsCard.h"
#include "engine/render/Screen.h"
#include "engine/render/drawing/UploadBudget.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

std::mutex freedTexturesLock;
std::vector<std::uint32_t> freedTextures;             // noted by any thread, freed by the main one
// An entry lives as long as its texture, and FreeUnused removes both together.
std::unordered_map<std::uint32_t, GpuTarget> targets; // by the texture's OpenGL name

GLint WrapOf(TextureWrap wrap) {
    switch (wrap) {
    case TextureWrap::Clamp: return GL_CLAMP_TO_EDGE;
    case TextureWrap::Mirror: return GL_MIRRORED_REPEAT;
    default: return GL_REPEAT;
    }
}

// Acts on whichever texture is bound to GL_TEXTURE_2D, so bind it first.
void SetSampling(TextureWrap wrap, TextureFilter filter) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, WrapOf(wrap));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, WrapOf(wrap));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER,
                    filter == TextureFilter::Nearest ? GL_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                    filter == TextureFilter::Nearest  ? GL_NEAREST
                    : filter == TextureFilter::Linear ? GL_LINEAR
                                                      : GL_LINEAR_MIPMAP_LINEAR);
}

// To half the width and height, each colour the middle of four.
std::vector<Color32> Halved(std::span<const Color32> pixels, int width, int height) {
    constexpr int rowsAtOnce = 64;
    const int halfWidth = std::max(width / 2, 1), halfHeight = std::max(height / 2, 1);
    // In a picture one pixel wide or high the neighbour would lie outside, so the offset of 0
    // takes the same pixel twice. Of an odd width above 1 the last column is left out: 5 becomes
    // 2.
    const std::size_t right = width > 1 ? 1 : 0;
    const std::size_t above = height > 1 ? std::size_t(width) : 0;
    std::vector<Color32> half(std::size_t(halfWidth) * std::size_t(halfHeight));
    auto halveRow = [&](int y) {
        const Color32* from = &pixels[std::size_t(y) * 2 * std::size_t(width)];
        Color32* to = &half[std::size_t(y) * std::size_t(halfWidth)];
        for (int x = 0; x < halfWidth; x++, from += 2) {
            const Color32 &a = from[0], &b = from[right], &c = from[above], &d = from[above + right];
            // Adding 2 rounds to the nearest: 10, 11, 11 and 11 sum to 43 and give 11, not 10.
            auto middle = [](int sum) { return std::uint8_t((sum + 2) / 4); };
            to[x] = {middle(a.r + b.r + c.r + d.r), middle(a.g + b.g + c.g + d.g),
                     middle(a.b + b.b + c.b + d.b), middle(a.a + b.a + c.a + d.a)};
        }
    };
    // Rounds the number of parts up: 100 rows make two, 0 to 63 and 64 to 99. Each part writes
    // rows of its own, so they need no lock.
    InParallel(std::size_t((halfHeight + rowsAtOnce - 1) / rowsAtOnce), [&](std::size_t part) {
        int first = int(part) * rowsAtOnce;
        for (int y = first; y < std::min(first + rowsAtOnce, halfHeight); y++) halveRow(y);
    });
    return half;
}

// The smaller copies of the texture that is bound. Where OpenGL makes them on a processor, those of a large
// picture take 100 ms, and the first of a new shape 60 more.
void MakeCopies(std::span<const Color32> pixels, int width, int height) {
    if (!GraphicsCard::Get().isProcessor) return glGenerateMipmap(GL_TEXTURE_2D);
    std::vector<Color32> copy;
    for (int level = 1; width > 1 || height > 1; level++) {
        // Width and height still describe the larger picture here and are halved afterwards. Each
        // copy is made from the one before: 5 by 3 gives 2 by 1, then 1 by 1, the sizes that
        // OpenGL expects.
        copy = Halved(level == 1 ? pixels : copy, width, height);
        width = std::max(width / 2, 1);
        height = std::max(height / 2, 1);
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     copy.data());
    }
}

// Where a processor draws, a texture lies in the heap, with its smaller copies or its samples.
void PrepareMemory(const Texture& texture, int bytesPerPixel = 6) {
    if (GraphicsCard::Get().isProcessor)
        Heap::PrepareLarge(std::size_t(texture.Width()) * std::size_t(texture.Height()) * bytesPerPixel);
}

} // namespace

// When only some of its pixels changed. False when all of it is to be uploaded.
bool GpuTextures::UploadPart(Texture& texture) {
    int partWidth = texture.changedRight - texture.changedLeft;
    int partHeight = texture.changedTop - texture.changedBottom;
    bool isWhole = partWidth >= texture.width && partHeight >= texture.height;
    if (isWhole || texture.pixels.empty()) return false;
    // The source is the full picture, so OpenGL must skip the rest of each row. In one 256 wide, a
    // part at left 10 and bottom 3 starts at pixel 778. The setting is global and has to return to
    // 0, or later uploads would read their rows wrongly.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, texture.width);
    glTexSubImage2D(
        GL_TEXTURE_2D, 0, texture.changedLeft, texture.changedBottom, partWidth, partHeight, GL_RGBA,
        GL_UNSIGNED_BYTE,
        &texture.pixels[std::size_t(texture.changedBottom) * texture.width + texture.changedLeft]);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    if (texture.filter == TextureFilter::Mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    texture.gpuVersion = texture.version;
    return true;
}

// A processor needs 15 ms for the smaller copies of the whole texture, so the large ones of these get the
// part alone.
void GpuTextures::UploadPaint(PaintedTexture& texture, bool isNew) {
    // How often paintGrid can be halved without a remainder; a grid of 16 would give 4. Parts that
    // lie on the grid therefore land on whole pixels in each of these levels.
    constexpr int levels = std::countr_zero(unsigned(paintGrid));
    if (isNew) {
        PrepareMemory(texture);
        // Nobody sees the large copies where they are not painted: clearing them takes a processor 100 ms.
        SetSampling(texture.wrap, texture.filter);
        std::vector<Color32> clear(std::size_t(texture.width >> levels) * (texture.height >> levels),
                                   {255, 255, 255, 0});
        // All these levels get memory, but only the smallest gets defined contents, white and
        // fully transparent. The still smaller ones are made from it below.
        for (int level = 0; level <= levels; level++) {
            glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, texture.width >> level, texture.height >> level, 0,
                         GL_RGBA, GL_UNSIGNED_BYTE, level < levels ? nullptr : clear.data());
        }
    }
    for (PaintedTexture::Part& part : texture.waiting) {
        for (int level = 0; level <= levels; level++) {
            glTexSubImage2D(GL_TEXTURE_2D, level, part.x >> level, part.y >> level, part.width >> level,
                            part.height >> level, GL_RGBA, GL_UNSIGNED_BYTE, part.pixels.data());
            // The part shrinks along with the level, so its pixels always match the size given to
            // the next upload.
            if (level < levels) part.pixels = Halved(part.pixels, part.width >> level, part.height >> level);
        }
    }
    texture.waiting = {};
    texture.hasCopies = true;
    // With the base level moved, OpenGL makes only the copies below the one named here, from that
    // one. It must go back to 0, or drawing would never use the larger levels.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, levels);
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, 0);
    texture.gpuVersion = texture.version;
}

// The town's map, for one: where a curtain hides that it comes late, its memory has a frame of its own and
// its pixels the next one.
bool GpuTextures::ComesInSteps(const Texture& texture) {
    constexpr int large = 2'000'000; // pixels
    // A picture of 2000 by 1000 just qualifies, while one of 1024 by 1024 does not.
    return texture.width * texture.height >= large && texture.HasPixels() && Curtain::IsClosed() &&
           !UploadBudget::IsLifted();
}

// Whether this is no longer the frame that first asked for it.
bool GpuTextures::HasWaited(const Texture& texture) {
    static Identity waiting;
    static std::int64_t since = 0;
    // The first request, say in frame 100, prepares the memory and answers false, as do others in
    // that frame; from frame 101 on the answer is true.
    if (waiting != texture.Identity()) {
        waiting = texture.Identity(), since = Clock::FrameCount();
        PrepareMemory(texture);
    }
    return Clock::FrameCount() > since;
}

// Answers the OpenGL name, or 0 if the texture has to wait. Unless now is set, a texture without a
// name waits while the budget is spent; one that has a name is still usable, so its changes go
// through. The binding of texture unit 0 is overwritten whenever something is uploaded.
std::uint32_t GpuTextures::Prepare(Texture& texture, bool now) {
    if (texture.gpuName && texture.gpuVersion == texture.version) return texture.gpuName;
    if (!texture.gpuName && !now && UploadBudget::IsOver()) return 0;
    // A large texture passes through here several times: first its memory is prepared and the
    // answer is 0, in a later frame it gets a name and empty storage, and then its pixels as soon
    // as the budget allows. A gpuVersion of 0 marks that the pixels have not come yet.
    bool isInSteps = texture.gpuVersion == 0 && ComesInSteps(texture);
    if (isInSteps && !texture.gpuName && !HasWaited(texture)) return 0;
    if (isInSteps && texture.gpuName && UploadBudget::IsOver()) return texture.gpuName;
    UploadBudget::Use use;
    bool isNew = !texture.gpuName;
    if (isNew) glGenTextures(1, &texture.gpuName);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture.gpuName);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    if (auto* painted = dynamic_cast<PaintedTexture*>(&texture)) {
        UploadPaint(*painted, isNew);
        return texture.gpuName;
    }
    // A part can only be added to a picture that was uploaded whole before, hence the check for
    // version 0.
    if (texture.gpuVersion != 0 && UploadPart(texture)) return texture.gpuName;
    if (isNew && isInSteps) {
        SetSampling(texture.wrap, texture.filter);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.width, texture.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     nullptr);
        // Leaves gpuVersion alone, so that the next call goes on to the pixels.
        return texture.gpuName;
    }
    std::span<const Color32> pixels = texture.Pixels();
    // Without pixels there is nothing to make smaller copies from, and a mipmap filter would then
    // sample levels that do not exist.
    TextureFilter filter =
        !pixels.empty() || texture.filter != TextureFilter::Mipmaps ? texture.filter : TextureFilter::Linear;
    SetSampling(texture.wrap, filter); // first: it tells how many copies need memory
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, std::max(texture.width, 1), std::max(texture.height, 1), 0,
                 GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    texture.hasCopies = filter == TextureFilter::Mipmaps;
    if (texture.hasCopies) MakeCopies(pixels, texture.width, texture.height);
    // Comes after the copies are made, since they are still computed from these pixels.
    texture.ForgetPixels();
    texture.gpuVersion = texture.version;
    return texture.gpuName;
}

std::uint32_t GpuTextures::QuickSampler(const Texture& texture) {
    static std::array<std::uint32_t, 3> samplers{}; // by the way of repeating
    // A sampler of 0 means in OpenGL that the texture's own settings hold, which suits one without
    // smaller copies.
    if (!texture.hasCopies) return 0;
    std::uint32_t& sampler = samplers.at(std::size_t(texture.Wrap()));
    if (sampler) return sampler;
    glGenSamplers(1, &sampler);
    glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, WrapOf(texture.Wrap()));
    glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, WrapOf(texture.Wrap()));
    glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    // Reads the nearest copy alone rather than blending two, so four texels instead of eight. The
    // sampler is made once for each way of repeating, shared by all textures, and overrides their
    // own settings while bound.
    glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    // Towards the larger copy, or the ends of a stretched picture are paler than its middle.
    glSamplerParameterf(sampler, GL_TEXTURE_LOD_BIAS, -0.6f);
    return sampler;
}

GpuTarget& GpuTextures::Target(RenderTexture& texture) {
    // Must be read before Prepare, which brings the two versions together.
    bool isNew = texture.gpuVersion != texture.version;
    std::uint32_t name = Prepare(texture, true);
    GpuTarget& target = targets[name];
    // After a change of version the size may differ, so the storage is set up again, but under the
    // names already made.
    if (!isNew && target.frameBuffer) return target;
    if (!target.frameBuffer) {
        glGenFramebuffers(1, &target.frameBuffer);
        glGenFramebuffers(1, &target.resolved);
        glGenRenderbuffers(1, &target.color);
        glGenRenderbuffers(1, &target.depth);
    }
    int width = std::max(texture.Width(), 1);
    int height = std::max(texture.Height(), 1);
    GLint most = 1;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    int samples = std::clamp(texture.samples, 1, std::max(most, 1));
    // Each sample takes 4 bytes of colour and 4 of depth: 1920 by 1080 with 4 samples needs about
    // 66 MB.
    if (samples > 1) PrepareMemory(texture, samples * 8); // colour and depth
    // The resolved frame buffer always holds the texture itself. The one drawn into holds
    // multisampled buffers, or the same texture if there is just one sample, in which case Resolve
    // has nothing to do.
    glBindFramebuffer(GL_FRAMEBUFFER, target.resolved);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, target.frameBuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, target.depth);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, GL_DEPTH_COMPONENT24, width,
                                     height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, target.depth);
    if (samples > 1) {
        glBindRenderbuffer(GL_RENDERBUFFER, target.color);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, target.color);
    } else {
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name, 0);
    }
    return target;
}

void GpuTextures::Resolve(RenderTexture& texture) {
    if (texture.samples <= 1) return;
    GpuTarget& target = Target(texture);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target.frameBuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.resolved);
    // OpenGL resolves samples only between areas of equal size, so this copy cannot scale. Both
    // frame buffer bindings stay changed afterwards.
    glBlitFramebuffer(0, 0, texture.Width(), texture.Height(), 0, 0, texture.Width(), texture.Height(),
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

Ref<Texture> GpuTextures::Read(const RenderTexture& texture) {
    auto found = targets.find(texture.gpuName);
    if (!Screen::IsOpen() || found == targets.end()) return nullptr;
    // This one holds finished pixels only, so a multisampled texture has to go through Resolve
    // before it is read.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, found->second.resolved);
    return ReadFrameBuffer(texture.Width(), texture.Height());
}

Ref<Texture> GpuTextures::ReadFrameBuffer(int width, int height) {
    std::vector<Color32> pixels(std::size_t(width) * height);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    // Reads from whichever frame buffer is bound for reading, bottom row first, and waits until
    // the drawing into it is done.
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    auto picture = Make<Texture>(width, height);
    picture->SetPixels(pixels);
    return picture;
}

void GpuTextures::Free(Texture& texture) {
    if (!texture.gpuName) return;
    std::lock_guard guard(freedTexturesLock);
    // OpenGL calls need the thread that owns the context, so the name is merely noted here.
    freedTextures.push_back(texture.gpuName);
}

void GpuTextures::FreeUnused() {
    std::lock_guard guard(freedTexturesLock);
    for (std::uint32_t name : freedTextures) {
        glDeleteTextures(1, &name);
        // OpenGL may hand out a deleted name again. An entry left behind would then pass for the
        // target of an unrelated texture.
        auto target = targets.find(name);
        if (target == targets.end()) continue;
        glDeleteFramebuffers(1, &target->second.frameBuffer);
        glDeleteFramebuffers(1, &target->second.resolved);
        glDeleteRenderbuffers(1, &target->second.color);
        glDeleteRenderbuffers(1, &target->second.depth);
        targets.erase(target);
    }
    freedTextures.clear();
}

} // namespace engine
