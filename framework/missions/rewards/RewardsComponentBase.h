#pragma once

#include "framework/missions/IMissionComponent.h"
#include "framework/missions/rewards/RewardBase.h"

namespace Nembrio::Missions {

// What a component with rewards saves.
class RewardsComponentData : public engine::Described {
    DESCRIBED(RewardsComponentData)

public:
    RecordsById<RewardData> rewardsData;
    int rewardsAwaiting = 0; // payouts
    int rewardsGiven = 0;    // of the payout that was broken off, counted from the top of the list
};

// Owes one payout for each time that its mission ends in a certain way. A payout gives every reward once.
class RewardsComponentBase : public IMissionComponent {
    DESCRIBED(RewardsComponentBase)

public:
    using IMissionComponent::IMissionComponent;

    void Initialize(IMission& mission) override;
    void Deinitialize() override;
    RewardsComponentData& GetData() const { return *data; }
    const auto& DataProperty() const { return saved.GetProperty(); }

    bool IsRewardAwaiting() const { return data->rewardsAwaiting > 0; }
    // What a reward throws comes out of these; the next call goes on with that reward.
    void AcquireSingleReward(); // one payout
    void AcquireAllRewards();
    bool AutoAcquire() const { return autoAcquire; }
    void SetAutoAcquire(bool on);

    const std::vector<engine::Ref<RewardBase>>& Rewards() const { return rewards; }
    void AddReward(engine::Ref<RewardBase> reward);
    template <class T>
    engine::Ref<T> GetFirstReward() const {
        return FirstOfKind<T>(rewards);
    }
    template <class T>
    std::vector<engine::Ref<T>> GetRewards() const {
        return AllOfKind<T>(rewards);
    }

    engine::Event<IMission&, RewardBase&> RewardGained;   // it is owed
    engine::Event<IMission&, RewardBase&> RewardAcquired; // it was given
    engine::Event<IMission&> RewardsReset;

protected:
    virtual engine::Event<IMission&>& Occasion(IMission& mission) const = 0;
    virtual bool CountsEmptyPayouts() const = 0;
    virtual void OnAllAcquired() {}
    void ResetRewards();

    std::vector<engine::Ref<RewardBase>> rewards;

private:
    void TakeNewParts() override { BindRewards(); }
    void BindRewards();
    void Allocate(IMission& mission);
    void GiveNext();
    void EndPayout();

    bool autoAcquire = false; // at once, inside the mission's event

    engine::Ref<RewardsComponentData> data = engine::Make<RewardsComponentData>();
    SavedRecord<RewardsComponentData> saved;
    engine::Subscription following;
    int payoutsEnded = 0; // tells a payout that a handler has finished it meanwhile
};

} // namespace Nembrio::Missions
