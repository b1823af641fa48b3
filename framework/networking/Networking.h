#pragma once

#include "engine/base/Event.h"
#include "framework/networking/INetworkingView.h"
#include "framework/networking/IPlayer.h"
#include "framework/networking/NetworkInputData.h"

#include <map>

namespace engine {
class SceneObject;
}
namespace engine::online {
class RoomClient;
}

// The game's one door to the room, offline too. It holds at most one connection, which ends with the services
// at the latest. Without one, questions get the answers noted here and commands warn. Nothing throws. Main
// thread only.
//
//     Networking::onMessageReceived.Add(this, &Horn::Hear);
//     Networking::SendMessage(Networking::NetworkTargets::Others, HornMessage, view->viewID(), true);
//     Networking::NetworkInstantiate("Crates/Drop", position, rotation, true);   // everybody has it now
namespace Nembrio::Networking {

class MatchmakingSetup;

using PlayerList = std::vector<engine::Ref<IPlayer>>;
using ViewList = std::map<int, engine::Handle<INetworkingView>>;

// Settings, to be made before connecting.

inline bool offlineMode = false;              // a room in this process, also when a server's address is set
inline std::string networkingVersion = "1.0"; // players with different ones never meet
inline int sceneObjectPlayerID = 99;          // owner of scene objects in custom matchmaking
inline std::uint8_t defaultMaxPlayers = 4;    // seats of the rooms that this client creates
inline int slotReservationTimeInSeconds = 0;  // a dropped player's seat is kept; above 0 he returns to it
inline bool enableDisconnectForOnVeltranJoinRoomFailed = false;
inline float matchmakingTimeout = 20; // seconds
inline std::string avoidedRoom;       // one that joins of any room pass by

inline bool waitForServerTimeResponse = false;  // the game does not start before the server's time is known
inline bool allowConnectAfterGameStart = false; // the room stays open, and who comes late calls SyncObjects
inline bool allowConnectAfterGameStart_autoSyncAfterStart = true; // who saw the start need not
inline float syncObjectTimeout = 10;                              // seconds
inline bool allowReconnecting = false;                            // the start stores what Reconnect needs
inline bool allowClearReconnectDataAfterDisconnect = true;        // and Disconnect deletes it, unless silent

inline bool overrideKinematicFlag = true;               // bodies that others control become kinematic
inline float precisionForQuaternionSynchronization = 1; // degrees; a smaller turn counts as none
inline bool sendPingMessages = true; // the own round trip is a property, ten times a second
inline float maxInputDelay = 0.2f;   // seconds
inline CreateInputInstance getInputInstance;

// Events.

inline engine::Event<ConnectionStatus, ConnectionStatus> ConnectionStateChangedEvent; // old, new
inline engine::Event<const std::string&> DisconnectedEvent; // with the reason; the connection is gone by then
inline engine::Event<> MatchmakingSuccessEvent;
inline engine::Event<StartGameMode> StartGameReceivedEvent;
inline engine::Event<bool> syncFinished; // whether it succeeded

inline engine::Event<const engine::Ref<IPlayer>&> PlayerConnectedEvent; // the local player too
inline engine::Event<const engine::Ref<IPlayer>&> PlayerDisconnectedEvent;
inline engine::Event<int> PlayerActivityChanged; // he has dropped out and keeps his seat, or is back
inline engine::Event<const engine::Ref<IPlayer>&> masterClientChanged;
// Also once for each property of those who are there when this client joins.
inline engine::Event<const engine::Ref<IPlayer>&, const std::string&, const Value&>
    PlayerPropertyChangedEvent;
inline engine::Event<const std::string&, const Value&> RoomPropertyChangedEvent;

// After the object's components were created, before they start.
inline engine::Event<engine::Handle<INetworkingView>> ObjectInstantiatedEvent;
inline engine::Event<int, int, int> OwnershipTransferred; // view, new owner, old owner

inline engine::Event<int, const Value&, const Value&, const Value&> onMessageReceived;
// By `Client()->Raise`: code, content, sender.
inline engine::Event<std::uint8_t, const Value&, int> EventRaised;
inline engine::Event<const engine::Ref<IPlayer>&, const NetworkInputData&> executeInput; // its time has come

// Questions.

engine::Handle<IConnection> connection();
ConnectionMode connectionMode();
ConnectionStatus connectionState();
// For what the layer does not wrap: events, handing over and destroying views, the time, the states' names.
// None without a connection; never keep it.
engine::online::RoomClient* Client();
bool IsReconnectingPossible();

double timestamp(); // seconds since the game's start, the same for all players; 0
float inputDelay(); // seconds; 0

int myID(); // -1
engine::Ref<IPlayer> myPlayer();
engine::Ref<IPlayer> GetPlayer(int actorID);
engine::Ref<IPlayer> GetMasterClient();
bool isMasterClient();
const PlayerList& players();
int Sender(); // of the message or event that is being handled, as the server knows him; -1

const ViewList& viewsList();
bool syncInProgress();

Value GetRoomProperty(std::string_view key);
bool SetRoomProperty(std::string_view key, Value value); // false outside a room

// Connecting. Only players with equal id, name and version meet. Nothing happens while a connection exists.

void ConnectUsingVeltran(const std::string& appID, const std::string& appUniqueName,
                         const std::string& gameVersion = "1.0");
void ConnectUsingVeltran(const std::string& appID, const std::string& appUniqueName, RegionCode region,
                         const std::string& gameVersion = "1.0");
void ConnectUsingVeltranToRoom(const std::string& appID, const std::string& appUniqueName,
                               const std::string& roomName, const std::string& gameVersion = "1.0");
void ConnectUsingVeltranToRoom(const std::string& appID, const std::string& appUniqueName,
                               const std::string& roomName, RegionCode region,
                               const std::string& gameVersion = "1.0");
void ConnectUsingVeltranToRoomRegion(const std::string& appID, const std::string& appUniqueName,
                                     const std::string& roomName, std::string_view regionName,
                                     const std::string& gameVersion = "1.0");
void Reconnect(); // to the room in which the last game started
void ConnectUsingMatchmaking(const std::string& appID, std::string_view regionName,
                             const std::string& roomName, std::uint8_t playersCount);
void ConnectUsingSTUDIOPUSH(const std::string& appID, std::string_view regionName,
                            const std::string& roomName,
                            std::uint8_t playersCount); // the same
void ConnectUsingCustomMatchmaking(const std::string& appID, const std::string& appUniqueName,
                                   std::uint8_t playersCount, const MatchmakingSetup& setup,
                                   const std::string& gameVersion = "1.0",
                                   RegionCode region = RegionCode::none);
// A silent one raises no DisconnectedEvent and keeps what Reconnect needs.
void Disconnect(const std::string& reason = "manual disconnect", bool isSilent = false);

// Commands.

void StartGame();   // for the master
void SyncObjects(); // asks the master for all objects, and ends with `syncFinished`
void BecomeMasterClient();
void FlushCommands(); // what waits to be sent leaves at the end of this frame
void AddInput(engine::Ref<NetworkInputData> input);

// Creates the object here and has the others create it, from the template with the suffix `alternatePrefix`
// if there is one. They do so only for templates of content/Online/templates.json. None when it fails.
engine::Handle<engine::SceneObject> NetworkInstantiate(const std::string& templatePath,
                                                       const engine::Vector3& position,
                                                       const engine::Quaternion& rotation,
                                                       bool sceneObject = false,
                                                       const std::string& alternatePrefix = "");

// The number of a game message, also as a member of the game's enumeration.
struct MessageId {
    template <class T>
    requires std::is_enum_v<T> || std::same_as<T, int> MessageId(T id) : number(static_cast<int>(id)) {}

    int number;
};

// True or false, and never a message's number by mistake.
struct Flush {
    Flush(std::same_as<bool> auto isWanted) : isWanted(isWanted) {}

    bool isWanted;
};

// A message to all is heard here inside the call. A server passes on what content/Online/rights.json lists.
void SendMessage(NetworkTargets targets, MessageId id, Value first = {}, Value second = {}, Value third = {});
void SendMessage(NetworkTargets targets, Flush flushCommands, MessageId id, Value first = {},
                 Value second = {}, Value third = {});

} // namespace Nembrio::Networking
