#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"

#include <string>

namespace Lotmark {

// What buttons and features ask of the game. Each does nothing where its target is missing.
//
//     <call class="Lotmark.GameplayCommands" method="RestartMission"/>
class GameplayCommands {
public:
    inline static engine::Event<> PauseMenuShown;
    inline static engine::Event<> PauseMenuHidden;
    inline static engine::Event<> LevelRestarted;
    inline static engine::Event<> LevelAbandoned;
    static void OnPauseMenuShowed() { PauseMenuShown.Raise(); }
    static void OnPauseMenuHided() { PauseMenuHidden.Raise(); }
    static void OnLevelRestarted() { LevelRestarted.Raise(); }
    static void OnLevelAbadoned() { LevelAbandoned.Raise(); }

    static void RestartMission();
    static void AddAttemptAndRestartAfterVideo();
    static void LoadLevel(const std::string& identifier);
    static void LoadNextLevel(); // after the last one the open world
    static void LoadLevel0();    // the open world
    static void AbandonMission();
    static void AbandonMissionOnPedestrianHit();
    static void AbandonMissionOfLostRoom();  // a joint one
    static void LeaveMissionAndLoadLevel0(); // the player goes on where he stands
    static void ClearMissionCar();
    static void UnloadCurrentMission();

    static void InstantTimeRewind(float seconds);
    static void StartTimeRewind();
    static void StopTimeRewindRegular();
    static void StopTimeRewindBullet();

    static void PlayEndGameAnimation();
    static void PlayForcedEndGameAnimation(bool playAsMissionFailed);
    static void SetEndGameAnimationLocaleKey(const std::string& localeKey);

    // The caller names itself. The car is free again when no living holder is left, or a level has loaded.
    static void LockPhysicsInMyCar(engine::Handle<engine::Described> holder);
    static void UnlockPhysicsInMyCar(engine::Handle<engine::Described> holder);
    // Before a window that the driver didn't ask for: he will have forgotten where he was, so his car stands
    // when it has closed, instead of driving on.
    static void HaltForWindow();
    // For the other players of the room.
    static void SetVisibilityAndCollision(bool isVisible);
    static void SetVisibilityAndCollision(bool isVisible, bool enableCrashPoints);

    static void ToggleCruiseControl();
    static void BlinkersLeft(); // each switches the other off
    static void BlinkersRight();
    static void ToggleHeadLights();
    static void PlayCarHorn();
    static void StopCarHorn();
    static void ToggleSiren();

    static void StartTutorial(const std::string& tutorialID);
    static void ShowExitPopup();
    static void ShowConsentManager();
};

} // namespace Lotmark
