/*
 * Turns pointer events on a window into changes of the rig's yaw, pitch and wanted distance.
 * OnDragBegin records a finger, OnDrag lets one finger orbit and two pinch, and OnDragEnd forgets
 * it and lets a restricted view spring back. SwitchTo supplies the view whose limits apply; until
 * it and the rig are set, drags and the wheel move nothing.
 */
#include "game/vehicles/cameras/CameraFreeMove.h"

#include "game/common/properties/SharedProperties.h"
#include "game/vehicles/cameras/CameraBehaviour.h"
#include "game/vehicles/cameras/RelativePosition.h"
#include "game/vehicles/physics/CarMaths.h"

namespace OrbitingFollowCamera {

using namespace engine;
using Kordyn::Limit;

DESCRIBE(CameraFreeMove) {
    c.Base<Nembrio::UI::HudWindow>();
}

namespace {

constexpr float MetresPerNotch = 1;

} // namespace

void CameraFreeMove::SwitchTo(Handle<RelativePosition> position) {
    view = position;
    freeMoveEnabled = position->freeMoveEnabled;
}

void CameraFreeMove::OnDragBegin(PointerEvent& event) {
    if (!view || !behaviour) return;
    // A repeated begin for the same id is ignored, or one finger would count as two and start a
    // pinch.
    if (std::ranges::count(touches, event.pointerId, &Finger::id) == 0)
        touches.push_back({event.pointerId, event.position});
    bool isPinch = touches.size() > 1;
    if (isPinch) lastSqrMagnitude = SquaredSpread();
    // A lone finger on a restricted view raises nothing, since SpringBack returns the rig to that
    // view anyway.
    if (isPinch ? !behaviour->isFixed : !view->freeMoveRestricted) StartDrag.Raise();
}

void CameraFreeMove::OnDrag(PointerEvent& event) {
    auto finger = std::ranges::find(touches, event.pointerId, &Finger::id);
    if (finger == touches.end() || !behaviour) return;
    finger->position = event.position;
    if (touches.size() == 1 && freeMoveEnabled) Orbit(event.movement);
    if (touches.size() > 1 && finger - touches.begin() < 2) Pinch();
}

void CameraFreeMove::OnDragEnd(PointerEvent& event) {
    std::erase_if(touches, [&](const Finger& finger) { return finger.id == event.pointerId; });
    if (!freeMoveEnabled || !view) return;
    SpringBack();
    CameraMoved.Raise();
}

void CameraFreeMove::SpringBack() {
    if (!view || !view->freeMoveRestricted || !behaviour) return;
    behaviour->yawAngle = view->yawAngle;
    behaviour->pitchAngle = view->pitchAngle;
}

void CameraFreeMove::OnPointerClick(PointerEvent& event) {
    if (!event.isDragging) Clicked.Raise();
}

void CameraFreeMove::OnScroll(PointerEvent& event) {
    if (!view || !behaviour || behaviour->isFixed) return;
    StartDrag.Raise();
    // A notch of +1 asks for one metre less, and the share of 1 sets it without easing.
    ZoomTowards(-event.scroll.y * MetresPerNotch, 1);
}

// A release that came while it was hidden would turn the next drag into a pinch, and leave a driver with his
// head turned.
void CameraFreeMove::OnDisabled() {
    HudWindow::OnDisabled();
    if (!std::exchange(touches, {}).empty()) SpringBack();
}

void CameraFreeMove::Orbit(Vector2 movement) {
    float most = view->freeMoveMaxCameraRotationIncrease;
    const float side = Lotmark::SharedProperties::InvertCamera()->Value() ? -1 : 1; // as he sees it
    float right = side * ClampLength(movement.x * 5, most);
    float down = -ClampLength(movement.y * 5, most);
    CameraBehaviour& rig = *behaviour;
    if (view->freeMoveRestricted) {
        // The limits count from the view's own angles: a view at yaw 90 with limits -30 and 30
        // keeps the rig between 60 and 120.
        const float yaw = rig.yawAngle - view->yawAngle, pitch = rig.pitchAngle - view->pitchAngle;
        rig.yawAngle = view->yawAngle + Limit(yaw + right / 10, view->yawAngleMin, view->yawAngleMax);
        rig.pitchAngle =
            view->pitchAngle + Limit(pitch + down / 10, view->pitchAngleMin, view->pitchAngleMax);
    } else {
        rig.yawAngle += right / 3;
        rig.pitchAngle += down / 3;
    }
}

void CameraFreeMove::Pinch() {
    if (behaviour->isFixed) return;
    float spread = SquaredSpread();
    // Squared lengths are compared: fingers going from 100 to 110 pixels apart give 10000 - 12100
    // = -2100, so a change of -21, towards the car.
    float closing = std::exchange(lastSqrMagnitude, spread) - spread;
    ZoomTowards(closing / 100, FrameTime() * view->freeMoveDistanceChangeSpeed);
}

void CameraFreeMove::ZoomTowards(float change, float share) {
    float distance = behaviour->Distance();
    // The goal is limited before the easing: from 8 with a minimum of 4, a change of -21 gives
    // goal 4, and a share of 0.1 asks for 7.6.
    float goal = Limit(distance + change, view->distanceMin, view->distanceMax);
    behaviour->SetWantedDistance(share >= 1 ? goal : Lerp(distance, goal, share));
    behaviour->DistanceChanged.Raise(false);
}

float CameraFreeMove::SquaredSpread() const {
    Vector2 between = touches[0].position - touches[1].position;
    return Dot(between, between);
}

} // namespace OrbitingFollowCamera
