#include "game/multiplayer/cars/MultiplayerTrailer.h"

#include "engine/physics/RigidBody.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(MultiplayerTrailer) {
    c.Base<NetworkingViewController>();
    c.Order(Hook::Started, 10).Order(Hook::PhysicsStep, 11); // after its car
    c.FIELD(trailerId);
}

void MultiplayerTrailer::OnStarted() {
    if (view && view->IsInRoom()) RoomCars::RegisterTrailer(this);
    NetworkingViewController::OnStarted();
}

void MultiplayerTrailer::OnDestroyed() {
    RoomCars::UnregisterTrailer(*this);
}

void MultiplayerTrailer::Bind(Handle<MultiplayerCarController> towing, Handle<RigidBody> body) {
    car = towing;
    view->myRigidbody = myRigidbody = body;
    hitch = body->Transform().LocalPosition();
}

// The two play their snapshots by a clock each, so only the angle is the trailer's own: else it would slide
// to and fro on its hitch.
void MultiplayerTrailer::MoveBody(const SnapshotPlayback::Pose& pose) {
    if (!car) return;
    const SnapshotPlayback::Pose& cab = car->SimulatedPose();
    NetworkingViewController::MoveBody({cab.position + cab.rotation * hitch, pose.rotation, pose.isJump});
}

} // namespace Lotmark::Multiplayer
