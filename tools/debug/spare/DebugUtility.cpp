/*
 * Draws boxes that show an object's extent and the direction it faces. The DrawBounds component
 * reads its renderer's box once at the start, so later changes of it don't show, and OnFrame draws
 * while drawOnPlay is on. DebugUtility's two functions hand their outlines on to UtilPMGUI.
 */
#include "tools/debug/spare/DebugUtility.h"

#include "engine/physics/BoxCollider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "pluginmanager/toolkit/UtilPMGUI.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DrawBounds) {
    c.Base<Component>().FIELD(gizmoColorBase).FIELD(boundSizeMultiplier).FIELD(drawOnPlay);
}

DESCRIBE(FollowDebugDrawer) {
    c.Base<Component>();
    c.FIELD(minDistance).FIELD(minWarningDistance).FIELD(maxWarningDistance).FIELD(maxDistance);
}

void DebugUtility::DrawBounds(const Box& bounds, const Color& color) {
    PM::UtilPMGUI::DrawBounds(bounds, color);
}

void DebugUtility::DrawRect(const Rect& rect, const Color& color, float depth) {
    PM::UtilPMGUI::DrawRect(rect, color, depth);
}

void DrawBounds::OnStarted() {
    if (Handle<Renderer> renderer = Get<Renderer>()) bounds = renderer->Bounds();
}

void DrawBounds::OnFrame() {
    if (!drawOnPlay) return;
    const engine::Transform& place = Transform();
    DebugDraw::Box({-bounds.centre, bounds.size * boundSizeMultiplier}, gizmoColorBase, 0, place.World());
    Handle<BoxCollider> collider = Get<BoxCollider>();
    if (!collider) return;
    // The middle of the front face, half the scaled depth ahead of the centre: a size of 4 along z
    // with a scale of 1.5 gives 3.
    Vector3 front =
        place.ToWorld(collider->Centre()) + place.Forward() * (collider->Size().z / 2 * place.LocalScale().z);
    DebugDraw::Ray(front, place.Forward() * 2, Color::Red());
}

} // namespace Lotmark
