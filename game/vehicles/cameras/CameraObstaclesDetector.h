#pragma once

#include "engine/physics/Queries.h"
#include "game/vehicles/cameras/CameraBehaviour.h"

namespace Lotmark {
class PlayerTransparency;
}

namespace OrbitingFollowCamera {

class RelativePosition;

// Keeps the camera out of walls: pulls it in when something stands between it and the car, and lowers it
// when something hangs in front of it. What it changes in the rig comes back once the way is clear.
class CameraObstaclesDetector : public engine::Component {
    DESCRIBED(CameraObstaclesDetector)

public:
    bool raysDebugEnabled = false;
    bool isEnabled = false; // each view says so
    bool isCollisionDetectEnabled = false;
    bool isPitchCollisionDetectEnabled = false;
    bool isYawCollisionDetectEnabled = false;
    engine::LayerMask layerMask; // never the player's own vehicle
    // Points on the rig to which rays go from the car: x to the side, -z behind the camera.
    std::vector<engine::Handle<engine::Transform>> cameraColliders;
    float sphereCastRadius = 0.5f;            // metres
    engine::Vector3 sphereCastRotationOffset; // degrees
    bool baseTransparencyEnabled = true;      // the car turns see-through when the camera must come close

    void Initialize(engine::Handle<CameraBehaviour> cameraBehaviour, bool allowsTransparency);
    void Enable(bool on) { isEnabled = on; }
    void SwitchTo(const RelativePosition& position); // before the rig takes its values

    // Where the camera may stand on the line from the car to this place. The tests below see the last frame,
    // and a turn may have swung it into a wall since.
    engine::Vector3 BeforeWalls(const engine::Vector3& place) const;

    // Degrees by which the camera must rise to see the car over what stands behind it; 0 when that is no
    // help.
    float WantedLift() const;

    // The rig's values as they are without an obstacle.
    float DefaultDistance() const { return collision ? collision->distance : rig->Distance(); }
    float DefaultMinDistance() const { return collision ? collision->distanceMin : rig->distanceMin; }

    void ResetCameraState(float frontRaycastLength); // forgets what it has changed
    void PasteSettingsBackup();                      // gives it all back
    // With `passDefaultValues`, what the test has changed comes back first.
    void CollisionDetectSwitch(bool enabled, bool passDefaultValues = false);
    void PitchCollisionDetectSwitch(bool enabled, bool passDefaultValues = false);
    void YawCollisionDetectSwitch(bool enabled) { isYawCollisionDetectEnabled = enabled; }

    bool TransparencyEnabled() const { return baseTransparencyEnabled && transparencyEnabled; }
    void SetTransparencyEnabled(bool enabled);
    void SetTransparentableObjects(); // the player's vehicle and its trailers
    void SetTransparency(bool value);
    void ResetTransparency() { SetTransparency(false); }

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    struct CollisionBackup {
        float distance, distanceDamping, distanceMin, distanceMax;
    };
    struct PitchBackup {
        float rotationDamping, pitchAngle;
    };
    // Metres from the camera to the nearest thing ahead, along its own axes; 0 for nothing on that side.
    struct CastInfo {
        float front = 0, up = 0, down = 0;
    };
    struct ProbeHit {
        float distance; // from the car
        float depth;    // of the probe behind the camera
    };
    struct Tests {
        bool pitch, yaw;
    };

    float Room() const; // metres around the camera that no wall may enter
    bool SeesTail(const engine::Vector3& eye) const;
    CastInfo TestFront();
    int CastAhead(const engine::Vector3& from);
    void Tilt(const CastInfo& ahead);
    void TestDistance();
    std::optional<ProbeHit> NearestProbeHit() const;
    void GlideOutTo(const ProbeHit& hit);
    void JumpInTo(float distance);
    void ReleaseCollisionBackup();
    void ReleasePitchBackup();
    void Show(const engine::Vector3& from, const engine::Vector3& way) const;

    engine::Handle<CameraBehaviour> rig;
    std::optional<CollisionBackup> collision;
    std::optional<PitchBackup> pitch;
    std::optional<Tests> beforeFreeView; // an orbit switches them off
    float frontRayLength = 6;            // metres
    std::array<engine::RayHit, 16> raycastHitArray;

    bool transparencyEnabled = true; // on this machine
    bool transparencyRunning = false;
    std::vector<engine::Handle<Lotmark::PlayerTransparency>> transparencyControllers;
};

} // namespace OrbitingFollowCamera
