/*
 * Times three paths through the store service: reading a balance, looking up a price and paying
 * out currency. All of them work on the process-wide store, which is filled with 200 items through
 * a configuration update the first time it is needed. The payout benchmark also listens to the
 * data service, to count how many saves a burst of payouts causes.
 */
#include "bench/support/Allocations.h"
#include "bench/support/RunningCore.h"
#include "engine/base/Format.h"
#include "framework/core/config/Config.h"
#include "framework/core/serialization/Json.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"

namespace {

using namespace engine;

Nembrio::Store::IStoreService& StoreOf200Items() {
    StartCoreOnce();
    // The store outlives a benchmark, so a later caller finds the items in place and the
    // configuration is not updated twice.
    if (Core::Store()->GetAllItemIDs().size() >= 200) return *Core::Store();
    std::string items;
    for (int i = 0; i < 200; ++i) {
        // Doubled braces stand for literal ones. Item 0 gets no leading comma, so the pieces join
        // into a valid JSON array.
        items += Format(
            R"({0}{{"itemID": "item{1}", "itemsCurrencyCosts": [{{"currencyID": "Gold", "cost": 5}}]}})",
            i > 0 ? "," : "", i);
    }
    Core::Config()->Update(*Nembrio::Serialization::Json::GetPropertyTreeFromJson(
        R"({"storeConfig": {"storeItems": [)" + items + "]}}"));
    return *Core::Store();
}

void Balance(benchmark::State& state) {
    StoreOf200Items();
    Allocations counting(state);
    for (auto _ : state) benchmark::DoNotOptimize(Core::Store()->GetCurrencyCount("Legendary_Suspension"));
}
BENCHMARK(Balance);

void Price(benchmark::State& state) {
    StoreOf200Items();
    for (auto _ : state) benchmark::DoNotOptimize(Core::Store()->GetItemCurrencyCost("item199", "Gold"));
}
BENCHMARK(Price)->Unit(benchmark::kMicrosecond);

void HundredPayoutsInOneFrame(benchmark::State& state) {
    Nembrio::Store::IStoreService& store = StoreOf200Items();
    int saves = 0;
    Subscription counting = Core::Data()->SavingContainerSucceeded.Add([&](const std::string&) { ++saves; });
    for (auto _ : state) {
        int before = saves;
        for (int i = 0; i < 100; ++i) store.AddCurrency(1);
        // The wait for the save is not timed. Ten further frames catch saves that come late, so a
        // counter of 1 means that all hundred payouts shared one save.
        state.PauseTiming();
        while (saves == before) Frame::Run(0.001);
        for (int i = 0; i < 10; ++i) Frame::Run(0.02);
        state.ResumeTiming();
    }
    state.counters["saves"] = double(saves) / double(state.iterations());
}
BENCHMARK(HundredPayoutsInOneFrame)->Iterations(5)->Unit(benchmark::kMicrosecond);

} // namespace
