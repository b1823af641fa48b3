/*
 * Gives the goal tests a fixed day and short ways to set up missions, windows and garage visits.
 * The constructor sets the clock and switches before anything starts; a test then starts either
 * the whole town or the three windows alone. After that, missions can be replaced, a day ended and
 * windows opened and closed. The helpers that open or close something wait until it has happened,
 * so a test can act on the next line.
 */
#pragma once

#include "framework/core/services/IStoreService.h"
#include "game/common/util/AppTime.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/missions/generation/GeneratedMissionSpawner.h"
#include "game/progression/daily/DailyMissions.h"
#include "game/progression/daily/DailyRewards.h"
#include "game/progression/milestones/MilestonesHandler.h"
#include "tests/app/offer/OfferTest.h"
#include "tests/support/player/MilestonePrompts.h"

namespace Lotmark {

// A player on a day of the test's choosing: in the town, or with the three windows alone.
class GoalsTest : public OfferTest {
protected:
    using Daily = DailyMissions::DailyMissions;
    using Rewards = DailyRewards::DailyRewards;
    using Chain = Milestones::MilestonesHandler;

    static constexpr const char *missionsWindow = "DailyMissionsWindow",
                                *rewardsWindow = "DailyRewardsWindow",
                                *milestonesWindow = "UIMilestonesWindow";

    GoalsTest() {
        // Milestones may open their window unasked in these tests, while generated missions are
        // turned off so that none gets in between.
        milestonesOpenByThemselves = true;
        GeneratedMissionSpawner::disableMissionGenerator = true;
        SetDay(1);
    }

    // Noon in local time lies twelve hours from midnight on both sides, so a test that runs for a
    // while stays within its day.
    static void SetDay(int day) { engine::Clock::SetUtcNow(engine::DateTime(2030, 6, day, 12).ToUtc()); }

    // The order matters: prepare finds the core running but no windows loaded yet, and the timers
    // are set up after a server time has arrived.
    void StartWithoutTown(const std::function<void()>& prepare = [] {}) {
        engine::application.Load();
        StartCore();
        prepare();
        // These are the names to load by; the milestones window is afterwards addressed as
        // UIMilestonesWindow.
        for (auto name : {"DailyMissionsWindow", "DailyRewardsWindow", "MilestonesWindow"})
            Core::UI()->LoadAndRegisterWindow(std::string("Goals/") + name);
        Rewards::InitDailyRewards();
        // Until the time is known, its year reads 1 or less.
        player.WaitUntil("the time", [] { return Misc::AppTime::ServerTime().Year() > 1; });
        Misc::AppTime::Instance()->InitializeTimers();
        player.Wait(1.5);
    }
    void StartInTown() {
        DriveOff();
        player.Wait(1.5);
    }

    // As if the player's midnight had come.
    static void EndDay() { Misc::AppTime::OnDayEnded.Raise(); }

    // "OpenCrates" becomes "DailyMissions.DailyOpenCrates". The result is dereferenced at once, so
    // the name must be that of an existing mission.
    static DailyMissions::BaseDailyMission& Kind(const std::string& name) {
        return *Daily::GetMission("DailyMissions.Daily" + name);
    }
    // In place of today's; each with its quantity.
    static void SetMissions(const std::vector<std::pair<std::string, int>>& kinds) {
        // The present missions are aborted first, so those started next are the active ones, even
        // when a kind occurs in both.
        for (const auto& mission : Daily::GetActiveMissions()) mission->AbortMission();
        for (const auto& [name, quantity] : kinds) Kind(name).StartMission(quantity);
    }
    static std::int64_t Balance(std::string_view currency) {
        return Core::Store()->GetCurrencyCount(currency);
    }

    void Open(std::string_view window) {
        Core::UI()->ShowWindow(window);
        player.WaitFor(window);
    }
    void OpenFromSidePanel(std::string_view entry, std::string_view window) {
        player.Press("SidePanelButton");
        player.Wait(0.4);
        player.Press(entry);
        player.WaitFor(window);
    }
    void WaitUntilClosed(std::string_view window) {
        player.WaitUntil("the window to close", [&] { return !Shows(window); });
    }
    void Close(std::string_view window) {
        // The milestones window keeps its back button at the bottom of its box, the other two in
        // their head.
        player.Press(std::string(window) + (window == milestonesWindow ? "/Box/Buttons/Back" : "/Head/Back"));
        WaitUntilClosed(window);
    }
    void VisitGarage() {
        Garage::GarageUtils::OpenGarage(*Garage::GarageModule::GetGarageInfo("MainGarage"));
        player.WaitFor("GarageWindow");
        player.Wait(1);
        LeaveGarage();
    }
    void LeaveGarage() {
        Garage::GarageUtils::ReturnToGameFromGarage();
        WaitForLevel();
    }
};

} // namespace Lotmark
