#include "game/multiplayer/cars/MultiplayerCarController.h"

#include "engine/physics/RigidBody.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/MultiplayerSpawnHelper.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/roads/SpawnPoint.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(MultiplayerCarController) {
    c.Base<Component>().FIELD(view).FIELD(trailerCount);
}

void MultiplayerCarController::OnStarted() {
    if (!view || !view->IsInRoom()) return;
    viewID = view->viewID();
    ownerID = view->ownerID();
    view->setPosition.Add(this, &MultiplayerCarController::Follow);
    MultiplayerModule::RegisterCar(this);
}

void MultiplayerCarController::OnFrame() {
    if (RecordLastPosition && IsMine()) RecordLastPosition(Transform().Position(), Transform().Rotation());
}

void MultiplayerCarController::OnDestroyed() {
    if (viewID >= 0) MultiplayerModule::UnregisterCar(*this);
}

void MultiplayerCarController::Follow(const Networking::NetworkObjectData& snapshot) {
    OnRespawnReceived(snapshot.position, snapshot.rotation);
}

void MultiplayerCarController::OnRespawnReceived(const Vector3& position, const Quaternion& rotation) {
    if (!view->IsInRoom() || view->isMine()) return;
    view->myRigidbody->SetPosition(position);
    view->myRigidbody->SetRotation(rotation);
}

void MultiplayerCarController::AdjustBehaviour(const Quaternion& tuning) {
    if (view && std::isfinite(tuning.x)) view->rigidbodyForwardPrediction = tuning.x;
}

void MultiplayerCarController::Respawn() {
    Handle<CompoundVehicle> vehicle = Get<CompoundVehicle>();
    if (!vehicle || !IsMine()) return;
    MultiplayerSpawnHelper::Point point = MultiplayerSpawnHelper::GetCollisionFreeSpawnPoint(
        Transform().Position(), LayerMask::Of({"Vehicle", "OtherVehicle", "TrafficCar"}), view->myRigidbody);
    if (!point) return;
    Quaternion rotation = Quaternion::Euler(point->data->cachedGlobalRotation);
    vehicle->PlaceAt(point->Position(), rotation);
    Networking::SendMessage(Networking::NetworkTargets::Others, MultiplayerMessageType::RespawnMessage,
                            viewID, point->Position(), rotation);
}

void MultiplayerCarController::SendHorn(bool isOn) {
    if (std::exchange(isHornOn, isOn) == isOn) return;
    Networking::SendMessage(Networking::NetworkTargets::Others, true,
                            MultiplayerMessageType::PlayerHornMessage, viewID, isOn);
}

void MultiplayerCarController::SendSiren(bool isOn) {
    if (std::exchange(isSirenOn, isOn) == isOn) return;
    Networking::SendMessage(Networking::NetworkTargets::Others, true,
                            MultiplayerMessageType::PlayerSirenMessage, viewID, isOn);
}

} // namespace Lotmark::Multiplayer
