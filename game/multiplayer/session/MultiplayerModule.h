#pragma once

#include "engine/scene/Routine.h"
#include "framework/core/services/CoreService.h"
#include "framework/networking/Networking.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/multiplayer/session/ConnectionObserver.h"
#include "game/multiplayer/session/MultiplayerConfigNode.h"
#include "game/multiplayer/session/MultiplayerMessageType.h"
#include "game/player/profile/RoomPlayer.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine
namespace engine::online {
struct Target;
}
namespace Nembrio::States {
class State;
}

namespace Lotmark::Multiplayer {

class MultiplayerCarController;
class MultiplayerTrafficCarController;
class MultiplayerTrailer;

// Keeps the game in a room: on a server if an address is set and it answers, else in one of its own. It knows
// the cars of the room, and gives the player his own back when he has lost the room. All that it holds ends
// with the services.
class MultiplayerModule final : public Nembrio::CoreService {
    DESCRIBED(MultiplayerModule)

public:
    using Value = Nembrio::Networking::Value;
    using Object = engine::Handle<engine::SceneObject>;
    using Car = engine::Handle<MultiplayerCarController>;
    using Trailer = engine::Handle<MultiplayerTrailer>;
    using TrafficCar = engine::Handle<MultiplayerTrafficCarController>;

    static const MultiplayerConfigNode& Config(); // the defaults while the service does not run

    // The connection.

    inline static bool ForceOfflineMode = false; // for every Connect, until who has set it clears it
    inline static engine::Event<bool> OfflineModeChanged;
    // While it answers true nothing reconnects, and the player's car is no networked object.
    inline static engine::Delegate<bool()> DisableAutoConnecting;

    static bool HasAddress();      // of a server; without one the player hears nothing of rooms
    static std::string HostName(); // of that server, or empty
    static bool HasInternet();     // never blocks; true without an address
    static bool IsConnected();
    static bool OfflineMode() { return Nembrio::Networking::offlineMode; }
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
    static void GoOnlineQuietly(); // out of the offline room, without a window; best while a level loads

    // The player's car after a lost room.

    inline static std::optional<SpawnPlayerData> ReconnectData; // none before his first car
    static void UpdateReconnectData(const engine::Vector3& position, const engine::Quaternion& rotation);
    static void UpdateReconnectData(const std::string& templatePath);
    static void ReconnectPlayer();

    // Messages and events. One with a value of the wrong kind is dropped.

    static void RaiseEvent(std::uint8_t code, const Value& content, engine::online::Target receivers);
    static void OnEventCall(std::uint8_t code, const Value& content, int senderID);
    static void OnMessageReceived(int id, const Value& first, const Value& second, const Value& third);
    static void DisplayDiagnosticData();
    static std::string PrintRoomData();
    static std::string PrintNetworkPlayer(const RoomPlayer& player);
    static std::string GetPropertyString(const Value& value);

    // The players' properties.

    static const std::string& PlayerNamePropertyKey() { return Config().playerNameKey; }
    static const std::string& PlayerVehiclePropertyKey() { return Config().playerVehicleKey; }
    static const std::string& PlayerMissionVehiclePropertyKey() { return Config().playerMissionVehicleKey; }
    static const std::string& PlayerMedalPropertyKey() { return Config().playerMedalKey; }
    static const std::string& PlayerLevelPropertyKey() { return Config().playerLevelKey; }
    static const std::string& ViewGroupPropertyKey() { return Config().viewGroupKey; }
    static const std::string& PlayerIsRewindingKey() { return Config().playerIsRewindingKey; }

    template <class T>
    static T GetCustomData(const RoomPlayer& player, std::string_view key) { // zero unless it is a T
        return player ? player->GetPlayerProperty(key).Or(T()) : T();
    }
    static void SetCustomData(const RoomPlayer& player, std::string_view key, Value value);

    static void SetPlayerInfos(const RoomPlayer& player);
    static std::string MyPlayerName();
    static void SetMyPlayerName(const std::string& name);
    static std::string MyMedal();
    static void SetMyMedal(const std::string& medal);
    static int MyLevel();
    static void SetMyLevel(int level);
    static std::string GetPlayerVehicleType(const RoomPlayer& player);
    static std::string GetPlayerMissionVehicleType(const RoomPlayer& player);
    static engine::Ref<engine::Sprite> GetAvatar(const RoomPlayer& player); // none until it was fetched
    static void SetAvatar(const RoomPlayer& player, engine::Handle<engine::Image> image);

    // Players of one view group see and touch each other.
    static constexpr int MenuHash = -1, LobbyHash = 0, UiHideHash = 33;
    static int HashOf(std::string_view text); // equal on every machine; none of the above, nor -2
    static void SetViewHash(int hash);
    static void RestoreViewHash(); // the one before UiHideHash
    static void CalculateViewHash();

    // The cars of the room, in the order in which they came.

    inline static std::vector<Car> Cars;
    inline static std::vector<Trailer> Trailers;
    inline static std::vector<TrafficCar> TrafficCars;

    static void RegisterCar(Car car);
    static void UnregisterCar(const MultiplayerCarController& car);
    static void RegisterTrailer(Trailer trailer);
    static void UnregisterTrailer(const MultiplayerTrailer& trailer);
    static void RegisterTrafficCar(TrafficCar car);
    static void UnregisterTrafficCar(const MultiplayerTrafficCarController& car);
    static void SpawnTrailer(int index);

    static Car GetLocalCar();
    static Car GetCarByOwner(int actorID);
    static Car GetCarByView(int viewID);
    static int GetCarCountByOwner(int actorID);
    static Car GetCarWithTrailerByOwner(int actorID);
    static TrafficCar GetTrafficCarById(int viewID);
    static int AvailableTrafficCars(); // inactive, and controlled here

    // Of one that another controls the master is asked, who obeys for a claimable template.
    static void DestroyNetworkObject(Object object);
    static void SendDestroyNetworkObject(Object object);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    using StateRef = engine::Ref<Nembrio::States::State>;

    // What one run of the services builds up.
    struct Session;
    static Session& Current();

    static void ConfigureNetworking();
    static void Subscribe();
    static void OnLateUpdate();
    static void KeepClocksTogether();
    static void OnRoomPropertyChanged(const std::string& key, const Value& value);
    static void OnActiveStateChanged(const StateRef& previous, const StateRef& next);
    static void OnPlayerConnected(const RoomPlayer& player);
    static void OnStartGameReceivedEvent(Nembrio::Networking::StartGameMode mode);
    static void OnNetworkingSyncFinished(bool succeeded);
    static void OnNetworkingMasterClientChanged(const RoomPlayer& master);
    static void OnLevelLoaded();

    static bool WantsRoomIn(const StateRef& state);
    static bool IsAutoConnectingDisabled() { return DisableAutoConnecting && DisableAutoConnecting(); }
    static engine::Routine ConnectOnceResolved();
    static void Open(bool isOffline);
    static void Disconnect(const std::string& reason);
    static void LeaveRoom(const std::string& reason);
    static void DisconnectedEvent(const std::string& reason);
    static void OnApplicationPause(bool isPaused);
    static void OnVehicleLoaded();
    static engine::Routine FallBackOffline();
    static engine::Routine Reconnect();

    static void JoinFirstViewGroup();
    static void OnPlayerPropertyChanged(const RoomPlayer& player, const std::string& key, const Value& value);
    static void TakeViewGroup(int actorID, int group);
    static void OnPlayerDisconnected(const RoomPlayer& player);

    static Object InstantiatePlayersCar(const std::string& templatePath, const engine::Vector3& position,
                                        const engine::Quaternion& rotation);
    static void DropPlayersCar();
    static void RegisterOwnCar(Car car);
    static void OnObjectInstantiated(engine::Handle<Nembrio::Networking::INetworkingView> view);
    static void OnOwnershipTransfered(int viewID, int newOwner, int oldOwner);
    static void OnPlayerActivityChanged(int actorID);
    static void TakeOverAbandonedTraffic();
};

} // namespace Lotmark::Multiplayer
