/*
 * Counts the payouts that a mission owes and works them off reward by reward. The mission's event
 * leads to Allocate, which adds a payout; acquiring then alternates between GiveNext and
 * EndPayout. Both counters are in the saved record, so a payout that was broken off continues at
 * the reward where it stopped.
 */
#include "framework/missions/rewards/RewardsComponentBase.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(RewardsComponentData) {
    c.Base<Described>().FIELD(rewardsData).FIELD(rewardsAwaiting).FIELD(rewardsGiven);
}
DESCRIBE(RewardsComponentBase) {
    c.Base<IMissionComponent>().FIELD(rewards).FIELD(autoAcquire);
}

void RewardsComponentBase::Initialize(IMission& mission) {
    if (IsInitialized()) return;
    parentMission = &mission;
    saved.Bind(
        GetPropertyKey(), [this](Ref<RewardsComponentData> stored) -> auto& {
            data = stored ? stored : Make<RewardsComponentData>();
            BindRewards();
            return *data;
        });
    following = Occasion(mission).Add({this, &RewardsComponentBase::Allocate});
}

void RewardsComponentBase::Deinitialize() {
    following.End();
    parentMission = nullptr;
    saved.Release();
}

void RewardsComponentBase::AcquireSingleReward() {
    Ref<Described> alive(this);
    // With three rewards, GiveNext runs until rewardsGiven is 3, then EndPayout sets it to 0 and
    // raises payoutsEnded, which ends the loop. A handler that finishes the payout has the same
    // effect, so the next payout is not begun by mistake.
    for (int payout = payoutsEnded; payout == payoutsEnded && IsRewardAwaiting();)
        data->rewardsGiven < std::ssize(rewards) ? GiveNext() : EndPayout();
}

void RewardsComponentBase::AcquireAllRewards() {
    Ref<Described> alive(this);
    while (IsRewardAwaiting()) AcquireSingleReward();
}

void RewardsComponentBase::SetAutoAcquire(bool on) {
    if (std::exchange(autoAcquire, on) != on && on) AcquireAllRewards();
}

void RewardsComponentBase::AddReward(Ref<RewardBase> reward) {
    rewards.push_back(reward);
    if (IsInitialized()) BindEntry(*reward, data->rewardsData);
}

void RewardsComponentBase::BindRewards() {
    for (const Ref<RewardBase>& reward : rewards) BindEntry(*reward, data->rewardsData);
}

void RewardsComponentBase::ResetRewards() {
    LogCount("resets", rewards.size(), "reward");
    for (const Ref<RewardBase>& reward : rewards) reward->Reset();
    RewardsReset.Raise(*parentMission);
}

void RewardsComponentBase::Allocate(IMission& mission) {
    // Counted before the events, so a handler of RewardGained can already acquire it.
    if (!rewards.empty() || CountsEmptyPayouts()) ++data->rewardsAwaiting;
    // Goes over a copy, because a handler that adds a reward would invalidate the iteration.
    for (const Ref<RewardBase>& reward : std::vector(rewards)) RewardGained.Raise(mission, *reward);
    if (autoAcquire) AcquireAllRewards();
}

// The reward counts before it is given, because giving it may lead here again, or to a save.
void RewardsComponentBase::GiveNext() {
    // A negative count in a stored record starts from the top.
    int place = std::max(data->rewardsGiven, 0);
    Ref<RewardBase> reward = rewards.at(place);
    data->rewardsGiven = place + 1;
    try {
        if (reward->TryAcquire() && parentMission) RewardAcquired.Raise(*parentMission, *reward);
    } catch (...) {
        data->rewardsGiven = place;
        throw;
    }
}

void RewardsComponentBase::EndPayout() {
    data->rewardsGiven = 0;
    ++payoutsEnded;
    if (--data->rewardsAwaiting == 0 && parentMission) OnAllAcquired();
}

} // namespace Nembrio::Missions
