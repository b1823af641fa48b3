/*
 * Tells whether the player's camera sees a place: it must lie in the picture, with nothing solid
 * before it. Without a camera both questions are answered with false.
 */
#include "game/vehicles/cameras/PlayersView.h"

#include "engine/physics/Queries.h"
#include "engine/render/Camera.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Transform.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark {

using namespace engine;

namespace {

Handle<Camera> Eye() {
    Handle<Cameras::LotmarkCamera> rig = PlayersCar::Camera();
    return rig ? rig->Camera() : nullptr;
}

} // namespace

bool PlayersView::IsCovered(const Vector3& place) {
    static const LayerMask cover = LayerMask::Of({"Default", "Chanks", "Posts"});
    Handle<Camera> camera = Eye();
    if (!camera) return false;
    // Aims 1.5 above the place, so that the ray does not end in the ground there.
    const Vector3 eye = camera->Transform().Position(), way = place + Vector3{0, 1.5f, 0} - eye;
    RayHit hit;
    return Raycast(eye, way.Normalized(), way.Length(), {cover}, hit);
}

bool PlayersView::Shows(const Vector3& place) {
    Handle<Camera> camera = Eye();
    if (!camera) return false;
    const Vector3 seen = camera->WorldToViewport(place);
    // Places behind the camera have no positive z. The ray comes last, so it is cast only for
    // places in the picture.
    return seen.z > 0 && seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1 && !IsCovered(place);
}

} // namespace Lotmark
