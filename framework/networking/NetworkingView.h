#pragma once

#include "engine/scene/Component.h"
#include "framework/networking/INetworkingView.h"
#include "framework/networking/NetworkInputData.h"
#include "framework/networking/NetworkingTypes.h"

namespace Nembrio::Networking {

class IPlayer;
namespace Messages {
struct InternalMessage;
struct NetworkViewSyncData;
} // namespace Messages
namespace VeltranCore {
class VeltranConnection;
class VeltranView;
} // namespace VeltranCore

// Makes its object a networked one; it stands at the root of a template for `NetworkInstantiate`. It sends
// and takes snapshots, but moves nothing: a component that listens to `setPosition` does.
//
//     <NetworkingView syncMode="RigidbodyPrediction" myRigidbody="."/>
class NetworkingView final : public engine::Component, public INetworkingView {
    DESCRIBED(NetworkingView)

public:
    // Internal: view, active, and perhaps position and rotation.
    static constexpr int ActiveStateMessage = 1000;

    static constexpr int ViewIDToOwnerID(int viewID) { return viewID / 1000; }

    // The ids outlast the view's end, for the last hooks of its object.
    int viewID() const override;
    int ownerID() const override;
    int creatorID() const; // 0 for a scene object
    bool isMine() const override;
    bool isScene() const override;
    bool isControlledByMe() const override;
    bool IsInRoom() const; // it has an id, and has not ended
    // Of the template from which the other players make this object.
    const std::string& TemplatePath() const { return templatePath; }

    // Switches the object on or off for all players; switched on, it may take them to where it is here.
    void SetNetworkActive(bool active, bool resetPosition = true);
    void ResendFullSyncData(); // the next snapshot leaves even if nothing has changed

    const NetworkObjectData& LastObjectData() const { return lastObjectData; }
    void FillLastObjectData(); // from the object as it stands
    // The last state, brought up to now with the owner's inputs; by one second at most.
    NetworkObjectData PredictObjectData() const;
    NetworkObjectData PredictNextStep(const NetworkObjectData& state,
                                      const engine::Ref<NetworkInputData>& input, float seconds) const;
    // The owner's input that held at this time, or one in which nothing is pressed.
    engine::Ref<NetworkInputData> GetLastInputData(double time) const;
    // For a transport that brings the object's state as a record instead of a snapshot.
    void NetworkViewSyncDataReceived(const Messages::NetworkViewSyncData& record);

    // For the connection: as the copy of another player's object, as an own one, as a new scene object.
    void Initialize(int viewID, VeltranCore::VeltranConnection& connection, std::string path);
    void Initialize(VeltranCore::VeltranConnection& connection, std::string path);
    void InitializeAsSceneObject(VeltranCore::VeltranConnection& connection, std::string path);
    void WriteSnapshot(engine::online::Values& snapshot);
    void ReadSnapshot(const engine::online::Values& snapshot); // drops one that can't be true
    void TakeActiveState(const Messages::InternalMessage& message);

    void OnStarted() override;
    void OnPhysicsStep() override;
    void OnDestroyed() override;

private:
    bool HasIds() const;
    engine::Vector3 Position() const;
    engine::Quaternion Rotation() const;
    double TimeOfPose();
    void FindRigidbody();
    void PredictRigidbody();
    void OnMasterClientChanged(const engine::Ref<IPlayer>& master);

    engine::Handle<VeltranCore::VeltranConnection> myConnection;
    engine::Handle<VeltranCore::VeltranView> serviceView;
    std::string templatePath;
    double lastStep = 0;                             // game time
    std::optional<double> clockLead;                 // seconds of the shared clock ahead of game time
    NetworkObjectData lastObjectData;                // the last snapshot, or the own last state
    mutable engine::Ref<NetworkInputData> idleInput; // made once, since each physics step may need it
};

} // namespace Nembrio::Networking
