/*
 * Follows crates from the order to the reveal: they are bought for diamonds or a video, fall from
 * above, are fetched by the car and open in a window, for one player alone or with a second one in
 * the room. FallenCrates counts what lies in the scene, and Owned shows whether a price was taken
 * or paid back. An order outlasts the crates in the scene, so what is not yet fetched comes back
 * after a restart, a lost line or a change of master. Two further tests buy the parts that a car
 * or a look still lacks.
 */
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/drops/CrateOrders.h"
#include "game/progression/crates/drops/DropCrate.h"
#include "game/progression/crates/drops/DropLootCrates.h"
#include "game/progression/crates/drops/DropLootCratesButton.h"
#include "game/ui/windows/UIPopup.h"
#include "game/world/weather/DayNightCycle.h"
#include "tests/app/customizing/CustomizingTest.h"
#include "tests/app/session/RoomTest.h"

#include <csignal>

namespace Lotmark {

using namespace engine;

namespace {

std::int64_t Owned(std::string_view currency) {
    return Core::Store()->GetCurrencyCount(currency);
}

std::vector<Handle<DropCrate>> FallenCrates() {
    return scenes.FindAll<DropCrate>();
}

// The map opens by a key but its button is pressed with the mouse, so the device changes and then
// changes back for the caller.
void OpenDropWindow(Player& who) {
    who.Tap("Map");
    who.WaitFor("UINavigationMap");
    who.Use(InputDevice::Mouse);
    who.Press("DropCrates");
    who.Use(InputDevice::Keyboard);
    who.WaitFor("UISpawnCratesWindow");
}

// The flag is static and set before a test body runs, which keeps generated missions from coming
// between the crates. LongDropTest is the same fixture under a second suite name.
class DropTest : public FlowTest {
protected:
    DropTest() { GeneratedMissionSpawner::disableMissionGenerator = true; }
};
using LongDropTest = DropTest;

TEST_F(DropTest, CratesFallForAPriceAndOpenOnce) {
    DriveOff();
    Core::Store()->AddCurrency("Diamonds", 80);
    OpenDropWindow(player);
    player.Press("ForDiamonds");
    player.Tap("Submit"); // the second of a double click
    // 80 less the price of 75 leaves 5, and the second press must neither pay nor drop again.
    EXPECT_TRUE(Owned("Diamonds") == 5 && Owned("SocialPoints") == 50 && FallenCrates().size() == 3);
    player.Press("ForVideo");
    player.WaitUntil("a fourth crate", [] { return FallenCrates().size() == 4; });
    player.Wait(0.3);
    EXPECT_TRUE(player.Sees("01:00:00"));

    // Sixty more are asked for on top of four, but the count stops at 4 + 9 * 3 = 31. A paid order
    // is then refused before the price goes, so 5 + 75 stays 80.
    for (int i = 0; i < 20; ++i) DropLootCrates::SpawnCrates({3, "Crates/Drops/BigCargoCrate"});
    EXPECT_EQ(FallenCrates().size(), 31u);
    Core::Store()->AddCurrency("Diamonds", 75);
    player.Press("ForDiamonds");
    player.WaitFor("UIPopupWindow");
    EXPECT_TRUE(player.Sees("drop.full") && Owned("Diamonds") == 80);
    // The windows are closed from the top: the popup lies over the drop window, and that over the
    // map.
    for (auto window : {"UIPopupWindow", "UISpawnCratesWindow", "UINavigationMap"}) {
        player.WaitFor(window);
        player.Wait(0.4);
        player.Back();
    }
    player.Wait(6);
    for (const Handle<DropCrate>& crate : FallenCrates())
        EXPECT_TRUE(crate->isDropped && crate->Transform().Position().y < 1)
            << crate->Transform().Position().y;
    Handle<DropCrate> crate = FallenCrates().front();
    // FallenCrates returns a list of its own, so crates can be destroyed while the loop goes over
    // it. Each is reported as fetched first, because an order lasts until then.
    for (const Handle<DropCrate>& other : FallenCrates()) {
        if (other == crate) continue;
        CrateOrders::WasFetched(other);
        Multiplayer::RoomCars::DestroyNetworkObject(&other->Object());
    }

    player.Wait(0.5);
    int opened = 0;
    Subscription opening = LootHandler::CrateOpened.Add([&] { ++opened; });
    // The car comes to the crate, leaves and comes back within a second, which must not open it
    // twice.
    for (Vector3 place :
         {crate->Transform().Position(), PlaceOf("Home.exit1"), crate->Transform().Position()}) {
        Car()->PlaceAt(place, {});
        player.Wait(0.3);
    }
    player.WaitFor("UILootOpenWindow");
    player.Wait(2);
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(FallenCrates().size(), 0u);

    // Breaking off the reveal must not open the crate again later, and a crate asked for in the
    // mission appears only when level00 is loaded.
    Play("level09"); // in the middle of the reveal
    DropLootCrates::SpawnCrates({"Crates/Drops/SmallCargoCrate"});
    player.Wait(1);
    EXPECT_TRUE(FallenCrates().empty()) << "in a mission there are none";
    Play("level00");
    EXPECT_EQ(FallenCrates().size(), 1u);
    EXPECT_EQ(opened, 1);
    StopCore();
    Begin();
    // The waiting time, shown as 01:00:00 after the video, has to outlast the restart.
    EXPECT_GT(DropLootCratesButton::RemainingTime().TotalMinutes(), 3);
}

TEST_F(DropTest, WhatWasOrderedLastsUntilItIsFetched) {
    DriveOff();
    CrateOrders::Place(DropLootCrates::Paths(3, "Crates/Drops/SmallCargoCrate"), 75);
    player.Wait(7);
    ASSERT_EQ(FallenCrates().size(), 3u);
    Car()->PlaceAt(FallenCrates().front()->Transform().Position(), {});
    player.WaitFor("UILootOpenWindow");
    StopCore();
    Begin();
    PressDrive();
    WaitForLevel();
    player.WaitUntil("the two that are left", [] { return FallenCrates().size() == 2; });

    const std::int64_t diamonds = Owned("Diamonds");
    DropLootCrates::Config()->dropAreaGroups.clear(); // nothing can fall any more
    // Place itself takes no money; it keeps the price with the order. With no area left the crates
    // can't fall, so the refund shows as 75 more than before.
    CrateOrders::Place(DropLootCrates::Paths(3, "Crates/Drops/BigCargoCrate"), 75);
    player.WaitUntil(
        "the money", [&] { return Owned("Diamonds") == diamonds + 75; }, 3 * CrateOrders::answerTime + 5);
    EXPECT_TRUE(player.Sees("drop.paidBack"));
    EXPECT_EQ(FallenCrates().size(), 2u);
}

TEST_F(DropTest, ACrateWaitsWhileItsKindIsTakenOut) {
    using Nembrio::Config::ConfigTools;
    Allow("is empty or unreadable and is left out.");
    DriveOff();
    CrateOrders::Place({"Crates/Drops/BigCargoCrate"}, 25);
    player.Wait(7);
    // The place is noted now, because the crate leaves the scene as soon as its kind is gone from
    // the configuration.
    const Vector3 place = FallenCrates().at(0)->Transform().Position();
    ConfigTools::ApplyPatch(R"({"LootContentConfigKey":{"cargoCrates":{"1":null}}})", true);
    EXPECT_TRUE(FallenCrates().empty());
    Car()->PlaceAt(place, {});
    player.Wait(3);
    // With the kind back, the crate has to return under the waiting car and open without a further
    // drive.
    ConfigTools::ApplyPatch("{}", true);
    player.WaitFor("UILootOpenWindow");
}

TEST_F(DropTest, TheCarStandsWhenACrateHasClosed) {
    DriveOff();
    player.Hold("Throttle", 3);
    ASSERT_GT(Car()->Velocity(), 5);
    // The car is moving with cruise control on when the crate opens; standing still afterwards
    // shows that neither has carried on.
    GameplayCommands::ToggleCruiseControl();
    LootHandler::OpenCrate("BigCargoCrate");
    player.WaitFor("UILootOpenWindow");
    player.Press("crates.collect");
    player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
    player.Wait(0.3);
    EXPECT_LT(std::abs(Car()->Velocity()), 0.5f);
}

TEST_F(LongDropTest, EveryAreaCanBeReached) {
    DriveOff();
    Car()->PlaceAt(PlaceOf("CarPark.start4"), Places::Find("CarPark.start4")->Transform().Rotation());
    Core::UI()->UnloadAndUnregisterWindow("UILootOpenWindow"); // which would stop the car short of its goal
    auto& groups = DropLootCrates::Config()->dropAreaGroups;
    // The loop goes over a copy, since each pass overwrites the real list with one group to make
    // the crate fall just there.
    for (const DropAreasGroup& group : std::vector(groups)) {
        groups = {group};
        DropLootCrates::SpawnCrates({"Crates/Drops/GoldenCargoCrate"});
        Handle<DropCrate> crate = FallenCrates().at(0);
        player.Wait(7);
        Vector3 place = crate->Transform().Position();
        for (auto spot : {"CarPark.start1", "CarPark.start8", "CarPark.bay40", "Market.yard", "Funfair.bay2",
                          "Funfair.bay4"}) {
            // Spots more than 4 metres from the crate are passed over, and so are the rest once it
            // is fetched. The place was stored before the drive because the handle is empty by
            // then.
            if (Distance(PlaceOf(spot), place) > 4 || !crate) continue;
            Contains(spot, "bay") ? driver.Park(spot) : driver.DriveTo(spot);
        }
        player.Wait(3);
        EXPECT_FALSE(crate) << group.name;
    }
}

TEST_F(LongDropTest, Pictures) {
    DriveOff();
    OpenDropWindow(player);
    player.Press("ForVideo");
    player.WaitUntil("a crate", [] { return !FallenCrates().empty(); });
    player.Wait(1);
    player.Picture("crates/dropWindow");
    player.Back();
    player.Wait(1);
    player.Picture("crates/map");
    player.Back();
    Vector3 ahead = Car()->Transform().Position() + Car()->Transform().Forward() * 14;
    // A single area, 14 metres ahead of the car and 8 above it, brings the crate into view, and
    // the claim sent to all puts its notice into the same picture.
    DropLootCrates::Config()->dropAreaGroups = {{"", {{"", ahead + Vector3{0, 8, 0}, {}, {}}}}};
    DropLootCrates::SpawnCrates({"Crates/Drops/BigCargoCrate"});
    Nembrio::Networking::SendMessage(Nembrio::Networking::NetworkTargets::All,
                                     Multiplayer::MultiplayerMessageType::BoxClaimedMessage,
                                     Nembrio::Networking::myID(), "drop.claimed", "BigCargoCrate");
    player.Wait(2.2);
    player.Picture("crates/falling");
    player.Wait(3);
    player.Tap("SidePanel");
    player.Wait(1);
    player.Picture("crates/lying");
    scenes.Find<Weather::DayNightCycle>()->SetCurrentTime(0.6f);
    player.Wait(1);
    LootHandler::OpenCrate("BigCargoCrate");
    player.Wait(3);
    player.Picture("crates/night");
}

class MissingPartsTest : public Garage::GarageTest, public testing::WithParamInterface<InputDevice> {};
INSTANTIATE_TEST_SUITE_P(Long, MissingPartsTest, EveryDevice(), DeviceName);

TEST_P(MissingPartsTest, TheDealerSellsJustWhatIsMissing) {
    DriveOffOwning({"hatch"});
    player.Use(GetParam());
    Garage::CraftingCosts costs = Garage::CarStateManager::GetVehicleCraftPartsCosts("saloon");
    // The purse gets exactly what the saloon costs and then one Common_Engine less, so a single
    // piece is missing, and the offer has to restore just the needed count.
    for (const Garage::CraftingCost& cost : costs)
        Core::Store()->SetCurrencyCount(cost.currencyId, cost.currencyValue);
    std::int64_t needed = Owned("Common_Engine");
    Core::Store()->AddCurrency("Common_Engine", -1);

    LootHandler::OpenCrate("FreeSocialCrate"); // the state ends in the middle of its reveal
    player.WaitFor("UILootOpenWindow");
    Core::Store()->SetCurrencyCount("Diamonds", 3);
    // The garage opens while the reveal still runs, and the crate has to be there to be collected
    // in the hall.
    Garage::GarageUtils::OpenGarage(*Garage::GarageModule::GetGarageInfo("MainGarage"));
    player.WaitUntil("the hall", [] { return Cars() && !Core::States()->IsSwitchingState(); });
    player.Wait(3);
    player.Press("crates.collect");
    WaitForHall("MainGarage", "GarageWindow");
    player.Press("Crates");
    player.WaitFor("LootWindow");
    player.Press("LootWindow/Head/Back");
    player.Press("Dealer");
    player.WaitFor("UICarDealerWindow");
    player.Wait(1.6);
    TurnTo("saloon");
    player.Wait(1);
    if (GetParam() == InputDevice::Keyboard) player.Picture("crates/dealer");
    player.Press("MissingParts");
    player.WaitFor("UIPopupWindow");
    EXPECT_EQ(UIPopup::Displayed(), "MissingPartsCrateCargoAd");
    // The video is made unavailable to bring about the refusal and then available again, after
    // which the offer has to be opened anew.
    LayOverPlugins(R"({"ads": {"video": {"isAvailable": false}}})");
    player.Press("adverts.free");
    player.WaitUntil("the refusal", [] { return UIPopup::Displayed() == "VideoAdFailed"; });
    LayOverPlugins(R"({"ads": {"video": {"isAvailable": true}}})");
    player.Press("ok");
    player.Press("MissingParts");
    player.WaitUntil("the offer", [] { return UIPopup::Displayed() == "MissingPartsCrateCargoAd"; });
    // The mouse takes the video and keeps the 3 diamonds; the other devices pay them and end at 0.
    // Both ways must deliver the same part.
    player.Press(GetParam() == InputDevice::Mouse ? "adverts.free" : "3");
    player.WaitFor("UILootOpenWindow");
    player.Wait(2.2);
    player.Press("crates.collect");
    player.Wait(1);
    EXPECT_EQ(Owned("Common_Engine"), needed);
    EXPECT_EQ(Owned("Diamonds"), GetParam() == InputDevice::Mouse ? 3 : 0);
    EXPECT_FALSE(player.Sees("crates.missing"));
}

using MissingLooksTest = Customization::CustomizingTest;

TEST_F(MissingLooksTest, TheWingsPartIsSoldWithoutItsGold) {
    DriveOffWithTwoCars([] { Core::Store()->AddCurrency("Diamonds", 10); });
    Customise();
    OpenParts("Spoilers");
    for (int i = 0; i < 4 && !player.Sees("customise.wing"); ++i) Browse();
    player.Press("MissingParts");
    player.WaitFor("UIPopupWindow");
    EXPECT_EQ(UIPopup::Displayed(), "MissingPartsCrateSocial");
    player.Press("10");
    player.WaitFor("UILootOpenWindow");
    // The ten diamonds go for the one missing Rare_Suspension, and no Gold comes with it.
    EXPECT_TRUE(Owned("Rare_Suspension") == 1 && Owned("Gold") == 0 && Owned("Diamonds") == 0);
}

using LongWaitDropTest = RoomTest;

TEST_F(LongWaitDropTest, AGuestOrdersCratesAndNothingElse) {
    namespace Networking = Nembrio::Networking;
    using enum Multiplayer::MultiplayerMessageType;
    constexpr auto others = Networking::NetworkTargets::Others;
    JoinAndDriveOff();
    SecondPlayer other(player, Address());
    other.DriveOff();
    other.Do([](Guest&) {
        Networking::SendMessage(others, BoxClaimedMessage, Networking::myID(), "ok", "BigCargoCrate");
        // A spawn request may bring crates only, so the path of a car must add no network view,
        // and the claim sent before it must show no notice.
        Networking::SendMessage(others, SpawnBoxesRequest,
                                DropLootCrates::Paths{"Cars/Templates/bus/Normal/Car"});
    });
    std::size_t views = Networking::viewsList().size();
    player.Wait(1.5);
    EXPECT_FALSE(player.Sees("BigCargoCrate"));
    EXPECT_EQ(Networking::viewsList().size(), views);

    std::string name = other.Do([](Guest& he) {
        Core::Store()->AddCurrency("Diamonds", 75);
        OpenDropWindow(he.player);
        he.player.Press("ForDiamonds");
        he.player.WaitUntil("crates", [] { return FallenCrates().size() == 3; });
        return PlayerProperties::MyPlayerName();
    });
    player.WaitUntil(
        "the news", [&] { return player.Sees("drop.spawned"); }, 3);
    EXPECT_TRUE(player.Sees(name)) << name;
    EXPECT_EQ(FallenCrates().size(), 3u);

    // GetCrate is called directly, without the car touching the crate. From afar nothing happens;
    // from about 6 metres the claim is accepted and 2 remain.
    other.Do([](Guest&) { FallenCrates().front()->GetCrate(); });
    player.Wait(3);
    EXPECT_EQ(FallenCrates().size(), 3u) << "his car is far away";
    other.Do([](Guest& he) {
        he.Car()->PlaceAt(FallenCrates().back()->Transform().Position() + Vector3{6, 0.5f, 0}, {});
        he.player.Wait(1);
        FallenCrates().back()->GetCrate();
    });
    player.WaitUntil(
        "his claim", [&] { return player.Sees("drop.claimed") && FallenCrates().size() == 2; }, 10);
    DropLootCrates::TakeSpawnRequest(7);
    // The 7 isn't a list and adds nothing, and of a thousand crates three are taken: 2 + 0 + 3 =
    // 5.
    DropLootCrates::TakeSpawnRequest(DropLootCrates::Paths(1000, "Crates/Drops/BigCargoCrate"));
    EXPECT_EQ(FallenCrates().size(), 5u);

    // With one area both crates fall at the same place, which makes 5 + 2 = 7. He claims only
    // those within 20 metres, and both claims have to count, which leads back to 5.
    DropLootCrates::Config()->dropAreaGroups = {{"", {{"", PlaceOf("Home.exit1"), {}, {}}}}};
    for (int i = 0; i < 2; ++i) DropLootCrates::SpawnCrates({"Crates/Drops/SmallCargoCrate"});
    other.Do([](Guest& he) {
        he.player.WaitUntil("both", [] { return FallenCrates().size() == 7; });
        he.Car()->PlaceAt(PlaceOf("Home.exit1") + Vector3{6, 0.5f, 0}, {});
        he.player.Wait(1);
        for (const Handle<DropCrate>& crate : FallenCrates())
            if (CarDistanceTo(crate->Transform().Position()) < 20) crate->GetCrate();
    });
    player.WaitUntil(
        "two claims at one place", [&] { return FallenCrates().size() == 5; }, 10);
}

TEST_F(LongWaitDropTest, AnOrderOutlivesTheMasterWhoShouldHaveLetItFall) {
    Begin();
    StartServer();
    std::optional<SecondPlayer> master(std::in_place, player, Address());
    // The other player is in the room first, so that he and not this player is master, as the
    // assertion below confirms.
    master->DriveOff();
    player.KeepToWallClock();
    PressDrive();
    WaitForLevel();
    WaitForRoom(player);
    ASSERT_FALSE(Nembrio::Networking::isMasterClient());
    CrateOrders::Place(DropLootCrates::Paths(10, "Crates/Drops/SmallCargoCrate"), 250);
    // Two frames let the order go out before the master is killed. The crates must then come
    // without him, and the wait after the tenth would show a repeated order as more than ten.
    player.Step(2);
    master->Kill();
    player.WaitUntil(
        "ten crates", [] { return FallenCrates().size() == 10; }, 90);
    player.Wait(2 * CrateOrders::answerTime);
    EXPECT_EQ(FallenCrates().size(), 10u);
}

// A friend stays in the room, and has ordered crates of the same kind.
TEST_F(LongWaitDropTest, WhoComesBackFindsTheCratesThatHeHasPaidForAndNoOthers) {
    hasBadLine = true; // ours alone
    badLine = {.delay = std::chrono::milliseconds(10)};
    JoinAndDriveOff();
    // The friend gets the server's own address, so cutting the relay breaks our line alone and
    // leaves him in the room with the crates.
    SecondPlayer other(player, server->Address());
    other.DriveOff();
    auto order = [] { CrateOrders::Place(DropLootCrates::Paths(3, "Crates/Drops/SmallCargoCrate"), 75); };
    auto expectCrates = [&](std::size_t count, const char* when) {
        // Two answer times give a late or repeated order room to show itself. The height, 0.5 give
        // or take 1, tells that the crates lie on the ground and are not still falling.
        player.Wait(2 * CrateOrders::answerTime);
        EXPECT_EQ(FallenCrates().size(), count) << when;
        for (const Handle<DropCrate>& crate : FallenCrates())
            EXPECT_NEAR(crate->Transform().Position().y, 0.5, 1) << when;
    };
    order();
    player.WaitUntil("crates", [] { return FallenCrates().size() == 3; });
    other.Do([order](Guest& he) {
        order();
        he.player.WaitUntil("crates", [] { return FallenCrates().size() == 6; });
    });

    // Three of ours and three of the friend's made 6. Alone we keep our 3 and fetch one, so the
    // room must show 2 + 3 = 5 once the line is back, and again after a new start.
    Expect("DisconnectByClientTimeout");
    relay->isCut = true;
    WaitForRoom(player, true);
    player.Wait(CrateOrders::answerTime);
    EXPECT_EQ(FallenCrates().size(), 3u) << "his own, where he is alone";
    Car()->PlaceAt(FallenCrates().front()->Transform().Position(), {});
    player.WaitFor("UILootOpenWindow");
    player.Wait(2.2);
    player.Press("crates.collect");
    Car()->PlaceAt(PlaceOf("Home.exit1"), {}); // where none falls
    relay->isCut = false;
    WaitForRoom(player);
    expectCrates(5, "he has lost his line, and fetched one meanwhile");

    StopCore();
    Begin();
    PressDrive();
    WaitForLevel();
    WaitForRoom(player);
    expectCrates(5, "he has begun anew");
}

// Both ask in the same moment, and then one of the crates is fetched.
TEST_F(LongWaitDropTest, FriendsWhoHaveOrderedTheSameFindTheRestWhenTheServerRestarts) {
    JoinAndDriveOff();
    SecondPlayer other(player, Address());
    other.DriveOff();
    auto order = [] { CrateOrders::Place({"Crates/Drops/SmallCargoCrate"}, 25); };
    order();
    other.Do([order](Guest&) { order(); });
    // Two orders of one crate each give 2; one is fetched, the server restarts, and the second
    // pass must find 1 and ends there. The disconnection is announced on both sides before the
    // server ends, since both lose their line by it.
    for (std::size_t left : {2u, 1u}) {
        player.WaitUntil(
            "crates", [&] { return FallenCrates().size() == left; }, 30);
        player.Wait(CrateOrders::answerTime);
        EXPECT_EQ(FallenCrates().size(), left);
        if (left == 1) break;
        Expect("DisconnectByServerLogic");
        other.Do([](Guest& he) { he.Expect("DisconnectByServerLogic"); });
        Car()->PlaceAt(FallenCrates().back()->Transform().Position() + Vector3{6, 0.5f, 0}, {});
        player.Wait(1);
        FallenCrates().back()->GetCrate();
        player.WaitFor("UILootOpenWindow");
        player.Wait(2.2);
        player.Press("crates.collect");
        server->End(SIGTERM);
        StartServer();
        WaitForRoom(player);
    }
}

} // namespace

} // namespace Lotmark
