/*
 * Brings a garage object on show or takes it off, in the manner that the hall's list names: by
 * animator triggers, by a slide between two local positions, or by switching the object on and
 * off. By default, showing also sends the garage's camera gliding to the object's anchor view.
 * Slide and glide are separate routines; starting one stops its predecessor, and neither starts on
 * an inactive object. The hooks for additional transitions run inside the slide, so the other two
 * manners never reach them.
 */
#include "game/garage/cars/GarageObject.h"

#include "engine/animation/Animator.h"
#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "game/garage/cars/GarageObjectList.h"
#include "game/garage/scene/GarageManager.h"
#include "game/garage/scene/Glide.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageObject) {
    c.Base<Component>().FIELD(garageObjectType).FIELD(cameraAnchor).FIELD(cameraZPos);
    c.FIELD(garageObjectShown).FIELD(garageObjectHidden);
}

namespace {

// Without a list the objects slide, which needs no animator.
GarageAnimationType AnimationOfHall() {
    Handle<GarageObjectList> list = GarageObjectList::Instance();
    return list ? list->AnimationType() : GarageAnimationType::transition;
}

} // namespace

void GarageObject::SetGarageObjectType(const std::string& type) {
    // Setting the same type again must not reset an object that is already on show.
    if (type == garageObjectType) return;
    garageObjectType = type;
    OnGarageObjectTypeChanged();
}

// This runs at creation and, by default, after each change of type. Both routines stop first, or a
// running slide would move the object away from the hidden position set here. With isOnShow
// cleared, the list will show the object again when asked.
void GarageObject::InitParameters() {
    slide.Stop();
    glide.Stop();
    isOnShow = false;
    Transform().SetLocalPosition(garageObjectHidden);
    garageObjectRotation = Transform().LocalRotation();
    animator = GetBelow<Animator>(true);
}

void GarageObject::Show() {
    isOnShow = true;
    switch (AnimationOfHall()) {
    case GarageAnimationType::animator: return StartShowAnim();
    case GarageAnimationType::transition: return ShowByTransition();
    case GarageAnimationType::replace: return ShowByReplace();
    }
}

void GarageObject::Hide() {
    isOnShow = false;
    // Otherwise this object's glide would go on pulling the camera while the next object's glide
    // moves it too.
    glide.Stop();
    switch (AnimationOfHall()) {
    case GarageAnimationType::animator: return StartHideAnim();
    case GarageAnimationType::transition: return HideByTransition();
    case GarageAnimationType::replace: return HideByReplace();
    }
}

void GarageObject::StartShowAnim() {
    if (!animator) return ShowByTransition();
    animator->SetTrigger(ParameterId::Of("Show"));
    StartCameraMovement();
}

void GarageObject::StartHideAnim() {
    if (!animator) return HideByTransition();
    animator->SetTrigger(ParameterId::Of("Hide"));
}

void GarageObject::ShowByReplace() {
    // The object must be active before the camera movement, since GlideCameraTo starts nothing on
    // an inactive one.
    Object().SetActive(true);
    StartCameraMovement();
}

void GarageObject::HideByReplace() {
    Object().SetActive(false);
}

void GarageObject::ShowByTransition() {
    SlideTo(garageObjectShown, true);
    StartCameraMovement();
}

void GarageObject::HideByTransition() {
    SlideTo(garageObjectHidden, false);
}

void GarageObject::StartCameraMovement() {
    GlideCameraTo(cameraAnchor, Glide::usualSpeed);
}

void GarageObject::SlideTo(const Vector3& localPosition, bool isShowing) {
    slide.Stop();
    targetPosition = localPosition;
    if (Object().IsActive()) slide = Start(Sliding(isShowing));
}

void GarageObject::FinishSlide() {
    // With no slide under way the target may be stale or never set, so the position stays.
    // Stopping the routine also means that ShowingEnded and HidingEnded are not called.
    if (!slide.IsRunning()) return;
    slide.Stop();
    Transform().SetLocalPosition(targetPosition);
}

void GarageObject::GlideCameraTo(Handle<Camera> view, float speed) {
    glide.Stop();
    if (view && Object().IsActive()) glide = Start(CameraMovement(view, speed));
}

Routine GarageObject::Sliding(bool isShowing) {
    // The slide starts from where the object stands, so one that is turned back halfway does not
    // jump.
    Vector3 start = Transform().LocalPosition();
    SetAdditionalTransitions();
    Glide pace(Glide::usualSpeed, isShowing);
    while (pace.Advance(FrameTime())) {
        Transform().SetLocalPosition(Lerp(start, targetPosition, pace.Progress()));
        UpdateAdditionalTransitions(pace.Progress(), isShowing);
        co_await NextFrame();
    }
    isShowing ? ShowingEnded() : HidingEnded();
}

// The view is read at each step, because it may ride on a sliding car.
Routine GarageObject::CameraMovement(Handle<Camera> view, float speed) {
    co_await EndOfFrame();
    Handle<GarageManager> garage = GarageManager::Instance();
    Handle<Camera> camera = garage ? garage->garageCamera : nullptr;
    if (!camera) co_return;
    // The start is read after the wait and then stays fixed, while the view may move: at progress
    // 0.5 the camera is halfway between this start and the view's present place.
    Vector3 position = camera->Transform().Position();
    Quaternion rotation = camera->Transform().Rotation();
    float fieldOfView = camera->fieldOfView, near = camera->near;

    Glide pace(speed);
    // Camera and view are tested at each step, because either can go while the routine waits for
    // the next frame.
    while (camera && view && pace.Advance(FrameTime())) {
        float progress = pace.Progress();
        camera->Transform().SetPose(Lerp(position, view->Transform().Position(), progress),
                                    Lerp(rotation, view->Transform().Rotation(), progress));
        camera->fieldOfView = Lerp(fieldOfView, view->fieldOfView, progress);
        camera->near = Lerp(near, view->near, progress);
        co_await NextFrame();
    }
}

} // namespace Lotmark::Garage
