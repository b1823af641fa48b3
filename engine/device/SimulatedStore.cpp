/*
 * Plays the part of a store: it lists products, sells them, signs the purchases and keeps them on
 * the disk. The constructor loads products and earlier purchases. A purchase goes through
 * Purchase, perhaps AskPlayer, then Decide, which sells, saves and only then tells the listener.
 * The public outcome field steers these steps and can make questions fail or stay unanswered. Each
 * change of the purchases copies the list first, so that SaveOrRestore can undo it if writing
 * fails. The listener hears everything through Tell, which posts the messages.
 */
#include "engine/device/SimulatedStore.h"

#include "engine/base/Base64.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Guid.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "engine/device/Device.h"
#include "engine/device/Dialogs.h"
#include "engine/scene/Application.h"

#include <unistd.h>

namespace engine {

namespace {

// Response codes that the game translates.
constexpr int UserCancelled = 1;
constexpr int ServiceUnavailable = 2;
constexpr int ItemUnavailable = 4;
constexpr int DeveloperError = 5;
constexpr int AlreadyOwned = 7;

Path StoreFile() {
    return folders.data / "store.json";
}

// Stores just the state beside the signed text and its signature. The other fields are read back
// out of the signed text, so they cannot differ from it.
JsonValue ToJson(const StorePurchase& purchase) {
    return JsonValue::Object(
        {{"state", purchase.state}, {"original", purchase.originalJson}, {"signature", purchase.signature}});
}

StorePurchase PurchaseFromJson(const JsonValue& json) {
    StorePurchase purchase;
    purchase.state = static_cast<int>(json["state"].Integer());
    // What comes from the disk was sold in an earlier run, so it counts as an old purchase.
    purchase.restored = true;
    purchase.originalJson = json["original"].Text();
    purchase.signature = json["signature"].Text();
    JsonValue original = JsonValue::Read(purchase.originalJson);
    purchase.purchaseToken = original["purchaseToken"].Text();
    purchase.orderId = original["orderId"].Text();
    purchase.productId = original["productId"].Text();
    purchase.purchaseTime = original["purchaseTime"].Integer();
    return purchase;
}

} // namespace

Billing& Billing::StandIn() {
    static Billing& store = *new SimulatedStore;
    return store;
}

SimulatedStore::SimulatedStore() {
    LoadProducts();
    LoadPurchases();
}

void SimulatedStore::LoadProducts() {
    std::optional<Path> file = folders.FindContent("device/products.xml");
    // Without the list the store simply has nothing to sell, and each purchase is refused as
    // unavailable.
    if (!file) return;
    try {
        XmlNode document = XmlNode::Read(ReadText(*file).value_or(""));
        for (const XmlNode& node : document.Root()->children) {
            if (!node.IsElement()) continue;
            auto read = [&](const char* name) {
                const std::string* value = node.Attribute(name);
                // Ends the whole reading, not just this product. The products before it stay for
                // sale, and the line of the node goes into the log.
                if (!value) throw XmlError("a product lacks its " + std::string(name), node.line);
                return *value;
            };
            products.push_back({read("id"), read("kind"), read("price"), read("currency")});
        }
    } catch (const XmlError& error) {
        LogError(file->string() + ":" + std::to_string(error.line) + ": " + error.what());
    }
}

void SimulatedStore::LoadPurchases() {
    try {
        // A missing file reads as an empty object, which is the state before the first sale.
        JsonValue stored = JsonValue::Read(ReadText(StoreFile()).value_or("{}"));
        keys = {stored["publicKey"].Text(), stored["privateKey"].Text()};
        sales = stored["sales"].Integer();
        for (const JsonValue& json : stored["purchases"].Items()) purchases.push_back(PurchaseFromJson(json));
    } catch (const JsonError& error) {
        LogError(std::string("The stored purchases cannot be read: ") + error.what());
    }
}

// What is not on the disk has not happened: the next start would know nothing of it.
bool SimulatedStore::SaveOrRestore(const std::vector<StorePurchase>& before, int newSales) {
    // Writes the purchases as they are now, with the sales that this change would bring. If there
    // were 4 sales and newSales is 1, the file says 5, and the count in memory follows only when
    // the file is written. The caller must have copied before ahead of its change.
    std::vector<JsonValue> all;
    for (const StorePurchase& purchase : purchases) all.push_back(ToJson(purchase));
    JsonValue stored = JsonValue::Object({{"publicKey", keys.publicKey},
                                          {"privateKey", keys.privateKey},
                                          {"sales", sales + newSales},
                                          {"purchases", JsonValue::List(std::move(all))}});
    FileResult result = WriteText(StoreFile(), stored.Write());
    if (result) {
        sales += newSales;
        return true;
    }
    LogError("The purchases could not be stored: " + result.Why());
    // Takes back the change in memory. Pointers from FindPurchase must not be used after this.
    purchases = before;
    return false;
}

// The pointer stays valid, because the products are loaded once in the constructor and not changed
// later. Null for an unknown id.
const SimulatedStore::Product* SimulatedStore::FindProduct(std::string_view id) const {
    auto found = std::ranges::find(products, id, &Product::id);
    return found == products.end() ? nullptr : &*found;
}

// Both must fit: the token tells one sale of a product from another. The pointer is good only
// until the list changes.
StorePurchase* SimulatedStore::FindPurchase(std::string_view id, std::string_view token) {
    for (StorePurchase& purchase : purchases)
        if (purchase.productId == id && purchase.purchaseToken == token) return &purchase;
    return nullptr;
}

// Looks at no state, so a pending purchase counts as owned too, and a consumable counts until it
// is consumed.
bool SimulatedStore::Owns(std::string_view id) const {
    return std::ranges::find(purchases, id, &StorePurchase::productId) != purchases.end();
}

// The listener may be gone by the time the message arrives.
void SimulatedStore::Tell(std::function<void(BillingListener&)> message) {
    // The outcome is checked when the message is sent, the listener when it arrives. A listener
    // that was set in between therefore gets the message.
    if (outcome == Outcome::NoAnswer) return;
    Post([this, message = std::move(message)] {
        if (listener) message(*listener);
    });
}

// Once told, it is an old purchase that every query finds again.
void SimulatedStore::TellOf(const StorePurchase& purchase) {
    Tell([this, purchase](BillingListener& told) {
        // Searched again by id and token, since the list may have changed or the purchase been
        // consumed before the message arrives. The listener gets the copy made earlier, without
        // this mark.
        if (StorePurchase* known = FindPurchase(purchase.productId, purchase.purchaseToken))
            known->restored = true;
        told.PurchaseUpdated(purchase);
    });
}

void SimulatedStore::Initialize() {
    if (outcome == Outcome::Offline)
        Tell([](BillingListener& told) { told.InitializeFailed("offline"); });
    else
        Tell([](BillingListener& told) { told.InitializeSucceeded(); });
}

bool SimulatedStore::SetCulture(Culture newCulture) {
    // The exchange stores the new culture even if nothing has been asked for yet, so a later query
    // uses it. There is nothing to tell again if the culture is the same or the inventory is
    // empty.
    if (std::exchange(culture, newCulture) == newCulture || inventory.empty()) return false;
    // Never null here, as the inventory is made only from the store's own products.
    for (StoreProduct& told : inventory) told = Describe(*FindProduct(told.productId));
    Tell([](BillingListener& told) { told.QueryInventorySucceeded(); });
    // In that case Tell has dropped the message, so the caller must not wait for it.
    return outcome != Outcome::NoAnswer;
}

std::string SimulatedStore::PriceOf(const Product& product) const {
    // The way the price is written in the product list decides the decimals: "1.99" is shown with
    // two of them, "5" with none.
    const char* pattern = Contains(product.price, ".") ? "{0:N2} {1}" : "{0:N0} {1}";
    return Format(culture, pattern, JsonValue(product.price).Number(), product.currency);
}

StoreProduct SimulatedStore::Describe(const Product& product) const {
    const bool isSubscription = product.kind == "subscription";
    const double amount = JsonValue(product.price).Number();
    const std::string price = PriceOf(product);
    // The price is given twice, as text for the player and in millionths for reckoning: 1.99
    // becomes 1990000. Rounding is needed because the product of the two numbers may lie just
    // beside the whole one.
    JsonValue original = JsonValue::Object({{"productId", product.id},
                                            {"type", isSubscription ? "subs" : "inapp"},
                                            {"price", price},
                                            {"price_amount_micros", std::llround(amount * 1e6)},
                                            {"price_currency_code", product.currency}});
    return {product.id,       price,
            amount,           product.currency,
            original.Write(), isSubscription ? "SUBSCRIPTION" : "IAP"};
}

void SimulatedStore::QueryInventory(std::vector<std::string> oneTimeIds,
                                    std::vector<std::string> subscriptionIds) {
    if (outcome == Outcome::Offline)
        return Tell([](BillingListener& told) { told.QueryInventoryFailed("offline"); });
    // Each query replaces the last inventory, but an offline one has returned before this and
    // leaves it as it was.
    inventory.clear();
    for (const Product& product : products) {
        bool isSubscription = product.kind == "subscription";
        // An id is looked for only in the list for its kind, so a subscription among the one-time
        // ids is not found. Ids that match nothing are left out without an error, and the order is
        // that of the product list.
        const std::vector<std::string>& wanted = isSubscription ? subscriptionIds : oneTimeIds;
        if (std::ranges::find(wanted, product.id) == wanted.end()) continue;
        inventory.push_back(Describe(product));
    }
    Tell([](BillingListener& told) { told.QueryInventorySucceeded(); });
}

void SimulatedStore::QueryPurchases() {
    // Sent before the result in both cases. Nothing is read from the disk here: Purchases gives
    // the list in memory.
    Tell([](BillingListener& told) { told.QueryPurchasesStarted(); });
    if (outcome == Outcome::Offline)
        Tell([](BillingListener& told) { told.QueryPurchasesFailed("offline"); });
    else
        Tell([](BillingListener& told) { told.QueryPurchasesSucceeded(); });
}

// The id of the old purchase is not used, as its token is enough to find it.
void SimulatedStore::Purchase(std::string newId, std::string, std::string oldToken) {
    const Product* product = FindProduct(newId);
    // These two checks come before the outcome, so an unknown or owned product is refused without
    // asking the player.
    if (!product) return Refuse(newId, ItemUnavailable, "ITEM_UNAVAILABLE");
    if (Owns(newId)) return Refuse(newId, AlreadyOwned, "ITEM_ALREADY_OWNED");
    if (outcome == Outcome::Ask)
        AskPlayer(*product, std::move(oldToken));
    else
        Decide(*product, outcome, oldToken);
}

void SimulatedStore::AskPlayer(const Product& product, std::string oldToken) {
    std::string price = PriceOf(product);
    Question question{product.id + ", " + price, "Simulated purchase, no money is taken"};
    // Runs before the dialog is made, so the game can change the captions as well as the title and
    // the text.
    if (wording) wording(question, product.id, price);
    Answer<AlertAnswer> answer =
        Device::Get<Dialogs>().Alert(question.title, question.text, {question.buy, question.cancel});
    // Keeps the id and not the product reference, and looks the product up again when the player
    // has answered.
    answer.Then([this, id = product.id, oldToken = std::move(oldToken)](const Answer<AlertAnswer>& given) {
        // The buy caption is passed first, so index 0 means bought. Another index or a failed
        // answer counts as cancelled.
        bool isBought = given.Succeeded() && given.Value().index == 0;
        Decide(*FindProduct(id), isBought ? Outcome::Bought : Outcome::Cancelled, oldToken);
    });
}

void SimulatedStore::Decide(const Product& product, Outcome decided, const std::string& oldToken) {
    switch (decided) {
    case Outcome::Cancelled: return Refuse(product.id, UserCancelled, "USER_CANCELED");
    case Outcome::AlreadyOwned: return Refuse(product.id, AlreadyOwned, "ITEM_ALREADY_OWNED");
    case Outcome::Offline: return Refuse(product.id, ServiceUnavailable, "SERVICE_UNAVAILABLE");
    // Neither sells nor refuses, so the listener hears nothing of this purchase.
    case Outcome::Ask:
    case Outcome::NoAnswer: return;
    case Outcome::Bought:
    case Outcome::Pending:
    case Outcome::EndsAfterPayment: break;
    }
    bool isPending = decided == Outcome::Pending;
    // Copied before Sell, which may remove the old purchase as well as add the new one. A failed
    // save then brings the old one back.
    std::vector<StorePurchase> before = purchases;
    StorePurchase sold =
        Sell(product, isPending ? StorePurchase::Pending : StorePurchase::Purchased, oldToken);
    // A pending purchase is not paid yet and adds no sale. SettlePending counts it later.
    if (!SaveOrRestore(before, isPending ? 0 : 1)) return Refuse(product.id, DeveloperError, "ERROR");
    // Ends at once, without destructors or exit handlers. The purchase is on the disk but was not
    // told, so the next start loads it as a restored one.
    if (decided == Outcome::EndsAfterPayment) _exit(0);
    TellOf(sold);
}

StorePurchase SimulatedStore::Sell(const Product& product, int state, const std::string& oldToken) {
    // A change from one subscription to another removes the old purchase. With no token nothing is
    // replaced.
    if (!oldToken.empty())
        std::erase_if(purchases, [&](const StorePurchase& old) { return old.purchaseToken == oldToken; });
    StorePurchase purchase;
    purchase.state = state;
    purchase.productId = product.id;
    purchase.purchaseToken = NewGuid().Text();
    purchase.orderId = "SIM." + NewGuid().Text();
    purchase.purchaseTime = Clock::UtcNow().ToUnixMilliseconds();
    // Comes after all the fields are set, because the signed text is made from them.
    Sign(purchase, false);
    purchases.push_back(purchase);
    return purchase;
}

// Builds the signed text anew from the fields. It must run again after each change of the state or
// the acknowledgement, or the text would still tell the old one.
void SimulatedStore::Sign(StorePurchase& purchase, bool isAcknowledged) {
    JsonValue original = JsonValue::Object({{"orderId", purchase.orderId},
                                            {"packageName", application.identifier},
                                            {"productId", purchase.productId},
                                            {"purchaseTime", purchase.purchaseTime},
                                            {"purchaseState", purchase.state},
                                            {"purchaseToken", purchase.purchaseToken},
                                            {"acknowledged", isAcknowledged}});
    purchase.originalJson = original.Write();
    // The keys are made at the first signing and written by the save that follows. They are then
    // kept, so that one public key fits all stored signatures.
    if (keys.privateKey.empty()) keys = NewRsaKeys();
    // Signs the very bytes that are stored, so a check must use this text as it is and not write
    // the JSON again.
    purchase.signature = ToBase64(SignRsa(AsBytes(purchase.originalJson), keys.privateKey));
}

// A refusal is told as a purchase in the failed state. It is not added to the purchases, so
// nothing has to be saved or undone.
void SimulatedStore::Refuse(const std::string& id, int code, std::string response) {
    StorePurchase failed;
    failed.state = StorePurchase::Failed;
    failed.productId = id;
    failed.billingResponseCode = code;
    failed.billingResponse = std::move(response);
    failed.debugMessage = "simulated";
    Tell([failed](BillingListener& told) { told.PurchaseUpdated(failed); });
}

// Turns all pending purchases into paid ones with a single save, so either all of them are settled
// or none. Tokens, order ids and purchase times stay the same.
void SimulatedStore::SettlePending() {
    std::vector<StorePurchase> before = purchases, settled;
    for (StorePurchase& purchase : purchases) {
        if (purchase.state != StorePurchase::Pending) continue;
        // Set before Sign, which writes the state into the signed text.
        purchase.state = StorePurchase::Purchased;
        purchase.restored = false; // it is paid only now
        Sign(purchase, false);
        settled.push_back(purchase);
    }
    // Each settled purchase counts as one sale: two pending ones among three raise the count by 2.
    // If the save fails, the listener is told nothing and they stay pending.
    if (!SaveOrRestore(before, int(settled.size()))) return;
    for (const StorePurchase& purchase : settled) TellOf(purchase);
}

void SimulatedStore::Consume(std::string id, std::string token) {
    StorePurchase* purchase = FindPurchase(id, token);
    // A pending purchase cannot be consumed, since it is not paid yet.
    if (!purchase || purchase->state != StorePurchase::Purchased || outcome == Outcome::Offline)
        return Tell([id](BillingListener& told) { told.ConsumeFailed(id, "nothing to consume"); });
    std::vector<StorePurchase> before = purchases;
    // The distance from the start of the array gives the index to erase. The pointer must not be
    // used after this.
    purchases.erase(purchases.begin() + (purchase - purchases.data()));
    if (!SaveOrRestore(before))
        return Tell([id](BillingListener& told) { told.ConsumeFailed(id, "not stored"); });
    Tell([id, token](BillingListener& told) { told.ConsumeSucceeded(id, token); });
}

void SimulatedStore::Acknowledge(std::string id, std::string token) {
    StorePurchase* purchase = FindPurchase(id, token);
    if (!purchase || outcome == Outcome::Offline)
        return Tell([id](BillingListener& told) { told.AcknowledgeFailed(id, "nothing to acknowledge"); });
    std::vector<StorePurchase> before = purchases;
    // Changes only the signed text and its signature. The token stays, so the purchase can still
    // be found and consumed.
    Sign(*purchase, true);
    // Adds no sale, as the payment was counted when it was made.
    if (!SaveOrRestore(before))
        return Tell([id](BillingListener& told) { told.AcknowledgeFailed(id, "not stored"); });
    Tell([id, token](BillingListener& told) { told.AcknowledgeSucceeded(id, token); });
}

} // namespace engine
