// What the reporter says of the economy: purchases, refusals and rewards.

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/missions/rewards/StoreRewards.h"
#include "framework/store/StoreService.h"
#include "framework/store/purchases/IPurchase.h"
#include "game/missions/model/LootCrateRewards.h"
#include "game/progression/crates/LootHandler.h"
#include "game/services/analytics/ExponeaReporterModule.h"

#include <algorithm>
#include <limits>
#include <set>

namespace Lotmark::Analytics {

using namespace engine;

namespace {

// AddReward merges by key, so this single key makes all crates one reward, whatever their kind.
constexpr const char* crateRewardKey = "Random_Crate";

// "4,99 EUR". A text without a blank tells nothing.
void TakePriceText(RealMoneyPurchaseData& payment, const std::string& text) {
    // In "12,50 USD" the blank is at index 5: "12,50" is the figure and "USD" the rest.
    std::size_t blank = text.find(' ');
    if (blank == std::string::npos) return;
    std::string figure = text.substr(0, blank), rest = text.substr(blank + 1);
    std::ranges::replace(figure, ',', '.');
    // By now the comma is a point, so "12.50" gives 12.5. A text that is no number gives
    // defaultFloat.
    payment.grossAmount = ParseFloat(figure).value_or(ExponeaHelper::defaultFloat);
    // If rest holds no further blank, find returns npos and substr takes the whole of it.
    payment.currency = rest.substr(0, rest.find(' '));
}

RewardData OneCrate(std::string name, std::string type, std::string rarity) {
    RewardData crate;
    crate.name = std::move(name);
    crate.type = std::move(type);
    crate.rarity = std::move(rarity);
    // Crates come one at a time, and AddReward adds up these ones to a count.
    crate.amount = 1;
    return crate;
}

RewardData OneRandomCrate(Nembrio::Missions::RandomLootCrateReward::CrateType type) {
    using enum Nembrio::Missions::RandomLootCrateReward::CrateType;
    // Cargo crates take their rarity from the current cargo crate, all others from the current
    // social crate. The name is the shared key, so the kind shows only in the type.
    if (type == Cargo) return OneCrate(crateRewardKey, "Cargo", LootHandler::GetCurrentCargoCrate());
    return OneCrate(crateRewardKey, type == Social ? "Social" : "Random",
                    LootHandler::GetCurrentSocialCrate());
}

} // namespace

// Purchases

void ExponeaReporterModule::ExpectStorePurchase(Text cause, Text itemID, Text currencyID) {
    // Prepares the record before the purchase is made and reports nothing. Cause and location are
    // set here and wait for StoreItemPurchaseSuccess to send them. An item the store doesn't know
    // is given the price 0.
    auto item = Core::Store()->GetStoreItem(itemID);
    Current().virtualCurrencyPurchaseData.purchasedItem = itemID;
    Current().virtualCurrencyPurchaseData.cause = cause;
    Current().virtualCurrencyPurchaseData.location = "store";
    Current().virtualCurrencyPurchaseData.type = currencyID;
    Current().virtualCurrencyPurchaseData.price = item ? item->GetCurrencyCost(currencyID) : 0;
}

void ExponeaReporterModule::StoreCurrencyCountChangedFrom(Text currencyID, std::int64_t count,
                                                          std::int64_t previousCount) {
    // Only a count that fell or stayed equal can be a spend; a gain changes neither record. A fall
    // from 500 to 380 gives spent as 120.
    if (count <= previousCount) {
        // The counts have 64 bits and the record takes an int, so a larger difference is capped at
        // the greatest int instead of overflowing. The explicit type is needed because the
        // arguments of min differ.
        int spent = int(std::min<std::int64_t>(previousCount - count, std::numeric_limits<int>::max()));
        // NoteSpend decides whether the change counts. If it does, the amount really spent
        // replaces the price that ExpectStorePurchase looked up.
        if (Current().lastPurchaseData.NoteSpend(currencyID, spent)) {
            Current().virtualCurrencyPurchaseData.type = currencyID;
            Current().virtualCurrencyPurchaseData.price = spent;
        }
    }
    Mirror(Current().lastPurchaseData, Current().virtualCurrencyPurchaseData);
}

void ExponeaReporterModule::StoreItemPurchaseSuccess(Text itemID) {
    auto store = As<OlvexStore::StoreService>(Core::Store());
    auto item = Core::Store()->GetStoreItem(itemID);
    // What the store announces while it loads its items is no new purchase and is passed over. If
    // the store is of another class, the cast gives null and that question is skipped.
    if (!item || (store && store->IsAnnouncingLoadedItems())) return;
    // Noted before the check for in-app items, so those too become part of the last purchase.
    Current().lastPurchaseData.NoteItem(itemID, *item);
    Mirror(Current().lastPurchaseData);
    // Items paid with real money end here, as StoreItemPaid reports them in a record of their own.
    // The rest go out with the cause, currency and price that earlier calls left in the record.
    if (item->IsInapp()) return;
    Current().virtualCurrencyPurchaseData.purchasedItem = itemID;
    MirrorAndReport(Current().virtualCurrencyPurchaseData);
}

void ExponeaReporterModule::StoreItemPaid(Text itemID,
                                          const Ref<Nembrio::InAppPurchases::IPurchase>& purchase) {
    auto item = Core::Store()->GetStoreItem(itemID);
    // The platform marks as restored only what was bought before the program started.
    static std::set<std::string> reportedTokens;
    // The order matters: insert runs only for a known item that isn't restored, so other calls
    // leave no token. It yields false for a token already seen, which keeps one payment from being
    // reported twice while the program runs.
    if (!item || purchase->Restored() || !reportedTokens.insert(purchase->Token()).second) return;
    // Cents become whole units, 1250 giving 12.5. Converting to float first keeps the fraction.
    Current().realMoneyPurchaseData.baseCost = float(item->ValueInCents()) / 100;
    Current().realMoneyPurchaseData.productId = itemID;
    Current().realMoneyPurchaseData.type = ExponeaHelper::GetStoreItemType(itemID);
    if (auto product = purchase->Product()) TakePriceText(Current().realMoneyPurchaseData, product->Price());
    MirrorAndReport(Current().realMoneyPurchaseData);
}

void ExponeaReporterModule::ReportRunOutOfMoney(Text currencyID, Text itemClicked) {
    Current().runOutOfMoneyData.currency = currencyID;
    // Shows what the currency went on before it ran out, taken from the record that NoteSpend and
    // NoteItem fill.
    Current().runOutOfMoneyData.lastSpend = Current().lastPurchaseData.GetLastItem(currencyID);
    Current().runOutOfMoneyData.itemClicked = itemClicked;
    MirrorAndReport(Current().runOutOfMoneyData);
}

// Rewards

RewardData ExponeaReporterModule::RewardOfCurrency(Text currencyID, int amount) {
    RewardData money;
    money.name = currencyID;
    money.type = ExponeaHelper::GetStoreItemType(currencyID);
    money.rarity = ExponeaHelper::GetStoreItemRarity(currencyID);
    money.amount = amount;
    return money;
}

// The class of the reward decides its key: a currency goes under its own id, crates under the
// common key. Rewards of other classes are ignored.
void ExponeaReporterModule::CollectReward(const Ref<Nembrio::Missions::RewardBase>& reward) {
    if (auto money = As<Nembrio::Missions::Presets::CurrencyReward>(reward))
        AddReward(money->rewardedCurrencyId,
                  RewardOfCurrency(money->rewardedCurrencyId, money->rewardedCurrencyAmount));
    else if (auto random = As<Nembrio::Missions::RandomLootCrateReward>(reward))
        AddReward(crateRewardKey, OneRandomCrate(random->crateType));
    else if (auto crate = As<Nembrio::Missions::LootCrateReward>(reward))
        AddReward(crateRewardKey, OneCrate(crate->rewardedCrateId, "Crate", "Crate"));
}

void ExponeaReporterModule::AddReward(Text rewardKey, const RewardData& data) {
    // If the key exists, Add leaves the entry as it is and only the amount is raised. Two crates
    // make one entry with the amount 2, described by the first of them.
    if (!Current().collectedRewards.Add(rewardKey, data))
        Current().collectedRewards.At(rewardKey).amount += data.amount;
}

void ExponeaReporterModule::ReportRewards(Text source) {
    // The exchange takes the collected rewards out before any is reported, and the loop keeps them
    // alive until its end. Rewards collected from then on belong to the next source.
    for (const auto& [key, data] : std::exchange(Current().collectedRewards, {})) ReportReward(data, source);
}

void ExponeaReporterModule::ReportReward(RewardData data, Text source) {
    Current().rewardData = std::move(data);
    // Set after the move, which replaces the whole record and with it any source from before.
    Current().rewardData.source = source;
    MirrorAndReport(Current().rewardData);
}

} // namespace Lotmark::Analytics
