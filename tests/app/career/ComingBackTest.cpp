/*
 * Checks two things about cars and places: that a long vehicle stands free and can leave when a
 * mission sends it back to town, and that a mission fits its bays to the car in use, however he
 * came by it. The two parameterized suites run once for each mission, by its index in AllMissions.
 * The first wins or gives up a mission and then looks at the spot in town. The second writes the
 * bays as text for both ways of getting a car and compares the texts.
 */
#include "engine/physics/BoxCollider.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/finish/VehicleVisualPlacement.h"
#include "game/missions/scoring/ComfortPointsConfig.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/UIMissionPanel.h"
#include "game/vehicles/PlayersCar.h"
#include "game/world/roads/VehicleRoom.h"
#include "tests/app/career/CareerTest.h"

namespace Lotmark {
namespace {

using namespace engine;

// Names each case after its mission instead of its number. NameOfTest turns hyphens into
// underscores, as googletest doesn't take hyphens in test names.
std::string NameOfMission(const testing::TestParamInfo<std::size_t>& info) {
    return NameOfTest(AllMissions()[info.param]);
}

// Somebody who drives a long vehicle in town, and whose missions end where only a small one fits.
class LongComingBack : public CareerTest, public testing::WithParamInterface<std::size_t> {
protected:
    static constexpr int crash = 10; // points; he drives off without looking

    const std::string id = AllMissions()[GetParam()].id;

    static int Faults() { return ComfortPointsConfig::Get()->NegativePoints()->Value(); }

    void GiveUp() {
        player.Tap("Pause");
        player.Press("GiveUp");
        WaitForResult();
        player.Wait(3);
    }
    // Needs the result on the screen, as Continue leads from there to the town. The car and the
    // points are set before it, so he arrives in the wanted car and the faults counted are those
    // since his return.
    void ComeBackIn(const std::string& own, const char* how) {
        SCOPED_TRACE(own + " " + how);
        Gameplay::RentCarTimer::Instance().Prolong(3600);
        Garage::GarageModule::Config()->SetLastSelectedVehicle(own);
        Core::Data()->GetProperty<int>("TownPenaltyPoints")->SetValue(0);
        Continue();
        const Vector3 start = Car()->Transform().Position();
        const std::string where = Format("at {0:F1} {1:F1}", start.x, start.z);
        // A failure here leaves this helper only; the test goes on with its next case.
        ASSERT_EQ(Car()->VehicleID(), own);
        EXPECT_TRUE(VehicleRoom(*PlayersCar::Info()).IsFree({start, Car()->Transform().Rotation()})) << where;
        player.Wait(1);
        float moved = 0;
        for (const char* pedal : {"Throttle", "Brake"}) { // he may stand before a wall
            if (moved < 2) player.Hold(pedal, 2.5);
            // The larger distance is kept, as the second pedal could bring him back towards the
            // start. If the throttle moves him 0.4, the brake is tried too; after 12 it isn't.
            moved = std::max(moved, CarDistanceTo(start));
        }
        EXPECT_GT(moved, 2) << where;
        // Allows one crash: 10 points pass, 20 fail.
        EXPECT_LT(Faults(), 2 * crash) << where;
    }
    void StartInItsCar() {
        // A truck mission is started in the truck, but he may have just come back in the bus.
        if (AllMissions()[GetParam()].car == "truck" && Car()->VehicleID() != "truck") {
            ChangeCarOnGameplay::SwapFor("truck");
            player.Wait(1);
            WaitForLevel();
        }
        StartMission(id);
    }
};

TEST_P(LongComingBack, BusAndTruckStandFreeAndCanDriveOff) {
    ArriveAt(AllMissions()[GetParam()]);
    for (const char* own : {"bus", "truck"}) Core::Store()->UnlockStoreItem(own);
    EmptyTheStreets(id);
    StartInItsCar();
    Win(player, driver);
    // Kept while the car still stands where he has won, as the second run is given up at this very
    // spot.
    const VehicleRoom::Spot end{Car()->Transform().Position(), Car()->Transform().Rotation()};
    WaitForResult();
    ComeBackIn("bus", "after the win");

    StartInItsCar();
    Car()->PlaceAt(end.position, end.heading);
    GiveUp();
    ComeBackIn("truck", "from where he has won");
    // Here he gives up right at the start, so the return from there is tried with both vehicles.
    for (const char* own : {"bus", "truck"}) {
        StartInItsCar();
        GiveUp();
        ComeBackIn(own, "after giving up");
    }
}
// The range is built when googletest registers the tests, before one of them runs, so AllMissions
// must not need a started game.
INSTANTIATE_TEST_SUITE_P(, LongComingBack, testing::Range<std::size_t>(0, AllMissions().size()),
                         NameOfMission);

// What a mission's bays and stops are fitted to must not depend on how he came by the car.
class LongBays : public CareerTest, public testing::WithParamInterface<std::size_t> {
protected:
    const std::string id = AllMissions()[GetParam()].id;

    // One line for each bay, with its boxes and trailer outlines in the order in which the scene
    // gives them. Sizes are rounded to two places, so smaller differences don't count.
    static std::string Outlines() {
        std::string all;
        for (const auto& bay : scenes.FindAll<VehicleVisualPlacement>()) {
            all += bay->Object().Path() + ":";
            for (const Handle<BoxCollider>& box : bay->Object().GetAllBelow<BoxCollider>(true))
                all += Format(" {0} {1:F2} {2:F2} {3:F2}", box->Object().Name(), box->Size().x, box->Size().y,
                              box->Size().z);
            for (const auto& outline : bay->TrailerOutlines())
                all += Format(" behind {0:F2}", outline->Transform().LocalPosition().z);
            all += "\n";
        }
        return all;
    }
    void DriveUpIn(const std::string& car) {
        Gameplay::RentCarTimer::Instance().Prolong(3600);
        ChangeCarOnGameplay::SwapFor(car);
        player.Wait(1);
        WaitForLevel();
    }
    // An empty name keeps the car he came in. The text begins with the car in use, so a choice
    // that had no effect shows up as well. It ends in town, ready for the next car.
    std::string OutlinesFor(const std::string& chosen) {
        OpenPanel(id);
        if (!chosen.empty()) Core::UI()->GetWindow<UIMissionPanel>()->SelectCarToPlay(chosen);
        player.Press("Start");
        WaitForGreen();
        const std::string outlines = PlayersCar::Info()->id + "\n" + Outlines();
        GameplayCommands::LeaveMissionAndLoadLevel0();
        WaitForLevel();
        return outlines;
    }
};

TEST_P(LongBays, AreEqualForACarThatHeCameInAndOneThatHeChose) {
    ArriveAt(AllMissions()[GetParam()]);
    // With a lent vehicle there is no choice to compare, and the case passes without a check.
    if (!MissionFacts::LentVehicle(Mission(id)).empty()) return;
    const std::vector<std::string> cars = MissionFacts::RequiredVehicles(Mission(id));
    for (const std::string& car : cars) Core::Store()->UnlockStoreItem(car);
    for (const std::string& car : cars) {
        DriveUpIn(car);
        const std::string drivenUp = OutlinesFor("");
        // He must come in another car than the one he chooses: in the saloon for the hatch, in the
        // hatch for each other car.
        DriveUpIn(car == "hatch" ? "saloon" : "hatch");
        EXPECT_EQ(OutlinesFor(car), drivenUp) << car;
    }
}
INSTANTIATE_TEST_SUITE_P(, LongBays, testing::Range<std::size_t>(0, AllMissions().size()), NameOfMission);

TEST_F(CareerTest, BackwardsUpTheRampIsWonInAPickupThatWasChosenThere) {
    ArriveAt({"backwards", "pickup"});
    EmptyTheStreets("backwards");
    OpenPanel("backwards");
    Core::UI()->GetWindow<UIMissionPanel>()->SelectCarToPlay("pickup");
    player.Press("Start");
    WaitForGreen();
    EXPECT_EQ(PlayersCar::Info()->id, "pickup");
    Win(player, driver);
}

} // namespace
} // namespace Lotmark
