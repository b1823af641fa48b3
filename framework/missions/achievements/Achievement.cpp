/*
 * Runs the tiers of an achievement side by side, while completing them in order and keeping track
 * of the one to show. Initialize loads each tier and starts the unfinished ones. When a tier
 * completes, TierOnCompleted moves the current number on and tries the next tier, which may
 * complete in turn. A tier with waiting rewards stays current until they are acquired, and then
 * OnTierAllAwaitingRewardsAcquired moves on.
 */
#include "framework/missions/achievements/Achievement.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Missions::Achievements {

using namespace engine;

DESCRIBE(Achievement) {
    c.Base<Identified>().FIELD(tiers);
}

void Achievement::Initialize() {
    for (int i = 0; i < TiersCount(); ++i) {
        AchievementTierBase& tier = *tiers[i];
        tier.Initialize(*this, i);
        // The status is known only after the tier was initialised with its saved record. A
        // finished tier is neither started nor listened to.
        if (tier.IsCompleted()) continue;
        tier.StartTracking();
        // A tier that was saved as started refuses this and so isn't reset.
        tier.Start();
        tier.Completed.Add(this, &Achievement::TierOnCompleted);
    }
    auto active = std::ranges::find_if(tiers, [](const auto& tier) { return IsTierActive(*tier); });
    // The first active tier, or the first of all when none is. With tier 0 done and paid and tier
    // 1 running, this is 1. As the number begins at -1, even 0 counts as a change and sets up the
    // payout subscription.
    if (!tiers.empty()) SetCurrentTierNumber(active == tiers.end() ? 0 : int(active - tiers.begin()));
}

void Achievement::Deinitialize() {
    for (const Ref<AchievementTierBase>& tier : tiers) {
        tier->Completed.Remove(this, &Achievement::TierOnCompleted);
        tier->Deinitialize();
    }
}

bool Achievement::IsValid() const {
    std::string title = Format("Achievement \"{0}\" ({1})", Identifier(), GetClass().ShortName());
    if (tiers.empty()) Log::Error(title + " has no tiers.");
    return !tiers.empty() && AreValid(title, tiers);
}

Ref<AchievementTierBase> Achievement::GetTier(int number) const {
    // Callers rely on none at the edges: the first tier asks for number -1, the last for one past
    // the end.
    return number >= 0 && number < TiersCount() ? tiers[number] : nullptr;
}

Ref<AchievementTierBase> Achievement::GetTier(std::string_view tierIdentifier) const {
    auto found =
        std::ranges::find_if(tiers, [&](const auto& tier) { return tier->Identifier() == tierIdentifier; });
    return found == tiers.end() ? nullptr : *found;
}

bool Achievement::IsTierActive(const AchievementTierBase& tier) {
    return tier.IsStarted() || tier.rewardsComponent->IsRewardAwaiting();
}

void Achievement::SetCurrentTierNumber(int number) {
    if (number == currentTierNumber) return;
    // Throws for a number outside the list, before anything has changed.
    AchievementTierBase& tier = *tiers.at(number);
    currentTierNumber = number;
    Log::InfoFormat("Current tier of achievement {0} changed to {1}.", Identifier(), tier.Identifier());
    payout = tier.rewardsComponent->AllAwaitingRewardsAcquired.Add(
        {this, &Achievement::OnTierAllAwaitingRewardsAcquired});
    CurrentTierChanged.Raise(*this, tier);
}

void Achievement::TierOnCompleted(IMission& completed) {
    auto& tier = static_cast<AchievementTierBase&>(completed);
    CurrentTierCompleted.Raise(*this, tier);
    int index = tier.IndexInAchievement();
    Ref<AchievementTierBase> next = GetTier(index + 1);
    if (!next) return;
    // Has to come before the next tier completes. If tiers 0 and 1 are both fulfilled, 0 moves the
    // number to 1, and the nested call for tier 1 then finds itself current and moves it to 2.
    if (index == currentTierNumber && !IsTierActive(tier)) SetCurrentTierNumber(index + 1);
    // Refused unless its objectives allow it; a tier that was fulfilled early was waiting for this
    // call.
    next->Complete();
}

void Achievement::OnTierAllAwaitingRewardsAcquired(IMission&) {
    // Passes over tiers that finished and were paid meanwhile, and stops at the last one. If tier
    // 0 is paid while tier 1 is done without rewards, the number goes from 0 through 1 to 2.
    while (!IsTierActive(*CurrentTier()) && currentTierNumber + 1 < TiersCount())
        SetCurrentTierNumber(currentTierNumber + 1);
}

} // namespace Nembrio::Missions::Achievements
