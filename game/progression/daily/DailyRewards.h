#pragma once

#include "engine/base/Color.h"
#include "framework/core/services/RunningService.h"
#include "game/flow/states/WindowPrompt.h"
#include "game/garage/crafting/CraftingNode.h"
#include "game/progression/crates/GenericItem.h"

namespace DailyRewards {

class DailyRewardsConfig final : public Lotmark::Garage::CraftingNode<DailyRewardsConfig> {
    DESCRIBED(DailyRewardsConfig)

public:
    static constexpr std::string_view configKey = "DailyRewardsConfigKey";

    std::vector<engine::Ref<Lotmark::GenericItem>> dailyRewards; // one for each day of the cycle
    int maxHistoryRewardsCount = 0;                              // days shown before today
    int maxNextRewardsCount = 0;                                 // and after it
    engine::Color claimed, toClaim, toBeClaimed;

    // Of the designers' sheet. The game accepts them and reads none.
    std::vector<int> Day;
    std::vector<std::string> RewardName;
    std::vector<int> RewardAmount;
    bool doNotUpdateFromSheets = false;

    int CalculateIndex(int configDayID, int offset) const; // so many days on, round the cycle
};

// Where the player is in the cycle. It moves with claims, not with the calendar.
class RewardDayData final : public engine::Described {
    DESCRIBED(RewardDayData)

public:
    int configDayID = 0;   // the reward to claim next
    int dayCounter = 0;    // claims so far
    int historyAmount = 0; // claimed days that are shown

    void Increase();
};

class RewardHistoryData final : public engine::Described {
    DESCRIBED(RewardHistoryData)

public:
    int configDayID = 0;
    engine::Ref<Lotmark::GenericItem> item = engine::Make<Lotmark::GenericItem>(); // as it was paid
};

// A gift for each day on which the player comes back.
class DailyRewards final : public Nembrio::RunningService<DailyRewards> {
    DESCRIBED(DailyRewards)

public:
    using Item = engine::Ref<Lotmark::GenericItem>;

    // Called whenever the driving begins; a reward that is still due is offered again.
    static void InitDailyRewards();
    static void PromptDailyRewards(); // a day has ended; the very first one brings nothing
    static void PromptNext();         // after a claim: midnight may have come while the window was open
    static void DebugPromptDailyRewards();

    static engine::Ref<RewardDayData> Today();
    // Pays today's reward unless that has been done, and answers it. A random part keeps its type.
    static Item CreditToday();
    static void AddToHistory(const Item& item);  // the claim: the cycle moves on
    static Item GetFromHistory(int configDayID); // none and an error when it is not there

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    static void PromptIfDue();

    Lotmark::WindowPrompt prompt{"DailyRewardsWindow"};
    engine::Subscription dayEnds;
};

} // namespace DailyRewards
