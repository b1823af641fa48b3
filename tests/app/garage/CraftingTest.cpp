/*
 * Walks a player through crafting, upgrading, renting limits, popups and idle income in the
 * garage, and compares what the screen says with what the purse and the saved levels hold. Tests
 * enter through GoToDealer or LookAtHatch, which prepare the purse and bays before the hall opens.
 * They then press buttons by name and read the panel through Speed, Stars and Slots, often joined
 * into one string. The panel is looked up anew at each reading, because the dealer and the focused
 * car have windows of their own. The last suite takes pictures of the same screens in several
 * languages.
 */
#include "engine/render/ParticleSystem.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/Image.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/controls/Slider.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingCarPanel.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/garage/crafting/UICarCraftingCarBase.h"
#include "game/garage/crafting/widgets/CarStatisticSlider.h"
#include "game/garage/crafting/widgets/CraftingPartSlot.h"
#include "game/garage/ui/IdlePanel.h"
#include "game/garage/ui/StarsBar.h"
#include "game/player/offers/IdleBonusTimer.h"
#include "game/store/StoreOfferedItems.h"
#include "game/store/UIStoreWindow.h"
#include "game/store/tiles/UIStoreItem.h"
#include "game/ui/windows/UIPopup.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "tests/app/garage/GarageTest.h"
#include "tests/app/services/Patch.h"
#include "tests/game/garage/crafting/Purse.h"
#include "tests/support/player/WindowFaults.h"

namespace Lotmark::Garage {

using namespace engine;

namespace {

class CraftingTest : public GarageTest {
protected:
    void GoToDealer(std::vector<std::string> cars) {
        DriveOffOwning(std::move(cars), [] { Purse::SetParts("Common", 1); }); // as from his first crate
        Enter("MainGarage");
        player.Press("Dealer");
        WaitForHall("MainGarageDealer", "UICarDealerWindow");
    }
    void LookAtHatch(int level) {
        // The lambda prepares the save before the garage is entered, so the hall is built from it.
        DriveOffOwning({"hatch"}, [=] {
            Purse::SetLevel("hatch", level);
            Purse::FillForAllLevels();
            // Flags pair with cars by position and true marks an empty bay: the hatch stands in
            // the first, while the saloon's place stays free.
            SaveBays({"hatch", "saloon"}, {false, true});
        });
        Enter("MainGarage");
        player.Press("Bay1");
        WaitForHall("MainGarage", "UICarFocusWindow");
    }
    void ExpectPopup(std::string_view name, std::string_view words) {
        player.WaitFor("UIPopupWindow");
        EXPECT_EQ(UIPopup::Displayed(), name);
        // On a mismatch the whole message is printed, before any shortening to fit its label.
        EXPECT_TRUE(player.Sees(words)) << UIPopup::Message().UnfittedText();
    }
    void ClosePopup() {
        player.Back();
        // The pause lets the popup go and keeps the next press from being taken for the second
        // half of a double click. At 0.6 seconds apart two presses both count, as the double-click
        // test shows.
        player.Wait(0.6);
    }

    static CraftingCarPanel& Panel() {
        // Both windows derive from UICarCraftingCarBase, so one accessor serves them. The window
        // for the current mode must exist already, since the result is dereferenced.
        bool atDealer = Cars()->isCarDealer;
        return *As<UICarCraftingCarBase>(
                    Core::UI()->GetWindow(atDealer ? "UICarDealerWindow" : "UICarFocusWindow"))
                    ->carPanel;
    }
    static std::string Text(Handle<Nembrio::UI::Label> label) { return std::string(label->UnfittedText()); }
    static std::string Speed() {
        // The two labels are simply joined: "30" and "+2" read "30+2", and where no upgrade is
        // previewed the second adds nothing.
        return Text(Panel().statsSpeedSlider->statSliderNumber) +
               Text(Panel().statsSpeedSlider->upgradeSliderNumber);
    }
    // By their tiers: 1 is bronze, 3 gold, 4 marks the next.
    static std::string Stars() {
        // Five stars with three tiers make fifteen steps, which fit levels 0 to 14: level 0 reads
        // 10000, level 1 reads 11000 and level 14 reads 33333.
        std::string all;
        for (const Handle<UIStar>& star : Panel().starsBar->stars) all += std::to_string(star->Level());
        return all;
    }
    static std::vector<Handle<CraftingPartSlot>> ShownSlots() {
        return Panel().Object().GetAllBelow<CraftingPartSlot>();
    }
    static std::string Slots() {
        std::string all;
        // A space follows each slot, the last one too, so expected strings end with a space. With
        // no slot shown the result is empty.
        for (const Handle<CraftingPartSlot>& slot : ShownSlots()) all += Text(slot->partsNumberLabel) + " ";
        return all;
    }
    static bool Asks(std::string_view part) {
        // The count is tested first, so the index 0 below it is valid when it is reached.
        return ShownSlots().size() == 1 &&
               ShownSlots()[0]->partTypeImage->GetSprite() == CraftingPartTypeConfigNode::GetIcon(part);
    }
    // The shop's first offer becomes this part, and no other is.
    static void Offer(const std::string& part, bool isOffered) {
        auto sell = [](const Ref<Shop::OfferedItem>& offer, const std::string& what) {
            // Key and currency are set together, so that the offer sells the same part as it
            // names.
            offer->storeItemKey = As<Shop::OfferedPart>(offer)->partCurrency = what;
        };
        // Offers of this part are turned into another part before the first one is set. In the
        // opposite order the loop would undo the new offer. The list must not be empty when
        // isOffered is true, because front() needs an element.
        for (const auto& offer : Shop::StoreOfferedItems::GetPartsOffers()) {
            if (As<Shop::OfferedPart>(offer)->partCurrency == part) sell(offer, "Rare_Tyres");
        }
        if (isOffered) sell(Shop::StoreOfferedItems::GetPartsOffers().front(), part);
    }
};

class CraftingDeviceTest : public CraftingTest, public testing::WithParamInterface<InputDevice> {
protected:
    // The device is chosen before the test body runs, so the whole visit is played with it.
    CraftingDeviceTest() { player.Use(GetParam()); }

    // Keys and gamepad must be on it already.
    void PressMainButton(std::string_view name) {
        if (GetParam() == InputDevice::Keyboard || GetParam() == InputDevice::Gamepad) {
            // A failed ASSERT leaves this helper only: the button is then not pressed, but the
            // test goes on.
            ASSERT_EQ(EventDispatcher::Current()->Selected()->Name(), name);
        }
        player.Press(name);
    }
};
INSTANTIATE_TEST_SUITE_P(, CraftingDeviceTest, EveryDevice(), DeviceName);

TEST_P(CraftingDeviceTest, ANewPlayerCraftsHisFirstCarAndUpgradesIt) {
    // Declared before the subscriptions, so the counters are destroyed after them and a late event
    // cannot write to a dead variable.
    int crafted = 0, upgraded = 0;
    Subscription crafting = CarStateManager::VehicleInfoCrafted.Add([&](const auto&) { ++crafted; });
    Subscription upgrading = GarageCarList::OnCarUpgraded.Add([&] { ++upgraded; });
    GoToDealer({});
    std::int64_t gold = Purse::Count("Gold");
    // One of each common part is just enough for the first car. Its slots vanish once it is
    // crafted, and its gold price is nothing, as the unchanged count below shows.
    EXPECT_EQ(Slots(), "1/1 1/1 1/1 1/1 ");
    PressMainButton("Craft");
    EXPECT_TRUE(Sounds("craft"));
    EXPECT_EQ(Slots(), "");
    EXPECT_TRUE(Bottom()->selectButton->IsActive() && !Bottom()->craftButton->IsActive());
    EXPECT_EQ(Purse::Count("Gold"), gold);
    EXPECT_EQ(crafted, 1);

    // Exactly the price of one upgrade: 100 gold and two engine parts. The second upgrade must
    // therefore fail.
    Purse::Set("Gold", 100);
    Purse::Set("Common_Engine", 2);
    Fetch("hatch", "Bay1");
    // Before the upgrades are opened there is no preview: no "+2", no marked star and no slot.
    EXPECT_EQ(Speed() + " " + Stars() + " " + Slots(), "30 10000 ");
    Vector3 bay = Cars()->CurrentCar()->Transform().Position();
    player.Press("OpenUpgrades");
    player.Wait(1);
    // Opening the upgrades moves the car aside by more than one unit. The end of the test checks
    // that Back returns it.
    EXPECT_GT((Cars()->CurrentCar()->Transform().Position() - bay).Length(), 1);
    EXPECT_EQ(Speed() + " " + Stars() + " " + Slots(), "30+2 14000 2/2 ");
    EXPECT_TRUE(Asks("Common_Engine"));
    EXPECT_EQ(Text(Bottom()->upgradeButtonPrice), "100");

    PressMainButton("BuyUpgrade");
    EXPECT_TRUE(Sounds("upgrade") && Cars()->upgradeEffect->IsPlaying());
    // The previewed 2 became part of the speed, 30 to 32, and the preview moved on to the next
    // level, which asks for another part and 200 gold.
    EXPECT_EQ(Speed() + " " + Stars() + " " + Slots(), "32+2 11400 0/2 ");
    EXPECT_TRUE(Asks("Common_Gearbox"));
    EXPECT_EQ(Text(Bottom()->upgradeButtonPrice), "200");

    // Long enough for the sound and effect of the first upgrade to end. Otherwise the check that
    // the refused one has neither would see those of the first.
    player.Wait(4);
    PressMainButton("BuyUpgrade");
    player.WaitFor("UIPopupWindow");
    EXPECT_FALSE(Sounds("upgrade") || Cars()->upgradeEffect->IsPlaying());
    EXPECT_EQ(upgraded, 1);
    player.Press("cancel");
    player.Wait(0.6);
    // After a refusal the button must still be reachable and answer again.
    PressMainButton("BuyUpgrade");
    player.Press("cancel");
    player.Wait(0.6);

    player.Press("Back");
    player.Wait(1);
    // Leaving drops the preview but keeps the bought level, so the star marked 4 reads 0 again.
    EXPECT_EQ(Speed() + " " + Stars() + " " + Slots(), "32 11000 ");
    EXPECT_NEAR((Cars()->CurrentCar()->Transform().Position() - bay).Length(), 0, 0.1);
}

TEST_F(CraftingTest, ThePopupsSayWhatIsMissingAndLeadToTheShop) {
    GoToDealer({"hatch"});
    Purse::SetParts("Common", 2);
    // One short of the 2500 that the car costs, with the parts complete, so that gold is the only
    // thing missing.
    Purse::Set("Gold", 2499);
    player.Press("Craft");
    ExpectPopup("CarNotAffordableCash", "popup.noGold.text");
    ClosePopup();
    EXPECT_EQ(Slots(), "2/2 2/2 2/2 2/2 ");
    EXPECT_EQ(Purse::Count("Gold"), 2499);

    Purse::Set("Gold", 2500);
    // Gold now suffices and one gearbox part of two is missing. As the shop does not offer it
    // singly, the popup names the crates instead.
    Purse::Set("Common_Gearbox", 1);
    Offer("Common_Gearbox", false);
    player.Press("Craft");
    ExpectPopup("CarNotAffordablePacks", "Common gearbox. Look in the shop for: Crates");
    ClosePopup();
    EXPECT_EQ(Slots(), "2/2 1/2 2/2 2/2 ");
    // The gearbox is the second slot, hence index 1.
    EXPECT_EQ(ShownSlots()[1]->partsAmountImage->Color(), CraftingPartSlot::ColorProgress(1, 2));

    Offer("Common_Gearbox", true);
    player.Press("Craft");
    ExpectPopup("CarNotAffordableParts", "Common gearbox");
    player.Press("popup.toShop");
    player.WaitFor("UIStoreWindow");
    player.Wait(0.5);
    // Gives the first tile a name of its own, so that its Buy button can be pressed by path among
    // the other tiles.
    Core::UI()->GetWindow<Shop::UIStoreWindow>()->Object().GetBelow<Shop::UIStoreItem>()->Object().SetName(
        "Gearbox");
    player.Press("Gearbox/Buy");
    player.Press("Ok");
    player.WaitFor("UIStoreWindow");
    player.Back();
    player.WaitFor("UICarDealerWindow");
    player.Wait(0.5);
    // Buying the part leads back to the same car, now with the missing part counted.
    EXPECT_EQ(OnShow() + " " + Speed() + " " + Slots(), "saloon 45 2/2 2/2 2/2 2/2 ");
    EXPECT_EQ(ShownSlots()[1]->partsAmountImage->Color(), CraftingPartSlot::ColorProgress(2, 2));

    // Gold and parts are complete again, so the unsold key alone stops the purchase. The parts
    // must not be taken before the purchase is known to succeed.
    Purse::Set("Gold", 2500);
    VehiclesInfo::GetItem("saloon")->vehicleStoreItemKey = "trainer"; // which the store does not sell
    player.Press("Craft");
    EXPECT_FALSE(Sounds("craft"));
    EXPECT_EQ(Purse::Count("Common_Gearbox"), 2);
}

TEST_F(CraftingTest, TheSecondPressOfADoubleClickDoesNothing) {
    // A level below zero counts as zero, so all upgrades are still ahead and the five bought here
    // have room.
    LookAtHatch(-3);
    auto level = [] { return CarStateManager::GetVehicleUpgradeNumber("hatch"); };
    for (double apart : {0.1, 0.2, 0.35}) {
        SCOPED_TRACE(apart);
        const int before = level();
        player.GoTo("OpenUpgrades");
        SubmitTwice(apart);
        player.Wait(1);
        // The first press opens the upgrades and the second would fall on the buy button that has
        // just appeared. The level must not move.
        EXPECT_EQ(level(), before);
        // Now both presses meet the buy button, and one upgrade is bought rather than two.
        SubmitTwice(apart);
        EXPECT_EQ(level(), before + 1);
        player.Press("Back");
        player.Wait(1);

        // The same risk on the other ways in and out: a second press must not go through to
        // whatever the new window has selected.
        player.GoTo("Customise");
        SubmitTwice(apart);
        player.WaitFor("CarCustomizePanel");
        player.Press("Back");
        player.WaitFor("UICarFocusWindow");
        player.Press("Back");
        WaitForHall("MainGarage", "GarageWindow");
        player.GoTo("Bay1");
        SubmitTwice(apart);
        WaitForHall("MainGarage", "UICarFocusWindow");
    }
    player.Press("OpenUpgrades");
    player.Wait(1);
    const int before = level();
    // Two presses 0.6 seconds apart are two wishes, so a guard with a longer span would be too
    // strict.
    SubmitTwice(0.6);
    EXPECT_EQ(level(), before + 2) << "a calm player";
}

TEST_F(CraftingTest, OnlyWhatCanBeUpgradedHasStarsAndRoomInItsBars) {
    auto expectRoom = [](bool hasRoom) {
        EXPECT_EQ(Panel().starsBar->IsActive(), hasRoom);
        for (const auto& bar :
             {Panel().statsSpeedSlider, Panel().statsBrakingSlider, Panel().statsHandlingSlider})
            EXPECT_EQ(bar->maxUpgradeSlider->Value() > bar->statSlider->Value(), hasRoom);
    };
    GoToDealer({});
    // A car that is not bought yet can still be upgraded later, so it already shows its room.
    expectRoom(true);
    TurnTo("truck"); // which is for rent
    expectRoom(false);
    player.Press("Next");
    expectRoom(true);
}

TEST_F(CraftingTest, NothingIsOfferedForACarOfWhichAPatchHasTakenSomethingOut) {
    using Nembrio::Config::ConfigTools;
    // Finds the entry by the value of one of its properties, then patches it away by its place in
    // the list. The patch nests node, list and place around "null". The core runs just for this
    // and is stopped again, so that the test starts afresh with the patched configuration.
    auto takeOut = [&](const std::string& node, const char* list, std::string_view key, std::string_view id) {
        StartCore();
        auto entries = ConfigTools::LoadConfig()->GetPropertyTree(node)->GetPropertyTree(list);
        for (const auto& [place, entry] : entries->PropertyTrees()) {
            if ((*entry->Properties().Find(key))->Value() != id) continue;
            ConfigTools::ApplyPatch(PatchOf(node, PatchOf(list, PatchOf(place, "null"))), true);
            return StopCore();
        }
        // Reached when no entry matched. Without it a renamed car would leave the configuration
        // whole and the test would prove nothing.
        FAIL() << id;
    };
    Allow("");
    takeOut("storeConfig", "storeItems", "itemID", "saloon");
    GoToDealer({"hatch"});
    TurnTo("saloon");
    player.Wait(1);
    player.Picture("takenOut/price");
    // Without a store entry there is no price: neither a placeholder of -1 nor the craft button
    // may be seen.
    EXPECT_FALSE(player.Sees("-1") || player.Sees("carChange.craft"));
    // The helper starts the core itself, so the running one has to go first.
    StopCore();

    // This time the store still knows the car, which is owned, but its list of crafting parts is
    // gone. The car must be shown without an offer to craft or upgrade it.
    takeOut("CraftingCarConfig", "items", "vehicle", "van");
    DriveOffOwning({"hatch", "van"}, [] { SaveBays({"hatch", "van"}, {false, false}); });
    Enter("MainGarage");
    player.Press("Bay2");
    player.Wait(2);
    player.Picture("takenOut/parts");
    EXPECT_EQ(OnShow(), "van");
    EXPECT_FALSE(player.Sees("carChange.craft") || player.Sees("crafting.upgrade"));
}

TEST_F(CraftingTest, ADoubleClickCraftsAndStaysAtTheDealer) {
    GoToDealer({});
    player.GoTo("Craft");
    // After crafting, Select replaces Craft. A second press that got through would choose the car
    // and leave the dealer.
    SubmitTwice(0.12);
    player.Wait(2);
    EXPECT_TRUE(CarStateManager::IsVehicleBought("hatch") && Cars()->isCarDealer);

    player.GoTo("Select");
    player.Tap("Submit");
    // Presses every 0.2 seconds through the loading of the hall and the choice of a bay. One press
    // too many could lead on to the overview, so that state ends the test as a failure.
    while (GarageCarList::State() != GarageState::FocusCar) { // an impatient player
        player.Wait(0.2);
        player.Tap("Submit");
        ASSERT_NE(GarageCarList::State(), GarageState::Overview);
    }
    EXPECT_EQ(Bays(), "hatch - - - - - ");
}

TEST_F(CraftingTest, FourteenPressesEndWithGoldenStarsAndAHigherIncome) {
    // Fourteen presses can reach the top only if the stored -3 counts as 0.
    LookAtHatch(-3);
    player.Press("OpenUpgrades");
    for (int level = 0; level < 14; ++level) player.Press("BuyUpgrade");
    player.Wait(0.2);
    player.Tap("Submit"); // he presses twice
    player.Wait(0.2);
    EXPECT_EQ(Speed() + " " + Stars() + " " + Slots(), "58 33333 ");
    EXPECT_TRUE(player.Sees("Maxed!"));
    // The purse held exactly the sum for all levels, so an extra payment or a skipped one would
    // show here.
    EXPECT_EQ(Purse::Count("Gold"), 0);
    Purse::FillForAllLevels();
    player.Tap("Submit");
    // Asked directly as well, past the buttons: with a full purse the maximum still refuses and
    // takes nothing. The 10500 equals 100 + 200 + ... + 1400, in line with the first two prices.
    EXPECT_FALSE(UICarCraftingCarBase::UpgradeVehicle());
    EXPECT_EQ(Purse::Count("Gold"), 10500);

    IdleBonusTimer::SetIdleLastCollected("2020-01-01T00:00:00");
    while (GarageCarList::State() != GarageState::Overview) ClosePopup();
    player.Press("Collect");
    // 10500 and an income of 300, where a player without upgrades gets 100.
    EXPECT_EQ(Purse::Count("Gold"), 10800);
}

TEST_F(CraftingTest, ALevelBeyondTheMaximumShowsAndDrivesAsTheMaximum) {
    // Far above the highest level, as a save may hold it. The screen must read as at level 14.
    LookAtHatch(99);
    player.Press("OpenUpgrades");
    EXPECT_EQ(Speed() + " " + Stars() + " " + Slots(), "58 33333 ");
    EXPECT_TRUE(player.Sees("Maxed!"));
    player.Back();
    player.Press("Drive");
    WaitForLevel();
    // The maximum adds 35 percent: 114 * 1.35 = 153.9. A factor reckoned from 99 would be far
    // outside the tolerance.
    EXPECT_NEAR(Car()->GetBelow<Kordyn::Drivetrain>()->maxPower, 114 * 1.35, 0.1);
}

TEST_F(CraftingTest, TheIncomeCountsDownAndIsPaidOnce) {
    DriveOffOwning({});
    Purse::Set("Gold", 0);
    Enter("MainGarage");
    Handle<IdlePanel> idle = scenes.Find<IdlePanel>();
    // The text has a fixed width, so comparing it as text orders it by time.
    EXPECT_GE(Text(idle->timeLeftLabel), "00:29:00");
    player.Press("Collect");
    ExpectPopup("IdleNotAvailableYet", "popup.idle.text");
    ClosePopup();

    DateTime start = IdleBonusTimer::GetIdleLastCollected();
    // Moves the last collection back until two seconds are left. With thirty minutes to wait and
    // ten seconds gone, 29:50 are left. The start moves back by 29:48, so 29:58 have passed.
    IdleBonusTimer::SetIdleLastCollected(
        ToText(start - IdleBonusTimer::GetTimeLeftToCollect() + TimeSpan::FromSeconds(2), "s"));
    player.WaitUntil("the income", [&] { return idle->idleValueLabel->IsActive(); });
    EXPECT_EQ(Text(idle->idleValueLabel), "100");
    player.Press("Collect");
    EXPECT_TRUE(Sounds("coins"));
    EXPECT_GE(Text(idle->timeLeftLabel), "00:29:59");
    // This press falls within the double click and must neither pay nor complain. A second later
    // the same press brings the popup.
    player.Press("Collect"); // as a double click does
    EXPECT_FALSE(player.Sees("popup.idle.text"));
    player.Wait(1);
    player.Press("Collect");
    ExpectPopup("IdleNotAvailableYet", "popup.idle.text");
    // Three presses followed the end of the countdown, and one payment came of them.
    EXPECT_EQ(Purse::Count("Gold"), 100);
    ClosePopup();

    IdleBonusTimer::SetIdleLastCollected("2020-01-01T00:00:00");
    // Refreshes the panel at once instead of waiting for its next update.
    idle->UpdateAll();
    EXPECT_TRUE(idle->idleValueLabel->IsActive());
    // As if he had collected it by a clock that was ahead, and then put that right.
    IdleBonusTimer::SetIdleLastCollected(ToText(start + TimeSpan::FromHours(2), "s"));
    player.Wait(2);
    EXPECT_GE(Text(idle->timeLeftLabel), "00:29:55");
}

// The language also names the test and its pictures, so it has to be unique and made of letters,
// digits or underscores.
struct CraftingView {
    const char* language;
    int width, height;
};

class LongCraftingPictures : public CraftingTest, public testing::WithParamInterface<CraftingView> {
protected:
    // Waits for the window and for its movement to end, checks its layout, then takes the picture.
    // The wait matters to both: a window still sliding in could be reported as faulty.
    void Look(std::string_view window, std::string_view name) {
        player.WaitFor(window);
        player.Wait(1.5);
        // The keys start on the bottom panel, outside the window; CraftingDeviceTest walks their ways.
        for (const std::string& fault :
             WindowFaults(Core::UI()->GetWindow<Nembrio::UI::Window>(std::string(window))->Object()))
            EXPECT_TRUE(fault.ends_with("the keys' reach")) << fault;
        player.Picture(Format("crafting/{0}-{1}", GetParam().language, name));
    }
    // Closes the popup again, so that the next button can be pressed from the same window.
    void LookAtPopupOf(std::string_view button, std::string_view name) {
        player.Press(button);
        Look("UIPopupWindow", name);
        ClosePopup();
    }
};
INSTANTIATE_TEST_SUITE_P(, LongCraftingPictures,
                         testing::Values(CraftingView{"English", 1280, 720},
                                         CraftingView{"Arabic", 1024, 768},
                                         CraftingView{"Russian", 1024, 768}),
                         [](const auto& row) { return row.param.language; });

TEST_P(LongCraftingPictures, OfPanelsAndPopups) {
    Screen::SetResolution(GetParam().width, GetParam().height, false);
    LookAtHatch(6);
    // The language service belongs to the core, so it is set once LookAtHatch has started the
    // game.
    Core::Localization()->SetActiveLanguage(GetParam().language);
    Look("UICarFocusWindow", "bought");
    player.Press("OpenUpgrades");
    Look("UICarFocusWindow", "upgrading");
    // Eight presses, from level 6 to level 14.
    for (int level = 6; level < 14; ++level) player.Press("BuyUpgrade");
    Look("UICarFocusWindow", "maxed");
    while (GarageCarList::State() != GarageState::Overview) ClosePopup();

    Look("GarageWindow", "waiting");
    LookAtPopupOf("Collect", "popup-early");
    IdleBonusTimer::SetIdleLastCollected("2020-01-01T00:00:00");
    player.Press("IdlePanel/Buttons/Info");
    Look("GarageWindow", "ready");

    // Gold and two kinds of parts are missing together. Missing parts are reported before missing
    // gold, so the gold popup comes last, after the parts are filled up.
    Purse::Set("Gold", 0);
    Purse::Set("Common_Gearbox", 1);
    Purse::Set("Common_Tyres", 0);
    player.Press("Dealer");
    WaitForHall("MainGarageDealer", "UICarDealerWindow");
    Look("UICarDealerWindow", "unbought");
    Offer("Common_Tyres", false);
    Offer("Common_Gearbox", false);
    LookAtPopupOf("Craft", "popup-packs");
    Offer("Common_Gearbox", true);
    LookAtPopupOf("Craft", "popup-parts");
    Purse::SetParts("Common", 2);
    LookAtPopupOf("Craft", "popup-gold");
}

} // namespace

} // namespace Lotmark::Garage
