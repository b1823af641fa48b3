#pragma once

#include "game/garage/crafting/CraftingNode.h"
#include "game/progression/crates/GenericItem.h"

namespace DailyMissions {

// Chooses the currency in which a daily mission pays.
class IDailyReward : public engine::Described {
    DESCRIBED(IDailyReward)

public:
    virtual std::string Generate() const = 0; // empty for none
};

class DailyRewardCurrency final : public IDailyReward {
    DESCRIBED(DailyRewardCurrency)

public:
    std::string rewardedCurrencyId;

    std::string Generate() const override;
};

class DailyRewardRandomParts final : public IDailyReward {
    DESCRIBED(DailyRewardRandomParts)

public:
    Lotmark::ItemType partType = Lotmark::ItemType::RandomCraftingPart;
    std::string partRarity;

    std::string Generate() const override;
};

// What one kind of mission asks and pays. The pay grows with the quantity, so its two bounds are equal
// exactly when those of the quantity are.
struct DailyMissionSetting {
    std::string key;     // the described name of the kind; only its first setting counts
    std::string message; // the key of the title
    float inGroupProbability = 0;
    bool objectiveQuantityAll = false; // the kind works the quantity out
    int objectiveQuantityMin = 0;
    int objectiveQuantityMax = 0;
    int rewardQuantityMin = 0;
    int rewardQuantityMax = 0;
    int roundNumberToNearest = 0; // the step of the quantity; with one, the largest is never drawn
    bool useTimer = false;
    bool useDistance = false;                       // the quantity is in kilometres
    bool useSpecialLabel = false;                   // starts after the others, and has a panel of its own
    std::vector<engine::Ref<IDailyReward>> rewards; // the first counts

    int DrawQuantity() const;
    int GetRewardAmount(int quantity) const; // 0 and an error when the bounds make no sense
};

// Missions of which a day brings one at most.
struct DailyMissionGroup {
    std::string ID;
    float groupProbability = 0; // 1: every day
    std::vector<DailyMissionSetting> dailyMissions;
};

class DailyMissionsConfig final : public Lotmark::Garage::CraftingNode<DailyMissionsConfig> {
    DESCRIBED(DailyMissionsConfig)

public:
    static constexpr std::string_view configKey = "DailyMissionsConfigKey";

    std::vector<DailyMissionGroup> dailyMissionsGroups;
};

// The grounds and symbols of the window's panels.
class DailyMissionsIconsConfig final : public Lotmark::Garage::CraftingNode<DailyMissionsIconsConfig> {
    DESCRIBED(DailyMissionsIconsConfig)

public:
    static constexpr std::string_view configKey = "DailyMissionsIconsConfigKey";

    std::string labelInProgress, labelToClaim, labelClaimed, labelCompleteAll;
    engine::OrderedMap<std::string, std::string> symbols; // by the key of a mission's text
};

// The columns of the designers' sheet. The game accepts them and reads none.
class DailyMissionsImportConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(DailyMissionsImportConfig)

public:
    std::vector<std::string> Description, Group, ObjectiveType, ObjectiveQuantity, GroupProbability,
        InGroupProbability, Reward1Name, Reward1Amount, RoundTo;

    std::string Key() const override { return "DailyMissionsImportConfigKey"; }
};

} // namespace DailyMissions
