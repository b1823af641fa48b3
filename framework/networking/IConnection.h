#pragma once

#include "engine/base/Event.h"
#include "framework/networking/Networking.h"

namespace Nembrio::Networking {

class INetworkGameTime;
namespace Messages {
struct InternalMessage;
}

// One stay with a room server, from connecting to its end. The game reaches it through Networking.h, which
// tells what each operation does.
class IConnection {
public:
    virtual ~IConnection() = default;

    virtual const ViewList& viewsList() const = 0;
    virtual float inputDelay() const = 0;
    virtual INetworkGameTime& gameTime() = 0;
    virtual int myID() const = 0;
    virtual const PlayerList& players() const = 0;
    virtual bool syncInProgress() const = 0;
    bool FlushCommands = false; // what waits to be sent leaves at the end of this frame

    engine::Event<int, StartGameMode> startGameReceived; // with the server time of the start
    engine::Event<int, const Value&, const Value&, const Value&> messageReceived;
    engine::Event<ConnectionStatus, ConnectionStatus> connectionStateChanged;
    engine::Event<const std::string&> disconnected;
    engine::Event<const engine::Ref<IPlayer>&> playerDisconnected;
    engine::Event<const engine::Ref<IPlayer>&> playerConnected;
    engine::Event<engine::Handle<INetworkingView>> objectInstantiated;
    engine::Event<const std::string&, const Value&> roomPropertyChanged;
    engine::Event<const engine::Ref<IPlayer>&, const std::string&, const Value&> playerPropertyChanged;
    engine::Event<const engine::Ref<IPlayer>&> masterClientChanged;
    engine::Event<bool> syncFinished;
    engine::Event<int> playerActivityChanged;
    engine::Event<int, int, int> viewOwnershipTransferred;

    virtual std::int32_t GetServerTime() const = 0;    // ms, wrapping; 0 while it is not known
    virtual std::int32_t GetRoundTripTime() const = 0; // ms
    virtual bool IsMasterClient() const = 0;
    // Without a room's name it joins any.
    virtual void Connect(const std::string& appID, const std::string& appUniqueName,
                         const std::string& gameVersion, const std::string& roomName, RegionCode region) = 0;
    virtual void StartGame() = 0;
    virtual void Disconnect() = 0;
    virtual void SyncObjects() = 0;
    virtual engine::Ref<IPlayer> GetPlayer(int actorID) const = 0;
    virtual ConnectionStatus GetConnectionState() const = 0;
    virtual engine::Handle<engine::SceneObject> NetworkInstantiate(const std::string& templatePath,
                                                                   const engine::Vector3& position,
                                                                   const engine::Quaternion& rotation,
                                                                   bool sceneObject,
                                                                   const std::string& alternatePrefix) = 0;
    virtual void SendMessage(NetworkTargets targets, int messageID, Value first, Value second,
                             Value third) = 0;
    virtual void AddInput(engine::Ref<NetworkInputData> input) = 0;
    virtual void ViewDestroyed(const INetworkingView& view) = 0;
    virtual Value GetRoomProperty(std::string_view key) const = 0;
    virtual bool SetRoomProperty(std::string_view key, Value value) = 0;
};

// Carries the messages of the layer itself, which the game never sees.
class IConnectionInternal {
public:
    virtual ~IConnectionInternal() = default;

    engine::Event<const Messages::InternalMessage&> internalMessageReceived;
    virtual void SendInternalMessage(const Messages::InternalMessage& message) = 0; // to all, the sender too
};

} // namespace Nembrio::Networking
