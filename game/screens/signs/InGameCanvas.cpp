/*
 * Hangs signs above triggers and fits each one to the camera. In every late frame a sign first
 * adapts its size and height to the distance, then tests whether it is in sight, and switches its
 * Canvas and Billboard only when that answer changes. Showing and hiding go through an effect
 * where there is one, and showState keeps it from being played twice in the same direction;
 * otherwise the object itself is switched.
 */
#include "game/screens/signs/InGameCanvas.h"

#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "framework/ui/effects/Effect.h"
#include "game/screens/signs/Billboard.h"
#include "game/screens/signs/ReadableInMirror.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(InGameCanvas) {
    c.Base<Component>();
    c.Order(Hook::LateFrame, -1); // after the camera, before its Billboard
    c.FIELD(effect).FIELD(showOnStart).FIELD(fullSizeFrom);
}

namespace {

bool SeesSignAt(const Camera& camera, const Vector3& place) {
    constexpr float margin = 8;  // metres; more than half of any sign
    constexpr float nearest = 5; // metres; nearer ones would hide the road
    // In the camera's own axes z is the depth ahead, and the limits widen with it. With a 60
    // degree field of view and z = 100, halfHeight is 57.7, so a sign up to 65.7 metres above or
    // below the axis counts as seen.
    Vector3 seen = camera.Transform().DirectionToLocal(place - camera.Transform().Position());
    if (seen.LengthSquared() > InGameCanvas::sightDistance * InGameCanvas::sightDistance) return false;
    float halfHeight = seen.z * Tan(ToRadians(camera.fieldOfView) / 2);
    return seen.z > nearest && std::abs(seen.y) < halfHeight + margin &&
           std::abs(seen.x) < halfHeight * camera.Aspect() + margin;
}

} // namespace

Handle<SceneObject> InGameCanvas::HangAbove(SceneObject& trigger, const Template& sign) {
    SceneObject& visual = trigger.Children().empty() ? trigger : *trigger.Children().front();
    // The scale is undone before the sign turns: below a stretched parent it would be sheared.
    Handle<SceneObject> holder = visual.CreateChild("SignHolder");
    Vector3 scale = visual.Transform().Scale();
    // A scale of 2 becomes 0.5; a scale of 0 has no inverse and becomes 1.
    for (int axis = 0; axis < 3; ++axis) scale[axis] = scale[axis] == 0 ? 1 : 1 / scale[axis];
    holder->Transform().SetLocalScale(scale);
    return sign.Create(trigger.Transform().Position() + Vector3::Up() * heightAboveTrigger, {}, holder);
}

void InGameCanvas::OnCreated() {
    canvas = Get<Canvas>();
    billboard = Get<Billboard>();
    Object().GetOrAdd<ReadableInMirror>();
}

void InGameCanvas::OnStarted() {
    homePlace = Transform().LocalPosition();
    if (effect && showOnStart) PlayEffect();
}

void InGameCanvas::OnLateFrame() {
    Handle<Camera> camera = Billboard::GameplayCamera();
    if (camera && fullSizeFrom > 0) FitToDistance(camera->Transform());
    bool isSeen = !camera || SeesSignAt(*camera, Transform().Position());
    if (std::exchange(isInSight, isSeen) == isSeen) return;
    if (canvas) canvas->SetEnabled(isSeen);
    if (!billboard) return;
    billboard->SetEnabled(isSeen);
    // Turned at once, since the Billboard was off while the sign was out of sight.
    if (isSeen) billboard->Face();
}

void InGameCanvas::FitToDistance(const engine::Transform& camera) {
    constexpr float least = 0.3f;
    const Handle<SceneObject> parent = Object().Parent();
    Vector3 place = parent ? parent->Transform().ToWorld(homePlace) : homePlace;
    const float newShare = std::clamp(Distance(place, camera.Position()) / fullSizeFrom, least, 1.f);
    if (newShare == 1 && share == 1) return;
    // Multiplying by the ratio keeps a negative x scale from ReadableInMirror: going from a share
    // of 0.5 to 0.3 multiplies by 0.6.
    Transform().SetLocalScale(Transform().LocalScale() * (newShare / share));
    share = newShare;
    // The sign sinks towards the camera's height but is never raised to it: with the camera at 2,
    // home at 6 and a share of 0.5 it stands at 4.
    place.y = Lerp(std::min(camera.Position().y, place.y), place.y, share);
    Transform().SetPosition(place);
}

void InGameCanvas::OnShow() {
    effect ? PlayEffect() : Object().SetActive(true);
}

void InGameCanvas::OnHide() {
    if (!effect) return Object().SetActive(false);
    if (std::exchange(showState, false)) effect->PlayReverse();
}

void InGameCanvas::PlayEffect() {
    // While the effect is inactive showState stays untouched, so a later call can still play it.
    if (effect->IsActive() && !std::exchange(showState, true)) effect->Play();
}

} // namespace Lotmark
