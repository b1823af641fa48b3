/*
 * Gathers the lens flares that can be seen from the camera and draws them with one call for each
 * picture. Write sorts them, appends three vectors for each to the shared instance list and notes
 * the groups; Draw then walks those groups. Both share file-wide lists, so Write has to come
 * first, and the vectors must be uploaded before Draw.
 */
#include "engine/render/drawing/FlareDrawing.h"

#include "engine/render/EnabledList.h"
#include "engine/render/LensFlare.h"
#include "engine/render/drawing/Painter.h"

namespace engine {
namespace {

// Flares with one picture: one draw call.
struct Group {
    Handle<Texture> picture;
    std::uint32_t look = 0;
    std::uint32_t firstTexel = 0;
    std::uint32_t count = 0;
};
std::vector<Group> groups;
std::vector<const LensFlare*> shining;

std::uint32_t LookOf(const Handle<Texture>& picture) {
    static const Ref<Shader> shader = Shader::Find("flare");
    Look look;
    look.shader = shader;
    look.textures[0] = picture;
    return Looks::Number(look);
}

float EdgeOf(const LensFlare& flare) {
    return Cos(ToRadians(flare.spread));
}

bool ShinesAt(const Vector3& eye, const LensFlare& flare) {
    const Vector3 way = eye - flare.Transform().Position();
    // Comparing with the edge times the length saves a division. With a spread of 60 degrees the
    // edge is 0.5, so an eye 10 metres away has to lie more than 5 metres along the flare's
    // forward direction.
    return Dot(way, flare.Transform().Forward()) > EdgeOf(flare) * way.Length();
}

} // namespace

void FlareDrawing::Write(const Camera& camera, GpuData& instances, PictureCopies& copies) {
    groups.clear();
    shining.clear();
    for (const LensFlare* flare : EnabledList<LensFlare>::All()) {
        if (flare->brightness > 0.001f && flare->picture && camera.mask.Contains(flare->Object().Layer()) &&
            ShinesAt(camera.Transform().Position(), *flare))
            shining.push_back(flare);
    }
    // Equal pictures must stand side by side, because the loop below compares a flare with the
    // last group only.
    std::sort(shining.begin(), shining.end(), [](const LensFlare* a, const LensFlare* b) {
        return a->picture.Identity().slot < b->picture.Identity().slot;
    });
    for (const LensFlare* flare : shining) {
        // End is read before the flare's own vectors go in. If it is 30, three flares of one
        // picture give {30, 3}, and the next group starts at 39.
        if (groups.empty() || !(groups.back().picture == Handle<Texture>(flare->picture)))
            groups.push_back({flare->picture, LookOf(flare->picture), instances.End(), 0});
        groups.back().count++;
        Vector3 place = flare->Transform().Position();
        Vector3 way = flare->Transform().Forward();
        instances.vectors.push_back({place.x, place.y, place.z, flare->size});
        instances.vectors.push_back({flare->color.r, flare->color.g, flare->color.b, flare->brightness});
        instances.vectors.push_back({way.x, way.y, way.z, EdgeOf(*flare)});
        // The shader looks around the lamp for what hides it, some pixels wide from afar.
        float around = 0.4f + 0.02f * Distance(place, camera.Transform().Position());
        copies.WantDepth(Matrix4::Pose(place, {}, Vector3::One() * around));
    }
}

void FlareDrawing::Draw() {
    for (const Group& group : groups) {
        if (auto program = Painter::Use(Looks::Get(group.look)))
            Painter::DrawQuads(*program, group.firstTexel, group.count);
    }
}

} // namespace engine
