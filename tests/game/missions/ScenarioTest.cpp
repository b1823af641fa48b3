/*
 * Checks that the delivered lists of cars, garages and scenarios fit together, and that a scenario
 * narrows them without spoiling them. GameModes::InitGameMode applies a scenario to the shared
 * catalogues, the selected car and the saved properties, so the tests switch there and back and
 * compare the lists before and after. The last test goes through several starts of the core to see
 * what is kept.
 */
#include "framework/core/services/IDataService.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/GameModule.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/common/spare/Difficulties.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GaragesInfo.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/scenarios/GameModes.h"
#include "game/player/profile/ExperienceConfigNode.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/spare/ScenarioLoader.h"
#include "tests/support/CoreTest.h"

namespace Lotmark {
namespace {

using namespace engine;
using Garage::GarageModule;
using Garage::GaragesInfo;
using Ids = std::vector<std::string>;

class ScenarioTest : public Nembrio::CoreTest {
protected:
    // The delivered game with one more scenario.
    void StartWithFares() {
        // The core must start first, as the scenario is added to the configuration that this start
        // loads.
        StartCore();
        Ref<AppScenario> fares = Make<AppScenario>();
        fares->id = "Fares";
        fares->defaultVehicle = "taxi";
        // Listed in another order than the catalogue's, so a test can tell which of the two orders
        // wins.
        fares->availableVehicles = {"bus", "taxi"};
        settings = MiscConfigNode::Config();
        settings->appScenarios.push_back(fares);
    }

    // Holds on to the node with the added scenario for the whole test.
    Ref<MiscConfigNode> settings;
};

TEST_F(ScenarioTest, TheDeliveredCataloguesAgree) {
    StartCore();
    EXPECT_EQ(VehiclesInfo::DefaultID(), "trainer");
    EXPECT_EQ(MiscConfigNode::PropertyScenario()->availableVehicles, VehiclesInfo::GetAllIDs());
    for (const Ref<Garage::GarageInfo>& garage : GaragesInfo::GetAllItems()) {
        // Collects the cars in catalogue order, so the comparison fails on a different order as
        // well as on a missing car.
        Ids cars = VehiclesInfo::FindIDs([&](const VehicleInfo& car) { return car.garage == garage->id; });
        EXPECT_EQ(garage->carOrder, cars) << garage->id;
    }
    for (const Ref<VehicleInfo>& car : VehiclesInfo::GetAllItems()) {
        EXPECT_NE(car->DisplayNameKey(), "") << car->id;
        EXPECT_EQ(car->garageObjectInfo->GarageObjectStoreItemKey(), car->id);
    }
    EXPECT_EQ(VehiclesInfoConfigNode::GetVehicleByGarageObjectType("Bike")->id, "bike");
    EXPECT_EQ(GarageModule::Config()->LastSelectedVehicle(), "hatch");
    EXPECT_EQ(Difficulties::Default()->id, "Normal");
    // With only two entries, level 10 has to be found by its level number; used as an index it
    // would point past the end.
    ExperienceModule::Current().experienceConfigNode->levelUps = {{1, 100, "", 0}, {10, 5500, "", 0}};
    EXPECT_EQ(ExperienceModule::Current().experienceConfigNode->GetRequiredExp(10), 5500);
    EXPECT_EQ(GameModule::Config()->GetScenario("All"), nullptr);

    Ref<MiscConfigNode> misc = MiscConfigNode::Config();
    EXPECT_EQ(MiscConfigNode::GetBaseIdleIncome(), 100);
    // Stores text where a number is expected. The text stays readable as text, while reading it as
    // a number must report the problem and yield 0. The message has to be announced before the
    // call that logs it.
    misc->SetAttribute("BaseIdleIncome", Value::Of<std::string>("plenty"));
    EXPECT_EQ(misc->GetAttribute<std::string>("BaseIdleIncome"), "plenty");
    Expect("BaseIdleIncome is no number");
    EXPECT_EQ(MiscConfigNode::GetBaseIdleIncome(), 0);
}

TEST_F(ScenarioTest, EachOneStartsFromTheFullLists) {
    StartWithFares();
    // Counted before the first switch, because GetAllIDs gives only the cars and garages of the
    // current scenario afterwards.
    const std::size_t cars = VehiclesInfo::GetAllIDs().size(), garages = GaragesInfo::GetAllIDs().size();
    for (const char* id : {"first-fare", "ring-race"})
        LevelsConfigHelper::GetAllMissions().push_back(Make<LotmarkMission>(id));
    Ref<AppScenario> fares = MiscConfigNode::GetAppScenario("Fares");
    fares->availableLevels = {"first-fare"};
    // Saved while the first scenario is current. Saved properties belong to a scenario, so Fares
    // must read 0 and the 3 must be back after the return.
    PropertyManager::Save("laps", 3);

    GameModes::InitGameMode(fares);
    // The scenario names bus before taxi, yet the result begins with taxi, and the garage's own
    // carOrder has to be cut down in the same way.
    EXPECT_EQ(VehiclesInfo::GetAllIDs(), (Ids{"taxi", "bus"}));
    EXPECT_EQ(GaragesInfo::GetAllIDs(), Ids{"PassengerTransportGarage"});
    EXPECT_EQ(GaragesInfo::Config()->items.at(0)->carOrder, (Ids{"taxi", "bus"}));
    EXPECT_FALSE(GameModes::IsMissionAvailable("ring-race"));
    EXPECT_EQ(GarageModule::Config()->LastSelectedVehicle(), "taxi");
    EXPECT_EQ(PropertyManager::Load<int>("laps"), 0);

    // Going back must restore the full lists and not filter the two cars left by Fares. Both the
    // ids and the items are counted, as either could stay short.
    GameModes::InitGameMode(MiscConfigNode::GetAppScenario("All"));
    EXPECT_EQ(VehiclesInfo::GetAllIDs().size(), cars);
    EXPECT_EQ(VehiclesInfo::Config()->items.size(), cars);
    EXPECT_EQ(GaragesInfo::GetAllIDs().size(), garages);
    EXPECT_EQ(GaragesInfo::Config()->items.size(), garages);
    EXPECT_TRUE(GameModes::IsMissionAvailable("ring-race"));
    EXPECT_EQ(PropertyManager::Load<int>("laps"), 3);
}

TEST_F(ScenarioTest, AForcedOneKeepsTheSelectedCarAndTheName) {
    StartCore();
    std::string name = ExperienceModule::GetPlayername();
    StopCore();

    // Fares has no default vehicle here, so the first start has to choose a car by itself.
    const char* forced = R"({"lotmark_MiscConfig": {"OverrideAppScenario": "Fares",
        "appScenarios": [{"id": "All"}, {"id": "Fares", "availableVehicles": ["taxi", "bus"]}]}})";
    // The first round expects taxi and then selects bus. The second expects that bus, so applying
    // the forced scenario again must not reset the choice.
    for (const char* selected : {"taxi", "bus"}) {
        StartCoreWith(forced);
        Create()->Add<ScenarioLoader>();
        EXPECT_EQ(GarageModule::Config()->LastSelectedVehicle(), selected);
        EXPECT_EQ(ExperienceModule::GetPlayername(), name);
        GarageModule::Config()->SetLastSelectedVehicle("bus");
        StopCore();
    }

    StartCore(); // the stored id names no scenario any more
    // Without the forced configuration Fares does not exist, so the game falls back to All, and
    // the keys of saved properties carry that id again.
    EXPECT_EQ(GameModes::InitGameMode()->id, "All");
    EXPECT_EQ(PropertyManager::GetDirectKey("laps"), "All:laps");
}

} // namespace
} // namespace Lotmark
