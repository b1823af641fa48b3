/*
 * Brings a player from a room into shared play and keeps him there. Initialize copies the
 * configuration into Networking and subscribes static handlers, which reach the common state
 * through Current(). Entering a room sets the observer to InRoom; the start signal then takes the
 * master straight to Done, and the others through InSync and a sync of objects. OnLateUpdate does
 * the work of each frame, from dispatching messages to replacing a lost car, and much of it waits
 * for Done, which HasEntered reports.
 */
#include "game/multiplayer/session/MultiplayerModule.h"

#include "engine/base/Clock.h"
#include "engine/online/RoomClient.h"
#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/IConnection.h"
#include "framework/networking/NetworkGameTime.h"
#include "framework/networking/NetworkingService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "framework/plugins/adverts/IVideos.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/MenuState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/start/MissionStartCounter.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/MultiplayerCarControllerInput.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/session/Company.h"
#include "game/multiplayer/session/PlayerNews.h"
#include "game/multiplayer/session/RoomMessages.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/multiplayer/windows/ConnectionWindows.h"
#include "game/multiplayer/world/VisibilityBatchReporter.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/PlayersCar.h"

namespace Lotmark::Multiplayer {

using namespace engine;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

DESCRIBE(MultiplayerModule) {
    c.Base<Nembrio::CoreService>();
    // Initialize already subscribes to events of the host, the states and the adverts, so those
    // services must be there before this one.
    c.With(Nembrio::RequiredServices{
        ClassOf<Networking::NetworkingService>(), ClassOf<GameplaySettings>(),
        ClassOf<Nembrio::States::IStateService>(), ClassOf<Nembrio::Orvane::ITarselHostService>(),
        ClassOf<Nembrio::Advertisements::IAdvertsService>(), ClassOf<Nembrio::UI::IUIService>(),
        ClassOf<RoomCars>(), ClassOf<PlayerProperties>()});
}

namespace {

constexpr int UsualFetchInterval = 600; // seconds
constexpr int MostDispatchesInFrame = 9;
constexpr float MissionStartDelay = 3.5f; // seconds

Routine WriteStartTime() {
    Handle<Networking::IConnection> connection = Networking::connection();
    // Waits until the server's time is known, because 0 in the property means that the start is
    // still to be set. The connection is tested in each frame, as it may be lost during the wait.
    Networking::Client()->FetchTime();
    while (connection && connection->GetServerTime() == 0) co_await NextFrame();
    if (connection) connection->SetRoomProperty(Networking::StartGameTimeKey, connection->GetServerTime());
}

// A line that was lost during the advert is still said to be for its reward; the next is not.
void ForgetAdvert(const std::string&) {
    if (!ConnectionWindows::IsUp(ConnectionWindows::Reconnect))
        MultiplayerUtils::ChangeReconnectText(MultiplayerUtils::UsualReconnectText);
}

} // namespace

void MultiplayerModule::Initialize() {
    // Comes first, since ConfigureNetworking and the lines after it read their values through
    // Config(). Without a node in the tree, config stays as it is.
    if (auto node = Core::Config()->GetDeserializedPropertyTree<MultiplayerConfigNode>(
            MultiplayerConfigNode::configKey))
        config = node;
    ConfigureNetworking();
    Subscribe();
    // A step that runs out of time leads to TryAnotherRoom, the same way out that a failed sync
    // takes.
    connectionObserver = {Config().syncObjectTimeout, &TryAnotherRoom};
    if (Config().enableTraffic) VisibilityBatchReporter::GetInstance();
    if (!Config().useCustomInstantiate) return;
    LevelLoader::customInstantiate = &RoomCars::InstantiatePlayersCar;
    LevelLoader::customDestroy = &RoomCars::SendDestroyNetworkObject;
}

// Sets back what lies in static places and would outlive this service: the hooks of the level
// loader, the minimized flag and the offline mode. The subscriptions go first, so that no event
// reaches a handler while the rest is taken down.
void MultiplayerModule::Deinitialize() {
    subscriptions.clear();
    for (RunningRoutine* routine : {&lookingUp, &reconnecting, &hidingWindow, &tellingFallback})
        routine->Stop();
    town.End();
    VisibilityBatchReporter::DropInstance();
    application.playsOnMinimized = false;
    LevelLoader::customInstantiate = nullptr;
    LevelLoader::customDestroy = nullptr;
    Networking::offlineMode = false;
}

void MultiplayerModule::ConfigureNetworking() {
    const MultiplayerConfigNode& config = Config();
    Networking::syncObjectTimeout = config.syncObjectTimeout;
    // Clamped before the cast, which would wrap around: 300 becomes 255 and not 44.
    Networking::defaultMaxPlayers = std::uint8_t(std::clamp(config.defaultMaxPlayers, 0, 255));
    Networking::allowConnectAfterGameStart = config.allowConnectAfterGameStart;
    Networking::allowConnectAfterGameStart_autoSyncAfterStart = config.autoSyncAfterStart;
    Networking::slotReservationTimeInSeconds = config.slotReservationTime;
    Networking::precisionForQuaternionSynchronization = config.precisionForQuaternionSynchronization;
    Networking::overrideKinematicFlag = false;
    Networking::sendPingMessages = false;
    Networking::waitForServerTimeResponse = true;
    // Networking gets a factory, so it can make input data of the game's own type without knowing
    // that type.
    Networking::getInputInstance = []() -> Ref<Networking::NetworkInputData> {
        return Make<MultiplayerCarControllerInput>();
    };
}

void MultiplayerModule::Subscribe() {
    // The session keeps each subscription, and Deinitialize ends them together by clearing the
    // vector.
    auto listen = [](auto& event, auto handler) { Current().subscriptions.push_back(event.Add(handler)); };
    listen(Networking::onMessageReceived, &RoomMessages::OnMessageReceived);
    listen(Networking::syncFinished, &OnNetworkingSyncFinished);
    listen(Networking::masterClientChanged, &OnNetworkingMasterClientChanged);
    listen(Networking::PlayerConnectedEvent, &OnPlayerConnected);
    listen(Networking::PlayerActivityChanged, &RoomCars::OnPlayerActivityChanged);
    listen(Networking::PlayerDisconnectedEvent, &OnPlayerDisconnected);
    listen(Networking::PlayerPropertyChangedEvent, &OnPlayerPropertyChanged);
    listen(Networking::RoomPropertyChangedEvent, &OnRoomPropertyChanged);
    listen(Networking::DisconnectedEvent, &DisconnectedEvent);
    listen(Networking::StartGameReceivedEvent, &OnStartGameReceivedEvent);
    listen(Networking::ObjectInstantiatedEvent, &RoomCars::OnObjectInstantiated);
    listen(Networking::OwnershipTransferred, &RoomCars::OnOwnershipTransferred);
    listen(Networking::EventRaised, &RoomMessages::OnEventCall);
    auto& videos = Core::Adverts()->Videos();
    auto& interstitials = Core::Adverts()->Interstitials();
    // An advert can end in any of these five ways, and each must reach ForgetAdvert, or the text
    // about its reward would still be shown for a line lost later.
    for (auto* end : {&videos.PlaybackFinished, &videos.PlaybackFailed, &videos.PlaybackCancelled,
                      &interstitials.ShowFailed, &interstitials.Hidden})
        listen(*end, &ForgetAdvert);
    listen(Core::TarselHost()->ApplicationPause, &OnApplicationPause);
    listen(Core::TarselHost()->ApplicationQuit, [] { // or his car would stand there while his seat is kept
        if (online::RoomClient* client = Networking::Client()) client->Leave(false);
    });
    listen(Core::TarselHost()->LateUpdate, &OnLateUpdate);
    listen(Core::States()->ActiveStateChanged, &OnActiveStateChanged);
    listen(GameplayEvents::LevelLoaded, &OnLevelLoaded);
    listen(GameplayEvents::LevelWillUnload, &OnLevelWillUnload);
    listen(GameplayEvents::VehicleLoaded, &OnVehicleLoaded);
    listen(GameplayEvents::VehicleDestroyed, &RoomCars::HandleVehicleDestroyed);
}

// The frame and the shared clock.

void MultiplayerModule::OnLateUpdate() {
    // At most nine calls a frame, so that a backlog is spread over several frames. The client is
    // asked for anew in each pass, because a handler run by Dispatch may end the connection.
    for (int i = 0; i < MostDispatchesInFrame; ++i) {
        if (!Networking::Client() || !Networking::Client()->Dispatch()) break;
    }
    if (Networking::isMasterClient()) KeepClocksTogether();
    // Follows the dispatch, so that a message that came in this frame can still move the state on
    // before its time is judged.
    Current().connectionObserver.Check();
    NotePlay();
    ReplaceLostCar();
    Current().wayBack.Seek();
    Current().town.Update();
}

// Measures how long he has been playing without a break. Any state but Done resets the time, so a
// new room has to prove itself from the start.
void MultiplayerModule::NotePlay() {
    constexpr double settledAfter = 30; // seconds
    MultiplayerModule& session = Current();
    if (!HasEntered()) return session.playingSince.reset();
    if (!session.playingSince) session.playingSince = Clock::RealTime();
    Company::TellWhetherHeStays();
    session.patchedContent.Follow();
    // Only after 30 seconds of play does the room count as good. Were the count of tries cleared
    // on entering, a room that fails after a few seconds would start it over each time.
    if (Clock::RealTime() - *session.playingSince < settledAfter) return;
    session.reconnectTryCount = 0;
    session.hasLeftBadRoom = false;
    Networking::avoidedRoom.clear();
    session.company.Seek();
}

// Whoever has taken it from a player who drives.
void MultiplayerModule::ReplaceLostCar() {
    constexpr double grace = 0.5; // seconds, in which others may bring one
    MultiplayerModule& session = Current();
    Handle<GameplayState> state = GameplayState::Instance();
    // A state without a vehicle is normal while it switches, loads or connects. Only when none of
    // that is going on and he should be driving does the car count as missing.
    bool isMissing = state && !Core::States()->IsSwitchingState() && !state->Vehicle() &&
                     RoomCars::ReconnectData() && !IsAutoConnectingDisabled() && state->levelLoader &&
                     !state->levelLoader->IsLoading() && Moment::hasGameStarted && HasEntered();
    if (!isMissing) return session.carMissingSince.reset();
    // The first frame notes the time and, if the car was thought to be ready, reports its loss to
    // the state. If a car turns up within the half second, isMissing is false and the time is
    // dropped.
    if (!session.carMissingSince) {
        session.carMissingSince = Clock::RealTime();
        if (Moment::isCarReady) state->OnVehicleDestroyed(); // nobody has told
    }
    if (Clock::RealTime() - *session.carMissingSince < grace) return;
    // Reset before the reconnection, so that another try has to wait out a grace time of its own.
    session.carMissingSince.reset();
    ReconnectPlayer();
}

void MultiplayerModule::KeepClocksTogether() {
    int second = int(Networking::timestamp());
    // Goes on only in the first frame of a new second; otherwise each frame of the chosen second
    // would raise the event.
    if (std::exchange(Current().netTime, second) == second) return;
    int interval =
        Config().fetchServerTimeInterval > 0 ? Config().fetchServerTimeInterval : UsualFetchInterval;
    // With the usual 600 this holds at seconds 599, 1199 and so on. The event goes to all, the
    // master included, so that they fetch the time together.
    if (second % interval == interval - 1)
        RoomMessages::RaiseEvent(std::uint8_t(MultiplayerMessageType::FetchTimeEvent), {},
                                 online::Target::All());
}

void MultiplayerModule::OnRoomPropertyChanged(const std::string& key, const Value& value) {
    const int* start = value.As<int>();
    // A value that is not an int gives a null start and is ignored, just like another key.
    if (key != Networking::StartGameTimeKey || !start || !Networking::connection()) return;
    // Zero asks for a start time. Only the master answers, or several games would write different
    // ones; he does so in a routine, as the server's time may not be there yet. The written value
    // then arrives here as a change of its own.
    if (*start == 0) {
        if (Networking::isMasterClient()) Core::TarselHost()->StartRoutine(WriteStartTime());
        return;
    }
    Networking::INetworkGameTime& clock = Networking::connection()->gameTime();
    // The same start may be reported again, and must not start the clock a second time.
    if (clock.startGameTime() == *start) return;
    clock.GameStart(*start);
    Networking::Client()->FetchTime();
}

float MultiplayerModule::GetMissionStartFromNow() {
    // A point on the shared clock, not a duration: at 100 the result is 103.5, which means the
    // same moment to each game in the room.
    return float(Networking::timestamp()) + MissionStartDelay;
}

// From entering a room to playing in it.

void MultiplayerModule::OnActiveStateChanged(const StateRef&, const StateRef& next) {
    // A reconnection that is under way connects when its time has come.
    if (WantsRoomIn(next) && !Current().reconnecting.IsRunning()) Connect();
    if (!As<MenuState>(next)) return;
    ViewGroups::SetViewHash(ViewGroups::MenuHash);
    // Drops what is left of the 30 seconds between two searches, since in the menu he can change
    // rooms without missing anything.
    Current().company.SeekNow();
}

void MultiplayerModule::OnPlayerConnected(const RoomPlayer& player) {
    Log::InfoFormat("### OnPlayerConnected {0}", player->actorID());
    // Others are only introduced. All that follows is the local player's own entry.
    if (player != Networking::myPlayer()) return PlayerNews::Introduce(player);
    MultiplayerModule& session = Current();
    // From now on the start signal has to come in time, or the observer tries another room.
    session.connectionObserver.SetState(ConnectionObserver::State::InRoom);
    session.mustFallBack = false;
    // Offline the tries are forgotten at once; on a server only after settled play, in NotePlay.
    if (Moment::PlaysOffline()) session.reconnectTryCount = 0;
    application.playsOnMinimized = !Moment::PlaysOffline();
    PlayerProperties::ShowMyHonours();
    PlayerProperties::ForgetAvatars();
    PlayerProperties::SetPlayerInfos(player);
    if (!Moment::PlaysOffline())
        PlayerProperties::MyPlayerName(); // draws one for a new player, or the others would read a blank
    ViewGroups::JoinFirstViewGroup();
    if (!Moment::PlaysOffline()) EndFallback();
    ConnectionWindows::Hide(ConnectionWindows::Disconnected);
    ConnectionWindows::Hide(ConnectionWindows::NoInternet);
    // During gameplay the window stays up, since being in the room is not yet playing:
    // ReconnectPlayer follows only after the start signal or the sync.
    if (!Moment::isGameplay) ConnectionWindows::Hide(ConnectionWindows::Reconnect);
    Company::TellWhyAlone();
    // Each player may call this, as PlayGame returns at once for anyone but the master.
    if (Config().autoStartGame) PlayGame();
}

bool MultiplayerModule::HasEntered() {
    return Current().connectionObserver.CurrentState() == ConnectionObserver::State::Done;
}

bool MultiplayerModule::UseMultiplayer() {
    return GameplaySettings::Current().GameplayType->Value() == GameplayType::AsyncMultiplayer;
}

// For a player who is not the master this only sets the gameplay type; PlayGame does nothing for
// him, and his game begins with the master's signal.
void MultiplayerModule::JoinGame() {
    if (!Networking::connection()) return;
    GameplaySettings::Current().GameplayType->SetValue(GameplayType::AsyncMultiplayer);
    PlayGame();
}

void MultiplayerModule::PlayGame() {
    if (!Networking::isMasterClient()) return;
    GameplaySettings::Current().GameplayType->SetValue(GameplayType::AsyncMultiplayer);
    Networking::StartGame();
}

void MultiplayerModule::OnStartGameReceivedEvent(Networking::StartGameMode mode) {
    Log::InfoFormat("## OnStartGameReceived {0}", int(mode));
    // The master plays at once, as the others take the state of the room over from the sync and he
    // needs none.
    if (Networking::isMasterClient()) {
        Current().connectionObserver.SetState(ConnectionObserver::State::Done);
        return ReconnectPlayer();
    }
    // Set before the sync is asked for, so that its time is already running and a quick end of it
    // is not overwritten by InSync.
    Current().connectionObserver.SetState(ConnectionObserver::State::InSync);
    Networking::SyncObjects();
}

void MultiplayerModule::OnNetworkingSyncFinished(bool succeeded) {
    Log::InfoFormat("### Networking syncFinished {0}", succeeded);
    // Done even after a failure, because that stops the observer's time. It could otherwise run
    // out and call TryAnotherRoom once more.
    Current().connectionObserver.SetState(ConnectionObserver::State::Done);
    if (succeeded) {
        ReconnectPlayer();
        if (RoomCars::Car own = RoomCars::GetLocalCar()) own->QueueUp(); // only now he sees who stands there
        return;
    }
    Log::Error("## Networking Sync Failed! ##");
    TryAnotherRoom();
}

void MultiplayerModule::OnNetworkingMasterClientChanged(const RoomPlayer& master) {
    Log::InfoFormat("### OnMasterClientChanged: {0}", master->actorID());
    // The whole room hears of the change, but only the new master may take over the traffic and
    // the start.
    if (master != Networking::myPlayer()) return;
    RoomCars::TakeOverAbandonedTraffic();
    // The start time counts as soon as the property exists, even while it is 0. Without this check
    // a master who takes over in the middle of a game would start it again.
    bool hasStarted = Networking::connectionState() == Networking::ConnectionStatus::InGame ||
                      !Networking::GetRoomProperty(Networking::StartGameTimeKey).IsNone();
    if (Config().autoStartGame && !hasStarted) PlayGame();
}

// Out of a joint mission that was lost with its room he goes back to the others, if their server answers
// again.
void MultiplayerModule::OnLevelWillUnload() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    if (mission && mission->HasLostRoom()) GoOnlineQuietly();
}

void MultiplayerModule::OnLevelLoaded() {
    ViewGroups::CalculateViewHash();
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    Handle<MissionStartCounter> counter = Core::UI()->GetWindow<MissionStartCounter>();
    // In a running joint mission the counter waits for the common start time, so that a faster
    // load gives no lead. In any other mission it counts from the end of his own load, and the
    // open world has no countdown.
    if (counter && !Moment::isOpenWorld) {
        if (mission && mission->IsMultiplayer() && MultiplayerMissionManager::IsRunning())
            counter->WaitForStartTime();
        else
            counter->RegisterAfterLoading(MissionStartCounter::soloOffset);
    }
    // The room was lost and found again in the last frames of the load, which took its car away.
    if (HasEntered() && Moment::isGameplay && !PlayersCar::Vehicle()) ReconnectPlayer();
}

void MultiplayerModule::OnPlayerDisconnected(const RoomPlayer& player) {
    Log::InfoFormat("### PlayerDisconnected {0}", player->actorID());
    PlayerProperties::ForgetAvatar(player);
    MessagesWindow::ForgetSender(player->actorID());
    PlayerNews::Tell(player, "room.left");
}

void MultiplayerModule::OnPlayerPropertyChanged(const RoomPlayer& player, const std::string& key,
                                                const Value& value) {
    // The keys that begin with '#' by default, such as "#Vehicle", describe his presence in the
    // room. Others, such as "PlayerChosenMedal", count as progress, and a change of his own
    // refreshes the honours shown.
    bool isOwnProgress = IsLocal(player) && !key.starts_with('#');
    if (isOwnProgress) PlayerProperties::ShowMyHonours();
    if (key == PlayerProperties::PlayerIsRewindingKey()) {
        // A player can be in the room without a car, and then there is nothing to tell.
        if (RoomCars::Car car = RoomCars::GetCarByOwner(player->actorID()))
            car->OnRewindingChanged(value.Or(false));
    }
    // A value that is not an int leaves the player in the view group he had.
    if (key != ViewGroups::ViewGroupPropertyKey() || !value.As<int>()) return;
    ViewGroups::TakeViewGroup(player->actorID(), value.Or(0));
}

} // namespace Lotmark::Multiplayer
