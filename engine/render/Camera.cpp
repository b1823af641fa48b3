/*
 * Keeps enabled cameras in a shared list, orders them for drawing and converts points between
 * world, viewport and pixels. The conversions go through View and Projection, which are computed
 * afresh from the object's pose and the fields at each call. The screen functions only scale by
 * the pixel size, taken from the target or else the screen, and leave the rest to their viewport
 * counterparts.
 */
#include "engine/render/Camera.h"

#include "engine/base/Heap.h"
#include "engine/render/Curtain.h"
#include "engine/render/EnabledList.h"
#include "engine/render/GraphicsCard.h"
#include "engine/render/Screen.h"
#include "engine/render/drawing/SceneDrawing.h"
#include "engine/render/drawing/UploadBudget.h"

namespace engine {
namespace {

// It is not to be built up before the player's eyes. Where a processor draws, its meshes need their memory at
// once.
void PrepareNewView() {
    constexpr std::size_t meshes = 12'000'000; // bytes
    // The budget is lifted for every new view; memory is prepared only with an open screen, a
    // closed curtain and a processor as graphics card.
    UploadBudget::LiftOnce();
    if (Screen::IsOpen() && Curtain::IsClosed() && GraphicsCard::Get().isProcessor)
        Heap::PrepareLarge(meshes);
}

} // namespace

DESCRIBE(ClearMode) {
    c.VALUE(Sky).VALUE(Color).VALUE(DepthOnly).VALUE(Nothing);
}
DESCRIBE(Camera) {
    c.Name("Camera").Base<Component>();
    c.FIELD(depth).FIELD(clearMode).FIELD(clearColor).FIELD(mask).FIELD(cullDistances);
    c.FIELD(near).FIELD(far).FIELD(fieldOfView).FIELD(isOrthographic).FIELD(orthographicSize);
    c.FIELD(target).FIELD(invertsCulling);
    c.FIELD(allowsHdr).FIELD(allowsMultisampling).FIELD(usesOcclusionCulling).FIELD(makesDepthTexture);
}

void Camera::OnEnabled() {
    EnabledList<Camera>::Add(this);
    if (!target) PrepareNewView();
}
void Camera::OnDisabled() {
    EnabledList<Camera>::Remove(this);
}

Handle<Camera> Camera::Main() {
    for (Camera* camera : EnabledList<Camera>::All()) {
        if (camera->Object().Tag() == "MainCamera") return camera;
    }
    return nullptr;
}

std::vector<Handle<Camera>> Camera::All() {
    std::span<Camera* const> enabled = EnabledList<Camera>::All();
    std::vector<Handle<Camera>> all(enabled.begin(), enabled.end());
    // Stable, so cameras of equal rank keep their order from the enabled list.
    std::stable_sort(all.begin(), all.end(),
                     [](const Handle<Camera>& a, const Handle<Camera>& b) { return DrawnBefore(*a, *b); });
    return all;
}

bool Camera::DrawnBefore(const Camera& a, const Camera& b) {
    // A camera with a target and depth 10 comes before one for the screen with depth -1; depth
    // decides only within the same kind.
    return bool(a.target) != bool(b.target) ? bool(a.target) : a.depth < b.depth;
}

Handle<Camera> Camera::Find(std::string_view name) {
    for (Camera* camera : EnabledList<Camera>::All()) {
        if (camera->Object().Name() == name || camera->Object().Tag() == name) return camera;
    }
    return nullptr;
}

int Camera::PixelWidth() const {
    return target ? target->Width() : Screen::Width();
}
int Camera::PixelHeight() const {
    return target ? target->Height() : Screen::Height();
}
int Camera::ScaledPixelWidth() const {
    return target ? target->Width() : int(float(Screen::Width()) * Screen::WorldScale());
}
int Camera::ScaledPixelHeight() const {
    return target ? target->Height() : int(float(Screen::Height()) * Screen::WorldScale());
}

float Camera::Aspect() const {
    // A height of 0 counts as 1, which avoids a division by zero.
    return float(PixelWidth()) / float(std::max(PixelHeight(), 1));
}

Matrix4 Camera::Projection() const {
    if (isOrthographic) {
        float height = orthographicSize;
        float width = height * Aspect();
        return projectionFactor * Matrix4::Orthographic(-width, width, -height, height, near, far);
    }
    // An angle of 0 or 180 degrees or a near plane at 0 would give no usable perspective matrix,
    // hence the limits.
    return projectionFactor *
           Matrix4::Perspective(std::clamp(fieldOfView, 1.0f, 179.0f), Aspect(), std::max(near, 0.001f), far);
}

Matrix4 Camera::View() const {
    // Scale is left out, so a scaled object does not distort its camera's picture.
    return Matrix4::Pose(Transform().Position(), Transform().Rotation()).Inverse();
}

Vector3 Camera::WorldToViewport(const Vector3& point) const {
    Vector3 seen = View().Point(point);
    Vector3 projected = Projection().Project(seen);
    // x and y go from -1..1 to 0..1; z stays the depth in camera space, which ViewportToWorld
    // expects back.
    return {projected.x * 0.5f + 0.5f, projected.y * 0.5f + 0.5f, seen.z};
}

Vector3 Camera::WorldToScreen(const Vector3& point) const {
    Vector3 viewport = WorldToViewport(point);
    return {viewport.x * float(PixelWidth()), viewport.y * float(PixelHeight()), viewport.z};
}

// All points of the picture at one place lie on a line through camera space; z chooses one of them.
Vector3 Camera::ViewportToWorld(const Vector3& point) const {
    Matrix4 back = Projection().Inverse();
    Vector3 close = back.Project({point.x * 2 - 1, point.y * 2 - 1, -1});
    Vector3 distant = back.Project({point.x * 2 - 1, point.y * 2 - 1, 1});
    // With the ends at depths 1 and 11, a z of 6 gives a share of 0.5. A z beyond the ends gives a
    // share outside 0..1, so the interpolation must not clamp.
    float share = distant.z == close.z ? 0 : (point.z - close.z) / (distant.z - close.z);
    return View().Inverse().Point(LerpUnclamped(close, distant, share));
}

Vector3 Camera::ScreenToWorld(const Vector3& point) const {
    return ViewportToWorld({point.x / float(PixelWidth()), point.y / float(PixelHeight()), point.z});
}

Ray Camera::ViewportToRay(const Vector2& point) const {
    // Two points at one place of the picture, a metre apart in depth, give the direction, for
    // perspective and orthographic views alike.
    Vector3 start = ViewportToWorld({point.x, point.y, near});
    return {start, (ViewportToWorld({point.x, point.y, near + 1}) - start).Normalized()};
}

Ray Camera::ScreenToRay(const Vector2& point) const {
    return ViewportToRay({point.x / float(PixelWidth()), point.y / float(PixelHeight())});
}

void Camera::Draw() {
    SceneDrawing::DrawOnce(*this, target);
}
void Camera::Draw(Ref<RenderTexture> into) {
    SceneDrawing::DrawOnce(*this, std::move(into));
}

} // namespace engine
