/*
 * Connects the follow camera's controller to the game's events. Initialize creates the controller
 * and subscribes; each loaded vehicle then gets a profile, a target and per-frame checks for a
 * neglected orbit and for reversing. Every change of view comes back through
 * OnCameraRelativePositionChanged, which picks the point to follow and opens or closes the cabin
 * view with its mirrors. Deinitialize ends the checks before it drops the subscriptions and the
 * controller.
 */
#include "game/vehicles/cameras/LotmarkCamera.h"

#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/common/performance/DevicePerformance.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/CameraFreeMove.h"
#include "game/vehicles/cameras/CameraObstaclesDetector.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/cameras/MirrorCameras.h"
#include "game/vehicles/cameras/MirrorsHud.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"

namespace Lotmark::Cameras {

using namespace engine;
using Nembrio::Log;
using OrbitingFollowCamera::CameraObstaclesDetector;

DESCRIBE(LotmarkCamera) {
    c.Base<Described>();
}

namespace {

Ref<VehicleInfo> CatalogueEntry() {
    return PlayersCar::Info();
}

Handle<Nembrio::UI::IWindow> MirrorsWindow() {
    return Core::UI() ? Core::UI()->GetWindow(MirrorsHud::WindowKey) : nullptr;
}

} // namespace

void LotmarkCamera::Initialize() {
    controller = Make<OrbitingFollowCamera::CameraController>();
    controller->Initialize();
    // CameraBehaviour() goes through the controller, so this must come after the controller is
    // made and initialized.
    endGameAnimation = CameraBehaviour()->Object().GetOrAdd<OrbitingFollowCamera::EndGameAnimation>();
    subscriptions.push_back(
        GameplayEvents::VehicleLoaded.Add({this, &LotmarkCamera::GameplayState_VehicleLoaded}));
    subscriptions.push_back(
        GameplayEvents::VehicleDestroyed.Add({this, &LotmarkCamera::GameplayState_VehicleDestroyed}));
    subscriptions.push_back(controller->CameraRelativePositionChanged.Add(
        {this, &LotmarkCamera::OnCameraRelativePositionChanged}));
    InitializeObstacleCheck();
    Log::Info("<color=yellow> LotmarkCamera  Initialized </color>");
}

void LotmarkCamera::InitializeObstacleCheck() {
    using namespace Performance;
    Handle<CameraObstaclesDetector> detector = engine::scenes.Find<CameraObstaclesDetector>();
    if (!detector) return;
    // The second argument is false on devices of class Medium_Slow or slower.
    detector->Initialize(CameraBehaviour(),
                         !DevicePerformance::ClassSlowerEqual(DevicePerformanceClass::Medium_Slow));
    for (auto* event :
         {&GameplayEvents::LevelPreload, &GameplayEvents::GameRestart, &GameplayEvents::GameFinished})
        subscriptions.push_back(event->Add({detector.Get(), &CameraObstaclesDetector::ResetTransparency}));
}

void LotmarkCamera::Deinitialize() {
    // The per-frame subscriptions are kept apart from the list, because they end with each
    // vehicle; clearing the list alone would leave them running.
    GameplayState_VehicleDestroyed();
    subscriptions.clear();
    controller->Deinitialize();
}

void LotmarkCamera::EnableCameraFreeMove(bool enable) {
    if (controller->FreeMove()) controller->FreeMove()->freeMoveEnabled = enable;
}

void LotmarkCamera::GameplayState_VehicleLoaded() {
    Ref<VehicleInfo> entry = CatalogueEntry();
    std::string profileID = entry ? entry->cameraProfile : "";
    // A vehicle without a catalogue entry and one with an empty profile both fall back to the
    // default of the controller's configuration.
    if (profileID.empty()) {
        Log::Warning("vehicle doesn't have camera profile set, loading default one");
        profileID = controller->Config()->defaultProfileID;
    }
    if (profileID.empty()) Log::Error("no camera profile!");

    if (!mirrorCameras) mirrorCameras = engine::scenes.Find<MirrorCameras>(); // the first view may need them
    if (mirrorCameras && entry && entry->useMirrors) mirrorCameras->Setup();
    controller->SetTarget(PlayersCar::Vehicle()->CameraTarget(), profileID);
    if (auto detector = CameraBehaviour()->cameraObstacleDetector) detector->SetTransparentableObjects();
    watchingOrbit = Core::TarselHost()->Update.Add({this, &LotmarkCamera::EndOrbitWhenDriving});
    // Without an entry the orbit is still watched, but the view never changes by itself on
    // reversing.
    if (!entry) return;

    if (entry->enableAutomaticCameraPositionChangeOnReverse)
        watchingReverse = Core::TarselHost()->Update.Add({this, &LotmarkCamera::AutomaticPositionChange});
    Log::InfoFormat("<color=yellow> loaded vehicle:{0}  </color>", entry->id);
    Log::InfoFormat("<color=yellow> loaded camera profile:{0}  </color>", entry->cameraProfile);
}

void LotmarkCamera::GameplayState_VehicleDestroyed() {
    watchingReverse.End();
    watchingOrbit.End();
    movingMirrors.End();
}

void LotmarkCamera::OnCameraRelativePositionChanged(const std::string& newRelativePosition) {
    // This must be set before ChooseTarget, which reads it.
    isCabinView = newRelativePosition == CabinCameraID;
    // Any change of view counts as leaving the reversing view; AutomaticPositionChange sets the
    // flag again after its own switch.
    looksBack = false;
    ChooseTarget();
    if (isCabinView)
        ActivateCabView();
    else
        DeactivateCabView();
    CabinViewIsSet.Raise(isCabinView);
}

// Where the truck itself is seen, or from it, a load behind it doesn't count. On the bonnet of what leans the
// horizon stays level.
void LotmarkCamera::ChooseTarget() {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (!vehicle) return;
    auto& rig = *CameraBehaviour();
    const bool isBeforeLoad = rig.isFixed || controller->NamedPosition()->id == FrontCameraID;
    // The cabin view always follows the seat. Fixed views and the front view do so only on a
    // vehicle that doesn't lean; all others follow the vehicle's camera target.
    const bool ridesOnSeat = isCabinView || (isBeforeLoad && !vehicle->Leans());
    rig.target = ridesOnSeat ? vehicle->Seat() : vehicle->CameraTarget();
    // The old value of isInside is tested while the new one is stored, so the camera jumps into
    // place only when it goes from a fixed view to one that isn't, and not between two fixed ones.
    if (std::exchange(isInside, rig.isFixed) && !rig.isFixed) rig.SetInPlaceImmediately();
}

void LotmarkCamera::ActivateCabView() {
    Ref<VehicleInfo> entry = CatalogueEntry();
    if (entry) CameraBehaviour()->targetOffset += entry->cabCamPlacement;
    // Going through DeactivateCabView also hides a mirror window that is still open and stops
    // moving the cameras.
    if (!entry || !entry->useMirrors || !mirrorCameras) return DeactivateCabView();
    movingMirrors = Core::TarselHost()->Update.Add({mirrorCameras.Get(), &MirrorCameras::UpdatePosition});
    if (auto window = MirrorsWindow(); window && !window->IsVisible() && !window->IsShowing()) window->Show();
}

void LotmarkCamera::DeactivateCabView() {
    movingMirrors.End();
    if (auto window = MirrorsWindow(); window && !window->IsHidden() && !window->IsHiding()) window->Hide();
}

void LotmarkCamera::LookAhead() {
    // A view that the player took himself has cleared looksBack, so it is left as it is.
    if (looksBack) controller->SetRelativePosition(previousCameraID);
}

void LotmarkCamera::EndOrbitWhenDriving() {
    constexpr float fast = 10 / 3.6f; // metres per second
    constexpr float patience = 1.5f;  // seconds
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    Handle<OrbitingFollowCamera::CameraFreeMove> hand = controller->FreeMove();
    bool isLeftAlone = vehicle && vehicle->Velocity() > fast && !(hand && hand->IsHeld());
    // The time starts again from zero whenever the car slows to 10 km/h (about 2.78 m/s) or less,
    // the orbit is held or another view is shown. Only 1.5 s without a break ends the orbit.
    secondsUnheld = isLeftAlone && controller->Shows(OrbitingFollowCamera::RelativePosition::FreeID)
                        ? secondsUnheld + FrameTime()
                        : 0;
    if (secondsUnheld > patience) controller->EndOrbit();
}

void LotmarkCamera::AutomaticPositionChange() {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (!vehicle) return;
    float speed = vehicle->mainPoweredVehicle->DrivingDirection();
    // The buffer keeps the view from flickering around standstill. With 1.1, a value of -1.5
    // switches to the front, and the view stays there at -0.5 or 0.5 until the value exceeds 1.1.
    // Views other than front, back and hood are left alone.
    if (controller->Shows(FrontCameraID)) {
        if (speed > automaticPositionChangeSwitchBuffer) controller->SetRelativePosition(previousCameraID);
    } else if (controller->Shows(BackCameraID) || controller->Shows(HoodCameraID)) {
        if (speed >= -automaticPositionChangeSwitchBuffer) return;
        // Saved before the switch, since afterwards the current position would be the front view
        // itself.
        previousCameraID = controller->CurrentRelativePosition()->id;
        controller->SetRelativePosition(FrontCameraID);
        // Set after the switch, because the handler of the change clears it.
        looksBack = true;
    }
}

} // namespace Lotmark::Cameras
