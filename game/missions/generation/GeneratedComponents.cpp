/*
 * Fills a generated mission's components with copies of configured parts and then adjusts those
 * copies from tables. The challenges tie it together: CreateChallenges copies them, and
 * UpdateChallenges walks them in order, so that a challenge's position picks both its time
 * multiplier and its pay. Normal pay merges the table's amounts into the rewards already there,
 * while pay after a failure is built from the table alone.
 */
#include "game/missions/generation/GeneratedComponents.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/Json.h"
#include "framework/missions/rewards/StoreRewards.h"
#include "game/missions/generation/GeneratedMissionsTables.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/LootCrateRewards.h"
#include "game/missions/objectives/LotmarkTargetTimeObjective.h"
#include "game/missions/requirements/PlayerCountRequirement.h"

namespace Lotmark {

using namespace engine;
using namespace Nembrio::Missions;
using Nembrio::Log;

DESCRIBE(GeneratedObjectivesComponent) {
    c.Base<ObjectivesComponent>();
}
DESCRIBE(GeneratedRequirementsComponent) {
    c.Base<RequirementsComponent>();
}
DESCRIBE(GeneratedChallengesComponent) {
    c.Base<ChallengesComponent>();
}
DESCRIBE(GeneratedRewardsComponent) {
    c.Base<RewardsComponent>();
}
DESCRIBE(GeneratedRewardsAfterFailComponent) {
    c.Base<RewardsAfterFailComponent>();
}

namespace {

using RewardEntry = GeneratedMissionsRewardsData::Entry;

// With all that the configuration said of them, and nothing that has happened to them since.
template <class T>
std::vector<Ref<T>> CopiesOf(const std::vector<Ref<T>>& parts) {
    using Nembrio::Serialization::Json;
    // Writing the parts out and reading them back gives deep copies, so a time limit or an amount
    // changed later does not reach the source. The parts must therefore be of types that Json can
    // write and read back.
    return *Json::DeserializeFromString<std::vector<Ref<T>>>(Json::SerializeToString(parts));
}

// None unless the entry is an amount of a currency.
Ref<Presets::CurrencyReward> CurrencyRewardOf(const RewardEntry& entry) {
    std::optional<int> amount = ParseInt(entry.amount);
    bool isCurrency = entry.name == GeneratedRewardNames::CASH_CURRENCY ||
                      entry.name == GeneratedRewardNames::SOCIAL_POINTS;
    if (!isCurrency || !amount) return nullptr;
    auto reward = Make<Presets::CurrencyReward>();
    // The name in the table serves directly as the currency's id, so the two must stay spelled
    // alike.
    reward->rewardedCurrencyId = entry.name;
    reward->rewardedCurrencyAmount = *amount;
    return reward;
}

// Gives none for a name other than the two crates. The entry's amount is not read: one entry makes
// one crate.
Ref<RewardBase> CrateRewardOf(const RewardEntry& entry) {
    using enum RandomLootCrateReward::CrateType;
    bool isCargo = entry.name == GeneratedRewardNames::RANDOM_CARGO_CRATE;
    if (!isCargo && entry.name != GeneratedRewardNames::RANDOM_SOCIAL_CRATE) return nullptr;
    auto reward = Make<RandomLootCrateReward>();
    reward->crateType = isCargo ? Cargo : Social;
    return reward;
}

} // namespace

void GeneratedObjectivesComponent::CreateObjectives(const std::vector<Ref<ObjectiveBase>>& objectivesToSet) {
    for (const Ref<ObjectiveBase>& objective : CopiesOf(objectivesToSet)) AddObjective(objective);
}

void GeneratedObjectivesComponent::UpdateTimeObjective(int challengeIndex) {
    // Scales the limit in place, so each further call scales it again: 100 with a multiplier of
    // 1.2 becomes 120, and 144 after a second call.
    for (const auto& objective : GetObjectives<LotmarkTargetTimeObjective>())
        objective->timeLimit *= CalculateTimeLimitMultiplier(challengeIndex);
}

float GeneratedObjectivesComponent::CalculateTimeLimitMultiplier(int challengeIndex) {
    using Times = GeneratedMissionsTimesConfigNode;
    Ref<Times> times = Core::Config()->GetDeserializedPropertyTree<Times>(Times::configKey);
    // Without the configuration, or for a place beyond the three medals, the multiplier of 1
    // leaves the limit as it is.
    if (!times || challengeIndex < 0 || challengeIndex > 2) return 1;
    const std::vector<std::string>& column = challengeIndex == 0   ? times->BronzeTimeMultiplier
                                             : challengeIndex == 1 ? times->SilverTimeMultiplier
                                                                   : times->GoldTimeMultiplier;
    // The row is the number of completed standard missions, so the multiplier follows the player's
    // progress. Text that is not a number counts as 1.
    return ParseFloat(GetAtIndexOrLast(column, LevelsConfigHelper::CountCompletedStandardMissions(), "1"))
        .value_or(1);
}

std::string GeneratedObjectivesComponent::GetAtIndexOrLast(const std::vector<std::string>& list,
                                                           std::size_t index, std::string defaultValue) {
    // The empty list has to be caught first, since size() - 1 would wrap around to a huge index.
    // With three values, index 5 becomes 2 and gives the last one.
    return list.empty() ? defaultValue : list[std::min(index, list.size() - 1)];
}

void GeneratedRequirementsComponent::CreateRequirements(
    const std::vector<Ref<RequirementBase>>& requirementsToSet, const std::string& missionID) {
    for (const Ref<RequirementBase>& requirement : CopiesOf(requirementsToSet)) {
        // The id is written to the copy alone, so one configured requirement can serve several
        // missions.
        if (auto players = As<PlayerCountRequirement>(requirement)) players->missionID = missionID;
        AddRequirement(requirement);
    }
}

void GeneratedChallengesComponent::CreateChallenges(const std::vector<Ref<ChallengeBase>>& challengesToSet,
                                                    bool isMultiplayer) {
    for (const Ref<ChallengeBase>& challenge : CopiesOf(challengesToSet)) AddChallenge(challenge);
    // Has to come after the copying, because it changes the challenges that this component now
    // holds.
    UpdateChallenges(isMultiplayer);
}

void GeneratedChallengesComponent::UpdateChallenges(bool isMultiplayer) {
    // The index counts challenges of other kinds too, so the medal depends on position alone: the
    // second challenge gets silver times even if the first has no generated components.
    for (int index = 0; const Ref<ChallengeBase>& challenge : GetChallenges<ChallengeBase>()) {
        if (auto pay = As<GeneratedRewardsComponent>(challenge->rewardsComponent))
            pay->CreateRewardsFromConfig(isMultiplayer, index, pay->Rewards());
        if (auto goals = As<GeneratedObjectivesComponent>(challenge->objectivesComponent))
            goals->UpdateTimeObjective(index);
        ++index;
    }
}

void GeneratedRewardsComponent::CreateRewards(const Rewarded& rewardsToSet) {
    // The copies are finished before the assignment, so the component's own rewards may be passed
    // in, as UpdateChallenges does.
    rewards = CopiesOf(rewardsToSet);
}

void GeneratedRewardsComponent::CreateRewardsFromConfig(bool isMultiplayer, int challengeIndex,
                                                        const Rewarded& rewardsToSet) {
    Log::InfoFormat("on {0} rewards amount before: {1}", Identifier(), rewards.size());
    CreateRewards(rewardsToSet);
    Log::InfoFormat("on {0} rewards amount after: {1}", Identifier(), rewards.size());
    for (const RewardEntry& entry : GeneratedMissionsRewardsData::RewardsFor(isMultiplayer, challengeIndex)) {
        Ref<Presets::CurrencyReward> configured = CurrencyRewardOf(entry);
        if (!configured) continue;
        // Looked up afresh for each entry, so a currency that the table names twice finds the
        // reward added the first time, and the later amount holds.
        auto present = GetRewards<Presets::CurrencyReward>();
        auto same = std::ranges::find_if(
            present, [&](const auto& one) { return one->rewardedCurrencyId == entry.name; });
        Ref<Presets::CurrencyReward> reward = same == present.end() ? configured : *same;
        // Replaces and does not add up: 100 already present and 250 in the table pay 250. For a
        // newly made reward this changes nothing.
        reward->rewardedCurrencyAmount = configured->rewardedCurrencyAmount;
        reward->SetIdentifier(Identifier() + entry.name);
        // A reward that was found is in the list already; adding it again would pay it twice.
        if (reward == configured) AddReward(reward);
    }
}

void GeneratedRewardsAfterFailComponent::CreateRewardsFromConfig(bool isMultiplayer, int challengeIndex) {
    // Starting from an empty list keeps a repeated call from doubling the pay.
    rewards.clear();
    for (const RewardEntry& entry : GeneratedMissionsRewardsData::RewardsFor(isMultiplayer, challengeIndex)) {
        Ref<RewardBase> reward = CurrencyRewardOf(entry);
        // A currency whose amount cannot be read also gets here, but its name matches no crate, so
        // the entry is skipped.
        if (!reward) reward = CrateRewardOf(entry);
        if (!reward) continue;
        reward->acquiresPermanently = true;
        reward->SetIdentifier(Identifier() + entry.name);
        AddReward(reward);
    }
}

} // namespace Lotmark
