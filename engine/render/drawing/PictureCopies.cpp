/*
 * Copies colour or depth out of a camera's frame buffer into textures of the same size, each on a
 * texture unit of its own. Colour is taken whole. For depth, BeginPicture comes first, since
 * WantDepth projects its boxes with the matrix given there; the wanted parts collect until
 * TakeDepth copies them one by one. Both ways end in Take, which makes or resizes the texture when
 * needed.
 */
#include "engine/render/drawing/PictureCopies.h"

#include "engine/render/drawing/ShaderPrograms.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

constexpr Rect whole = {-1, -1, 2, 2};

// What a placed cube covers of the picture, whose edges lie at -1 and 1.
Rect PartCoveredBy(const Matrix4& cube) {
    constexpr float near = 0.01f; // the rest is behind the eye
    std::array<Vector4, 8> corners;
    for (int i = 0; i < 8; i++) {
        auto side = [i](int bit) { return i & bit ? 0.5f : -0.5f; };
        corners[std::size_t(i)] = cube * Vector4{side(1), side(2), side(4), 1};
    }
    Vector2 min{1e9f, 1e9f}, max = -min;
    auto addEnd = [&](const Vector4& end, const Vector4& other) {
        // An end behind the eye is moved along its edge to w = near, since dividing by a negative
        // w would flip it to the wrong side. With w of -1 and 1 it moves 1.01 / 2 = 0.505 of the
        // way. The divisor can't be 0: the other end lies at near or beyond.
        Vector4 at = end.w >= near ? end : end + (other - end) * ((near - end.w) / (other.w - end.w));
        min = {std::min(min.x, at.x / at.w), std::min(min.y, at.y / at.w)};
        max = {std::max(max.x, at.x / at.w), std::max(max.y, at.y / at.w)};
    };
    for (std::size_t i = 0; i < 8; i++) {
        for (std::size_t edge : {1u, 2u, 4u}) {
            // Clearing and setting one bit of i gives the two ends of an edge. Every edge comes up
            // twice, which doesn't alter the extremes.
            const Vector4 &from = corners[i & ~edge], &to = corners[i | edge];
            if (from.w < near && to.w < near) continue;
            addEnd(from, to);
            addEnd(to, from);
        }
    }
    return Rect::FromMinMax(min, max);
}

// From -1..1 to pixels, with those that it only touches.
int FirstPixel(float at, int size) {
    return int(std::clamp(at * 0.5f + 0.5f, 0.0f, 1.0f) * float(size));
}
// The end is exclusive: in a width of 1920, 0 gives pixel 960 and end 961, while 1 gives 1920 and
// not 1921.
int EndPixel(float at, int size) {
    return std::min(FirstPixel(at, size) + 1, size);
}

} // namespace

void PictureCopies::TakeColor(const DrawTarget& target) {
    glActiveTexture(GL_TEXTURE0 + TextureUnit::Behind);
    Take(color, target, false, whole);
}

void PictureCopies::BeginPicture(const Matrix4& viewProjection) {
    toPicture = viewProjection;
    wanted.clear();
}

void PictureCopies::WantDepth(const Matrix4& box) {
    Rect part = PartCoveredBy(toPicture * box);
    if (part.Overlaps(whole)) wanted.push_back(part);
}

void PictureCopies::WantAllDepth() {
    // Replaces the parts wanted so far, as the whole contains them.
    wanted.assign(1, whole);
}

void PictureCopies::TakeDepth(const DrawTarget& target) {
    // The first copy takes a processor 30 ms, so it is made with the very first picture: none stands still
    // yet.
    if (!depth.texture) WantAllDepth();
    // Take binds to the active unit, so the unit is chosen first.
    glActiveTexture(GL_TEXTURE0 + TextureUnit::Depth);
    for (const Rect& part : wanted) Take(depth, target, true, part);
}

void PictureCopies::Take(Copy& copy, const DrawTarget& target, bool isDepth, const Rect& part) {
    if (!copy.texture) glGenTextures(1, &copy.texture);
    glBindTexture(GL_TEXTURE_2D, copy.texture);
    // New storage has undefined contents, and later only the wanted parts are written: elsewhere
    // the depth copy holds nothing current.
    if (copy.width != target.width || copy.height != target.height) {
        copy.width = target.width;
        copy.height = target.height;
        glTexImage2D(GL_TEXTURE_2D, 0, isDepth ? GL_DEPTH_COMPONENT24 : GL_RGBA8, copy.width, copy.height, 0,
                     isDepth ? GL_DEPTH_COMPONENT : GL_RGBA, isDepth ? GL_UNSIGNED_INT : GL_UNSIGNED_BYTE,
                     nullptr);
        for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
        // The default filter for shrinking expects smaller copies of the texture, and without them
        // it would count as incomplete.
        for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, filter, isDepth ? GL_NEAREST : GL_LINEAR);
    }
    int left = FirstPixel(part.x, target.width), right = EndPixel(part.Max().x, target.width);
    int bottom = FirstPixel(part.y, target.height), top = EndPixel(part.Max().y, target.height);
    if (target.samples <= 1) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, target.frameBuffer);
        // The part lands where it was in the picture, so both share the same coordinates.
        glCopyTexSubImage2D(GL_TEXTURE_2D, 0, left, bottom, left, bottom, right - left, top - bottom);
        return;
    }
    if (!copy.frameBuffer) glGenFramebuffers(1, &copy.frameBuffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target.frameBuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy.frameBuffer);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, isDepth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0,
                           GL_TEXTURE_2D, copy.texture, 0);
    // Several samples can't be copied straight into a plain texture; a blit resolves them, and for
    // that both rectangles must have the same size.
    glBlitFramebuffer(left, bottom, right, top, left, bottom, right, top,
                      isDepth ? GL_DEPTH_BUFFER_BIT : GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, target.frameBuffer);
}

} // namespace engine
