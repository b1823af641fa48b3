#include "game/vehicles/cameras/CameraController.h"

#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IUIService.h"
#include "game/vehicles/cameras/CameraFreeMove.h"
#include "game/vehicles/cameras/CameraHudWindow.h"
#include "game/vehicles/cameras/CameraObstaclesDetector.h"

namespace OrbitingFollowCamera {

using namespace engine;
using Nembrio::Log;
using Nembrio::UI::IWindow;

DESCRIBE(CameraController) {
    c.Base<Described>();
}

namespace {

// The camera works without its windows.
Handle<IWindow> LoadWindow(const std::string& path) {
    if (!Core::UI() || !resources.Load<Template>(path)) return nullptr;
    return Core::UI()->LoadAndRegisterWindow(path);
}

void UnloadWindow(Handle<IWindow>& window) {
    if (window && Core::UI()) Core::UI()->UnloadAndUnregisterWindow(window);
    window = nullptr;
}

} // namespace

void CameraController::Initialize() {
    config = Core::Config()->GetDeserializedPropertyTree<OrbitingFollowCameraConfig>(
        OrbitingFollowCameraConfig::ConfigKey);
    selectedRelativePosition =
        Core::Data()->GetProperty<std::string>(selectedRelativePositionKey, config->defaultRelativePositionID,
                                               Core::Data()->DefaultLocalContainerKey());
    if (selectedRelativePosition->Value().empty())
        selectedRelativePosition->SetValue(config->defaultRelativePositionID);

    behaviour = engine::scenes.Find<CameraBehaviour>();
    if (!behaviour) {
        auto rig = resources.Load<Template>(config->pathToCameraBehaviour);
        behaviour = rig->Create()->Get<CameraBehaviour>();
    }
    behaviour->CamController = this;
    CameraRelativePositionChanged.Add(behaviour.Get(), &CameraBehaviour::SetTailcamRotationImmediately);
    behaviour->DistanceChanged.Add(this, [this](bool) { chosenDistance = behaviour->Distance(); });
    LoadFreeMoveHud();
}

void CameraController::Initialize(Handle<engine::Transform> target) {
    Initialize();
    SetTarget(target);
}

void CameraController::Deinitialize() {
    UnloadWindow(cameraFreeMoveHud);
    UnloadWindow(cameraSwitchHud);
    lastSwitchHudPath.clear();
}

void CameraController::LoadFreeMoveHud() {
    cameraFreeMoveHud = LoadWindow(config->pathToCameraFreeMoveHUD);
    if (cameraFreeMoveHud) cameraFreeMoveHud->Show();
    cameraFreeMove = As<CameraFreeMove>(cameraFreeMoveHud);
    if (!cameraFreeMove) return;
    cameraFreeMove->behaviour = behaviour;
    cameraFreeMove->StartDrag.Add(this, &CameraController::OnCameraFreeMoveBeginDrag);
}

void CameraController::SetTarget(Handle<engine::Transform> target) {
    SetTarget(target, config->defaultProfileID);
}

void CameraController::SetTarget(Handle<engine::Transform> target, std::string_view profileID) {
    std::string chosen = selectedRelativePosition->Value();
    SetTarget(target, profileID, chosen);
}

void CameraController::SetTarget(Handle<engine::Transform> target, std::string_view profileID,
                                 std::string_view relativePosition) {
    behaviour->target = target;
    SetProfile(profileID);
    if (!currentProfile) SetProfile(config->defaultProfileID);
    Ref<RelativePosition> position = GetRelativePosition(relativePosition); // a saved one may be gone
    SetRelativePosition(position ? position : GetRelativePosition(config->defaultRelativePositionID));
    behaviour->SetInPlaceImmediately();
    Log::Info("<color=orange>CameraAttached</color>");
    CameraAttached.Raise();
}

Ref<CameraProfile> CameraController::GetProfile(std::string_view profileID) const {
    for (const Ref<CameraProfile>& profile : config->profiles) {
        if (profile->id == profileID) return profile;
    }
    return nullptr;
}

void CameraController::SetProfile(std::string_view profileID) {
    if (Ref<CameraProfile> profile = GetProfile(profileID)) SetCurrentProfile(profile);
}

void CameraController::SetCurrentProfile(Ref<CameraProfile> profile) {
    currentProfile = profile;
    InitializeHUD();
    CameraProfileChanged.Raise(profile);
}

void CameraController::InitializeHUD() {
    if (currentProfile->switchHudPath == lastSwitchHudPath) return;
    UnloadWindow(cameraSwitchHud);
    lastSwitchHudPath = currentProfile->switchHudPath;
    cameraSwitchHud = LoadWindow(lastSwitchHudPath);
    if (auto hud = As<CameraHudWindow>(cameraSwitchHud)) hud->SetControllerReference(*this);
    if (cameraSwitchHud) cameraSwitchHud->Show();
}

Ref<RelativePosition> CameraController::GetRelativePosition(std::string_view id) {
    if (currentProfile) {
        if (Ref<RelativePosition> position = currentProfile->Find(id)) return position;
        Log::InfoFormat(
            "<color=yellow>CurrentProfile: {0} doesn't contain RelativePosition with id: {1} trying "
            "to find it in other profiles.</color>",
            currentProfile->id, id);
    }
    for (const Ref<CameraProfile>& profile : config->profiles) {
        Ref<RelativePosition> position = profile->Find(id);
        if (!position) continue;
        Log::InfoFormat("<color=yellow> Found: {0} in: {1}</color>", id, profile->id);
        SetCurrentProfile(profile);
        return position;
    }
    return nullptr;
}

int CameraController::GetSelectedRelativePositionIndex() const {
    return currentProfile ? std::max(0, currentProfile->IndexOf(selectedRelativePosition->Value())) : 0;
}

void CameraController::SetRelativePosition(std::string_view relativePositionID) {
    SetRelativePosition(GetRelativePosition(relativePositionID));
}

void CameraController::SetRelativePosition(Ref<RelativePosition> position) {
    if (!position) return;
    if (behaviour->cameraObstacleDetector) behaviour->cameraObstacleDetector->SwitchTo(*position);
    if (cameraFreeMove) cameraFreeMove->SwitchTo(position);
    Apply(*position);
    if (currentPosition && (currentPosition->instantTransition || position->instantTransition))
        behaviour->SetInPlaceImmediately();
    currentPosition = position;
    if (position->id != RelativePosition::FreeID) {
        namedPosition = position;
        chosenDistance.reset();
    }
    CameraRelativePositionChanged.Raise(position->id);
}

void CameraController::Apply(const RelativePosition& position) {
    CameraBehaviour& rig = *behaviour;
    rig.ResetCameraOffset();
    rig.targetOffset = position.cameraTargetOffset;
    rig.isFixed = position.isFixed;
    rig.distanceMin = position.distanceMin;
    rig.distanceMax = position.distanceMax;
    rig.yawAngle = position.yawAngle;
    rig.pitchAngle = position.pitchAngle;
    rig.rotationDamping = position.rotationDamping;
    rig.SetWantedDistance(position.distance);
}

void CameraController::EndOrbit() {
    if (!Shows(RelativePosition::FreeID)) return;
    std::optional<float> distance = chosenDistance;
    SetRelativePosition(namedPosition);
    if (distance) behaviour->SetWantedDistance(*distance);
    chosenDistance = distance;
}

void CameraController::Replace(const Ref<RelativePosition>& position, Ref<RelativePosition> next) {
    if (!position || namedPosition != position) return;
    if (Shows(RelativePosition::FreeID))
        namedPosition = next;
    else
        SetRelativePosition(next);
}

void CameraController::SaveRelativePosition() {
    if (currentPosition) selectedRelativePosition->SetValue(currentPosition->id);
}

bool CameraController::Shows(std::string_view relativePositionID) const {
    return currentPosition && currentPosition->id == relativePositionID;
}

Handle<engine::Camera> CameraController::Camera() const {
    return behaviour ? behaviour->GetBelow<engine::Camera>() : nullptr;
}

void CameraController::OnCameraFreeMoveBeginDrag() {
    if (!currentPosition || !currentPosition->freeMoveEnabled || Shows(RelativePosition::FreeID)) return;
    const RelativePosition& from = *currentPosition;
    auto free = Make<RelativePosition>(RelativePosition::FreeID, behaviour->CurrentDistance(), from.yawAngle,
                                       from.pitchAngle);
    free->freeMoveEnabled = true;
    free->distanceMin = from.distanceMin;
    free->distanceMax = from.distanceMax;
    free->rotationDamping = from.rotationDamping;
    SetRelativePosition(free);
}

} // namespace OrbitingFollowCamera
