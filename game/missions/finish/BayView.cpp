#include "game/missions/finish/BayView.h"

#include "game/flow/states/GameplayState.h"
#include "game/missions/finish/ParkingProperties.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;
using OrbitingFollowCamera::RelativePosition;

DESCRIBE(BayView) {
    c.Base<Component>().FIELD(reach).FIELD(pitch).FIELD(farther);
}

void BayView::OnFrame() {
    if (IsCarNear() == view.IsShown()) return;
    view.IsShown() ? view.End() : Show();
}

bool BayView::IsCarNear() const {
    constexpr float margin = 3; // metres; who stands at the edge sees no flicker
    Handle<CompoundVehicle> vehicle = GameplayState::PlayersVehicle();
    if (!vehicle || !ParkingProperties::ParkingActive()->Value()) return false;
    float distance = (vehicle->Transform().Position() - Transform().Position()).Length();
    return distance < reach + (view.IsShown() ? margin : 0);
}

void BayView::Show() {
    Ref<RelativePosition> usual = Cameras::PassingView::Usual();
    if (!usual || usual->id != Cameras::LotmarkCamera::BackCameraID) return;
    auto raised = Make<RelativePosition>("bay", usual->distance * farther, usual->yawAngle, pitch);
    raised->freeMoveEnabled = usual->freeMoveEnabled;
    raised->rotationDamping = usual->rotationDamping;
    raised->distanceMin = usual->distanceMin;
    raised->distanceMax = usual->distanceMax;
    raised->cameraTargetOffset = usual->cameraTargetOffset;
    view.Show(raised);
}

} // namespace Lotmark
