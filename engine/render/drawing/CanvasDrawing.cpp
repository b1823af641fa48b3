/*
 * Draws user interface canvases batch by batch, with vertex buffers that are kept between frames.
 * A CanvasPicture enters itself in a shared list when it is made and leaves it when it dies. Write
 * puts the instance data of a picture's batches into a GpuData and answers where it begins; after
 * that data is uploaded, Draw takes the same start and walks the batches in the same order.
 * DrawOverlays does all of this itself for canvases over everything, while the others are chosen
 * per camera by IsSeenBy.
 */
#include "engine/render/drawing/CanvasDrawing.h"

#include "engine/render/CommonProperties.h"
#include "engine/render/drawing/GpuTextures.h"
#include "engine/render/drawing/Painter.h"

#include <epoxy/gl.h>

namespace engine {
namespace {

const PropertyId compareId = PropertyId::Of("_DepthCompare");

struct GpuCanvas {
    std::uint32_t vertexArray = 0;
    std::uint32_t buffers[2] = {};
};

std::vector<GpuCanvas> canvases(1); // place 0 stands for none
std::vector<std::uint32_t> freePlaces;
// Places whose pictures have died. The destructor makes no GL call; FreeUnused deletes the buffers
// later.
std::vector<std::uint32_t> freed;

} // namespace

CanvasPicture::CanvasPicture() {
    CanvasDrawing::pictures.push_back(this);
}

CanvasPicture::~CanvasPicture() {
    std::erase(CanvasDrawing::pictures, this);
    // A picture that was never drawn still has place 0 and owns nothing on the graphics card.
    if (gpuPlace) freed.push_back(gpuPlace);
}

void CanvasDrawing::FreeUnused() {
    for (std::uint32_t place : freed) {
        glDeleteVertexArrays(1, &canvases[place].vertexArray);
        glDeleteBuffers(2, canvases[place].buffers);
        canvases[place] = {};
        // The place is reused rather than erased, because erasing would shift the places that
        // other pictures hold.
        freePlaces.push_back(place);
    }
    freed.clear();
}

bool CanvasDrawing::IsSeenBy(const CanvasPicture& picture, const Camera& camera) {
    // Overlays belong to no camera; DrawOverlays handles them.
    if (!picture.isShown || picture.batches.empty() || picture.mode == CanvasMode::Overlay) return false;
    if (picture.mode == CanvasMode::Camera && picture.camera.Get() != &camera) return false;
    return camera.mask.Contains(picture.layer);
}

Surface CanvasDrawing::SurfaceOf(const CanvasBatch& batch) {
    static Overrides overrides; // kept, so that no frame allocates
    const Ref<Material> material = batch.material ? batch.material : Material::SharedUi();
    overrides.Set(mainTextureId, batch.texture ? batch.texture : material->MainTexture());
    Surface surface = Looks::Make(material.Get(), overrides);
    // The overrides outlive this call, so the batch's texture is taken out again.
    overrides.Set(mainTextureId, nullptr);
    return surface;
}

// The layout has to match the step in Draw: a pose and one vector, together
// ShaderPrograms::instanceVectors, then the values of the surface. Batches without indices are
// written too, because Draw counts them as well.
std::uint32_t CanvasDrawing::Write(const CanvasPicture& picture, GpuData& instances) {
    std::uint32_t first = instances.End();
    for (const CanvasBatch& batch : picture.batches) {
        Surface surface = SurfaceOf(batch);
        instances.AddPose(picture.toWorld);
        // In this place DrawList writes the first bone and whether shadows are received; a canvas
        // has neither.
        instances.vectors.push_back({0, 0, 0, 0});
        auto values = surface.values.begin();
        instances.vectors.insert(instances.vectors.end(), values, values + surface.vectorCount);
    }
    return first;
}

void CanvasDrawing::Upload(CanvasPicture& picture) {
    if (!picture.gpuPlace) {
        if (freePlaces.empty()) {
            picture.gpuPlace = std::uint32_t(canvases.size());
            canvases.emplace_back();
        } else {
            picture.gpuPlace = freePlaces.back();
            freePlaces.pop_back();
        }
        // Taken only after emplace_back, which may move the whole vector and leave an older
        // reference dangling.
        GpuCanvas& made = canvases[picture.gpuPlace];
        glGenVertexArrays(1, &made.vertexArray);
        glGenBuffers(2, made.buffers);
    }
    GpuCanvas& gpu = canvases[picture.gpuPlace];
    // The vertex array records the attributes and the index buffer set below, so it must be bound
    // before them. When nothing changed, what it recorded earlier still holds.
    glBindVertexArray(gpu.vertexArray);
    if (!picture.isChanged) return;
    picture.isChanged = false;
    constexpr GLsizei stride = sizeof(CanvasVertex);
    auto offset = [](std::size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    glBindBuffer(GL_ARRAY_BUFFER, gpu.buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(picture.vertices.size() * stride), picture.vertices.data(),
                 GL_DYNAMIC_DRAW);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, stride, offset(offsetof(CanvasVertex, position)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, offset(offsetof(CanvasVertex, color)));
    glVertexAttribPointer(3, 2, GL_FLOAT, GL_FALSE, stride, offset(offsetof(CanvasVertex, coordinates)));
    for (GLuint attribute : {0u, 2u, 3u}) glEnableVertexAttribArray(attribute);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpu.buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(picture.indices.size() * sizeof(std::uint32_t)),
                 picture.indices.data(), GL_DYNAMIC_DRAW);
}

void CanvasDrawing::Draw(CanvasPicture& picture, std::uint32_t firstTexel) {
    Upload(picture);
    std::uint32_t vertexArray = canvases[picture.gpuPlace].vertexArray;
    for (const CanvasBatch& batch : picture.batches) {
        Surface surface = SurfaceOf(batch);
        std::uint32_t texel = firstTexel;
        // Moves on before the loop can skip a batch, or the batches after it would read the wrong
        // data.
        firstTexel += ShaderPrograms::instanceVectors + surface.vectorCount;
        std::uint32_t mask = batch.mask ? GpuTextures::Prepare(*batch.mask, true) : 0;
        const Look& look = Looks::Get(surface.look);
        // A mask needs the cutting variant even when there is no clip.
        auto program = Painter::Use(look, batch.clip || mask ? ShaderVariant::Cut : 0);
        if (!program || batch.indexCount == 0) continue;
        glBindSampler(0, look.textures[0] ? GpuTextures::QuickSampler(*look.textures[0]) : 0);
        Painter::BindTexture(TextureUnit::Mask, mask);
        float compare = batch.material ? batch.material->GetFloat(compareId) : 0;
        Painter::SetDepthTest(picture.mode != CanvasMode::Overlay, int(compare));
        // Without a clip, a rectangle far larger than any screen cuts nothing, so a batch that
        // only has a mask can use the same shader.
        Rect clip = batch.clip.value_or(Rect{-1e9f, -1e9f, 2e9f, 2e9f});
        // The clip goes over as two corners: a rectangle at 10, 20 of size 100 by 50 becomes 10,
        // 20, 110, 70. The last numbers of the next two vectors are flags for mask and text.
        const std::array<Vector4, 4> extra = {
            Vector4{clip.x, clip.y, clip.x + clip.width, clip.y + clip.height},
            Vector4{batch.maskU.x, batch.maskU.y, batch.maskU.z, mask ? 1.0f : 0.0f},
            Vector4{batch.maskV.x, batch.maskV.y, batch.maskV.z, batch.isText ? 1.0f : 0.0f}, Vector4()};
        glUniform4fv(program->extra, 4, &extra[0].x);
        glUniform1i(program->firstTexel, GLint(texel));
        glBindVertexArray(vertexArray);
        // With an index buffer bound, the pointer is an offset in bytes: first index 6 becomes 24.
        glDrawElements(GL_TRIANGLES, GLsizei(batch.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(batch.firstIndex * sizeof(std::uint32_t)));
        Painter::calls++;
    }
    // A bound sampler overrides the settings of whatever texture is on unit 0, so it must not stay
    // for later drawing.
    glBindSampler(0, 0);
}

void CanvasDrawing::DrawOverlays(int width, int height) {
    static std::vector<std::pair<CanvasPicture*, std::uint32_t>> shown;
    static GpuData instances;
    shown.clear();
    for (CanvasPicture* picture : pictures) {
        bool isSeen = picture->isShown && picture->mode == CanvasMode::Overlay && !picture->batches.empty();
        if (isSeen) shown.emplace_back(picture, 0);
    }
    if (shown.empty()) return;
    // Later ones cover earlier ones. The sorting order decides first: 1 with order 9 is drawn
    // before 2 with order 0.
    std::sort(shown.begin(), shown.end(), [](const auto& a, const auto& b) {
        return std::pair(a.first->sortingOrder, a.first->order) <
               std::pair(b.first->sortingOrder, b.first->order);
    });
    instances.BeginPicture();
    // The data of all pictures is written before the single upload, since each Draw reads from
    // that one buffer.
    for (auto& [picture, firstTexel] : shown) firstTexel = Write(*picture, instances);
    instances.Upload(TextureUnit::Instances);
    FrameBlock block{};
    // One unit is one pixel, with the origin at the lower left.
    block.viewProjection = Matrix4::Orthographic(0, float(width), 0, float(height), -10000, 10000);
    block.picture = {float(width), float(height), 1 / float(width), 1 / float(height)};
    // Wrapped each hour, because a float loses fine steps as the time grows.
    block.eye.w = float(std::fmod(Clock::GameTime(), 3600));
    Painter::Begin(true, false);
    Painter::SetFrame(block);
    for (auto& [picture, firstTexel] : shown) Draw(*picture, firstTexel);
}

} // namespace engine
