/*
 * Checks the rules behind crates mostly by calling LootHandler directly: what skipping a wait
 * costs, what a crate drops, in which order crates are handed out, and how the shelf copes with
 * odd saves and config patches. Each test begins with StartAt; those about persistence save, kill
 * the game and start it again, so that stored data has to carry the state over. Cargo() gives the
 * three cargo slots in order, with "-" for an empty one, so one comparison covers content, place
 * and gaps.
 */
#include "framework/core/services/IDataService.h"
#include "game/garage/customizing/CustomizePartInfo.h"
#include "game/progression/crates/ItemGenerator.h"
#include "game/progression/crates/LootConfigNodes.h"
#include "game/progression/crates/shelf/LootWindow.h"
#include "game/progression/crates/shelf/MissingPartsCratesHelper.h"
#include "tests/app/crates/CratesTest.h"

namespace Lotmark {

using namespace engine;

namespace {

TEST_F(CratesTest, SkipPricesFollowTheirPoints) {
    StartAt(10, 0);
    // The price at 61 minutes is still the 10 of 60, and it keeps rising beyond 600. The numbers
    // fit a straight line there: from 120 to 600 the price grows by 36 over 480 minutes, so 100
    // more add 7.5, and 57.5 is cut to 57.
    for (auto [minutes, price] :
         {std::pair{0, 1}, {1, 2}, {30, 6}, {60, 10}, {61, 10}, {120, 14}, {600, 50}, {700, 57}})
        EXPECT_EQ(LootHandler::CalculateTimeSkip(minutes), price) << minutes << " minutes";
    EXPECT_FALSE(LootTimeSkipFunction().CalculateCost(5));
}

TEST_F(CratesTest, SmallCratesKeepToTheirChances) {
    StartAt(10, 0);
    Ref<LootCrate> crate = LootHandler::GetCrate("SmallCargoCrate");
    std::map<std::string, int> times;
    int rare = 0;
    // One rare part in five crates makes 400 in 2000. For independent draws the standard deviation
    // is about 18 there, and about 19 for a common part expected 500 times, so the margin of 60 is
    // a little over three of them.
    for (int i = 0; i < 2000; ++i) {
        LootItems items = crate->GenerateItems();
        ASSERT_TRUE(items[0].first->currency == "Gold" && items[0].second >= 100 && items[0].second <= 200);
        ++times[items[1].first->currency];
        rare += items.size() == 3 && items[2].first->currency.starts_with("Rare_");
    }
    EXPECT_NEAR(rare, 400, 60);
    EXPECT_EQ(times.size(), 4u);
    for (const auto& [part, count] : times) EXPECT_NEAR(count, 500, 60) << part;
    EXPECT_EQ(crate->rewards[1].items[0]->currency, "") << "the catalogue is never drawn into";
}

TEST_F(CratesTest, WeightsFollowTheDrawsAndNeverRunDry) {
    StartAt(10, 0);
    auto weight = [](const std::string& part) {
        return Core::Data()->GetProperty<float>("lootDynamicItemChance_Rare_" + part, 1.f);
    };
    std::string drawn = ItemGenerator::GetRandomItem(ItemType::RandomCraftingPart, "Rare");
    // Weights start at 1. The single draw above halves the weight of the drawn part and raises the
    // others to 1.1, so a part gets less likely right after it has dropped.
    for (const std::string& part : ItemGenerator::CraftingParts()) {
        EXPECT_FLOAT_EQ(weight(part)->Value(), part == drawn ? 0.5f : 1.1f);
        weight(part)->SetValue(0);
    }
    Ref<ItemGeneratorConfigNode> rules = ItemGeneratorConfigNode::Read();
    // With all weights at 0 and the lower limit gone too, a draw must still name a defined
    // currency. The node is changed in place, and the generator sees the change at once.
    rules->adaptiveProbabilityLowerLimit = 0;
    EXPECT_TRUE(
        Core::Store()->IsCurrencyDefined(GenericItem("RandomRarePart", 1).TryGenerateCurrency(false)));

    LootCrate paint;
    paint.rewards = {{{Make<LootItem>("RandomRareCustomizePart", "2;5", "1,0")}}};
    EXPECT_TRUE(paint.GenerateItems().empty());
    rules->socialRandomParts = {"Tyres"};
    EXPECT_EQ(paint.GenerateItems().at(0).first->currency, "Rare_Tyres");
}

TEST_F(CratesTest, EachItemIsListedOnce) {
    StartAt(10, 0);
    LootCrate crate;
    // Gold has two sure lines whose least amounts add up, 50 + 10 = 60; the "+" covers what the
    // range and the 0.3 line may add. Diamonds has no sure line and is listed as 1 at 0.2.
    // Comparing one joined text checks the order as well.
    for (auto [name, range, chance] : {std::array{"Gold", "200", "0.3"},
                                       {"Gold", "50;100", "1"},
                                       {"Gold", "10", "1"},
                                       {"Diamonds", "1", "0.2"},
                                       {"Diamonds", "5", "0.4"},
                                       {"RandomRarePart", "1", "1"},
                                       {"RandomCommonPart", "3", "1"}})
        crate.rewards.push_back({{Make<LootItem>(name, range, chance)}});
    std::string said;
    for (const LootDropProbability& line : crate.Probabilities())
        said += Format("{0}{1} {2}; ", line.quantity, line.intervaled ? "+" : "", line.chance);
    EXPECT_EQ(said, "60+ 1; 1 0.2; 1 1; 3 1; ");
}

TEST_F(CratesTest, TheOrderBeginsWithTheFirstCrateAndAShelfHoldsThree) {
    StartAt(10, 0);
    Handle<LootWindow> shelf = Core::UI()->GetWindow<LootWindow>();
    // Four rounds are one more than the cargo shelf holds. The cheat fills the social shelf too,
    // which the press on Social1 below depends on.
    for (int i = 0; i < 4; ++i) shelf->AddCratesCheat();
    EXPECT_EQ(Cargo(), "initialCargoContent SmallCargoCrate SmallCargoCrate ");
    EXPECT_EQ(LootHandler::GetCurrentCargoCrate(), "BigCargoCrate");
    EXPECT_EQ(LootHandler::LastOfOrder(true), "SmallCargoCrate");
    EXPECT_EQ(LootHandler::GetNextSocialCrate(), "SmallSocialCrate");

    LootHandler::RemoveCargoCrateLocked(LootHandler::CargoCratesLocked()[1]);
    EXPECT_TRUE(LootHandler::GiveCargoCrateLocked("GoldenCargoCrate", true));
    player.Wait(3);
    EXPECT_EQ(LootHandler::CratesActionsReady(), 5); // it, two free ones, and one to start on each shelf

    OpenShelf();
    player.Press("Social1");
    shelf->SkipTimeMinutes(6);
    shelf->AddDiamonds();
    EXPECT_FALSE(LootHandler::IsAnyCrateOnTimer("Social"));
    EXPECT_EQ(Balance("Diamonds"), 100);
}

TEST_F(CratesTest, TheOrderPassesOverWhatAPatchHasTakenOutAndTheFirstCrateComesLater) {
    using Nembrio::Config::ConfigTools;
    Allow("is empty");
    Allow("does not exist");
    StartAt(10, 0);
    ConfigTools::ApplyPatch(
        R"({"LootContentConfigKey":{"initialCargoContent":null,"cargoCrates":{"0":null}}})", true);
    EXPECT_FALSE(LootHandler::GiveCrateLocked(LootHandler::initialCargoID));
    EXPECT_TRUE(LootHandler::GiveCargoCrateLocked(""));
    for (auto next : {"BigCargoCrate", "BigCargoCrate", "GoldenCargoCrate", "BigCargoCrate"})
        EXPECT_EQ(LootHandler::GetNextCargoDropCrate(), next);
    // An empty patch brings the removed entries back. The first crate, passed over until now,
    // comes next, and only then SmallCargoCrate.
    ConfigTools::ApplyPatch("{}", true);
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(LootHandler::GiveCargoCrateLocked(""));
    EXPECT_EQ(Cargo(), "BigCargoCrate initialCargoContent SmallCargoCrate ");
}

TEST_F(CratesTest, AnOddSaveFitsIntoThreeSlots) {
    StartAt(10, 0);
    auto odd = Make<LootData>();
    // Five entries meet three slots: the unknown one is dropped, the next three keep their order
    // and the last finds no place. Neither the unreadable unlock time nor the position 77 may stop
    // the load.
    for (auto id : {"boat", "BigCargoCrate", "SmallCargoCrate", "GoldenCargoCrate", "SmallCargoCrate"})
        odd->cargoCratesLocked.emplace_back(Make<LootCrateLocked>())->crateID = id;
    odd->cargoCratesLocked[1]->activated = true;
    odd->cargoCratesLocked[1]->unlockTime = "soon";
    odd->currentCargoShop = 77;
    Core::Data()->GetProperty<Ref<LootData>>("Loot_LootData")->SetValue(odd);
    Core::Data()->SaveAllImmediately();
    Expect("\"boat\" does not exist");
    KillAndStartAt(11, 0);
    OpenShelf();
    EXPECT_EQ(Cargo(), "BigCargoCrate SmallCargoCrate GoldenCargoCrate ");
    EXPECT_EQ(Selected(), "FreeSocial");
    EXPECT_EQ(LootHandler::GetCurrentCargoCrate(), "SmallCargoCrate");
}

TEST_F(CratesTest, ACrateWaitsAsideWhileItsKindIsUnknown) {
    StartAt(10, 0);
    for (auto id : {"SmallCargoCrate", "BigCargoCrate"}) LootHandler::GiveCrateLocked(id);
    OpenShelf();
    Expect("\"BigCargoCrate\" does not exist");
    // The message is due twice, when the patch is applied and again at the start after the kill,
    // because the patch outlives the restart.
    for (int start = 0; start < 2; ++start) Expect("Entry 1 of \"cargoCrates\" is empty");
    Nembrio::Config::ConfigTools::ApplyPatch(R"({"LootContentConfigKey":{"cargoCrates":{"1":null}}})", true);
    EXPECT_EQ(Cargo(), "SmallCargoCrate - - ");
    LootHandler::SaveNow();
    KillAndStartAt(11, 0);
    EXPECT_EQ(Cargo(), "SmallCargoCrate - - ");
    OpenShelf();
    Nembrio::Config::ConfigTools::ApplyPatch("{}", true);
    EXPECT_EQ(Cargo(), "SmallCargoCrate BigCargoCrate - ");
    player.Press("Cargo2");
    EXPECT_TRUE(LootHandler::CargoCratesLocked()[1]->activated);
}

TEST_F(CratesTest, ACrateThatWasSetAsideComesBackOnceWhenThereIsRoom) {
    Allow("is empty");
    Allow("does not exist");
    StartAt(10, 0);
    for (auto id : {"SmallCargoCrate", "BigCargoCrate", "GoldenCargoCrate"}) LootHandler::GiveCrateLocked(id);
    Nembrio::Config::ConfigTools::ApplyPatch(R"({"LootContentConfigKey":{"cargoCrates":{"1":null}}})", true);
    LootHandler::GiveCrateLocked("SmallCargoCrate");
    EXPECT_EQ(Cargo(), "SmallCargoCrate SmallCargoCrate GoldenCargoCrate ");
    // Two rounds of save, kill and restored config show that the waiting crate neither pushes
    // another out nor gets lost in the second save.
    for (int hour : {11, 12}) {
        LootHandler::SaveNow();
        KillAndStartAt(hour, 0);
        Nembrio::Config::ConfigTools::ApplyPatch("{}", true);
        EXPECT_EQ(Cargo(), "SmallCargoCrate SmallCargoCrate GoldenCargoCrate ");
    }
    LootHandler::RemoveCargoCrateLocked(LootHandler::CargoCratesLocked()[0]);
    LootHandler::SaveNow();
    KillAndStartAt(13, 0);
    EXPECT_EQ(Cargo(), "BigCargoCrate SmallCargoCrate GoldenCargoCrate ");
    // A second copy of the returned crate would now move into the emptied slot, so the gap proves
    // that it came back just once.
    LootHandler::RemoveCargoCrateLocked(LootHandler::CargoCratesLocked()[0]);
    EXPECT_EQ(Cargo(), "- SmallCargoCrate GoldenCargoCrate ");
}

TEST_F(CratesTest, APatchTakesTheQuestionAwayWithItsCrate) {
    Allow("is empty");
    Allow("does not exist");
    StartAt(10, 0);
    LootHandler::GiveCrateLocked("BigCargoCrate");
    SetBalance("Diamonds", 50);
    OpenShelf();
    player.Press("Cargo1");
    Ask("Cargo1", "SkipCrateAd");
    // The question is open about the very crate that this patch removes, so it has to close by
    // itself instead of waiting for an answer that no longer applies.
    Nembrio::Config::ConfigTools::ApplyPatch(R"({"LootContentConfigKey":{"cargoCrates":{"1":null}}})", true);
    player.Wait(0.6);
    EXPECT_EQ(UIPopup::Displayed(), "");
}

TEST_F(CratesTest, MissingGoldIsNotSold) {
    StartAt(10, 0);
    Garage::CustomizePartInfo wing;
    // The player owns neither, yet the offer covers the part alone: 10 diamonds for one
    // Rare_Tyres, with the 900 Gold left out.
    wing.costs = {{"Gold", 900}, {"Rare_Tyres", 1}};
    auto offer = MissingPartsCratesHelper::GetDiamondsCostForCustomization(wing);
    EXPECT_EQ(offer.diamonds, 10);
    ASSERT_EQ(offer.missingParts.size(), 1u);
    EXPECT_EQ(offer.missingParts[0].currencyId, "Rare_Tyres");
}

} // namespace

} // namespace Lotmark
