#pragma once

#include "framework/missions/ChallengesComponent.h"
#include "framework/missions/requirements/RequirementsComponent.h"

// The components of a generated mission. Each is filled once, before its mission is initialised, and with
// copies: what it does to them never reaches the template.
namespace Lotmark {

// Objectives whose time limits depend on the medal.
class GeneratedObjectivesComponent : public Nembrio::Missions::ObjectivesComponent {
    DESCRIBED(GeneratedObjectivesComponent)

public:
    void CreateObjectives(const std::vector<engine::Ref<Nembrio::Missions::ObjectiveBase>>& objectivesToSet);
    void UpdateTimeObjective(int challengeIndex);

    static float CalculateTimeLimitMultiplier(int challengeIndex); // 0 is bronze, 2 gold
    static std::string GetAtIndexOrLast(const std::vector<std::string>& list, std::size_t index,
                                        std::string defaultValue);
};

// Requirements that know which mission they are for.
class GeneratedRequirementsComponent : public Nembrio::Missions::RequirementsComponent {
    DESCRIBED(GeneratedRequirementsComponent)

public:
    void
    CreateRequirements(const std::vector<engine::Ref<Nembrio::Missions::RequirementBase>>& requirementsToSet,
                       const std::string& missionID);
};

// Medals or places. A challenge gets its times and pay where its own components are the generated kinds.
class GeneratedChallengesComponent : public Nembrio::Missions::ChallengesComponent {
    DESCRIBED(GeneratedChallengesComponent)

public:
    void CreateChallenges(const std::vector<engine::Ref<Nembrio::Missions::ChallengeBase>>& challengesToSet,
                          bool isMultiplayer);

private:
    void UpdateChallenges(bool isMultiplayer);
};

// The names of rewards in the tables.
struct GeneratedRewardNames {
    static constexpr std::string_view CASH_CURRENCY = "Gold";
    static constexpr std::string_view SOCIAL_POINTS = "SocialPoints";
    static constexpr std::string_view RANDOM_CARGO_CRATE = "RandomCargoCrate";
    static constexpr std::string_view RANDOM_SOCIAL_CRATE = "RandomSocialCrate";
};

// Pays what the table says, which replaces an amount of the same currency. It takes no crates from there.
class GeneratedRewardsComponent : public Nembrio::Missions::RewardsComponent {
    DESCRIBED(GeneratedRewardsComponent)

public:
    using Rewarded = std::vector<engine::Ref<Nembrio::Missions::RewardBase>>;

    void CreateRewards(const Rewarded& rewardsToSet);
    void CreateRewardsFromConfig(bool isMultiplayer, int challengeIndex, const Rewarded& rewardsToSet);
};

// Pays what the table says to who has lost, crates too.
class GeneratedRewardsAfterFailComponent : public Nembrio::Missions::RewardsAfterFailComponent {
    DESCRIBED(GeneratedRewardsAfterFailComponent)

public:
    void CreateRewardsFromConfig(bool isMultiplayer, int challengeIndex);
};

} // namespace Lotmark
