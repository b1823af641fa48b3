/*
 * Gathers the blob shadows that a camera sees into one instanced draw call of a cube, and draws it
 * later. Write and Draw share that call, so Draw must follow the Write for the same camera. Write
 * empties it first; when it then returns early, the count stays 0 and Draw does nothing.
 */
#include "engine/render/drawing/BlobDrawing.h"

#include "engine/render/BlobShadow.h"
#include "engine/render/EnabledList.h"
#include "engine/render/Quality.h"
#include "engine/render/drawing/Painter.h"

namespace engine {
namespace {

constexpr float farthest = 60; // metres; beyond, a spot is a few pixels

DrawCall call;

} // namespace

void BlobDrawing::Write(const Camera& camera, bool hasShadowMaps, GpuData& instances, PictureCopies& copies) {
    static const Ref<Shader> shader = Shader::Find("blob");
    call = {};
    if (hasShadowMaps || camera.isOrthographic) return;
    Look look;
    look.shader = shader;
    call.mesh = Mesh::Cube();
    call.look = Looks::Number(look);
    // The buffer may already hold other instances, so the start is noted before the first blob is
    // added.
    call.firstTexel = instances.End();
    Vector3 eye = camera.Transform().Position();
    for (const BlobShadow* blob : EnabledList<BlobShadow>::All()) {
        const Transform& transform = blob->Transform();
        bool isSeen =
            camera.mask.Contains(blob->Object().Layer()) && Distance(transform.Position(), eye) < farthest;
        if (!isSeen) continue;
        // A box from the object to the end of its reach; what of the ground lies inside gets darker.
        Vector3 middle = transform.Position() + transform.Forward() * (blob->reach * 0.5f);
        // With a reach of 2 the middle lies 1 ahead, and the box spans 0 to 2 along forward.
        Matrix4 box = Matrix4::Pose(middle, transform.Rotation(), {blob->size.x, blob->size.y, blob->reach});
        instances.AddPose(box);
        instances.vectors.push_back({blob->strength * blob->opacity * blob->alpha, 0, 0, 0});
        instances.AddPose(box.Inverse());
        instances.vectors.push_back({});
        copies.WantDepth(box);
        call.count++;
    }
}

void BlobDrawing::Draw() {
    if (call.count > 0) Painter::Draw(call, {});
}

} // namespace engine
