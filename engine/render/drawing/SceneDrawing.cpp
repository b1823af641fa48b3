/*
 * Draws one camera's view in stages: culling, writing instance data, shadow maps, then the world
 * itself. Collect splits the surfaces in view into an opaque list and a list of things that need a
 * fixed order. WriteInstances adds particles and canvases to the latter, writes the instance data
 * and uploads it, and the draw steps then find their data by its place in those buffers. The
 * lists, buffers and sky below are shared and refilled from one camera to the next, so one picture
 * has to be finished before another begins.
 */
#include "engine/render/drawing/SceneDrawing.h"

#include "engine/base/Clock.h"
#include "engine/render/EnabledList.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Quality.h"
#include "engine/render/SceneLook.h"
#include "engine/render/Screen.h"
#include "engine/render/drawing/BlobDrawing.h"
#include "engine/render/drawing/CanvasDrawing.h"
#include "engine/render/drawing/DebugLines.h"
#include "engine/render/drawing/FlareDrawing.h"
#include "engine/render/drawing/FrameLight.h"
#include "engine/render/drawing/GpuTextures.h"
#include "engine/render/drawing/Painter.h"
#include "engine/render/drawing/SunShadows.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

enum class OrderedKind { Surface, Particles, Canvas };

// Something that covers what was drawn before, in its place in the order.
struct Ordered {
    // Made by KeyOf; the smallest is drawn first.
    std::uint64_t key;
    OrderedKind kind;
    // BuildOrdered changes this for surfaces into the number of a draw call in `transparent`.
    std::uint32_t index; // a place in RenderWorld, or a number among particle systems or canvases
    std::uint32_t firstTexel = 0;
    std::uint32_t look = 0;
    std::uint32_t count = 0;
};

// What the pictures of all cameras use in turn, so that no frame allocates.
GpuData instances;
GpuData bones;
DrawList opaque;
DrawList transparent;
std::vector<Ordered> ordered;
std::vector<std::uint32_t> found;
SunShadows shadows;
PictureCopies copies;
// Set by WriteInstances and read by DrawSky of the same picture.
struct {
    bool isSeen = false;
    std::uint32_t look = 0;
    std::uint32_t firstTexel = 0;
} sky;

// The data of something that has no place of its own. Answers where they begin.
std::uint32_t AddInstance(const Vector4& first, const Surface& surface) {
    // The surface's values must begin exactly instanceVectors after firstTexel, because the
    // shaders' LOAD_PROPERTIES reads them at that offset. The resize fills the gap after the first
    // vector.
    std::uint32_t firstTexel = instances.End();
    instances.vectors.push_back(first);
    instances.vectors.resize(firstTexel + ShaderPrograms::instanceVectors);
    instances.vectors.insert(instances.vectors.end(), surface.values.begin(),
                             surface.values.begin() + surface.vectorCount);
    return firstTexel;
}

// By sorting order, then the farthest first, then by the order given.
std::uint64_t KeyOf(int sortingOrder, float distance, int order = 0) {
    // Nearer things get larger numbers and so come later: 10 m gives 999,900,000 and 20 m gives
    // 999,800,000. The upper limit, 2,000,000,000, still fits the 32 bits kept for it.
    auto far = std::uint64_t(std::clamp(100000 - distance, 0.0f, 200000.0f) * 10000);
    // Sorting order takes the top 16 bits, distance the next 32 and the given order the lowest 16.
    // Adding 32768 keeps negative sorting orders below positive ones: -1 becomes 32767 and 0
    // becomes 32768.
    return std::uint64_t(std::clamp(sortingOrder, -32768, 32767) + 32768) << 48 | (far & 0xFFFFFFFF) << 16 |
           std::uint64_t(std::clamp(order, 0, 65535));
}

// Whether a camera sees what stands beyond its far plane: plain shapes on the layer "Horizon".
bool SeesHorizon(const Camera& camera) {
    // DrawOnce puts its texture into camera.target, so its pictures have no horizon either.
    return camera.clearMode == ClearMode::Sky && !camera.isOrthographic && !camera.target;
}

// Its projection, with room for the horizon behind the far plane.
Matrix4 Reaching(Camera& camera) {
    constexpr float horizonEnd = 3000; // metres
    if (!SeesHorizon(camera)) return camera.Projection();
    // The far plane is changed just for this one call and put back at once, since Collect culls
    // everything else with the usual one. A camera that already reaches beyond 3000 keeps its own
    // value.
    float usual = std::exchange(camera.far, std::max(camera.far, horizonEnd));
    Matrix4 projection = camera.Projection();
    camera.far = usual;
    return projection;
}

// Opaque things go near before far and flat ground last, so that what is hidden is never shaded. More bands
// would cost more draw calls than they save pixels.
std::uint64_t BandOf(std::uint32_t place, float distance) {
    constexpr float near = 50; // metres
    // The distance is taken to the near side: at 60 m, something with a reach of 5 is in band 1
    // (55 > 50), with a reach of 15 in band 0 (45). The band fills bits 60 and 61, so it leads as
    // long as the key joined to it stays below them.
    std::uint64_t band = RenderWorld::IsFlat(place) ? 2 : distance - RenderWorld::Reach(place) > near ? 1 : 0;
    return band << 60;
}
// Comes after the three bands of BandOf, so that the horizon is shaded just where nothing nearer
// stands.
constexpr std::uint64_t horizonBand = 3ull << 60;

} // namespace

void SceneDrawing::AdvanceParticles() {
    ParticleSystem::AdvanceAll();
}

void SceneDrawing::Collect(const Camera& camera, const Matrix4& viewProjection, bool isOnce) {
    opaque.Clear();
    transparent.Clear();
    ordered.clear();
    // The lists are emptied before this return, or the camera would draw the surfaces of the one
    // before it.
    if (!RenderWorld::HasAny(camera.mask)) return; // as with that of the user interface
    RenderWorld::ChooseLevels(camera);
    static const LayerMask horizon = LayerMask::Of({"Horizon"});
    if (SeesHorizon(camera) && (camera.mask & horizon).bits) {
        RenderWorld::Cull(Frustum::Of(viewProjection), horizon, found);
        // Horizon shapes skip the checks below: levels of detail, cull distances and smallest size
        // do not apply to them, and they are not noted as seen here.
        for (std::uint32_t place : found)
            opaque.Add(place, horizonBand | DrawList::KeyOf(RenderWorld::At(place)));
    }
    // The horizon layer is taken out even for cameras that do not see the horizon, so they do not
    // draw it as ordinary surfaces. This call reuses `found`, so the horizon's places must have
    // been added by now.
    RenderWorld::Cull(Frustum::Of(camera.Projection() * camera.View()), camera.mask & ~horizon, found);
    Vector3 eye = camera.Transform().Position();
    Vector3 ahead = camera.Transform().Forward();
    // Without any distance set, the loop is spared the way to each object's layer.
    bool hasDistances = camera.cullDistances != std::array<float, 32>();
    float smallestShare = camera.isOrthographic ? 0 : Quality::Current().smallestShare;
    for (std::uint32_t place : found) {
        const Drawable& drawable = RenderWorld::At(place);
        Vector3 way = RenderWorld::Centre(place) - eye;
        float distance = way.Length();
        if (hasDistances) {
            float most = camera.cullDistances[drawable.renderer->Object().Layer()];
            // Zero means no limit for that layer. The near side counts: with a limit of 100,
            // something at 110 with a reach of 20 stays, because 90 is within it.
            if (most > 0 && distance - RenderWorld::Reach(place) > most) continue;
        }
        // Another level of detail standing in for it counts as the same thing in view.
        if (!isOnce && RenderWorld::ShowsAny(drawable)) RenderWorld::NoteSeen(place);
        // Drops what looks too small: with a share of 0.01, at 200 m everything whose longest side
        // is under 2 m goes. This stands after NoteSeen, so a thing dropped here still counts as
        // visible.
        if (!RenderWorld::Shows(drawable) || 2 * RenderWorld::Reach(place) < smallestShare * distance)
            continue;
        // An opaque surface with a sorting order of its own must keep its place among the
        // transparent ones, so it goes there too.
        if (drawable.kind == DrawKind::Opaque && drawable.sortingOrder == 0)
            opaque.Add(place, BandOf(place, distance) | DrawList::KeyOf(drawable));
        else
            ordered.push_back({KeyOf(drawable.sortingOrder, Dot(way, ahead)), OrderedKind::Surface, place});
    }
}

// Completes the list that Collect began and sorts it. The indices point into the lists of enabled
// systems and canvases, which therefore must not change before DrawOrdered is done.
void SceneDrawing::AddOrdered(const Camera& camera) {
    Vector3 eye = camera.Transform().Position();
    Vector3 ahead = camera.Transform().Forward();
    std::span<ParticleSystem* const> systems = EnabledList<ParticleSystem>::All();
    for (std::size_t i = 0; i < systems.size(); i++) {
        const ParticleSystem& system = *systems[i];
        if (system.particles.empty() || !camera.mask.Contains(system.Object().Layer())) continue;
        float distance = Dot(system.Transform().Position() - eye, ahead);
        ordered.push_back({KeyOf(system.sortingOrder, distance), OrderedKind::Particles, std::uint32_t(i)});
    }
    std::span<CanvasPicture* const> canvases = CanvasDrawing::All();
    for (std::size_t i = 0; i < canvases.size(); i++) {
        const CanvasPicture& canvas = *canvases[i];
        if (!CanvasDrawing::IsSeenBy(canvas, camera)) continue;
        // Canvases before a camera lie over everything of their sorting order.
        float distance =
            canvas.mode == CanvasMode::Camera ? -100000 : Dot(canvas.toWorld.Position() - eye, ahead);
        // The distance of -100000 reaches the upper limit in KeyOf, so such canvases come last
        // within their sorting order, and `order` decides among them.
        ordered.push_back(
            {KeyOf(canvas.sortingOrder, distance, canvas.order), OrderedKind::Canvas, std::uint32_t(i)});
    }
    std::sort(ordered.begin(), ordered.end(),
              [](const Ordered& a, const Ordered& b) { return a.key < b.key; });
}

// Writes the data in drawing order and joins neighbouring surfaces into shared calls. `alone`
// forbids joining across particles or a canvas: surface, particles, surface must stay three steps,
// or the last surface would be drawn too early.
void SceneDrawing::BuildOrdered() {
    bool alone = true;
    std::size_t kept = 0;
    for (Ordered item : ordered) {
        if (item.kind == OrderedKind::Surface) {
            bool isNew = transparent.Append(item.index, alone, instances, bones);
            alone = false;
            if (!isNew) continue; // drawn with the one before
            item.index = std::uint32_t(transparent.calls.size() - 1);
        } else if (item.kind == OrderedKind::Particles) {
            const ParticleSystem& system = *EnabledList<ParticleSystem>::All()[item.index];
            Surface surface = Looks::Make(system.material.Get(), {});
            item.look = surface.look;
            item.count = std::uint32_t(system.particles.size());
            // This header must directly precede the particles that Write appends. A sheet without
            // a size counts as one by one.
            item.firstTexel = AddInstance(
                {float(std::max(system.sheet.x, 1)), float(std::max(system.sheet.y, 1)), 0, 0}, surface);
            system.Write(instances);
            alone = true;
        } else {
            item.firstTexel = CanvasDrawing::Write(*CanvasDrawing::All()[item.index], instances);
            alone = true;
        }
        // Writing in place works because `kept` never passes the item being read, which is a copy.
        ordered[kept++] = item;
    }
    ordered.resize(kept);
}

void SceneDrawing::DrawOrdered(const DrawTarget& target) {
    // Ghosts hide their own inside, of however many parts they are made.
    for (const DrawCall& call : transparent.calls) {
        // This pass goes over all calls before the first ordered item is drawn, so parts that
        // landed in different calls still hide one another.
        const Ref<Shader>& shader = Looks::Get(call.look).shader;
        if (shader && shader->IsDepthFirst()) Painter::Draw(call, transparent, 0, true);
    }
    bool hasBehind = false;
    // Copies the picture at most once, right before the first surface that needs it; what is drawn
    // later is missing from the copy. The quality check matches the one that gives shaders the
    // BENDING variant.
    auto takeBehind = [&](std::uint32_t look) {
        const Ref<Shader>& shader = Looks::Get(look).shader;
        if (hasBehind || !shader || !shader->NeedsBehind() || !Quality::Current().distortsDrops) return;
        copies.TakeColor(target);
        hasBehind = true;
    };
    for (const Ordered& item : ordered) {
        if (item.kind == OrderedKind::Surface) {
            takeBehind(transparent.calls[item.index].look);
            Painter::Draw(transparent.calls[item.index], transparent);
        } else if (item.kind == OrderedKind::Particles) {
            auto program = Painter::Use(Looks::Get(item.look), ShaderVariant::Particles);
            if (program) Painter::DrawQuads(*program, item.firstTexel, item.count);
        } else {
            CanvasDrawing::Draw(*CanvasDrawing::All()[item.index], item.firstTexel);
        }
    }
}

void SceneDrawing::Clear(const Camera& camera) {
    // glClear respects the depth mask, so with writing left off the depth would not be cleared.
    glDepthMask(GL_TRUE);
    const Color& color = camera.clearColor;
    glClearColor(color.r, color.g, color.b, color.a);
    if (camera.clearMode == ClearMode::Nothing) return;
    glClear(GL_DEPTH_BUFFER_BIT | (camera.clearMode == ClearMode::DepthOnly ? 0 : GL_COLOR_BUFFER_BIT));
}

FrameBlock SceneDrawing::Describe(const Camera& camera, const Matrix4& viewProjection,
                                  const DrawTarget& target) {
    FrameBlock block{};
    // The added translation makes this matrix take positions relative to the eye: with the camera
    // at x = 1000, a point at 1003 goes in as 3. toWorld is the inverse without it and so leads to
    // world positions.
    block.viewProjection = viewProjection * Matrix4::Translate(camera.Transform().Position());
    block.toWorld = viewProjection.Inverse();
    // The time starts over at 3600, since a float's steps grow coarser as its value grows.
    block.eye = With(camera.Transform().Position(), float(std::fmod(GameTime(), 3600)));
    block.ahead = With(camera.Transform().Forward(), camera.isOrthographic ? 1 : 0);
    block.picture = {float(target.width), float(target.height), 1 / float(target.width),
                     1 / float(target.height)};
    FillLight(block, camera);
    return block;
}

// Hands the data of all instances to the graphics card, those of the shadow maps too.
void SceneDrawing::WriteInstances(const Camera& camera, FrameBlock& block) {
    // Everything that adds instances or bones has to do so between BeginPicture and the uploads at
    // the end. The block changes here too, so it must be handed to the shaders afterwards.
    instances.BeginPicture();
    bones.BeginPicture();
    opaque.Build(instances, bones);
    AddOrdered(camera);
    BuildOrdered();
    // Without opaque surfaces no maps are prepared, and the count of 0 makes DrawShadows return
    // early.
    int maps = opaque.IsEmpty() ? 0 : shadows.Prepare(camera, block, instances, bones);
    block.counts.y = float(maps);
    FlareDrawing::Write(camera, instances, copies);
    BlobDrawing::Write(camera, maps > 0, instances, copies);
    if (Quality::Current().softParticles) copies.WantAllDepth();
    const Ref<Material>& material = SceneLook::Active().sky;
    // Set anew for each picture, or a camera without a sky would draw that of the one before.
    sky.isSeen = camera.clearMode == ClearMode::Sky && material;
    if (sky.isSeen) {
        Surface surface = Looks::Make(material.Get(), {});
        sky.look = surface.look;
        sky.firstTexel = AddInstance({}, surface);
    }
    instances.Upload(TextureUnit::Instances);
    bones.Upload(TextureUnit::Bones);
}

void SceneDrawing::DrawShadows(const FrameBlock& block, bool isOnce) {
    Painter::Begin(isOnce, false);
    if (block.counts.y == 0) return;
    shadows.Draw(block, [](const FrameBlock& forMap, const DrawList& casters) {
        Painter::SetFrame(forMap);
        Painter::Draw(casters, ShaderVariant::ShadowMap);
    });
}

// What is not in the sky costs nothing: it covers much of the picture, and a processor may have to draw it.
void SceneDrawing::DrawSky(const FrameBlock& block) {
    if (!sky.isSeen) return;
    static const Ref<Shader> heaps = Shader::Find("heaps");
    static const std::vector<std::string> storm = {"STORM"}, stars = {"STARS"};
    const float daylight = block.above.w, clouds = block.skyTop.w;
    const std::uint32_t heapCells = Quality::Current().plainLight ? 15 : 23 + 14;
    // A copy, so that the weather's keywords are added for this picture and not to the stored
    // look.
    Look open = Looks::Get(sky.look), look;
    if (open.shader) {
        open.bits |= clouds > 0 ? open.shader->KeywordBits(storm) : 0;
        open.bits |= daylight < 1 ? open.shader->KeywordBits(stars) : 0;
    }
    Painter::DrawOverAll(open, sky.firstTexel);
    look.shader = heaps;
    // Heaps vanish under a full cover: clouds of 0.5 give the STORM sky with heaps over it, clouds
    // of 1 the sky alone.
    if (auto program = clouds < 1 ? Painter::Use(look) : std::nullopt)
        Painter::DrawQuads(*program, 0, heapCells);
}

void SceneDrawing::DrawWorld(const Camera& camera, const DrawTarget& target, const FrameBlock& block) {
    Clear(camera);
    // The shadow maps have set frames of their own, so the camera's must be set again.
    Painter::SetFrame(block);
    Painter::Draw(opaque);
    DrawSky(block);
    // Taken once the opaque surfaces have written their depth and before the things that blend
    // over them.
    copies.TakeDepth(target);
    BlobDrawing::Draw();
    DrawOrdered(target);
    FlareDrawing::Draw();
    DebugLines::Draw(camera);
}

void SceneDrawing::Draw(Camera& camera, const DrawTarget& target, bool isOnce) {
    // Raised first, so that what listeners move or change is still taken over by Update and the
    // matrices.
    camera.beforeDrawing.Raise(camera);
    RenderWorld::Update();
    Matrix4 viewProjection = Reaching(camera) * camera.View();
    Collect(camera, viewProjection, isOnce);
    // With an empty target the culling above has still noted what is seen; just the drawing is
    // left out.
    if (target.width > 0) {
        FrameBlock block = Describe(camera, viewProjection, target);
        copies.BeginPicture(viewProjection);
        WriteInstances(camera, block);
        DrawShadows(block, isOnce);
        // Bound after the shadow maps, so that the world goes into the target and not into theirs.
        glBindFramebuffer(GL_FRAMEBUFFER, target.frameBuffer);
        glViewport(0, 0, target.width, target.height);
        Painter::Begin(isOnce, camera.invertsCulling);
        DrawWorld(camera, target, block);
    }
    camera.afterDrawing.Raise(camera);
}

void SceneDrawing::DrawOnce(Camera& camera, Ref<RenderTexture> texture) {
    if (!Screen::IsOpen() || !texture) return;
    // The texture stands in as the camera's target while drawing, and the usual one returns at the
    // end.
    Ref<RenderTexture> usual = std::exchange(camera.target, texture);
    const GpuTarget& target = GpuTextures::Target(*texture);
    Draw(camera, {target.frameBuffer, texture->Width(), texture->Height(), texture->samples}, true);
    GpuTextures::Resolve(*texture);
    camera.target = usual;
}

} // namespace engine
