/*
 * Two payout components that differ in the mission event that earns a payout and in how they treat
 * an empty reward list. The base subscribes to Occasion in Initialize and does the counting and
 * giving.
 */
#pragma once

#include "framework/missions/rewards/RewardsComponentBase.h"

namespace Nembrio::Missions {

// Pays when its mission is completed.
class RewardsComponent : public RewardsComponentBase {
    DESCRIBED(RewardsComponent)

public:
    using RewardsComponentBase::RewardsComponentBase;

    bool IsValid() const final { return AreValid(Title("Rewards component"), rewards); }

    engine::Event<IMission&> AllAwaitingRewardsAcquired;

private:
    engine::Event<IMission&>& Occasion(IMission& mission) const override { return mission.Completed; }
    // Without rewards a completion owes nothing, so AllAwaitingRewardsAcquired is not raised for
    // it.
    bool CountsEmptyPayouts() const override { return false; }
    void OnAllAcquired() override { AllAwaitingRewardsAcquired.Raise(*parentMission); }
};

// Pays when its mission has failed.
class RewardsAfterFailComponent : public RewardsComponentBase {
    DESCRIBED(RewardsAfterFailComponent)

public:
    using RewardsComponentBase::RewardsComponentBase;

    bool IsValid() const final { return AreValid(Title("Rewards after fail component"), rewards); }

private:
    engine::Event<IMission&>& Occasion(IMission& mission) const override { return mission.Failed; }
    // A failure adds a payout even without rewards, and it stays awaiting until acquired.
    bool CountsEmptyPayouts() const override { return true; }
};

} // namespace Nembrio::Missions
