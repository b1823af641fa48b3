/*
 * Plays the camera's part in the end of a mission. The Play methods go through Prepare, which may
 * refuse, and Run, which locks driving, switches off the rig and the obstacle detector and starts
 * the Drift routine. Drift moves and turns the camera until its time is up, then StopAnimation
 * undoes the changes through Restore and raises AnimationFinished. A temporary property in the
 * data service marks a run as playing, which keeps a second one from starting and lets
 * IsAnyPlaying answer without an instance.
 */
#include "game/vehicles/cameras/EndGameAnimation.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "game/common/GameplayEvents.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/CameraObstaclesDetector.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/cameras/UIFailScreen.h"
#include "game/vehicles/cameras/ViewHUDStateToggle.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/physics/DrivingProperties.h"

namespace OrbitingFollowCamera {

using namespace engine;

DESCRIBE(PositionOverrides) {
    c.FIELD(directions);
}

DESCRIBE(EndGameAnimation) {
    c.Base<Component>().FIELD(animationCurve).FIELD(positionOverrides).FIELD(positionLerpDistance);
    c.FIELD(successAnimationTime).FIELD(failAnimationTime);
}

namespace {

constexpr float TooFastToDrift = 20; // metres per second

template <class T>
Handle<T> FindWindow() {
    return Core::UI() ? Core::UI()->GetWindow<T>(T::WindowKey) : nullptr;
}

// Without a vehicle this is false, so the camera then turns but doesn't drift.
bool IsVehicleSlow() {
    return Lotmark::PlayersCar::Vehicle() && Lotmark::PlayersCar::Vehicle()->Velocity() < TooFastToDrift;
}

} // namespace

void EndGameAnimation::OnCreated() {
    rig = Get<CameraBehaviour>();
    canDriveProperty = Kordyn::DrivingProperties::CanDrive();
    isAnimationPlaying = Core::Data()->GetTemporaryProperty<bool>(IsPlayingPropertyKey);
    for (Event<>* end :
         {&Lotmark::GameplayEvents::GameWillRestart, &Lotmark::GameplayEvents::LevelWillUnload})
        end->Add(this, &EndGameAnimation::EndWithoutResult);
}

// The run is being left, so no end screen is to follow, and what lost it says nothing of the next.
void EndGameAnimation::EndWithoutResult() {
    labelLocaleKey.clear();
    // Restore is called instead of StopAnimation so that AnimationFinished isn't raised. The check
    // leaves the driving lock alone when no animation holds it.
    if (isAnimationPlaying->Value()) Restore();
}

bool EndGameAnimation::IsAnyPlaying() {
    return Core::Data()->GetTemporaryProperty<bool>(IsPlayingPropertyKey)->Value();
}

void EndGameAnimation::SetSuccessAnimationTime(float seconds) {
    // Listeners get the new time as the argument; the getter still returns the old one while they
    // run. The same holds for the fail time.
    BaseAnimationDurationChanged.Raise(seconds);
    successAnimationTime = seconds;
}

void EndGameAnimation::SetFailAnimationTime(float seconds) {
    BaseAnimationDurationChanged.Raise(seconds);
    failAnimationTime = seconds;
}

void EndGameAnimation::Play(const std::string& failedObjective) {
    if (!Prepare()) return;
    // An objective "Timeout" gives the key "UIFailScreenTimeout". The key is set only after
    // Prepare has agreed, so a refused call can't change the text of the run in progress.
    if (!failedObjective.empty()) labelLocaleKey = std::string(MsgIdentifier) + failedObjective;
    Run(!failedObjective.empty());
}

void EndGameAnimation::PlayForcedFail() {
    // The objective isn't named here, so the window shows whatever labelLocaleKey already holds.
    if (Prepare()) Run(true);
}

void EndGameAnimation::PlayForcedWithoutFail() {
    if (Prepare()) Run(false);
}

// False when no run is to begin.
bool EndGameAnimation::Prepare() {
    using Lotmark::Cameras::LotmarkCamera;
    if (!rig || !rig->target) {
        // With nothing to film, the end is reported at once, so that those who wait for
        // AnimationFinished can go on. A call during a run is refused without any event, because
        // that run will raise its own.
        AnimationFinished.Raise();
        return false;
    }
    if (isAnimationPlaying->Value()) return false;
    // Listeners are called while the playing property is still false and the rig still runs.
    BeforeAnimationStarted.Raise();
    auto viewHud = FindWindow<ViewHUDStateToggle>();
    Handle<CameraController> controller = rig->CamController;
    bool isInside = controller && (controller->Shows(LotmarkCamera::HoodCameraID) ||
                                   controller->Shows(LotmarkCamera::CabinCameraID));
    if (viewHud && isInside) viewHud->SwitchCameraState(0, false);
    return true;
}

void EndGameAnimation::Run(bool isMissionFailed) {
    isAnimationPlaying->SetValue(true);
    // A completed mission leaves the reason empty even if labelLocaleKey still holds an older
    // text.
    reason = isMissionFailed ? labelLocaleKey : "";
    canDriveProperty->SetValue(false);
    rig->SetEnabled(false);
    Handle<CameraObstaclesDetector> detector = rig->cameraObstacleDetector;
    // The detector's state is remembered before it is switched off, so that Restore won't enable
    // one that was off already.
    obstacleDetectorBeenActive = detector && detector->isEnabled;
    if (detector) detector->Enable(false);

    // At 20 m/s or more the offset stays zero: the camera keeps its place and only turns after the
    // car.
    Vector3 way = IsVehicleSlow() ? GetFirstAvailableAdditionalPositionOffset() : Vector3();
    drift = Core::TarselHost()->StartRoutine(
        Drift(way, isMissionFailed ? failAnimationTime : successAnimationTime));
    AnimationStarted.Raise();
    if (auto messages = Core::UI()->GetWindow<Lotmark::MessagesWindow>()) messages->HideMessage("default");
    if (auto window = FindWindow<UIFailScreen>(); window && isMissionFailed) {
        Lotmark::MessagesWindow::HideAllMessages(); // they would lie over it
        window->SetText(labelLocaleKey);
        window->Show();
    }
}

Routine EndGameAnimation::Drift(Vector3 way, float duration) {
    Vector3 start = Transform().Position();
    double startTime = GameTime();
    float elapsed = 0;
    do {
        // Waiting comes first, so even a duration of zero can't end the run before Run has raised
        // AnimationStarted.
        co_await NextFrame();
        // If the rig or its target is lost, the loop ends early but StopAnimation still follows;
        // otherwise driving would stay locked.
        if (!rig || !rig->target) break;
        elapsed = float(GameTime() - startTime);
        // After 1 s of 2.5 s the curve is read at 0.4. A duration of zero reads its end and avoids
        // the division.
        float share = Clamp01(animationCurve.Evaluate(duration > 0 ? elapsed / duration : 1));
        Transform().SetPosition(start + way * share);
        // The loop ends only after a pass with elapsed beyond duration, so the camera has been
        // placed by the end of the curve before it stops.
        TurnToTarget();
    } while (elapsed <= duration);
    StopAnimation();
}

void EndGameAnimation::TurnToTarget() {
    Vector3 angles = Quaternion::LookRotation(rig->target->Position() - Transform().Position()).Angles();
    // The camera's own roll is kept; only pitch and yaw follow the target.
    angles.z = Transform().Angles().z;
    float share = DampedShare(rig->rotationDamping, FrameTime());
    Transform().SetRotation(Lerp(Transform().Rotation(), Quaternion::Euler(angles), share));
}

void EndGameAnimation::StopAnimation() {
    Restore();
    AnimationFinished.Raise();
}

void EndGameAnimation::Restore() {
    drift.Stop();
    if (auto window = FindWindow<UIFailScreen>(); window && !window->IsHidden()) window->Hide();
    if (rig) {
        // The exchange clears the flag, so restoring twice can't enable the detector a second
        // time.
        bool wasActive = std::exchange(obstacleDetectorBeenActive, false);
        if (wasActive && rig->cameraObstacleDetector) rig->cameraObstacleDetector->Enable(true);
        rig->SetEnabled(true);
    }
    isAnimationPlaying->SetValue(false);
    canDriveProperty->SetValue(true);
}

Vector3 EndGameAnimation::GetFirstAvailableAdditionalPositionOffset() const {
    QueryFilter obstacles = {.triggers = false};
    // The rays test the same layers as the obstacle detector, and triggers don't block them.
    if (rig->cameraObstacleDetector) obstacles.layers = rig->cameraObstacleDetector->layerMask;
    for (const Vector3& direction : positionOverrides.directions) {
        // Directions are in the camera's axes and are normalized, so each way is
        // positionLerpDistance long: {0, 0.7, -1} at 4 m becomes about {0, 2.29, -3.28}. If all
        // are blocked, the zero offset leaves the camera in place.
        Vector3 way = Transform().Rotation() * direction.Normalized();
        RayHit hit;
        if (!Raycast(Transform().Position(), way, positionLerpDistance, obstacles, hit))
            return way * positionLerpDistance;
    }
    return {};
}

} // namespace OrbitingFollowCamera
