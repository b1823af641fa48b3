/*
 * Covers the details of the Google purchases service: the number within a price text,
 * subscriptions kept in the preferences, and the import of products from a publisher's parameters.
 * The first and last tests work on single objects without starting the store. The one on
 * subscriptions runs it and writes the saved records by hand between two starts.
 */
#include "engine/base/Hash.h"
#include "framework/store/platform/GoogleInAppPurchasesService.h"
#include "framework/store/platform/GoogleRecords.h"
#include "tests/framework/store/StoreTest.h"

namespace OlvexStore {
namespace {

using namespace engine;
using namespace Nembrio::InAppPurchases;
using PurchasesTest = StoreTest;

TEST_F(PurchasesTest, TheNumberIsFoundInAPrice) {
    // Separators stay as they are, the non-breaking space between thousands included. A price
    // without decimals, such as "$5", gives an empty text.
    for (auto [price, number] : std::map<std::string, std::string>{
             {"€1,99", "1,99"}, {"US$ 12.99", "12.99"}, {"1\u00A0234,50 zł", "1\u00A0234,50"}, {"$5", ""}}) {
        auto product = Make<GoogleProduct>("id", "storeId");
        StoreProduct record;
        record.price = price;
        product->Update(record);
        EXPECT_EQ(product->TrimmedPrice(), number) << price;
    }
}

TEST_F(PurchasesTest, ASavedSubscriptionEndsOrIsReplacedByAnotherOfItsGroup) {
    AddContent("device/products.xml",
               "<products><product id='month' kind='subscription' price='1.99' currency='EUR'/>"
               "<product id='year' kind='subscription' price='9.99' currency='EUR'/></products>");
    AddItems(R"({"itemID": "Month", "isInapp": true}, {"itemID": "Year", "isInapp": true})");
    Append("iapsAndroidGooglePlayStore/products",
           R"({"productId": "Month", "storeProductId": "month", "productType": "Subscription"},
              {"productId": "Year", "storeProductId": "year", "productType": "Subscription"})");
    // Only one subscription of a group can be active, so buying Year must later displace Month.
    Append("iapsAndroidGooglePlayStore/subscriptionGroups", R"({"productIds": ["Month", "Year"]})");
    NewPlatform();
    Start();
    EXPECT_EQ(Buy("Month"), "+");
    std::string token = platform->Purchases().at(0).purchaseToken;
    std::int64_t inAnHour = (Clock::UtcNow() + TimeSpan::FromHours(1)).Ticks();
    // A record holds the purchase token and the end date in ticks, here an hour ahead so that it
    // is still valid.
    std::string saved = "pt:" + token + "|si:ed:" + std::to_string(inAnHour);
    // The list names the subscriptions by the hash of their store id, and each record lies under
    // the hash of its own key.
    preferences.SetText("SAVED_SUBS", Sha1("month") + "|" + Sha1("year"));
    preferences.SetText(Sha1("SAVED_SUB_month"), saved);
    // An end date that is not a number counts as already over, so this record must drop out at the
    // restart.
    preferences.SetText(Sha1("SAVED_SUB_year"), "pt:expired|si:ed:soon");

    Restart();
    EXPECT_EQ(preferences.GetText("SAVED_SUBS"), Sha1("month"));
    EXPECT_EQ(preferences.GetText(Sha1("SAVED_SUB_month")), saved);
    auto service = Core::GetService<GoogleInAppPurchasesService>();
    // The ended subscription can still be looked up by its token, but it is not active.
    EXPECT_FALSE(service->GetPurchase("expired")->SubscriptionInfo()->Active());
    PendingPurchase ordered(*service, "Year");
    EXPECT_TRUE(ordered.State() == PurchaseState::Pending && ordered.Product()->Id() == "Year");
    int started = 0;
    Subscription counting = service->SubscriptionStarted.Add([&](const auto&) { ++started; });
    EXPECT_EQ(Buy("Year"), "+");
    EXPECT_EQ(started, 1);
    // Subscriptions are not consumable, so Year must outlast this call. Month is gone because Year
    // replaced it.
    service->ConsumeAll();
    ASSERT_EQ(platform->Purchases().size(), 1u);
    EXPECT_EQ(platform->Purchases()[0].productId, "year");
}

TEST_F(PurchasesTest, ProductsAreImportedFromThePublishersParameters) {
    struct Parameters : IPmsdkConfigurationImporter {
        bool ContainsKeyAndroid(const std::string& key) const override { return values.contains(key); }
        // Throws for an unknown key, so the importer has to ask whether the key is there before it
        // reads.
        std::string GetValueAndroid(const std::string& key) const override { return values.at(key); }
        std::map<std::string, std::string> values = {{"a", "A"},
                                                     {"b", "B"},
                                                     {"x", "X"},
                                                     {"z", "Z"},
                                                     {"NonconsumableIaps", "x;b;absent"},
                                                     {"Subscriptions", "x,y;z"},
                                                     {"PM_FORCE_MANUAL_IAP_RESTORE", "TRUE"},
                                                     {"PM_DISABLE_SUBS_LOCAL_STORAGE", "1"}};
    };
    auto node = Make<GooglePlayStoreConfigNode>();
    // The blanks around "a" are cut off, and the empty entry is skipped, as is the one without a
    // value.
    node->plistImportSupportingData = " a ,,absent";
    node->ImportConfigurationFromPmsdk(Parameters());
    std::string products;
    for (const auto& [id, storeId, type] : node->products)
        products += id + storeId + std::to_string(int(type)) + " ";
    // Each entry is id, store id and type. "x" is listed as non-consumable and as a subscription,
    // and the subscription wins but keeps its earlier place. "y" has no store id and gives no
    // product.
    EXPECT_EQ(products, "aA1 xX3 bB2 zZ3 ");
    // A semicolon parts the groups and a comma their members. "y" stays in its group although it
    // is no product.
    EXPECT_EQ(node->subscriptionGroups.at(0).productIds, (std::vector<std::string>{"x", "y"}));
    // "TRUE" counts whatever its case and turns the automatic restore off, whereas "1" in the next
    // parameter does not count as true, so the local storage stays on.
    EXPECT_FALSE(node->enableAutomaticPurchaseRestoration);
    EXPECT_TRUE(node->enableLocalSubscriptionStorage);
}

} // namespace
} // namespace OlvexStore
