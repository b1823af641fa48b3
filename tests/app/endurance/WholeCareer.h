/*
 * Plays the career from the first lesson to the last mission through the game's own screens, and
 * supplies the steps that other long tests build on. For each mission he earns the price of its
 * car, drives to the mark, plays until he wins and leaves the result, while a ledger prints time,
 * medal, pay and balance. Driving to marks, answering windows and retrying after a mishap are
 * shared by missions, jobs and the truck's rental. Derived tests hook in through justWon and
 * leftResult, and set hasCompany before the game begins if they want traffic and people.
 */
#pragma once

#include "game/common/Moment.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingCarInfo.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/missions/start/GeneratedMissionTrigger.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/vehicles/PlayersCar.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/RainSystem.h"
#include "game/world/weather/WeatherManager.h"
#include "tests/app/endurance/Monkey.h"
#include "tests/app/jobs/JobSolutions.h"
#include "tests/app/tutorials/LessonsTest.h"
#include "tests/support/player/MilestonePrompts.h"

namespace Lotmark {

// From an empty data folder to the grand tour, through the screens and along the streets.
class WholeCareerTest : public LessonsTest {
protected:
    void PlayItAll() {
        milestonesOpenByThemselves = true;
        Begin();
        if (!hasCompany) KeepTheStreetsEmpty();
        PressDrive();
        Write("", "seconds", "medal", "pay", "way");
        TakeTheLessons();
        for (const CareerMission& next : std::span(Career()).subspan(lessons)) {
            SCOPED_TRACE(next.id);
            Settle();
            EXPECT_TRUE(ArrowLeadsTo(next.id));
            EarnTheCar(next.car);
            // EarnTheCar lets the truck pass, since it is rented for the mission and not bought.
            if (next.car == "truck") RentTheTruck();
            PlayMission(next);
            if (justWon) justWon();
        }
        Settle();
        std::cout << engine::Format("{0:F0} minutes, {1:F0} of them to missions. At most {2:F2} s to a "
                                    "countdown and {3:F2} s back.\n",
                                    engine::Clock::UnscaledTime() / 60, minutesOnTheWay, longestWayIn,
                                    longestWayOut);
        // Processor time of the slowest start and the slowest way back, as taken by Measure, not
        // time on the clock.
        EXPECT_LT(std::max(longestWayIn, longestWayOut), 2);
    }

    void ExpectEachSky() {
        for (const char* sight : {"dusk", "night", "rain"}) {
            // A sight he never met counts as 9999 minutes and so fails the limit of 120.
            const double minute = skies.contains(sight) ? skies[sight] : 9999;
            std::cout << engine::Format("In the open town he met {0} after {1:F0} minutes.\n", sight, minute);
            EXPECT_LT(minute, 120) << sight;
        }
    }

    // Later builds must load it, so it is not written anew when one of them fails to.
    void KeepTheSave(const engine::Path& file) {
        // The core is stopped and the preferences are flushed before the copy, so that the file
        // holds the final state.
        StopCore();
        ASSERT_TRUE(engine::preferences.FlushNow());
        if (!engine::Exists(file)) std::filesystem::copy_file(engine::folders.data / "preferences", file);
    }

    bool hasCompany = false; // traffic and people
    std::function<void()> justWon;
    std::function<void()> leftResult;

    static constexpr std::size_t lessons = 3;
    static constexpr int mostTries = 3;

    void KeepTheStreetsEmpty() {
        // Covers the career's missions only. Generated jobs get the same flags in DoTheNearestJob,
        // and Settle turns off the traffic manager.
        for (const auto& level : LevelsConfigHelper::GetAllMissions())
            level->localTrafficEnabled = level->localPedestriansEnabled = false;
    }

    void LookAtTheSky() {
        const auto weather = Weather::RainSystem::Instance();
        if (!Moment::isOpenWorld || !Moment::isCarReady || !weather) return;
        const auto& day = Weather::WeatherManager::Instance()->dayNightCycle;
        const double minute = engine::Clock::UnscaledTime() / 60;
        const bool isNight = day->timeOfDay == Weather::TimeOfDay::NIGHT;
        // emplace keeps the first entry, so each sight holds the minute of its first appearance.
        // Dusk seen at minute 12 stays 12 when it comes again at minute 40.
        if (!isNight && day->CurrentTime() > 0.46f) skies.emplace("dusk", minute);
        if (isNight) skies.emplace("night", minute);
        if (weather->stormPower > 0.3f) skies.emplace("rain", minute);
    }

    void TakeTheLessons() {
        std::int64_t gold = Gold();
        // The balance is taken anew after every task, lesson or not, so a lesson's pay holds only
        // what came in since the task before.
        justDid = [&](const std::string& task) {
            if (TutorialsHandler::MissionIsTutorial(task)) WriteMission(Mission(task), Gold() - gold);
            gold = Gold();
        };
        GoOnUntil("Town");
        Do("Town");
        // The handler refers to the local balance, so it must be gone before this function
        // returns.
        justDid = nullptr;
    }

    void PlayMission(const CareerMission& next) {
        StopOn(Trigger(next.id), [] { return Shows("UIMissionPanel") || Shows("UIMissionReqNotMetPanel"); });
        // Takes the seconds and sets them back to zero. Ways to jobs and to the rental since the
        // last mission are included: 90 seconds to a job and 60 to the mark make 150, or 2.5
        // minutes.
        const double way = std::exchange(secondsOnTheWay, 0);
        minutesOnTheWay += way / 60;
        // EarnTheCar only saw to the gold. The car itself is crafted here, after which the
        // mission's panel has to appear.
        if (Shows("UIMissionReqNotMetPanel")) Spend("crafts " + next.car, [&] { player.Press("Craft"); });
        player.WaitFor("UIMissionPanel");
        Measure(longestWayIn, [&] { player.Press("Start"), WaitForLevel(); });
        WaitForGreen();
        if (LevelName() != next.id) player.Fail("its mark starts " + LevelName());
        const std::string car = PlayersCar::Info()->id;
        EXPECT_TRUE(car == next.car || next.car == "hatch") << car; // a hatch stands for any that fits
        // Taken after the crafting, so that the car's price does not lower the pay.
        const std::int64_t gold = Gold();
        PlayUntilWon([this] { Win(player, driver, hasCompany ? Pace::Careful : Pace::Good); });
        WriteMission(Mission(next.id), Gold() - gold, way);
        LeaveTheResult();
    }

    void PlayUntilWon(const std::function<void()>& drive) {
        // The last try is announced to TryToWin, which then lets the failure through. With
        // mostTries at 3 he presses Retry twice at most.
        for (int tries = 1; !TryToWin(drive, tries == mostTries); ++tries) {
            player.Press("Retry");
            WaitForGreen();
        }
    }

    bool TryToWin(const std::function<void()>& drive, bool isLastTry) {
        LotmarkMission& mission = *LevelsConfigHelper::LoadedMission();
        try {
            drive();
            return true;
        } catch (const PlayerFailure& failure) {
            if (isLastTry) throw;
            WriteMishap(failure);
        }
        // A drive that broke off may have left its condition behind, and the next try uses the
        // same driver.
        driver.isCalledOff = nullptr;
        player.Wait(1.5);
        // A failed drive can stop in three states: with the rewind offered, with the mission still
        // running, or with it already over. Each is led to the result screen, where PlayUntilWon
        // finds Retry.
        if (mission.IsStarted() && Shows("UITimeRewindHud")) {
            player.Back();
            if (UITimeRewindHud::failMissionAfterExit)
                player.WaitFor("UIPopupWindow"), player.Press("Button1");
        } else if (mission.IsStarted()) {
            player.Tap("Pause");
            player.Press("GiveUp");
        }
        WaitForResult();
        return false;
    }

    void LeaveTheResult() {
        player.WaitUntil("the result", [] { return Shows("UIEndgameScreen"); });
        // Gives loot windows time to open over the result. They are answered first, as they would
        // keep him from Continue.
        player.Wait(3);
        while (Monkey::FocusedWindow() == "UILootOpenWindow") Answer("UILootOpenWindow");
        player.WaitFor("UIEndgameScreen");
        player.GoTo("Continue");
        Measure(longestWayOut, [&] { Continue(); });
        // Runs after the measurement, so what the hook does is not counted in the way back.
        if (leftResult) leftResult();
    }

    void EarnTheCar(const std::string& car) {
        if (car == "truck" || Garage::CarStateManager::IsVehicleBought(car)) return;
        const int price = Garage::CarStateManager::GetCraftingCarInfo(car)->Price().currencyValue;
        for (int jobs = 0; Gold() < price; ++jobs) {
            // Asked only while the gold still falls short. At a price of 900 with 300 in hand,
            // three jobs of 200 suffice, and three of 150 fail.
            if (jobs == 3) player.Fail("three jobs do not pay for " + car);
            DoTheNearestJob();
        }
    }

    void DoTheNearestJob() {
        std::vector<engine::Handle<GeneratedMissionTrigger>> offers;
        player.WaitUntil("three jobs", [&] {
            offers = GeneratedMissionSpawner::Instance()->SingleMissionsTriggers();
            return offers.size() >= 3;
        });
        const auto nearest = *std::ranges::min_element(
            offers, {}, [](const auto& offer) { return CarDistanceTo(offer->Transform().Position()); });
        // Taken before the drive, because the job is still needed after its mark has been left
        // behind.
        const engine::Ref<GeneratedMission> job = As<GeneratedMission>(nearest->AssignedMission());
        job->localTrafficEnabled = job->localPedestriansEnabled = hasCompany;
        StopOn(*nearest, [] { return Shows("UIMissionPanel"); });
        if (!Shows("UIMissionPanel")) return DoTheNearestJob(); // it has run out on the way
        player.Press("Start");
        WaitForGreen();
        Spend(job->Identifier(), [&] { PlayUntilWon([&] { DriveJob(player, driver, *job); }); });
        LeaveTheResult();
        Settle();
    }

    void RentTheTruck() {
        // Entering the yard leaves the town, so the end of the gameplay state is the answer here
        // and not a window.
        StopOn(Door("RentalYard"), [] { return !GameplayState::Instance(); });
        player.WaitFor("UICarDealerWindow");
        player.Wait(1.6);
        player.Press("Rent");
        player.WaitFor("UIPopupWindow");
        Spend("rents the truck", [&] { player.Press("Button1"), WaitForLevel(); });
    }

    void OpenFromSidePanel(std::string_view entry, std::string_view window) {
        player.Press("SidePanelButton");
        player.Wait(0.4);
        player.Press(entry);
        player.WaitFor(window);
    }
    void LookAtTheFirstCar() {
        Settle();
        OpenFromSidePanel("GarageEntry", "GarageWindow");
        player.Wait(1.6);
        player.Press("Bay2");
        player.WaitFor("UICarFocusWindow");
        player.Wait(1.6);
    }

    // He answers the windows that open on the way, and where he is stuck has the car put back on the road.
    void StopOn(StayInsideTrigger& mark, const std::function<bool()>& hasAnswered) {
        const double start = engine::Clock::UnscaledTime();
        StopThere(mark, hasAnswered);
        secondsOnTheWay += engine::Clock::UnscaledTime() - start;
    }

    void StopThere(StayInsideTrigger& mark, const std::function<bool()>& hasAnswered) {
        const engine::Handle<engine::Collider> place = mark.Get<engine::Collider>();
        const engine::Vector3 middle = mark.Transform().Position();
        // A mark whose collider is gone counts as reached. Otherwise the distance is asked too,
        // since a panel may have opened for another mark on the way.
        auto isThere = [&] { return !place || (hasAnswered() && CarDistanceTo(middle) < 15); };
        auto isDisturbed = [&] { return !place || !Monkey::FocusedWindow().empty(); };
        for (int mishaps = 0, legs = 0; !isThere(); ++legs) {
            // Every start counts as a leg, also one that a window cut short, so endless
            // interruptions fail as well. The collider still exists here, or isThere would have
            // ended the loop.
            if (legs == 12) player.Fail("nothing opens on " + place->Object().Path());
            Settle();
            // A job may appear where he stands. Its offer, once closed, waits until he comes anew.
            if (place && mark.ActiveCollider()) player.Hold("Throttle", 2);
            // A driver of his own for each leg, so that this speed, haste and condition do not
            // reach the driver that plays missions.
            Driver own(player);
            own.speed = hasCompany ? 50 : 70;
            own.haste = 2; // nobody crawls out of a yard
            own.keepsRules = hasCompany;
            own.isCalledOff = isDisturbed;
            const engine::Subscription looking = own.stepped.Add([this] { LookAtTheSky(); });
            try {
                own.StopIn(*place);
                // The window may open a little after he has halted, so he waits up to 200 frames
                // for it.
                for (int frames = 0; frames < 200 && !isDisturbed(); ++frames) player.Step();
            } catch (const PlayerFailure& failure) {
                // A drive broken off by a window, a vanished mark or a level left is no mishap.
                // Real ones put the car back on the road twice, and the third is passed on.
                if (isDisturbed() || !GameplayState::Instance()) continue;
                if (++mishaps == mostTries) throw;
                WriteMishap(failure);
                player.Tap("Reset");
                player.Wait(3);
            }
        }
    }

    void Settle() {
        if (!hasCompany) TrafficSystem::TrafficManager::Instance().Deactivate();
        // Waits a second before each look, so a window that follows the last one closely is still
        // caught. The name is read again for the answer, as another window may have taken its
        // place.
        for (int windows = 0; player.Wait(1), !Monkey::FocusedWindow().empty(); ++windows) {
            if (windows == 20) player.Fail("the windows never end");
            Answer(Monkey::FocusedWindow());
        }
    }

    // He takes what he is given, and closes the rest.
    void Answer(const std::string& window) {
        player.Wait(2.5);
        const char* taking = window == "UILootOpenWindow" ? "Collect" : "Claim";
        auto controls =
            Core::UI()->GetWindow<Nembrio::UI::Window>(window)->Object().GetAllBelow<engine::Selectable>();
        // A control that cannot be pressed does not count as a gift. The window is then left by
        // the back key.
        const bool hasGift =
            std::ranges::any_of(controls, [&](const engine::Handle<engine::Selectable>& control) {
                return control->Object().Name() == taking && control->IsInteractable();
            });
        Spend(window, [&] { hasGift ? player.Press(taking) : player.Back(), player.Wait(1); });
    }

    // In seconds of the processor.
    static void Measure(double& longest, const std::function<void()>& work) {
        // std::clock counts the processor time of the process, so idle waiting adds little. Only
        // the longest of all calls is kept.
        const std::clock_t start = std::clock();
        work();
        longest = std::max(longest, double(std::clock() - start) / CLOCKS_PER_SEC);
    }

    // The ledger

    void Spend(const std::string& what, const std::function<void()>& deed) {
        const std::int64_t gold = Gold();
        deed();
        // Silent when the balance is unchanged, so windows that were merely closed leave no line.
        // Costs appear as negative pay.
        if (Gold() != gold) Write("  " + what, "", "", std::to_string(Gold() - gold));
    }
    static void WriteMission(LotmarkMission& mission, std::int64_t pay, double way = 0) {
        // Indexed by the stars, so starCount has to stay between 0 and 3.
        constexpr const char* medals[] = {"none", "bronze", "silver", "gold"};
        Write(mission.Identifier(), engine::Format("{0:F1}", mission.GetData().TimeLast()),
              medals[mission.GetData().starCount], std::to_string(pay),
              way > 0 ? engine::Format("{0:F0}", way) : "");
    }
    static void WriteMishap(const PlayerFailure& failure) {
        const std::string text = failure.what();
        // Only the first line of the failure. Without a line break find gives npos, and substr
        // takes the whole text.
        std::cout << "  (" << text.substr(0, text.find('\n')) << ")" << std::endl;
    }
    static void Write(const std::string& what, const std::string& time = "", const std::string& medal = "",
                      const std::string& pay = "", const std::string& way = "") {
        // An empty name marks the heading, which gets the word in place of the number.
        const std::string balance = what.empty() ? "balance" : std::to_string(Gold());
        std::printf("%-22s %8s %7s %7s %8s %5s\n", what.c_str(), time.c_str(), medal.c_str(), pay.c_str(),
                    balance.c_str(), way.c_str());
        std::fflush(stdout);
    }

    double longestWayIn = 0, longestWayOut = 0;
    double secondsOnTheWay = 0, minutesOnTheWay = 0; // since the last mission, and to all of them
    std::map<std::string, double> skies;             // the minute in which he first saw each in the open town
};

} // namespace Lotmark
