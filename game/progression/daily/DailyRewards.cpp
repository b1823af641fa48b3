/*
 * Keeps the player's place in the reward cycle in the local save and decides when the window is
 * requested. The end of a day sets a due flag. The first drawing of today's card turns that flag
 * into a credited item, which is paid and saved at once. The claim files the item in the history,
 * moves the cycle on by one day and clears the credit. Flag and credit are both stored, so
 * InitDailyRewards can offer an open reward again.
 */
#include "game/progression/daily/DailyRewards.h"

#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"
#include "game/common/properties/PropertiesConfigNode.h"
#include "game/common/util/AppTime.h"
#include "game/progression/daily/DailyRewardsWindow.h"
#include "game/progression/goals/SavedRecord.h"
#include "game/store/DisplayCurrencyCount.h"
#include "game/ui/windows/UIWindowsManager.h"

namespace DailyRewards {

using namespace engine;
using Nembrio::Log;

DESCRIBE(DailyRewardsConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(Day).FIELD(RewardName).FIELD(RewardAmount);
    c.FIELD(doNotUpdateFromSheets).FIELD(dailyRewards).FIELD(maxHistoryRewardsCount);
    c.FIELD(maxNextRewardsCount).FIELD(claimed).FIELD(toClaim).FIELD(toBeClaimed);
}
DESCRIBE(RewardDayData) {
    c.FIELD(configDayID).FIELD(dayCounter).FIELD(historyAmount);
}
DESCRIBE(RewardHistoryData) {
    c.FIELD(configDayID).FIELD(item);
}
DESCRIBE(DailyRewards) {
    c.Base<Nembrio::CoreService>();
}

namespace {

template <class T>
Ref<Nembrio::SmartProperty<T>> KeptLocally(std::string_view key) {
    return Core::Data()->GetProperty<T>(key, T(), Core::Data()->DefaultLocalContainerKey());
}

// A day has brought one that no window has shown yet.
auto RewardIsDue() {
    return KeptLocally<bool>("DailyRewardsDue");
}

// Between the first showing and the claim.
auto CreditedReward() {
    return KeptLocally<DailyRewards::Item>("DailyRewardsCreditedItem");
}

auto HistoryItems() {
    return Lotmark::SavedRecord<std::vector<Ref<RewardHistoryData>>>("DailyRewardsHistory");
}

} // namespace

// The % operator keeps the sign of its left side, so each remainder lies above -days, and adding 2
// * days makes the sum positive. With 7 days, index 1 and offset -3 give 1 - 3 + 14 = 12, and so
// 5. Without any days the plain sum is answered, which is no valid index.
int DailyRewardsConfig::CalculateIndex(int configDayID, int offset) const {
    int days = int(dailyRewards.size());
    return days > 0 ? (configDayID % days + offset % days + 2 * days) % days : configDayID + offset;
}

// The index wraps round while dayCounter runs on. In a cycle of 7, index 6 with counter 6 becomes
// index 0 with counter 7, and the card then reads day 8.
void RewardDayData::Increase() {
    Ref<DailyRewardsConfig> config = DailyRewardsConfig::Read();
    configDayID = config->CalculateIndex(configDayID, 1);
    ++dayCounter;
    historyAmount = std::min(historyAmount + 1, config->maxHistoryRewardsCount);
}

void DailyRewards::InitDailyRewards() {
    Log::Info("<color=orange> DailyRewards init </color>");
    KeptLocally<bool>(Lotmark::PropertiesConfigNode::dailyRewardsCycleStartedKey)->SetValue(true);
    Current().dayEnds = Lotmark::Misc::AppTime::OnDayEnded.Add(&PromptDailyRewards);
    PromptIfDue();
}

// The last game may have ended before the claim.
void DailyRewards::Initialize() {
    // A credited amount is already in the store's balance, so it is held back again here until the
    // claim calls ShowAll.
    if (Item credited = CreditedReward()->Value())
        Lotmark::DisplayCurrencyCount::HoldBack(credited->currency, credited->amount);
}

void DailyRewards::Deinitialize() {
    dayEnds.End();
    prompt.Cancel();
    Lotmark::DisplayCurrencyCount::ShowAll();
}

// The due mark is a flag and not a count: several days that end without a claim still bring one
// reward.
void DailyRewards::PromptDailyRewards() {
    auto firstDayCompleted = KeptLocally<bool>("DailyRewardsFirstDayCompleted");
    if (!firstDayCompleted->Value()) return firstDayCompleted->SetValue(true);
    RewardIsDue()->SetValue(true);
    PromptIfDue();
}

void DailyRewards::PromptIfDue() {
    if ((RewardIsDue()->Value() || CreditedReward()->Value()) &&
        !DailyRewardsConfig::Read()->dailyRewards.empty())
        Current().prompt.Request();
}

// A credit that is still there means that the window was hidden without a claim. It is not
// requested again at once, but waits for the next day's end or the next InitDailyRewards.
void DailyRewards::PromptNext() {
    if (!CreditedReward()->Value()) PromptIfDue();
}

void DailyRewards::DebugPromptDailyRewards() {
    if (!DailyRewardsConfig::Read()->dailyRewards.empty())
        Lotmark::UIWindowsManager::ShowWindow<DailyRewardsWindow>();
}

Ref<RewardDayData> DailyRewards::Today() {
    Ref<DailyRewardsConfig> config = DailyRewardsConfig::Read();
    Ref<RewardDayData> today = Lotmark::SavedRecord<RewardDayData>("DailyRewardsData");
    // The saved index may come from a longer cycle. A saved 9 with 7 configured days becomes 2,
    // which keeps the lookups in dailyRewards within range.
    today->configDayID = config->CalculateIndex(today->configDayID, 0);
    today->historyAmount = std::max(std::min(today->historyAmount, config->maxHistoryRewardsCount), 0);
    return today;
}

// May be called on each redraw: while a credit exists it is answered as it is, and nothing is
// paid. A new reward is a copy, because TryGenerateCurrency changes it and the configured item
// must stay as it is.
DailyRewards::Item DailyRewards::CreditToday() {
    if (Item credited = CreditedReward()->Value()) return credited;
    auto reward =
        Make<Lotmark::GenericItem>(*DailyRewardsConfig::Read()->dailyRewards.at(Today()->configDayID));
    if (reward->type != Lotmark::ItemType::Currency) reward->TryGenerateCurrency(true);
    CreditedReward()->SetValue(reward);
    RewardIsDue()->SetValue(false);
    Lotmark::DisplayCurrencyCount::HoldBack(reward->currency, reward->amount);
    Core::Store()->AddCurrency(reward->currency, reward->amount);
    // Saves the credit mark and the money together. If one were saved without the other, a game
    // that ended here could pay twice or not at all.
    Core::Data()->SaveAllImmediately();
    return reward;
}

void DailyRewards::AddToHistory(const Item& item) {
    auto record = Make<RewardHistoryData>();
    // Read before Increase below, so that the record carries the day that was claimed and not the
    // next one.
    record->configDayID = Today()->configDayID;
    record->item = Make<Lotmark::GenericItem>(*item);
    record->item->type = Lotmark::ItemType::Currency;
    auto history = HistoryItems();
    history->push_back(record);
    if (std::ssize(*history) > DailyRewardsConfig::Read()->maxHistoryRewardsCount)
        history->erase(history->begin());
    Today()->Increase();
    // With the credit gone, CreditToday will pay the next reward. Nothing is saved here;
    // ClaimReward does that afterwards through ConfirmClaim.
    CreditedReward()->SetValue(nullptr);
    Lotmark::DisplayCurrencyCount::ShowAll();
}

// Answers the item of the saved record itself, so callers should only read it.
DailyRewards::Item DailyRewards::GetFromHistory(int configDayID) {
    auto history = HistoryItems();
    for (const Ref<RewardHistoryData>& record : *history) {
        if (record && record->configDayID == configDayID) return record->item;
    }
    Log::ErrorFormat("There is no item record of daily reward config ID: {0}", configDayID);
    return nullptr;
}

} // namespace DailyRewards
