/*
 * Raises the chase view while the player's car is near this object and gives the old one back
 * afterwards. Each frame compares whether the view is wanted with whether it is shown, and acts
 * only when the two differ.
 */
#include "game/vehicles/cameras/NearbyView.h"

#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Cameras {

using namespace engine;
using OrbitingFollowCamera::RelativePosition;

DESCRIBE(NearbyView) {
    c.Base<Component>().FIELD(reach).FIELD(pitch).FIELD(farther);
}

void NearbyView::OnFrame() {
    if (IsWanted() == view.IsShown()) return;
    view.IsShown() ? view.End() : Show();
}

bool NearbyView::IsWanted() const {
    constexpr float margin = 3; // metres; who stands at the edge sees no flicker
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (!vehicle) return false;
    float distance = (vehicle->Transform().Position() - Transform().Position()).Length();
    // With a reach of 14 the view begins below 14 m, but distance alone ends it only at 17 m.
    return distance < reach + (view.IsShown() ? margin : 0) && IsWantedBy(*vehicle);
}

void NearbyView::Show() {
    Ref<RelativePosition> usual = PassingView::Usual();
    // Without the back view nothing is shown, so the next frame tries again.
    if (!usual || usual->id != LotmarkCamera::BackCameraID) return;
    auto raised = Make<RelativePosition>("near", usual->distance * farther, usual->yawAngle, pitch);
    raised->freeMoveEnabled = usual->freeMoveEnabled;
    raised->rotationDamping = usual->rotationDamping;
    raised->distanceMin = usual->distanceMin;
    // A usual distance of 20 becomes 26.6, which must not exceed the copy's own limit.
    raised->distanceMax = std::max(usual->distanceMax, raised->distance);
    raised->cameraTargetOffset = usual->cameraTargetOffset;
    view.Show(raised);
}

} // namespace Lotmark::Cameras
