#pragma once

#include "framework/networking/NetworkingView.h"

namespace Lotmark::Multiplayer {

// Makes a player's car known to the room; it sits on the car's body. Another player's is put where each of
// his snapshots has it.
class MultiplayerCarController final : public engine::Component {
    DESCRIBED(MultiplayerCarController)

public:
    engine::Handle<Nembrio::Networking::NetworkingView> view;
    int trailerCount = 0; // of those that are networked objects of their own

    int ownerID = -1; // known once it has started in a room
    // Told each frame where the car is.
    engine::Delegate<void(const engine::Vector3&, const engine::Quaternion&)> RecordLastPosition;

    // What its player has told the room.
    int viewGroup = 0;
    bool isPlayerPaused = false;
    bool isCarPaused = false;
    bool isHornOn = false;
    bool isSirenOn = false;

    int ViewID() const { return viewID; }
    bool IsMine() const { return view && view->IsInRoom() && view->isMine(); }

    // For the own car.
    void Respawn(); // at the nearest free point of the traffic
    void SendHorn(bool isOn);
    void SendSiren(bool isOn);

    // The room's messages about this car.
    void OnViewGroupChanged(int group) { viewGroup = group; }
    void OnPlayerPausedReceived(bool isPaused) { isPlayerPaused = isPaused; }
    void OnCarPaused(bool isPaused) { isCarPaused = isPaused; }
    void OnToggleHorn(bool isOn) { isHornOn = isOn; }
    void OnToggleSiren(bool isOn) { isSirenOn = isOn; }
    void OnRespawnReceived(const engine::Vector3& position, const engine::Quaternion& rotation);
    void OnNetworkCollision(const engine::Vector3&, int) {} // the players' cars pass through each other
    void AdjustBehaviour(const engine::Quaternion& tuning);

    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void Follow(const Nembrio::Networking::NetworkObjectData& snapshot);

    int viewID = -1;
};

} // namespace Lotmark::Multiplayer
