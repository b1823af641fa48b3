/*
 * Puts a temporary view on the player's camera and remembers the named one it replaces. Show and
 * End form a pair, and between them both references are held.
 */
#include "game/vehicles/cameras/PassingView.h"

#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark::Cameras {

using namespace engine;
using OrbitingFollowCamera::RelativePosition;

namespace {

OrbitingFollowCamera::CameraController* PlayersCamera() {
    return PlayersCar::Camera() ? &PlayersCar::Camera()->CameraController() : nullptr;
}

} // namespace

// The view's class is only declared in the header.
PassingView::PassingView() = default;
PassingView::~PassingView() = default;

Ref<RelativePosition> PassingView::Usual() {
    auto* camera = PlayersCamera();
    return camera ? camera->NamedPosition() : nullptr;
}

void PassingView::Show(Ref<RelativePosition> view) {
    auto* camera = PlayersCamera();
    // A second Show before End is ignored, or the passing view could be remembered as the player's
    // own.
    if (!camera || shown) return;
    before = camera->NamedPosition();
    shown = view;
    camera->SetRelativePosition(view);
}

void PassingView::End() {
    // Emptied even without a camera, so that Show works again later.
    Ref<RelativePosition> view = std::exchange(shown, nullptr);
    if (auto* camera = PlayersCamera()) camera->Replace(view, before);
    before = nullptr;
}

} // namespace Lotmark::Cameras
