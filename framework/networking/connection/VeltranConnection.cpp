/*
 * Links a room client to the game: the client's events become changes of the status, the player
 * list and the game's start, and its named calls become messages, inputs and objects. OnFrame
 * takes in what has arrived and then runs the inputs that are due; OnLateFrame sends what the game
 * has produced since. A connection is opened with an aim for the finder, passes through the lobby
 * into a room, and enters the game through EstablishStart, whether the start is normal, late or
 * after a reconnect.
 */
#include "framework/networking/connection/VeltranConnection.h"

#include "framework/core/logging/Log.h"
#include "framework/networking/NetworkingView.h"
#include "framework/networking/connection/CallNames.h"
#include "framework/networking/connection/Player.h"
#include "framework/networking/messages/Records.h"

#include <algorithm>

namespace Nembrio::Networking::VeltranCore {

using namespace engine;
using online::Target;
using online::ValueAt;
using online::Values;

namespace {

constexpr double SecondsBetweenPings = 0.1;
constexpr double LateStartDelay = 1; // seconds

// In the order of RegionCode.
constexpr std::array<std::string_view, 13> RegionNames = {"eu", "us",  "asia", "jp", "none", "au", "usw",
                                                          "sa", "cae", "kr",   "in", "ru",   "rue"};

// Empty for the best one.
std::string RegionName(RegionCode region) {
    // The entry "none" lies inside the table, so the range check alone would let it through as a
    // name.
    bool isNamed = region != RegionCode::none && std::size_t(region) < RegionNames.size();
    return isNamed ? std::string(RegionNames[std::size_t(region)]) : "";
}

// The cast holds because UpdatePlayers fills the list with Player objects only.
Player& AsPlayer(const Ref<IPlayer>& player) {
    return static_cast<Player&>(*player);
}

} // namespace

DESCRIBE(VeltranConnection) {
    c.Base<Component, IConnection>();
    c.Order(Hook::Frame, -1000).Order(Hook::LateFrame, 1000); // it hears before the game, and sends after it
    // Quitting is handled late as well, so components with a lower order can still use the
    // connection when they quit.
    c.Order(Hook::Quitting, 1000);
}

RegionCode VeltranConnection::StringToRegion(std::string_view name) {
    auto found = std::ranges::find(RegionNames, name);
    // The place in the table is the value of the code: "eu" gives 0 and "usw" gives 6.
    if (found != RegionNames.end()) return RegionCode(found - RegionNames.begin());
    Log::WarningFormat("There is no region '{0}'.", name);
    return RegionCode::none;
}

// Life and frames

void VeltranConnection::OnCreated() {
    Object().KeepForGood();
    client.Connected.Add(this, &VeltranConnection::OnInLobby);
    // Leaving a room ends in the lobby, just as connecting does, so both share one handler.
    client.Left.Add(this, &VeltranConnection::OnInLobby);
    client.Disconnected.Add(this, [this](online::Cause cause) { End(std::string(NameOf(cause))); });
    client.RandomJoinFailed.Add(this, [this] { finder.OnRandomJoinFailed(); });
    client.JoinFailed.Add(this, [this] { finder.OnJoinFailed(); });
    client.CreateFailed.Add(this, [this] { finder.OnCreateFailed(); });
    client.Joined.Add(this, &VeltranConnection::OnJoined);
    client.PlayerJoined.Add(this, &VeltranConnection::OnPlayerJoined);
    client.PlayerLeft.Add(this, &VeltranConnection::OnPlayerLeft);
    client.ActivityChanged.Add(this, [this](int actorID) { playerActivityChanged.Raise(actorID); });
    client.MasterChanged.Add(this, &VeltranConnection::OnMasterChanged);
    client.PropertyChanged.Add(this, &VeltranConnection::OnPropertyChanged);
    client.OwnerChanged.Add(this, &VeltranConnection::OnOwnerChanged);
    client.UnobservedViewDestroyed.Add(this, [this](int view) { sync.OnUnknownViewDestroyed(view); });
    client.Called.Add(this, &VeltranConnection::OnCalled);
    client.Raised.Add(this, [this](std::uint8_t code, const Value& content) {
        eventRaised.Raise(code, content, Sender());
    });
}

void VeltranConnection::OnStarted() {
    if (sendPingMessages) Start(SendPings());
}

Routine VeltranConnection::SendPings() {
    while (true) {
        // The round trip is written as a property of the own player, so the others hear of it as a
        // change of his properties.
        if (client.Current()) client.SetProperty(myID(), std::string(PingKey), client.RoundTrip());
        co_await RealSeconds(SecondsBetweenPings);
    }
}

void VeltranConnection::OnFrame() {
    // This comes before the dispatch, so that the ids of objects destroyed since the last frame
    // are released before new calls are handled.
    objects.ForgetDestroyed();
    sync.Update();
    // The loop empties the queue, so everything that has arrived is handled in this frame.
    while (client.Dispatch()) {
    }
    if (!hasEnded) finder.Update();
    // The inputs come last, so one that arrived in this frame and is already due runs without
    // waiting for the next.
    ExecuteInputs();
}

void VeltranConnection::OnLateFrame() {
    client.Update();
    // The flag is cleared as it is read, so several wishes to flush in one frame lead to a single
    // flush.
    if (std::exchange(FlushCommands, false)) client.Flush();
}

void VeltranConnection::OnQuitting() {
    if (!hasEnded) Networking::Disconnect("the game has quit", true);
}

void VeltranConnection::OnDestroyed() {
    // This covers an object destroyed from outside. When End has destroyed it, hasEnded is already
    // set and nothing happens here.
    OnQuitting();
}

// Connecting and ending

void VeltranConnection::Connect(const std::string& appID, const std::string& appUniqueName,
                                const std::string& gameVersion, const std::string& roomName,
                                RegionCode region) {
    // The finder gets its aim before the connection opens, because OnInLobby asks it for the next
    // step.
    finder.SeekRoom(roomName);
    // The version is joined with commas: "Race" and "1.2" give "Race,1.2," followed by the
    // networking version. The joined text is kept in the destination, so Reconnect can pass it on
    // as it is.
    Open({roomName, appID, appUniqueName + "," + gameVersion + "," + networkingVersion, region});
}

void VeltranConnection::Reconnect(const ReconnectData& last) {
    reconnectInProgress = true;
    finder.SeekRoom(last.roomName);
    Open(last);
}

void VeltranConnection::ConnectUsingMatchmaking(const std::string& appID, RegionCode region,
                                                const std::string& roomName) {
    finder.SeekMatch(roomName);
    Open({roomName, appID, "1", region});
}

void VeltranConnection::ConnectUsingCustomMatchmaking(const std::string& appID,
                                                      const std::string& appUniqueName,
                                                      const MatchmakingSetup& setup,
                                                      const std::string& gameVersion, RegionCode region) {
    finder.SeekCustomMatch(setup);
    Connect(appID, appUniqueName, gameVersion, "", region);
}

void VeltranConnection::Open(ReconnectData where) {
    // The destination is kept because EstablishStart stores it for a later reconnect.
    destination = std::move(where);
    client.rotationPrecision = precisionForQuaternionSynchronization;
    client.Connect({.application = destination.appID,
                    .version = destination.appUniqueName,
                    .region = RegionName(destination.forcedRegion),
                    .offline = offlineMode});
}

void VeltranConnection::LeaveRoom() {
    client.Leave(true);
    UpdatePlayers();
}

void VeltranConnection::Disconnect() {
    // Only a wanted disconnect deletes the data. A lost connection goes straight to End, which
    // leaves it in place for Reconnect.
    if (allowReconnecting && removeReconnectDataOnDisconnect) ReconnectData::Delete();
    End("manual disconect");
}

void VeltranConnection::End(const std::string& reason) {
    if (hasEnded) return;
    // The flag is set before the client disconnects, so a Disconnected event raised by that call
    // finds the work already taken and returns.
    hasEnded = true;
    client.Disconnect();
    StopRoutines();
    Object().Destroy();
    SetStatus(ConnectionStatus::NotConnected);
    disconnected.Raise(reason);
}

void VeltranConnection::SetStatus(ConnectionStatus next) {
    // Listeners get the old status and the new one, and GetConnectionState already gives the new
    // one when they are called.
    if (next != status) connectionStateChanged.Raise(std::exchange(status, next), next);
}

// The room and its players

void VeltranConnection::OnInLobby() {
    SetStatus(ConnectionStatus::InLobby);
    if (!hasEnded) finder.OnInLobby();
}

void VeltranConnection::OnJoined() {
    sync.OnJoined();
    SetStatus(ConnectionStatus::InRoom);
    // The list is brought up to date first, as the loop below and the finder rely on the players
    // being in it.
    UpdatePlayers();
    // The loop runs over a copy, since a listener may cause changes to roomPlayers.
    for (const Ref<IPlayer>& player : PlayerList(roomPlayers)) {
        if (player->actorID() != myID()) TellProperties(player->actorID());
    }
    if (!hasEnded) finder.OnJoined();
    // The flag is taken as it is read, so a later join on this connection doesn't count as a
    // reconnect.
    if (hasEnded || !std::exchange(reconnectInProgress, false)) return;
    // Whoever comes back to an empty room has nobody left to play with, so the connection ends
    // instead of resuming the game.
    if (roomPlayers.size() == 1) return Disconnect();
    EstablishStart(GetRoomProperty(StartGameTimeKey).Or(0), StartGameMode::Reconnecting);
}

void VeltranConnection::OnPlayerJoined(int actorID) {
    UpdatePlayers();
    TellProperties(actorID);
    if (!hasEnded) finder.OnPlayerJoined();
}

void VeltranConnection::OnPlayerLeft(int) {
    // EstablishStart may have closed the room. The master opens it again so that the player who
    // left can come back.
    if (allowReconnecting && IsMasterClient()) client.SetOpen(true);
    UpdatePlayers();
    if (!hasEnded) finder.OnPlayerLeft();
}

// Brings the list in line with the room and keeps the Player objects of those who stay. With 1, 2
// and 3 in the list and 1, 3 and 4 in the room, 2 is told to leave, 4 gets a new object, and the
// list becomes 1, 3, 4.
void VeltranConnection::UpdatePlayers() {
    const online::Room* room = client.Current();
    PlayerList next, arrived, gone;
    for (const Ref<IPlayer>& player : roomPlayers) {
        bool stays = room && room->Player(player->actorID());
        (stays ? next : gone).push_back(player);
        if (!stays) AsPlayer(player).Leave();
    }
    // The list must be replaced before GetPlayer is asked below, because GetPlayer searches this
    // very list.
    roomPlayers = std::move(next);
    // Outside a room the list ends up empty, and playerDisconnected is not raised for those who
    // were in it.
    if (!room) return;
    for (const auto& entry : room->players) {
        if (GetPlayer(entry.first)) continue;
        Ref<Player> player = Make<Player>();
        player->Initialize(*this, entry.first);
        roomPlayers.push_back(player);
        arrived.push_back(player);
    }
    // The events wait until the list is complete, so a listener who looks up a player finds the
    // final state.
    for (const Ref<IPlayer>& player : arrived) playerConnected.Raise(player);
    for (const Ref<IPlayer>& player : gone) playerDisconnected.Raise(player);
}

// Raises the properties a player already has as if they had just changed, so listeners need no
// separate way to read the first values.
void VeltranConnection::TellProperties(int actorID) {
    Ref<IPlayer> player = GetPlayer(actorID);
    if (!player) return;
    for (const auto& [key, value] : online::Properties(AsPlayer(player).Properties()))
        playerPropertyChanged.Raise(player, key, value);
}

void VeltranConnection::OnMasterChanged(int actorID) {
    Ref<IPlayer> master = GetPlayer(actorID);
    // Without a known player for the id, neither the sync nor the listeners hear of the change.
    if (!master)
        return Log::WarningFormat("Master client changed but cant find new master with id: {0}", actorID);
    sync.OnMasterChanged();
    masterClientChanged.Raise(master);
}

void VeltranConnection::OnPropertyChanged(int actorID, const std::string& key, const Value& value) {
    // The actor id 0 stands for the room itself; SetRoomProperty writes under the same id.
    if (actorID == 0) {
        roomPropertyChanged.Raise(key, value);
        if (allowConnectAfterGameStart && key == StartGameTimeKey) ConnectedAfterGameStart();
    } else if (Ref<IPlayer> player = GetPlayer(actorID)) {
        AsPlayer(player).NoteProperty(key, value);
        playerPropertyChanged.Raise(player, key, value);
    }
}

Ref<IPlayer> VeltranConnection::GetPlayer(int actorID) const {
    auto found = std::ranges::find(roomPlayers, actorID, [](auto& player) { return player->actorID(); });
    return found == roomPlayers.end() ? nullptr : *found;
}

Value VeltranConnection::GetRoomProperty(std::string_view key) const {
    // Outside a room the value is empty, so a caller that reads it with Or gets his default.
    return client.Current() ? client.Current()->Property(0, key) : Value();
}

bool VeltranConnection::SetRoomProperty(std::string_view key, Value value) {
    if (!client.Current()) {
        Log::Info("No property set becouse you are not in a room");
        return false;
    }
    client.SetProperty(0, std::string(key), std::move(value));
    return true;
}

// The game's start

void VeltranConnection::StartGame() {
    if (!IsMasterClient()) return Log::Info("Trying to start game as non-master client!!!");
    Start(StartOnceTimeIsKnown());
}

Routine VeltranConnection::StartOnceTimeIsKnown() {
    // A server time of 0 counts as not known yet. The routine then asks for it and looks again
    // each frame; End stops the routines, so the wait doesn't outlast the connection.
    if (waitForServerTimeResponse && GetServerTime() == 0) {
        client.FetchTime();
        while (GetServerTime() == 0) co_await NextFrame();
    }
    // This starts the clock, from which both sends below take the start time.
    EstablishStart(GetServerTime(), StartGameMode::Normal);
    // The call comes first: a player who heard of the property before would start a second time, as a late
    // one.
    client.Call(Target::Others(), CallNames::StartGame, {clock.startGameTime()});
    client.SetProperty(0, std::string(StartGameTimeKey), clock.startGameTime());
}

void VeltranConnection::ConnectedAfterGameStart() {
    // The property also reaches players who are already in the game, and may come again while a
    // late start is waiting; neither may start another.
    if (!hasEnded && status != ConnectionStatus::InGame && !lateStart.IsRunning())
        lateStart = Start(StartLate());
}

Routine VeltranConnection::StartLate() {
    co_await RealSeconds(LateStartDelay);
    // The wait leaves time for the StartGame call to arrive. If it has, the status is InGame by
    // now and nothing is left to do; the same holds if the room was left meanwhile.
    if (status == ConnectionStatus::InRoom && client.Current())
        EstablishStart(GetRoomProperty(StartGameTimeKey).Or(0), StartGameMode::ConnectingAfterStart);
}

void VeltranConnection::EstablishStart(std::int32_t serverTime, StartGameMode mode) {
    // Without late players the master closes and hides the room as the game starts.
    if (IsMasterClient() && !allowConnectAfterGameStart) {
        client.SetOpen(false);
        client.SetVisible(false);
    }
    if (mode == StartGameMode::Normal) sync.OnNormalStart();
    if (allowReconnecting) {
        // The room's real name replaces the one asked for, which may have been empty.
        destination.roomName = client.Current()->name;
        destination.Store();
    }
    // The clock is set before the status and the event, so listeners to either find the start time
    // in place.
    clock.GameStart(serverTime);
    SetStatus(ConnectionStatus::InGame);
    startGameReceived.Raise(serverTime, mode);
}

// Calls

int VeltranConnection::Sender() const {
    // An id of 0 or less becomes -1, for which GetPlayer finds nobody.
    return client.Sender() > 0 ? client.Sender() : -1;
}

void VeltranConnection::SendMessage(NetworkTargets targets, int messageID, Value first, Value second,
                                    Value third) {
    // Other targets than these two send nothing.
    if (targets != NetworkTargets::All && targets != NetworkTargets::Others) return;
    // The order of the values is the one in which TakeMessage reads them: the id first, then the
    // three parameters.
    client.Call(targets == NetworkTargets::All ? Target::All() : Target::Others(), CallNames::Message,
                {messageID, std::move(first), std::move(second), std::move(third)});
}

void VeltranConnection::SendInternalMessage(const Messages::InternalMessage& message) {
    client.Call(
        Target::All(), CallNames::InternalMessage,
        {message.messageID, message.parameter1, message.parameter2, message.parameter3, message.parameter4});
}

void VeltranConnection::OnCalled(const std::string& name, const Values& values) {
    const Value& first = ValueAt(values, 0);
    if (name == CallNames::Message) return TakeMessage(values);
    if (name == CallNames::Input) return TakeInput(values);
    if (name == CallNames::InternalMessage) return TakeInternalMessage(values);
    if (name == CallNames::Instantiate) return TakeInstantiate(values);
    if (name == CallNames::SyncRequest) return sync.Answer(first.Or(-1));
    if (name == CallNames::SyncAnswer) return sync.TakeAnswer(first);
    if (name == CallNames::Resend) return ResendFullSyncData();
    if (name == CallNames::WaitTime) return TakeWaitTime(values);
    // The value must be an int; otherwise the call is ignored, rather than starting the game at
    // time 0.
    if (name == CallNames::StartGame && first.As<int>()) EstablishStart(first.Or(0), StartGameMode::Normal);
}

void VeltranConnection::TakeMessage(const Values& values) {
    if (const int* id = ValueAt(values, 0).As<int>())
        messageReceived.Raise(*id, ValueAt(values, 1), ValueAt(values, 2), ValueAt(values, 3));
}

void VeltranConnection::TakeInternalMessage(const Values& values) {
    Messages::InternalMessage message;
    message.messageID = ValueAt(values, 0).Or(-1);
    message.parameter1 = ValueAt(values, 1);
    message.parameter2 = ValueAt(values, 2);
    message.parameter3 = ValueAt(values, 3);
    message.parameter4 = ValueAt(values, 4);
    if (message.messageID == NetworkingView::ActiveStateMessage) {
        // The view takes its new state before the event below is raised, so listeners meet the
        // view already changed. They hear of this message too.
        if (NetworkingView* view = objects.Find(message.parameter1.Or(-1))) view->TakeActiveState(message);
    }
    internalMessageReceived.Raise(message);
}

// Objects

Handle<SceneObject> VeltranConnection::NetworkInstantiate(const std::string& templatePath,
                                                          const Vector3& position, const Quaternion& rotation,
                                                          bool sceneObject,
                                                          const std::string& alternatePrefix) {
    return objects.Create({templatePath, position, rotation}, sceneObject, alternatePrefix);
}

void VeltranConnection::TakeInstantiate(const Values& values) {
    const auto* path = ValueAt(values, 0).As<std::string>();
    const auto* position = ValueAt(values, 1).As<Vector3>();
    const auto* rotation = ValueAt(values, 2).As<Quaternion>();
    const auto* viewID = ValueAt(values, 3).As<int>();
    // The four values must have the types that SharedObjects sends; otherwise the whole call is
    // dropped.
    if (!path || !position || !rotation || !viewID) return;
    // The sync hears of the id even while it wants no new objects.
    sync.OnViewAnnounced(*viewID);
    if (sync.WantsNewObjects()) objects.CreateOnRequest({*path, *position, *rotation, *viewID}, Sender());
}

void VeltranConnection::OnOwnerChanged(int viewID, int newOwner, int oldOwner) {
    // A player who is not in the room is passed on as -1: if 3 has left and 1 takes over,
    // listeners get 1 and -1.
    auto ifPresent = [room = client.Current()](int actorID) {
        return room && room->Player(actorID) ? actorID : -1;
    };
    viewOwnershipTransferred.Raise(viewID, ifPresent(newOwner), ifPresent(oldOwner));
}

void VeltranConnection::EnableGroup(online::Group group) {
    client.SetGroup(group, true, true);
    client.Call(Target::Others(), CallNames::Resend);
}

void VeltranConnection::ResendFullSyncData() {
    for (const auto& entry : viewsList()) client.Resend(entry.first);
}

// Inputs

void VeltranConnection::AddInput(Ref<NetworkInputData> input) {
    // The input is dated ahead by the delay, which gives it time to reach the others: at 12.0 with
    // a delay of 0.1 it is due at 12.1. The own player gets the same time, so he waits for it as
    // well.
    input->executeTimestamp = float(clock.timestamp() + inputDelay());
    if (Ref<IPlayer> me = GetPlayer(myID())) me->input().RegisterInput(input);
    client.Call(Target::Others(), CallNames::Input, {input->GetCompressedInput(), input->executeTimestamp});
}

void VeltranConnection::TakeInput(const Values& values) {
    const auto* compressed = ValueAt(values, 0).As<int>();
    const auto* time = ValueAt(values, 1).As<float>();
    Ref<IPlayer> sender = GetPlayer(Sender());
    // Without getInputInstance there is no object to unpack the input into, so it is dropped.
    if (!compressed || !time || !sender || !getInputInstance) return;
    Ref<NetworkInputData> input = getInputInstance();
    input->executeTimestamp = *time;
    input->DecompressInput(*compressed);
    sender->input().RegisterInput(input);
}

void VeltranConnection::TakeWaitTime(const Values& values) {
    const auto* sendTime = ValueAt(values, 0).As<float>();
    const auto* average = ValueAt(values, 1).As<float>();
    Ref<IPlayer> sender = GetPlayer(Sender());
    // The first value is the time since sending: sent at 10.0 and handled at 10.5, it is 0.5.
    if (sendTime && average && sender)
        AsPlayer(sender).AddWaitTime(float(clock.timestamp() - *sendTime), *average);
}

void VeltranConnection::ExecuteInputs() {
    // A handler may end the connection or change the list, so both are looked at again for each
    // player, by index instead of iterator.
    for (std::size_t i = 0; i < roomPlayers.size() && !hasEnded; ++i) {
        // The reference keeps the player alive even if a handler removes him from the list.
        Ref<IPlayer> player = roomPlayers[i];
        while (Ref<NetworkInputData> input = AsPlayer(player).input().TakeDue())
            executeInput.Raise(player, *input);
    }
}

} // namespace Nembrio::Networking::VeltranCore
