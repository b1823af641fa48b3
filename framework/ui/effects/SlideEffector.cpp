#include "framework/ui/effects/SlideEffector.h"

#include "engine/ui/Canvas.h"
#include "framework/ui/effects/EffectorKinds.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

namespace {

Matrix4 RestPoseOf(const SceneObject& object) {
    if (auto controller = object.Get<TransformationsController>()) return controller->RestPose();
    const Transform& own = object.Transform();
    return Matrix4::Pose(own.LocalPosition(), own.LocalRotation(), own.LocalScale());
}

// How far the element has to go, in its parent's units, until its trailing side touches the canvas's edge. It
// is measured with all objects at rest: a window that is just popping up has no size.
Vector3 WayOff(const RectTransform& element, const RectTransform& canvas, const Vector3& direction) {
    Matrix4 parentToCanvas;
    for (auto above = element.Object().Parent(); above && &above->Transform() != &canvas;
         above = above->Parent()) {
        parentToCanvas = RestPoseOf(*above) * parentToCanvas;
    }
    Matrix4 toCanvas = parentToCanvas * RestPoseOf(element.Object());
    Rect area = element.Area();
    Vector3 centre = toCanvas.Point({area.Centre().x, area.Centre().y, 0});
    Vector3 across = toCanvas.Direction({area.width / 2, 0, 0});
    Vector3 up = toCanvas.Direction({0, area.height / 2, 0});

    Rect screen = canvas.Area();
    float longest = std::max(std::abs(direction.x), std::abs(direction.y));
    Vector3 way;
    for (int axis = 0; axis < 2; ++axis) {
        if (direction[axis] == 0) continue;
        float edge = screen.Centre()[axis] + screen.Size()[axis] / 2 * direction[axis] / longest;
        float halfSize = std::abs(across[axis]) + std::abs(up[axis]);
        way[axis] = edge + std::copysign(halfSize, direction[axis]) - centre[axis];
    }
    return parentToCanvas.Inverse().Direction(way);
}

} // namespace

DESCRIBE(SlideEffector) {
    c.Base<TransformEffector>();
}

void SlideEffector::ProcessPlayForward(float t, bool transition) {
    bool comesIn = transition || DataAs<SlideEffectorData>().OffScreen();
    Show(comesIn ? 1 - t : t);
}

void SlideEffector::Show(float newShare) {
    auto& data = DataAs<SlideEffectorData>();
    share = newShare;
    ReportPosition((data.OffScreen() ? OffScreenOrigin() : data.Offset()) * share);
}

Vector3 SlideEffector::OffScreenOrigin() {
    if (!canvas) FindCanvas();
    if (!canvas || !element) return {};
    Placement placement = {canvas->Size(), element->Size(), Controller().DefaultLocalPosition};
    if (calculatedFor != placement) {
        originPosition = WayOff(*element, *canvas, DataAs<SlideEffectorData>().ReflectedDirection());
        calculatedFor = placement;
    }
    return originPosition;
}

void SlideEffector::FindCanvas() {
    element = As<RectTransform>(&Transform());
    Handle<SceneObject> parent = Object().Parent();
    Handle<Canvas> nearest = element && parent ? Canvas::Above(*parent) : nullptr;
    if (!nearest) return;
    canvas = &nearest->Root()->Rect();
    canvas->resized.Add(this, &SlideEffector::OnCanvasResized);
}

// What has left the canvas stays outside when the canvas grows.
void SlideEffector::OnCanvasResized() {
    if (share == 0) return;
    Show(share);
    Flush();
}

} // namespace Nembrio::Effects
