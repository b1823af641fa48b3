/*
 * Works out the size and place of a rectangle from its anchors, pivot, anchoredPosition and
 * sizeDelta. Setters return early on an equal value and otherwise only mark the transform stale;
 * PlaceBelow does the sum later, when World is asked for, and stores "size" on the way. That is
 * why Size calls World before it reads the field. Changes to the pivot also mark the graphics'
 * meshes, and switching on or off or a change of children tells CanvasUpdate.
 */
#include "engine/ui/RectTransform.h"

#include "engine/ui/CanvasUpdate.h"
#include "engine/ui/Graphic.h"

namespace engine {
namespace {

const RectTransform* AsRect(const Transform* transform) {
    // Compares the exact type, so a class derived from RectTransform would count as no rectangle
    // here.
    return transform && typeid(*transform) == typeid(RectTransform)
               ? static_cast<const RectTransform*>(transform)
               : nullptr;
}

// Meshes lie around the pivot.
void MarkMeshes(const SceneObject& object) {
    for (const Ref<Component>& component : object.Components()) {
        if (auto* graphic = dynamic_cast<Graphic*>(component.Get())) graphic->MarkMesh();
    }
}

} // namespace

DESCRIBE(Axis) {
    c.VALUE(Horizontal).VALUE(Vertical);
}

DESCRIBE(RectTransform) {
    c.Name("RectTransform").Base<Transform>();
    c.FIELD(anchorMin).FIELD(anchorMax).FIELD(pivot).FIELD(anchoredPosition).FIELD(sizeDelta);
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    if (anchorMin == min && anchorMax == max) return;
    anchorMin = min;
    anchorMax = max;
    MarkStale();
}
void RectTransform::SetPivot(Vector2 newPivot) {
    if (pivot == newPivot) return;
    pivot = newPivot;
    MarkStale();
    MarkMeshes(Object());
}
void RectTransform::SetAnchoredPosition(Vector2 position) {
    if (anchoredPosition == position) return;
    anchoredPosition = position;
    MarkStale();
}
void RectTransform::SetSizeDelta(Vector2 delta) {
    if (sizeDelta == delta) return;
    sizeDelta = delta;
    MarkStale();
}

Vector2 RectTransform::OffsetMin() const {
    // With pivot 0.5, sizeDelta (100, 40) and anchoredPosition (10, 0), the offsets are (-40, -20)
    // and (60, 20). SetOffsets turns these back into the same two values.
    return anchoredPosition - engine::Scale(sizeDelta, pivot);
}
Vector2 RectTransform::OffsetMax() const {
    return anchoredPosition + engine::Scale(sizeDelta, Vector2::One() - pivot);
}
void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + engine::Scale(max - min, pivot));
}

Rect RectTransform::Area() const {
    Vector2 own = Size();
    // The pivot is the origin: 100 by 40 with pivot (0, 1) gives x 0 and y -40.
    return {-pivot.x * own.x, -pivot.y * own.y, own.x, own.y};
}

Rect RectTransform::AreaIn(const Transform& other) const {
    const Matrix4 toOther = other.World().Inverse() * World();
    Rect area = Area();
    Vector2 a = toOther.Point({area.x, area.y, 0}).XY();
    Vector2 b = toOther.Point({area.Max().x, area.Max().y, 0}).XY();
    // A mirrored scale swaps the corners, so they are sorted again into least and greatest.
    return Rect::FromMinMax(Min(a, b), Max(a, b));
}

Vector2 RectTransform::Size() const {
    World(); // works it out if something above has changed
    return size;
}

void RectTransform::SetSize(Vector2 newSize) {
    // Adds only the difference, so it holds for whatever the anchors are. In a parent 400 wide,
    // anchors 0 to 1 and sizeDelta -20 give 380; asking for 300 makes sizeDelta -100.
    SetSizeDelta(sizeDelta + newSize - Size());
}
void RectTransform::SetSize(Axis axis, float length) {
    Vector2 newSize = Size();
    newSize[int(axis)] = length;
    SetSize(newSize);
}

// Per axis: the anchors mark a stretch of the parent, the element is that much longer, and its pivot stands
// that far from the same share of the stretch.
Vector3 RectTransform::PlaceBelow(const Transform* above) const {
    const RectTransform* parent = AsRect(above);
    // Reads the parent's stored size, so the parent must have been placed before its children.
    Vector2 parentSize = parent ? parent->size : Vector2();
    Vector2 parentStart = parent ? -engine::Scale(parent->pivot, parentSize) : Vector2();
    Vector2 span = anchorMax - anchorMin;
    size = engine::Scale(span, parentSize) + sizeDelta;
    // For a parent 400 wide with pivot 0.5, anchors 0 to 1 and own pivot 0.5, this is -200 + 0.5 *
    // 400 + anchoredPosition, the parent's middle.
    Vector2 place =
        parentStart + engine::Scale(anchorMin + engine::Scale(span, pivot), parentSize) + anchoredPosition;
    return {place.x, place.y, Transform::PlaceBelow(above).z};
}

// Solves PlaceBelow for anchoredPosition: with both anchors at 1 in that same parent the anchor
// lies at 200, so position 150 is stored as -50. It uses Size and not the field, because the
// parent may be stale at this point.
void RectTransform::KeepLocalPosition(const Vector3& position, const Transform* above) {
    Transform::KeepLocalPosition(position, above);
    const RectTransform* parent = AsRect(above);
    Vector2 parentSize = parent ? parent->Size() : Vector2();
    Vector2 parentStart = parent ? -engine::Scale(parent->pivot, parentSize) : Vector2();
    Vector2 anchor =
        parentStart + engine::Scale(anchorMin + engine::Scale(anchorMax - anchorMin, pivot), parentSize);
    anchoredPosition = position.XY() - anchor;
}

void RectTransform::SetLocalPosition(const Vector3& position) {
    Handle<SceneObject> parent = Object().Parent();
    KeepLocalPosition(position, parent ? &parent->Transform() : nullptr);
    MarkStale();
}

std::array<Vector3, 4> RectTransform::Corners() const {
    Rect area = Area();
    const Matrix4& matrix = World();
    Vector2 min = area.Min(), max = area.Max();
    return {matrix.Point({min.x, min.y, 0}), matrix.Point({min.x, max.y, 0}), matrix.Point({max.x, max.y, 0}),
            matrix.Point({max.x, min.y, 0})};
}

Box RectTransform::Bounds() const {
    std::array<Vector3, 4> corners = Corners();
    // Starts at a corner, because a box begun at the world's origin would always include it.
    Box bounds = {corners[0], {}};
    for (const Vector3& corner : corners) bounds.Encapsulate(corner);
    return bounds;
}

std::optional<Vector2> RectTransform::ToLocal(const Vector2& screenPoint, Handle<Camera> camera) const {
    Matrix4 inverse = World().Inverse();
    // Without a camera, screen points are taken as world units, at the depth of the rectangle.
    if (!camera) return inverse.Point({screenPoint.x, screenPoint.y, World().Position().z}).XY();
    Ray ray = camera->ScreenToRay(screenPoint);
    Vector3 origin = inverse.Point(ray.origin);
    Vector3 direction = inverse.Direction(ray.direction);
    if (direction.z == 0) return std::nullopt;
    // In local space the rectangle lies in z = 0: from z -10 with direction.z 0.5, the ray meets
    // it at 20. A negative distance lies behind the ray's start, and a zero direction.z never
    // meets the plane.
    float distance = -origin.z / direction.z;
    // An orthographic camera may stand right in the plane.
    if (distance < -1e-3f && !camera->isOrthographic) return std::nullopt;
    return (origin + direction * distance).XY();
}

bool RectTransform::Contains(const Vector2& screenPoint, Handle<Camera> camera) const {
    std::optional<Vector2> local = ToLocal(screenPoint, camera);
    return local && Area().Contains(*local);
}

void RectTransform::Mirror(Axis axis, bool childrenToo, bool inPlace) {
    if (childrenToo) {
        for (const Ref<SceneObject>& child : Object().Children()) {
            // Children also mirror their place, whatever inPlace says for this element, since they
            // must change sides within it.
            if (auto* rect = As<RectTransform>(&child->Transform())) rect->Mirror(axis, true, false);
        }
    }
    int i = int(axis);
    pivot[i] = 1 - pivot[i];
    if (!inPlace) {
        anchoredPosition[i] = -anchoredPosition[i];
        float oldMin = anchorMin[i];
        // Minimum and maximum trade roles so that they stay in order: anchors 0.2 and 0.5 become
        // 0.5 and 0.8. sizeDelta stays, as a length has no side.
        anchorMin[i] = 1 - anchorMax[i];
        anchorMax[i] = 1 - oldMin;
    }
    MarkStale();
    MarkMeshes(Object());
}

void RectTransform::SwapAxes(bool childrenToo, bool inPlace) {
    if (childrenToo) {
        for (const Ref<SceneObject>& child : Object().Children()) {
            if (auto* rect = As<RectTransform>(&child->Transform())) rect->SwapAxes(true, false);
        }
    }
    auto swap = [](Vector2& v) { std::swap(v.x, v.y); };
    swap(pivot);
    // Unlike in Mirror, the size changes too: 100 by 40 becomes 40 by 100, even in place.
    swap(sizeDelta);
    if (!inPlace) {
        swap(anchoredPosition);
        swap(anchorMin);
        swap(anchorMax);
    }
    MarkStale();
    MarkMeshes(Object());
}

// Which fields were animated is not known here, so it marks as much as a new pivot would.
void RectTransform::OnAnimationApplied() {
    MarkStale();
    MarkMeshes(Object());
}

void RectTransform::OnEnabled() {
    // PointerTracker::Enter compares this with the frame of the press.
    enabledFrame = Clock::FrameCount();
    toldSize = Size();
    CanvasUpdate::Watch(*this);
    CanvasUpdate::MarkStructure(Object());
}

void RectTransform::OnDisabled() {
    CanvasUpdate::Unwatch(*this);
    // The parent is marked, as this element is dropping out; a root has nobody to mark.
    if (Handle<SceneObject> parent = Object().Parent()) CanvasUpdate::MarkStructure(*parent);
}

void RectTransform::OnChildrenChanged() {
    // An inactive element can skip this, because OnEnabled marks the structure anyway.
    if (IsActive()) CanvasUpdate::MarkStructure(Object());
}

} // namespace engine
