/*
 * Checks what items cost and contain, and how balances and ownership are kept, with purchases in
 * the game's own currency. Tests extend or replace the catalogue before a start, act through
 * Store, and compare the events, counts and number of saves. Saving happens later than the change
 * itself, so a test waits for the save before Crash, which keeps only what has been written.
 */
#include "framework/core/config/Config.h"
#include "framework/store/goods/IStoreItemBinding.h"
#include "tests/framework/store/StoreTest.h"

namespace OlvexStore {

using namespace engine;

// Fails at the moment of granting, while Bind stays quiet so that the catalogue can still be
// loaded. Catalogue entries name it by its class name, in the checkout tests too.
class ThrowingBinding : public Described, public IStoreItemBinding {
    DESCRIBED(ThrowingBinding)

public:
    void Bind(const Ref<StoreItem>&) override {}
    void ItemPurchased(const Ref<StoreItem>&, const Ref<Nembrio::InAppPurchases::IPurchase>&) override {
        throw std::runtime_error("the binding broke");
    }
};
DESCRIBE(ThrowingBinding) {
    c.Base<IStoreItemBinding>();
}

namespace {

using GoodsTest = StoreTest;

// Gives the field without the braces of an item, so that it can be set among other fields.
// Costs(40) is a price of 40 Gold.
std::string Costs(int gold) {
    return R"("itemsCurrencyCosts": [{"currencyID": "Gold", "cost": )" + std::to_string(gold) + "}]";
}

TEST_F(GoodsTest, ACarIsPaidForOnceAndKept) {
    Start();
    // One short of the price of 3000, so the refusal tests the exact limit.
    Store().AddCurrency(2999);
    Heard();
    EXPECT_FALSE(Store().TryItemPurchaseForCurrency("saloon"));
    EXPECT_EQ(Heard(), "failed saloon; ");

    Store().AddCurrency(1);
    for (int amount : {-1, 0}) {
        Expect("is below 1");
        EXPECT_FALSE(Store().TryItemPurchaseForCurrency("saloon", amount));
    }
    for (const char* id : {"rocket", "truck"}) EXPECT_FALSE(Store().TryItemPurchaseForCurrency(id)) << id;
    Expect("Cannot reduce");
    // Reducing by a negative amount would add gold, so it is refused just like an amount above the
    // balance of 3000.
    EXPECT_FALSE(Store().TryReduceCurrency(-1));
    EXPECT_FALSE(Store().TryReduceCurrency(3001));
    EXPECT_FALSE(Store().IsItemPurchased("saloon"));
    Heard();

    EXPECT_TRUE(Store().TryItemPurchaseForCurrency("saloon", 3)); // there is only one to have
    EXPECT_EQ(Heard(), "Gold 3000>0; got saloon; ");
    WaitUntil([&] { return saves > 0; });
    Crash();
    EXPECT_TRUE(Store().IsItemPurchased("saloon"));
    EXPECT_EQ(Gold(), 0);

    Store().AddCurrency(3000);
    // Buying what is already owned succeeds but takes nothing, so the 3000 stay.
    EXPECT_TRUE(Store().TryItemPurchaseForCurrency("saloon"));
    EXPECT_EQ(Gold(), 3000);
}

TEST_F(GoodsTest, APackGivesItsContentsForEachUnitInOneSave) {
    AddItems(R"({"itemID": "fuel", "isConsumable": true, "initialAmount": 5},
                {"itemID": "medal", )" +
             Pays("Diamonds", 7) + R"(},
                {"itemID": "box", "isConsumable": true, )" +
             Costs(40) + R"(,
                 "dependentItems": [{"itemID": "medal"}, {"itemID": "fuel", "itemCount": 2}]})");
    Start();
    // Three boxes cost 120 and leave 10, while four would cost 160 and are refused as a whole.
    Store().SetCurrencyCount(130);
    WaitUntil([&] { return saves == 1; });
    EXPECT_FALSE(Store().TryItemPurchaseForCurrency("box", 4));
    Heard();
    EXPECT_TRUE(Store().TryItemPurchaseForCurrency("box", 3));
    // The medal is lasting, so three boxes give it once, with its 7 diamonds. Fuel comes with each
    // box.
    EXPECT_EQ(Heard(), "Gold 130>10; Diamonds 0>7; got medal; got fuel; got fuel; got fuel; got box; ");
    WaitUntil([&] { return saves > 1; });
    RunSeconds(1);
    // The first save was for the balance and the second holds the whole purchase. The extra second
    // gives any further save time to show.
    EXPECT_EQ(saves, 2);

    EXPECT_EQ(Store().GetItemCount("box"), 3);
    // There are 5 at the start and 3 times 2 from the boxes, 11 in all. Taking 12 must fail
    // without taking a part.
    EXPECT_FALSE(Store().ConsumeItem("fuel", 12));
    Expect("is below 1");
    EXPECT_FALSE(Store().ConsumeItem("fuel", -1));
    EXPECT_TRUE(Store().ConsumeItem("fuel", 11));
    Restart();
    // The initial amount must not be given again to an item that was used up.
    EXPECT_EQ(Store().GetItemCount("fuel"), 0);
    EXPECT_EQ(Store().GetItemCount("rocket"), 0);
}

TEST_F(GoodsTest, AnOwnedPackBringsItsNewLastingContentsAtTheNextStart) {
    AddItems(R"({"itemID": "club"})");
    Start();
    Store().UnlockStoreItem("club");
    // The pack was unlocked when it had no contents, and now it has some.
    Set("storeConfig/storeItems", R"([{"itemID": "fuel", "isConsumable": true}, {"itemID": "badge", )" +
                                      Pays("Gold", 9) + R"(}, {"itemID": "NoAds", "isInapp": true},
        {"itemID": "club", "dependentItems": [{"itemID": "badge"}, {"itemID": "fuel"}]}])");
    Restart();
    // The second restart shows that the badge pays its gold once: 9, not 18. Fuel is consumable
    // and is not handed out afterwards at all.
    Restart();
    EXPECT_TRUE(Store().IsItemPurchased("badge"));
    EXPECT_EQ(Gold(), 9);
    EXPECT_EQ(Store().GetItemCount("fuel"), 0);
}

TEST_F(GoodsTest, FaultsOfTheCatalogueCostNothingAndStopNoSave) {
    AddItems(R"({"itemID": "egg", "isConsumable": true, "dependentItems": [{"itemID": "hen"}]},
                {"itemID": "hen", "isConsumable": true, "dependentItems": [{"itemID": "egg"}]},
                {"itemID": "air", "isConsumable": true, "autoconsumeOnPurchase": true, )" +
             Costs(5) + R"(},
                {"itemID": "bomb", "bindingClassName": "OlvexStore.ThrowingBinding"})");
    Start();
    Expect("'egg' contains itself");
    Store().AddConsumableItems("egg", 1);
    // The ring is cut when it comes back to its beginning, which leaves one egg and one hen.
    EXPECT_EQ(Store().GetItemCount("egg") + Store().GetItemCount("hen"), 2);
    // The exception reaches the caller, and yet the save that follows must still take place.
    EXPECT_THROW(Store().UnlockStoreItem("bomb"), std::runtime_error);
    WaitUntil([&] { return saves == 1; });

    Store().AddCurrency(5);
    Expect("would give nothing");
    // The 5 gold would suffice, but the item is used up at once and has no contents. It is refused
    // before anything is paid.
    EXPECT_FALSE(Store().TryItemPurchaseForCurrency("air"));
    WaitUntil([&] { return saves == 2; });
    Crash();
    EXPECT_EQ(Gold(), 5);
}

TEST_F(GoodsTest, AListenerThatSavesHalfwayLeavesNoHalfOnTheDisk) {
    Start();
    Store().AddCurrency(3000);
    WaitUntil([&] { return saves == 1; });
    // Saves as soon as the gold has changed, in the middle of the purchase. Gold and car must
    // still reach the disk together, or the crash would leave a player who paid for nothing.
    Subscription hasty =
        Store().CurrencyCountChanged.Add([](auto&&...) { Core::Data()->SaveAllImmediately(); });
    EXPECT_TRUE(Store().TryItemPurchaseForCurrency("saloon"));
    ASSERT_TRUE(preferences.FlushNow());
    Crash();
    EXPECT_EQ(Gold(), 0);
    EXPECT_TRUE(Store().IsItemPurchased("saloon"));
}

TEST_F(GoodsTest, AThresholdCurrencyUnlocksAndIsNeverSpent) {
    Append("storeConfig/currencies", R"({"currencyID": "Fame"})");
    AddItems(R"({"itemID": "cap", "itemsCurrencyCosts": [{"currencyID": "Fame", "cost": 10}]},
                {"itemID": "crown", "itemsCurrencyCosts": [{"currencyID": "Fame", "cost": 11}]})");
    Start();
    // Reaching 10 unlocks the cap but not the crown, which needs 11. Such a currency is compared
    // with the cost and not paid, so the crown cannot be bought with it.
    Store().AddCurrency("Fame", 10);
    Store().AddCurrency("Fame", -4);
    EXPECT_EQ(Heard(), "got cap; Fame 0>10; Fame 10>6; ");
    Expect("non consumable currency 'Fame'");
    EXPECT_FALSE(Store().TryItemPurchaseForCurrency("crown", "Fame"));
}

TEST_F(GoodsTest, OldSavesKeepTheirBalancesAndUntouchedOnesFollowTheCatalogue) {
    Start();
    // Older saves hold int counts under another key than the present 64-bit ones. A negative int
    // count must come back as a balance beyond the range of int.
    Core::Data()->SetPropertyValue<int>("OldCount", 250, "Cloud");
    Core::Data()->SetPropertyValue<int>("RichCount", -1, "Cloud");
    Core::Data()->SetPropertyValue<std::int64_t>("NewerLongCount", 77, "Cloud");
    Append("storeConfig/currencies",
           R"({"currencyID": "Old"}, {"currencyID": "Rich"}, {"currencyID": "Newer"},
                                        {"currencyID": "Fresh", "initialAmount": 100})");
    Restart();
    // The old key disappears once its balance is taken over. The next restart then has to find the
    // balance under the new key.
    WaitUntil([] { return !Core::Data()->ContainsPropertyKey("OldCount"); });
    Restart();
    for (auto [id, balance] : std::map<std::string, std::int64_t>{
             {"Old", 250}, {"Rich", 4'294'967'294}, {"Newer", 77}, {"Fresh", 100}, {"Unknown", -1}})
        EXPECT_EQ(Store().GetCurrencyCount(id), balance) << id;

    Store().AddCurrency("Gold", 1);
    // Two entries have no id and go by their place in the list. Gold was changed and keeps its 1,
    // while the untouched diamonds follow the catalogue to 60.
    Core::Config()->Update(
        *Nembrio::Serialization::Json::GetPropertyTreeFromJson(R"({"storeConfig": {"currencies":
        [{"initialAmount": 50}, {"initialAmount": 60}, {"currencyID": "Patched", "initialAmount": 70}]}})"));
    EXPECT_EQ(Gold(), 1);
    EXPECT_EQ(Diamonds(), 60);
    EXPECT_EQ(Store().GetCurrencyCount("Patched"), 70);
}

TEST_F(GoodsTest, PricesAreShownAndTheSmallestPackIsFound) {
    using enum Nembrio::Store::PriceFormat;
    AddItems(R"({"itemID": "hat", "itemsCurrencyCosts": [{"currencyID": "Diamonds", "cost": 130}]})");
    Start();
    EXPECT_EQ(Store().GetItemFormattedPrice("Diamonds500", "", Raw), "4.99");
    EXPECT_EQ(Store().GetItemFormattedPrice("Diamonds500", "", Name), "4.99 EUR");
    EXPECT_EQ(Store().GetItemFormattedPrice("saloon", "Gold", Name), "3000");
    EXPECT_EQ(Store().GetItemFormattedPrice("saloon", "Beans", Raw), "N/A");
    // The hat costs 130. With 30 exactly 100 are lacking and the small pack does, with 29 it is
    // one too few. With 130 nothing is lacking, and at -2000 no single pack is enough.
    for (auto [balance, pack] :
         std::map<int, std::string>{{-2000, ""}, {29, "Diamonds500"}, {30, "Diamonds100"}, {130, ""}}) {
        Store().SetCurrencyCount("Diamonds", balance);
        EXPECT_EQ(Store().GetMinimumSufficientPackToBuyItem("hat", "Diamonds"), pack) << balance;
    }
}

} // namespace

} // namespace OlvexStore
