/*
 * Sizes and places canvases and decides which of them draw on their own. A root canvas fits itself
 * to the screen or its camera and holds the scale, which nested ones ask it for. A canvas has a
 * builder and is registered for updates just while it is enabled and is a root or has its own
 * order. Setters here and in the scaler on the same object store a value and then refit the
 * canvas, except for the order and the reference pixels.
 */
#include "engine/ui/Canvas.h"

#include "engine/render/Screen.h"
#include "engine/ui/CanvasBuilder.h"
#include "engine/ui/CanvasUpdate.h"

namespace engine {

DESCRIBE(CanvasMode) {
    c.VALUE(Overlay).VALUE(Camera).VALUE(World);
}
DESCRIBE(Canvas) {
    c.Name("Canvas").Base<UiComponent>();
    c.Order(Hook::Enabled, -100); // its size is known when what is below wakes
    c.FIELD(mode).FIELD(camera).FIELD(planeDistance).FIELD(sortingOrder).FIELD(hasOwnOrder);
}
DESCRIBE(ScreenMatch) {
    c.VALUE(WidthOrHeight).VALUE(Expand).VALUE(Shrink);
}
DESCRIBE(CanvasScaler) {
    c.Name("CanvasScaler").Base<UiComponent>();
    c.Order(Hook::Enabled, -100);
    c.FIELD(referenceResolution).FIELD(matchMode).FIELD(match).FIELD(referencePixelsPerUnit);
    c.FIELD(worldPixelsPerUnit);
}
DESCRIBE(GraphicRaycaster) {
    c.Name("GraphicRaycaster").Base<UiComponent>();
}

Canvas::Canvas() = default;
Canvas::~Canvas() = default;

Handle<Canvas> Canvas::Above(const SceneObject& object) {
    return object.GetAbove<Canvas>(true);
}

// The search begins at the parent, since the canvas would otherwise find itself.
bool Canvas::IsRoot() const {
    Handle<SceneObject> parent = Object().Parent();
    return !parent || !Above(*parent);
}

Handle<Canvas> Canvas::Root() const {
    auto root = Handle<engine::Canvas>(const_cast<Canvas*>(this));
    while (Handle<SceneObject> parent = root->Object().Parent()) {
        Handle<engine::Canvas> next = Above(*parent);
        if (!next) break;
        root = next;
    }
    return root;
}

void Canvas::SetMode(CanvasMode newMode) {
    mode = newMode;
    Fit();
}
void Canvas::SetCamera(Handle<engine::Camera> newCamera) {
    camera = newCamera;
    Fit();
}
void Canvas::SetPlaneDistance(float metres) {
    planeDistance = metres;
    Fit();
}
void Canvas::SetSortingOrder(int order) {
    // Setting any order, even 0, makes a nested canvas draw alone from then on. An inactive one
    // catches up in OnEnabled.
    sortingOrder = order;
    hasOwnOrder = true;
    if (IsActive()) FollowOrder();
}

float Canvas::Scale() const {
    return Root()->scale;
}

Handle<engine::Camera> Canvas::PointerCamera() const {
    Handle<engine::Canvas> root = Root();
    if (root->mode == CanvasMode::Overlay) return nullptr;
    // In camera mode the answer may be null, while a world canvas without a camera falls back to
    // the main one.
    if (root->camera || root->mode == CanvasMode::Camera) return root->camera;
    return engine::Camera::Main();
}

void Canvas::FollowOrder() {
    bool drawsAlone = IsRoot() || hasOwnOrder;
    // The builder itself records whether the canvas draws alone, so calls that change nothing end
    // here, and the parent is marked only on a real change.
    if (drawsAlone == bool(builder)) return;
    if (drawsAlone) {
        builder = std::make_unique<CanvasBuilder>(*this);
        CanvasUpdate::Add(*this);
    } else {
        builder.reset();
        CanvasUpdate::Remove(*this);
    }
    if (Handle<SceneObject> parent = Object().Parent()) CanvasUpdate::MarkStructure(*parent);
}

void Canvas::OnEnabled() {
    FollowOrder();
    Fit();
}

void Canvas::OnDisabled() {
    CanvasUpdate::Remove(*this);
    builder.reset();
    if (Handle<SceneObject> parent = Object().Parent()) CanvasUpdate::MarkStructure(*parent);
}

void Canvas::Fit() {
    // An inactive canvas is fitted when it is enabled. Nested ones keep their own rectangle.
    if (!IsActive() || !IsRoot()) return;
    Handle<CanvasScaler> scaler = Get<CanvasScaler>();
    if (scaler && !scaler->IsActive()) scaler = nullptr;
    // A canvas in the world only takes its scale; its place and size are left alone.
    if (mode == CanvasMode::World) {
        scale = scaler ? scaler->WorldPixelsPerUnit() : 1;
        return;
    }
    Vector2 screen = {float(Screen::Width()), float(Screen::Height())};
    scale = scaler ? scaler->ScaleFor(screen) : 1;
    RectTransform& rect = Rect();
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.SetPivot({0.5f, 0.5f});
    // The size is in canvas units: a screen of 1920 x 1080 at scale 1.5 gives 1280 x 720, which
    // the local scale brings back to full size.
    rect.SetSizeDelta(screen / scale);
    // Camera mode without a camera goes on below and is placed like an overlay.
    if (mode == CanvasMode::Camera && camera) return FitCamera(*camera);
    Vector3 place = {screen.x / 2, screen.y / 2, 0};
    if (rect.Position() != place) rect.SetPosition(place);
    if (rect.Rotation() != Quaternion()) rect.SetRotation({});
    if (rect.LocalScale() != Vector3{scale, scale, scale}) rect.SetLocalScale({scale, scale, scale});
}

void Canvas::FitCamera(const engine::Camera& seenBy) {
    const engine::Transform& eye = seenBy.Transform();
    // The height that the camera sees at the plane, in metres. An orthographic size of 5 gives 10;
    // on 1080 pixels at scale 1.5, one canvas unit is then 10 / 1080 * 1.5, about 0.0139 metres.
    float height = seenBy.isOrthographic ? 2 * seenBy.orthographicSize
                                         : 2 * planeDistance * Tan(ToRadians(seenBy.fieldOfView) / 2);
    float unit = std::max(height, 1e-6f) / float(Screen::Height()) * scale; // metres
    RectTransform& rect = Rect();
    Vector3 place = eye.Position() + eye.Forward() * planeDistance;
    if (rect.Position() != place || rect.Rotation() != eye.Rotation()) rect.SetPose(place, eye.Rotation());
    if (rect.LocalScale() != Vector3{unit, unit, unit}) rect.SetLocalScale({unit, unit, unit});
}

float CanvasScaler::ScaleFor(Vector2 screen) const {
    float x = screen.x / std::max(referenceResolution.x, 1.0f);
    float y = screen.y / std::max(referenceResolution.y, 1.0f);
    switch (matchMode) {
    case ScreenMatch::Expand: return std::min(x, y);
    case ScreenMatch::Shrink: return std::max(x, y);
    // Blends by powers, so opposite ratios cancel out: 2 and 0.5 with a match of 0.5 give 1, where
    // a plain average would give 1.25. Match 0 follows the width, 1 the height.
    default: return std::pow(x, 1 - match) * std::pow(y, match);
    }
}

void CanvasScaler::Changed() {
    if (Handle<engine::Canvas> canvas = Get<engine::Canvas>()) canvas->Fit();
}

void CanvasScaler::SetReferenceResolution(Vector2 resolution) {
    referenceResolution = resolution;
    Changed();
}
void CanvasScaler::SetMatchMode(ScreenMatch newMode) {
    matchMode = newMode;
    Changed();
}
void CanvasScaler::SetMatch(float newMatch) {
    match = newMatch;
    Changed();
}
void CanvasScaler::SetReferencePixelsPerUnit(float pixels) {
    referencePixelsPerUnit = pixels;
    // This does not enter the scale, so the meshes are marked instead of fitting the canvas.
    CanvasUpdate::MarkMeshesBelow(Object());
}
void CanvasScaler::OnEnabled() {
    Changed();
}
void CanvasScaler::OnDisabled() {
    Changed();
}

} // namespace engine
