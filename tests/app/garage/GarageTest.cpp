/*
 * Drives into the garages, moves cars between bays and dealer, and checks where car, player and
 * selection end up. A test usually prepares the save with DriveOffOwning, enters a hall by a mark,
 * by name or by the map, and waits for both the scene and its window before it presses anything.
 * Bays gives the resulting order as one string with a dash for an empty bay. Several tests leave
 * and return, or restart the core, because the order must come back from the save. The last suite
 * takes pictures of the halls.
 */
#include "tests/app/garage/GarageTest.h"

#include "engine/physics/RigidBody.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/plugins/interfaces/IAds.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingCost.h"
#include "game/garage/scene/GarageManager.h"
#include "game/garage/scene/Glide.h"
#include "game/garage/ui/CarPageBar.h"
#include "game/missions/ui/UIMissionReqNotMetPanel.h"
#include "game/world/map/worldmap/GarageNavigationItem.h"
#include "game/world/map/worldmap/GarageNavigationPoint.h"
#include "game/world/weather/DayNightCycle.h"
#include "tests/support/player/Sight.h"

namespace Lotmark::Garage {

using namespace engine;

TEST_F(GarageTest, StandingOnTheMarkOpensTheGarageAtEveryVisit) {
    DriveOff();
    const Transform& mark = Places::Find("Home.garage")->Transform();
    // The car starts two units beside the mark and faces across it.
    Car()->PlaceAt(mark.ToWorld({-2, 0, 0}), Quaternion::LookRotation(mark.Right()));
    for (int step = 0; step < 150; ++step) {
        // Set anew at every step, so that friction cannot stop the car on the mark.
        Car()->Get<RigidBody>()->SetVelocity(mark.Right());
        player.Step();
    }
    // Merely rolling across must not open the garage, so the level is still being played.
    ASSERT_TRUE(GameplayState::Instance());

    // Repeated, because a hall left loaded or a mark that stays used up would show only from the
    // second visit on.
    for (int visit = 0; visit < 3; ++visit) {
        StopAt("Home.garage");
        WaitForHall("MainGarage", "GarageWindow");
        EXPECT_EQ(Bays(), "- - - - - - ");
        player.Press("DriveOut");
        WaitForLevel();
        EXPECT_FALSE(scenes.Find("MainGarage"));
        EXPECT_EQ(scenes.Active()->Name(), "Town");
    }
}

class GarageDeviceTest : public GarageTest, public testing::WithParamInterface<InputDevice> {};
INSTANTIATE_TEST_SUITE_P(, GarageDeviceTest, EveryDevice(), DeviceName);

TEST_P(GarageDeviceTest, ACarIsFetchedFromTheDealerAndDrivenOut) {
    player.Use(GetParam());
    DriveOffOwning({"hatch", "saloon"});
    Enter("MainGarage");
    // This bay is empty, so pressing it leads to the dealer instead of to a car.
    player.Press("Bay3");
    WaitForHall("MainGarageDealer", "UICarDealerWindow");
    const std::vector<std::string>& cars = GarageModule::GetGarageInfo("MainGarage")->carOrder;
    EXPECT_EQ(OnShow(), cars.at(2));
    EXPECT_EQ(Bottom()->navigationDots->dotsParent->Children().size(), cars.size() + 1); // and the rented one
    TurnTo("truck");
    // A rented car cannot be crafted, so one button takes the place of the other.
    EXPECT_TRUE(Bottom()->rentButton->IsActive() && !Bottom()->craftButton->IsActive());

    Fetch("saloon", "Bay1");
    // The hatch must still have a bay after the saloon was given the first one.
    EXPECT_EQ(Bays(), "saloon hatch - - - - ");
    EXPECT_EQ(GarageCarList::State(), GarageState::FocusCar);
    EXPECT_TRUE(HasArrows());

    player.Press("Drive");
    WaitForLevel();
    // Time enough for a car set down on the mark to open the garage again. The level must still be
    // running and the car near the exit.
    player.Wait(5);
    ASSERT_TRUE(GameplayState::Instance());
    EXPECT_EQ(Car()->VehicleID(), "saloon");
    EXPECT_LT(CarDistanceTo(PlaceOf("Home.exit2")), 5);
    // The height is checked apart from the distance, as a car that sank in or hangs above the road
    // could still be within five units.
    EXPECT_NEAR(Car()->Transform().Position().y, PlaceOf("Home.exit2").y, 0.2);

    // After a restart nothing but the save can supply the bays.
    StopCore();
    DriveOff();
    Enter("MainGarage");
    EXPECT_EQ(Bays(), "saloon hatch - - - - ");
}

TEST_F(GarageTest, ABoughtCarStandsInItsBayWhereverHePaidForIt) {
    auto bringPriceOf = [](const std::string& car) {
        // Sets the counts to the exact price instead of adding to them, so that nothing left over
        // can pay for the next car.
        for (const CraftingCost& cost : CarStateManager::GetVehicleCraftAllCurrencyCosts(car))
            Core::Store()->SetCurrencyCount(cost.currencyId, cost.currencyValue);
    };
    DriveOffOwning({"hatch"}, [] { SaveBays({"hatch"}, {false}); });
    for (auto [car, mission] : {std::pair{"saloon", ""}, {"pickup", "backwards"}}) {
        bringPriceOf(car);
        // These two cars are bought on the road, through the panel that a mission shows, and not
        // in the garage. They must get a bay all the same.
        auto offer = Core::UI()->GetWindow<UIMissionReqNotMetPanel>();
        offer->Show();
        offer->Populate(car, LevelsConfigHelper::GetMission(mission));
        player.Press("Craft");
        player.Wait(1);
        if (*mission) player.Back();
        WaitForLevel();
    }
    Enter("MainGarage");
    player.Press("Dealer");
    WaitForHall("MainGarageDealer", "UICarDealerWindow");
    bringPriceOf("van");
    TurnTo("van");
    player.Press("Craft");
    player.Wait(3);
    player.Press("Hall");
    WaitForHall("MainGarage", "GarageWindow");
    // The pickup was bought before the van but stands after it: the bays do not follow the order
    // of purchase.
    EXPECT_EQ(Bays(), "hatch saloon van pickup - - ");
    // Each newly bought car is opened and customised once, to show that a real car stands behind
    // the bay and not just its name.
    for (const char* bay : {"Bay2", "Bay3", "Bay4"}) {
        player.Press(bay);
        WaitForHall("MainGarage", "UICarFocusWindow");
        player.Press("Customise");
        player.WaitFor("CarCustomizePanel");
        player.Back();
        player.Wait(1);
        player.Back();
        WaitForHall("MainGarage", "GarageWindow");
    }
}

TEST_F(GarageTest, BaysAreKeptAndTheArrowsSkipEmptyOnes) {
    DriveOffOwning({"hatch", "saloon"}, [] { SaveBays({"saloon", "hatch"}, {false, true}); });
    Enter("MainGarage");
    player.GoTo("Info");
    player.Tap("MoveRight");
    // One step to the right from Info must lead to the button beside it.
    EXPECT_EQ(EventDispatcher::Current()->Selected()->Name(), "DriveOut");
    player.Press("Dealer");
    WaitForHall("MainGarageDealer", "UICarDealerWindow");
    Fetch("hatch", "Bay4");
    EXPECT_EQ(Bays(), "saloon - - hatch - - ");
    // Loaded from the save rather than read from the screen. The fourth bay has index 3.
    EXPECT_EQ(GarageSlots::Load(GarageModule::CurrentGarage()->carOrder).carsInSlots[3], "hatch");
    // The hatch in bay 3 is the current car, so Next wraps round to 0, then goes to 3 and to 0
    // again. The empty bays 1, 2, 4 and 5 are passed over.
    for (int bay : {0, 3, 0}) {
        player.Tap("Next");
        player.Step();
        EXPECT_EQ(Cars()->currentGarageObjectIndex, bay);
    }

    // The car has to be at rest, or its place would not be a fair measure for the moves below.
    player.Wait(1.5);
    Vector3 place = Cars()->CurrentCar()->Transform().Position();
    Cars()->MoveCarToOrigin();
    // Four orders without a frame between them, one given twice. Were each move reckoned from
    // where the car happens to be, the offsets would add up. The car must end where it began.
    Cars()->MoveCarToCustomizationArea();
    Cars()->MoveCarToCustomizationArea();
    Cars()->MoveCarToOrigin();
    EXPECT_LT((Cars()->CurrentCar()->Transform().Position() - place).Length(), 0.01f);

    player.Back();
    WaitForHall("MainGarage", "GarageWindow");
    EXPECT_EQ(GarageCarList::State(), GarageState::Overview);
    player.Press("Dealer");
    WaitForHall("MainGarageDealer", "UICarDealerWindow");
    player.Press("Hall");
    WaitForHall("MainGarage", "GarageWindow");
    player.Press("Dealer");
    WaitForHall("MainGarageDealer", "UICarDealerWindow");
    TurnTo("saloon");
    // Select leads to the hall with the car in hand, waiting for a bay. The first Back gives up
    // that choice without moving anything, and the next one asks whether to quit.
    player.Press("Select");
    WaitForHall("MainGarage", "GarageWindow");
    player.Back(); // and he leaves it where it was
    EXPECT_EQ(GarageCarList::State(), GarageState::Overview);
    EXPECT_EQ(Bays(), "saloon - - hatch - - ");
    player.Back();
    player.WaitFor("QuitPopup");
}

TEST_F(GarageTest, AnUnboughtCarIsOnlyLookedAtAndTheMapLeadsOn) {
    DriveOffOwning({"saloon"}, [] { GarageModule::Config()->SetLastSelectedVehicle("saloon"); });
    StopAt("Station.garage");
    WaitForHall("PassengerTransportGarage", "GarageWindow");
    // The bay shows a car he does not own, with its price, so it can be crafted but not driven.
    player.Press("Bay2");
    player.WaitFor("UICarFocusWindow");
    EXPECT_TRUE(player.Sees("5,500") && Bottom()->craftButton->IsActive() &&
                !Bottom()->driveButton->IsActive());
    player.Press("Back");
    player.WaitFor("GarageWindow");
    player.Press("DriveOut");
    WaitForLevel();
    // He looked at another car, but drives out in the one selected before, at the exit of the
    // garage he entered.
    EXPECT_EQ(Car()->VehicleID(), "saloon");
    EXPECT_LT(CarDistanceTo(PlaceOf("Station.exit2")), 5);

    Enter("PassengerTransportGarage");
    player.Use(InputDevice::Mouse);
    player.Press("Map");
    player.WaitFor("UINavigationMap");
    player.Wait(0.5);
    for (const Handle<GarageNavigationItem>& item : scenes.FindAll<GarageNavigationItem>()) {
        EXPECT_TRUE(item->IsActive()) << item->Point()->Object().Path();
        // The comma keeps both calls under the condition. The item has to be selected before it is
        // confirmed.
        if (As<GarageNavigationPoint>(item->Point())->Garage()->id == "EmergencyGarage")
            item->Select(), item->Confirm();
    }
    WaitForHall("EmergencyGarage", "GarageWindow");
    // A second manager would mean that the hall he came from was not unloaded.
    EXPECT_EQ(scenes.FindAll<GarageManager>().size(), 1u);

    player.Press("Map");
    player.WaitFor("UINavigationMap");
    for (const Handle<GarageNavigationItem>& item : scenes.FindAll<GarageNavigationItem>()) {
        if (item->Point()->Object().Name() == "Dealer") item->Select(), item->Confirm();
    }
    WaitForHall("MainGarageDealer", "UICarDealerWindow");
}

TEST_F(GarageTest, WhoComesBackFromAWindowIsWhereHeWas) {
    DriveOffOwning({});
    Enter("MainGarage");
    for (const char* entry : {"Shop", "Map", "Profile"}) {
        player.Press(entry);
        player.Wait(1);
        // The window must take the selection first, or finding the entry selected after Back would
        // prove nothing.
        EXPECT_NE(Sight::Selected()->Object().Name(), entry);
        player.Back();
        player.Wait(1);
        EXPECT_EQ(Sight::Selected()->Object().Name(), entry);
    }
}

TEST_F(GarageTest, TheRentalYardOpensOnItsDealer) {
    DriveOffOwning({}, [] {
        // The money is put in beforehand, as this rental is paid for and not earned by a video.
        Core::Store()->AddCurrency("Gold", 10000);
        Core::Store()->AddCurrency("Diamonds", 1000);
    });
    StopAt("RentalYard.garage");
    WaitForHall("CarRentalDealer", "UICarDealerWindow");
    // The yard has a single bay, hence one name and no dashes.
    EXPECT_EQ(Bays(), "truck ");
    player.Press("Rent");
    player.WaitFor("UIPopupWindow");
    player.Press("Button1");
    WaitForLevel();
    player.Wait(3);
    EXPECT_EQ(Car()->VehicleID(), "truck");
    EXPECT_LT(CarDistanceTo(PlaceOf("RentalYard.exit2")), 4.3f);
    // Leaving the yard, the truck must not have run into anything.
    EXPECT_TRUE(driver.Touched().empty());
}

TEST_F(GarageTest, AVideoThatEndsAtOnceRentsTheTruck) {
    DriveOff();
    StopAt("RentalYard.garage");
    WaitForHall("CarRentalDealer", "UICarDealerWindow");
    player.Press("Rent");
    player.WaitFor("UIPopupWindow");
    player.Press("Button3");
    // The success is raised as soon as the activity has begun, which leaves the video no time to
    // play. The activity must be left again nonetheless.
    player.WaitUntil("the video", [] { return Core::Activity()->IsEntered(); });
    Core::Plugins()->Ads().Video().ShowingSuccess.Raise("");
    WaitForLevel();
    player.Wait(3);
    EXPECT_EQ(Car()->VehicleID(), "truck");
    EXPECT_FALSE(Core::Activity()->IsEntered());
}

TEST_F(GarageTest, ADamagedSaveStillOpensTheFirstGarage) {
    DriveOffOwning({"saloon"}, [] {
        // A car that is not known stands in the first bay, and the garage index lies beyond the
        // list.
        SaveBays({"boat", "saloon"}, {false, false});
        GarageModule::Current().currentGarageIndex->SetValue(9);
    });
    // Both sides of the range: either index is complained about and falls back to the first
    // garage.
    for (int index : {-1, 9}) {
        GarageModule::Current().currentGarageIndex->SetValue(index);
        Expect("Current garage index");
        EXPECT_EQ(GarageModule::CurrentGarageProfile(), "MainGarage");
    }
    GarageUtils::OpenGarageOfDrivenCar();
    WaitForHall("MainGarage", "GarageWindow");
    // The unknown car leaves its bay empty and the saloon keeps the second one.
    EXPECT_EQ(Bays(), "- saloon - - - - ");

    // The result is as long as the list of cars: b stays once, the unlisted x is gone and c is
    // added although it was not saved. One flag was saved, and the two places without one come out
    // empty.
    GarageSlots doubled = GarageSlots{{"b", "b", "x", "x", "a"}, {false}}.FittedTo({"a", "b", "c"});
    EXPECT_EQ(doubled.carsInSlots, (std::vector<std::string>{"b", "a", "c"}));
    EXPECT_EQ(doubled.emptySlots, (std::vector{false, true, true}));
}

TEST(GarageGlide, TakesEquallyLongAtEveryFrameRate) {
    for (float rate : {30.0f, 60.0f, 144.0f}) {
        int frames = 0;
        // Counts the frames until Advance reports the end. For 1.2 seconds that is about 36 frames
        // at 30 a second, 72 at 60 and 173 at 144.
        for (Glide glide; glide.Advance(1 / rate);) ++frames;
        EXPECT_NEAR(float(frames) / rate, 1.2, 0.1) << rate;
    }
}

class LongGaragePictures : public GarageTest {};

// To be looked at: build/play/pictures/garage-*.png.
TEST_F(LongGaragePictures, OfEveryHall) {
    DriveOffOwning({"hatch", "saloon", "bike", "coupe", "taxi"}, [] {
        SaveBays({"hatch", "saloon", "van", "pickup", "bike", "coupe"},
                 {false, false, true, true, false, false});
    });
    auto picture = [&](std::string_view name) { player.Picture(Format("garage-{0}", name)); };
    auto inThreeShapes = [&](std::string_view name) {
        // The width alone goes into the picture's name, so no two shapes may share one. The last
        // shape stays set for the pictures that follow.
        for (auto [width, height] : {std::pair{1024, 768}, {1260, 540}, {1280, 720}}) {
            Screen::SetResolution(width, height, false);
            player.Step(3);
            picture(Format("{0}-{1}", name, width));
        }
    };
    // Bays are counted from 1 here. The picture is named after the car on show, and the hall is
    // waited for again so that the next bay can be pressed.
    auto focus = [&](int bay, const std::string& hall) {
        player.Press(Format("Bay{0}", bay));
        WaitForHall(hall, "UICarFocusWindow");
        inThreeShapes(OnShow());
        player.Back();
        WaitForHall(hall, "GarageWindow");
    };
    for (std::string_view door : {"Home", "Station", "PoliceStation", "RentalYard"}) {
        const Transform& mark = Places::Find(Format("{0}.garage", door))->Transform();
        // Twelve units behind the mark and four to its left, so the door is in view and the garage
        // does not open.
        Car()->PlaceAt(mark.ToWorld({-4, 0, -12}), mark.Rotation());
        player.Wait(3);
        picture(Format("door-{0}", door));
    }
    scenes.Find<Weather::DayNightCycle>()->SetCurrentTime(0.6f);
    player.Wait(3);
    picture("door-night");
    Enter("MainGarage");
    inThreeShapes("home");
    // These bays hold the hatch, the bike and the coupe. The third and fourth are saved as empty
    // and would lead to the dealer.
    for (int bay : {1, 5, 6}) focus(bay, "MainGarage");
    player.Press("Dealer");
    WaitForHall("MainGarageDealer", "UICarDealerWindow");
    picture("dealer-van");
    TurnTo("truck");
    player.Wait(1.5);
    inThreeShapes("dealer");
    TurnTo("hatch");
    // He owns the hatch, so this shows the hall while a bay is being chosen for it.
    player.Press("Select");
    WaitForHall("MainGarage", "GarageWindow");
    picture("choice");
    for (std::string hall : {"PassengerTransportGarage", "EmergencyGarage", "CarRental"}) {
        // Goes on to the next garage in order, so the names above must follow that order.
        GarageUtils::LoadNextGarage();
        WaitForHall(hall, "GarageWindow");
        picture(hall);
        if (hall == "PassengerTransportGarage") focus(2, hall);
    }
}

} // namespace Lotmark::Garage
