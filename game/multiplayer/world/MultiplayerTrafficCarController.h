#pragma once

#include "engine/scene/Layers.h"
#include "game/multiplayer/cars/NetworkingViewController.h"

namespace TrafficSystem {
class TrafficCarBehaviour;
}

namespace Lotmark::Multiplayer {

class ViewGroupController;
class VisibilityReporter;

// Makes a car of the traffic a car of the room; it sits on the body, which is inactive while the car is off
// the road. The player who controls it lets its behaviour drive, and for the others it follows his snapshots.
class MultiplayerTrafficCarController final : public NetworkingViewController {
    DESCRIBED(MultiplayerTrafficCarController)

public:
    static constexpr float DisableWhenInvisibleTime = 10; // seconds

    engine::Handle<TrafficSystem::TrafficCarBehaviour> behavior;
    bool drawVisibilityGizmo = false; // while DebugDraw is on

    bool IsMineAlready() const { return isMineAlready; } // its behaviour drives it here
    bool CanDisableCar() const;                          // nobody has seen it for long, and nobody is near
    void SimulateCanDisableCar();                        // as if that were so
    void RespawnCar();                                   // by whoever controls it
    void UpdateVisibilityTime();
    void UpdateViewGroup();

    void OnOwnershipChanged(); // does nothing unless control has come or gone
    void ChangeOwnershipTo(int newOwner);
    void ToggleOwnership(); // to the first other player

    void OnCreated() override;
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnPhysicsStep() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    using Value = Nembrio::Networking::Value;

    bool IsOutOfReach() const override;
    void MoveBody(const SnapshotPlayback::Pose& pose) override;
    void OnInstantiated(engine::Handle<Nembrio::Networking::INetworkingView> made);
    void SetDriven(bool isDriven);
    void GainControl();
    void LoseControl();
    void AwaitSnapshots();
    void AnnounceActive(bool active);
    void TellIndicators();
    void ShowIndicators(int indicators);
    void Recycle();
    bool IsLongUnseen() const;
    bool IsNearPlayer() const;
    void DrawMarks() const;

    bool InitializeViewGroup();
    void SetTrafficCollisionLayers(bool isGhost);
    void SetNoticeable(bool isNoticeable);

    void OnNetworkMessage(int id, const Value& first, const Value& second, const Value& third);
    void OnEventCall(std::uint8_t code, const Value& content, int senderID);
    void TakeImpulse(int senderViewID, const engine::Vector3& impulse);
    void RollFreely();

    engine::Handle<VisibilityReporter> visibilityReporter;
    engine::Handle<ViewGroupController> viewGroupController;
    engine::LayerMask trafficCrashLayer, trafficPlayerLayer; // of the solid car
    bool isMineAlready = false;
    bool knowsActiveState = false;
    int toldIndicators = 0;
    float randomInvisibleOffset = 0;      // seconds
    double nextRecyclingTest = 0;         // game time
    double rollsUntil = 0;                // game time
    std::map<int, double> collisionTimes; // game time, by the view of a player's car
};

} // namespace Lotmark::Multiplayer
