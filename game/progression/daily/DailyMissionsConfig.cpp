/*
 * Describes the fields of the daily mission config and works out what a mission asks and pays.
 * DrawQuantity draws the amount to do, and GetRewardAmount then places that amount on the reward
 * range, so a harder draw pays more. Generate separately gives the id of the currency, either a
 * fixed one or one made up for a random part.
 */
#include "game/progression/daily/DailyMissionsConfig.h"

#include "engine/base/Random.h"
#include "framework/core/logging/Log.h"
#include "game/progression/crates/ItemGenerator.h"

#include <cmath>

namespace DailyMissions {

using namespace engine;
using Nembrio::Log;
using Nembrio::Config::ConfigNode;

DESCRIBE(IDailyReward) {}
DESCRIBE(DailyRewardCurrency) {
    c.Base<IDailyReward>().FIELD(rewardedCurrencyId);
}
DESCRIBE(DailyRewardRandomParts) {
    c.Base<IDailyReward>().FIELD(partType).FIELD(partRarity);
}
DESCRIBE(DailyMissionSetting) {
    c.FIELD(key).FIELD(message).FIELD(inGroupProbability).FIELD(objectiveQuantityAll);
    c.FIELD(objectiveQuantityMin).FIELD(objectiveQuantityMax).FIELD(rewardQuantityMin);
    c.FIELD(rewardQuantityMax).FIELD(roundNumberToNearest).FIELD(useTimer).FIELD(useDistance);
    c.FIELD(useSpecialLabel).FIELD(rewards);
}
DESCRIBE(DailyMissionGroup) {
    c.FIELD(ID).FIELD(groupProbability).FIELD(dailyMissions);
}
DESCRIBE(DailyMissionsConfig) {
    c.Base<ConfigNode>().FIELD(dailyMissionsGroups);
}
DESCRIBE(DailyMissionsIconsConfig) {
    c.Base<ConfigNode>();
    c.FIELD(labelInProgress).FIELD(labelToClaim).FIELD(labelClaimed).FIELD(labelCompleteAll).FIELD(symbols);
}
DESCRIBE(DailyMissionsImportConfig) {
    c.Base<ConfigNode>().FIELD(Description).FIELD(Group).FIELD(ObjectiveType).FIELD(ObjectiveQuantity);
    c.FIELD(GroupProbability).FIELD(InGroupProbability).FIELD(Reward1Name).FIELD(Reward1Amount);
    c.FIELD(RoundTo);
}

std::string DailyRewardCurrency::Generate() const {
    Log::InfoFormat("<color=lime> Daily reward generated: {0}</color>", rewardedCurrencyId);
    return rewardedCurrencyId;
}

std::string DailyRewardRandomParts::Generate() const {
    // The id is the rarity, an underscore and the random item. Currency is not a part and gives
    // the empty id, after a warning.
    if (partType != Lotmark::ItemType::Currency)
        return partRarity + "_" + Lotmark::ItemGenerator::GetRandomItem(partType, partRarity);
    Log::Warning(
        "LootType.Currency type is not valid for dailyRewardRandomParts, use DailyRewardCurrency instead.");
    return "";
}

int DailyMissionSetting::DrawQuantity() const {
    int step = roundNumberToNearest;
    if (step <= 1) return Random::Shared().RangeInclusive(objectiveQuantityMin, objectiveQuantityMax);
    // The division rounds up and the range leaves out its end. From 10 to 30 in steps of 5 there
    // are (20 + 4) / 5 = 4 choices: 10, 15, 20 and 25. Steps count from the minimum, so 7 is
    // followed by 12, not by 10.
    int choices = (objectiveQuantityMax - objectiveQuantityMin + step - 1) / step;
    return objectiveQuantityMin + step * Random::Shared().Range(0, choices);
}

int DailyMissionSetting::GetRewardAmount(int quantity) const {
    // The comma logs the reason first and then yields 0, so that a bad setting pays nothing.
    auto refuse = [](const char* why) { return Log::Error(why), 0; };
    int quantities = objectiveQuantityMax - objectiveQuantityMin;
    int amounts = rewardQuantityMax - rewardQuantityMin;
    // Here there is no range to place the quantity on, and the minimum is the whole reward. It
    // also keeps a fixed quantity away from the division below.
    if (objectiveQuantityAll || (quantities == 0 && amounts == 0)) return rewardQuantityMin;
    if (quantities == 0)
        return refuse("Daily mission objective quantity min/max are equal, but reward min/max are not.");
    if (objectiveQuantityMin < 0 || quantities < 0)
        return refuse("Daily mission objective quantity is invalid.");
    // A range of quantities with one fixed reward is refused as well, since amounts is then 0.
    if (rewardQuantityMin < 0 || amounts <= 0) return refuse("Daily mission reward quantity is invalid.");
    float percent = float(quantity - objectiveQuantityMin) * 100 / float(quantities);
    // Rounds up to a whole reward. For quantities 10 to 40 and rewards 5 to 10, a quantity of 20
    // is 33.3 percent of the way, which gives 1.67 + 5 = 6.67 and pays 7.
    return int(std::ceil(percent * float(amounts) / 100 + float(rewardQuantityMin)));
}

} // namespace DailyMissions
