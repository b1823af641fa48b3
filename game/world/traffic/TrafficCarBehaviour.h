#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Vector2.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/world/traffic/BaseTrafficBehaviour.h"

namespace engine {
class AudioSource;
class RigidBody;
class RoadWheel;
struct RayHit;
} // namespace engine

namespace Lotmark {
class CompoundVehicle;
}

namespace TrafficSystem {

class BaseTrafficManager;
class TrafficCarBody;

// The engine sound of a traffic car.
struct TrafficAudio {
    engine::Handle<engine::AudioSource> audio;
    float volume = 1;
    float pitchFactor = 1;
    bool IsVisible = true; // the car may be heard
};

// A car of the traffic: a real body that steers, drives and brakes along the lanes, once per physics step.
// TrafficCarPath.cpp finds its way, TrafficCarSpeed.cpp its speed and what it must stop for.
class TrafficCarBehaviour : public BaseTrafficBehaviour {
    DESCRIBED(TrafficCarBehaviour)

public:
    // What a designer sets.
    engine::Vector2 maxVelocityRange{10, 15}; // m/s; its cruising speed is drawn from it
    float motorTorque = 600;                  // N·m of a front wheel
    float brakeTorque = 4000;                 // N·m of each wheel
    engine::Curve brakingCurve;               // by metres left, the m/s from which it brakes
    float pathCorrection = 1;                 // how much it aims beyond its path when it is beside it
    float stopDistance = 2.5f;                // metres; nearer to the player it honks
    float maxLookPathDistance = 15;           // metres, at cruising speed
    float maxSteeringPathDistance = 6;        // metres, of GetSteeringPoint
    float timeBetweenHorn = 5;                // seconds
    engine::Vector3 centerOfMassOffset{0, 0, 1};
    engine::LayerMask crashLayer;                                  // what it stops for, and crashes into
    engine::LayerMask playerLayer;                                 // what it gives way to
    std::vector<engine::Handle<engine::RoadWheel>> wheelColliders; // the front ones first
    bool backOnRoad = false;                                       // it drives on after a crash
    float timeAfterBack = 5;                                       // seconds
    float signStopTime = 0.7f;                                     // seconds
    engine::Handle<engine::SceneObject> minimapMarker;
    TrafficAudio engineAudio;

    engine::Handle<BaseTrafficManager> manager;
    engine::Delegate<bool()> isAudioOn;      // asked at each spawn; yes without one
    engine::Delegate<bool()> isSeenByOthers; // of a room

    // Its state, which the rewind restores.
    std::vector<engine::Ref<TrafficPointData>> Route; // the point that it passed last, and those ahead
    int LastDecisionIndex = 0;                        // wound back, it chooses as it did before
    bool Crashed = false;
    bool Sign = false;  // it pauses at a stop sign
    float SignTime = 0; // seconds that it has stood there

    bool CarBlink = false; // asks for one flash of both blinkers
    float MaxVelocity = 0; // m/s

    float CurrentVelocity() const { return currentVelocity; } // m/s
    float TargetVelocity() const { return targetVelocity; }
    float CurrentSteeringAngle() const { return steeringAngle; } // degrees to the right
    bool WheelBraking() const { return wheelBraking; }
    const engine::Handle<engine::RigidBody>& CarRigidbody() const { return body; }
    const engine::Handle<engine::RigidBody>& ObstacleRigidbody() const { return obstacle; } // may be none
    const engine::Handle<TrafficCarBody>& CarBody() const { return carBody; }
    bool IsVisible() const;
    float DistanceFromWay(const engine::Vector3& point) const; // metres over the ground, from what lies ahead
    bool IsJammed() const; // for so long that it will never get away by itself

    void Init(bool triggered) override;
    void InitAfterTimeRewind();
    // For a car that changes hands in a room.
    void TakeOver(bool isOnCrossing); // as Init, but it drives on from where it is
    void LetGo();                     // it leaves the lanes, and stays where it is
    // Each step while another drives it: sound and brake lamps follow its motion. Its indicators are told.
    void Mirror();
    void Hit(); // as if something had run into it
    void DisableBehaviour() override;
    void GetCrossRoadDirection(const IRouteWrapper::Connections& ways) override;
    void NotifyIsGreenLight() override;
    engine::Vector3 GetSteeringPoint(); // a nearer point on its path than the one at which it aims

    void OnCreated() override;
    void OnStarted() override;
    void OnPhysicsStep() override;
    void OnDisabled() override { slowZones = 0; }
    void OnContactEnter(const engine::Contact& contact) override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    // A point that is carried along the path until it has come far enough.
    struct Walk {
        float metresLeft;
        engine::Vector3 point;
    };

    void Reset();
    void SetOff();
    float Now() const; // seconds
    void PlaceOnLane();
    void ReadPose();
    void SetCrashed(bool crashed);
    void Recover();
    void CountStrain();
    void PauseAtSign();
    void WaitAtRoadEnd();
    void PlayEngine();
    void Complain();

    // The path
    void CalculateAheadPoint();
    void CalculatePositionOnPath();
    void ProjectOnCurve();
    void ProjectOnLine();
    bool ExtendRoute();
    void AppendNextPoint();
    void WalkSegment(std::size_t index, Walk& walk) const;
    engine::Vector3 CurvePoint(std::size_t index, float t) const;
    float SightDistance() const;
    void CalculateTargetSteeringAngle();

    // The speed
    void CalculateVelocity();
    void HeedRoad();
    void HeedObstacle();
    void HeedRoadEnd();
    void Heed(float speed, float distance);
    bool IsWithinReach(float distance) const;
    bool MustGoSlowly() const;
    bool IsPlayerInTheWay() const;
    void ApplyTorques();
    void DetectObstacles();
    bool IsObstacle(const engine::RayHit& hit) const;
    bool GivesWay() const;
    void DetectPlayers(float& nearest);
    void DetectHeld(const Lotmark::CompoundVehicle& vehicle, float width, float& nearest);
    void DetectPlayerAt(const engine::Vector3& place, float reach, float width,
                        const engine::Handle<engine::RigidBody>& player, float& nearest);
    void NoteWaitingPlayer();
    void EndMutualWait();
    engine::Handle<engine::RigidBody> NearestPlayer() const;

    engine::Handle<engine::RigidBody> body;
    engine::Handle<TrafficCarBody> carBody;
    engine::Handle<engine::AudioSource> horn;
    engine::Ref<Nembrio::SmartProperty<float>> elapsedTime;
    int limitSpeedLayer = -1;
    engine::LayerMask laneUserLayers; // cars and people, which count only on its own way

    // Of the body, at the start of this step.
    engine::Vector3 position, forward, up;
    float currentVelocity = 0;
    float forwardVelocity = 0;

    std::vector<int> decisionsOnCrossRoad;
    engine::Vector3 pathPosition; // the nearest place on the first segment
    float pathPositionDelta = 0;  // the same, from 0 to 1
    float lookAheadDistance = 0;
    engine::Vector3 lookAheadPosition;    // on its path
    engine::Vector3 steeringPathPosition; // beside that, so as to bring it back onto the path
    engine::Vector3 roadEndPos;           // while it is Braking
    float steeringAngle = 0;

    float targetVelocity = 0;
    bool wheelBraking = false;
    int slowZones = 0; // that it is in
    engine::Handle<engine::RigidBody> obstacle;
    engine::Vector3 obstaclePosition;
    engine::Handle<engine::RigidBody> passing;       // a car that stood in its way as it did in that one's
    engine::Handle<engine::RigidBody> waitingPlayer; // who waits for it on a crossroad, as it does for him
    bool castsFromNose = true;                       // else from its middle

    float mirroredSpeed = 0; // m/s, smoothed, while it mirrors

    // Seconds.
    float strainedFor = 0; // that it has stood where no car should, or pushed in vain
    float lastCrashedTime = 0;
    float lastHornTime = 0;
    float timeToNoticeEnd = 0;
};

} // namespace TrafficSystem
