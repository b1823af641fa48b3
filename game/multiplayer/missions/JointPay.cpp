/*
 * Cuts the money of a joint mission that ended early, and puts it back for the next run. Weigh
 * works out a share from 0 to 1, notes the amounts of each currency reward in reduced, and lets
 * Multiply scale them in place. The rewards are the mission's own objects, so the cut stays in
 * them until Restore writes the noted amounts back.
 */
#include "game/multiplayer/missions/JointPay.h"

#include "framework/missions/rewards/RewardsComponent.h"
#include "framework/missions/rewards/StoreRewards.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/multiplayer/missions/MissionLeaderboard.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Missions::RewardsComponentBase;
using Nembrio::Missions::Presets::CurrencyReward;

struct JointPay::Reduced {
    Ref<CurrencyReward> reward;
    int wholeAmount;
    bool isGivenOnce;
};

// Defined here because the vector needs the whole of Reduced, which the header merely names.
JointPay::JointPay() = default;
JointPay::~JointPay() = default;

namespace {

// That of its winner, or whoever arrives later would get more.
float SecondsOfRound() {
    float seconds = SharedProperties::ElapsedTime()->Value();
    for (const auto& each : MissionLeaderboard::Contestants())
        seconds = std::min(seconds, each->timeOnLastPoint);
    return seconds;
}

float ShareOf(const LotmarkMission& mission) {
    // Below 30 seconds the share grows with the time towards one half: 15 seconds give 0.5 * 15 /
    // 30 = 0.25. At 30 it jumps to 1.
    constexpr float wholeAfter = 30, mostBefore = 0.5f; // seconds
    if (mission.HasGivenUp()) return 0;
    auto chase = MissionFacts::Chase(mission);
    const float seconds = SecondsOfRound();
    if (seconds >= wholeAfter || (chase && chase->Hits() > 0)) return 1;
    return mostBefore * seconds / wholeAfter;
}

std::vector<Ref<CurrencyReward>> AllMoneyOf(const LotmarkMission& mission) {
    auto payers = mission.GetComponents<RewardsComponentBase>();
    for (const auto& challenge : MissionFacts::Challenges(mission))
        payers.push_back(challenge->rewardsComponent);
    std::vector<Ref<CurrencyReward>> money;
    for (const auto& payer : payers)
        std::ranges::copy(payer->GetRewards<CurrencyReward>(), std::back_inserter(money));
    return money;
}

} // namespace

void JointPay::Multiply(const LotmarkMission& mission, float factor) {
    // Rounded up, so a small share of a small amount still pays: 0.25 of 10 gives 3. A share of 0
    // gives 0.
    for (const Ref<CurrencyReward>& reward : AllMoneyOf(mission))
        reward->rewardedCurrencyAmount = int(std::ceil(factor * float(reward->rewardedCurrencyAmount)));
}

// Who gets nothing keeps what is given only once for another time.
void JointPay::Weigh(const LotmarkMission& mission) {
    // Starts from the whole amounts, so that two weighings in a row don't cut twice.
    Restore();
    const float share = ShareOf(mission);
    if (share >= 1) return;
    for (const Ref<CurrencyReward>& reward : AllMoneyOf(mission)) {
        reduced.push_back({reward, reward->rewardedCurrencyAmount, reward->acquiresPermanently});
        if (share == 0) reward->acquiresPermanently = false;
    }
    Multiply(mission, share);
}

void JointPay::Restore() {
    // The list is emptied first, so a second call finds nothing to put back.
    for (const auto& [reward, wholeAmount, isGivenOnce] : std::exchange(reduced, {})) {
        reward->rewardedCurrencyAmount = wholeAmount;
        reward->acquiresPermanently = isGivenOnce;
    }
}

} // namespace Lotmark
