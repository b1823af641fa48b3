/*
 * Cuts the camera's view into stretches of depth and draws for each a depth map as the sun sees
 * it. Prepare chooses the maps, writes their matrices, ends and texel sizes into the frame block
 * and fills one draw list per map; Draw then renders those lists into the layers of one texture
 * array. The count and size pass from Prepare to Draw, and the instance and bone data that Prepare
 * hands to the lists must be uploaded between the two.
 */
#include "engine/render/drawing/SunShadows.h"

#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/drawing/ShaderPrograms.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

constexpr float farthestCaster = 150; // metres towards the sun that a caster may stand outside the view
constexpr float nearestShadow = 0.1f; // metres; whatever the near plane is, or the maps would shift with it
constexpr float evenness = 0.35f; // of the stretches' lengths; 0: each a fixed factor longer than the last

} // namespace

int SunShadows::Prepare(const Camera& camera, FrameBlock& block, GpuData& instances, GpuData& bones) {
    const QualityLevel& quality = Quality::Current();
    Handle<Light> sun = Light::Sun(camera.mask);
    // Reset before the early returns, so that Draw does nothing when this camera gets no shadows.
    count = 0;
    bool hasSun =
        sun && sun->shadows != ShadowKind::None && block.sunWay.w > 0 && block.sunColor.XYZ() != Vector3();
    if (!hasSun || camera.isOrthographic) return 0;
    // Mirrors are small and show mostly what is near.
    bool isMirror = bool(camera.target);
    int maps = std::min(quality.shadowMaps, isMirror ? 1 : FrameBlock::maxShadowMaps);
    if (maps == 0) return 0;
    size = quality.shadowSize;
    count = maps;

    float end = std::min(isMirror ? 40.0f : quality.shadowDistance, camera.far);
    // With the sun almost overhead, the usual up vector would be nearly parallel to the line of
    // sight and leave the roll undefined, so another one steps in.
    Quaternion towardsLight = Quaternion::LookRotation(
        block.sunWay.XYZ() * -1, std::abs(block.sunWay.y) > 0.99f ? Vector3::Forward() : Vector3::Up());
    static const Ref<Shader> plain = Shader::Find("shadow");
    Look look;
    look.shader = plain;
    std::uint32_t plainLook = Looks::Number(look);
    block.shadowBias = {sun->shadowBias, sun->shadowNormalBias, 0, 0};
    float from = nearestShadow;
    for (int i = 0; i < count; i++) {
        // Mixes a geometric with an even division. With an end of 100 and four maps, the first
        // stretch ends at 0.65 * 0.56 + 0.35 * 25.1, about 9.1 metres, the second at about 19.6
        // and the last at 100.
        float share = float(i + 1) / float(count);
        float to =
            Lerp(nearestShadow * Pow(end / nearestShadow, share), Lerp(nearestShadow, end, share), evenness);
        float texel = 0;
        block.shadowMatrices[i] = Fit(camera, towardsLight, from, to, size, texel);
        (&block.shadowEnds.x)[i] = to;
        (&block.shadowTexels.x)[i] = texel;
        lists[i].Clear();
        Collect(camera, block.shadowMatrices[i], texel, lists[i]);
        lists[i].BuildShadows(instances, bones, plainLook);
        from = to;
    }
    return count;
}

// A ball around the stretch has the same size however the camera turns, and its centre is put on whole
// pixels.
Matrix4 SunShadows::Fit(const Camera& camera, const Quaternion& towardsLight, float from, float to,
                        int pixels, float& texel) {
    std::array<Vector3, 8> corners;
    // The bits of i choose the corner: the lowest is x, the next y, the third the near or far end.
    // So 5 is right, bottom, far.
    for (int i = 0; i < 8; i++)
        corners[i] = camera.ViewportToWorld({float(i & 1), float(i >> 1 & 1), i & 4 ? to : from});
    Vector3 centre;
    for (const Vector3& corner : corners) centre += corner * 0.125f;
    float radius = 0;
    for (const Vector3& corner : corners) radius = std::max(radius, Distance(corner, centre));
    // Rounded up to quarter metres, or tiny errors in the corners would change the texel from
    // frame to frame: 10.1 becomes 10.25.
    radius = std::ceil(radius * 4) / 4;
    texel = 2 * radius / float(pixels);

    // Snapping happens along the light's own axes, where the map's pixels lie. With a texel of
    // 0.02, an x of 3.157 becomes 3.14; z only shifts depth and stays as it is.
    Vector3 inLight = towardsLight.Inverse() * centre;
    inLight.x = std::floor(inLight.x / texel) * texel;
    inLight.y = std::floor(inLight.y / texel) * texel;
    Matrix4 view = Matrix4::Pose(towardsLight * inLight, towardsLight).Inverse();
    return Matrix4::Orthographic(-radius, radius, -radius, radius, -radius - farthestCaster, radius) * view;
}

void SunShadows::Collect(const Camera& camera, const Matrix4& toMap, float texel, DrawList& list) {
    RenderWorld::Cull(Frustum::Of(toMap, false), camera.mask, found);
    for (std::uint32_t place : found) {
        const Drawable& drawable = RenderWorld::At(place);
        if (!drawable.castsShadows || drawable.kind != DrawKind::Opaque || !RenderWorld::Shows(drawable))
            continue;
        if (RenderWorld::Reach(place) < texel) continue; // no more than a dot
        std::uint64_t key = DrawList::KeyOf(drawable);
        bool hasHoles = Looks::Get(drawable.surface.look).shader->IsCutout();
        list.Add(place, hasHoles ? key : key & 0xFFFFFFFFFF); // without holes the look does not matter
    }
}

// Storage grows but never shrinks in layers, so a mirror that needs one map leaves the four of the
// main view in place. Another size always makes it anew.
void SunShadows::MakeMaps(int newSize, int newCount) {
    if (madeSize == newSize && madeCount >= newCount) return;
    madeSize = newSize;
    madeCount = newCount;
    if (!texture) {
        glGenTextures(1, &texture);
        glGenFramebuffers(1, &frameBuffer);
    }
    glActiveTexture(GL_TEXTURE0 + TextureUnit::ShadowMaps);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
    glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_DEPTH_COMPONENT24, newSize, newSize, newCount, 0,
                 GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, nullptr);
    for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D_ARRAY, side, GL_CLAMP_TO_EDGE);
    for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D_ARRAY, filter, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
}

void SunShadows::Draw(const FrameBlock& block,
                      const std::function<void(const FrameBlock&, const DrawList&)>& draw) {
    if (count == 0) return;
    MakeMaps(size, count);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glViewport(0, 0, size, size);
    // The frame buffer has depth alone, without a colour attachment to write or read.
    glDrawBuffer(GL_NONE);
    glReadBuffer(GL_NONE);
    glEnable(GL_DEPTH_CLAMP); // what stands nearer to the sun casts all the same
    FrameBlock forMap = block;
    for (int i = 0; i < count; i++) {
        glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, texture, 0, i);
        // Clearing obeys the depth mask, which earlier drawing may have left off.
        glDepthMask(GL_TRUE);
        glClear(GL_DEPTH_BUFFER_BIT);
        // The lists are drawn relative to the eye, so its position is added back before the map's
        // matrix, which expects world positions.
        forMap.viewProjection = block.shadowMatrices[i] * Matrix4::Translate(block.eye.XYZ());
        draw(forMap, lists[i]);
    }
    glDisable(GL_DEPTH_CLAMP);
    // MakeMaps may return without binding, and the draw callback may bind other textures.
    glActiveTexture(GL_TEXTURE0 + TextureUnit::ShadowMaps);
    glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
}

} // namespace engine
