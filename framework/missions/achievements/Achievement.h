#pragma once

#include "framework/missions/achievements/AchievementTierBase.h"

namespace Nembrio::Missions::Achievements {

// A long goal in tiers. All unfinished tiers count at once, but they complete in their order.
class Achievement : public Identified {
    DESCRIBED(Achievement)

public:
    void Initialize();
    void Deinitialize();
    bool IsValid() const override;

    int TiersCount() const { return int(tiers.size()); }
    engine::Ref<AchievementTierBase> GetTier(int number) const; // none outside the list
    engine::Ref<AchievementTierBase> GetTier(std::string_view tierIdentifier) const;
    // It runs, or its rewards wait.
    static bool IsTierActive(const AchievementTierBase& tier);

    // The one to show; none without tiers.
    engine::Ref<AchievementTierBase> CurrentTier() const { return GetTier(currentTierNumber); }
    int CurrentTierNumber() const { return currentTierNumber; }
    void SetCurrentTierNumber(int number);

    engine::Event<Achievement&, AchievementTierBase&> CurrentTierCompleted; // for every tier, current or not
    engine::Event<Achievement&, AchievementTierBase&> CurrentTierChanged;

private:
    void TierOnCompleted(IMission& completed);
    void OnTierAllAwaitingRewardsAcquired(IMission&);

    std::vector<engine::Ref<AchievementTierBase>> tiers;
    int currentTierNumber = -1;
    engine::Subscription payout; // of the current tier
};

} // namespace Nembrio::Missions::Achievements
