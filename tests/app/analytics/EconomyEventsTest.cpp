/*
 * Buys, crafts, collects and restores things in a running shop, then reads the analytics file to
 * see which events were written and with what values. The fixture gives consent before anything
 * starts, because the events are read from the file. A test acts, takes the new lines through the
 * shared reader and matches them one to one against patterns, so a surplus event fails as surely
 * as a missing one. Later tests break the sink and the listener, or send a flood of events, and
 * look at the reporter's own memory instead.
 */
#include "engine/base/Text.h"
#include "engine/device/AnalyticsSink.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/store/goods/StoreData.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/player/offers/IdleBonusTimer.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/services/analytics/ExponeaHelper.h"
#include "tests/app/analytics/EventFile.h"
#include "tests/app/shop/ShopTest.h"
#include "tools/debug/panels/ExponeaEventButton.h"

#include <ctime>

namespace Lotmark::Analytics {

using namespace engine;
using Garage::CarStateManager;

namespace {

class EconomyEventsTest : public Shop::ShopTest {
protected:
    EconomyEventsTest() { GiveConsent(); }

    // Other events that came in the meantime are passed over for good: Take moves to the end of
    // the file whatever names it was asked for.
    EventFile::Lines Purchases() {
        return file.Take({"payment", "virtual_payment", "run_out_of_money", "upgrade"});
    }
    // Whatever the first tile offers today, it sells this.
    void BuyOffer(const char* itemID) {
        // The key is changed on the tile's own offer, so the ordinary purchase that follows goes
        // through the same path as a player's press.
        Tiles().at(0)->Offer()->storeItemKey = itemID;
        Buy(0);
        Answer();
    }

    // Keeps its place in the file through restarts of the game. The file may only grow while this
    // is in use, since Take cuts the text at that place and substr throws if it lies past the end.
    EventFile file;
};

} // namespace

TEST_F(EconomyEventsTest, PartsCraftingAndUpgradesTellTheirCauseAndPrice) {
    Start();
    // 150 pays for the engine at 100 and leaves 50. That is too little for the tyres, so the
    // second press must give run_out_of_money and no payment.
    SetBalance("Gold", 150);
    Open(Parts);
    BuyOffer("Common_Engine");
    BuyOffer("Legendary_Tyres");
    EXPECT_TRUE(Fit(
        Purchases(),
        {"virtual_payment purchased_item=Common_Engine cause=store_part location=store type=Gold price=100",
         "run_out_of_money currency=Gold last_spend=Common_Engine item_clicked=Legendary_Tyres"}));

    // Read before the upgrade is made, as the expected event below is built from these costs.
    Garage::CraftingCosts upgrade = CarStateManager::GetVehicleUpgradeAllCurrencyCosts("saloon", 1);
    // Only 50 gold is left and crafting alone costs 2500, so the player is first handed both
    // prices.
    Garage::ReturnAll(CarStateManager::GetVehicleCraftAllCurrencyCosts("saloon"));
    Garage::ReturnAll(upgrade);
    // The order matters: the car has to be crafted before it can be upgraded, and && stops at the
    // first failure.
    ASSERT_TRUE(CarStateManager::CraftVehicle("saloon") && CarStateManager::UpgradeVehicle("saloon"));
    // Exactly two lines may come, so handing out the currencies above must not count as a payment.
    EXPECT_TRUE(Fit(
        Purchases(),
        {"*purchased_item=saloon cause=craft_vehicle *type=Gold price=2500",
         "*" +
             Format(
                 "name=saloon car_stars=1 part_name0={0} part_amount0={1} part_name1=Gold part_amount1={2}",
                 upgrade[0].currencyId, upgrade[0].currencyValue, upgrade[1].currencyValue) +
             "*"}));

    Core::Store()->UnlockStoreItem("van"); // which takes the upgrade's price with it
    // The sum is more than a signed 32-bit number can hold, which ends at 2,147,483,647.
    Core::Store()->AddCurrency("Gold", 3'000'000'000);
    Core::Store()->UnlockStoreItem("taxi");
    // The van's event is at 0 and the taxi's at 1. The taxi was unlocked with no purchase under
    // way, so its event must carry the defaults and nothing left over from an earlier one.
    EXPECT_EQ(Purchases().at(1), "virtual_payment purchased_item=taxi cause=DefaultValue "
                                 "location=DefaultValue type=DefaultValue price=-1");

    // Gold is named twice, and its amounts must add up to 2 + 3 = 5 under a single key, beside the
    // one for the tyres.
    UpgradeCarData twice("", "van", 1, {{"Gold", 2}, {"Rare_Tyres", 1}, {"Gold", 3}});
    EXPECT_TRUE(twice.craftingCosts.Size() == 2 && twice.craftingCosts.At("Gold") == 5);
}

TEST_F(EconomyEventsTest, OnlyWhatIsNewlyPaidIsAPayment) {
    Start();
    Core::Localization()->SetActiveLanguage("German");
    Open(Diamonds);
    Platform().outcome = Outcome::Cancelled;
    BuyOffer("Diamonds500");
    EXPECT_TRUE(Fit(Purchases(), {}));
    Platform().outcome = Outcome::Bought;
    BuyOffer("Diamonds500");
    EXPECT_TRUE(Fit(Purchases(), {"payment type=currency_pack productId=Diamonds500 currency=EUR "
                                  "gross_amount=4.99 base_cost=4.99"}));
    Core::Store()->TryItemPurchaseForRealMoney("NoAds");
    Answer();
    EXPECT_TRUE(Fit(Purchases(), {"*productId=NoAds*"}));

    // A save that comes late brings a car, and lacks what the platform then gives back.
    using Items = OrderedMap<std::string, OlvexStore::ItemData>;
    auto late = Make<Items>();
    (*late)["van"].itemState = OlvexStore::ItemState::Unlocked;
    // This replaces the store's data as a whole. The check that follows makes sure that the van
    // has arrived and NoAds is gone, without which the restore would prove nothing.
    Core::Data()
        ->GetProperty<Ref<Items>>("olvexStoreData", nullptr, Core::Data()->DefaultCloudContainerKey())
        ->SetValue(late);
    ASSERT_TRUE(Core::Store()->IsItemPurchased("van") && !Core::Store()->IsItemPurchased("NoAds"));
    player.Press("Restore");
    Answer();
    // The first pass checks the restore itself, the next two check that the item outlasts a
    // restart. The third restart only gives a repeated event one more chance to appear.
    for (int start = 0; start < 3; ++start) {
        ASSERT_TRUE(Core::Store()->IsItemPurchased("NoAds"));
        KillAndStart();
        player.Wait(1);
    }
    // Covers everything since the NoAds purchase: the car from the save, the restored item and
    // three restarts, none of which is a payment.
    EXPECT_TRUE(Fit(Purchases(), {}));
}

TEST_F(EconomyEventsTest, IdleIncomeAndTheKindsOfItems) {
    Start();
    const std::int64_t before = Balance("Gold");
    // A date long past lets the income fall due without playing for it.
    IdleBonusTimer::SetIdleLastCollected("2020-01-01T00:00:00");
    player.WaitUntil("the income", &IdleBonusTimer::CanIdleBeCollected);
    IdleBonusTimer::CollectIdleBonus();
    // The amount is taken from the change in balance, so the test holds whatever the income is set
    // to.
    EXPECT_TRUE(Fit(file.Take({"reward"}),
                    {"reward name=idle_bonus source=idle_bonus type=currency rarity=no_rarity amount=" +
                     std::to_string(Balance("Gold") - before)}));

    // Each row is id, type and rarity. Gold, Gold2000 and Gold_Bar begin alike but belong to three
    // kinds, so a match by prefix would fail here.
    const std::array<const char*, 3> items[] = {{"saloon", "vehicle", "no_rarity"},
                                                {"Gold", "currency", "no_rarity"},
                                                {"Gold2000", "currency_pack", "no_rarity"},
                                                {"Gold_Bar", "unrecognized", "no_rarity"},
                                                {"NoAds", "unrecognized", "no_rarity"}};
    for (auto [id, type, rarity] : items) {
        EXPECT_EQ(ExponeaHelper::GetStoreItemType(id), type) << id;
        EXPECT_EQ(ExponeaHelper::GetStoreItemRarity(id), rarity) << id;
    }
    EXPECT_EQ(ExponeaHelper::GetStoreItemType("Rare_Tyres"), "crafting_part_Tyres");
    EXPECT_NE(ExponeaHelper::GetStoreItemRarity("Rare_Tyres"), "no_rarity");
}

TEST_F(EconomyEventsTest, TutorialStepsKeepTheirNumbers) {
    Start();
    // The index counts from 0 and is reported plus one as real_step_number. step_number follows
    // the order in which names first appear and must outlast the restart: A at index 4 is still
    // step 1 but real step 5, and the new C becomes step 3.
    TutorialsHandler::ReportNodeStart("A", 0);
    TutorialsHandler::ReportNodeStart("B", 1);
    StopCore();
    Start();
    TutorialsHandler::ReportNodeStart("A", 4);
    TutorialsHandler::ReportNodeStart("C", 5);
    EXPECT_TRUE(
        Fit(file.Take({"tutorial_step"}),
            {"*name=A step_number=1 real_step_number=1", "*name=B step_number=2 real_step_number=2",
             "*name=A step_number=1 real_step_number=5", "*name=C step_number=3 real_step_number=6"}));
}

TEST_F(EconomyEventsTest, PurchasesArriveWhateverBecomesOfTheirEvents) {
    struct Failing : AnalyticsSink {
        void LogEvent(std::string_view, const Values&) override {
            throw std::runtime_error("sink is broken");
        }
        void SetConsent(bool) override {}
        void SetUserId(std::string) override {}
        void SetUserProperty(std::string, std::string) override {}
        // Qualified, because plain Answer means the fixture's function here.
        engine::Answer<std::string> FetchInstanceId() override {
            return engine::Answer<std::string>::Given("");
        }
    };
    Start();
    SetBalance("Gold", 250);
    SetBalance("Common_Engine", 0);
    Open(Parts);
    // The file has to go first, as a directory can't be created under a name that is taken.
    std::filesystem::remove(EventFile::Path());
    std::filesystem::create_directory(EventFile::Path()); // so that it can't be written
    BuyOffer("Common_Engine");

    Device::Use<AnalyticsSink>(*new Failing);
    Subscription failing = ExponeaReporterModule::EventSent.Add(
        [](const std::string&, const Parameters&) { throw std::runtime_error("listener is broken"); });
    Expect("sink is broken");
    Expect("listener is broken");
    BuyOffer("Common_Engine");
    // Both purchases count, the one with the unwritable file and the one with the throwing sink
    // and listener: 250 - 2 * 100 = 50.
    EXPECT_TRUE(Balance("Common_Engine") == 2 && Balance("Gold") == 50);
    // The purchase's details must be cleared even though sending threw, or the next event would
    // carry this one's cause.
    EXPECT_EQ(ExponeaReporterModule::Current().virtualCurrencyPurchaseData.cause, "DefaultValue");
}

TEST_F(EconomyEventsTest, TestersSeeTheLatestEventsAndNothingGrows) {
    Start();
    // The line breaks on both sides make this match a whole line, not part of a longer name or
    // value.
    EXPECT_TRUE(
        Contains(ExponeaReporterModule::GetTempParameters(), "\nLevelOpenData.game_mode:DefaultValue\n"));
    // Counted before the flood. Repeated events must overwrite their mirrored values, so the count
    // is the same afterwards.
    const std::size_t mirrored = ExponeaReporterModule::Current().tempParameters.Size();
    const std::clock_t began = std::clock();
    for (int i = 1; i <= 1000; ++i)
        ExponeaReporterModule::ReportRunOutOfMoney("Rare_Tyres", std::to_string(i));
    // Where clock ticks are microseconds, as on POSIX, dividing by the 1000 events gives
    // microseconds for each. It is only recorded; the limit is checked below, at 0.2 seconds of
    // processor time in total.
    RecordProperty("microsecondsPerEvent", int((std::clock() - began) / 1000));
    EXPECT_LT(double(std::clock() - began) / CLOCKS_PER_SEC, 1000 * 0.0002);
    EXPECT_EQ(Purchases().back(), "run_out_of_money currency=Rare_Tyres last_spend= item_clicked=1000");
    EXPECT_EQ(ExponeaReporterModule::Current().tempParameters.Size(), mirrored);
    ASSERT_EQ(ExponeaReporterModule::Current().lastEventsWithParameters.size(), 14u);

    Handle<SceneObject> row = resources.Load<Template>("Analytics/EventButton")->Create();
    row->Get<ExponeaEventButton>()->SetEvent(
        ExponeaReporterModule::Current().lastEventsWithParameters.front());
    // A question mark stands for any one character, so whatever time the label shows will pass.
    EXPECT_TRUE(
        Fit({std::string(row->GetBelow<Nembrio::UI::Label>()->UnfittedText())}, {"??:??:run_out_of_money"}));
    std::string shown;
    ExponeaEventButton::exponeaDebugPanel = [&](const EventData& event) {
        shown = event.dict.At("item_clicked").ToText();
    };
    PointerEvent click;
    EventDispatcher::Send(row, &EventHandler::OnPointerClick, click);
    // Only the last 14 of 1000 events are kept, so the oldest one, at the front, is number 1000 -
    // 14 + 1 = 987.
    EXPECT_EQ(shown, "987");
}

} // namespace Lotmark::Analytics
