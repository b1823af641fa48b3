#include "game/vehicles/cameras/MirrorCameras.h"

#include "game/flow/GameplayState.h"
#include "game/flow/catalogues/VehicleInfo.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Cameras {

using Placement = MirrorCameraPlacement::Placement;

DESCRIBE(Placement) {
    c.Name("Lotmark.Cameras.MirrorCameraPlacement/Placement").VALUE(left).VALUE(right).VALUE(middle);
}

DESCRIBE(MirrorCameraPlacement) {
    c.FIELD(placement).FIELD(localPosition).FIELD(localRotation);
}

DESCRIBE(MirrorCameras) {
    c.Base<engine::Component>().FIELD(leftCamera).FIELD(rightCamera).FIELD(middleCamera);
}

namespace {

constexpr std::array Placements = {Placement::left, Placement::right, Placement::middle};

} // namespace

engine::Handle<engine::Camera> MirrorCameras::CameraAt(Placement placement) const {
    if (placement == Placement::middle) return middleCamera;
    return placement == Placement::left ? leftCamera : rightCamera;
}

void MirrorCameras::Setup() {
    const GameplayState& state = *GameplayState::Instance();
    const std::vector<MirrorCameraPlacement>& mirrors = state.VehicleInfo()->mirrorCameras;
    for (Placement placement : Placements) {
        auto mirror = std::ranges::find(mirrors, placement, &MirrorCameraPlacement::placement);
        engine::Handle<engine::Camera> camera = CameraAt(placement);
        if (!camera || mirror == mirrors.end()) continue;
        camera->Transform().SetLocalPosition(mirror->localPosition);
        camera->Transform().SetLocalAngles(mirror->localRotation);
    }
    vehicleTransform = &state.Vehicle()->Transform();
}

void MirrorCameras::UpdatePosition() {
    if (vehicleTransform) Transform().SetPose(vehicleTransform->Position(), vehicleTransform->Rotation());
}

engine::Ref<engine::RenderTexture> MirrorCameras::Picture(Placement placement, int width, int height) {
    engine::Handle<engine::Camera> camera = CameraAt(placement);
    if (!camera) return nullptr;
    if (!camera->target || camera->target->Width() != width || camera->target->Height() != height)
        camera->target = engine::Make<engine::RenderTexture>(width, height);
    return camera->target;
}

void MirrorCameras::DrawNext() {
    StopDrawing();
    turn = (turn + 1) % int(Placements.size());
    engine::Handle<engine::Camera> camera = CameraAt(Placements[turn]);
    if (camera && camera->target) camera->SetEnabled(true);
}

void MirrorCameras::StopDrawing() {
    if (auto camera = CameraAt(Placements[turn])) camera->SetEnabled(false);
}

} // namespace Lotmark::Cameras
