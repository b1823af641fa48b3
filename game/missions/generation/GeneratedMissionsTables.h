#pragma once

#include "framework/core/config/ConfigNode.h"

// What generated missions ask and pay. Each field is a column of a designer's sheet, with a row for each
// number of career missions that the player has won.
namespace Lotmark {

// By what the time limits of a template's challenges are multiplied. Beyond a column's end its last row
// holds.
class GeneratedMissionsTimesConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(GeneratedMissionsTimesConfigNode)

public:
    static constexpr const char* configKey = "lotmark_GeneratedMissionsTimes";

    std::vector<std::string> GoldTimeMultiplier, SilverTimeMultiplier, BronzeTimeMultiplier;

    std::string Key() const override { return configKey; }
};

// A table with up to three rewards for each challenge. Beyond a column's end it pays nothing.
class GeneratedMissionsRewardsData : public Nembrio::Config::ConfigNode {
    DESCRIBED(GeneratedMissionsRewardsData)

public:
    using Column = std::vector<std::string>;
    struct Entry {
        std::string name;
        std::string amount;
    };

    // From the right table, for the player as far as he has come.
    static std::vector<Entry> RewardsFor(bool isMultiplayer, int challengeIndex);

private:
    virtual std::vector<Entry> Rewards(int challengeIndex, std::size_t step) const = 0;
};

// For bronze, silver and gold.
class GeneratedSingleplayerMissionsRewardsData : public GeneratedMissionsRewardsData {
    DESCRIBED(GeneratedSingleplayerMissionsRewardsData)

public:
    static constexpr const char* configKey = "lotmark_SPGeneratedRewardsData";

    Column ThreeStarsRewardName_1, ThreeStarsRewardAmount_1;
    Column ThreeStarsRewardName_2, ThreeStarsRewardAmount_2;
    Column ThreeStarsRewardName_3, ThreeStarsRewardAmount_3;
    Column TwoStarsRewardName_1, TwoStarsRewardAmount_1;
    Column TwoStarsRewardName_2, TwoStarsRewardAmount_2;
    Column TwoStarsRewardName_3, TwoStarsRewardAmount_3;
    Column OneStarRewardName_1, OneStarRewardAmount_1;
    Column OneStarRewardName_2, OneStarRewardAmount_2;
    Column OneStarRewardName_3, OneStarRewardAmount_3;

    std::string Key() const override { return configKey; }

private:
    std::vector<Entry> Rewards(int challengeIndex, std::size_t step) const override;
};

// For the four places of a joint mission.
class GeneratedMultiplayerMissionsRewardsData : public GeneratedMissionsRewardsData {
    DESCRIBED(GeneratedMultiplayerMissionsRewardsData)

public:
    static constexpr const char* configKey = "lotmark_MPGeneratedRewardsData";

    Column FirstPlaceRewardName_1, FirstPlaceRewardAmount_1;
    Column FirstPlaceRewardName_2, FirstPlaceRewardAmount_2;
    Column FirstPlaceRewardName_3, FirstPlaceRewardAmount_3;
    Column SecondPlaceRewardName_1, SecondPlaceRewardAmount_1;
    Column SecondPlaceRewardName_2, SecondPlaceRewardAmount_2;
    Column SecondPlaceRewardName_3, SecondPlaceRewardAmount_3;
    Column ThirdPlaceRewardName_1, ThirdPlaceRewardAmount_1;
    Column ThirdPlaceRewardName_2, ThirdPlaceRewardAmount_2;
    Column ThirdPlaceRewardName_3, ThirdPlaceRewardAmount_3;
    Column FourthPlaceRewardName_1, FourthPlaceRewardAmount_1;
    Column FourthPlaceRewardName_2, FourthPlaceRewardAmount_2;
    Column FourthPlaceRewardName_3, FourthPlaceRewardAmount_3;

    std::string Key() const override { return configKey; }

private:
    std::vector<Entry> Rewards(int challengeIndex, std::size_t step) const override;
};

} // namespace Lotmark
