/*
 * Flattens the objects below one canvas into a list of nodes and a list of graphics, and turns
 * these into vertices, indices and batches. Arrange has to come first: it collects the objects
 * again if the structure was marked, then works out places, opacity and clips in the space of the
 * canvas. Build reads these results and refills the picture if something drawn has changed.
 * FindHits goes through the same lists backwards, so it answers for the last arrangement. Three
 * flags carry the work between the steps: isCollected, isArranged and isBuilt, each cleared by the
 * marks or by Arrange itself.
 */
#include "engine/ui/CanvasBuilder.h"

#include "engine/render/PictureAtlas.h"
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"

namespace engine {
namespace {

// Neither turned nor scaled.
bool IsStraight(const Matrix4& m) {
    // Products of matrices leave small rounding errors, so an exact comparison would miss straight
    // ones.
    constexpr float little = 1e-4f;
    return std::abs(m(0, 0) - 1) < little && std::abs(m(1, 1) - 1) < little && std::abs(m(0, 1)) < little &&
           std::abs(m(1, 0)) < little;
}

// The upright box around the four moved corners. Around a turned area it is larger than the area:
// a square of side 1 turned by 45 degrees gets a box about 1.41 wide. Callers that need the exact
// shape test further.
Rect BoundsOf(const Rect& area, const Matrix4& matrix) {
    Vector2 min = {std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    Vector2 max = -min;
    for (Vector2 corner :
         {area.Min(), area.Max(), Vector2{area.x, area.Max().y}, Vector2{area.Max().x, area.y}}) {
        Vector2 point = matrix.Point({corner.x, corner.y, 0}).XY();
        min = Min(min, point);
        max = Max(max, point);
    }
    return Rect::FromMinMax(min, max);
}

Rect Common(const Rect& a, const Rect& b) {
    // The outer Max keeps the size from turning negative when the two do not meet: 0 to 10 and 20
    // to 30 give an empty span at 20.
    Vector2 min = Max(a.Min(), b.Min());
    return Rect::FromMinMax(min, Max(min, Min(a.Max(), b.Max())));
}

Color32 Tinted(const Color32& color, const Color& tint) {
    // The cast cuts off decimals, so adding a half rounds to the nearest: 255 at 0.5 becomes 128.
    // The clamp comes before the cast because a float beyond the range of the byte has no defined
    // result.
    auto part = [](std::uint8_t value, float by) {
        return std::uint8_t(std::clamp(float(value) * by + 0.5f, 0.0f, 255.0f));
    };
    return {part(color.r, tint.r), part(color.g, tint.g), part(color.b, tint.b), part(color.a, tint.a)};
}

} // namespace

// Parents are added before their children and siblings in their order. Arrange relies on this to
// finish in one pass, and the drawing order follows from it. An inactive object ends the descent,
// so nothing below it gets a node.
void CanvasBuilder::Collect(SceneObject& object, int parent) {
    if (!object.IsActive()) return;
    Node node;
    node.transform = &object.Transform();
    node.parent = parent;
    int index = int(nodes.size());
    for (const Ref<Component>& component : object.Components()) {
        if (!component) continue;
        const Class& type = component->GetClass();
        if (type.DerivesFrom<Graphic>()) {
            if (component->IsActive()) entries.push_back({As<Graphic>(component), index, {}, {}, false});
        } else if (&type == &ClassOf<CanvasGroup>()) {
            node.group = As<CanvasGroup>(component);
        } else if (&type == &ClassOf<RectMask>()) {
            node.mask = As<RectMask>(component);
        } else if (&type == &ClassOf<engine::Canvas>() && component.Get() != &canvas) {
            // Components are visited in their order, so graphics of this same object may already
            // stand in the entries. They are taken out again, because this object gets no node and
            // its index will go to the next one collected.
            auto& inner = static_cast<engine::Canvas&>(*component);
            // It draws on its own, or not at all.
            if (inner.builder || !inner.IsActive()) {
                while (!entries.empty() && entries.back().node == index) entries.pop_back();
                return;
            }
        }
    }
    // Through this link CanvasUpdate finds the builder to mark when the rectangle moves or has to
    // be redrawn.
    if (auto* rect = dynamic_cast<RectTransform*>(node.transform.Get())) rect->drawnBy = &canvas;
    nodes.push_back(std::move(node));
    for (const Ref<SceneObject>& child : object.Children()) Collect(*child, index);
}

// Gives the index of a new clip, or the outer one if the mask does nothing. The new clip starts as
// a copy of the outer one, so rectangles narrow from mask to mask, while an inner shape takes the
// place of an outer one. The node's matrix must be set before.
int CanvasBuilder::AddClip(const Node& node, int outer) {
    auto* rect = dynamic_cast<RectTransform*>(node.transform.Get());
    if (!rect || !node.mask->IsActive()) return outer;
    Clip clip = clips[std::size_t(outer)];
    Rect area = rect->Area();
    Rect bounds = engine::BoundsOf(area, node.matrix);
    clip.rect = clip.rect ? Common(*clip.rect, bounds) : bounds;
    Ref<Sprite> shape = node.mask->Shape();
    bool isTurned = std::abs(node.matrix(0, 1)) > 1e-4f || std::abs(node.matrix(1, 0)) > 1e-4f;
    // An upright rectangle is cut by its box alone; a shape or a turned area needs a texture as
    // well. An empty area is left out because its size is a divisor below.
    if ((shape || isTurned) && area.width > 0 && area.height > 0) {
        clip.mask = shape && shape->texture ? shape->texture : Texture::White();
        Rect part = shape ? shape->TextureRect() : Rect{0, 0, 1, 1};
        Matrix4 inverse = node.matrix.Inverse();
        // One line of the way from canvas space to the mask's texture: back into the area, then
        // scaled to the part. With an unturned, unmoved area from -50 to 50 and a part from 0 to
        // 1, the scale is 0.01 and the last term 0.5, so x = 0 falls on 0.5.
        auto row = [&](int i, float start, float length, float partStart, float partLength) {
            float scale = partLength / length;
            return Vector3{inverse(i, 0) * scale, inverse(i, 1) * scale,
                           (inverse(i, 3) - start) * scale + partStart};
        };
        clip.maskU = row(0, area.x, area.width, part.x, part.width);
        clip.maskV = row(1, area.y, area.height, part.y, part.height);
    }
    clips.push_back(std::move(clip));
    return int(clips.size()) - 1;
}

bool CanvasBuilder::Clip::Shows(const Vector2& point) const {
    if (rect && !rect->Contains(point)) return false;
    if (!mask) return true;
    float u = maskU.x * point.x + maskU.y * point.y + maskU.z;
    float v = maskV.x * point.x + maskV.y * point.y + maskV.z;
    if (u < 0 || v < 0 || u > 1 || v > 1) return false;
    // A mask without pixels to ask counts as solid; otherwise a point shows where alpha is at
    // least about one half.
    return !mask->HasPixels() ||
           mask->Pixel(int(u * float(mask->Width())), int(v * float(mask->Height()))).a > 127;
}

Rect CanvasBuilder::BoundsOf(const Entry& entry) const {
    const Node& node = nodes[std::size_t(entry.node)];
    const auto* rect = dynamic_cast<const RectTransform*>(node.transform.Get());
    return rect ? engine::BoundsOf(rect->Area(), node.matrix) : Rect();
}

void CanvasBuilder::Arrange() {
    // Groups above the canvas have no node here and their changes need not mark this builder, so
    // they are asked on each call, before the early return.
    Handle<SceneObject> above = canvas.Object().Parent();
    float opacity = above ? CanvasGroup::OpacityAbove(*above) : 1;
    bool takesPointer = !above || CanvasGroup::BlocksRaycastsAbove(*above);
    if (opacity != outerOpacity || takesPointer != outerTakesPointer) MarkMoved();
    outerOpacity = opacity;
    outerTakesPointer = takesPointer;
    if (isArranged) return;
    isArranged = true;
    if (!isCollected) {
        nodes.clear();
        entries.clear();
        Collect(canvas.Object(), -1);
        isCollected = true;
    }
    // The old clips are kept for the comparison below, since a changed mask alters the picture
    // even if no node moved. Clip 0 cuts nothing and serves nodes without a mask.
    clips.swap(earlierClips);
    clips.assign(1, {});
    for (Node& node : nodes) {
        const engine::Transform* transform = node.transform.Get();
        if (!transform) continue;
        const Matrix4 earlierMatrix = node.matrix;
        const float earlierOpacity = node.opacity;
        const Node* parent = node.parent >= 0 ? &nodes[std::size_t(node.parent)] : nullptr;
        node.opacity = parent ? parent->opacity : outerOpacity;
        node.takesPointer = parent ? parent->takesPointer : outerTakesPointer;
        node.clip = parent ? parent->clip : 0;
        // The canvas itself keeps the identity, so its own movement does not reach the nodes;
        // Build hands that over as toWorld.
        node.matrix = Matrix4();
        if (parent) {
            node.matrix = parent->matrix * Matrix4::Pose(transform->LocalPosition(),
                                                         transform->LocalRotation(), transform->LocalScale());
        }
        if (node.group && node.group->IsActive()) {
            node.opacity *= node.group->Opacity();
            node.takesPointer = node.takesPointer && node.group->BlocksRaycasts();
        }
        if (node.mask) node.clip = AddClip(node, node.clip);
        // Moves that end in the same values keep the picture. Whether the pointer is taken does
        // not count, as it changes nothing drawn.
        if (node.matrix != earlierMatrix || node.opacity != earlierOpacity) isBuilt = false;
    }
    if (clips != earlierClips) isBuilt = false;
    for (Entry& entry : entries) entry.bounds = BoundsOf(entry);
}

void CanvasBuilder::FindHits(const Vector2& screenPoint, std::vector<UiHit>& hits) const {
    Handle<Camera> camera = canvas.PointerCamera();
    if (!camera && canvas.Root()->Mode() == CanvasMode::World) return;
    std::optional<Vector2> point = canvas.Rect().ToLocal(screenPoint, camera);
    if (!point) return;
    // The last entry is drawn in front, so going backwards gives the front first. The box is a
    // cheap first test; the clip and the graphic's own area decide exactly. The opacity of groups
    // is not asked here.
    for (std::size_t i = entries.size(); i-- > 0;) {
        const Entry& entry = entries[i];
        if (!entry.bounds.Contains(*point)) continue;
        const Node& node = nodes[std::size_t(entry.node)];
        Graphic* graphic = entry.graphic.Get();
        if (!node.takesPointer || !graphic || !graphic->IsActive() || !graphic->IsHitTarget()) continue;
        if (!clips[std::size_t(node.clip)].Shows(*point)) continue;
        // Back into the graphic's own space, taking the point at the depth of the node's origin.
        Vector2 local = node.matrix.Inverse().Point({point->x, point->y, node.matrix.Position().z}).XY();
        if (!graphic->Rect().Area().Contains(local) || !graphic->IsHit(local)) continue;
        float distance = 0;
        if (camera) distance = camera->WorldToScreen(canvas.Transform().ToWorld({point->x, point->y, 0})).z;
        hits.push_back({&graphic->Object(), graphic, camera, distance});
    }
}

void CanvasBuilder::Build() {
    Handle<engine::Canvas> root = canvas.Root();
    // These values are renewed even if the meshes stay, so a new camera, layer or place needs no
    // rebuild. A camera canvas without a camera is drawn over everything.
    picture.mode = root->Mode() == CanvasMode::Camera && !root->Camera() ? CanvasMode::Overlay : root->Mode();
    picture.camera = root->Camera();
    picture.layer = root->Object().Layer();
    picture.sortingOrder = canvas.SortingOrder();
    picture.toWorld = canvas.Transform().World();
    float scale = canvas.Scale();
    // exchange returns the generation of the last build. If the atlas has been renewed since,
    // texture places in the old vertices no longer hold. A text that was still moving also forces
    // another build, so that it can settle on whole pixels.
    isRenewed = std::exchange(generation, PictureAtlas::Generation()) != PictureAtlas::Generation();
    if (isBuilt && !isSettling && !isRenewed && scale == builtScale) return;
    isBuilt = true;
    isSettling = false;
    builtScale = scale;
    ++builds;
    picture.vertices.clear();
    picture.indices.clear();
    picture.batches.clear();
    ReadPictures();
    for (Entry& entry : entries) Append(entry);
    picture.MarkChanged();
}

// Clear while it does not show.
Color CanvasBuilder::TintOf(const Entry& entry) const {
    const Graphic* graphic = entry.graphic.Get();
    if (!graphic || !graphic->IsActive()) return Color::Clear();
    Color tint = graphic->Fade();
    tint.a *= nodes[std::size_t(entry.node)].opacity;
    return tint;
}

// Hands the pictures of visible graphics whose meshes are due to the atlas in one go, before
// Append looks up their places. The list is shared by all builders and must be left empty.
void CanvasBuilder::ReadPictures() const {
    static std::vector<Ref<Texture>> needed; // kept, so that no frame allocates
    for (const Entry& entry : entries) {
        const Graphic* graphic = entry.graphic.Get();
        if (!graphic || !(graphic->isMeshMarked || isRenewed) || TintOf(entry).a <= 0) continue;
        if (Ref<Texture> texture = graphic->MainTexture()) needed.push_back(texture);
    }
    PictureAtlas::ReadTogether(needed);
    needed.clear();
}

void CanvasBuilder::Append(Entry& entry) {
    Color tint = TintOf(entry);
    if (tint.a <= 0) return; // its mesh waits until it shows
    Graphic* graphic = entry.graphic.Get();
    const Node& node = nodes[std::size_t(entry.node)];
    // Each graphic remembers its own scale: one that was invisible when the scale changed is
    // caught up here once it shows.
    if (graphic->isMeshMarked || isRenewed || graphic->builtScale != builtScale) {
        graphic->builtScale = builtScale;
        graphic->BuildMesh();
    }
    const UiMesh& mesh = graphic->mesh;
    auto shows = [](const CanvasVertex& vertex) { return vertex.color.a > 0; };
    if (mesh.indices.empty() || std::ranges::none_of(mesh.vertices, shows)) return; // it only takes presses
    Vector3 shift = mesh.showsGlyphs ? OnWholePixels(entry, node.matrix) : Vector3();
    // Indices of a mesh count from its own first vertex: after 8 earlier vertices, index 2 becomes
    // 10. The vertices must be added before the triangles, which then adjust their texture
    // coordinates in place.
    auto firstVertex = std::uint32_t(picture.vertices.size());
    AppendVertices(mesh, node.matrix, shift, tint);
    AppendTriangles(mesh, firstVertex, entry, *graphic);
}

// How far a text is moved so that its pixels fall on those of the screen.
Vector3 CanvasBuilder::OnWholePixels(Entry& entry, const Matrix4& matrix) {
    if (picture.mode == CanvasMode::World || !IsStraight(matrix)) return {};
    Vector2 place = matrix.Position().XY();
    // While it moves, a text keeps its exact place, as rounding would make it jerk. isSettling
    // brings one more build, which finds it at rest and rounds.
    bool isMoving = entry.wasDrawn && Distance(place, entry.lastPlace) > 1e-3f;
    entry.lastPlace = place;
    entry.wasDrawn = true;
    if (isMoving) {
        isSettling = true;
        return {};
    }
    // Places count from the middle of the screen. On a width of 1920 at scale 1.5, x = 10.1 lies
    // at pixel 975.15, so the text moves by -0.15 / 1.5 = -0.1 units.
    Vector2 middle = Vector2{float(Screen::Width()), float(Screen::Height())} * 0.5f;
    Vector2 pixel = place * builtScale + middle;
    return {(std::round(pixel.x) - pixel.x) / builtScale, (std::round(pixel.y) - pixel.y) / builtScale, 0};
}

void CanvasBuilder::AppendVertices(const UiMesh& mesh, const Matrix4& matrix, const Vector3& shift,
                                   const Color& tint) {
    bool isTinted = tint != Color::White();
    // If depth does not depend on x or y either, adding the place is enough and saves the full
    // product for each vertex.
    bool isStraight = IsStraight(matrix) && std::abs(matrix(2, 0)) + std::abs(matrix(2, 1)) < 1e-4f;
    Vector3 place = matrix.Position() + shift;
    for (const CanvasVertex& vertex : mesh.vertices) {
        CanvasVertex& added = picture.vertices.emplace_back(vertex);
        added.position = isStraight ? vertex.position + place : matrix.Point(vertex.position) + shift;
        if (isTinted) added.color = Tinted(vertex.color, tint);
    }
}

void CanvasBuilder::AppendTriangles(const UiMesh& mesh, std::uint32_t firstVertex, const Entry& entry,
                                    Graphic& graphic) {
    const Clip& clip = clips[std::size_t(nodes[std::size_t(entry.node)].clip)];
    Ref<Material> material = graphic.MaterialInUse();
    auto add = [&](std::size_t from, std::size_t to, const Ref<Texture>& texture) {
        // The batch comes before the indices, because a new one takes their present count as its
        // start.
        CanvasBatch& batch = BatchFor(texture, material, clip);
        for (std::size_t i = from; i < to; ++i) picture.indices.push_back(firstVertex + mesh.indices[i]);
        batch.indexCount += std::uint32_t(to - from);
    };
    if (mesh.showsGlyphs) {
        // The whole part of u is the page; neighbours on one page stay together.
        auto pageOf = [&](std::size_t i) { return int(mesh.vertices[mesh.indices[i]].coordinates.x); };
        // Runs of whole triangles on one page become one batch each; the first corner tells the
        // page.
        for (std::size_t from = 0, to; from < mesh.indices.size(); from = to) {
            int page = pageOf(from);
            for (to = from; to < mesh.indices.size() && pageOf(to) == page;) to += 3;
            add(from, to, PictureAtlas::Page(page));
        }
        // The page is taken off the copies, 2.25 becoming 0.25; the graphic's mesh keeps it for
        // later builds.
        for (std::size_t i = firstVertex; i < picture.vertices.size(); ++i) {
            float& u = picture.vertices[i].coordinates.x;
            u -= std::floor(u);
        }
        return;
    }
    Ref<Texture> texture = graphic.MainTexture();
    if (!texture) texture = Texture::White();
    // Whoever shows more than the picture needs its repeated or clear surroundings.
    bool staysInside = std::ranges::all_of(mesh.vertices, [](const CanvasVertex& vertex) {
        const Vector2& uv = vertex.coordinates;
        return uv.x >= 0 && uv.y >= 0 && uv.x <= 1 && uv.y <= 1;
    });
    PictureAtlas::Place place = staysInside ? PictureAtlas::Find(*texture) : PictureAtlas::Place();
    if (place.page >= 0) {
        texture = PictureAtlas::Page(place.page);
        for (std::size_t i = firstVertex; i < picture.vertices.size(); ++i) {
            Vector2& uv = picture.vertices[i].coordinates;
            // From the picture to its place on the page: with a place starting at 0.5 and 0.25
            // wide, 0.4 becomes 0.6. Pictures on one page can then share a batch.
            uv = place.area.Min() + engine::Scale(uv, place.area.Size());
        }
    }
    add(0, mesh.indices.size(), texture);
}

CanvasBatch& CanvasBuilder::BatchFor(const Ref<Texture>& texture, const Ref<Material>& material,
                                     const Clip& clip) {
    // Only the last batch may grow. Joining an earlier one would draw the graphic behind those
    // that came in between.
    if (!picture.batches.empty()) {
        CanvasBatch& last = picture.batches.back();
        bool isSame = last.texture == texture && last.material == material && last.clip == clip.rect &&
                      last.mask == clip.mask && last.maskU == clip.maskU && last.maskV == clip.maskV;
        if (isSame) return last;
    }
    CanvasBatch& added = picture.batches.emplace_back();
    added.firstIndex = std::uint32_t(picture.indices.size());
    added.texture = texture;
    added.material = material;
    added.clip = clip.rect;
    added.mask = clip.mask;
    added.maskU = clip.maskU;
    added.maskV = clip.maskV;
    return added;
}

} // namespace engine
