/*
 * Listens to game events and turns them into records on Reporter::Current(), which then go out
 * through Mirror, Report or Send. Initialize makes the subscriptions, and followingGame holds them
 * until Deinitialize. The records outlive a single event, and a handler may compare the new state
 * with what the last event left there. Rewards take another path: CollectReward sums them by key
 * inside this service, and ReportRewards hands over the sums and starts afresh.
 */
#include "game/services/analytics/GameReporter.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/missions/MissionsService.h"
#include "framework/missions/rewards/StoreRewards.h"
#include "framework/store/purchases/IPurchase.h"
#include "game/common/GameplayEvents.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/missions/model/LootCrateRewards.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/drops/DropLootCratesButton.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/services/analytics/ExponeaHelper.h"

#include <set>

namespace Lotmark::Analytics {

using namespace engine;
using Garage::CarStateManager;

DESCRIBE(GameReporter) {
    c.Base<Nembrio::CoreService>().With(
        Nembrio::RequiredServices{ClassOf<Nembrio::Missions::MissionsService>(), ClassOf<TutorialsHandler>(),
                                  ClassOf<ExponeaReporterModule>()});
}

void GameReporter::Initialize() {
    ExponeaHelper::ReadConfiguration();
    // The events differ in their arguments, hence the generic lambda. Whatever is added through it
    // lands in followingGame, which is what lets Deinitialize drop it again.
    auto follow = [this](auto& event, auto handler) { followingGame.push_back(event.Add(handler)); };
    follow(CarStateManager::VehicleInfoUpgraded, &VehicleUpgraded);
    follow(TutorialsHandler::onTutorialStart, &ReportTutorialStep);
    follow(DropLootCratesButton::OnCratesSpawned,
           [] { Reporter::Report(Reporter::Current().dropCrateData); });
    // Ahead of every level's own handlers, so that the outcome is noted before the finish controller reports
    // it.
    follow(GameplayEvents::LevelLoaded, [this] { GameplayStateLevelLoaded(); });
    follow(GameplayEvents::VehicleInfoLoaded, &OnVehicleChanged);
    follow(Core::Store()->InAppItemPurchaseSuccess, &StoreItemPaid);
}

void GameReporter::Deinitialize() {
    // Both lists must go: followingMission holds handlers that are bound to this service as well.
    followingGame.clear();
    followingMission.clear();
}

// Cars and lessons

void GameReporter::OnVehicleChanged(const Ref<VehicleInfo>& vehicle) {
    ChangeVehicleData& car = Reporter::Current().changeVehicleData;
    // The record itself remembers the last car, so loading the same one again sends nothing.
    if (!vehicle || vehicle->id == car.name) return;
    // Going from car "a" to car "b", this puts "b" into name and hands the old "a" to previousName
    // in one step.
    car.previousName = std::exchange(car.name, vehicle->id);
    car.type = vehicle->garage;
    car.stars = CarStateManager::GetVehicleUpgradeNumber(vehicle->id);
    Reporter::Mirror(car);
    Reporter::Send(ChangeVehicleData::eventName, car.GetDictionary());
}

void GameReporter::VehicleUpgraded(const Ref<VehicleInfo>& vehicle) {
    if (!vehicle) return;
    int stars = CarStateManager::GetVehicleUpgradeNumber(vehicle->id);
    std::vector<std::pair<std::string, int>> costs;
    // An upgrade can cost several currencies, so each becomes a pair of id and amount. The star
    // count read above also selects the costs, which keeps the two in step within one report.
    for (const auto& cost : CarStateManager::GetVehicleUpgradeAllCurrencyCosts(vehicle->id, stars))
        costs.emplace_back(cost.currencyId, cost.currencyValue);
    Reporter::Current().upgradeCarData = {vehicle->garage, vehicle->id, stars, costs};
    Reporter::MirrorAndReport(Reporter::Current().upgradeCarData);
}

void GameReporter::ReportTutorialStep(Text stepName, int order) {
    // The order comes in counted from 0 and goes out counted from 1: the step with order 0 is
    // reported as 1.
    Reporter::Current().tutorialsData = {stepName, order + 1};
    Reporter::Send(TutorialsData::eventName, Reporter::Current().tutorialsData.GetDictionary());
}

namespace {

// Shared by all crate rewards, so that AddReward sums them in one entry. Random crates also carry
// it as their name.
constexpr const char* crateRewardKey = "Random_Crate";

// "4,99 EUR". A text without a blank tells nothing.
void TakePriceText(RealMoneyPurchaseData& payment, const std::string& text) {
    // In "4,99 EUR" the blank is at index 4, which makes figure "4,99" and rest "EUR".
    std::size_t blank = text.find(' ');
    if (blank == std::string::npos) return;
    std::string figure = text.substr(0, blank), rest = text.substr(blank + 1);
    // The decimal comma becomes a point before parsing, so "4,99" is read as 4.99. A figure that
    // can't be parsed counts as defaultFloat.
    std::ranges::replace(figure, ',', '.');
    payment.grossAmount = ParseFloat(figure).value_or(defaultFloat);
    payment.currency = rest.substr(0, rest.find(' '));
}

RewardData OneCrate(std::string name, std::string type, std::string rarity) {
    RewardData crate;
    crate.name = std::move(name);
    crate.type = std::move(type);
    crate.rarity = std::move(rarity);
    // Each crate counts as one, so the sum made in AddReward is the number of crates.
    crate.amount = 1;
    return crate;
}

RewardData OneRandomCrate(Nembrio::Missions::RandomLootCrateReward::CrateType type) {
    using enum Nembrio::Missions::RandomLootCrateReward::CrateType;
    // The rarity is asked of LootHandler at the moment of collecting. Types other than Cargo share
    // the social crate's, and only the type text tells them apart.
    if (type == Cargo) return OneCrate(crateRewardKey, "Cargo", LootHandler::GetCurrentCargoCrate());
    return OneCrate(crateRewardKey, type == Social ? "Social" : "Random",
                    LootHandler::GetCurrentSocialCrate());
}

} // namespace

// Purchases for real money

void GameReporter::StoreItemPaid(Text itemID, const Ref<Nembrio::InAppPurchases::IPurchase>& purchase) {
    RealMoneyPurchaseData& payment = Reporter::Current().realMoneyPurchaseData;
    auto item = Core::Store()->GetStoreItem(itemID);
    // The platform marks as restored only what was bought before the program started.
    static std::set<std::string> reportedTokens;
    // The token is inserted last on purpose: an unknown item or a restored purchase stops the
    // check earlier and leaves no token behind. A second call with the same token is dropped.
    if (!item || purchase->Restored() || !reportedTokens.insert(purchase->Token()).second) return;
    // The cast comes before the division, or 499 cents would give 4 instead of 4.99.
    payment.baseCost = float(item->ValueInCents()) / 100;
    payment.productId = itemID;
    payment.type = ExponeaHelper::GetStoreItemType(itemID);
    if (auto product = purchase->Product()) TakePriceText(payment, product->Price());
    Reporter::MirrorAndReport(payment);
}

// Rewards

RewardData GameReporter::RewardOfCurrency(Text currencyID, int amount) {
    RewardData money;
    money.name = currencyID;
    money.type = ExponeaHelper::GetStoreItemType(currencyID);
    money.rarity = ExponeaHelper::GetStoreItemRarity(currencyID);
    money.amount = amount;
    return money;
}

// Sorts a reward by its actual class. A reward of another class matches no branch and is left out
// of the statistics.
void GameReporter::CollectReward(const Ref<Nembrio::Missions::RewardBase>& reward) {
    if (auto money = As<Nembrio::Missions::Presets::CurrencyReward>(reward))
        Current().AddReward(money->rewardedCurrencyId,
                            RewardOfCurrency(money->rewardedCurrencyId, money->rewardedCurrencyAmount));
    else if (auto random = As<Nembrio::Missions::RandomLootCrateReward>(reward))
        Current().AddReward(crateRewardKey, OneRandomCrate(random->crateType));
    else if (auto crate = As<Nembrio::Missions::LootCrateReward>(reward))
        Current().AddReward(crateRewardKey, OneCrate(crate->rewardedCrateId, "Crate", "Crate"));
}

void GameReporter::AddReward(Text rewardKey, const RewardData& data) {
    // Add refuses a key that is already there, and then only the amount grows: 100 and later 50 of
    // one currency make a single entry of 150. Name, type and rarity stay those of the first
    // reward.
    if (!collectedRewards.Add(rewardKey, data)) collectedRewards.At(rewardKey).amount += data.amount;
}

void GameReporter::ReportRewards(Text source) {
    // The map is emptied before the first report goes out, so a reward is reported under one
    // source only, and a second call without new rewards reports nothing.
    for (const auto& [key, data] : std::exchange(Current().collectedRewards, {}))
        Reporter::ReportReward(data, source);
}

} // namespace Lotmark::Analytics
