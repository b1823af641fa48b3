/*
 * Declares the component through which the game reaches the other players, and the wiring between
 * the room client and its helpers. The public part is what the game and the helpers call; the
 * private handlers are bound to the client's events when the component is created. The finder, the
 * shared objects and the sync each hold a reference back to the connection and reach the client
 * through it, so they work on the same room. The physics step adjusts the clock, while network
 * traffic is handled in the two frame hooks.
 */
#pragma once

#include "engine/online/RoomClient.h"
#include "engine/scene/Component.h"
#include "framework/networking/IConnection.h"
#include "framework/networking/NetworkGameTime.h"
#include "framework/networking/connection/FullSync.h"
#include "framework/networking/connection/ReconnectData.h"
#include "framework/networking/connection/RoomFinder.h"
#include "framework/networking/connection/SharedObjects.h"

namespace Nembrio::Networking::VeltranCore {

// The connection over a `RoomClient`. It keeps the players and the game's start itself, and leaves the way
// into a room, the objects and their sync to helpers. It serves once: its object is destroyed when it ends.
class VeltranConnection final : public engine::Component, public IConnection, public IConnectionInternal {
    DESCRIBED(VeltranConnection)

public:
    // Of all snapshots while players may come late; such a player takes part once he has the objects.
    static constexpr engine::online::Group ConnectAfterStartGroup = 10;

    static RegionCode StringToRegion(std::string_view name); // `none`, with a warning, for an unknown one

    engine::Event<> matchmakingReady;
    // Raised for each input once its time has come, for the own player as well as for the others.
    engine::Event<const engine::Ref<IPlayer>&, const NetworkInputData&> executeInput;
    // Carries the code, the content and the actor id of the sender, or -1 if there is none.
    engine::Event<std::uint8_t, const Value&, int> eventRaised;
    // Read by Disconnect only, and only while reconnecting is allowed; other endings leave the
    // stored data alone.
    bool removeReconnectDataOnDisconnect = true;

    engine::online::RoomClient& Client() { return client; }
    int Sender() const;

    void Connect(const std::string& appID, const std::string& appUniqueName, const std::string& gameVersion,
                 const std::string& roomName, RegionCode region) override;
    // Takes the stored destination unchanged, version included. Once in the room the game resumes
    // at the room's start time, or the connection ends if nobody else is there.
    void Reconnect(const ReconnectData& last);
    void ConnectUsingMatchmaking(const std::string& appID, RegionCode region, const std::string& roomName);
    void ConnectUsingCustomMatchmaking(const std::string& appID, const std::string& appUniqueName,
                                       const MatchmakingSetup& setup, const std::string& gameVersion,
                                       RegionCode region);
    void MatchmakingReady() { finder.MatchmakingReady(); }
    void LeaveRoom(); // back to the lobby
    void Disconnect() override;
    ConnectionStatus GetConnectionState() const override { return status; }

    int myID() const override { return client.Me(); }
    bool IsMasterClient() const override { return client.IsMaster(); }
    const PlayerList& players() const override { return roomPlayers; }
    engine::Ref<IPlayer> GetPlayer(int actorID) const override;
    void BecomeMasterClient() { client.SetMaster(myID()); }
    // Empty outside a room.
    Value GetRoomProperty(std::string_view key) const override;
    // Returns false, and sets nothing, outside a room.
    bool SetRoomProperty(std::string_view key, Value value) override;

    std::int32_t GetServerTime() const override { return client.ServerTime(); }
    std::int32_t GetRoundTripTime() const override { return client.RoundTrip(); }
    INetworkGameTime& gameTime() override { return clock; }
    float inputDelay() const override { return clock.inputDelay(); }
    // Works for the master only. The start may come some frames later, if the server time has to
    // be fetched first.
    void StartGame() override;
    void ConnectedAfterGameStart(); // takes the room's start for its own, a second later

    void SendMessage(NetworkTargets targets, int messageID, Value first, Value second, Value third) override;
    // Goes to all players including the sender, who therefore handles his own message when it
    // comes back as a call.
    void SendInternalMessage(const Messages::InternalMessage& message) override;
    // Sets the time of the input itself, so a time set by the caller is overwritten.
    void AddInput(engine::Ref<NetworkInputData> input) override;

    const ViewList& viewsList() const override { return objects.Views(); }
    engine::Handle<engine::SceneObject> NetworkInstantiate(const std::string& templatePath,
                                                           const engine::Vector3& position,
                                                           const engine::Quaternion& rotation,
                                                           bool sceneObject,
                                                           const std::string& alternatePrefix) override;
    void ViewDestroyed(const INetworkingView& view) override { objects.Forget(view); }
    void SyncObjects() override { sync.Begin(); }
    bool syncInProgress() const override { return sync.IsRunning(); }
    void ResendFullSyncData();
    void EnableGroup(engine::online::Group group); // and has the others send all their snapshots anew
    void DisableGroup(engine::online::Group group) { client.SetGroup(group, false, false); }
    bool IsGroupEnabled(engine::online::Group group) const { return client.Receives(group); }

    void OnCreated() override;
    void OnStarted() override;
    void OnPhysicsStep() override { clock.UpdateTimeModifier(); }
    void OnFrame() override;
    void OnLateFrame() override;
    void OnQuitting() override;
    void OnDestroyed() override;

private:
    void Open(ReconnectData where);
    // Does its work once; further calls return at once. The reason is passed to the listeners of
    // disconnected, which is raised last.
    void End(const std::string& reason);
    void SetStatus(ConnectionStatus next);
    engine::Routine SendPings();

    void OnInLobby();
    void OnJoined();
    void OnPlayerJoined(int actorID);
    void OnPlayerLeft(int actorID);
    void OnMasterChanged(int actorID);
    void OnPropertyChanged(int actorID, const std::string& key, const Value& value);
    void OnOwnerChanged(int viewID, int newOwner, int oldOwner);
    // Must run after each change of the room's players, as GetPlayer and the events rely on the
    // list it makes.
    void UpdatePlayers();
    void TellProperties(int actorID);

    engine::Routine StartOnceTimeIsKnown();
    engine::Routine StartLate();
    // The one way into the InGame status. It sets the clock and, if reconnecting is allowed,
    // stores the destination.
    void EstablishStart(std::int32_t serverTime, StartGameMode mode);

    void OnCalled(const std::string& name, const engine::online::Values& values);
    void TakeMessage(const engine::online::Values& values);
    void TakeInternalMessage(const engine::online::Values& values);
    void TakeInstantiate(const engine::online::Values& values);
    void TakeInput(const engine::online::Values& values);
    void TakeWaitTime(const engine::online::Values& values);
    void ExecuteInputs();

    // Members are destroyed in reverse order, so the client outlives the helpers declared below
    // it.
    engine::online::RoomClient client;
    NetworkGameTime clock{*this};
    RoomFinder finder{*this};
    SharedObjects objects{*this};
    // Stands after the objects because it is built with a reference to them.
    FullSync sync{*this, objects};

    // Filled when the connection opens. The name of the room actually joined is put in at the
    // game's start, before it is stored.
    ReconnectData destination;
    ConnectionStatus status = ConnectionStatus::NotConnected;
    PlayerList roomPlayers; // by id
    // Kept so that a second notice of the start doesn't begin another wait while one is running.
    engine::RunningRoutine lateStart;
    // Set by Reconnect and taken back by the first join that follows.
    bool reconnectInProgress = false;
    bool hasEnded = false; // any handler may end it, so what follows a raise looks here
};

} // namespace Nembrio::Networking::VeltranCore
