/*
 * Plays the missions through their whole life and checks medals, losses and the town afterwards.
 * One fixture serves three suites that run over AllMissions by index: its helpers start, lose,
 * retry and win a mission, and compare the town before and after. A driver at a given pace does
 * the winning, so the medals show whether limits and rules fit good, careful and rushed driving.
 * Tests at the end try other cars, a wrong turn, and whether the career's pay covers its cars.
 */
#include "framework/missions/rewards/StoreRewards.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingCarInfo.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/missions/generation/GeneratedMissionsTables.h"
#include "game/missions/model/LootCrateRewards.h"
#include "game/missions/objectives/LotmarkTargetTimeObjective.h"
#include "game/missions/objectives/TreasureHuntObjective.h"
#include "game/missions/scoring/ComfortPoints.h"
#include "game/missions/scoring/ComfortPointsObjective.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/ui/UIMissionPanel.h"
#include "game/progression/crates/LootHandler.h"
#include "game/rewind/ghosts/Ghost.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/vehicles/PlayersCar.h"
#include "game/world/weather/LevelWeather.h"
#include "tests/app/career/CareerTest.h"

namespace Lotmark {

namespace {

using namespace engine;

class EveryMission : public CareerTest, public testing::WithParamInterface<std::size_t> {
protected:
    void Arrive() {
        GeneratedMissionSpawner::disableMissionGenerator = true;
        ArriveAt(AllMissions()[GetParam()]);
    }
    const LotmarkMissionData& Record() const { return Mission(id).GetData(); }
    // Only for missions with a time limit, as the result is used without a check.
    float Limit() const { return MissionFacts::TimeLimit(Mission(id))->timeLimit; }

    void WinAt(Pace pace) {
        Win(player, driver, pace);
        // Printed for whoever tunes the limits: the time he took beside the time allowed, and his
        // faults.
        std::cout << Format("{0}: {1:F1} s of {2}, {3} points\n", id, Record().TimeLast(), Limit(),
                            GameplayState::Instance()->ComfortPoints->NegativePoints());
        WaitForResult();
    }
    void ExpectLost() {
        // A loss shows in two ways: the mission has stopped, or he is offered a rewind while it
        // still counts as started. In the second case Back declines the offer. With a limit of 90
        // the wait may last 105 seconds.
        auto isOver = [&] { return !Mission(id).IsStarted() || Shows("UITimeRewindHud"); };
        player.WaitUntil("the end", isOver, Limit() + 15);
        if (Mission(id).IsStarted()) player.Wait(1), player.Back();
        WaitForResult(); // which fails on a reason without a text
        EXPECT_TRUE(player.Sees("missions.lost"));
        EXPECT_FALSE(Mission(id).WasCompleted());
    }
    void Retry() {
        player.Press("Retry");
        WaitForGreen();
    }

    void SpendRewind() {
        // A mission without rewinding passes through here with nothing paid or checked.
        if (!Mission(id).timeRewindEnabled) return;
        Core::Store()->AddCurrency("Gold", 25);
        player.Tap("Rewind");
        player.WaitFor("UITimeRewindHud");
        player.Wait(0.5);
        player.Tap("Submit");
        player.WaitUntil("the wheel", [] { return !Moment::isRewinding; });
        // Holds only for the first rewind of a run, so call this once after each start.
        EXPECT_EQ(Core::UI()->GetWindow<UITimeRewindHud>()->UseCount(), 1);
    }

    // What a mission may bring into the town.
    static std::string Belongings() {
        // Take it in town before the mission starts; the same text is expected after each return.
        // It is one string, so a failure shows all the counts side by side.
        return Format("route {0}, ghosts {1}, treasures {2}, weather {3}, cars {4}, level {5}",
                      scenes.FindAll<GameFinishMonitor::FinishConditionElement>(true).size(),
                      Ghost::ghosts.size(), scenes.FindAll<TreasureTrigger>(true).size(),
                      bool(Weather::LevelWeather::Current()), CountCars(), LevelName());
    }
    // Call it after Continue. The mission's scene must be gone and the arrow must lead to nextId;
    // an empty nextId skips the arrow.
    void ExpectTownAsItWas(const std::string& belongings, const std::string& nextId) {
        player.Wait(1.5);
        EXPECT_EQ(Belongings(), belongings);
        EXPECT_FALSE(scenes.Find("Missions/" + id));
        EXPECT_TRUE(nextId.empty() || ArrowLeadsTo(nextId));
        const Vector3 before = Car()->Transform().Position();
        float moved = 0;
        for (const char* pedal : {"Throttle", "Brake"}) { // he may stand before a wall
            // If the throttle moves him 0.3, the brake is tried as well, which backs him away from
            // a wall. From 0.5 on it is left out.
            if (moved < 0.5f) player.Hold(pedal, 1.5);
            moved = CarDistanceTo(before);
        }
        EXPECT_GT(moved, 0.5f) << "the car is locked";
    }

    // Seconds of the processor.
    static double TimeOf(const std::function<void()>& work) {
        const std::clock_t start = std::clock();
        work();
        return double(std::clock() - start) / CLOCKS_PER_SEC;
    }

    const std::string id = AllMissions()[GetParam()].id;
};

// Goes through one mission with three endings: given up, lost after a rewind by the clock, and won
// with gold after a Retry and a Restart. What the earlier runs leave behind would spoil the gold
// or the town at the end.
TEST_P(EveryMission, IsGivenUpAndLostAndThenWonWithGold) {
    Arrive();
    EmptyTheStreets(id);
    const std::string belongings = Belongings();
    OpenPanel(id);
    // Measured up to the loaded level only; the countdown itself is left out.
    const double toCountdown = TimeOf([&] { player.Press("Start"), WaitForLevel(); });
    WaitForGreen();
    EXPECT_EQ(PlayersCar::Info()->id, AllMissions()[GetParam()].car);
    player.Tap("Pause");
    player.Press("GiveUp");
    ExpectLost();
    Continue();
    // Giving up opens nothing new, so the arrow must still lead to this mission.
    ExpectTownAsItWas(belongings, id);

    StartMission(id);
    player.Wait(2);
    player.Hold("Brake", 2);
    SpendRewind();
    SetClock(Limit() + 0.1f);
    ExpectLost();
    Retry();
    Restart();
    WinAt(Pace::Good);
    EXPECT_EQ(Record().starCount, 3);
    // Within the career each mission but the last opens another. With 20 in the career, index 18
    // does and 19 doesn't; of those from there on, only "two-bridges" does.
    const bool opensNext = GetParam() + 1 < Career().size() || id == "two-bridges";
    EXPECT_EQ(player.Sees("missions.nextOpen"), opensNext);
    const double toTown = TimeOf([&] { Continue(); });
    // The last mission has no follower, and reading one would go past the end of the list.
    ExpectTownAsItWas(belongings,
                      GetParam() + 1 == AllMissions().size() ? "" : AllMissions()[GetParam() + 1].id);
    std::cout << Format("{0}: {1:F2} s to the countdown, {2:F2} s back\n", id, toCountdown, toTown);
    EXPECT_LT(std::max(toCountdown, toTown), 2);
}

using LongEveryMission = EveryMission;

// LongEveryMission is the same class under another name. Googletest goes by the written name, so
// these tests form a suite of their own and can be filtered apart.
TEST_P(LongEveryMission, ACarefulRunEarnsAMedal) {
    Arrive();
    EmptyTheStreets(id);
    StartMission(id);
    WinAt(Pace::Careful);
    EXPECT_GE(Record().starCount, 1);
}

using LongWaitEveryMission = EveryMission;

// For tuning the limits: how long traffic holds him up is a matter of chance.
TEST_P(LongWaitEveryMission, ACarefulRunAmongTheOthersEarnsAMedal) {
    Arrive();
    StartMission(id);
    WinAt(Pace::Careful);
    EXPECT_GE(Record().starCount, 1);
}

// In traffic, where the rules decide the medal.
TEST_P(LongEveryMission, ItsGoldIsForCarefulDriversAlone) {
    view = "back"; // people come where he doesn't look, so each view has a luck of its own
    Arrive();
    const auto gold = MissionFacts::Challenges(Mission(id)).back()->objectivesComponent;
    // The comparison needs a gold medal that asks for both time and few faults, and a mission with
    // traffic. Other missions pass here without a run.
    if (!gold->GetFirstObjective<ComfortPointsObjective>() || !Mission(id).localTrafficEnabled ||
        !gold->GetFirstObjective<LotmarkTargetTimeObjective>())
        return;
    StartMission(id);
    WinAt(Pace::Good);
    EXPECT_EQ(Record().starCount, 3);
    EXPECT_FALSE(player.Sees("missions.faultsForGold"));
    Continue();
    // Emptied only for the second run: good driving must earn gold among the others, while rushing
    // must lose it through his own faults, with nobody in the way.
    EmptyTheStreets(id);
    StartMission(id);
    WinAt(Pace::Rushing);
    EXPECT_EQ(Record().starCount, 1);
    EXPECT_TRUE(player.Sees("missions.faultsForGold"));
}

// The first run is left untouched until its time is up, the second begins with eight seconds of
// backing away. Neither may complete the mission.
TEST_P(LongEveryMission, StandingStillOrDrivingAwayNeverWins) {
    Arrive();
    EmptyTheStreets(id);
    StartMission(id);
    ExpectLost();
    Retry();
    player.Hold("Brake", 8);
    ExpectLost();
}

// Below build/play/pictures/career: the panel, the first view, two moments of the run and the result.
TEST_P(LongEveryMission, Pictures) {
    auto take = [&](std::string_view view) {
        // The number counts from one, so the first mission's panel is "career/01-", its id and
        // "-1", and the pictures sort in the order of the missions.
        player.Picture(Format("career/{0:00}-{1}-{2}", int(GetParam()) + 1, id, view));
    };
    Arrive();
    EmptyTheStreets(id);
    OpenPanel(id);
    player.Wait(1);
    take("1");
    player.Press("Start");
    WaitForGreen();
    take("2");
    const auto gold = MissionFacts::Challenges(Mission(id))
                          .back()
                          ->objectivesComponent->GetFirstObjective<LotmarkTargetTimeObjective>();
    // Must live until WinAt returns, as it takes the pictures while the driver is driving. The
    // count lives in the lambda and lasts from step to step.
    Subscription looking = driver.stepped.Add([&, taken = 0]() mutable {
        // With 100 seconds for gold the pictures fall due at 40 and 72. Without such a limit half
        // the mission's limit stands in for it.
        const float due = (gold ? gold->timeLimit : Limit() / 2) * (taken == 0 ? 0.4f : 0.72f);
        // The count goes up after its use, which names the two pictures "3" and "4", between "2"
        // at the green and "5" at the result.
        if (taken < 2 && SharedProperties::ElapsedTime()->Value() > due) take(std::to_string(3 + taken++));
    });
    WinAt(Pace::Good);
    take("5");
}

std::string MissionName(const testing::TestParamInfo<std::size_t>& info) {
    return NameOfTest(AllMissions()[info.param]);
}

INSTANTIATE_TEST_SUITE_P(, EveryMission, testing::Range<std::size_t>(0, AllMissions().size()), MissionName);
// Each suite name needs an instantiation of its own, even though the class is the same.
INSTANTIATE_TEST_SUITE_P(, LongWaitEveryMission, testing::Range<std::size_t>(0, AllMissions().size()),
                         MissionName);
INSTANTIATE_TEST_SUITE_P(, LongEveryMission, testing::Range<std::size_t>(0, AllMissions().size()),
                         MissionName);

class LongLastSpace : public CareerTest, public testing::WithParamInterface<const char*> {};
// No naming function is given, so googletest numbers these cases from 0 in the order of the list.
INSTANTIATE_TEST_SUITE_P(, LongLastSpace, testing::Values("saloon", "taxi", "police", "coupe"));

TEST_P(LongLastSpace, IsWonInEveryOtherCarToo) {
    ArriveAt({"last-space", GetParam()});
    EmptyTheStreets("last-space");
    OpenPanel("last-space");
    Core::UI()->GetWindow<UIMissionPanel>()->SelectCarToPlay(GetParam());
    player.Press("Start");
    WaitForGreen();
    EXPECT_EQ(PlayersCar::Info()->id, GetParam());
    Win(player, driver);
    // Two stars are enough here, as the limits must also be fair to cars other than the mission's
    // own.
    EXPECT_GE(Mission("last-space").GetData().starCount, 2);
    std::cout << GetParam() << ": " << Mission("last-space").GetData().TimeLast() << " s\n";
}

TEST_F(CareerTest, TheHillClimbIsLostInASideStreet) {
    ArriveAt({"hill-climb", "saloon"});
    StartMission("hill-climb");
    const Transform& zone = scenes.FindObject("EndZone")->Transform();
    player.Wait(2);
    // Twelve short of the zone and facing along it, so that the throttle alone carries him in.
    Car()->PlaceAt(zone.ToWorld({0, 0.01f, -12}), zone.Rotation());
    player.Set("Throttle", true);
    player.WaitFor("UITimeRewindHud");
    player.Set("Throttle", false);
    player.Wait(1.5);
    // Back declines the rewind, and the popup that follows has to be answered before the result
    // comes.
    player.Back();
    player.WaitFor("UIPopupWindow");
    player.Press("Button2");
    WaitForResult();
    EXPECT_TRUE(player.Sees("missions.lost"));
}

// With bronze medals alone, in missions and in jobs, and with no crate but the first.
TEST_F(CareerTest, EachCarIsPaidForInTimeWithThreeJobsAtMost) {
    using Garage::CarStateManager;
    // Only the core is started, with no drive and no level: this test is a calculation with the
    // real prices and rewards. Gold left over from one mission carries on to the next.
    StartCore();
    for (const auto& [id, car] : Career()) {
        SCOPED_TRACE(id);
        OpenCareerUpTo(id);
        if (car != "trainer" && car != "truck" && !CarStateManager::IsVehicleBought(car)) {
            const int price = CarStateManager::GetCraftingCarInfo(car)->Price().currencyValue;
            const auto job = GeneratedMissionsRewardsData::RewardsFor(false, 0).front();
            // Jobs are added only while gold is short. At a price of 500 with 200 in hand and 120
            // a job, he has 320, 440 and then 560 after the third. If three are too few, crafting
            // the car fails.
            for (int jobs = 0; jobs < 3 && Gold() < price; ++jobs)
                Core::Store()->AddCurrency("Gold", std::stoi(job.amount));
            // Ends the whole test, as the sums of later missions rest on this car having been paid
            // for.
            ASSERT_TRUE(CarStateManager::CraftVehicle(car));
        }
        for (const auto& reward : Mission(id).Rewards()) {
            // A reward may be of another kind, and As then gives nothing, so only currency is paid
            // out here.
            if (auto pay = As<Nembrio::Missions::Presets::CurrencyReward>(reward))
                Core::Store()->AddCurrency(pay->rewardedCurrencyId, pay->rewardedCurrencyAmount);
            auto crate = As<Nembrio::Missions::LootCrateReward>(reward);
            if (crate && crate->rewardedCrateId == LootHandler::initialCargoID)
                LootHandler::OpenCrate(crate->rewardedCrateId);
        }
    }
}

} // namespace

} // namespace Lotmark
