/*
 * Forwards free functions to a single connection object and raises that object's events again as
 * global ones. A connecting call creates the object from a template, subscribes the relays and
 * only then starts to connect, so that the relays are in place for the first event. When the
 * connection ends, the relays and the handle are dropped before DisconnectedEvent is raised, which
 * lets a handler connect anew. The state shared by all of this is the handle, the mode and the
 * subscriptions at the top.
 */
#include "framework/networking/Networking.h"

#include "engine/base/PassOn.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/connection/ReconnectData.h"
#include "framework/networking/connection/VeltranConnection.h"
#include "framework/networking/matchmaking/MatchmakingSetup.h"

#include <algorithm>

namespace Nembrio::Networking {

using namespace engine;
using VeltranCore::VeltranConnection;

namespace {

Handle<VeltranConnection> live;
// Not reset when the connection ends, so connectionMode() goes on naming the last one.
ConnectionMode liveMode = ConnectionMode::Veltran;
std::vector<Subscription> relays;
Subscription statusRelay; // outlasts the others, so that the end itself is told

// Has to run before DisconnectedEvent is raised. A handler that connects again would otherwise be
// refused by CreateConnection, and clearing afterwards would cut off the relays of the new
// connection.
void ForgetConnection() {
    relays.clear();
    statusRelay.End();
    live = nullptr;
}

// Reads liveMode, so the mode must be set before this is called.
void RelayEvents(VeltranConnection& from) {
    statusRelay = PassOn(from.connectionStateChanged, ConnectionStateChangedEvent);
    if (liveMode == ConnectionMode::Matchmaking)
        relays.push_back(PassOn(from.matchmakingReady, MatchmakingSuccessEvent));
    // The global event has no place for the first argument, so it is dropped here.
    relays.push_back(
        from.startGameReceived.Add([](int, StartGameMode mode) { StartGameReceivedEvent.Raise(mode); }));
    relays.push_back(PassOn(from.messageReceived, onMessageReceived));
    relays.push_back(PassOn(from.eventRaised, EventRaised));
    relays.push_back(PassOn(from.playerConnected, PlayerConnectedEvent));
    relays.push_back(PassOn(from.playerActivityChanged, PlayerActivityChanged));
    relays.push_back(PassOn(from.playerDisconnected, PlayerDisconnectedEvent));
    relays.push_back(PassOn(from.objectInstantiated, ObjectInstantiatedEvent));
    relays.push_back(PassOn(from.viewOwnershipTransferred, OwnershipTransferred));
    relays.push_back(PassOn(from.roomPropertyChanged, RoomPropertyChangedEvent));
    relays.push_back(PassOn(from.playerPropertyChanged, PlayerPropertyChangedEvent));
    relays.push_back(PassOn(from.masterClientChanged, masterClientChanged));
    relays.push_back(PassOn(from.syncFinished, syncFinished));
    relays.push_back(PassOn(from.executeInput, executeInput));
    // Disconnect clears the relays before it ends the connection, so this handler serves ends that
    // came about otherwise, and DisconnectedEvent is not raised twice.
    relays.push_back(from.disconnected.Add([](const std::string& reason) {
        ForgetConnection();
        DisconnectedEvent.Raise(reason);
    }));
}

// A paused game does nothing in its room, but keeps its place there.
void StayWhilePaused() {
    // The static lets the callback be added once per process. It looks at `live` anew on each run,
    // so it serves later connections as well.
    static const bool isAdded = [] {
        auto stay = [] {
            if (!live || !application.IsPaused()) return;
            live->Client().Listen();
            live->Client().Update();
        };
        Frame::Add(Frame::BeforeLate, 0, stay, true);
        return true;
    }();
    (void)isAdded;
}

// True means that a new connection stands in `live` with its relays attached, and that the caller
// must now tell it where to connect. False leaves an existing connection and its mode untouched.
bool CreateConnection(ConnectionMode mode) {
    if (live) {
        Log::Info("Connection allready exists");
        return false;
    }
    Ref<Template> connector = resources.Load<Template>("VeltranConnector");
    if (connector) live = connector->Create()->Get<VeltranConnection>();
    if (!live) {
        Log::Error("The template VeltranConnector is missing, or has no connection");
        return false;
    }
    // Must come before RelayEvents, which decides by the mode whether matchmakingReady is relayed.
    liveMode = mode;
    StayWhilePaused();
    RelayEvents(*live);
    return true;
}

// For commands whose loss the caller should hear of. SyncObjects and BecomeMasterClient do without
// it and pass over a missing connection silently.
bool RequireConnection() {
    if (!live) Log::Warning("No connection avalible");
    return bool(live);
}

} // namespace

Handle<IConnection> connection() {
    return live;
}

ConnectionMode connectionMode() {
    return liveMode;
}

ConnectionStatus connectionState() {
    return live ? live->GetConnectionState() : ConnectionStatus::NotConnected;
}

online::RoomClient* Client() {
    return live ? &live->Client() : nullptr;
}

// Looks at the stored data alone; Reconnect also demands that allowReconnecting is set.
bool IsReconnectingPossible() {
    return VeltranCore::ReconnectData::Load().has_value();
}

double timestamp() {
    return live ? live->gameTime().timestamp() : 0;
}

float inputDelay() {
    return live ? live->inputDelay() : 0;
}

int myID() {
    return live ? live->myID() : -1;
}

// Without a connection the id is -1 and GetPlayer answers null.
Ref<IPlayer> myPlayer() {
    return GetPlayer(myID());
}

Ref<IPlayer> GetPlayer(int actorID) {
    return live ? live->GetPlayer(actorID) : nullptr;
}

Ref<IPlayer> GetMasterClient() {
    // players() hands out a reference, to the static empty list if need be, so the iterator found
    // here can be compared with the end() of the next call.
    auto found = std::ranges::find_if(players(), [](auto& player) { return player->isMasterClient(); });
    return found == players().end() ? nullptr : *found;
}

bool isMasterClient() {
    return live && live->IsMasterClient();
}

const PlayerList& players() {
    // Static, because the function returns a reference that must stay valid when there is no
    // connection.
    static const PlayerList nobody;
    return live ? live->players() : nobody;
}

int Sender() {
    return live ? live->Sender() : -1;
}

const ViewList& viewsList() {
    static const ViewList nothing;
    return live ? live->viewsList() : nothing;
}

bool syncInProgress() {
    return live && live->syncInProgress();
}

Value GetRoomProperty(std::string_view key) {
    return live ? live->GetRoomProperty(key) : Value();
}

bool SetRoomProperty(std::string_view key, Value value) {
    return live && live->SetRoomProperty(key, std::move(value));
}

// The shorter forms fill in what is left out, RegionCode::none for the region and an empty room
// name, and end in the ToRoom form that takes a region. That one alone creates the connection.
void ConnectUsingVeltran(const std::string& appID, const std::string& appUniqueName,
                         const std::string& gameVersion) {
    ConnectUsingVeltran(appID, appUniqueName, RegionCode::none, gameVersion);
}

void ConnectUsingVeltran(const std::string& appID, const std::string& appUniqueName, RegionCode region,
                         const std::string& gameVersion) {
    ConnectUsingVeltranToRoom(appID, appUniqueName, "", region, gameVersion);
}

void ConnectUsingVeltranToRoom(const std::string& appID, const std::string& appUniqueName,
                               const std::string& roomName, const std::string& gameVersion) {
    ConnectUsingVeltranToRoom(appID, appUniqueName, roomName, RegionCode::none, gameVersion);
}

void ConnectUsingVeltranToRoom(const std::string& appID, const std::string& appUniqueName,
                               const std::string& roomName, RegionCode region,
                               const std::string& gameVersion) {
    if (CreateConnection(ConnectionMode::Veltran))
        live->Connect(appID, appUniqueName, gameVersion, roomName, region);
}

void ConnectUsingVeltranToRoomRegion(const std::string& appID, const std::string& appUniqueName,
                                     const std::string& roomName, std::string_view regionName,
                                     const std::string& gameVersion) {
    RegionCode region = VeltranConnection::StringToRegion(regionName);
    ConnectUsingVeltranToRoom(appID, appUniqueName, roomName, region, gameVersion);
}

// Needs both the flag and the data that an earlier game has stored. The new connection runs in
// Veltran mode, whichever mode that game used.
void Reconnect() {
    if (!allowReconnecting) return Log::Info("Allow Reconnect flag is disabled!");
    std::optional<VeltranCore::ReconnectData> last = VeltranCore::ReconnectData::Load();
    if (!last)
        return Log::Info("Can't find previous game. Maybe it was ended in proper way or exited manualy?");
    if (CreateConnection(ConnectionMode::Veltran)) live->Reconnect(*last);
}

void ConnectUsingMatchmaking(const std::string& appID, std::string_view regionName,
                             const std::string& roomName, std::uint8_t playersCount) {
    if (!CreateConnection(ConnectionMode::Matchmaking)) return;
    // Set only once the connection exists, so a refused call does not change the seats, and before
    // connecting, which may create the room. The value stays for later rooms too.
    defaultMaxPlayers = playersCount;
    live->ConnectUsingMatchmaking(appID, VeltranConnection::StringToRegion(regionName), roomName);
}

void ConnectUsingSTUDIOPUSH(const std::string& appID, std::string_view regionName,
                            const std::string& roomName, std::uint8_t playersCount) {
    ConnectUsingMatchmaking(appID, regionName, roomName, playersCount);
}

void ConnectUsingCustomMatchmaking(const std::string& appID, const std::string& appUniqueName,
                                   std::uint8_t playersCount, const MatchmakingSetup& setup,
                                   const std::string& gameVersion, RegionCode region) {
    // Checked first, since a connection created for nothing would block the next attempt.
    if (setup.queries().empty()) return Log::Error("Custom matchmaking needs at least one query");
    if (!CreateConnection(ConnectionMode::CustomMatchmaking)) return;
    defaultMaxPlayers = playersCount;
    live->ConnectUsingCustomMatchmaking(appID, appUniqueName, setup, gameVersion, region);
}

void Disconnect(const std::string& reason, bool isSilent) {
    if (!live) return Log::Warning("No connection available");
    // Kept apart from `live`, because the end raises a status event whose handlers may call
    // Disconnect themselves. The inner call then empties `live` and raises DisconnectedEvent, and
    // the outer one sees the difference below and returns without raising it again.
    Handle<VeltranConnection> ending = live;
    // The status relay is left in place, so that handlers still hear the change to the final
    // state.
    relays.clear();
    // An end that is not silent deletes the data for Reconnect if the setting allows it; a silent
    // one keeps it in any case.
    ending->removeReconnectDataOnDisconnect = !isSilent && allowClearReconnectDataAfterDisconnect;
    ending->Disconnect();
    if (live != ending) return; // a handler of the status has finished the job
    ForgetConnection();
    if (!isSilent) DisconnectedEvent.Raise(reason);
}

void StartGame() {
    if (RequireConnection()) live->StartGame();
}

void SyncObjects() {
    if (live) live->SyncObjects();
}

void BecomeMasterClient() {
    if (live) live->BecomeMasterClient();
}

// Does nothing in the matchmaking modes, whereas SendMessage with a true Flush sets the flag in
// any mode.
void FlushCommands() {
    if (live && liveMode == ConnectionMode::Veltran) live->FlushCommands = true;
}

void AddInput(Ref<NetworkInputData> input) {
    if (RequireConnection()) live->AddInput(std::move(input));
}

Handle<SceneObject> NetworkInstantiate(const std::string& templatePath, const Vector3& position,
                                       const Quaternion& rotation, bool sceneObject,
                                       const std::string& alternatePrefix) {
    if (!RequireConnection()) return nullptr;
    // Scene objects belong to the room and not to a player, so their creation is left to one
    // client, the master.
    if (sceneObject && !isMasterClient()) {
        Log::Warning("Only master client can create scene objects!!!");
        return nullptr;
    }
    return live->NetworkInstantiate(templatePath, position, rotation, sceneObject, alternatePrefix);
}

void SendMessage(NetworkTargets targets, MessageId id, Value first, Value second, Value third) {
    // The literal false becomes a Flush and so selects the longer overload; MessageId does not
    // accept a bool.
    SendMessage(targets, false, id, std::move(first), std::move(second), std::move(third));
}

void SendMessage(NetworkTargets targets, Flush flushCommands, MessageId id, Value first, Value second,
                 Value third) {
    if (!RequireConnection()) return;
    if (flushCommands.isWanted) live->FlushCommands = true;
    live->SendMessage(targets, id.number, std::move(first), std::move(second), std::move(third));
}

} // namespace Nembrio::Networking
