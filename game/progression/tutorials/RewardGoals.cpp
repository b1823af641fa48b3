// The goals of winning and collecting. Only the configuration names them.

#include "game/missions/model/LevelsConfigHelper.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/shelf/LootCrateButton.h"
#include "game/progression/daily/DailyMissionPanel.h"
#include "game/progression/tutorials/BaseTutorialGoal.h"
#include "game/progression/tutorials/TutorialPages.h"

namespace Tutorials {

using namespace engine;
using Lotmark::LootCrateButton;
using Lotmark::LootHandler;

namespace {

// Of all crates, only the first leaves a trace once it is open.
bool WasCrateOpened(const std::string& crateID) {
    // A crate that is not locked may be open or not yet given. FirstCargoReceived tells the two
    // apart, and for other crates the answer is false.
    return crateID == LootHandler::initialCargoID && LootHandler::FirstCargoReceived() &&
           !LootHandler::GetSpecificLockedCrate(crateID);
}

} // namespace

// Only a win counts.
class TutorialGoalFinishMission final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalFinishMission)

public:
    std::string missionID;

protected:
    bool IsReached() const override { return WasMissionWon(missionID); }
    void StartTrackingGoal() override {
        // The event is also told for other missions and for lost ones; those leave the goal
        // listening, so the player may try again.
        FinishOn(Lotmark::LotmarkMission::MissionFinished, [this](const Lotmark::LotmarkMission& mission) {
            return mission.Identifier() == missionID && mission.IsCompleted();
        });
    }
};
DESCRIBE(TutorialGoalFinishMission) {
    c.Base<BaseTutorialGoal>().FIELD(missionID);
}

// Base of the goals that are about one kind of crate.
class TutorialCrateGoal : public BaseTutorialGoal {
    DESCRIBED(TutorialCrateGoal)

public:
    std::string crateID;
};
DESCRIBE(TutorialCrateGoal) {
    c.Base<BaseTutorialGoal>().FIELD(crateID);
}

class TutorialGoalStartUnlockingCrate final : public TutorialCrateGoal {
    DESCRIBED(TutorialGoalStartUnlockingCrate)

protected:
    bool IsReached() const override {
        LootHandler::Locked crate = LootHandler::GetSpecificLockedCrate(crateID);
        // While the crate is still locked, its own flag decides. If it is gone, having been opened
        // proves that the unlocking once began.
        return crate ? crate->activated : WasCrateOpened(crateID);
    }
    void StartTrackingGoal() override { FinishOnId(LootCrateButton::OnCrateStartUnlocking, crateID); }
};
DESCRIBE(TutorialGoalStartUnlockingCrate) {
    c.Base<TutorialCrateGoal>();
}

class TutorialGoalUnlockCrate final : public TutorialCrateGoal {
    DESCRIBED(TutorialGoalUnlockCrate)

protected:
    bool IsReached() const override {
        LootHandler::Locked crate = LootHandler::GetSpecificLockedCrate(crateID);
        // Less than 1 left counts as unlocked, while exactly 1 still waits. The flag is needed
        // too, as the time alone does not show that the unlocking has begun.
        return crate ? crate->activated && crate->TimeToUnlockLeft() < 1 : WasCrateOpened(crateID);
    }
    void StartTrackingGoal() override { FinishOnId(LootCrateButton::OnCrateUnlocked, crateID); }
};
DESCRIBE(TutorialGoalUnlockCrate) {
    c.Base<TutorialCrateGoal>();
}

class TutorialGoalOpenCrate final : public TutorialCrateGoal {
    DESCRIBED(TutorialGoalOpenCrate)

protected:
    // True for the initial crate alone, so any other has to be opened while the step is listening.
    bool IsReached() const override { return WasCrateOpened(crateID); }
    void StartTrackingGoal() override { FinishOnId(LootHandler::SpecificCrateOpened, crateID); }
};
DESCRIBE(TutorialGoalOpenCrate) {
    c.Base<TutorialCrateGoal>();
}

class TutorialGoalClaimDailyMission final : public BaseTutorialGoal {
    DESCRIBED(TutorialGoalClaimDailyMission)

protected:
    // Not tied to a certain mission: the next claimed reward ends the step, and earlier claims do
    // not count.
    void StartTrackingGoal() override { FinishOn(DailyMissions::DailyMissionPanel::RewardClaimed); }
};
DESCRIBE(TutorialGoalClaimDailyMission) {
    c.Base<BaseTutorialGoal>();
}

} // namespace Tutorials
