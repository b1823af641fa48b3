#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/multiplayer/cars/NetworkingViewController.h"

namespace Kordyn {
class CarController;
}

namespace Lotmark::Multiplayer {

class MultiplayerCarControllerInput;
class MultiplayerCollisionChecker;
class MultiplayerTrailer;
class ViewGroupController;

// A player's car in the room; it sits on the car's body. The own one tells what its driver does and what it
// runs into. Another player's follows his snapshots, and keeps what he has told for RemoteCarEffects.
class MultiplayerCarController final : public NetworkingViewController {
    DESCRIBED(MultiplayerCarController)

public:
    enum CollisionKind { WithPlayersCar = 0, WithTrafficCar = 1 };
    static constexpr float SqrCollisionForceLimit = 100; // a weaker impulse is not reported
    static constexpr float mostPushedSpeed = 15;         // m/s that another's impulse may add
    static constexpr float pushReach = 20;               // metres

    inline static double NetworkingCrashTime = 0; // when the own car last took another's impulse

    int trailersCount = 0;                 // of those that are networked objects of their own
    engine::LayerMask respawnOverlapMask;  // what makes a point of the road taken
    float collisionImpulseModifier = 0.5f; // share of an impulse that is reported
    float brakeVelocityModifier = 0.75f;   // of the velocity of a snapshot, while its owner brakes

    int ownerID = -1; // known once it has started in a room
    // Told each frame where the own car is.
    engine::Delegate<void(const engine::Vector3&, const engine::Quaternion&)> RecordLastPosition;

    // What its player has told the room.
    struct Lamps {
        bool braking = false;
        bool leftBlinker = false;
        bool rightBlinker = false;
        bool emergencyLight = false;
        bool headLights = false;
    } lamps;
    int viewGroup = 0;
    bool isInTown = true; // also behind a window
    bool carIsPaused = false;
    bool isHornOn = false;
    bool isSirenOn = false;

    static engine::Handle<MultiplayerCarController> Of(engine::SceneObject& part); // a trailer too
    static engine::Vector3 CastAtPosition(const engine::Vector3& position);        // the ground there

    int ViewID() const { return viewID; }
    bool IsMine() const { return view && view->IsInRoom() && view->isMine(); }
    bool IsSolid() const;
    // For the name tag and bubbles: where a saloon has its origin, and higher on what is taller. It is
    // inactive while the car is hidden.
    engine::SceneObject& SignHolder();

    // Gives a body the impulse that this car's player has reported, as far as that can be true. False when
    // the car is far from the body.
    bool Push(engine::RigidBody& body, const engine::Vector3& impulse) const;

    // For the own car.
    void RespawnCar();    // at the nearest free point of the traffic
    void QueueUp();       // behind the other player in whose place it has appeared in the open world
    void AnnouncePlace(); // it was put somewhere by hand
    void ExecuteInput() override;
    void RepeatInput() { toldInput = -1; } // for one who has come later
    // Others may push it about a few times. Then whatever drives into it is let through at once.
    bool BearsShoves() const;
    void NoteShove();

    bool InitializeViewGroup();
    void OnViewGroupChanged(int group);
    void UpdateViewGroup();
    void OnRewindingChanged(bool isRewinding);
    [[nodiscard]] bool BindTrailer(MultiplayerTrailer& trailer); // one that does not fit is destroyed

    // The room's messages about this car.
    void OnPlayerPausedReceived(bool isPaused) { carIsPaused = isPaused; }
    void OnCarPaused(bool isPaused);
    void OnToggleHorn(bool isOn) { isHornOn = isOn; }
    void OnToggleSiren(bool isOn) { isSirenOn = isOn; }
    void OnRespawnReceived(const engine::Vector3& position, const engine::Quaternion& rotation);
    void OnNetworkCollision(const engine::Vector3& impulse, int senderViewID);
    void AdjustBehaviour(const engine::Quaternion& tuning);

    void OnStarted() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void OnContactEnter(const engine::Contact& contact) override;
    void OnPaused(bool isPaused) override;
    void OnDestroyed() override;

private:
    using Flag = engine::Ref<Nembrio::SmartProperty<bool>>;

    void StartOwnCar();
    void StartRemoteCar();
    void CreatePlayerName();
    void KeepTrue(Flag property);
    engine::Routine RollFreely();
    void TouchOnlyOwnGroup();
    Nembrio::Networking::NetworkObjectData
    AddAccelerationPrediction(const Nembrio::Networking::NetworkObjectData& data,
                              const engine::Ref<Nembrio::Networking::NetworkInputData>& input, float seconds);

    int viewID = -1;
    int cachedNetworkId = -1; // the local player's at its start
    engine::Handle<ViewGroupController> viewGroupController;
    engine::Handle<Kordyn::CarController> driver; // of the own car
    engine::Handle<engine::SceneObject> signHolder;
    std::vector<engine::Handle<Nembrio::Networking::NetworkingView>> boundViews;
    std::map<int, double> collisionTimes; // by the other car's view: the last impulse told or taken

    Flag leftBlinkers, rightBlinkers, emergencyLights, isEndGameAnimationPlaying;
    engine::Ref<Nembrio::SmartProperty<int>> headLights;
    std::vector<engine::Subscription> latches;
    int toldInput = -1;      // packed
    bool hasArrived = false; // with a new level
    int shoves = 0;
    double lastShove = 0; // game time
};

} // namespace Lotmark::Multiplayer
