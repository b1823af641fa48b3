/*
 * Sorts visible drawables by key and merges neighbours into draw calls, while writing the instance
 * data those calls read. After Clear, Add fills the items, then Build or BuildShadows sorts them
 * and hands each to Append, which compares it with the last call only. That is why the order
 * decides how few calls result. Drawables that are sorted already can go straight to the public
 * Append.
 */
#include "engine/render/drawing/DrawList.h"

#include "engine/render/SkinnedMeshRenderer.h"

namespace engine {

void DrawList::Clear() {
    items.clear();
    calls.clear();
    joined.clear();
}

// From the top: 20 bits of look, 28 of mesh, 11 of submesh, 1 for mirrored. Look 1, mesh 2,
// submesh 3, mirrored gives 0x10000002007. Cut-off bits can make keys collide, which is harmless,
// as Append compares the full values.
std::uint64_t DrawList::KeyOf(const Drawable& drawable) {
    return std::uint64_t(drawable.surface.look & 0xFFFFF) << 40 |
           std::uint64_t(drawable.meshId & 0xFFFFFFF) << 12 | std::uint64_t(drawable.submesh & 0x7FF) << 1 |
           std::uint64_t(drawable.isMirrored);
}

bool DrawList::Append(std::uint32_t place, bool alone, GpuData& instances, GpuData& bones) {
    return Append(place, RenderWorld::At(place).surface.look, true, alone, instances, bones);
}

bool DrawList::Append(std::uint32_t place, std::uint32_t look, bool withValues, bool alone,
                      GpuData& instances, GpuData& bones) {
    const Drawable& drawable = RenderWorld::At(place);
    DrawCall* last = calls.empty() ? nullptr : &calls.back();
    // A further submesh of a joined mesh writes no instance data; it is drawn with that of the
    // first one, so their surfaces must be equal wherever values count.
    if (drawable.isJoined && last && !alone && last->joinedCount > 0 && last->look == look &&
        last->mesh.Identity() == drawable.mesh.Identity() &&
        (!withValues || RenderWorld::At(lastJoined).surface == drawable.surface)) {
        joined.push_back(drawable.submesh);
        last->joinedCount++;
        return false;
    }
    bool isSame = !drawable.isJoined && last && !alone && last->look == look &&
                  last->mesh.Identity() == drawable.mesh.Identity() && last->submesh == drawable.submesh &&
                  last->isMirrored == drawable.isMirrored;
    if (!isSame) {
        last = &calls.emplace_back();
        last->mesh = drawable.mesh;
        last->look = look;
        // Instances of a call are written directly one after the other from here, which holds
        // because only the last call can grow.
        last->firstTexel = instances.End();
        last->submesh = drawable.submesh;
        last->isSkinned = drawable.isSkinned;
        last->isMirrored = drawable.isMirrored;
        if (drawable.isJoined) {
            last->firstJoined = std::uint32_t(joined.size());
            last->joinedCount = 1;
            joined.push_back(drawable.submesh);
            lastJoined = place;
        }
    }
    last->count++;
    float firstBone = 0;
    if (drawable.isSkinned)
        firstBone = float(static_cast<SkinnedMeshRenderer&>(*drawable.renderer).WriteBones(bones));
    instances.AddPose(RenderWorld::Matrix(place));
    instances.vectors.push_back({firstBone, drawable.receivesShadows ? 1.0f : 0.0f, 0, 0});
    if (!withValues) return !isSame;
    auto values = drawable.surface.values.begin();
    instances.vectors.insert(instances.vectors.end(), values, values + drawable.surface.vectorCount);
    return !isSame;
}

void DrawList::Build(GpuData& instances, GpuData& bones) {
    std::sort(items.begin(), items.end(), [](const Item& a, const Item& b) { return a.key < b.key; });
    for (const Item& item : items) {
        Append(item.place, false, instances, bones);
    }
}

void DrawList::BuildShadows(GpuData& instances, GpuData& bones, std::uint32_t plainLook) {
    std::sort(items.begin(), items.end(), [](const Item& a, const Item& b) { return a.key < b.key; });
    for (const Item& item : items) {
        const Drawable& drawable = RenderWorld::At(item.place);
        bool hasHoles = Looks::Get(drawable.surface.look).shader->IsCutout();
        // What has no holes shares the plain look and needs no values, so different materials can
        // fall into one call. A cutout keeps both.
        Append(item.place, hasHoles ? drawable.surface.look : plainLook, hasHoles, false, instances, bones);
    }
}

} // namespace engine
