#pragma once

#include "engine/base/JsonValue.h"
#include "engine/device/Device.h"
#include "engine/device/SimulatedStore.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "tests/support/CoreTest.h"

namespace OlvexStore {

// The delivered store, to whose catalogue a test may add, over a simulated one that sells without asking.
class StoreTest : public Nembrio::CoreTest {
protected:
    using Outcome = engine::SimulatedStore::Outcome;
    using StoreState = Nembrio::Store::StoreState;

    StoreTest() { NewPlatform(); }

    static Nembrio::Store::IStoreService& Store() { return *Core::Store(); }
    static std::int64_t Gold() { return Store().GetCurrencyCount("Gold"); }
    static std::int64_t Diamonds() { return Store().GetCurrencyCount("Diamonds"); }

    // For the next starts. The path leads to a list or a value of the configuration; the text is JSON.
    void Append(const std::string& path, const std::string& entries);
    void Set(const std::string& path, const std::string& value);
    void AddItems(const std::string& items) { Append("storeConfig/storeItems", items); }
    // The part of an item that makes it pay out a currency.
    static std::string Pays(const std::string& currency, int count);

    void NewPlatform(Outcome outcome = Outcome::Bought); // which knows only what its file says
    void Start();                                        // and waits for the first restore
    void Restart(Outcome outcome = Outcome::Bought);
    void Crash(); // starts again from what is on the disk now

    // Starts a real-money purchase; its answers gather in the text: "+" or "-".
    std::shared_ptr<std::string> Order(const std::string& itemID);
    std::string Buy(const std::string& itemID);
    std::string Restore();
    std::string Heard() { return std::exchange(heard, ""); } // the store's events since the last time

    std::unique_ptr<engine::SimulatedStore> platform;
    int saves = 0; // of "Cloud"

private:
    void Listen();
    engine::JsonValue& Configuration();

    std::optional<engine::JsonValue> configuration;
    std::vector<std::unique_ptr<engine::SimulatedStore>> oldPlatforms; // their posted answers may still run
    std::string heard;
    int restores = 0;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace OlvexStore
