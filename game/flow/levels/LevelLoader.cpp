/*
 * Brings a level into play: LoadScenes starts a routine for the scenes, LoadVehicle chooses the
 * car and its start, VehicleLoading keeps the present car or spawns another, and
 * SignalLevelLoadedAfterWaits ends the load. The gameplay state is told of each stage, and its
 * listeners may begin another load in the middle of a call. StopRunningRoutines therefore raises
 * attempt, and a step that finds it changed gives way. Failures go through Fail to Recover, which
 * tries the open world or leaves for another state.
 */
#include "game/flow/levels/LevelLoader.h"

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/base/WorkerPool.h"
#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "framework/ui/dialogs/IMessageDialogWindow.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/performance/DevicePerformance.h"
#include "game/common/util/Util.h"
#include "game/controls/TouchScreenCarController.h"
#include "game/flow/levels/CarPlacement.h"
#include "game/flow/levels/ChunksLoader.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/InitState.h"
#include "game/flow/states/LoadingCover.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/world/roads/VehicleRoom.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

DESCRIBE(LevelLoader) {
    c.Base<Described>();
}

namespace {

// Case doesn't count in the name. Null if no level has it.
Ref<LotmarkMission> FindLevel(std::string_view name) {
    for (const Ref<LotmarkMission>& level : LevelsConfigHelper::GetAllMissions()) {
        if (level && EqualsIgnoringCase(level->Identifier(), name)) return level;
    }
    return nullptr;
}

// The required scenes come first, so they are also loaded before the level's own.
std::vector<std::string> NamesOfScenes(const LevelData& level, bool requiredOnesToo) {
    std::vector<std::string> names;
    if (requiredOnesToo) {
        for (const LevelSceneData& scene : level.requiredScenes) names.push_back(scene.sceneName);
    }
    for (const LevelSceneData& scene : level.scenesToReload) names.push_back(scene.sceneName);
    return names;
}

// The players of a joint mission take the placements in the order in which they came into the room.
int PlacementOfLocalPlayer(int placements) {
    std::vector<int> actors;
    const auto& starters = MultiplayerMissionManager::Starters();
    // Without starters, whoever is in the room counts.
    for (const Ref<Networking::IPlayer>& player : starters.empty() ? Networking::players() : starters) {
        if (player) actors.push_back(player->actorID());
    }
    // Sorting gives each client the same order without any message. With actors 7, 3 and 5, the
    // player with 5 gets index 1 and reports starting position 2.
    std::ranges::sort(actors);
    auto mine = std::ranges::find(actors, Networking::myID());
    int index = mine == actors.end() ? -1 : int(mine - actors.begin());
    Log::InfoFormat("My index: {0}", index);
    // A player who isn't in the list, or for whom no placement is left, gets a random one: with
    // four placements, index 4 is already too high.
    if (index < 0 || index >= placements) return Random::Shared().Range(0, placements);
    Analytics::ExponeaReporterModule::Current().levelStartData.startingPosition = index + 1;
    return index;
}

// The start for a level without placements: the root object of the scenery scene that has the
// configured name. Null if scene or object is absent, which makes LoadVehicle fail.
Handle<SceneObject> StartOfScenery() {
    Ref<MiscConfigNode> config = MiscConfigNode::Config();
    Handle<Scene> scenery = scenes.Find(config->ScenerySceneName);
    if (!scenery) return nullptr;
    auto found = std::ranges::find(scenery->Roots(), config->VehiclePivRelName, &SceneObject::Name);
    return found == scenery->Roots().end() ? nullptr : Handle<SceneObject>(*found);
}

void LeaveForStartScreen() {
    Core::States()->SwitchState(InitializationConfigNode::Config()->stateAfterInitState, [](const auto&) {
        Core::UI()->PredefinedWindows().MessageDialogWindow()->Show("loading.failed", "loading.failedText",
                                                                    {"ok"});
    });
}

} // namespace

LevelLoader::LevelLoader(Handle<GameplayState> gameplayState) : gameplayState(gameplayState) {}
LevelLoader::~LevelLoader() = default;

void LevelLoader::Deinitialize() {
    // Routines and waits end first, so that none of them brings a car after the old one is
    // destroyed.
    GiveUpLoading();
    restarting.End();
    watchingReconnection.End();
    if (car || gameplayState->Vehicle()) DestroyVehicle();
    LevelsConfigHelper::LeaveLevels();
}

// Scenes.

void LevelLoader::Load(const std::string& levelName) {
    // With an unknown name the level that is loading or loaded stays, and LevelName is set back to
    // it. The cover is lifted only if no load runs, as a running one still needs it. With no level
    // to stay in, this is a failure.
    if (Level level = FindLevel(levelName)) return Load(level);
    std::string cause = Format("There is no level '{0}'.", levelName);
    Level current = isLoading ? requestedLevel : loadedLevel;
    if (!current) return Fail(cause);
    Log::Error(cause);
    GameplaySettings::Current().LevelName->SetValue(current->Identifier());
    if (!isLoading) LoadingCover::Lift();
}

void LevelLoader::Load(Level level) {
    // A newly requested level gets its fallbacks afresh, and its LevelLoaded must not be taken for
    // the end of an earlier restart.
    fallback = Fallback::None;
    restarting.End();
    LoadScenes(level);
}

void LevelLoader::RestartLevelNew() {
    // Kept here because Unload, called by LoadScenes, clears loadedLevel.
    Level level = loadedLevel;
    if (!level) return;
    StopRunningRoutines();
    fallback = Fallback::None;
    gameplayState->OnGameWillRestart();
    // Added after the old routines have stopped, so that only the load begun below can answer it.
    restarting = GameplayEvents::LevelLoaded.Add({this, &LevelLoader::HandleGameRestarted});
    GameplayCommands::LockPhysicsInMyCar(this);
    LoadScenes(level);
}

void LevelLoader::HandleGameRestarted() {
    // Ended first, or each later level would count as a restart too.
    restarting.End();
    gameplayState->OnGameRestart();
}

void LevelLoader::LoadScenes(Level level) {
    if (gameplayState->messagesWindow) MessagesWindow::HideAllMessages();
    // These placements stood there when the earlier level was requested. If they outlived it,
    // FindStart could put the car on one of them. For the same level they stay in use.
    if (level != requestedLevel) {
        for (const Handle<CarPlacement>& unused : std::exchange(requestedPlacements, {})) {
            if (unused) unused->Object().Destroy();
        }
    }
    // The required scenes stay, and the routine passes over those it finds loaded.
    Unload(false);

    watchingReconnection.End();
    if (level->IsMultiplayer())
        watchingReconnection =
            Networking::PlayerConnectedEvent.Add({this, &LevelLoader::AbandonMultiplayerMission});
    GameplaySettings::Current().LevelName->SetValue(level->Identifier());
    requestedLevel = level;
    requestedPlacements = CarPlacement::All();
    isLoading = isLoadingScenes = true;
    RunAndRegisterRoutine(LoadScenesEnumerator(level));
}

Routine LevelLoader::LoadScenesEnumerator(Level level) {
    const LevelData data = level->levelData; // a patch may change it while the level is in use
    const std::vector<std::string> names = NamesOfScenes(data, true);
    for (const std::string& name : names) {
        if (scenes.Find(name)) continue;
        // Noted before the load begins, so that GiveUpLoading also unloads a scene that is still
        // on its way. Scenes that were there before are not in the list and stay.
        begunScenes.push_back(name);
        Answer<Handle<Scene>> scene = scenes.Load(name, LoadMode::Beside, LoadPriority::High);
        while (!scene.IsDone()) co_await NextFrame();
        if (scene.Succeeded()) continue;
        // The scenes begun so far remain noted; the Unload in Recover's course gives them back.
        Fail(Format("The scene '{0}' of the level '{1}' cannot be loaded.", name, level->Identifier()));
        co_return;
    }
    // From here on the scenes belong to the loaded level, and Unload finds them through
    // loadedScenes.
    begunScenes.clear();
    loadedScenes = data;
    SetLoadedLevel(level);
    std::string car = VehicleOfLevel();
    Handle<CompoundVehicle> present = gameplayState->Vehicle();
    // Reading on the pool shortens the wait in Spawn. It is needless when the present car will be
    // kept. The path is put together here, before the worker starts, because it reads shared
    // settings.
    if (!present || present->VehicleID() != car)
        RunOnPool([path = VehiclePath(car)] { resources.ReadAhead(path, ClassOf<Template>()); });
    co_await NextFrame();
    Moment::isLevelNew = true;
    gameplayState->OnLevelPreload();
    // If a listener of the preload begins another load, this routine is stopped at the wait and
    // never reaches LoadVehicle.
    co_await NextFrame();
    LoadVehicle();
}

void LevelLoader::Unload(bool unloadRequiredScenesAlso) {
    // Comes before the check, since a first load that is half done has no loadedLevel yet but may
    // have begun scenes.
    GiveUpLoading();
    if (!loadedLevel) return;
    // Told while the scenes still stand. At both calls loadedLevel is still set.
    gameplayState->OnLevelWillUnload();
    for (const std::string& name : NamesOfScenes(loadedScenes, unloadRequiredScenesAlso)) scenes.Unload(name);
    gameplayState->OnLevelUnloaded();
    SetLoadedLevel(nullptr);
}

void LevelLoader::SetLoadedLevel(Level level) {
    loadedLevel = std::move(level);
    LevelsConfigHelper::SetLoadedMission(loadedLevel);
}

void LevelLoader::GiveUpLoading() {
    StopRunningRoutines();
    for (const std::string& name : std::exchange(begunScenes, {})) scenes.Unload(name);
    isLoading = isLoadingScenes = false;
}

void LevelLoader::RunAndRegisterRoutine(Routine routine) {
    RunningRoutine running = Core::TarselHost()->StartRoutine(std::move(routine));
    runningRoutines.push_back(running);
}

void LevelLoader::StopRunningRoutines() {
    // Lets callers notice a new load after a call to the gameplay state. If LoadVehicle remembers
    // 4 and a listener loads another level, attempt is at least 5 afterwards, and the older call
    // returns.
    ++attempt;
    StopWaitingForRoom();
    for (RunningRoutine& routine : std::exchange(runningRoutines, {})) routine.Stop();
}

// The car.

void LevelLoader::ReloadVehicle() {
    if (!loadedLevel || isLoadingScenes) return; // the load that runs will choose the car
    // Destroying it first forces a new car; VehicleLoading would keep a present one with the same
    // ID and only move it.
    DestroyVehicle();
    LoadVehicle();
}

std::string LevelLoader::VehicleOfLevel() const {
    // After a failure neither the level nor the player chooses, since their car may have been the
    // cause. If the configured one is unknown, the catalogue's default serves.
    if (fallback != Fallback::None) {
        const std::string& usual = MiscConfigNode::Config()->DefaultVehicle;
        return VehiclesInfo::ContainsItem(usual) ? usual : VehiclesInfo::DefaultID();
    }
    Ref<VehicleInfo> ofLevel = loadedLevel ? VehiclesInfo::GetItem(loadedLevel->defaultVehicle) : nullptr;
    // The level's vehicle is lent only if its garage is empty. Otherwise, or if there is no such
    // vehicle, MissionCarType decides.
    bool isLent = ofLevel && ofLevel->garage.empty();
    return isLent ? ofLevel->id : gameplayState->MissionCarType();
}

void LevelLoader::LoadVehicle() {
    int current = attempt;
    Ref<VehicleInfo> chosen = VehiclesInfo::GetItem(VehicleOfLevel());
    gameplayState->OnVehicleInfoLoaded(chosen);
    // A listener has begun another load, and this one must not overwrite its vehicle.
    if (attempt != current) return;
    gameplayState->SetVehicleInfo(chosen);
    if (chosen || loadedLevel) LoadVehicle(chosen ? chosen->id : loadedLevel->defaultVehicle);
}

void LevelLoader::LoadVehicle(const std::string& vehicleID) {
    // This also stops the scene routine that called, so nothing may follow LoadVehicle there.
    StopRunningRoutines();
    isLoading = true;
    // From now on ReloadVehicle may replace the car, even before the load has ended.
    isLoadingScenes = false;
    vehicle = VehiclesInfo::GetItem(vehicleID);
    gameplayState->SetVehicleInfo(vehicle);
    if (!vehicle) return Fail(Format("There is no vehicle '{0}'.", vehicleID));
    Object start = FindStart();
    if (!start) return Fail("CarPosition not found");
    VehicleLoading(start->Transform());
}

LevelLoader::Object LevelLoader::FindStart() const {
    std::vector<Handle<CarPlacement>> placements = CarPlacement::All();
    // In a multiplayer level each player gets a placement of his own where there are enough;
    // otherwise the first one serves.
    if (placements.empty()) return StartOfScenery();
    bool isShared = loadedLevel && loadedLevel->IsMultiplayer();
    return &placements[isShared ? PlacementOfLocalPlayer(int(placements.size())) : 0]->Object();
}

// No separator is added after VehiclesPath, so it must bring its own: "Cars/", "van" and "Easy"
// give "Cars/van/Easy/Car". A change of Difficulty leads to another template.
std::string LevelLoader::VehiclePath(const std::string& vehicleID) {
    return MiscConfigNode::Config()->VehiclesPath + vehicleID + "/" +
           GameplaySettings::Current().Difficulty->Value() + "/Car";
}

void LevelLoader::SetSpawnPlayerDataVehicle(const std::string& vehicleID) {
    // Position and rotation remain those of the last load.
    spawnPlayerData.templatePath = VehiclePath(vehicleID);
}

void LevelLoader::VehicleLoading(const Transform& start) {
    spawnPlayerData = {VehiclePath(vehicle->id), start.Position(), start.Rotation()};
    Log::Info("carPath: " + spawnPlayerData.templatePath);
    Handle<CompoundVehicle> present = gameplayState->Vehicle();
    const bool isSame = present && present->VehicleID() == vehicle->id;
    const bool hasTrailer = isSame && present->Trailer() && present->Trailer()->IsActive();
    // The same car without an active trailer fits where it is put, so no room is sought for it.
    if (Moment::isOpenWorld && (!isSame || hasTrailer)) MakeRoom();
    // The present car is kept and put back into the state of a new one: wheels, gear and blinkers
    // would otherwise carry over.
    if (isSame) {
        if (auto drivetrain = present->Get<Kordyn::Drivetrain>()) drivetrain->BLockWheels();
        present->PlaceAt(spawnPlayerData.position, spawnPlayerData.rotation);
        if (auto controller = present->Get<Steering::TouchScreenCarController>()) {
            controller->reverse = false;
            controller->SetTargetGear(controller->targetForwardValue);
        }
        Kordyn::DrivingProperties::LeftBlinkers()->SetValue(false); // as in a new car
        Kordyn::DrivingProperties::RightBlinkers()->SetValue(false);
        return FinalizeVehicleLoading(present);
    }
    if (present || car) DestroyVehicle();
    // Remembered for DestroyVehicle, which must remove a car in the way that matches its making.
    // The fallback makes it local even if customInstantiate is set.
    isCarLocal = !customInstantiate || fallback == Fallback::OpenWorldWithLocalCar;
    // A car made through the room needs a connected player; without one, the load goes on in
    // WaitForPlayerConnected.
    if (isCarLocal || Networking::myPlayer()) return Spawn();
    Log::Info("Try spawn car when player not ready");
    waitingForRoom = Networking::PlayerConnectedEvent.Add({this, &LevelLoader::WaitForPlayerConnected});
}

// Where the last one stood, a longer vehicle may have none, nor a trailer that is to be straight again. The
// ground below it may also lie otherwise.
void LevelLoader::MakeRoom() {
    constexpr float range = 100, drop = 0.1f; // metres
    constexpr float even = 1;                 // degrees
    const VehicleRoom room(*vehicle);
    auto& [path, position, rotation] = spawnPlayerData;
    VehicleRoom::Spot spot = room.OnGround({position, rotation});
    // On nearly even ground the exact start is restored, so that the comparison below can tell
    // that nothing has moved.
    if (Angle(spot.heading, rotation) < even) spot = {position, rotation};
    // If no road within 100 metres has a free place, the spot stays, and only the traffic is
    // considered.
    if (!room.IsFree(spot)) spot = room.FindOnRoad(position, range).value_or(spot);
    spot = room.ClearOfTraffic(spot);
    if (spot.position == position) return;
    // A little above the ground, so that the car settles on it instead of starting inside it: a
    // spot at height 5 becomes 5.1.
    position = spot.position + Vector3::Up() * drop;
    rotation = spot.heading;
}

void LevelLoader::Spawn() {
    const auto& [path, position, rotation] = spawnPlayerData;
    if (!isCarLocal && customInstantiate)
        car = customInstantiate(path, position, rotation);
    else if (Ref<Template> made = resources.Load<Template>(path))
        car = made->Create(position, rotation);
    // If nothing was made, or it holds no CompoundVehicle, null is passed on and ends in Fail.
    FinalizeVehicleLoading(car ? car->GetBelow<CompoundVehicle>() : nullptr);
}

void LevelLoader::FinalizeVehicleLoading(Handle<CompoundVehicle> loaded) {
    // Done even if the car failed, because the next load would otherwise find these placements and
    // start there. Kept and new cars both come through here.
    DestroyCarPlacements();
    if (!loaded) return Fail("Car instantiating failed: " + spawnPlayerData.templatePath);
    int current = attempt;
    gameplayState->OnVehicleLoaded(loaded);
    // If a listener has begun another load, that one will signal its own end.
    if (attempt == current) RunAndRegisterRoutine(SignalLevelLoadedAfterWaits());
}

void LevelLoader::DestroyCarPlacements() {
    for (const Handle<CarPlacement>& placement : CarPlacement::All()) placement->Object().Destroy();
}

void LevelLoader::DestroyVehicle() {
    // Cleared at once, so that the car can't be destroyed twice. isCarLocal speaks only of this
    // object; a car known just to the state counts as the room's.
    Object doomed = std::exchange(car, nullptr);
    bool isLocal = doomed && isCarLocal;
    // The room hands the state a new car after a reconnection.
    if (!doomed && gameplayState->Vehicle()) doomed = &Util::RootOf(gameplayState->Vehicle()->Object());
    if (!doomed) return Log::Warning("car is null! this shouldn't happen");
    if (customDestroy && !isLocal)
        customDestroy(doomed);
    else
        doomed->Destroy();
    gameplayState->OnVehicleDestroyed();
}

// The end of a load.

Routine LevelLoader::SignalLevelLoadedAfterWaits() {
    // Shaders are set once, during the first load of this loader.
    if (isFirstStart) {
        co_await NextFrame(2);
        Performance::DevicePerformance::SetShaders();
        isFirstStart = false;
    }
    co_await NextFrame(2);
    // By now the old level and car have been given up, and what only they used can be freed.
    resources.FreeUnused();
    co_await NextFrame(2);
    // Both are reset before OnLevelLoaded. A listener may begin another load there, and resetting
    // them afterwards would spoil its state.
    isLoading = false;
    fallback = Fallback::None;
    int current = attempt;
    gameplayState->OnLevelLoaded();
    Moment::isLevelNew = false;
    if (attempt == current) SignalLoadingFinished();
}

void LevelLoader::SignalLoadingFinished() {
    // With a ChunksLoader in the scenes the cover stays up until the chunks around the car are
    // there, and it does the lifting.
    if (!scenes.Find<ChunksLoader>()) LoadingCover::Lift();
    // Only the open world starts to play at once.
    if (!Moment::isOpenWorld) return;
    gameplayState->SetGameState(GameState::Playing);
    gameplayState->OnGameStarted();
}

void LevelLoader::Fail(const std::string& cause, Fallback next) {
    Log::Error(cause);
    StopRunningRoutines();
    // Counts as loading scenes, so that ReloadVehicle does nothing until Recover has chosen a way
    // out.
    isLoading = isLoadingScenes = true;
    RunAndRegisterRoutine(Recover(next));
}

Routine LevelLoader::Recover(Fallback next) {
    // Waits at least one frame, and on until no state switch runs, because Recover may itself
    // switch the state.
    do co_await NextFrame();
    while (Core::States()->IsSwitchingState());
    // The level that was to restart won't come, and the open world's LevelLoaded must not pass for
    // it.
    restarting.End();
    gameplayState->ClearMissionCarType();
    LoadingCover::Raise();
    Level openWorld = FindLevel(MiscConfigNode::FirstLevelIdentifier);
    // Each fallback must go further than the one in force. If the open world with a local car
    // fails in the same way, next is no longer greater, and the loader leaves instead of trying
    // without end.
    if (openWorld && next > fallback) {
        fallback = next;
        // Not Load, which would reset the fallback just set.
        LoadScenes(openWorld);
    } else {
        Unload(false);
        LeaveForStartScreen();
    }
}

// The room.

void LevelLoader::AbandonMultiplayerMission(const Player& player) {
    // Others may join at any time; only the local player's own connecting means that he comes into
    // a room anew.
    if (player->actorID() == Networking::myID()) GameplayCommands::AbandonMissionOfLostRoom();
}

void LevelLoader::WaitForPlayerConnected(const Player& player) {
    if (player->actorID() != Networking::myID()) return;
    // The master has nobody to wait for and spawns at once. Everyone else waits for the sync, and
    // this method runs again when the master changes.
    if (player->isMasterClient()) return WaitForSync(true);
    // He may become master before the sync, or lose this room and enter another.
    waitingForSync = Networking::syncFinished.Add({this, &LevelLoader::WaitForSync});
    waitingForMaster = Networking::masterClientChanged.Add({this, &LevelLoader::WaitForPlayerConnected});
}

void LevelLoader::StopWaitingForRoom() {
    waitingForRoom.End();
    waitingForSync.End();
    waitingForMaster.End();
}

void LevelLoader::WaitForSync(bool success) {
    // All three waits end before anything else, so that a second answer can't spawn another car.
    StopWaitingForRoom();
    // Without a sync the room can't provide the car, so the open world is loaded with one made
    // locally.
    if (!success) return Fail("Attempt to create a car failed!", Fallback::OpenWorldWithLocalCar);
    Log::Info("PlayerConnected so its time to spawn car");
    Spawn();
}

} // namespace Lotmark
