/*
 * Runs the driving part of the game: it builds the managers on entry, takes them down on exit and
 * passes the steps of a level on as events. A level's name travels through GameplaySettings, where
 * LoadLevel writes it and LevelLoading reads it, so a load works the same from inside the state
 * and from another one. The On... methods update the shared flags of Moment and the car in
 * PlayersCar before they raise their event, so handlers find both up to date.
 */
#include "game/flow/states/GameplayState.h"

#include "engine/input/Input.h"
#include "engine/scene/Resources.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/core/services/IStateService.h"
#include "framework/ui/audio/DynamicAudioListener.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/util/AppTime.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/CarLock.h"
#include "game/flow/states/CarPause.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/flow/states/GameplayTime.h"
#include "game/flow/states/LoadingCover.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/scoring/ComfortPoints.h"
#include "game/progression/daily/DailyRewards.h"
#include "game/rewind/ghosts/LotmarkGhostManager.h"
#include "game/rewind/recorders/GameStateRecorder.h"
#include "game/screens/hud/DashboardWindow.h"
#include "game/screens/hud/UIGameplayButtonsHUD.h"
#include "game/screens/menus/UIGameplayMenu.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/ui/panels/UISidePanel.h"
#include "game/ui/windows/UIWindowsManager.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/gps/GPSManager.h"
#include "game/world/pedestrians/LocalNavMeshManager.h"
#include "game/world/traffic/LocalTrafficManager.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;
using Nembrio::Audio::DynamicAudioListener;

DESCRIBE(GameplayState) {
    c.Base<Nembrio::States::State>();
}

namespace {

void LogStep(const char* step) {
    Log::InfoFormat("<Color=teal>GameplayState.{0}</color>", step);
}

} // namespace

// The managers' classes are only declared in the header.
GameplayState::GameplayState() = default;

GameplayState::~GameplayState() {
    // A newer state may have entered before this one is destroyed. It is the instance by then and
    // has set the flag for itself, so only the current instance may clear it.
    if (instance.Identity() == Identity()) Moment::isGameplay = false;
}

// Writes the name first, since both ways of loading read it from the settings. Inside the entered
// state the level is exchanged in place behind the cover. From elsewhere the windows are dropped
// and the state is switched, and OnEntered then starts the load.
void GameplayState::LoadLevel(const std::string& levelName) {
    GameplaySettings::Current().LevelName->SetValue(levelName);
    Handle<GameplayState> state = instance;
    // The object can outlive its exit, when its managers have already been deinitialized. So it is
    // isEntered that decides, not the mere existence of an instance.
    if (state && state->isEntered) {
        LoadingCover::Raise();
        return state->LevelLoading();
    }
    // The name is already stored, so if the switch under way leads to this state, OnEntered picks
    // it up.
    if (Core::States()->IsSwitchingState()) return;
    Core::UI()->DropWindowsFromGroup("");
    Core::States()->SwitchState(MiscConfigNode::Config()->GameplayStateName);
}

void GameplayState::LevelLoading() {
    std::string levelName = GameplaySettings::Current().LevelName->Value();
    Log::Info("LevelLoading  " + levelName);
    levelLoader->Load(levelName);
}

void GameplayState::OnLoaded() {
    State::OnLoaded();
    resources.FreeUnused();
}

void GameplayState::OnEntered(const Ref<State>& previousState) {
    State::OnEntered(previousState);
    // Set before the managers are made, so that whatever they call can already find the state
    // through instance.
    instance = this;
    Moment::isGameplay = true;
    isEntered = true;
    Core::Plugins()->SetGameState(Nembrio::Plugins::GameState::Gameplay);
    gameplayTiming = Make<GameplayTime>();
    gameplayTiming->Initialize();
    carLock = Make<CarLock>();
    carPause = Make<CarPause>();
    carPause->Initialize();
    LocalNavMeshManager = Make<Lotmark::LocalNavMeshManager>();
    LocalNavMeshManager->Initialize();
    messagesWindow = MessagesWindow::Init();
    ComfortPoints = Make<Lotmark::ComfortPoints>();
    ComfortPoints->Initialize();
    gpsManager = Make<GPS::GPSManager>();
    gpsManager->Initialize();
    DashboardWindow::Init();
    levelLoader = Make<LevelLoader>(this);
    localTrafficManager = Make<TrafficSystem::LocalTrafficManager>();
    localTrafficManager->Initialize();
    // With no name there is nothing to load and no later step to wait for, so the cover is lifted
    // here.
    if (GameplaySettings::Current().LevelName->Value().empty())
        LoadingCover::Lift();
    else
        LevelLoading();

    PlayersCar::camera = Make<Cameras::LotmarkCamera>();
    PlayersCar::camera->Initialize();
    GameStateRecorder = Make<Lotmark::GameStateRecorder>();
    GameStateRecorder->Initialize();
    LotmarkGhostManager = Make<Lotmark::LotmarkGhostManager>();
    LotmarkGhostManager->Initialize();
    UIWindowsManager::ShowWindow<UIGameplayButtonsHUD>();
    UIWindowsManager::ShowWindow<UISidePanel>();
    DailyRewards::DailyRewards::InitDailyRewards();
    Misc::AppTime::Instance()->InitializeTimers();
    // Raised last, so handlers find each of the managers above in place.
    Entered.Raise(this);
    resources.FreeUnused();
}

void GameplayState::OnExited(const Ref<State>& nextState) {
    State::OnExited(nextState);
    // From here on LoadLevel goes through a switch of states again, instead of using a loader that
    // is about to be shut down.
    isEntered = false;
    Core::Plugins()->SetGameState(Nembrio::Plugins::GameState::MainMenu);
    Moment::isCarReady = false;
    carPause->Deinitialize();
    GameStateRecorder->Deinitialize(); // first: ending a rewind sets the clock going
    LotmarkGhostManager->Deinitialize();
    gameplayTiming->Deinitialize();
    ComfortPoints->Deinitialize();
    localTrafficManager->Deinitialize();
    levelLoader->Deinitialize();
    // The member is emptied before the manager shuts down, so GPSManager() already returns none to
    // whoever asks meanwhile. The other managers stay in their members until the next entry
    // replaces them.
    std::exchange(gpsManager, nullptr)->Deinitialize();
    LocalNavMeshManager->Deinitialize();
    // Comes after the managers have shut down, so handlers must not expect them to work.
    Left.Raise();
    DashboardWindow::DeInit();
    if (auto listener = Core::GetService<DynamicAudioListener>()) listener->Reset();
    if (messagesWindow) MessagesWindow::HideAllMessages();
    resources.FreeUnused();
}

// Puts back what lies outside the state and would otherwise carry over into the next one: the time
// scale, which a pause or slow motion may have changed, and the camera and vehicle info held by
// PlayersCar. The camera goes here and not in OnExited, so it is still there between exit and
// unload.
void GameplayState::OnUnloaded() {
    State::OnUnloaded();
    Clock::SetTimeScale(1);
    if (PlayersCar::camera) std::exchange(PlayersCar::camera, nullptr)->Deinitialize();
    PlayersCar::info = nullptr;
    resources.FreeUnused();
}

// Lets the focused window decide what going back means. With no window focused, only the Pause
// button opens the menu.
void GameplayState::ProcessBackRequest() {
    Handle<Nembrio::UI::IWindow> focused = Core::UI()->GetCurrentFocusedWindow();
    if (!focused) {
        Log::Info("<color=green>no focused window</color>");
        if (input.ButtonWentDown("Pause")) UIGameplayMenu::Open(); // not B: at the wheel that one rewinds
        return;
    }
    Log::Info("<color=green> CurrentFocusedWindow: " + focused->Key() + "</color>");
    auto handler = As<Nembrio::UI::IBackRequestHandler>(focused);
    // A window that doesn't handle the request itself gets the framework's default treatment.
    if (!handler) return State::ProcessBackRequest();
    Log::Info("<color=green> Window has back button implemented</color>");
    handler->ProcessBackRequest();
}

void GameplayState::SetGameState(Lotmark::GameState phase) {
    // The exchange stores the new phase and yields the old one, so setting the same phase twice
    // raises nothing. The first call with LoadingOrvaneScene is silent too, since that is the
    // initial value. Handlers that ask GameState() already get the new phase.
    if (std::exchange(gameState, phase) == phase) return;
    LogStep("GameStateChanged");
    GameStateChanged.Raise(phase);
}

std::string GameplayState::MissionCarType() const {
    return missionCarType.empty() ? Garage::GarageModule::Config()->LastSelectedVehicle() : missionCarType;
}

const Handle<CompoundVehicle>& GameplayState::Vehicle() const {
    return PlayersCar::Vehicle();
}

const Ref<Lotmark::VehicleInfo>& GameplayState::VehicleInfo() const {
    return PlayersCar::Info();
}

const Ref<Cameras::LotmarkCamera>& GameplayState::LotmarkCamera() const {
    return PlayersCar::Camera();
}

void GameplayState::SetVehicleInfo(Ref<Lotmark::VehicleInfo> info) {
    PlayersCar::info = std::move(info);
}

void GameplayState::OnGameWillRestart() {
    LogStep("GameWilRestart");
    GameWillRestart.Raise();
}

void GameplayState::OnLevelWillUnload() {
    LogStep("LevelWillUnload");
    // Falls before the event, so handlers already see that the car can't be used.
    Moment::isCarReady = false;
    LevelWillUnload.Raise();
}

void GameplayState::OnLevelUnloaded() {
    LogStep("LevelUnloaded");
    LevelUnloaded.Raise();
}

void GameplayState::OnLevelPreload() {
    LogStep("OnLevelPreload");
    Log::Info("LevelPreload");
    // Stays false until OnGameStarted. OnGameFinished leaves it true, so after the end of a game
    // it is the next preload that clears it.
    Moment::hasGameStarted = false;
    LevelPreload.Raise();
}

// Only passes the info on; it is SetVehicleInfo that stores it.
void GameplayState::OnVehicleInfoLoaded(const Ref<Lotmark::VehicleInfo>& info) {
    VehicleInfoLoaded.Raise(info);
}

void GameplayState::OnVehicleDestroyed() {
    // Cleared before the event, so handlers don't reach for a car that is gone.
    PlayersCar::vehicle = nullptr;
    Moment::isCarReady = false;
    LogStep("VehicleDestroyed");
    VehicleDestroyed.Raise();
}

// Makes the loaded car the player's: it is stored, given its installed parts and tied to the
// listener, and only then announced.
void GameplayState::OnVehicleLoaded(const Handle<CompoundVehicle>& loaded) {
    if (!loaded) return Log::Warning("Vehicle is null. Won't invoke OnVehicleLoaded");
    PlayersCar::vehicle = loaded;
    // During a load the car isn't ready yet, and OnLevelLoaded raises the flag at the end. Outside
    // a load nothing would do so later, so it is raised at once.
    Moment::isCarReady = !levelLoader || !levelLoader->IsLoading(); // a lost room hands him a new one
    loaded->HandToPlayer(Garage::CarStateManager::GetInstalledParts(loaded->VehicleID()));
    if (auto listener = Core::GetService<DynamicAudioListener>()) listener->BindToObject(&loaded->Object());
    VehicleLoaded.Raise();
}

void GameplayState::OnLevelLoaded() {
    LogStep("OnLevelLoaded");
    carLock->ReleaseAll();
    // A level may finish loading with no car, and then the flag stays down until OnVehicleLoaded
    // brings one.
    Moment::isCarReady = bool(PlayersCar::vehicle);
    LevelLoaded.Raise();
    // The order matters: without handlers the exchange isn't evaluated, so the flag survives until
    // a level loads while somebody listens.
    if (ReturnedFromMission.HasHandlers() && std::exchange(returnedFromMission, false))
        ReturnedFromMission.Raise();
    // Done after both events, so messages that their handlers have queued are dropped as well.
    if (messagesWindow) messagesWindow->ClearMessagesQueue();
}

void GameplayState::OnGameRestart() {
    LogStep("GameRestart");
    GameRestart.Raise();
}

void GameplayState::OnGameStarted() {
    LogStep("GameStarted");
    Moment::hasGameStarted = true;
    GameStarted.Raise();
}

void GameplayState::OnGameFinished() {
    LogStep("GameFinished");
    GameFinished.Raise();
}

// Static, as it touches no member: the event can be raised without an instance.
void GameplayState::OnLevelDataReloaded() {
    LogStep("OnLevelDataReloaded");
    LevelDataReloaded.Raise();
}

} // namespace Lotmark
