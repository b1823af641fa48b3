#pragma once

#include "framework/networking/NetworkingView.h"
#include "game/multiplayer/cars/SnapshotPlayback.h"

namespace Lotmark::Multiplayer {

enum class InterpolationType {
    BestPrecision,  // plays the snapshots a little late
    MinimalLatency, // chases the newest
};

// Moves a body as the snapshots of its view say, while another player controls it. A derived class calls the
// hooks that it overrides first.
class NetworkingViewController : public engine::Component {
    DESCRIBED(NetworkingViewController)

public:
    engine::Handle<Nembrio::Networking::NetworkingView> view;
    engine::Handle<engine::RigidBody> myRigidbody; // none: the view's
    InterpolationType interpolation = InterpolationType::BestPrecision;
    float updatePositionFrequency = 10; // per second, of the chase

    engine::Event<> ReceivedSyncData; // each time it is said to be synchronised

    // Also what is in no room.
    bool IsControlledHere() const { return !view || view->viewID() < 0 || view->isControlledByMe(); }
    // Until then the body of a copy is kinematic and stays where it is.
    bool PositionSynchronized() const { return positionSynchronized; }
    void SetPositionSynchronized(bool isSynchronized);

    // Both again after the view has changed hands.
    void SetupRigidbody();
    void SetupInitialData();
    void ClearBuffer() { playback.ClearBuffer(); }
    void SetPosition(const Nembrio::Networking::NetworkObjectData& data); // takes a snapshot

    const SnapshotPlayback& Playback() const { return playback; }
    const SnapshotPlayback::Pose& SimulatedPose() const { return simulated; } // at the end of this step
    virtual void ExecuteInput() {}

    void OnStarted() override;
    void OnPhysicsStep() override;

protected:
    // Whether nobody could see or touch the copy here. Then it ignores all forces, and is put where it
    // belongs in one of several steps.
    virtual bool IsOutOfReach() const { return false; }
    virtual void MoveBody(const SnapshotPlayback::Pose& pose);
    void PutAtRest(const engine::Vector3& position, const engine::Quaternion& rotation);

private:
    void Put(const SnapshotPlayback::Pose& pose);
    void Chase(const Nembrio::Networking::NetworkObjectData& data);
    void Place(const Nembrio::Networking::NetworkObjectData& data);

    SnapshotPlayback playback;
    SnapshotPlayback::Pose simulated;
    SnapshotPlayback::Pose initial;
    bool positionSynchronized = false;
    bool isFollowing = false; // it was a copy in the last step
    bool isOutOfReach = false;
    int stepsToPlay = 0;
    bool hasToldOfNoPosition = false;
};

} // namespace Lotmark::Multiplayer
