/*
 * Checks what crafting and upgrading cars costs, what it gives and what it announces. The tests
 * fill the purse, call CarStateManager and then compare three things: the answer, the currencies
 * that are left and the events, which the fixture gathers in one string in the order in which they
 * came. A refused purchase must leave the purse as it was and raise nothing. Further tests cover
 * levels out of range, the shop's offers, what is saved to disk and how the catalogue is read.
 */
#include "engine/render/Sprite.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingCarsInfo.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/garage/crafting/CraftingRarityConfigNode.h"
#include "game/garage/crafting/VehicleUpgradesConfigNode.h"
#include "game/store/StoreOfferedItems.h"
#include "tests/game/garage/crafting/Purse.h"
#include "tests/support/CoreTest.h"

namespace Lotmark::Garage {

using namespace engine;

namespace {

using Cars = CarStateManager;

class CarEconomyTest : public Nembrio::CoreTest {
protected:
    CarEconomyTest() {
        StartCore();
        // The subscriptions are kept in listening for as long as the test lives. Their callbacks
        // write to heard, which is declared before listening and is therefore destroyed after it.
        listening.push_back(Cars::VehicleInfoCrafted.Add(
            [this](const Ref<VehicleInfo>& car) { heard += "crafted " + car->id + ";"; }));
        listening.push_back(Cars::VehicleUpgraded.Add([this] { heard += "upgraded;"; }));
        listening.push_back(Cars::VehicleInfoUpgraded.Add(
            [this](const Ref<VehicleInfo>& car) { heard += "paid " + car->id + ";"; }));
        listening.push_back(Cars::VehicleMaxUpgraded.Add([this] { heard += "maxed;"; }));
    }
    // Hands over what was heard and empties it, so the next call tells just what came since.
    std::string Heard() { return std::exchange(heard, ""); }

    std::string heard;
    std::vector<Subscription> listening;
};

TEST_F(CarEconomyTest, ACarIsPaidInFullOrNotAtAll) {
    Purse::SetParts("Common", 2);
    // One short of the price of 2500. The parts would suffice, and must still be there after the
    // refusal.
    Purse::Set("Gold", 2499);
    EXPECT_FALSE(Cars::CraftVehicle("saloon"));
    EXPECT_EQ(Purse::Count("Common_Tyres"), 2);

    Purse::Set("Gold", 2500);
    EXPECT_TRUE(Cars::CraftVehicle("saloon"));
    // One check for both: the sum is zero when neither Gold nor tyres are left.
    EXPECT_EQ(Purse::Count("Gold") + Purse::Count("Common_Tyres"), 0);
    EXPECT_EQ(Heard(), "crafted saloon;");

    Purse::FillForAllLevels();
    // The saloon is refused because it was crafted a moment ago, the others although the purse is
    // full.
    for (const char* refused : {"saloon", "truck", "trainer", "boat"})
        EXPECT_FALSE(Cars::CraftVehicle(refused)) << refused;
    EXPECT_EQ(Purse::Count("Gold"), 10500);
    EXPECT_EQ(Cars::GetCraftedVehiclesNumber(), 1);
    EXPECT_EQ(Heard(), "");
}

TEST_F(CarEconomyTest, TwoCostsInOneCurrencyCountTogether) {
    // Either cost alone is covered by three engines, but together they need four. Checked one by
    // one, they would both pass, and the payment would fall short.
    Cars::GetCraftingCarInfo("hatch")->craftingData.costs = {{"Common_Engine", 2}, {"Common_Engine", 2}};
    Purse::Set("Common_Engine", 3);
    EXPECT_FALSE(Cars::CraftVehicle("hatch"));
    EXPECT_EQ(Purse::Count("Common_Engine"), 3);
    // The two costs are reported as one entry, not as two.
    EXPECT_EQ(Cars::GetVehicleCraftInsufficientParts("hatch").size(), 1u);

    Purse::Set("Common_Engine", 4);
    EXPECT_TRUE(Cars::CraftVehicle("hatch"));
    EXPECT_EQ(Purse::Count("Common_Engine"), 0);
}

TEST_F(CarEconomyTest, ThePartsComeBackWhenTheStoreRefuses) {
    Purse::SetParts("Common", 1);
    // The store item now points to something that cannot be bought, so the purchase fails although
    // the parts suffice. They must be back in the purse, and no event may tell of a car.
    VehiclesInfo::GetItem("hatch")->vehicleStoreItemKey = "trainer"; // which has no price
    EXPECT_FALSE(Cars::CraftVehicle("hatch"));
    EXPECT_EQ(Purse::Count("Common_Engine"), 1);
    EXPECT_EQ(Purse::Count("Common_Tyres"), 1);
    EXPECT_EQ(Heard(), "");
}

TEST_F(CarEconomyTest, FourteenLevelsLeadToTheMaximumAndItsIdleBonus) {
    Purse::FillForAllLevels();
    EXPECT_FALSE(Cars::UpgradeVehicle("hatch")); // not bought
    Purse::Own("hatch");
    // An owned car at level 0 has no set of parts; the first one comes with level 1.
    EXPECT_FALSE(Cars::GetInstalledParts("hatch"));
    EXPECT_EQ(Cars::GetBestCarToUpgrade(), "hatch");
    for (int level = 1; level <= 14; ++level) {
        // The income stays at 100 up to and including the check before the last upgrade, and rises
        // to 300 with level 14 alone.
        EXPECT_EQ(Cars::GetSummaryIdleIncome(), 100);
        ASSERT_TRUE(Cars::UpgradeVehicle("hatch")) << level;
        EXPECT_EQ(Heard(), level < 14 ? "upgraded;paid hatch;" : "upgraded;paid hatch;maxed;");
        EXPECT_EQ(Cars::GetInstalledParts("hatch")->key, "hatch." + std::to_string(level));
    }
    // The purse was filled with exactly the Gold for all fourteen levels, so none remains, while
    // some parts are left over.
    EXPECT_EQ(Purse::Count("Gold"), 0);
    EXPECT_EQ(Purse::Count("Common_Engine"), 6);
    EXPECT_EQ(Purse::Count("Rare_Gearbox"), 6);
    EXPECT_EQ(Purse::Count("Legendary_Tyres"), 9);
    EXPECT_EQ(Cars::GetSummaryIdleIncome(), 300);
    EXPECT_EQ(Cars::GetBestCarToUpgrade(), "");
    // Levels beyond the last, and the next level of a car that has none, give the values of level
    // 14.
    for (int level : {14, 30, Cars::nextLevel})
        EXPECT_EQ(PercentText(Cars::GetVehicleValuesSummary("hatch", level).speed), "58") << level;
    // A fresh object loads the parts from what was saved, which shows that the upgrade was stored
    // and not just held in memory.
    Kordyn::InstalledParts saved;
    saved.Load("hatch");
    EXPECT_EQ(saved.engine, "hatch.14.engine");

    Purse::FillForAllLevels();
    // An upgrade past the maximum is refused and takes nothing from the refilled purse.
    EXPECT_FALSE(Cars::UpgradeVehicle("hatch"));
    EXPECT_EQ(Purse::Count("Gold"), 10500);
    EXPECT_FALSE(Cars::IsAllCarsMaxUpgraded());
    // An empty id marks the end of the buying order.
    for (int i = 0; !Cars::GetCarIDFromBuyOrder(i).empty(); ++i)
        Purse::SetLevel(Cars::GetCarIDFromBuyOrder(i), 14);
    EXPECT_TRUE(Cars::IsAllCarsMaxUpgraded());
}

TEST_F(CarEconomyTest, TestersPayNothing) {
    Purse::FillForAllLevels();
    // The coupe has to be crafted before it can be upgraded, and && keeps that order.
    EXPECT_TRUE(Cars::CraftVehicleDebug("coupe") && Cars::UpgradeVehicleDebug("coupe"));
    // No "paid coupe;" here: that event goes with an upgrade that was paid for.
    EXPECT_EQ(Heard(), "crafted coupe;upgraded;");
    EXPECT_EQ(Purse::Count("Gold"), 10500);
    EXPECT_EQ(Cars::TotalUpgradesCount(), 1);
}

TEST_F(CarEconomyTest, OddLevelsAndCarsWithoutAnEntryAreHarmless) {
    // A stored level above the maximum counts as 14, and one below zero further down as 0, so the
    // next upgrade costs 100 like the first.
    Purse::SetLevel("hatch", 99);
    EXPECT_EQ(Cars::GetInstalledParts("hatch")->key, "hatch.14");
    EXPECT_TRUE(Cars::IsAnyCarMaxUpgraded());
    Purse::SetLevel("hatch", -3);
    EXPECT_FALSE(Cars::GetInstalledParts("hatch"));
    EXPECT_EQ(Cars::GetVehicleUpgradeCurrencyCost("hatch").currencyValue, 100);

    // The trainer has no upgrades, so the level stored for it is ignored and its values read as
    // zero.
    Purse::SetLevel("trainer", 5);
    EXPECT_EQ(Cars::GetVehicleUpgradeNumber("trainer"), 0);
    EXPECT_FALSE(Cars::IsVehicleMaxUpgraded("trainer") || Cars::GetInstalledParts("trainer"));
    EXPECT_EQ(Cars::GetVehicleMaxValues("trainer").speed, 0);
}

TEST_F(CarEconomyTest, ThePlayerIsNotSentToTheShopForAPartThatIsSoldOut) {
    const auto offers = Shop::StoreOfferedItems::GetPartsOffers(); // some for Gold, some for SocialPoints
    auto isSentThere = [](const Ref<Shop::OfferedItem>& offer) {
        return Cars::RequiredPartInShop({{As<Shop::OfferedPart>(offer)->partCurrency, 1}}).has_value();
    };
    EXPECT_TRUE(std::ranges::all_of(offers, isSentThere));
    // The list holds references to the shop's own offers, so the change here is seen by
    // RequiredPartInShop.
    for (const auto& offer : offers) offer->limit = 0;
    EXPECT_TRUE(std::ranges::none_of(offers, isSentThere));
}

// The file as it is in the frame of the upgrade stands for what a kill leaves behind.
TEST_F(CarEconomyTest, LevelAndPaymentReachTheDiskTogether) {
    Purse::Own("hatch");
    Purse::FillForAllLevels();
    ASSERT_TRUE(Cars::UpgradeVehicle("hatch"));
    // One frame is given for the upgrade to reach the preferences; then the file is written and
    // its text kept as the copy to go back to.
    RunFrames();
    ASSERT_TRUE(preferences.FlushNow());
    std::string afterKill = *ReadText(folders.data / "preferences");

    // Changes the live state after the copy was made. If the restart read anything but the copy,
    // the level below would be 7.
    Purse::SetLevel("hatch", 7);
    StopCore();
    ASSERT_TRUE(WriteText(folders.data / "killed", afterKill));
    preferences.Open(folders.data / "killed");
    StartCore();
    EXPECT_EQ(Cars::GetVehicleUpgradeNumber("hatch"), 1);
    // 10500 less the 100 for the first level. Level 1 with 10500, or level 0 with 10400, would
    // mean that one was saved without the other.
    EXPECT_EQ(Purse::Count("Gold"), 10400);
}

TEST_F(CarEconomyTest, EveryDeliveredCostIsAPartWithAPicture) {
    // Without cars the loop would check nothing and the test would pass.
    ASSERT_FALSE(Cars::Vehicles().empty());
    for (const Ref<VehicleInfo>& car : Cars::Vehicles()) {
        CraftingCosts costs = Cars::GetVehicleCraftPartsCosts(car->id);
        // at(0) throws when a level has no part cost, so a gap in the levels shows up here too.
        for (int level = 1; level <= 14; ++level)
            costs.push_back(Cars::GetVehicleUpgradePartsCosts(car->id, level).at(0));
        for (const CraftingCost& cost : costs)
            EXPECT_TRUE(Core::Store()->IsCurrencyDefined(cost.currencyId) &&
                        CraftingPartTypeConfigNode::GetIcon(cost.currencyId))
                << car->id << " " << cost.currencyId;
        EXPECT_EQ(Cars::GetCraftingCarInfo(car->id)->garage, car->garage);
    }
}

TEST_F(CarEconomyTest, AnIdIsSplitAtItsFirstUnderscore) {
    Ref<CraftingPartTypeConfigNode> types = CraftingPartTypeConfigNode::Read();
    // A type with an underscore in its id shows where the split is made: "Rare_Big_Engine" must
    // become Rare and Big_Engine, not Rare_Big and Engine.
    types->partsTypes.front()->id = "Big_Engine";
    for (auto [id, type, rarity] : {std::tuple{"Rare_Big_Engine", "crafting_part_Big_Engine", "rare"},
                                    {"Odd_Tyres", "crafting_part_Tyres", "no_rarity"},
                                    {"Tyres", "unrecognized", "no_rarity"}}) {
        EXPECT_EQ(types->GetTypeFromStoreItem(id), type) << id;
        EXPECT_EQ(CraftingRarityConfigNode::Read()->GetRarityFromStoreItem(id), rarity) << id;
    }
}

TEST_F(CarEconomyTest, ARowOfASheetBecomesACar) {
    // The four pairs from the fifth cell on are the costs, followed by the number of upgrades,
    // four base values and the displayed name.
    std::vector<std::string> row{"van",        "MainGarage", "Gold", "1",   "Rare_Engine", "1",
                                 "Rare_Tyres", "2",          "Gold", "3",   "Wings",       "4",
                                 "9",          "0.1",        "0.2",  "0.3", "0.4",         "Parcel van"};
    Ref<CraftingCarInfo> car = Make<CraftingCarInfo>(row);
    EXPECT_EQ(car->id, "van");
    // None of the cells holds 5000, so the price is not read from the row.
    EXPECT_EQ(car->price.currencyValue, 5000);
    EXPECT_EQ(car->maxUpgrades, 9);
    EXPECT_EQ(car->baseUpgradeValues.braking, 0.3f);
    ASSERT_EQ(car->craftingData.costs.size(), 4u);
    EXPECT_EQ(car->craftingData.costs[1].currencyValue, 2);
    // "Wings" is not taken over as a currency, but the cost keeps its place as the fourth.
    EXPECT_EQ(car->craftingData.costs[3].currencyId, "");
    // Making a car from a row also writes its name into the shared vehicle catalogue.
    EXPECT_EQ(VehiclesInfo::GetItem("van")->displayName, "Parcel van");

    // The same part now stands in two pairs of one row, which is an error and not a sum.
    row[6] = "Rare_Engine";
    EXPECT_THROW(Make<CraftingCarInfo>(row), std::invalid_argument);
    // The row still has its doubled part but no longer throws: an unknown car is turned away
    // before its costs are looked at.
    row[0] = "boat";
    EXPECT_EQ(Make<CraftingCarInfo>(row)->id, "");
}

} // namespace

} // namespace Lotmark::Garage
