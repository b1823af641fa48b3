/*
 * Ties the recorder to the course of a game: it gives recorders to the level's things, starts and
 * drops the recording with the gameplay events, and holds the game still during a rewind. Two
 * flags are shared by the handlers. isGameOn tells whether a newly loaded car should start a
 * recording, and holdsGame whether the pause belongs to a rewind. The base class calls back
 * through the pause hooks and OnWentBack.
 */
#include "game/rewind/recorders/GameStateRecorder.h"

#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/IPlayer.h"
#include "framework/networking/Networking.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/GameplayTime.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/rewind/recorders/BollardStateRecorder.h"
#include "game/rewind/recorders/RigidbodyStateRecorder.h"
#include "game/rewind/recorders/VisitRecorders.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/gps/GPSPlayerCar.h"
#include "game/world/gps/TrafficGPS.h"
#include "game/world/props/PhysicalObstacle.h"
#include "game/world/roads/TrafficGroupTrigger.h"
#include "game/world/traffic/BaseTrafficManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GameStateRecorder) {
    c.Base<BaseGameRecorder>();
}

namespace {

// A level shares its templates with the town's chunks, whose things are not recorded.
void GiveRecordersToLevel() {
    const Ref<LotmarkMission>& level = LevelsConfigHelper::LoadedMission();
    if (!level) return;
    for (const LevelSceneData& own : level->levelData.scenesToReload) {
        Handle<Scene> scene = scenes.Find(own.sceneName);
        // A scene that is not found is passed over, and the others still get their recorders.
        if (!scene) continue;
        for (const auto& root : scene->Roots()) {
            // Here and below, an object that already has its recorder keeps it, so a repeated
            // preload does not double it.
            for (const auto& prop : root->GetAllBelow<PhysicalObstacle>(true))
                prop->Object().GetOrAdd<RigidbodyStateRecorder>();
            for (const auto& trigger : root->GetAllBelow<TrafficSystem::TrafficGroupTrigger>(true))
                trigger->Object().GetOrAdd<TrafficGroupTriggerStateRecorder>();
            for (const auto& bollard : root->GetAllBelow<EntryBollardAnimator>(true))
                bollard->Object().GetOrAdd<BollardStateRecorder>();
        }
    }
}

} // namespace

void GameStateRecorder::Initialize() {
    BaseGameRecorder::Initialize();
    // The base class refuses a second instance, which must not listen to the events either.
    if (instance.Get() != this) return;
    TrafficSystem::BaseTrafficManager::isRecordingEnabled = [] {
        // The instance is looked up at each call, so the answer is no once the recorder is gone.
        return instance && instance->RecordingEnabled();
    };

    subscriptions.push_back(GameplayEvents::LevelPreload.Add([] { GiveRecordersToLevel(); }));
    subscriptions.push_back(GameplayEvents::GameStarted.Add({this, &GameStateRecorder::HandleGameStarted}));
    for (Event<>* end :
         {&GameplayEvents::GameWillRestart, &GameplayEvents::GameFinished, &GameplayEvents::LevelWillUnload})
        subscriptions.push_back(end->Add({this, &GameStateRecorder::EndGame}));
    // Only the recording is dropped. The game stays on, so that the next car can start a new one.
    subscriptions.push_back(GameplayEvents::VehicleDestroyed.Add({this, &GameStateRecorder::DropRecording}));
    subscriptions.push_back(
        GameplayEvents::VehicleLoaded.Add({this, &GameStateRecorder::HandleVehicleLoaded}));
    subscriptions.push_back(
        LotmarkMission::MissionFinished.Add({this, &GameStateRecorder::HandleMissionFinished}));
    subscriptions.push_back(
        GameplayTime::Instance()->PauseChanged.Add({this, &GameStateRecorder::HandleClockPaused}));
    if (auto hud = Core::UI()->GetWindow<UITimeRewindHud>()) hud->SetGameRecorderReference(this);
}

void GameStateRecorder::Deinitialize() {
    // Has to come before the base class gives up the instance, while a running rewind can still
    // release the game.
    if (instance.Get() == this) EndGame();
    subscriptions.clear();
    BaseGameRecorder::Deinitialize();
}

void GameStateRecorder::HandleGameStarted() {
    // Starting to record would change the state alone and leave the clock paused and the car
    // locked.
    if (Moment::isRewinding) EndGame();
    UITimeRewindHud::ForgetCause();
    isGameOn = true;
    ActivateRecorder();
}

// The next room brings another car in the middle of the game. Its past begins here.
void GameStateRecorder::HandleVehicleLoaded() {
    // The car loaded before the game starts is left to HandleGameStarted, and a running recording
    // is not disturbed.
    if (!isGameOn || recorderState != RecorderState::Idle) return;
    ActivateRecorder();
    // Works only while recording, hence after the activation. At 40 with a buffer of 30 that put
    // the start at 10; now it is 40.
    ForgetPast();
}

void GameStateRecorder::HandleMissionFinished(LotmarkMission& mission) {
    // The end of a mission other than the loaded one changes nothing here.
    if (&mission == LevelsConfigHelper::LoadedMission().Get()) EndGame();
}

void GameStateRecorder::EndGame() {
    isGameOn = false;
    DropRecording();
}

void GameStateRecorder::DropRecording() {
    // Asked before StopRecorder, which clears the rewinding flag.
    if (Moment::isRewinding) UITimeRewindHud::ForgetCause();
    StopRecorder();
}

// A pause that ends in the middle of a rewind would set the clock going.
void GameStateRecorder::HandleClockPaused(bool isPaused) {
    // The pause set here reports true, which the condition ignores, so the handler does not call
    // itself without end.
    if (holdsGame && !isPaused) GameplayTime::Instance()->PauseGameTime(true);
}

void GameStateRecorder::PauseGameOnStartRewind() {
    HoldGame(true);
}

void GameStateRecorder::UnpauseGameOnStopRewind(StopRewindMethod) {
    HoldGame(false);
}

// A locked car has no collisions, so nothing that it is carried through notices it.
void GameStateRecorder::HoldGame(bool isHeld) {
    // Must be set before the pause changes: on release HandleClockPaused would otherwise still see
    // the hold and pause the clock again.
    holdsGame = isHeld;
    GameplayTime::Instance()->PauseGameTime(isHeld);
    isHeld ? GameplayCommands::LockPhysicsInMyCar(this) : GameplayCommands::UnlockPhysicsInMyCar(this);
    if (auto me = Nembrio::Networking::myPlayer())
        me->SetPlayerProperty(PlayerProperties::PlayerIsRewindingKey(), isHeld);
}

void GameStateRecorder::OnWentBack() {
    using namespace TrafficSystem::GPS;
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // Without a car or traffic guidance there is nothing to bring up to date.
    if (!vehicle || !TrafficGPS::Instance()) return;
    if (auto guided = vehicle->Get<GPSPlayerCar>()) guided->OnStopRewind();
    // The car now stands at an earlier place, so the traffic points nearest to it have to be
    // looked for again.
    TrafficGPS::Instance()->FindClosestTrafficPointsToPlayer(true);
}

} // namespace Lotmark
