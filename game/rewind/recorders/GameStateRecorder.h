#pragma once

#include "game/rewind/recorders/BaseGameRecorder.h"

namespace Lotmark {

class LotmarkMission;

// The recorder of the gameplay state. It records from the start of a game to its end. During a rewind it
// stops the clock, locks the player's car, and tells the room.
class GameStateRecorder final : public BaseGameRecorder {
    DESCRIBED(GameStateRecorder)

public:
    void Initialize() override;
    void Deinitialize() override;

private:
    void PauseGameOnStartRewind() override;
    void UnpauseGameOnStopRewind(StopRewindMethod) override;
    void OnWentBack() override;

    void HandleGameStarted();
    void HandleMissionFinished(LotmarkMission& mission);
    void HandleClockPaused(bool isPaused);
    void HandleVehicleLoaded();
    void EndGame();
    void DropRecording();
    void HoldGame(bool isHeld);

    std::vector<engine::Subscription> subscriptions;
    bool isGameOn = false; // also while a lost room has taken the car away
    bool holdsGame = false;
};

} // namespace Lotmark
