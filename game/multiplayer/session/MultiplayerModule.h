#pragma once

#include "engine/scene/Routine.h"
#include "framework/core/services/RunningService.h"
#include "framework/networking/Networking.h"
#include "game/multiplayer/session/Company.h"
#include "game/multiplayer/session/ConnectionObserver.h"
#include "game/multiplayer/session/MultiplayerConfigNode.h"
#include "game/multiplayer/session/PatchedContent.h"
#include "game/multiplayer/session/WayBack.h"
#include "game/multiplayer/world/SharedTown.h"
#include "game/player/profile/RoomPlayer.h"

namespace Nembrio::States {
class State;
}

namespace Lotmark::Multiplayer {

// Keeps the game in a room: on a server if an address is set and it answers, else in one of its own. It gives
// the player his own car back when he has lost the room.
class MultiplayerModule final : public Nembrio::RunningService<MultiplayerModule> {
    DESCRIBED(MultiplayerModule)

public:
    using Value = Nembrio::Networking::Value;

    static const MultiplayerConfigNode& Config() { return *Current().config; } // the defaults until it runs

    bool ForceOfflineMode = false; // for every Connect, until who has set it clears it
    // While it answers true nothing reconnects, and the player's car is no networked object.
    engine::Delegate<bool()> DisableAutoConnecting;
    static bool IsAutoConnectingDisabled() {
        return Current().DisableAutoConnecting && Current().DisableAutoConnecting();
    }
    inline static engine::Event<bool> OfflineModeChanged;

    static bool HasAddress();      // of a server; without one the player hears nothing of rooms
    static std::string HostName(); // of that server, or empty
    static bool HasInternet();     // never blocks; true without an address
    static bool IsConnected();
    static bool HasEntered(); // and all that lies in the room has come
    static void SetOfflineMode(bool isOffline);
    static bool UseMultiplayer();
    static float GetMissionStartFromNow(); // on the shared clock

    static void Connect();     // offline from the third try in a row
    static void PlayOffline(); // until the next Connect
    static void JoinGame();
    static void PlayGame(); // for the master
    // The seat is kept. In a state that needs a room, reconnecting follows.
    static void Disconnect();
    static void LeaveRoomAndDisconnect();
    static void ConnectionFailed(); // leads offline
    static void PrepareReconnecting();
    static void TryAnotherRoom(); // of this one he gets nothing; the second time in a row he plays offline
    static void ChangeRoom();     // for any but this one, without a window
    static void RejoinQuietly();  // this one, wherever his friends have it now
    // The same among those with the present GameVersion. Who has had no company goes to whoever is there.
    static void ChangeVersion(bool hadCompany);
    static void GoOnlineQuietly(); // out of the offline room, without a window; best while a level loads
    static void ReconnectPlayer();

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    using StateRef = engine::Ref<Nembrio::States::State>;

    static void ConfigureNetworking();
    static void Subscribe();
    static void OnLateUpdate();
    static void KeepClocksTogether();
    static void NotePlay();
    static void ReplaceLostCar();
    static void OnRoomPropertyChanged(const std::string& key, const Value& value);
    static void OnActiveStateChanged(const StateRef& previous, const StateRef& next);
    static void OnPlayerConnected(const RoomPlayer& player);
    static void OnPlayerDisconnected(const RoomPlayer& player);
    static void OnPlayerPropertyChanged(const RoomPlayer& player, const std::string& key, const Value& value);
    static void OnStartGameReceivedEvent(Nembrio::Networking::StartGameMode mode);
    static void OnNetworkingSyncFinished(bool succeeded);
    static void OnNetworkingMasterClientChanged(const RoomPlayer& master);
    static void OnLevelLoaded();
    static void OnLevelWillUnload();

    static bool WantsRoomIn(const StateRef& state);
    static engine::Routine ConnectOnceResolved();
    static void Open(bool isOffline);
    static void Disconnect(const std::string& reason);
    static void LeaveRoom(const std::string& reason);
    static void DisconnectedEvent(const std::string& reason);
    static void OnApplicationPause(bool isPaused);
    static void HandMastershipOver();
    static void OnVehicleLoaded();
    static void ReconnectQuietly();
    static engine::Routine FallBackOffline();
    static void EndFallback();
    static engine::Routine Reconnect();

    engine::Ref<MultiplayerConfigNode> config = engine::Make<MultiplayerConfigNode>();
    std::vector<engine::Subscription> subscriptions;
    ConnectionObserver connectionObserver;
    SharedTown town;
    Company company;
    WayBack wayBack;
    PatchedContent patchedContent;
    int reconnectTryCount = 0; // since the last room in which he has played for a while
    std::optional<double> playingSince, carMissingSince; // real time
    bool hasLeftBadRoom = false;                         // since then, too
    bool mustFallBack = false;                           // failures force the next room to be offline
    bool isDisconnectingToReconnect = false;
    bool lastOfflineModeState = false;
    double manuallyDisconnectedTime = std::numeric_limits<double>::lowest(); // real time
    engine::RunningRoutine lookingUp, reconnecting, hidingWindow, tellingFallback;
    int netTime = -1; // whole seconds of the shared clock
};

} // namespace Lotmark::Multiplayer
