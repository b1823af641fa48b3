#pragma once

#include "engine/base/Cipher.h"
#include "engine/base/Culture.h"
#include "engine/device/Billing.h"

#include <functional>
#include <optional>

namespace engine {

// A store that takes no money. It sells what content/device/products.xml lists, signs each purchase and keeps
// them in store.json in the data folder.
class SimulatedStore : public Billing {
public:
    // What becomes of purchases.
    enum class Outcome {
        Ask, // the player decides in a dialog
        Bought,
        Cancelled,
        Pending, // paid later: see SettlePending
        AlreadyOwned,
        Offline, // every question fails too
        NoAnswer,
        EndsAfterPayment, // the program ends before it hears of the purchase
    };

    // The texts of its dialog.
    struct Question {
        std::string title;
        std::string text;
        std::string buy = "Buy";
        std::string cancel = "Cancel";
    };
    // The game may put them into its own words.
    inline static void (*wording)(Question& question, const std::string& id,
                                  const std::string& price) = nullptr;

    SimulatedStore();

    // It writes prices as players do there. True if it will tell its inventory again for that.
    bool SetCulture(Culture newCulture);

    void SetListener(Handle<BillingListener> newListener) override { listener = newListener; }
    void Initialize() override;
    void QueryInventory(std::vector<std::string> oneTimeIds,
                        std::vector<std::string> subscriptionIds) override;
    std::vector<StoreProduct> Inventory() override { return inventory; }
    void QueryPurchases() override;
    std::vector<StorePurchase> Purchases() override { return purchases; }
    void Purchase(std::string id) override { Purchase(std::move(id), "", ""); }
    void Purchase(std::string newId, std::string oldId, std::string oldToken) override;
    void Consume(std::string id, std::string token) override;
    void Acknowledge(std::string id, std::string token) override;
    void Destroy() override { listener = nullptr; }

    void SettlePending();
    const std::string& PublicKey() const { return keys.publicKey; } // empty before the first sale
    std::int64_t Sales() const { return sales; }                    // all that were ever paid

    Outcome outcome = Outcome::Ask;

private:
    struct Product {
        std::string id;
        std::string kind; // consumable, lasting or subscription
        std::string price;
        std::string currency;
    };

    std::string PriceOf(const Product& product) const; // "1,99 EUR"
    StoreProduct Describe(const Product& product) const;

    void LoadProducts();
    void LoadPurchases();
    bool SaveOrRestore(const std::vector<StorePurchase>& before, int newSales = 0);
    const Product* FindProduct(std::string_view id) const;
    StorePurchase* FindPurchase(std::string_view id, std::string_view token);
    bool Owns(std::string_view id) const;

    void AskPlayer(const Product& product, std::string oldToken);
    void Decide(const Product& product, Outcome decided, const std::string& oldToken);
    StorePurchase Sell(const Product& product, int state, const std::string& oldToken);
    void Sign(StorePurchase& purchase, bool isAcknowledged);
    void Refuse(const std::string& id, int code, std::string response);
    void Tell(std::function<void(BillingListener&)> message);
    void TellOf(const StorePurchase& purchase);

    Handle<BillingListener> listener;
    Culture culture;
    std::vector<Product> products;
    std::vector<StoreProduct> inventory; // as last asked for
    std::vector<StorePurchase> purchases;
    std::int64_t sales = 0;
    RsaKeys keys;
};

} // namespace engine
