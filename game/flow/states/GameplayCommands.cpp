/*
 * Gives the rest of the game one set of calls that act on whatever is current: the player's car,
 * the loaded mission and the GameplayState. DESCRIBE registers many of them by name. Targets are
 * looked up anew at the time of the call and not kept, and where one may be missing the step is
 * skipped. Level changes go to LoadLevel() or the LevelLoader and car holds to CarLock, while the
 * horn and the car's visibility are passed on to the room.
 */
#include "game/flow/states/GameplayCommands.h"

#include "engine/device/Preferences.h"
#include "engine/online/Servers.h"
#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "framework/plugins/consent/IConsentService.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/common/Moment.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/controls/TouchScreenCarController.h"
#include "game/controls/hud/SirenButton.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/CarLock.h"
#include "game/flow/states/CarPause.h"
#include "game/flow/states/GameplayState.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/scoring/DrivingRules.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/multiplayer/session/MultiplayerCommands.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/screens/hud/UIGameplayButtonsHUD.h"
#include "game/store/StoreUtils.h"
#include "game/ui/windows/UIPopup.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/physics/DrivingProperties.h"

namespace Lotmark {

using namespace engine;
using Kordyn::DrivingProperties;
using Kordyn::SoundController;

DESCRIBE(GameplayCommands) {
    using Holder = Handle<SceneObject>;
    c.METHOD(OnPauseMenuShowed).METHOD(OnPauseMenuHided).METHOD(OnLevelRestarted).METHOD(OnLevelAbadoned);
    c.METHOD(RestartMission).METHOD(AddAttemptAndRestartAfterVideo).METHOD(LoadNextLevel).METHOD(LoadLevel0);
    c.METHOD(AbandonMission).METHOD(LeaveMissionAndLoadLevel0).METHOD(ClearMissionCar);
    c.METHOD(UnloadCurrentMission).METHOD(InstantTimeRewind).METHOD(StartTimeRewind);
    c.METHOD(StopTimeRewindRegular).METHOD(StopTimeRewindBullet).METHOD(PlayEndGameAnimation);
    c.METHOD(PlayForcedEndGameAnimation).METHOD(SetEndGameAnimationLocaleKey);
    // Registered with a SceneObject handle, which the lambda turns into the Described handle that
    // the method takes.
    c.Method(
        "LockPhysicsInMyCar", +[](Holder holder) { GameplayCommands::LockPhysicsInMyCar(holder); });
    c.Method(
        "UnlockPhysicsInMyCar", +[](Holder holder) { GameplayCommands::UnlockPhysicsInMyCar(holder); });
    c.METHOD(ToggleCruiseControl).METHOD(BlinkersLeft).METHOD(BlinkersRight).METHOD(ToggleHeadLights);
    c.METHOD(PlayCarHorn).METHOD(StopCarHorn).METHOD(ToggleSiren);
    c.METHOD(StartTutorial).METHOD(ShowExitPopup).METHOD(ShowConsentManager);
}

namespace {

Handle<CompoundVehicle> CommandedCar() {
    return PlayersCar::Vehicle();
}

Handle<OrbitingFollowCamera::EndGameAnimation> CommandedAnimation() {
    if (!PlayersCar::Camera()) return nullptr;
    return PlayersCar::Camera()->EndGameAnimation();
}

// The pointer to member says which source is wanted; without a car or its sounds the answer is
// null, which callers must check.
SoundController::Source CommandedSound(SoundController::Source SoundController::*source) {
    Handle<SoundController> sounds = CommandedCar() ? CommandedCar()->soundController : nullptr;
    return sounds ? (*sounds).*source : nullptr;
}

void ShowToOthers(bool isVisible) {
    if (!Moment::isGameplay) return;
    isVisible ? Multiplayer::ViewGroups::RestoreViewHash()
              : Multiplayer::ViewGroups::SetViewHash(Multiplayer::ViewGroups::UiHideHash);
}

void FlipBlinker(Nembrio::SmartProperty<bool>& blinker, Nembrio::SmartProperty<bool>& other) {
    if (!CommandedCar()) return;
    // The other side goes out first, so the two are not lit together: with left on, a press on
    // right ends left and lights right, and a second press puts right out.
    other.SetValue(false);
    blinker.SetValue(!blinker.Value());
}

} // namespace

void GameplayCommands::RestartMission() {
    if (auto hud = Core::UI()->GetWindow<UIGameplayButtonsHUD>()) hud->HideRewindButton();
    Ref<LotmarkMission> mission = LevelsConfigHelper::LoadedMission();
    Handle<GameplayState> state = GameplayState::Instance();
    // Restart() comes last, so it runs when there is a loader to act on it; if it refuses, the
    // level stays as it is.
    if (state && mission && mission->Restart()) state->levelLoader->RestartLevelNew();
}

void GameplayCommands::AddAttemptAndRestartAfterVideo() {
    Ref<LotmarkMission> mission = LevelsConfigHelper::LoadedMission();
    if (!mission) return;
    // The video takes a while, and the mission may change meanwhile. The captured one still gets
    // its attempt, but the restart happens if it is still the loaded one, or it would hit another
    // mission.
    Shop::StoreUtils::TryBuyingForVideo(LevelsConfigHelper::Current().config->videoVariantKey, [mission] {
        mission->AddAttempt();
        if (mission == LevelsConfigHelper::LoadedMission()) RestartMission();
    });
}

void GameplayCommands::LoadLevel(const std::string& identifier) {
    GameplayState::LoadLevel(identifier);
}

void GameplayCommands::LoadNextLevel() {
    Handle<GameplayState> state = GameplayState::Instance();
    // No level counts as loaded while its scenes load, so a second press in that time does
    // nothing.
    if (!state || !state->levelLoader->LoadedLevel()) return;
    Ref<LotmarkMission> next = LevelsConfigHelper::GetNextMission(state->levelLoader->LoadedLevel());
    if (!next) return LoadLevel0();
    LoadLevel(next->Identifier());
}

void GameplayCommands::LoadLevel0() {
    Garage::GarageCarList::StoreState(Garage::GarageState::Overview);
    LoadLevel(MiscConfigNode::FirstLevelIdentifier);
}

void GameplayCommands::AbandonMission() {
    if (Ref<LotmarkMission> mission = LevelsConfigHelper::LoadedMission()) mission->AbandonMission();
}

void GameplayCommands::AbandonMissionOfLostRoom() {
    Ref<LotmarkMission> mission = LevelsConfigHelper::LoadedMission();
    // The case is set before the abandoning, so that it is known by then. A mission not yet
    // started keeps the case it had.
    if (mission && mission->IsStarted()) mission->failCase = LotmarkMission::roomLost;
    AbandonMission();
}

void GameplayCommands::AbandonMissionOnPedestrianHit() {
    if (Ref<LotmarkMission> mission = LevelsConfigHelper::LoadedMission())
        mission->failCase = LotmarkMission::hitPedestrian;
    AbandonMission();
}

// Order matters here: the mission's car type is cleared and the return noted before any load
// begins. If a lesson loads its own level, neither the placement nor the first level is wanted.
void GameplayCommands::LeaveMissionAndLoadLevel0() {
    ClearMissionCar();
    if (Handle<GameplayState> state = GameplayState::Instance()) state->returnedFromMission = true;
    if (TutorialsHandler::LoadLevelOfLesson()) return;
    // Made from where the car stands now, so it has to come before the load that takes this car
    // away.
    Garage::GarageUtils::CreateCarPlacementInCurrentCarPosition();
    LoadLevel0();
}

void GameplayCommands::ClearMissionCar() {
    if (Handle<GameplayState> state = GameplayState::Instance()) state->ClearMissionCarType();
}

void GameplayCommands::UnloadCurrentMission() {
    if (Handle<GameplayState> state = GameplayState::Instance()) state->levelLoader->Unload(false);
}

void GameplayCommands::InstantTimeRewind(float seconds) {
    Handle<BaseGameRecorder> recorder = BaseGameRecorder::Instance();
    // During a rewind, or with no recorder, the jump is dropped. Recording is started again
    // afterwards from the point reached.
    if (!recorder || recorder->recorderState != RecorderState::Recording) return;
    recorder->ImmediatelyGoBackInTime(seconds);
    recorder->StartRecording();
}

void GameplayCommands::StartTimeRewind() {
    if (BaseGameRecorder::Instance()) BaseGameRecorder::Instance()->StartRewind();
}

void GameplayCommands::StopTimeRewindRegular() {
    if (BaseGameRecorder::Instance()) BaseGameRecorder::Instance()->StopRewind(StopRewindMethod::Regular);
}

void GameplayCommands::StopTimeRewindBullet() {
    if (BaseGameRecorder::Instance()) BaseGameRecorder::Instance()->StopRewind(StopRewindMethod::BulletTime);
}

void GameplayCommands::PlayEndGameAnimation() {
    Ref<LotmarkMission> mission = LevelsConfigHelper::LoadedMission();
    if (auto animation = CommandedAnimation()) animation->Play(mission ? mission->FailedObjective() : "");
}

// The caller picks the ending here, while PlayEndGameAnimation() asks the mission for a failed
// objective.
void GameplayCommands::PlayForcedEndGameAnimation(bool playAsMissionFailed) {
    auto animation = CommandedAnimation();
    if (!animation) return;
    playAsMissionFailed ? animation->PlayForcedFail() : animation->PlayForcedWithoutFail();
}

void GameplayCommands::SetEndGameAnimationLocaleKey(const std::string& localeKey) {
    if (auto animation = CommandedAnimation()) animation->labelLocaleKey = localeKey;
}

void GameplayCommands::LockPhysicsInMyCar(Handle<Described> holder) {
    // Without a car no hold is noted, so a holder that comes too early has to ask again. The lock
    // lasts until the same holder releases it or dies, or all holds are ended together.
    if (Handle<CompoundVehicle> car = CommandedCar()) GameplayState::Instance()->carLock->Hold(holder, car);
}

void GameplayCommands::UnlockPhysicsInMyCar(Handle<Described> holder) {
    // Needs no car, so a holder can let go after the car is gone.
    if (Handle<GameplayState> state = GameplayState::Instance()) state->carLock->Release(holder);
}

void GameplayCommands::HaltForWindow() {
    if (GameplayState::Instance()) GameplayState::Instance()->carPause->HaltForNext();
}

// The windows hide the car so. In cops and robbers a robber would win by it.
void GameplayCommands::SetVisibilityAndCollision(bool isVisible) {
    Ref<LotmarkMission> mission = LevelsConfigHelper::LoadedMission();
    // Showing is let through in a chase too, so a car hidden earlier does not stay hidden.
    if (isVisible || !mission || !MissionFacts::Chase(*mission)) ShowToOthers(isVisible);
}

void GameplayCommands::SetVisibilityAndCollision(bool isVisible, bool enableCrashPoints) {
    ShowToOthers(isVisible);
    CrashPoints::Instance().Pause(enableCrashPoints);
    PedestrianHitPoints::Instance().Pause(enableCrashPoints);
}

void GameplayCommands::BlinkersLeft() {
    FlipBlinker(*DrivingProperties::LeftBlinkers(), *DrivingProperties::RightBlinkers());
}

void GameplayCommands::BlinkersRight() {
    FlipBlinker(*DrivingProperties::RightBlinkers(), *DrivingProperties::LeftBlinkers());
}

void GameplayCommands::ToggleHeadLights() {
    constexpr int dipped = 2;
    Ref<Nembrio::SmartProperty<int>> level = DrivingProperties::HeadLights();
    // Any level but 0 counts as lit: 0 goes to 2, while 1 and 2 both go to 0.
    if (CommandedCar()) level->SetValue(level->Value() == 0 ? dipped : 0);
}

void GameplayCommands::ToggleCruiseControl() {
    // Cruise control is a flag of the touch controller, so a car without one ignores the press.
    auto controller = CommandedCar() ? CommandedCar()->Get<Steering::TouchScreenCarController>() : nullptr;
    if (controller) controller->limitSpeed = !controller->limitSpeed;
}

void GameplayCommands::PlayCarHorn() {
    SoundController::Source horn = CommandedSound(&SoundController::CarHornSource);
    // A horn that already sounds is not started again, nor announced to the room a second time.
    if (!horn || horn->IsPlaying()) return;
    horn->Play();
    Multiplayer::MultiplayerCommands::PlayCarHorn();
}

void GameplayCommands::StopCarHorn() {
    SoundController::Source horn = CommandedSound(&SoundController::CarHornSource);
    if (horn && horn->IsPlaying()) horn->Stop();
    // Sent even if the own horn was silent or the car is gone, so that it does not go on sounding
    // for others.
    Multiplayer::MultiplayerCommands::StopCarHorn();
}

void GameplayCommands::ToggleSiren() {
    using Steering::UI::SirenButton;
    SoundController::Source siren = CommandedSound(&SoundController::CarSirenSource);
    if (!siren) return;
    // The source and the button are asked separately, and either one counts as on, so the press
    // then means silence.
    if (siren->IsPlaying() || SirenButton::IsPlaying()) return SirenButton::Silence();
    siren->Play();
    SirenButton::SetAnimating(true);
}

void GameplayCommands::StartTutorial(const std::string& tutorialID) {
    TutorialsHandler::StartTutorial(tutorialID);
}

void GameplayCommands::ShowExitPopup() {
    UIPopup::Show("ExitGame", true, [] { application.Quit(); });
    // A host who is alone counts as 1 and keeps the plain text; from 2 players on the host text is
    // shown.
    if (online::isServing && Nembrio::Networking::players().size() > 1)
        UIPopup::Message().SetText("popup.exit.hostText");
    // Set last, so if both apply this is the text that is left.
    if (preferences.HasFailedToStore()) UIPopup::Message().SetText("save.failing");
}

void GameplayCommands::ShowConsentManager() {
    using namespace Nembrio::Privacy;
    if (auto consent = Core::GetService<IConsentService>()) consent->AskForConsentAsync(PlayerConsentTypes);
}

} // namespace Lotmark
