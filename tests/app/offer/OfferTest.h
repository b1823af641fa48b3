/*
 * Gives tests the steps of a player in the town: open a career, open a mission's panel, start it,
 * win or leave it, and come back. The steps build on each other, from OpenPanel through
 * StartMission and WaitForGreen to WinIn and Continue, and each waits for its own result, so that
 * the next can follow at once. Missions, triggers and windows are looked up at each call, so
 * nothing is kept across a change of level.
 */
#pragma once

#include "framework/core/services/IStoreService.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/start/MissionStartCounter.h"
#include "game/missions/start/MissionTrigger.h"
#include "game/missions/ui/UIMissionPanel.h"
#include "game/missions/waypoints/Waypoint.h"
#include "game/missions/waypoints/WaypointController.h"
#include "game/world/gps/GPSManager.h"
#include "game/world/gps/GPSPlayerCar.h"
#include "game/world/traffic/TrafficManager.h"
#include "tests/app/flow/FlowTest.h"
#include "tests/support/Career.h"

namespace Lotmark {

// A player in the town, some way into his career.
class OfferTest : public FlowTest {
protected:
    void DriveOffAt(const std::string& nextMission) {
        // The career is prepared within Begin, so a test that calls this a second time starts from
        // a fresh career and not from its own progress.
        Begin([&] { OpenCareerUpTo(nextMission); });
        PressDrive();
        WaitForLevel();
    }

    static LotmarkMission& Mission(std::string_view id) { return *LevelsConfigHelper::GetMission(id); }
    static MissionTrigger& Trigger(std::string_view id) {
        for (const auto& trigger : engine::scenes.FindAll<MissionTrigger>()) {
            if (trigger->levelName == id) return *trigger;
        }
        // A trigger is found only while a level that contains it is loaded; asking for one
        // elsewhere ends the test with this message.
        throw std::logic_error("no trigger " + std::string(id));
    }
    static bool ArrowLeadsTo(std::string_view id) {
        // Compares by the trigger's position, so the trigger must exist in the loaded level, or
        // Trigger throws.
        return GPS::GPSManager::Instance()->IsGuidingTo(Trigger(id).Transform().Position());
    }
    static MissionStartCounter& Counter() { return *Core::UI()->GetWindow<MissionStartCounter>(); }
    static bool Shows(std::string_view window) {
        return !Core::UI()->GetWindow(std::string(window))->IsHidden();
    }
    static std::int64_t Gold() { return Core::Store()->GetCurrencyCount("Gold"); }

    void OpenPanel(std::string_view id) {
        Trigger(id).TriggerRemotely();
        player.WaitFor("UIMissionPanel");
    }
    void WaitForGreen() {
        // The flag is also false when no countdown has begun, as in the town. Without waiting for
        // the level first, the wait for green could end at once.
        WaitForLevel();
        player.WaitUntil("green", [] { return !Moment::isCountingDown; });
    }
    void StartMission(std::string_view id) {
        OpenPanel(id);
        player.Press("Start");
        WaitForGreen();
    }
    static void SetClock(float seconds) { SharedProperties::ElapsedTime()->SetValue(seconds); }

    // The car is put through the gates, with so many seconds on the clock.
    void WinIn(float seconds) {
        SetClock(seconds);
        // The mission's own state ends the loop, not a number of gates. Each pass sets the car
        // just above the next gate and runs five steps, in which the gate can notice it; the clock
        // hardly moves on from the time set.
        for (int i = 0; LevelsConfigHelper::LoadedMission()->IsStarted(); ++i) {
            auto gate = engine::scenes.Find<WaypointController>()->GetElement<Waypoint>(i);
            Car()->PlaceAt(gate->Transform().Position() + engine::Vector3::Up() * 0.01f,
                           gate->Transform().Rotation());
            player.Step(5);
        }
        WaitForResult();
    }
    void WaitForResult() {
        player.WaitFor("UIEndgameScreen");
        player.Wait(1.5);
    }
    void Continue() {
        player.Press("Continue");
        WaitForLevel();
    }
    // Begins one, gives it up and is back in the open world.
    void LeaveAMission() {
        StartMission("bakery-run");
        player.Tap("Pause");
        player.Press("GiveUp");
        player.WaitFor("UIEndgameScreen");
        player.Wait(3.5);
        Continue();
        // Callers look for an advert or drive on right after this, so it returns once the game
        // itself counts as being in the open world.
        player.WaitUntil("the open world", [] { return bool(Moment::isOpenWorld); });
    }
};

} // namespace Lotmark
