/*
 * Keeps a flat table of what can be drawn, with one place for each submesh of a renderer and
 * parallel arrays for its drawable, matrix, bounds, layer and visibility. Changes are queued and
 * not acted on at once: Update works through the queues with Read, which fills a place and ends in
 * Place for pose and bounds. Cull and ChooseLevels then answer for one camera at a time.
 * EndPictures compares what was seen with the time before, and TellVisibility passes the
 * differences on to listeners.
 */
#include "engine/render/drawing/RenderWorld.h"

#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Curtain.h"
#include "engine/render/Quality.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/drawing/RenderChanges.h"
#include "engine/render/drawing/UploadBudget.h"

namespace engine {
namespace {

MoveWatcher& Moves() {
    // Never destroyed, so it can still be used while other static objects are being torn down.
    static auto& watcher = *new MoveWatcher;
    return watcher;
}

bool IsMirroring(const Matrix4& m) {
    // The sign of the determinant: a scale of (-1, 1, 1) gives -1 and mirrors, (-1, -1, 1) gives 1
    // and is merely a turn.
    return Dot(Cross(m.columns[0].XYZ(), m.columns[1].XYZ()), m.columns[2].XYZ()) < 0;
}

} // namespace

void RenderWorld::Add(Renderer& renderer) {
    Transform& transform = renderer.Transform();
    std::size_t index = transform.Identity().slot;
    if (onTransform.size() <= index) onTransform.resize(index + 1);
    // Renderers on the same object form a chain through nextOnObject, whose head is found by the
    // transform's slot. FollowMoves walks it when the transform moves.
    renderer.nextOnObject = onTransform[index];
    onTransform[index] = &renderer;
    Moves().Watch(transform);
    if (auto* moving = dynamic_cast<SkinnedMeshRenderer*>(&renderer)) skinned.push_back(moving);
    MarkChanged(renderer);
}

void RenderWorld::Remove(Renderer& renderer) {
    Free(renderer);
    Transform& transform = renderer.Transform();
    // Points at the link itself and not at the renderer, so the head and a later member are
    // unhooked in the same way.
    Renderer** link = &onTransform[transform.Identity().slot];
    while (*link && *link != &renderer) link = &(*link)->nextOnObject;
    if (*link) *link = renderer.nextOnObject;
    // Others on this object still need its moves, so watching ends with the last of them.
    if (!onTransform[transform.Identity().slot]) Moves().Unwatch(transform);
    std::erase(skinned, &renderer);
    SetVisible(renderer, false);
}

void RenderWorld::SetVisible(Renderer& renderer, bool isVisible) {
    // Only a real change is queued; listeners hear of it in TellVisibility.
    if (std::exchange(renderer.isVisible, isVisible) != isVisible) turned.emplace_back(&renderer, isVisible);
}

void RenderWorld::MarkChanged(Renderer& renderer) {
    // Keeps a renderer from standing in the queue twice. ReadChanged clears the flag when it takes
    // the renderer out, not while it has to wait.
    if (renderer.isQueued) return;
    renderer.isQueued = true;
    changed.push_back(&renderer);
}

std::uint32_t RenderWorld::NewPlace() {
    if (!freePlaces.empty()) {
        std::uint32_t place = freePlaces.back();
        freePlaces.pop_back();
        return place;
    }
    auto place = std::uint32_t(drawables.size());
    drawables.emplace_back();
    matrices.emplace_back();
    // Rounded up to full blocks, because Cull reads cullWidth entries at a time. If that were 8,
    // place 7 would need 8 entries and place 8 would need 16.
    for (auto& list : bounds) list.resize((place / cullWidth + 1) * cullWidth);
    layers.push_back(0);
    uses.emplace_back();
    seen.push_back(0);
    wasSeen.push_back(0);
    return place;
}

void RenderWorld::Free(Renderer& renderer) {
    for (std::uint32_t place : renderer.places) {
        drawables[place] = {};
        // Without a layer Cull can't find the place, so its old bounds may stay.
        layers[place] = 0;
        uses[place] = {};
        seen[place] = wasSeen[place] = 0;
        freePlaces.push_back(place);
    }
    renderer.places.clear();
}

void RenderWorld::Read(Renderer& renderer) {
    Ref<Mesh> mesh = renderer.Mesh();
    std::size_t count = mesh ? std::size_t(mesh->SubmeshCount()) : 0;
    // With the same number of submeshes the places are kept, and with them what was seen.
    if (renderer.places.size() != count) {
        Free(renderer);
        while (renderer.places.size() < count) renderer.places.push_back(NewPlace());
        // New places inherit the visibility. If a visible renderer then isn't seen, EndPictures
        // finds a difference and reports it; with 0 here it would count as visible for good.
        for (std::uint32_t place : renderer.places) wasSeen[place] = renderer.isVisible;
        if (count == 0) SetVisible(renderer, false);
    }
    for (std::size_t submesh = 0; submesh < count; submesh++) {
        std::uint32_t place = renderer.places[submesh];
        const Material* material =
            submesh < renderer.materials.size() ? renderer.materials[submesh].Get() : nullptr;
        if (!material && !renderer.toldNoMaterial) {
            renderer.toldNoMaterial = true;
            LogWarning(renderer.Object().Path() + " has no material for part " + std::to_string(submesh) +
                       " of its mesh");
        }
        Drawable& drawable = drawables[place];
        drawable.renderer = &renderer;
        drawable.isJoined = bool(renderer.joined);
        drawable.mesh = drawable.isJoined ? renderer.joined : mesh;
        drawable.meshId = drawable.mesh->id;
        // In the joined mesh the renderer's parts follow one another from joinedSubmesh on: with
        // 12 there, its part 2 is submesh 14.
        drawable.submesh =
            std::uint16_t(submesh + (drawable.isJoined ? std::size_t(renderer.joinedSubmesh) : 0));
        drawable.isSkinned = !mesh->Weights().empty() && dynamic_cast<SkinnedMeshRenderer*>(&renderer);
        drawable.castsShadows = renderer.castsShadows;
        drawable.receivesShadows = renderer.receivesShadows;
        drawable.sortingOrder = std::int16_t(std::clamp(renderer.sortingOrder, -32768, 32767));
        drawable.levels = renderer.levels;
        drawable.levelGroup = renderer.levelGroup;
        drawable.surface = Looks::Make(material, renderer.overrides);
        const Ref<Shader>& shader = Looks::Get(drawable.surface.look).shader;
        drawable.kind = shader ? shader->Kind() : DrawKind::Opaque;
        if (drawable.kind != DrawKind::Transparent) drawable.castsShadows &= !drawable.surface.IsFaded();
        // Update compares these ids with the noted changes. Without a material the mesh's id fills
        // the gap, which is tested first anyway.
        uses[place] = {mesh->id, material ? std::uint32_t(material->Id()) : mesh->id};
        // Comes last, since Place relies on the mesh and on isJoined and isSkinned set above.
        Place(place);
    }
}

// Takes over the pose, the bounds in the world and the layer.
void RenderWorld::Place(std::uint32_t place) {
    Drawable& drawable = drawables[place];
    layers[place] = 1u << drawable.renderer->Object().Layer();
    Box box = drawable.isJoined ? drawable.renderer->LocalBounds() : drawable.mesh->Bounds();
    if (drawable.isSkinned) {
        // It follows its bones wherever these go: a ball around the root that holds every pose.
        auto& renderer = static_cast<SkinnedMeshRenderer&>(*drawable.renderer);
        matrices[place] = {};
        const Transform& centre = renderer.Centre();
        renderer.placedVersion = centre.Version();
        // Half the diagonal would just hold the box; this is half as much again. A box of 1 by 2
        // by 2 has a diagonal of 3, so reach is 2.25 and the new box has edges of 4.5.
        float reach = box.size.Length() * 0.75f;
        box = {centre.Position(), {2 * reach, 2 * reach, 2 * reach}};
    } else {
        matrices[place] = drawable.renderer->Transform().World();
        drawable.isMirrored = IsMirroring(matrices[place]);
        box = box.Transformed(matrices[place]);
        // The world matrix served only for the bounds; the joined mesh is drawn with a default
        // one. Place also runs after a mere change of material, so the versions decide whether the
        // object has really moved and must leave the joined mesh.
        if (drawable.isJoined) {
            matrices[place] = {};
            drawable.isMirrored = false;
            bool hasMoved = drawable.renderer->joinedVersion != drawable.renderer->Transform().Version();
            if (hasMoved) drawable.renderer->LeaveJoined();
        }
    }
    for (int axis = 0; axis < 3; axis++) {
        // The first three lists hold the centre and the last three half the size, as Cull needs
        // them: centre 5 and size 4 on x give 5 and 2.
        bounds[axis][place] = box.centre[axis];
        bounds[axis + 3][place] = box.size[axis] * 0.5f;
    }
}

void RenderWorld::FollowMoves() {
    Moves().VisitMoved([](Transform& transform) {
        std::size_t index = transform.Identity().slot;
        Renderer* renderer = index < onTransform.size() ? onTransform[index] : nullptr;
        for (; renderer; renderer = renderer->nextOnObject) {
            for (std::uint32_t place : renderer->places) Place(place);
        }
    });
    // What was queued while placing the moved ones gets its turn in this same call.
    ReadChanged();
    for (SkinnedMeshRenderer* renderer : skinned) {
        // Skinned renderers hang on their centre, which may be another transform than the watched
        // one, so its version is compared. This is done before the loop because the first Place
        // already brings placedVersion up to date.
        if (renderer->Centre().Version() == renderer->placedVersion) continue;
        for (std::uint32_t place : renderer->places) Place(place);
    }
}

void RenderWorld::Update() {
    if (RenderChanges::Take()) {
        for (std::size_t place = 0; place < uses.size(); place++) {
            Renderer* renderer = drawables[place].renderer;
            if (!renderer) continue;
            // A changed mesh can alter the number of places and goes to the queue that known
            // renderers pass without waiting; a changed material can wait in repainted. A false
            // hit from ids that share a bit costs just one needless reading.
            auto [mesh, material] = uses[place];
            if (RenderChanges::WasTaken(mesh))
                MarkChanged(*renderer);
            else if (RenderChanges::WasTaken(material))
                repainted.push_back(renderer);
        }
    }
    ReadChanged();
    FollowMoves();
}

void RenderWorld::ReadChanged() {
    constexpr int most = 200; // of a frame: a part of the town that streams in has thousands
    bool isAtOnce = UploadBudget::IsLifted() || Curtain::IsClosed();
    std::size_t waiting = 0;
    for (std::size_t i = 0; i < changed.size(); i++) {
        Renderer* renderer = changed[i].Get();
        if (!renderer) continue;
        // Only renderers without places count against the limit, so changes to those already in
        // the table show at once. The 201st new one is moved to the front part of the queue and
        // stays for a later call.
        if (renderer->places.empty() && renderer->IsActive() && !isAtOnce && ++newOnes > most) {
            changed[waiting++] = changed[i];
            continue;
        }
        renderer->isQueued = false;
        // An inactive renderer leaves the queue unread.
        if (renderer->IsActive()) Read(*renderer);
    }
    changed.resize(waiting);
    // A shower changes the material of the whole town.
    while (!repainted.empty() && (isAtOnce || newOnes++ < most)) {
        // Repainting shares the count with new renderers and gets what these leave: after 150 new
        // ones, 50 are repainted. EndPictures sets the count back.
        Renderer* renderer = repainted.back().Get();
        repainted.pop_back();
        if (renderer && renderer->IsActive()) Read(*renderer);
    }
}

// Finds the places whose box touches the frustum, in rising order; found is overwritten. A box is
// dropped only if it lies wholly outside one plane, so a few near the frustum's corners pass
// although they can't be seen.
void RenderWorld::Cull(const Frustum& frustum, LayerMask mask, std::vector<std::uint32_t>& found) {
    found.clear();
    std::size_t count = drawables.size();
    const float* x = bounds[0].data();
    const float* y = bounds[1].data();
    const float* z = bounds[2].data();
    const float* width = bounds[3].data();
    const float* height = bounds[4].data();
    const float* depth = bounds[5].data();
    for (std::size_t start = 0; start < count; start += cullWidth) {
        std::array<float, cullWidth> nearest;
        nearest.fill(std::numeric_limits<float>::max());
        for (int i = 0; i < frustum.count; i++) {
            const Vector4 p = frustum.planes[i];
            const float a = std::abs(p.x), b = std::abs(p.y), c = std::abs(p.z);
            float* least = nearest.data();
            // Only a loop of fixed length gets the processor's wide registers at -O2.
            for (std::size_t k = 0; k < cullWidth; k++) {
                std::size_t n = start + k;
                // Distance of the box's innermost corner from the plane. For the plane (1, 0, 0,
                // 0), a centre at x = -3 with half width 2 gives -1 and is out; half width 4 gives
                // 1 and stays.
                float inside =
                    p.x * x[n] + p.y * y[n] + p.z * z[n] + p.w + a * width[n] + b * height[n] + c * depth[n];
                least[k] = inside < least[k] ? inside : least[k];
            }
        }
        // The last block may be padded beyond the real places, so count ends the search.
        for (std::size_t n = start; n < std::min(start + cullWidth, count); n++) {
            if (nearest[n - start] >= 0 && layers[n] & mask.bits) found.push_back(std::uint32_t(n));
        }
    }
}

void RenderWorld::Add(LevelGroup& group) {
    group.place = int(groups.size());
    // A place left by a removed group is used again, the last such one if there are several;
    // otherwise the list grows together with shownLevels.
    for (std::size_t i = 0; i < groups.size(); i++) {
        if (!groups[i].group) group.place = int(i);
    }
    if (group.place == int(groups.size())) {
        groups.emplace_back();
        shownLevels.push_back(0);
    }
    Box whole;
    for (std::size_t level = 0; level < group.levels.size() && level < hiddenLevel; level++) {
        for (const Handle<Renderer>& renderer : group.levels[level].renderers) {
            if (!renderer) continue;
            renderer->levelGroup = group.place;
            // One bit for each level, so a renderer can serve several: in levels 0 and 1 it gets
            // 3.
            renderer->levels |= std::uint8_t(1 << level);
            MarkChanged(*renderer);
            if (level > 0) continue;
            // The first bounds replace the empty box; otherwise the origin would be counted in and
            // the group would seem too large.
            if (whole.size == Vector3()) whole = renderer->Bounds();
            whole.Encapsulate(renderer->Bounds());
        }
    }
    groups[group.place] = {&group, std::max({whole.size.x, whole.size.y, whole.size.z})};
}

void RenderWorld::Remove(LevelGroup& group) {
    if (group.place < 0) return;
    groups[group.place] = {};
    for (const DetailLevel& level : group.levels) {
        for (const Handle<Renderer>& renderer : level.renderers) {
            // A renderer that another group has taken over since keeps its entry there.
            if (!renderer || renderer->levelGroup != group.place) continue;
            renderer->levelGroup = -1;
            renderer->levels = 0;
            MarkChanged(*renderer);
        }
    }
    group.place = -1;
}

// Writes shownLevels for this one camera; the next call overwrites them, so they must be used
// before it.
void RenderWorld::ChooseLevels(const Camera& camera) {
    const QualityLevel& quality = Quality::Current();
    Vector3 eye = camera.Transform().Position();
    // Height on screen of one metre at a distance of one metre.
    float unit = std::abs(camera.Projection()(1, 1)) * 0.5f * quality.detailBias;
    for (std::size_t i = 0; i < groups.size(); i++) {
        const LevelGroup* group = groups[i].group.Get();
        if (!group) continue;
        float distance = camera.isOrthographic ? 1 : Distance(eye, group->Transform().Position());
        // The share of the screen's height that the group fills. With size 2, unit 0.866 and
        // distance 10 it is 0.173; with level heights of 0.5 and 0.1 that selects level 1. The
        // heights must fall from level to level, for the search stops at the first one reached.
        float height = groups[i].size * unit / std::max(distance, 0.01f);
        std::size_t level = 0;
        while (level < group->levels.size() && height < group->levels[level].height) level++;
        if (level == group->levels.size()) {
            shownLevels[i] = hiddenLevel;
        } else {
            int coarsest = int(group->levels.size()) - 1;
            // The quality may ask for a coarser level but can't hide the group: finestDetail 2
            // with only two levels gives level 1.
            shownLevels[i] = std::uint8_t(std::max(int(level), std::min(quality.finestDetail, coarsest)));
        }
    }
}

void RenderWorld::EndPictures() {
    newOnes = 0;
    for (std::size_t place = 0; place < seen.size(); place++) {
        if (seen[place] == wasSeen[place]) continue;
        Renderer* renderer = drawables[place].renderer;
        if (!renderer) continue;
        // A renderer counts as visible while any of its submeshes is seen, so one place alone
        // doesn't decide.
        bool isVisible = std::any_of(renderer->places.begin(), renderer->places.end(),
                                     [](std::uint32_t own) { return seen[own] != 0; });
        SetVisible(*renderer, isVisible);
    }
    // Has to follow the loop, which needs both states, and precede the clearing.
    wasSeen = seen;
    std::fill(seen.begin(), seen.end(), 0);
}

void RenderWorld::TellVisibility() {
    static decltype(turned) told; // kept for its memory
    told.clear();
    // Listeners may turn further renderers while this runs; those go into the emptied list and are
    // told next time, without disturbing the loop.
    told.swap(turned);
    for (const auto& [renderer, isVisible] : told) {
        if (renderer) renderer->visibilityChanged.Raise(isVisible);
    }
}

} // namespace engine
