/*
 * Gives tests a way into a mission with a route and through its gates. Enter loads the mission and
 * waits until the recorder runs, after which the clock and positions can be relied on. Gates and
 * GatePoses then give the route in driving order for DriveThrough.
 */
#pragma once

#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/waypoints/WaypointElement.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "tests/app/cars/OpenWorldTest.h"

namespace Lotmark {

// The player in a mission that has a route.
class RaceTest : public OpenWorldTest {
protected:
    using Gate = Handle<GameFinishMonitor::Waypoints::WaypointElement>;

    // Until its game has started.
    void Enter(const std::string& mission, const std::string& car = "hatch") {
        OpenLevel(mission, car);
        WaitForStart();
    }
    void OpenLevel(const std::string& mission, const std::string& car) {
        // The two calls on the instance below need a gameplay state, which a test that has not
        // driven yet lacks. The car is chosen before the level loads.
        if (!GameplayState::Instance()) DriveOff();
        Gameplay::RentCarTimer::Instance().Prolong(3600);
        GameplayState::Instance()->SetMissionCarType(car);
        GameplayState::LoadLevel(mission);
    }
    void Restart() {
        // Set before the command, so that it holds during the restart and does not wait for the
        // next VehicleLoaded.
        LotmarkMission::overrideRequirements = true;
        GameplayCommands::RestartMission();
        WaitForStart();
    }
    void WaitForStart() {
        player.WaitUntil("the start", [] { return Recorder().recorderState == RecorderState::Recording; });
    }

    static BaseGameRecorder& Recorder() { return *BaseGameRecorder::Instance(); }
    static LotmarkMission& Mission() { return *LevelsConfigHelper::LoadedMission(); }
    static std::vector<Gate> Gates() {
        std::vector<Gate> gates = scenes.FindAll<GameFinishMonitor::Waypoints::WaypointElement>(true);
        // The search promises no order, so gates are sorted by group and, within a group, by
        // index.
        std::ranges::sort(gates, {}, [](const Gate& gate) { return std::pair(gate->group, gate->index); });
        return gates;
    }
    static std::vector<GroundPose> GatePoses() {
        std::vector<GroundPose> poses;
        for (const Gate& gate : Gates()) poses.push_back(GroundPose::Of(gate->Object()));
        return poses;
    }

    void DriveThrough(const std::vector<GroundPose>& poses, bool halts = false,
                      std::function<bool()> isOver = nullptr) {
        driver.leavesWheel = std::move(isOver);
        driver.DriveThrough(poses, halts);
        // Cleared so that a later drive does not stop on this one's condition, whose captures may
        // be gone.
        driver.leavesWheel = nullptr;
    }

private:
    Subscription opening = GameplayEvents::VehicleLoaded.Add(
        [] { LotmarkMission::overrideRequirements = !Moment::isOpenWorld; });
};

} // namespace Lotmark
