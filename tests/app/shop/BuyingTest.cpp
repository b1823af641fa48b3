/*
 * Plays the shop as a user would and compares the popups' words, the tiles and the balances with
 * each other. In most tests the fixture starts the game, balances or patches are set, a tab is
 * opened, a tile is bought by its index and Answer() gives the text of the reply. Tiles() reflects
 * the tab being shown, so an index means something else after a tab is changed. KillAndStart()
 * stands between steps whose results must outlive the process. The last tests run in the open
 * world, where the shop also has to get along with a moving car.
 */
#include "engine/base/Text.h"
#include "engine/device/ScreenDialogs.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/kit/Tabs.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/progression/crates/LootHandler.h"
#include "game/store/panels/UIStoreItemsPanel.h"

#include "game/ui/indicators/Indicator.h"
#include "game/ui/windows/UIPopup.h"
#include "tests/app/cars/OpenWorldTest.h"
#include "tests/app/shop/ShopTest.h"

namespace Shop {
namespace {

using namespace engine;

TEST_F(ShopTest, APartSellsOutAndStaysSoAfterAKill) {
    Start();
    SetBalance("Gold", 450);
    Open(Parts);
    ASSERT_EQ(Tiles().size(), 8u);
    EXPECT_TRUE(IsSelected(0));
    const std::string part = Tiles()[1]->Offer()->storeItemKey;
    // Starts the part at zero, so that the 4 checked later can only come from the purchases below.
    SetBalance(part, 0);
    for (int i = 0; i < 4; ++i) {
        Buy(1);
        EXPECT_TRUE(Answer().starts_with("You bought: Common "));
        EXPECT_TRUE(IsSelected(1));
    }
    // The limit of four is used up. The 50 gold left would not pay for a fifth either (450 - 4 *
    // 100), yet the reply names the next offers: the limit is checked before the gold.
    Buy(1);
    EXPECT_TRUE(Contains(Answer(), "New offers come in 01:59:"));

    // The first pass checks the running game, the second what was restored after a kill. The
    // second pass ends with a restart too, so the purchase below also works on restored data.
    for (const char* when : {"at once", "after the kill"}) {
        SCOPED_TRACE(when);
        EXPECT_EQ(Balance("Gold"), 50);
        EXPECT_EQ(Balance(part), 4);
        EXPECT_TRUE(player.Sees("shop.soldOut") && !Tiles()[1]->IsAvailable());
        KillAndStart();
        Open(Parts);
    }
    Buy(0);
    EXPECT_EQ(Answer(), "You don’t have enough gold.");
    // A purchase refused for lack of gold must not use up the limit.
    EXPECT_EQ(Tiles()[0]->Offer()->limit, 4);
}

TEST_F(ShopTest, SetsAndGoldCostWhatTheirTilesSay) {
    Start(R"({"testPlugins": {"config": {"parameters": {"STORE_ITEM_PARAMETER_GOLD1000_COUNT": "1234"}}}})");
    SetBalance("Gold", 499);
    Open(StoreOffers);
    // One gold short of the price: nothing may be taken, not even in part.
    Buy(0);
    EXPECT_EQ(Answer(), "You don’t have enough gold.");
    EXPECT_EQ(Balance("Gold"), 499);

    // Exactly the price is enough and leaves zero, which is why the gold pack below must bring the
    // balance to 5500 and no more.
    SetBalance("Gold", 500);
    const auto parts = {"Common_Engine", "Common_Gearbox", "Common_Suspension", "Common_Tyres"};
    for (auto part : parts) SetBalance(part, 0);
    Buy(0);
    EXPECT_EQ(Answer(), "You bought: Common set");
    for (auto part : parts) EXPECT_EQ(Balance(part), 1) << part;

    SetBalance("Diamonds", 100);
    player.Press("GoldTab");
    Buy(1);
    EXPECT_EQ(Answer(), "You bought: 5,500 gold");
    EXPECT_EQ(Balance("Gold"), 5500);
    EXPECT_EQ(Balance("Diamonds"), 0);
    EXPECT_TRUE(player.Sees("1,234"));
}

TEST_F(ShopTest, ItCostsWhatAPatchSaysWhileTheWindowIsOpen) {
    Start();
    SetBalance("Gold", 5000);
    Open(StoreOffers);
    // The window has to be open before the patch comes, as the point is that tiles already shown
    // take the new price. What is charged must agree with it: 5000 - 4321 = 679.
    Nembrio::Config::ConfigTools::ApplyPatch(
        R"({"storeConfig":{"storeItems":{"52":{"itemsCurrencyCosts":{"0":{"cost":4321}}}}}})", true);
    EXPECT_TRUE(player.Sees("4,321"));
    Buy(0);
    EXPECT_EQ(Answer(), "You bought: Common set");
    EXPECT_EQ(Balance("Gold"), 679);
}

TEST_F(ShopTest, APackGivesWhatAPatchHasPutIntoIt) {
    using Nembrio::Config::ConfigTools;
    // The text leaves three objects open, the root, "storeConfig" and "storeItems", and the three
    // braces at the end close them around whatever change is passed in.
    const auto patchOfItem = [](const char* change) {
        return std::string(R"({"storeConfig":{"storeItems":{"25":)") + change + "}}}";
    };
    Allow("is left out.");
    Start();
    // First the item is taken out altogether and the game restarted; the next patch then has to
    // bring it back with a new amount.
    ConfigTools::ApplyPatch(patchOfItem("null"), true);
    KillAndStart();
    ConfigTools::ApplyPatch(patchOfItem(R"({"bindingParameters":{"1":{"value":"1500"}}})"), true);
    SetBalance("Diamonds", 20);
    // From zero, the 1500 at the end is the patched content of the pack alone.
    SetBalance("Gold", 0);
    Open(Cash);
    EXPECT_TRUE(player.Sees("1,500"));
    Buy(0);
    EXPECT_TRUE(Answer().starts_with("You bought"));
    EXPECT_EQ(Balance("Gold"), 1500);
}

TEST_F(ShopTest, DiamondsComeFromTheSimulatedStore) {
    Start();
    Open(Diamonds);
    EXPECT_TRUE(player.Sees("4.99 EUR"));
    // The simulated platform answers by this value, so it is set before the press that asks for
    // it.
    Platform().outcome = Outcome::Cancelled;
    Buy(1);
    EXPECT_EQ(Answer(), "The purchase was not completed.");
    EXPECT_EQ(Balance("Diamonds"), 0);

    Platform().outcome = Outcome::Bought;
    Buy(1);
    EXPECT_EQ(Answer(), "Your purchase is complete.");
    EXPECT_EQ(Balance("Diamonds"), 500);
    // Restoring twice shows that the first request has been finished and does not block the next.
    for (int i = 0; i < 2; ++i) {
        player.Press("Restore");
        EXPECT_EQ(Answer(), "Your purchases are restored.");
    }
    Core::Store()->ItemPurchaseFail.Raise("");
    // Gives a popup the time to appear; without the wait its absence would prove nothing.
    player.Wait(1);
    EXPECT_FALSE(player.Sees("purchaseFail"));
}

TEST_F(ShopTest, PricesFollowTheLanguage) {
    Start();
    // The first element names the pair's type, and the braces of the second are converted to it.
    for (auto [language, price] : {std::pair("English", "4.99 EUR"), {"German", "4,99 EUR"}}) {
        Core::Localization()->SetActiveLanguage(language);
        player.Wait(0.5);
        Open(Diamonds);
        EXPECT_TRUE(player.Sees(price)) << language;
        // The next language is then checked on a window that is opened afresh.
        Close();
    }
}

TEST_F(ShopTest, WithTheStoreOfflineEveryPressIsAnswered) {
    for (int i = 0; i < 4; ++i) Expect("Error: offline");
    Platform().outcome = Outcome::Offline;
    Start();
    Open(Diamonds);
    EXPECT_TRUE(player.Sees("Not available"));
    Buy(1);
    EXPECT_EQ(Answer(), "The purchase was not completed.");
    player.Press("Restore");
    EXPECT_EQ(Answer(), "Your purchases could not be restored.");

    // Once the store can be reached again, restoring also fetches the prices: the tile that said
    // "Not available" now shows one.
    Platform().outcome = Outcome::Bought;
    player.Press("Restore");
    Answer();
    EXPECT_TRUE(player.Sees("4.99 EUR"));
}

TEST_F(ShopTest, GiftsAreGivenAsOftenAsTheirLimitSays) {
    Start();
    Open(Parts);
    EXPECT_EQ(Window()->freeItemsIndictaor->Value(), 3);
    // Looking at the gifts is enough to clear the indicator; none has to be taken.
    player.Press("FreeTab");
    EXPECT_EQ(Window()->freeItemsIndictaor->Value(), 0);
    auto sitThrough = [&] {
        while (StoreUtils::IsBuyingForVideo()) player.Step();
    };

    // A cancelled video and one that is not available give no gold and use up no gift: the first
    // round of the loop below still finds a limit of 3 and a balance of 0.
    LayOverPlugins(R"({"ads": {"video": {"showVideoResult": "Cancel"}}})");
    Buy(0);
    sitThrough();
    LayOverPlugins(R"({"ads": {"video": {"showVideoResult": "Success", "isAvailable": false}}})");
    player.Wait(1);
    Buy(0);
    player.WaitFor("UIPopupWindow");
    EXPECT_EQ(Lotmark::UIPopup::Displayed(), "VideoAdFailed");
    player.Press("ok");
    EXPECT_EQ(Balance("Gold"), 0);

    // Before each gift the limit and gold are 3 and 0, then 2 and 200, then 1 and 400. The restart
    // in each round makes these the saved values.
    for (int left : {2, 1, 0}) {
        KillAndStart();
        Open(Free);
        ASSERT_EQ(Tiles()[0]->Offer()->limit, left + 1);
        ASSERT_EQ(Balance("Gold"), 200 * (2 - left));
        Tiles()[0]->BuyItem();
        // The second press comes while the video of the first is running and must be ignored. If
        // it counted, the next round would find the limit one too low or the gold 200 too high.
        Tiles()[0]->BuyItem();
        sitThrough();
    }
    player.Wait(1);
    Buy(0);
    EXPECT_TRUE(Contains(Answer(), "New offers come in"));
    for (int tile : {1, 2}) {
        Buy(tile);
        sitThrough();
        player.Wait(1);
    }
    int parts = 0;
    // Part ids such as "Common_Engine" have an underscore, which tells them from Gold and
    // Diamonds. Tiles 1 and 2 together must give one part and three diamonds.
    for (const std::string& id : Core::Store()->GetAllCurrencyIDs())
        parts += Contains(id, "_") ? int(Balance(id)) : 0;
    EXPECT_EQ(parts, 1);
    EXPECT_EQ(Balance("Gold"), 600);
    EXPECT_EQ(Balance("Diamonds"), 3);
    EXPECT_EQ(StoreOfferedItems::UpdateFreeItemsIndicator(), 0);
    // Calls the renewal directly instead of waiting for the hour; the gifts are new again and so
    // is the indicator's 3.
    StoreOfferedItems::HandleTimerStateChanged(StoreOfferedItems::CurrentTime());
    EXPECT_EQ(Window()->freeItemsIndictaor->Value(), 3);
}

TEST_F(ShopTest, ARenewalDuringTheVideoKeepsTheNewLimitFull) {
    Start();
    Open(Free);
    Tiles()[0]->BuyItem();
    // The offers are replaced between the start of the video and its reward. The 200 gold must
    // still arrive, but the gift belongs to the old offer, so the new one keeps its full limit of
    // 3.
    StoreOfferedItems::HandleTimerStateChanged(StoreOfferedItems::CurrentTime());
    Window()->freeItemsPanel->ShowPanel();
    player.WaitUntil("the gift", [] { return Balance("Gold") == 200; });
    EXPECT_EQ(Tiles()[0]->Offer()->limit, 3);
}

TEST_F(ShopTest, ACallbackThatThrowsDoesNotLockTheVideos) {
    Start();
    Expect("no reward");
    ASSERT_TRUE(
        StoreUtils::TryBuyingForVideo("videoForCrate", [] { throw std::runtime_error("no reward"); }));
    // If the exception left the state of buying set, this wait would not end and no further video
    // could be started.
    player.WaitUntil("the end of the video", [] { return !StoreUtils::IsBuyingForVideo(); });
}

TEST_F(ShopTest, ItOpensOnTheTabThatWasAskedForOnlyOnce) {
    Start();
    // Without crates the sets come first in the Packs tab, and the crates' heading has to vanish;
    // both are checked further down.
    Offered().CratesOffers.clear();
    StoreUtils::ShowNoDiamondsPopup();
    player.WaitFor("UIPopupWindow");
    player.Press("popup.toShop");
    player.WaitUntil("the tiles", [] { return !Tiles().empty(); });
    EXPECT_EQ(Tiles()[0]->Offer()->name, "Diamonds100");
    player.WaitFor("UIStoreWindow");
    Close();

    Window()->Show();
    // The window is up after three frames but its tiles come later. The 8 tiles found after a
    // second are those of the Parts tab, not of the Diamonds tab asked for last time.
    player.Step(3);
    EXPECT_TRUE(Window()->IsShowing() && Tiles().empty());
    player.Wait(1);
    EXPECT_EQ(Tiles().size(), 8u);
    player.Press("DiamondsTab"); // that of last time
    EXPECT_EQ(Tiles()[0]->Offer()->name, "Diamonds100");
    Close();

    Open(Packs);
    EXPECT_EQ(Tiles().at(0)->Offer()->name, "SetCommon");
    EXPECT_FALSE(player.Sees("shop.packs"));
    // Parts and Diamonds have both been shown by now, so going back to them must reuse their tiles
    // and leave this count as it is.
    const std::size_t made = Window()->Object().GetAllBelow<UIStoreItem>(true).size();
    player.Press("PartsTab");
    player.Press("DiamondsTab");
    EXPECT_EQ(Window()->Object().GetAllBelow<UIStoreItem>(true).size(), made);
}

TEST_F(ShopTest, ALackingPartLeadsToATabThatSellsIt) {
    using Lotmark::Garage::CarStateManager;
    Start();
    const std::string offered = StoreOfferedItems::GetPartsOffers()[2]->storeItemKey;
    for (std::string part : {"Rare_Engine", "Rare_Gearbox", "Rare_Suspension", "Rare_Tyres"}) {
        SCOPED_TRACE(part);
        const Lotmark::Garage::CraftingCost cost(part, 1);
        // A part on offer leads to the Parts tab, one that is not leads to the packs. The offers
        // are drawn, so the test reads which part is offered and expects the Parts tab for that
        // one only.
        CarStateManager::RequiredPartInShop({cost}) ? CarStateManager::ShowPopupBuyParts(cost)
                                                    : CarStateManager::ShowPopupBuyPacks(cost);
        player.WaitFor("UIPopupWindow");
        player.Press("popup.toShop");
        player.WaitFor("UIStoreWindow");
        player.Wait(0.5);
        EXPECT_EQ(Window()->partsItemsPanel->IsActive(), part == offered);
        EXPECT_FALSE(Tiles().empty());
        Close();
    }
}

TEST_F(ShopTest, AtTheChangeHourThePartsRenewOnce) {
    // Twelve seconds before the change at 14:00:00. It must be set before the start, when the
    // offers' timer first reads the clock.
    Clock::SetUtcNow(DateTime(2026, 5, 20, 13, 59, 48).ToUtc());
    Start();
    SetBalance("Gold", 100);
    Open(Parts);
    EXPECT_TRUE(player.Sees("00:00:11") || player.Sees("00:00:10"));
    // Lowers the limit of the old offer, so that the 4 after the renewal shows a fresh one.
    Buy(0);
    Answer();
    const Ref<OfferedItem> old = Tiles()[0]->Offer();
    // The renewal is recognised by the tile holding another offer object, since a new draw may
    // well bring the same part again.
    player.WaitUntil("the renewal", [&] { return Tiles()[0]->Offer() != old; });
    EXPECT_TRUE(player.Sees("01:59:59") || player.Sees("01:59:58"));
    EXPECT_EQ(Tiles()[0]->Offer()->limit, 4);

    auto names = [] {
        std::string all;
        for (const auto& tile : Tiles()) all += tile->Offer()->name + " ";
        return all;
    };
    const std::string renewed = names();
    // Neither the seconds after the change nor a restart may draw again, or the names would differ
    // from those kept above.
    player.Wait(3);
    KillAndStart();
    Open(Parts);
    EXPECT_EQ(names(), renewed);
}

TEST_F(ShopTest, FaultsOfTheConfigurationAreLoggedAndTheRestIsSold) {
    for (auto fault : {"'CommonPartsOffers' has too few", "'Nowhere' is missing",
                       "'Nothing' can't be handed over", "tiles for 9 offers"})
        Expect(fault);
    Start();
    // The lists are spoilt after the start, which fills them, and before the tab is opened, which
    // makes tiles from them. One common part instead of two leaves 7 tiles rather than 8.
    Offered().CommonPartsOffers.resize(1);
    Offered().CommonPartsOffers[0]->imagePath = "Nowhere";
    Offered().GoldOffers[0]->storeItemKey = "Nothing";
    Offered().FreeItemsOffers.resize(9, Offered().FreeItemsOffers[0]);
    SetBalance("Gold", 100);
    Open(Parts);
    EXPECT_EQ(Tiles().size(), 7u);
    Buy(0);
    EXPECT_EQ(Answer(), "You bought: Common engine");
    for (auto tab : {"FreeTab", "PartsTab", "FreeTab", "GoldTab"}) player.Press(tab);
    EXPECT_EQ(Tiles().size(), 2u);
}

TEST_F(ShopTest, WhatAPatchHasTakenOutIsNotSoldAloneNorInASet) {
    auto names = [](const StoreOfferedItems::Offers& offers) {
        std::string all;
        for (const auto& offer : offers) all += offer->name + " ";
        return all;
    };
    Allow("is empty or unreadable and is left out.");
    Allow("can't be handed over");
    // Taking out one currency has two effects: the part is no longer drawn, and SetCommon, which
    // contains it, is not offered, while the other sets stay.
    Start(R"({"LootContentConfigKey":{"cargoCrates":{"2":null}},"storeConfig":{"currencies":{"6":null}}})");
    EXPECT_EQ(names(StoreOfferedItems::GetCratesOffers()),
              "SmallCargoCrate BigCargoCrate SmallSocialCrate BigSocialCrate ");
    EXPECT_EQ(names(StoreOfferedItems::GetSpecialOffers()), "SetRare SetLegendary ");
    // The draw is random, so one look could miss the part by luck. The reset runs after each
    // check, so the first of the twenty looks is at the draw made by the game itself.
    for (int draw = 0; draw < 20; ++draw, StoreOfferedItems::ResetPartsOffer())
        EXPECT_FALSE(Contains(names(StoreOfferedItems::GetPartsOffers()), "Common_Tyres"));
}

TEST_F(ShopTest, ABoughtCrateOpensOnce) {
    Start();
    std::string opened;
    // Ids are appended rather than assigned, so a crate opened twice would show as its name
    // written twice.
    Subscription opening =
        Lotmark::LootHandler::SpecificCrateOpened.Add([&](const std::string& id) { opened += id; });
    // Enough for one crate but not for two: the second round is refused and must open nothing.
    SetBalance("Diamonds", 12);
    Open(Packs);
    for (auto said : {"You bought: Wooden crate", "You don’t have enough diamonds."}) {
        Buy(0);
        EXPECT_EQ(Answer(), said);
        EXPECT_EQ(opened, "SmallCargoCrate");
    }
}

// A suite name of its own lets a test filter pick these slower tests or leave them out.
class LongShopTest : public ShopTest {};

TEST_F(LongShopTest, OpeningTakesNoLongFrame) {
    Start();
    StoreUtils::ShowNoDiamondsPopup(); // the first window of all makes the atlas and the font's page
    player.WaitFor("UIPopupWindow");
    player.Back();
    player.Wait(1);
    // Measures the processor time of this thread only, so that sleeping between frames or a busy
    // machine does not count as a long frame.
    auto processorSeconds = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
    };
    double longest = 0;
    for (int frame = 0; frame < 40; ++frame) {
        const double start = processorSeconds();
        // Show() is inside the measured span of the first frame. The other 39 frames are there
        // because the tiles are made some frames later.
        if (frame == 0) Window()->Show();
        player.Step();
        longest = std::max(longest, processorSeconds() - start);
    }
    // Makes sure that the tiles were made within the measured frames; otherwise the limit of 80
    // milliseconds would be met by measuring too early.
    EXPECT_EQ(Tiles().size(), 8u);
    RecordProperty("milliseconds", int(longest * 1000));
    EXPECT_LT(longest, 0.08);
}

// Also saves the pictures "shop-...".
TEST_F(LongShopTest, EveryTabFitsInEachLanguage) {
    Start();
    SetBalance("Gold", 1234);
    // Puts a tile with nothing left into the pictures of two tabs, as its look needs room as well.
    StoreOfferedItems::GetPartsOffers()[2]->limit = 0;
    StoreOfferedItems::GetFreeItemsOffers()[1]->limit = 0;
    Open(Parts);
    for (auto [language, width, height] : {std::tuple("English", 1280, 720),
                                           {"German", 1024, 768},
                                           {"Arabic", 1260, 540},
                                           {"Russian", 1280, 720}}) {
        Core::Localization()->SetActiveLanguage(language);
        Screen::SetResolution(width, height, false);
        // Parts comes last because the purchase after this loop presses a tile in the tab that is
        // still open.
        for (std::string tab : {"Gold", "Diamonds", "Packs", "Offers", "Free", "Parts"}) {
            player.Press(tab + "Tab");
            player.Wait(0.3);
            player.Picture(Format("shop-{0}-{1}", language, tab));
            player.Inspect("UIStoreWindow");
        }
        Buy(2);
        player.WaitFor("UIStorePurchasePopup");
        player.Wait(0.3);
        player.Picture(Format("shop-{0}-Popup", language));
        Answer();
    }
}

class ShopInTownTest : public Lotmark::OpenWorldTest, public testing::WithParamInterface<InputDevice> {};

TEST_P(ShopInTownTest, TheCarWaitsWhileEveryTabSellsSomething) {
    player.Use(GetParam());
    ScreenDialogs dialogs;
    Device::Use<Dialogs>(dialogs);
    DriveOff([] { Core::Store()->SetCurrencyCount("Gold", 600); });
    player.Hold("Throttle", 2);
    player.Tap("SidePanel");
    player.Wait(0.5);
    Handle<UIStoreWindow> shop = Core::UI()->GetWindow<UIStoreWindow>();
    EXPECT_EQ(player.GoTo("Shop")->GetBelow<Lotmark::Indicator>()->Value(), 3);
    player.Press("Shop");
    player.WaitFor("UIStoreWindow");
    player.Wait(0.5);

    const Vector3 place = Position();
    int sales = 0;
    Subscription counting =
        Core::Store()->CurrencyCountChanged.Add([&](const std::string&, std::int64_t) { ++sales; });
    Core::Store()->AddCurrency("Diamonds", 100);
    for (std::size_t i = 0; i < shop->Object().GetAllBelow<Nembrio::UI::Tab>().size(); ++i) {
        // The counter rises with every change of a balance, also with the diamonds added above, so
        // it starts anew for each tab.
        sales = 0;
        player.Tap("Submit");
        if (shop->diamondsItemsPanel->IsActive()) {
            player.Wait(1);
            player.Tap("Submit"); // "Buy" in the platform's dialog
        }
        player.WaitUntil("a sale", [&] { return sales > 0; });
        player.Wait(1);
        // A bought crate opens its own window, which has to be collected before the purchase popup
        // can be waited for.
        if (!Core::UI()->GetWindow("UILootOpenWindow")->IsHidden()) {
            player.WaitUntil("the crate to open", [&] { return player.Sees("Collect"); });
            player.Wait(1);
            player.Press("Collect");
        }
        // Gifts are handed over without a purchase popup, so waiting for one in that tab would
        // fail.
        if (!shop->freeItemsPanel->IsActive()) {
            player.WaitFor("UIStorePurchasePopup");
            player.Back();
        }
        player.WaitFor("UIStoreWindow");
        player.Tap("Next");
        player.Step(3);
    }
    // The throttle is held with the shop still open: the input must not reach the car.
    player.Hold("Throttle", 1);
    EXPECT_LT(Distance(Position(), place), 0.01f);

    player.Back();
    player.Wait(1);
    EXPECT_GT(Distance(Position(), place), 0.5f); // it drives on as it did

    player.Tap("SidePanel");
    player.Wait(0.5);
    EXPECT_EQ(player.GoTo("Shop")->GetBelow<Lotmark::Indicator>()->Value(), 0); // he has seen the gifts
}
// The empty first argument gives the suite no prefix, and the whole test runs once for each of the
// two devices.
INSTANTIATE_TEST_SUITE_P(, ShopInTownTest, testing::Values(InputDevice::Keyboard, InputDevice::Gamepad),
                         Lotmark::DeviceName);

using LatePurchaseTest = Lotmark::OpenWorldTest;

TEST_F(LatePurchaseTest, EachAnswerIsToldInTownAlthoughHeBuysSomethingElseFirst) {
    DriveOff([] { Core::Store()->SetCurrencyCount("Gold", 600); });
    auto read = [&](std::string_view text) {
        player.WaitFor("UIStorePurchasePopup");
        EXPECT_TRUE(player.Sees(text)) << text;
        player.Press("Ok");
        player.Wait(0.5);
    };
    player.Hold("Throttle", 2);
    // Both answers arrive while the car is moving and before the shop opens. They must be kept,
    // not lost, when another purchase shows its popup first.
    Core::Store()->ItemPurchaseSuccess.Raise("Diamonds100");
    Core::Store()->ItemPurchaseFail.Raise("Diamonds500");
    StoreUtils::ShowShop(StorePanelToShow::Parts);
    player.WaitFor("UIStoreWindow");
    player.Wait(0.5);
    player.Tap("Submit");
    read("youBoughtFormatLabel");
    player.Back();
    // Back in town the kept answers are told one after the other, in the order in which they came.
    player.Hold("Brake", 2);
    read("purchaseSuccess");
    read("purchaseFail");
    // Time for a further popup to come up; none may, as each answer is told once.
    player.Wait(2);
    EXPECT_TRUE(Core::UI()->GetWindow("UIStorePurchasePopup")->IsHidden());
}

} // namespace
} // namespace Shop
