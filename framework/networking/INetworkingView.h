#pragma once

#include "engine/base/Event.h"
#include "framework/networking/NetworkObjectData.h"

namespace engine {
class RigidBody;
}

namespace Nembrio::Networking {

class NetworkInputData;

// What the snapshots of a view hold, and what the other players make of them.
enum class SyncMode {
    None,
    PositionRotation,          // the pose as it is
    RigidbodyPrediction,       // pose and velocities, from which the position is carried forward
    SimulatedPhysicsPredition, // the pose, from which the owner's inputs are replayed
};

// The state that follows from this one after so many seconds of an input. There is no input without
// `getInputInstance`.
using CalculatePhysics = engine::Delegate<NetworkObjectData(
    const NetworkObjectData& state, const engine::Ref<NetworkInputData>& input, float seconds)>;

// An object that all players of the room have. One of them controls it, the others are told its state.
class INetworkingView {
public:
    virtual ~INetworkingView() = default;

    // Both are -1 for an object that no connection has made.
    virtual int viewID() const = 0;
    virtual int ownerID() const = 0; // 0 for a scene object that was handed to nobody

    virtual bool isMine() const = 0;
    virtual bool isScene() const = 0;          // it belongs to the room and outlasts its maker
    virtual bool isControlledByMe() const = 0; // mine, or nobody's while this client is master

    engine::Event<const NetworkObjectData&> setPosition; // in each physics step, for what moves the object
    engine::Event<> gainControl;                         // of a scene object: this client has become master

    SyncMode syncMode = SyncMode::None;
    float rigidbodyForwardPrediction = 0.2f; // seconds by which the predicted position runs ahead
    engine::Handle<engine::RigidBody> myRigidbody;
    CalculatePhysics calculatePhysics;
};

} // namespace Nembrio::Networking
