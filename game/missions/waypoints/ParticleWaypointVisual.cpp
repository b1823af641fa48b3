/*
 * Feeds a waypoint mark's colour and visibility into a ColorPropertyBlock, delays hiding until a
 * running burst of particles is over, and fits differently shaped marks to their size. The base
 * class supplies colour, visibility and the basic scale, and the scale overrides here reshape its
 * input or its result. Deactivate has to come before SetShown(false) for its burst to be waited
 * for. The slim mark goes another way: it also checks on late frames whether it has to turn
 * towards the camera.
 */
#include "game/missions/waypoints/ParticleWaypointVisual.h"

#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "game/common/rendering/ColorPropertyBlock.h"
#include "game/missions/finish/GameFinishMonitorConfig.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/CameraController.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ParticleWaypointVisual) {
    c.Base<WaypointVisual>().FIELD(propertyBlock).FIELD(particles);
}
DESCRIBE(EmptyWaypointVisual) {
    c.Base<ParticleWaypointVisual>();
}
DESCRIBE(SimpleWaypointVisual) {
    c.Base<ParticleWaypointVisual>();
}
DESCRIBE(SphereWaypointVisual) {
    c.Base<ParticleWaypointVisual>();
}
DESCRIBE(AnimatedWaypointVisual) {
    c.Base<ParticleWaypointVisual>();
}
DESCRIBE(SlimWaypointVisual) {
    c.Base<ParticleWaypointVisual>();
}
DESCRIBE(FrameVisual) {
    c.Base<ParticleWaypointVisual>();
}

void ParticleWaypointVisual::OnCreated() {
    WaypointVisual::OnCreated();
    if (!propertyBlock) propertyBlock = GetBelow<ColorPropertyBlock>();
    if (propertyBlock)
        AdoptColor(propertyBlock->color);
    else
        allowColorChanges = false;
}

void ParticleWaypointVisual::Deactivate() {
    if (particles) particles->Play();
}

// The mark itself has faded by then, and what still flies would vanish in the air with it.
void ParticleWaypointVisual::SetShown(bool shown) {
    // A hide may still be waiting for its burst; left running, it would hide a mark that has been
    // shown again.
    hiding.Stop();
    if (shown || !particles || !particles->IsPlaying()) return WaypointVisual::SetShown(shown);
    hiding = Start(HideAfterBurst());
}

Routine ParticleWaypointVisual::HideAfterBurst() {
    while (particles->IsPlaying()) co_await NextFrame();
    WaypointVisual::SetShown(false);
}

void ParticleWaypointVisual::ApplyVisibility() {
    // OnCreated clears the flag when it finds no block, so this also keeps the lines below from a
    // null one.
    if (!allowColorChanges) return;
    propertyBlock->color.a = Visibility();
    propertyBlock->ApplyPropertyBlock();
}

void ParticleWaypointVisual::ApplyColor() {
    // This overwrites the alpha too, so the visibility must be put back afterwards;
    // ApplyVisibility also sends the block on.
    propertyBlock->color = Color();
    ApplyVisibility();
}

Vector3 SimpleWaypointVisual::ScaleFor(const Vector3& size) const {
    Vector3 scale = WaypointVisual::ScaleFor(size);
    return {scale.x, 1, scale.z};
}

Vector3 SphereWaypointVisual::ScaleFor(const Vector3& size) const {
    // A radius of 10 on each axis becomes 20 x 5 x 20: the full diameter on the ground, and a
    // quarter of that in height.
    return WaypointVisual::ScaleFor(Scale(size, {2, 0.5f, 2}));
}

Vector3 AnimatedWaypointVisual::ScaleFor(const Vector3& size) const {
    Vector3 scale = WaypointVisual::ScaleFor(size);
    return {scale.x, scale.x, scale.z};
}

Vector3 SlimWaypointVisual::ScaleFor(const Vector3& size) const {
    constexpr float depth = 0.001f; // with 0 its matrix would have no inverse
    float width = WaypointVisual::ScaleFor(size).x;
    return {width, width, depth};
}

void SlimWaypointVisual::OnStarted() {
    maxAngle = GameFinishMonitor::Config::GameFinishMonitorConfig::Current()->maxAngle;
    // Turns are measured from this rotation and not from the last one, so they don't add up and
    // the picture can return to it.
    baseRotation = Rotation();
}

void SlimWaypointVisual::OnLateFrame() {
    if (!PlayersCar::Camera()) return;
    if (Handle<Camera> camera = PlayersCar::Camera()->CameraController().Camera())
        UpdateRotation(camera->Transform().Position());
}

void SlimWaypointVisual::UpdateRotation(const Vector3& cameraPosition) {
    // Without its vertical part the direction does not tilt the picture towards a high camera.
    Vector3 toCamera = ProjectOnPlane(cameraPosition - Position(), Vector3::Up());
    Quaternion look = Quaternion::LookRotation(toCamera, Transform().Up());
    // For an upright picture the angle is 0 or 180 when seen flat on and 90 when seen edge on.
    // With a maxAngle of 20, angles from 70 to 110 count as edge on; the picture is then held 70
    // degrees off facing the camera, so it keeps 20 degrees of its face in view.
    bool isEdgeOn = std::abs(90 - Angle(look, baseRotation)) <= maxAngle;
    Transform().SetRotation(isEdgeOn ? Quaternion::AngleAxis(90 - maxAngle, Vector3::Up()) * look
                                     : baseRotation);
}

Vector3 FrameVisual::ScaleFor(const Vector3& size) const {
    Vector3 scale = WaypointVisual::ScaleFor(size);
    return {scale.x, 1, scale.z};
}

} // namespace Lotmark
