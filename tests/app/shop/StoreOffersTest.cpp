/*
 * Checks the rules behind the shop: when part offers renew, what is drawn, how costs are paid, and
 * how panels, buttons and currency menus follow the balance and what is owned. Most tests call the
 * store's classes directly after Start and open no shop window. Settings and balances are written
 * first, then the code under test is asked, often twice, because a first answer can change the
 * next.
 */
#include "engine/base/Number.h"
#include "engine/physics/BoxCollider.h"
#include "engine/render/Sprite.h"
#include "engine/scene/NamedValues.h"
#include "engine/ui/Image.h"
#include "framework/core/services/IDataService.h"
#include "framework/store/StoreCommands.h"
#include "game/progression/crates/GenericItem.h"
#include "game/spare/CurrencyMenus.h"
#include "game/store/Cost.h"
#include "game/store/PricePanel.h"
#include "game/store/panels/UIStoreItemsPanel.h"
#include "game/store/tiles/UIStorePack.h"
#include "tests/app/shop/ShopTest.h"

namespace Shop {
namespace {

using namespace engine;

TEST_F(ShopTest, OffersRenewAtChangeHoursAndOnAnotherDay) {
    // The change hours are 16 and 8. From 9:00 to 15:59 neither is crossed, and 16:00 sharp
    // already counts. From 16:00 to 7:00 the next day no hour of the new day has come yet, but the
    // new date alone is enough.
    const struct {
        const char* name;
        DateTime last, now;
        bool renews;
    } cases[] = {
        {"before the hour", DateTime(2026, 5, 20, 9), DateTime(2026, 5, 20, 15, 59), false},
        {"at the hour", DateTime(2026, 5, 20, 9), DateTime(2026, 5, 20, 16), true},
        {"after the last hour", DateTime(2026, 5, 20, 16), DateTime(2026, 5, 20, 23), false},
        {"next morning", DateTime(2026, 5, 20, 16), DateTime(2026, 5, 21, 7), true},
        {"new year", DateTime(2026, 12, 31, 23), DateTime(2027, 1, 1), true},
        {"clock set back a day", DateTime(2026, 5, 20, 16), DateTime(2026, 5, 19, 16), false},
        {"clock set back ten years", DateTime(2036, 12, 31, 20), DateTime(2026, 5, 20, 16), false},
    };
    for (const auto& c : cases) {
        Clock::SetUtcNow(c.now.ToUtc());
        // Each case gets a core of its own, stopped at the end of the loop, so no remembered
        // renewal leaks into the next.
        Start();
        Offered().changeHours = {16, 8};
        StoreOfferedItems::HandleTimerStateChanged(c.last);
        EXPECT_EQ(StoreOfferedItems::IsTimeToChangePartsOffer(), c.renews) << c.name;
        // The first question uses up the renewal, so asking again at the same time must answer no.
        EXPECT_FALSE(StoreOfferedItems::IsTimeToChangePartsOffer()) << c.name;
        // For the clock set back ten years, a day later is still long before the last change in
        // 2036. Renewing here therefore requires that the remembered time follows the clock back,
        // or the offers would stand still for years.
        Clock::SetUtcNow((c.now + TimeSpan::FromDays(1)).ToUtc());
        RunSeconds(5);
        EXPECT_TRUE(StoreOfferedItems::IsTimeToChangePartsOffer()) << c.name << ", a day later";
        StopCore();
    }
}

TEST_F(ShopTest, EveryPartComesOnOfferWithItsFullLimit) {
    Start();
    std::set<std::string> seen;
    // With 8 of 24 parts in each draw, 200 draws leave practically no chance of missing one if all
    // can be drawn.
    for (int i = 0; i < 200; ++i) {
        StoreOfferedItems::ResetPartsOffer();
        std::set<std::string> drawn;
        std::string limits;
        for (const Ref<OfferedItem>& offer : StoreOfferedItems::GetPartsOffers()) {
            drawn.insert(offer->storeItemKey);
            // Reads the limit and sets it to 0 as if sold out. The next reset has to restore it,
            // or the following round would read zeros.
            limits += ToText(std::exchange(offer->limit, 0));
        }
        ASSERT_EQ(drawn.size(), 8u);
        // One digit for each offer in order, so this checks both the limits and their places.
        ASSERT_EQ(limits, "44324432");
        // This moves keys out of the drawn set, so its size has to be checked before.
        seen.merge(drawn);
    }
    EXPECT_EQ(seen.size(), 24u);
}

TEST_F(ShopTest, AFreePartFollowsItsChances) {
    Start();
    // The last number of each setting is the amount given, which tells the rarities apart: 1 for
    // Legendary, 2 for Rare. The 3 set beforehand stays for Common, so amount - 1 picks the
    // expected prefix.
    Offered().freePartsSettings = {{"Rare", 0.25f, 2}, {"Legendary", 0.05f, 1}};
    std::map<int, int> byAmount;
    for (int i = 0; i < 2000; ++i) {
        auto reward = Make<Lotmark::LootItem>();
        reward->amount = 3;
        StoreOfferedItems::GetFreePart(*reward);
        ASSERT_TRUE(
            reward->currency.starts_with(std::array{"Legendary_", "Rare_", "Common_"}[reward->amount - 1]));
        ++byAmount[reward->amount];
    }
    // Of 2000 draws, 0.05 gives 100 and 0.25 gives 500. The tolerances are about four standard
    // deviations, so chance alone rarely fails the test.
    EXPECT_NEAR(byAmount[1], 100, 40);
    EXPECT_NEAR(byAmount[2], 500, 80);
}

TEST_F(ShopTest, AGiftThatTheSaveHasLostIsLeftOut) {
    using Gifts = StoreOfferedItems::Offers;
    Start();
    const std::size_t count = StoreOfferedItems::GetFreeItemsOffers().size();
    // Puts an empty entry into the saved list itself; the getter has to skip it and still return
    // the others.
    Core::Data()->GetProperty<Ref<Gifts>>("avaible_free_items_property")->Value()->push_back(nullptr);
    EXPECT_EQ(StoreOfferedItems::GetFreeItemsOffers().size(), count);
}

TEST_F(ShopTest, ACostIsPaidWholeOrNotAtAll) {
    Start();
    SetBalance("Gold", 30);
    // An amount of 0 does not count as affordable.
    EXPECT_FALSE(Cost("Beads", 0).IsAffordable());
    const Cost cost("Gold", 30);
    EXPECT_TRUE(cost.IsAffordable() && cost.ReduceCost());
    // The first payment took the balance to 0. The || makes sure that ReduceCost is really tried
    // after the refusal; had it taken anything, the return of 30 below would not end at exactly
    // 30.
    EXPECT_FALSE(cost.IsAffordable() || cost.ReduceCost());
    cost.ReturnCost();
    EXPECT_EQ(Balance("Gold"), 30);
}

TEST_F(ShopTest, ThePricePanelMarksGoldAndPartsApart) {
    Start();
    for (auto part : {"Common_Engine", "Common_Gearbox", "Common_Suspension"}) SetBalance(part, 2);
    Handle<PricePanel> panel = Load("Store/PricePanel")->Get<PricePanel>();
    // One short of tyres, one short of gold, then enough of both. The other three parts stay at 2,
    // so they never decide the outcome.
    for (auto [gold, tyres] : {std::pair(2500, 1), {2499, 2}, {2500, 2}}) {
        SCOPED_TRACE(Format("{0} Gold, {1} tyres", gold, tyres));
        SetBalance("Gold", gold);
        SetBalance("Common_Tyres", tyres);
        panel->Refresh("saloon");
        EXPECT_EQ(panel->currencyIcon->GetSprite() == panel->requireMetIcon, gold == 2500);
        EXPECT_EQ(panel->partsIcon->GetSprite() == panel->requireMetIcon, tyres == 2);
        // Only 2500 + 2 makes 2502; both other pairs add up to 2501, so green needs gold and parts
        // together.
        EXPECT_EQ(panel->Get<Image>()->Color() == NamedValues::Get<Color>("green"), gold + tyres == 2502);
    }
    EXPECT_EQ(panel->GetBelow<Nembrio::UI::Label>()->Text(), "2,500");
}

TEST_F(ShopTest, ButtonsFollowWhatIsOwned) {
    Start();
    Handle<SceneObject> buttons = FromText(R"(<template><object name="Buttons">
        <object name="Until"><BoxCollider/><ShopButtonStateChangeWithIAP itemID="NoAds"/></object>
        <object name="After"><BoxCollider/><ShopButtonStateChangeWithIAP itemID="NoAds" stateWithIAP="true"/></object>
        <object name="Blocker"/><RemoveAdsButton blocker="Blocker"/></object></template>)");
    // Not owned has to come first, since the unlock is not taken back within the test.
    for (bool isOwned : {false, true}) {
        if (isOwned) Core::Store()->UnlockStoreItem("NoAds");
        EXPECT_EQ(buttons->FindBelow("Until")->Get<BoxCollider>()->IsEnabled(), !isOwned);
        EXPECT_EQ(buttons->FindBelow("After")->Get<BoxCollider>()->IsEnabled(), isOwned);
        EXPECT_EQ(buttons->FindBelow("Blocker")->IsActive(), isOwned);
    }
}

TEST_F(ShopTest, TheCheatTakesNoRealMoneyAndThePlainPanelNeedsNoOffers) {
    Start();
    Open(Diamonds);
    As<UIStoreDiamonds>(Tiles()[0])->CheatBuyItem();
    EXPECT_EQ(Platform().Sales(), 0);
    EXPECT_EQ(Balance("Diamonds"), 0); // the pack has no price in Gold

    Handle<UIStoreOffersPanel> plain = Create()->Add<UIStoreOffersPanel>();
    // Hiding first makes the check below depend on what ShowPanel does, not on how a new object
    // starts.
    plain->HidePanel();
    plain->ShowPanel();
    EXPECT_TRUE(plain->HasOffers() && plain->IsActive());
}

TEST_F(ShopTest, TheCurrencyMenusKeepTheirVehicleWhenTheMoneyComes) {
    using Lotmark::CurrencyMenus;
    // The windows are loaded by these keys further down, so their templates have to be in the
    // content by then.
    for (std::string key : {"EndScreenCurrencyEnoughMenu", "EndScreenCurrencyNotEnoughMenu"}) {
        AddContent(key + ".template.xml",
                   R"(<template><use template="UI/Frames/Dialog"><ModalWindow key=")" + key + R"("/>
            </use></template>)");
    }
    Start();
    Handle<CurrencyMenus> menus = FromText(R"(<template><object name="Menus">
        <Nembrio.Store.BuyItemForCurrencyParam/><Label/><DisplayStoreItemCurrencyCost/>
        <CurrencyMenus unlockCarCurrencyCondition="." unlockCarDisplayIAPCurrencyCount="."
                       notEnoughCurrencyIAPCurrencyCount="." imagesParent="."/>
        <object name="saloon"/><object name="van"/></object></template>)")
                                      ->Get<CurrencyMenus>();
    auto load = [](const char* key) {
        return As<Nembrio::UI::Window>(Core::UI()->LoadAndRegisterWindow(key));
    };
    menus->EnoughCurrencyMenu = load("EndScreenCurrencyEnoughMenu");
    menus->NotEnoughCurrencyMenu = load("EndScreenCurrencyNotEnoughMenu");
    int bought = 0;
    Subscription counting = CurrencyMenus::SpecificGarageVehicleBought.Add([&] { ++bought; });
    player.Step();

    CurrencyMenus::OpenEndScreen("van");
    player.Wait(1);
    EXPECT_TRUE(menus->NotEnoughCurrencyMenu->IsVisible());
    // The money arrives while the refusing menu is open. The menus have to swap by themselves and
    // still mean the van, with the saloon's object hidden.
    SetBalance("Gold", 5000);
    player.Wait(1);
    EXPECT_TRUE(menus->EnoughCurrencyMenu->IsVisible() && menus->NotEnoughCurrencyMenu->IsHidden());
    EXPECT_EQ(menus->unlockCarCurrencyCondition->itemID, "van");
    EXPECT_FALSE(menus->Object().FindBelow("saloon")->IsActive());

    EXPECT_TRUE(Core::Store()->TryItemPurchaseForCurrency("van"));
    player.Wait(1);
    // Exactly 1 also catches a purchase that is announced twice.
    EXPECT_TRUE(bought == 1 && menus->EnoughCurrencyMenu->IsHidden());
}

} // namespace
} // namespace Shop
