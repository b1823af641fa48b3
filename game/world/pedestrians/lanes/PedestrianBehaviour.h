#pragma once

#include "engine/scene/Layers.h"
#include "game/common/properties/SharedProperties.h"
#include "game/world/traffic/BaseTrafficBehaviour.h"

namespace engine {
class Animator;
class Renderer;
class RigidBody;
} // namespace engine

namespace TrafficSystem {

class PedestrianManager;

// A person who walks the lanes of the pavements, waits at crossroads and before what is in his way, and falls
// when the player hits him.
class PedestrianBehaviour final : public BaseTrafficBehaviour {
    DESCRIBED(PedestrianBehaviour)

public:
    float maxMoveSpeed = 2;             // metres per second
    engine::LayerMask detectionLayers;  // he stops for these,
    engine::LayerMask otherCrashLayer;  // vanishes when these touch him,
    engine::LayerMask playerCrashLayer; // and falls when these do

    engine::Handle<PedestrianManager> manager;

    // The rewind reads and restores these.
    bool Visible = false;
    float InvisibleStartTime = 0; // when he was last seen, in the level's time
    engine::Vector3 Forward;
    float Velocity = 0; // 1 while he walks
    engine::Ref<TrafficPointData> CurrentPoint;
    engine::Ref<TrafficPointData> NextPoint; // none while he waits
    int NextGroup = 0;                       // the way that he chose at the lane's end; -1 once he is on it
    engine::Handle<TrafficCrossing> LastCrossing;
    engine::Handle<engine::SceneObject> DetectedObstacle;
    engine::Handle<PedestrianBehaviour> DetectedPedestrian;
    bool Crashed = false;

    engine::Handle<TrafficLineGroup> CurrentGroup;

    engine::Handle<engine::RigidBody> PedestrianRigidbody() const;
    const engine::Handle<engine::Animator>& AnimationController() const { return animator; }
    bool IsLongUnseen() const;

    void Init(bool triggered) override;
    void Init(const SpawnPoint& spawnPoint);
    void DisableBehaviour() override;
    void OnStartTimeRewind();
    void InitAfterTimeRewind();
    void SetRagdoll(); // as Crashed says

    void OnCreated() override;
    void OnFrame() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;

private:
    void DetectObstacle();
    void KeepOnGround();
    void Walk();
    void GetNextPoint();
    bool MayCross();
    void LeaveCrossing();
    void AimAt(engine::Ref<TrafficPointData> point);
    void PlayIdleVariations();

    engine::Handle<engine::Animator> animator;
    engine::Handle<engine::SceneObject> hips;
    engine::Vector3 hipsPlace;
    std::vector<engine::Handle<engine::Renderer>> renderers;
    engine::Ref<Nembrio::SmartProperty<float>> elapsedTime;
    engine::Vector3 targetForward;
    engine::Vector3 turning; // the speed of Forward
    float sinceGroundCheck = 0;
};

} // namespace TrafficSystem
