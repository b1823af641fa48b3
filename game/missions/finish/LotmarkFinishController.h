#pragma once

#include "game/missions/finish/GameFinishController.h"

namespace Nembrio::Missions {
class IMission;
class RewardBase;
} // namespace Nembrio::Missions

namespace Lotmark {
class LotmarkMission;
}

namespace Lotmark::Missions {

// Starts the mission of its level, records how long the run took, and tells the game when it is won.
class LotmarkFinishController final : public GameFinishMonitor::GameFinishController {
    DESCRIBED(LotmarkFinishController)

public:
    LotmarkFinishController();
    ~LotmarkFinishController() override;

    void StartMission(); // once the level has loaded

    void OnCreated() override;
    void OnDestroyed() override { EndTracking(); }

private:
    void FollowRewards();
    void HandleMissionCompleted(Nembrio::Missions::IMission&);
    void HandleGameFailed(Nembrio::Missions::IMission&);
    void RecordLostRun();
    void EndTracking();

    engine::Ref<LotmarkMission> mission;
    std::vector<engine::Ref<Nembrio::Missions::RewardBase>> paidRewards; // in this run
    std::vector<engine::Subscription> awaitingEnd;                       // empty unless a run is on
};

} // namespace Lotmark::Missions
