/*
 * Tests the change of cars in the open world: through the window with its cards, and through the
 * direct calls behind it. The fixture drives off with a chosen set of cars, loads the button that
 * opens the window and names the cards after their cars, so that a test can press "saloon/Select".
 * From there the tests follow a change to its result: which car he drives, where and how it
 * stands, what was paid and how much rental time is left. The long test tries a bus at many stops
 * along the lanes.
 */
#include "engine/ui/EventDispatcher.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Button.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/garage/cars/UICarChangeButton.h"
#include "game/garage/cars/UICarChangePanel.h"
#include "game/garage/cars/UICarChangeWindow.h"
#include "game/garage/crafting/CraftingCost.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/VehicleRoom.h"
#include "tests/app/cars/OpenWorldTest.h"

namespace Lotmark {
namespace {

class CarChangeTest : public OpenWorldTest {
protected:
    void DriveOffOwning(const std::vector<std::string>& cars) {
        // The cars are unlocked inside the callback of DriveOff, and the entry button is loaded
        // after it, when the world is there.
        DriveOff([&] {
            for (const std::string& id : cars) Core::Store()->UnlockStoreItem(id);
        });
        entry = Load("Garage/ChangeCarEntry")->Get<ChangeCarOnGameplay>();
        entry->Object().GetOrAdd<NoSelection>(); // here it lies in no window
    }
    static UICarChangeWindow& Window() { return *Core::UI()->GetWindow<UICarChangeWindow>(); }
    void Open() {
        entry->Get<Nembrio::UI::Button>()->Press();
        player.WaitFor("UICarChangeWindow");
        // Names the cards on each opening. Paths such as "truck/Rent" and the search for "truck"
        // below the window rest on these names.
        for (const auto& card : Window().Object().GetAllBelow<UICarChangePanel>())
            card->Object().SetName(card->CarStoreType());
    }
    // Counts the cards by the name of the button they show, so a test can compare a whole tab at
    // once.
    static std::map<std::string, int> ButtonsShown() {
        std::map<std::string, int> counts;
        for (const auto& card : Window().Object().GetAllBelow<UICarChangePanel>())
            ++counts[card->carChangeButton->Shown()->Object().Name()];
        return counts;
    }
    static std::string SelectedCar() {
        return EventDispatcher::Current()->Selected()->GetAbove<UICarChangePanel>()->CarStoreType();
    }
    void ExpectToDrive(std::string_view id) {
        WaitForCar();
        EXPECT_EQ(Vehicle().VehicleID(), id);
        EXPECT_TRUE(Window().IsHidden());
    }

    void ExpectToDriveOff(const VehicleRoom::Spot& stop) {
        const Vector3 start = Position();
        const std::string where =
            Format("{0:F1} {1:F1}, for {2:F1} {3:F1}", start.x, start.z, stop.position.x, stop.position.z);
        // Allows the car to have been put up to 60 m from the stop. An upward axis of more than
        // 0.95 means that it leans by less than about 18 degrees.
        EXPECT_LT(Distance(start, stop.position), 60) << where;
        EXPECT_GT(Vehicle().Transform().Up().y, 0.95) << where;
        // Standing upright is not enough: a car wedged between walls would not get 2 m away.
        player.Hold("Throttle", 2.5);
        EXPECT_GT(Distance(Position(), start), 2) << where;
    }

    static VehicleRoom::Spot SteepestSpot() {
        using namespace TrafficSystem;
        VehicleRoom::Spot spot;
        float steepest = 0;
        for (const auto& lane : TrafficLineGroup::TrafficLineGroups(PointType::GPS)) {
            for (std::size_t i = 1; i < lane->points.size(); ++i) {
                const TrafficPointData& point = *lane->points[i];
                const Vector3 way = point.Position() - lane->points[i - 1]->Position();
                // The height of the normalised step is the sine of the slope: 2 m up over a way of
                // 10 m gives 0.2. The search starts from 0, so just steps that climb in the lane's
                // direction count.
                if (way.Normalized().y <= steepest) continue;
                steepest = way.Normalized().y;
                spot = {point.Position(), Quaternion::Euler(point.cachedGlobalRotation)};
            }
        }
        return spot;
    }
    // Metres that a wheel moves up or down in the next second.
    float Fall() {
        // Searched from the parent of the vehicle's object, so wheels beside that object are found
        // as well. The same list is used before and after the wait, which keeps heights and wheels
        // in step.
        const auto wheels = Vehicle().Object().Parent()->GetAllBelow<Kordyn::Wheel>();
        std::vector<float> heights;
        for (const auto& wheel : wheels) heights.push_back(wheel->Transform().Position().y);
        player.Wait(1);
        float fall = 0;
        for (std::size_t i = 0; i < wheels.size(); ++i)
            fall = std::max(fall, std::abs(wheels[i]->Transform().Position().y - heights[i]));
        return fall;
    }

    Handle<ChangeCarOnGameplay> entry;
};

class CarChangeByDevice : public CarChangeTest, public testing::WithParamInterface<InputDevice> {};

TEST_P(CarChangeByDevice, TheChosenCarStandsWhereTheOldOneStoodAndStaysTheCar) {
    using Counts = std::map<std::string, int>;
    player.Use(GetParam());
    DriveOffOwning({"saloon"});
    // Moves him away from where he set off, and the wait lets the car settle before its place is
    // noted.
    player.Hold("Throttle", 0.6);
    player.Wait(3);
    const Vector3 place = Position(), heading = Vehicle().Transform().Forward();
    Open();
    player.Inspect("UICarChangeWindow");
    const int others =
        int(VehiclesInfo::GetAllIDs().size()) - 4; // but his two, the truck and the one for lessons
    EXPECT_EQ(ButtonsShown(), (Counts{{"Select", 2}, {"Rent", 1}, {"Craft", others}}));
    // Narrows the window to one tab. The third opening below checks that this choice is not kept.
    player.Press("Transport");
    EXPECT_EQ(ButtonsShown(), (Counts{{"Craft", 2}}));
    player.Press("bus/Craft");
    player.WaitFor("UIMissionReqNotMetPanel");
    player.Press("Back");
    player.Wait(0.5);
    Open();
    player.Press("saloon/Select");
    ExpectToDrive("saloon");
    EXPECT_LT(Distance(Position(), place), 0.3);
    EXPECT_GT(Dot(Vehicle().Transform().Forward(), heading), 0.99);

    // Choosing the car he already drives must leave it in place; if it were replaced, this handle
    // would no longer hold.
    Handle<CompoundVehicle> driven = &Vehicle();
    Open();
    EXPECT_EQ(ButtonsShown().size(), 3u) << "it opens with all cars";
    EXPECT_EQ(SelectedCar(), "saloon");
    player.Press("saloon/Select");
    ExpectToDrive("saloon");
    EXPECT_TRUE(driven);

    // The choice has to outlast a restart, and no car is named this time.
    StopCore();
    DriveOff();
    EXPECT_EQ(Vehicle().VehicleID(), "saloon");
}

INSTANTIATE_TEST_SUITE_P(, CarChangeByDevice, EveryDevice(), DeviceName);

TEST_F(CarChangeTest, OnlyWhatIsReallyInTheWayRefusesACar) {
    DriveOffOwning({"saloon", "bus"});
    Vector3 top = MoveToPlateau();
    for (float degrees : {0.f, 45.f, 90.f, 200.f}) {
        Quaternion heading = Quaternion::Euler(0, degrees, 0);
        Vehicle().PlaceAt(top, heading);
        // The wall is 1 m thick and centred 1.87 m to the side, so its face is 1.37 m from the
        // car's middle: close, but not in the way.
        Handle<SceneObject> wall = AddBox(top + heading * Vector3{1.87f, 1, 0}, {1, 2, 30}, heading);
        EXPECT_TRUE(entry->CheckForFreeSpace("saloon")) << degrees;
        // Now the wall lies behind, from 10 to 40 m, which is clear of a car but not of a trailer.
        // The four headings show that the check turns with the car.
        wall->Transform().SetPosition(top + heading * Vector3{0, 1, -25});
        EXPECT_FALSE(entry->CheckForFreeSpace("truck")) << "where the trailer would stand, " << degrees;
        wall->DestroyNow();
    }

    Vehicle().PlaceAt(top, {});
    // The near face of the box is 4.89 m ahead of the car's place, too close for a bus. The
    // refusal must leave him in the hatch.
    AddBox(top + Vector3{0, 1, 5.39f}, {10, 2, 1});
    Open();
    player.Press("bus/Select");
    player.Wait(1);
    EXPECT_TRUE(player.Sees("carChange.noRoom"));
    player.Back();
    ExpectToDrive("hatch");

    // Announced before the call that reports it. An unknown id must not be stored as the last
    // selected car.
    Expect("no vehicle 'zeppelin'");
    entry->ChangeCar("zeppelin");
    EXPECT_EQ(Garage::GarageModule::Config()->LastSelectedVehicle(), "hatch");
}

TEST_F(CarChangeTest, TheNextCarRollsOnAsTheLastOneDid) {
    DriveOffOwning({"saloon"});
    MoveToPlateau();
    // Starts 80 m further back to gain room for the run-up.
    Vehicle().PlaceAt(Position() - Vector3::Forward() * 80, {});
    // Speed along the car's own heading, so sliding sideways does not count; 10 m/s are 36 km/h.
    auto kmh = [] { return Dot(Vehicle().Body()->Velocity(), Vehicle().Transform().Forward()) * 3.6f; };
    player.Hold("Throttle", 5);
    const float before = kmh();
    ASSERT_GT(before, 30);
    Open();
    player.Press("saloon/Select");
    ExpectToDrive("saloon");
    EXPECT_NEAR(kmh(), before, 12);
}

TEST_F(CarChangeTest, TheTruckIsPaidForOnce) {
    DriveOffOwning({});
    MoveToPlateau();
    // One short of the price, as the sums below show: 2500 go down to 1500, so the rental costs
    // 1000.
    Core::Store()->SetCurrencyCount("Gold", 999);
    auto pay = [&] {
        player.Press("truck/Rent");
        player.WaitFor("UIPopupWindow");
        player.Press("popup.rent.pay");
        player.Wait(1);
    };
    Open();
    pay();
    player.Back();
    player.WaitFor("UICarChangeWindow");
    EXPECT_EQ(Vehicle().VehicleID(), "hatch");

    Core::Store()->SetCurrencyCount("Gold", 2500);
    pay();
    ExpectToDrive("truck");
    EXPECT_TRUE(Vehicle().Trailer()->IsActive());
    // Back to the hatch and into the truck again. The button still says Rent, but the second press
    // must take no gold while the rental runs.
    for (auto [id, button] : {std::pair{"hatch", "hatch/Select"}, {"truck", "truck/Rent"}}) {
        Open();
        player.Press(button);
        ExpectToDrive(id);
    }
    EXPECT_EQ(Core::Store()->GetCurrencyCount("Gold"), 1500);
}

TEST_F(CarChangeTest, AVideoRentsTheTruckToo) {
    DriveOffOwning({});
    MoveToPlateau();
    Open();
    // Calls the card directly, since the popup would otherwise ask for payment first.
    Window().Object().FindBelow("truck")->Get<UICarChangePanel>()->RentMyCarForVideo();
    auto& rental = Gameplay::RentCarTimer::Instance();
    player.WaitUntil("the rental", [&] { return rental.IsActive(); });
    ExpectToDrive("truck");

    const TimeSpan before = rental.RemainingTime();
    rental.TryProlongingForVideo();
    player.WaitUntil("more time", [&] { return rental.RemainingTime() > before; });
    // The core is killed, not stopped, so the added time must have been saved already. The old
    // reference belongs to the core before this, which is why the timer is fetched anew.
    KillCore();
    StartCore();
    Gameplay::RentCarTimer::Instance().Load();
    EXPECT_GT(Gameplay::RentCarTimer::Instance().RemainingTime(), before);
}

TEST_F(CarChangeTest, ARentalPassesOnlyWhileTheTruckIsDriven) {
    using Gameplay::RentCarTimer;
    constexpr double watched = 5; // seconds
    // Gives the rental seconds used up in five seconds of play: about 5 while time runs, and 0
    // while it stands.
    auto passed = [&] {
        const TimeSpan before = RentCarTimer::Instance().RemainingTime();
        player.Wait(watched);
        return (before - RentCarTimer::Instance().RemainingTime()).TotalSeconds();
    };
    DriveOffOwning({});
    MoveToPlateau();
    RentCarTimer::Instance().Prolong(600);
    EXPECT_EQ(passed(), 0) << "at the wheel of his own car";
    TakeCar("truck");
    EXPECT_NEAR(passed(), watched, 0.1);
    // After each window the time must run again, not just stand while it is open.
    for (const char* key : {"Pause", "Map"}) {
        player.Tap(key);
        player.Wait(1);
        EXPECT_EQ(passed(), 0) << key;
        player.Back();
        player.Wait(1);
        EXPECT_NEAR(passed(), watched, 0.1) << "after " << key;
    }
    TakeCar("hatch");
    EXPECT_EQ(passed(), 0) << "in his own car again";
    TakeCar("truck");
    Garage::GarageUtils::OpenGarageOfDrivenCar();
    player.WaitFor("GarageWindow");
    EXPECT_EQ(passed(), 0) << "in a garage";
}

TEST_F(CarChangeTest, WhoPaysForABusInANarrowStreetSitsInIt) {
    // He gets the exact cost of the bus in each currency, as he does not own it yet.
    DriveOffOwning({});
    for (const Garage::CraftingCost& cost : Garage::CarStateManager::GetVehicleCraftAllCurrencyCosts("bus"))
        Core::Store()->SetCurrencyCount(cost.currencyId, cost.currencyValue);
    const auto stop = VehicleRoom(Vehicle()).FindOnRoad(Position(), 100);
    Vehicle().PlaceAt(stop->position, stop->heading);
    // The box stands 4 m behind the car's place, where the longer bus would reach. The assertion
    // below makes sure that it really blocks the bus, or the test would prove nothing.
    AddBox(stop->position + stop->heading * Vector3{0, 1, -4}, {1, 2, 1});
    player.Wait(1);
    ASSERT_FALSE(ChangeCarOnGameplay::CheckForFreeSpace("bus"));
    Open();
    player.Press("bus/Craft");
    player.WaitFor("UIMissionReqNotMetPanel");
    player.Press("Craft");
    player.Wait(1);
    ExpectToDrive("bus");
    // Since there was no room on the spot, the bus has to turn up somewhere near and be able to
    // drive away.
    ExpectToDriveOff(*stop);
}

TEST_F(CarChangeTest, WhoeverIsChosenInASteepStreetComesDownOnAllWheelsAtOnce) {
    DriveOffOwning({});
    const VehicleRoom::Spot steep = SteepestSpot();
    for (auto [id, obstacle] :
         {std::pair{"bus", "Default"}, {"truck", "Default"}, {"truck", "Ghost"}, {"hatch", "TrafficCar"}}) {
        // Each case starts from the saloon on the same slope, with the box 2 m behind it and on
        // the layer under test.
        TakeCar("saloon");
        Vehicle().PlaceAt(steep.position, steep.heading);
        Handle<SceneObject> box = AddBox(steep.position + steep.heading * Vector3{0, 1, -2}, {1, 2, 1});
        box->SetLayer(Layers::Find(obstacle));
        ChangeCarOnGameplay::SwapFor(id);
        // Measured straight after the change: a car put too high, or level on a slope, would drop
        // onto its wheels by more than 0.3 m.
        EXPECT_LT(Fall(), 0.3f) << id;
        player.Tap("Reset");
        EXPECT_LT(Fall(), 0.3f) << id << " set back";
        box->DestroyNow();
    }
}

class LongCarChange : public CarChangeTest {
protected:
    // At the side of each lane.
    static std::vector<VehicleRoom::Spot> Stops() {
        using namespace TrafficSystem;
        std::vector<VehicleRoom::Spot> stops;
        for (const auto& lane : TrafficLineGroup::TrafficLineGroups(PointType::Traffic)) {
            // Takes the middle point of a lane, which needs at least three: of five points it is
            // index 2. Each lane that passes gives three stops, further and further to the side.
            if (lane->groupType != 0 || lane->points.size() < 3) continue;
            const TrafficPointData& point = *lane->points[lane->points.size() / 2];
            const Quaternion heading = Quaternion::Euler(point.cachedGlobalRotation);
            for (float aside : {1.2f, 3.0f, 4.5f}) // metres
                stops.push_back({point.Position() + heading * Vector3{aside, 0, 0}, heading});
        }
        return stops;
    }
};

TEST_F(LongCarChange, ABusFindsRoomNearEachNarrowStop) {
    DriveOffOwning({"bus"});
    int all = 0, narrow = 0;
    for (const VehicleRoom::Spot& stop : Stops()) {
        Vehicle().PlaceAt(stop.position, stop.heading);
        player.Wait(0.5); // for the houses
        // Stops where even the hatch does not fit say nothing about the bus. Those with room for
        // the bus are counted but not tried, so just the narrow ones lead to a change.
        if (!ChangeCarOnGameplay::CheckForFreeSpace("hatch")) continue;
        ++all;
        if (ChangeCarOnGameplay::CheckForFreeSpace("bus")) continue;
        ++narrow;
        ChangeCarOnGameplay::SwapFor("bus");
        ExpectToDrive("bus");
        ExpectToDriveOff(stop);
        TakeCar("hatch");
    }
    // Guards against an empty success: if hardly any stop were narrow, the loop would pass without
    // testing much.
    EXPECT_GT(narrow, 20);
    std::cout << narrow << " narrow ones of " << all << " stops\n";
}

using LongCarChangePictures = CarChangeTest;

TEST_F(LongCarChangePictures, ShowTheWindow) {
    DriveOffOwning({"saloon", "bus"});
    Open();
    player.Picture("cars/change");
    player.Press("Transport");
    player.GoTo("taxi/Craft");
    player.Picture("cars/change-tab");
    // The last picture combines a language written from right to left with a narrow 4:3 screen,
    // where the cards have the least room.
    Core::Localization()->SetActiveLanguage("Arabic");
    Screen::SetResolution(1024, 768, false);
    player.Press("All");
    player.GoTo("truck/Rent");
    player.Wait(1);
    player.Inspect("UICarChangeWindow");
    player.Picture("cars/change-arabic");
}

} // namespace
} // namespace Lotmark
