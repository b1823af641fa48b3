/*
 * Checks the store's catalogue, as loaded from the core's config, against the products of the
 * purchase service, and then that a price from remote config is what a purchase costs. The first
 * test follows references in both directions, from products to items and from items to currencies,
 * contents and products; the second starts the core anew for each remote value.
 */
#include "framework/core/config/Config.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/store/config/StoreConfigData.h"
#include "framework/store/purchases/IInAppPurchasesService.h"
#include "tests/support/CoreTest.h"

namespace OlvexStore {
namespace {

using DeliveredConfigStoreTest = Nembrio::CoreTest;

// A binding of an unknown class or with a bad parameter fails the test by its line in the log.
TEST_F(DeliveredConfigStoreTest, EverythingInTheCatalogueCanBeSold) {
    StartCore();
    // Products are looked at only once the store has left Initializing, whether or not that went
    // well.
    RunUntil([] { return Core::Store()->State() != Nembrio::Store::StoreState::Initializing; });
    auto platform = Core::GetService<Nembrio::InAppPurchases::IInAppPurchasesService>();
    StoreConfigData catalogue;
    catalogue.Load(*Core::Config());
    auto hasText = [](const std::string& key) {
        std::string text;
        return Core::Localization()->TryGetString(key, text);
    };

    for (const auto& [id, product] : platform->Products()) {
        EXPECT_TRUE(product->Initialized()) << "the simulated store lacks " << product->StoreId();
        EXPECT_TRUE(catalogue.FindItem(id)) << "no item for the product " << id;
    }
    for (const auto& currency : catalogue.GetAllCurrencies())
        EXPECT_TRUE(hasText(currency->nameLocalizedStringKey)) << currency->currencyID;
    for (const auto& item : catalogue.GetAllItems()) {
        SCOPED_TRACE(item->itemID);
        // Of two items with one id the lookup can return only one, so the comparison fails for the
        // other.
        EXPECT_TRUE(catalogue.FindItem(item->itemID) == item) << "stands twice";
        for (const ItemCurrencyCost& price : item->itemsCurrencyCosts)
            EXPECT_TRUE(catalogue.FindCurrency(price.currencyID)) << price.currencyID;
        for (const DependentItem& content : item->dependentItems)
            EXPECT_TRUE(catalogue.FindItem(content.itemID)) << content.itemID;
        if (const BindingParameter* currency = item->FindParameter("currency")) {
            EXPECT_TRUE(catalogue.FindCurrency(currency->value)) << currency->value;
        }
        // What follows concerns only items sold as products of the platform.
        if (!item->isInapp) continue;
        auto product = platform->GetProduct(item->itemID);
        ASSERT_TRUE(product) << "has no product";
        // Rounded, since a price such as 19.99 times 100 can come out just below 1999 and would be
        // cut to 1998.
        EXPECT_EQ(std::lround(product->PriceAmount() * 100), item->valueInCents);
        EXPECT_EQ(product->Type() == Nembrio::InAppPurchases::ProductType::Consumable, item->isConsumable);
        EXPECT_TRUE(hasText(item->nameLocalizedStringKey));
    }
}

TEST_F(DeliveredConfigStoreTest, ARemoteValueSetsThePrice) {
    struct Case {
        std::string remote;
        std::int64_t left; // of 2,500 Gold
        bool isSold;
    };
    // A negative price is refused and leaves the 2500 Gold alone. Text that is no number must not
    // make the item free: 2500 is charged and 0 left. A price of 10 leaves 2490.
    for (const auto& [remote, left, isSold] :
         {Case{"-5", 2500, false}, Case{"abc", 0, true}, Case{"10", 2490, true}}) {
        // The value is put in quotes, so even 10 arrives as text.
        StartCoreWith(R"({"testPlugins": {"config": {"parameters": {"STORE_ITEM_COST_SALOON_GOLD": ")" +
                      remote + "\"}}}}");
        Core::Store()->SetCurrencyCount(2500);
        EXPECT_EQ(Core::Store()->TryItemPurchaseForCurrency("saloon"), isSold) << remote;
        EXPECT_EQ(Core::Store()->GetCurrencyCount(), left) << remote;
        StopCore();
        // Emptied so that nothing kept from this case can sway the next, and only after the core
        // has stopped.
        engine::preferences.DeleteAll();
    }
}

} // namespace
} // namespace OlvexStore
