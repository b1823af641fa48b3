/*
 * Places the mirror cameras from the vehicle's catalogue data and renders their pictures in turn.
 * Setup comes first for each vehicle; UpdatePosition then keeps this object, with the cameras
 * below it, on the vehicle. Picture gives a camera its texture, and DrawNext passes over cameras
 * that have none yet.
 */
#include "game/vehicles/cameras/MirrorCameras.h"

#include "game/common/catalogues/VehicleInfo.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Cameras {

using namespace engine;
using Placement = MirrorCameraPlacement::Placement;

DESCRIBE(MirrorCameras) {
    c.Base<Component>().FIELD(leftCamera).FIELD(rightCamera).FIELD(middleCamera);
}

namespace {

// Placements, GlassNames and glasses share one order, since turn and the loop in Setup index them
// alike.
constexpr std::array Placements = {Placement::left, Placement::right, Placement::middle};
constexpr std::array GlassNames = {"MirrorLeft", "MirrorRight", "MirrorInside"}; // in the models of cars

} // namespace

Handle<engine::Camera> MirrorCameras::CameraAt(Placement placement) const {
    if (placement == Placement::middle) return middleCamera;
    return placement == Placement::left ? leftCamera : rightCamera;
}

void MirrorCameras::Setup() {
    // The player's vehicle and its catalogue entry must both exist by now, as they are used
    // without a check.
    const std::vector<MirrorCameraPlacement>& mirrors = PlayersCar::Info()->mirrorCameras;
    // What leans would swing into the cameras, which stay upright.
    const LayerMask own = PlayersCar::Vehicle()->Leans() ? LayerMask::Of({"OwnCarParts"}) : LayerMask::None();
    for (Placement placement : Placements) {
        auto mirror = std::ranges::find(mirrors, placement, &MirrorCameraPlacement::placement);
        Handle<engine::Camera> camera = CameraAt(placement);
        // A mirror that the vehicle doesn't list leaves its camera at the earlier pose and mask.
        if (!camera || mirror == mirrors.end()) continue;
        camera->Transform().SetLocalPosition(mirror->localPosition);
        camera->Transform().SetLocalAngles(mirror->localRotation);
        camera->mask = ~own;
    }
    vehicleTransform = &PlayersCar::Vehicle()->Transform();
    for (std::size_t i = 0; i < glasses.size(); ++i) {
        Handle<engine::SceneObject> glass = PlayersCar::Vehicle()->Object().FindBelow(GlassNames[i]);
        glasses[i] = glass ? glass->Get<engine::Renderer>() : nullptr;
    }
}

void MirrorCameras::UpdatePosition() {
    if (vehicleTransform) Transform().SetPose(vehicleTransform->Position(), vehicleTransform->Rotation());
}

Ref<RenderTexture> MirrorCameras::Picture(Placement placement, int width, int height) {
    Handle<engine::Camera> camera = CameraAt(placement);
    if (!camera) return nullptr;
    // The texture is remade only when the size differs, so repeated calls with one size share the
    // same picture.
    if (!camera->target || camera->target->Width() != width || camera->target->Height() != height)
        camera->target = Make<RenderTexture>(width, height);
    return camera->target;
}

void MirrorCameras::DrawNext() {
    if (auto last = CameraAt(Placements[turn])) last->SetEnabled(false);
    // The turn goes 0, 1, 2, 0, so at 60 frames per second each mirror is drawn 20 times. A
    // missing camera still uses up its frame.
    turn = (turn + 1) % int(Placements.size());
    Handle<engine::Camera> camera = CameraAt(Placements[turn]);
    if (!camera || !camera->target) return;
    camera->SetEnabled(true);
    // The picture is set only on a glass without overrides, so it isn't set again at every turn.
    if (!glasses[turn] || !glasses[turn]->Overrides().IsEmpty()) return;
    Overrides picture;
    picture.Set(PropertyId::Of("_MainTex"), Ref<Texture>(camera->target));
    glasses[turn]->SetOverrides(picture);
}

void MirrorCameras::StopDrawing() {
    // DrawNext switches off the last camera before it enables another, so only the one at turn can
    // still be on.
    if (auto camera = CameraAt(Placements[turn])) camera->SetEnabled(false);
    for (const Handle<engine::Renderer>& glass : glasses) {
        if (glass) glass->ClearOverrides();
    }
}

} // namespace Lotmark::Cameras
