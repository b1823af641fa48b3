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
};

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
    constexpr float wholeAfter = 30, mostBefore = 0.5f; // seconds
    auto chase = MissionFacts::Chase(mission);
    const float seconds = SecondsOfRound();
    if (seconds >= wholeAfter || (chase && chase->Hits() > 0)) return 1;
    return mostBefore * seconds / wholeAfter;
}

} // namespace

void JointPay::Weigh(const LotmarkMission& mission) {
    Restore();
    const float share = ShareOf(mission);
    if (share >= 1) return;
    auto payers = mission.GetComponents<RewardsComponentBase>();
    for (const auto& challenge : MissionFacts::Challenges(mission))
        payers.push_back(challenge->rewardsComponent);
    for (const auto& payer : payers) {
        for (const auto& reward : payer->GetRewards<CurrencyReward>()) {
            const int whole = reward->rewardedCurrencyAmount;
            reduced.push_back({reward, whole});
            reward->rewardedCurrencyAmount = std::max(int(share * float(whole)), 1);
        }
    }
}

void JointPay::Restore() {
    for (const auto& [reward, wholeAmount] : std::exchange(reduced, {}))
        reward->rewardedCurrencyAmount = wholeAmount;
}

} // namespace Lotmark
