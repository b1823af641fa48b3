/*
 * Plays the crate shelf as a player does, pressing named controls and waiting for popups, then
 * checks balances, slots and the selected control. The first two tests run once for each input
 * device. Others cover video ads, kills between opening and collecting, and a long queue of
 * reveals. The last one takes pictures of the windows in several languages and screen shapes.
 * Clock times passed to StartAt and KillAndStartAt stand in for real waiting, so an hour's timer
 * can be tested at once.
 */
#include "engine/render/Camera.h"
#include "framework/core/services/ILocalizationService.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/progression/crates/UILootOpenWindow.h"
#include "tests/app/crates/CratesTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// The parameter is already set when the constructor runs, so the device is in use before a test
// body presses anything.
class ShelfDeviceTest : public CratesTest, public testing::WithParamInterface<InputDevice> {
protected:
    ShelfDeviceTest() { player.Use(GetParam()); }
};
INSTANTIATE_TEST_SUITE_P(, ShelfDeviceTest, EveryDevice(), DeviceName);

TEST_P(ShelfDeviceTest, TheFirstCrateOpensWithTwoPressesAndAFreeOneComesAgain) {
    StartAt(10, 0);
    player.Wait(3);
    EXPECT_EQ(LootHandler::CratesActionsReady(), 2);
    EXPECT_FALSE(Garage::CarStateManager::IsVehicleCraftAffordable("hatch"));
    LootHandler::GiveCrateLocked("initialCargoContent");
    OpenShelf();
    player.Press("Cargo1");
    // The first press starts the crate and the second opens it at once, which works only because
    // this crate has no wait worth mentioning.
    player.Press("Cargo1");
    Collect();
    EXPECT_TRUE(Garage::CarStateManager::IsVehicleCraftAffordable("hatch"));
    EXPECT_EQ(Balance("Gold"), 200);
    EXPECT_EQ(Selected(), "FreeSocial");

    player.Press("FreeSocial");
    Collect();
    EXPECT_EQ(Balance("SocialPoints"), 10);
    EXPECT_EQ(Selected(), "FreeCargo");
    Ask("FreeSocial", "CrateNotAvailableYet");
    EXPECT_TRUE(player.Sees("ready in 59m"));
}

TEST_P(ShelfDeviceTest, ACrateRunsOnWhileTheGameIsClosedAndItsRestHasAPrice) {
    StartAt(10, 0);
    for (auto id : {"BigCargoCrate", "GoldenCargoCrate", "BigSocialCrate"}) LootHandler::GiveCrateLocked(id);
    // One diamond short on purpose: BigCargoCrate takes 60 minutes, so at 10:30 there are 30 left,
    // and these cost 6. The first attempt must lead to the shop's offer and leave the 5 untouched;
    // with 6 the same press succeeds and the balance ends at 0.
    SetBalance("Diamonds", 5);
    OpenShelf();
    player.Press("Cargo1");
    // Only one crate may run on a shelf, but the social shelf has a timer of its own, as the press
    // on Social1 shows.
    Ask("Cargo2", "CrateAlreadyUnlocking");
    player.Press("ok");
    player.Press("Social1");
    EXPECT_TRUE(LootHandler::IsAnyCrateOnTimer("Social"));

    KillAndStartAt(10, 30);
    EXPECT_NEAR(LootHandler::CargoCratesLocked()[0]->TimeToUnlockLeft(), 30 * 60, 5);
    OpenShelf();
    Ask("Cargo1", "SkipCrateAd");
    player.Press("Now for 6");
    player.WaitUntil("the shop's offer", [] { return UIPopup::Displayed() == "SkipCrateFunds"; });
    EXPECT_EQ(Balance("Diamonds"), 5);
    player.Wait(1);
    player.Press("cancel");
    SetBalance("Diamonds", 6);
    Ask("Cargo1", "SkipCrateAd");
    player.Press("Now for 6");
    player.Press("Cargo1");
    Collect();
    EXPECT_EQ(Cargo(), "- GoldenCargoCrate - ");
    EXPECT_EQ(Balance("Diamonds"), 0);
}

TEST_F(CratesTest, TwoVideosShortenTheWaitAndAFailedOneOpensOnlyAFreeCrate) {
    StartAt(10, 0);
    LootHandler::GiveCrateLocked("BigCargoCrate");
    OpenShelf();
    player.Press("Cargo1");
    // Rounds up to whole minutes, so that seconds lost while the test runs do not matter: 3541 to
    // 3600 seconds all give 60.
    auto minutesLeft = [] { return (LootHandler::CargoCratesLocked()[0]->TimeToUnlockLeft() + 59) / 60; };

    LayOverPlugins(R"({"ads": {"video": {"showVideoResult": "Fail"}}})");
    Ask("Cargo1", "SkipCrateAd");
    player.Press("Skip 5m");
    player.WaitUntil("the failure", [] { return UIPopup::Displayed() == "VideoAdFailed"; });
    player.Press("ok");
    EXPECT_EQ(minutesLeft(), 60);
    // For a free crate the failed video is no obstacle. Nothing is paid out while the message is
    // up; once it is dismissed the crate opens anyway.
    player.Press("FreeCargo");
    player.WaitUntil("the failure", [] { return UIPopup::Displayed() == "VideoAdFailed"; });
    EXPECT_EQ(Balance("Gold"), 0);
    player.Wait(1);
    player.Back();
    Collect();
    EXPECT_GE(Balance("Gold"), 50);

    LayOverPlugins(R"({"ads": {"video": {"showVideoResult": "Success"}}})");
    player.Press("Cargo1");
    // Each video takes off 5 minutes, 60 to 55 to 50. After the second the popup is SkipCrate and
    // no longer SkipCrateAd, so a third video is not on offer.
    for (int left : {55, 50}) {
        player.Press("Skip 5m");
        player.WaitUntil(
            "a shorter wait", [&] { return minutesLeft() == left; }, 20);
    }
    EXPECT_EQ(UIPopup::Displayed(), "SkipCrate");
}

TEST_F(CratesTest, WhatIsOpenedOutlastsAKillOnce) {
    StartAt(10, 0);
    for (int i = 0; i < 2; ++i) LootHandler::GiveCargoCrateLocked("initialCargoContent", true);
    LootHandler::SaveNow();
    // Opened but not collected before the kill. The content must already be booked, 2 x 200 Gold,
    // and the crates gone, or they could be opened again. Index 1 works in the second round
    // because slots keep their places.
    for (int i = 0; i < 2; ++i) LootHandler::OpenLockedCrate(LootHandler::CargoCratesLocked()[i]);
    player.Wait(1);
    KillAndStartAt(10, 1);
    EXPECT_EQ(Cargo(), "- - - ");
    EXPECT_EQ(Balance("Gold"), 400);

    SetBalance("Diamonds", 12);
    Open(Packs);
    Buy(0);
    player.Wait(1);
    // The pack's content varies, so its result is noted before the kill and compared afterwards.
    std::int64_t gold = Balance("Gold");
    EXPECT_GE(gold, 500);
    KillAndStartAt(10, 2);
    EXPECT_EQ(Balance("Gold"), gold);
    EXPECT_EQ(Balance("Diamonds"), 2);
}

TEST_F(CratesTest, RevealsWaitTheirTurnAndLeaveNothingBehind) {
    StartAt(10, 0);
    int claims = 0;
    Subscription claiming = UILootOpenWindow::LootClaimed.Add([&] { ++claims; });
    Handle<UILootOpenWindow> window = Core::UI()->GetWindow<UILootOpenWindow>();
    LootHandler::OpenCrate("BigCargoCrate");
    player.WaitFor("UILootOpenWindow");
    player.Wait(1);
    window->Hide(); // uncollected
    player.Wait(1);
    LootHandler::OpenCrate("BigCargoCrate");
    Collect();
    claims = 0;

    // Counted after the window has already been through two reveals, so what it creates on first
    // use is not mistaken for something left behind.
    std::size_t objects = scenes.FindAll<engine::Transform>(true).size(), cameras = Camera::All().size();
    for (int i = 0; i < 200; ++i) LootHandler::OpenCrate(i % 2 ? "BigSocialCrate" : "GoldenCargoCrate");
    player.WaitFor("UILootOpenWindow");
    // The first Back claims nothing and the second claims exactly one crate, so a single press
    // cannot skip a reveal unseen.
    for (int expected : {0, 1}) {
        player.Back();
        player.Wait(0.4);
        EXPECT_EQ(claims, expected);
    }
    while (claims < 200 && window->IsVisible()) player.Tap("Submit");
    player.Wait(1);
    EXPECT_TRUE(claims == 200 && window->IsHidden());
    EXPECT_EQ(scenes.FindAll<engine::Transform>(true).size(), objects);
    EXPECT_EQ(Camera::All().size(), cameras);
}

TEST_F(CratesTest, TheTooltipSaysItInWords) {
    StartAt(10, 0);
    OpenShelf();
    player.Press("Contents");
    player.WaitFor("UIPacksTooltipWindow");
    for (int i = 0; i < 4; ++i) player.Tap("Previous");
    for (auto words :
         {"Wooden crate", "Gold – at least 100", "Common parts – at least 2", "20% chance: Rare part – 1"})
        EXPECT_TRUE(player.Sees(words)) << words;
}

class LongCratePictures : public CratesTest {};

TEST_F(LongCratePictures, OfTheWindows) {
    StartAt(10, 0);
    for (auto id : {"GoldenCargoCrate", "BigCargoCrate", "BigSocialCrate"}) LootHandler::GiveCrateLocked(id);
    LootHandler::GiveSocialCrateLocked("SmallSocialCrate", true);
    OpenShelf();
    player.Press("Cargo1");
    player.Picture("crates/shelf");
    for (std::string language : {"German", "Arabic", "English"}) {
        Core::Localization()->SetActiveLanguage(language);
        // Each language gets another shape: German 1024 x 768, Arabic 1280 x 548, English 1280 x
        // 768. English comes last and stays active for the pictures that follow.
        Screen::SetResolution(language == "German" ? 1024 : 1280, language == "Arabic" ? 548 : 768, false);
        player.Wait(1);
        player.Inspect("LootWindow");
        player.Picture("crates/shelf" + language);
        for (std::string button : {"Contents", "Inventory"}) {
            player.Press(button);
            player.Wait(1);
            player.Picture("crates/" + button + language);
            player.Back();
            player.Wait(1);
        }
    }
    player.Back();
    Screen::SetResolution(1280, 720, false);
    for (const std::string& id : LootHandler::AllCrateIDs()) {
        LootHandler::OpenCrate(id);
        player.WaitFor("UILootOpenWindow");
        // The two waits catch the reveal at 1.05 seconds, while it is opening, and again 1.2
        // seconds later.
        player.Wait(1.05);
        player.Picture("crates/opening" + id);
        player.Wait(1.2);
        player.Picture("crates/opened" + id);
        Collect();
    }
    Open(Packs);
    player.Picture("crates/shop");
    SetBalance("Diamonds", 10);
    Buy(0);
    player.Wait(3);
    player.Picture("crates/bought");
}

} // namespace

} // namespace Lotmark
