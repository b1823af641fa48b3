#include "game/multiplayer/session/MultiplayerModule.h"

#include "engine/device/Preferences.h"
#include "engine/net/Network.h"
#include "engine/online/RoomClient.h"
#include "engine/online/Servers.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplayState.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/session/SharedContent.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/multiplayer/windows/ConnectionWindows.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Lotmark::Multiplayer {

using namespace engine;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

namespace {

constexpr const char* ManualReason = "manual disconnect";
constexpr const char* LastRoomKey = "#VeltranLastRoom";
constexpr const char* SyncFailedReason = "SyncFailed";
constexpr const char* UnreachableText = "room.unreachable";
constexpr int TriesBeforeOffline = 2;
constexpr float ReconnectDelay = 2;         // seconds
constexpr float ReconnectWindowStays = 2;   // seconds after the car has come
constexpr double OwnDisconnectLasts = 0.25; // seconds

// Another try would end the same way, so this leads offline.
struct ReasonToGoOffline {
    std::string_view reason;
    const char* text; // tells the player why
    bool passes;      // by itself, some day
};
constexpr ReasonToGoOffline ReasonsToGoOffline[] = {
    {"AuthenticationTicketExpired", UnreachableText, true},
    {"DisconnectByClientTimeout", UnreachableText, true},
    {"DisconnectByServerTimeout", UnreachableText, true},
    {"ExceptionOnConnect", UnreachableText, true},
    {SyncFailedReason, UnreachableText, false},
    {"DisconnectByServerUserLimit", "room.full", true},
    {"MaxCcuReached", "room.full", true},
    {"SecurityExceptionOnConnect", "room.wrongKey", false},
    {"PlaysElsewhere", "room.playsElsewhere", false},
};

bool IsHostInNumbers(const std::string& host) {
    return online::Endpoint::OfNumbers(host, 0).has_value();
}

bool IsThisMachine(const std::string& host) {
    std::optional<online::Endpoint> address = online::Endpoint::OfNumbers(host, 0);
    return address ? address->IsLoopback() : host == "localhost";
}

void RunInstead(RunningRoutine& running, Routine next) {
    running.Stop();
    running = Core::TarselHost()->StartRoutine(std::move(next));
}

Routine ConnectInNextFrame() {
    co_await NextFrame();
    MultiplayerModule::Connect();
}

Routine HideReconnectWindowSoon() {
    co_await RealSeconds(ReconnectWindowStays);
    ConnectionWindows::Hide(ConnectionWindows::Reconnect);
}

} // namespace

std::string MultiplayerModule::HostName() {
    std::vector<online::RegionServer> servers = online::KnownServers();
    return servers.empty() ? "" : servers.front().address.host;
}

bool MultiplayerModule::HasAddress() {
    return !HostName().empty();
}

bool MultiplayerModule::HasInternet() {
    std::string host = HostName();
    return host.empty() || IsHostInNumbers(host) || IsThisMachine(host) || network.Resolves(host);
}

bool MultiplayerModule::IsConnected() {
    return Networking::connectionState() != Networking::ConnectionStatus::NotConnected;
}

void MultiplayerModule::SetOfflineMode(bool isOffline) {
    Networking::offlineMode = isOffline;
    if (std::exchange(Current().lastOfflineModeState, isOffline) != isOffline)
        OfflineModeChanged.Raise(isOffline);
}

bool MultiplayerModule::WantsRoomIn(const StateRef& state) {
    return state && Config().autoConnect &&
           std::ranges::count(Config().autoConnectOnStates, state->Identifier()) > 0;
}

// Connecting.

void MultiplayerModule::Connect() {
    MultiplayerModule& session = Current();
    if (Networking::connection() || session.lookingUp.IsRunning()) return;
    if (!HasAddress() || session.ForceOfflineMode || session.mustFallBack) return Open(true);
    if (session.reconnectTryCount++ < TriesBeforeOffline)
        return RunInstead(session.lookingUp, ConnectOnceResolved());
    RunInstead(session.tellingFallback, ConnectionWindows::TellOnTheRoad(UnreachableText));
    session.wayBack.Open();
    Open(true);
}

Routine MultiplayerModule::ConnectOnceResolved() {
    std::string host = HostName();
    bool isReachable = IsThisMachine(host) || network.IsConnected();
    if (isReachable && !IsThisMachine(host) && !IsHostInNumbers(host)) {
        Answer<bool> lookUp = network.LookUp(host);
        isReachable = co_await lookUp;
    }
    if (isReachable)
        Open(false);
    else
        ConnectionWindows::Show(ConnectionWindows::NoInternet);
}

void MultiplayerModule::PlayOffline() {
    Current().lookingUp.Stop();
    Current().wayBack.Close();
    if (!Networking::connection()) Open(true);
}

// The server knows a player by his key, so nothing else is sent to say who he is.
void MultiplayerModule::Open(bool isOffline) {
    const MultiplayerConfigNode& config = Config();
    SetOfflineMode(isOffline);
    Current().connectionObserver.SetState(ConnectionObserver::State::Connecting);
    const std::string version = GameVersion();
    Current().patchedContent.NoteVersion(version);
    Networking::ConnectUsingVeltran(config.veltranAppID, config.veltranUniqueAppName, version);
}

// Leaving.

void MultiplayerModule::Disconnect() {
    if (HasAddress() || !Moment::isGameplay) Disconnect(ManualReason);
}

void MultiplayerModule::Disconnect(const std::string& reason) {
    Log::Info("## Disconnect");
    MultiplayerModule& session = Current();
    session.lookingUp.Stop();
    RoomCars::DropPlayersCar();
    session.manuallyDisconnectedTime = Clock::RealTime();
    session.connectionObserver.SetState(ConnectionObserver::State::Initialized);
    if (Networking::connection()) Networking::Disconnect(reason);
}

void MultiplayerModule::LeaveRoomAndDisconnect() {
    LeaveRoom(ManualReason);
}

void MultiplayerModule::ConnectionFailed() {
    LeaveRoom(SyncFailedReason);
}

// Another room, or the same offline if that was the second.
void MultiplayerModule::TryAnotherRoom() {
    MultiplayerModule& session = Current();
    const online::Room* room = Networking::Client() ? Networking::Client()->Current() : nullptr;
    if (!room || Moment::PlaysOffline() || std::exchange(session.hasLeftBadRoom, true))
        return ConnectionFailed();
    ChangeRoom();
}

void MultiplayerModule::ChangeRoom() {
    Networking::avoidedRoom = Networking::Client()->Current()->name;
    preferences.SetText(LastRoomKey, "");
    RejoinQuietly();
}

void MultiplayerModule::RejoinQuietly() {
    Networking::Client()->Leave(false);
    ReconnectQuietly();
}

// That is no failure, however many patches come in a row.
void MultiplayerModule::ChangeVersion(bool hadCompany) {
    Current().reconnectTryCount = 0;
    if (hadCompany) Networking::Client()->TakeRoomAlong();
    RejoinQuietly();
}

void MultiplayerModule::LeaveRoom(const std::string& reason) {
    preferences.SetText(LastRoomKey, "");
    if (online::RoomClient* client = Networking::Client()) client->Leave(false);
    Disconnect(reason);
}

// While his frames stand he moves nothing of what all share.
void MultiplayerModule::HandMastershipOver() {
    if (!Networking::isMasterClient()) return;
    online::RoomClient& client = *Networking::Client();
    for (const auto& [actor, player] : client.Current()->players) {
        if (actor == client.Me() || !player.active) continue;
        client.SetMaster(actor);
        return client.Flush();
    }
}

void MultiplayerModule::OnApplicationPause(bool isPaused) {
    if (Moment::PlaysOffline()) return;
    MultiplayerMissionManager::OnPaused(isPaused); // while he is still the master, if he is
    if (isPaused) HandMastershipOver();
    if (isPaused && Config().closeConnectionOnApplicationPause && IsConnected()) {
        Log::InfoFormat("ConnectionStatus before disconnect: {0}", int(Networking::connectionState()));
        Disconnect();
    } else if (!isPaused && !Networking::connection() && WantsRoomIn(Core::States()->CurrentState())) {
        Log::Info("## OnApplicationPause reconnect");
        PrepareReconnecting();
    }
}

// Coming back.

void MultiplayerModule::DisconnectedEvent(const std::string& reason) {
    MultiplayerModule& session = Current();
    std::string line = "## DisconnectedEvent: '" + reason + "'";
    reason == ManualReason ? Log::Info(line) : Log::Warning(line);
    session.connectionObserver.SetState(ConnectionObserver::State::Initialized);
    RoomCars::DropPlayersCar();
    if (session.isDisconnectingToReconnect) return;

    for (const auto& [listed, text, passes] : ReasonsToGoOffline) {
        if (reason != listed) continue;
        passes ? session.wayBack.Open() : void(session.wayBack.Close());
        RunInstead(session.tellingFallback, ConnectionWindows::TellOnTheRoad(text));
        return RunInstead(session.reconnecting, FallBackOffline());
    }
    if (!WantsRoomIn(Core::States()->CurrentState())) return;
    PrepareReconnecting();
    if (HasAddress() && Clock::RealTime() - session.manuallyDisconnectedTime > OwnDisconnectLasts)
        ConnectionWindows::Show(ConnectionWindows::Disconnected);
}

Routine MultiplayerModule::FallBackOffline() {
    Current().mustFallBack = true;
    co_await NextFrame();
    Connect();
}

void MultiplayerModule::EndFallback() {
    Current().tellingFallback.Stop();
    if (Current().wayBack.Close())
        RunInstead(Current().tellingFallback, ConnectionWindows::TellOnTheRoad("room.entered"));
}

void MultiplayerModule::PrepareReconnecting() {
    if (!HasAddress() && Networking::connection()) return;
    Current().hidingWindow.Stop();
    Current().tellingFallback.Stop();
    RunInstead(Current().reconnecting, Reconnect());
}

void MultiplayerModule::GoOnlineQuietly() {
    if (!HasAddress() || !Moment::PlaysOffline()) return;
    Current().tellingFallback.Stop();
    ReconnectQuietly();
}

void MultiplayerModule::ReconnectQuietly() {
    Current().isDisconnectingToReconnect = true;
    Disconnect(ManualReason);
    Current().isDisconnectingToReconnect = false;
    RunInstead(Current().reconnecting, ConnectInNextFrame());
}

Routine MultiplayerModule::Reconnect() {
    if (HasAddress()) {
        ConnectionWindows::Show(ConnectionWindows::Reconnect);
        co_await RealSeconds(ReconnectDelay);
        Current().hidingWindow.Stop();
        Current().isDisconnectingToReconnect = true;
        Disconnect(ManualReason);
        Current().isDisconnectingToReconnect = false;
    }
    co_await NextFrame();
    if (IsAutoConnectingDisabled())
        ConnectionWindows::Hide(ConnectionWindows::Reconnect);
    else
        Connect();
}

void MultiplayerModule::ReconnectPlayer() {
    Handle<GameplayState> state = GameplayState::Instance();
    if (!state || !As<GameplayState>(Core::States()->CurrentState())) return;
    OnVehicleLoaded(); // the window goes, whoever brings the car
    if (!RoomCars::ReconnectData() || state->levelLoader->IsLoading() || Core::States()->IsSwitchingState())
        return; // a load has its own car and place
    SpawnPlayerData last = *RoomCars::ReconnectData();
    Log::InfoFormat("## ReconnectPlayer: '{0}' {1} {2}", last.templatePath, last.position, last.rotation);
    Handle<CompoundVehicle> vehicle = state->Vehicle();
    RoomCars::Object made =
        vehicle ? nullptr : RoomCars::InstantiatePlayersCar(last.templatePath, last.position, last.rotation);
    state->OnVehicleLoaded(made ? made->GetBelow<CompoundVehicle>() : vehicle);
    if (auto drivetrain = made ? made->GetBelow<Kordyn::Drivetrain>() : nullptr) drivetrain->UnlockWheels();
    ViewGroups::CalculateViewHash();
}

void MultiplayerModule::OnVehicleLoaded() {
    if (ConnectionWindows::IsUp(ConnectionWindows::Reconnect))
        RunInstead(Current().hidingWindow, HideReconnectWindowSoon());
}

} // namespace Lotmark::Multiplayer
