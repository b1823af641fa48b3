#pragma once

#include "game/flow/states/GameplayCommands.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/waypoints/WaypointElement.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "tests/app/cars/OpenWorldTest.h"
#include "tests/support/player/StreetMap.h"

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
        if (!GameplayState::Instance()) DriveOff();
        Gameplay::RentCarTimer::Instance().Prolong(3600);
        GameplayState::Instance()->SetMissionCarType(car);
        GameplayState::LoadLevel(mission);
    }
    void Restart() {
        LotmarkMission::overrideRequirements = true;
        GameplayCommands::RestartMission();
        WaitForStart();
    }
    void WaitForStart() {
        player.WaitUntil("the start", [] { return Recorder().recorderState == RecorderState::Recording; });
    }

    static BaseGameRecorder& Recorder() { return *BaseGameRecorder::Instance; }
    static LotmarkMission& Mission() { return *LevelsConfigHelper::lastLoadedMission; }
    static std::vector<Gate> Gates() {
        std::vector<Gate> gates = scenes.FindAll<GameFinishMonitor::Waypoints::WaypointElement>(true);
        std::ranges::sort(gates, {}, [](const Gate& gate) { return std::pair(gate->group, gate->index); });
        return gates;
    }
    static std::vector<GroundPose> GatePoses() {
        std::vector<GroundPose> poses;
        for (const Gate& gate : Gates()) poses.push_back(GroundPose::Of(gate->Object()));
        return poses;
    }

    // Along the lanes from the car through all these. Without a halt, he takes the last at full speed and
    // leaves the wheel a little beyond it, or as soon as the condition holds.
    void DriveThrough(
        const std::vector<GroundPose>& poses, bool halts = false,
        const std::function<bool()>& isOver = [] { return false; }) {
        constexpr float beyond = 12, runOut = 250; // metres
        Leg leg = WayThrough(poses);
        EaseInto(leg);
        const GroundPose end = leg.points.back().pose;
        for (float metres = 1; !halts && metres < runOut; ++metres) leg.points.push_back({end.After(metres)});
        leg.HeadAlongPoints();

        std::size_t passed = 0;
        Subscription watching = driver.stepped.Add([&] {
            if (passed < poses.size() && FlatDistance(Position(), poses[passed].place) < beyond) ++passed;
        });
        driver.leavesWheel = [&] {
            return isOver() ||
                   (!halts && passed == poses.size() && Dot(Position() - end.place, end.Forward()) > beyond);
        };
        driver.Follow(leg);
        driver.leavesWheel = nullptr;
    }

private:
    Subscription opening = GameplayState::VehicleLoaded.Add(
        [] { LotmarkMission::overrideRequirements = !LevelsConfigHelper::IsLobby(); });

    // From beside the lane he joins it gently.
    static void EaseInto(Leg& leg) {
        constexpr std::size_t points = 80;
        const GroundPose first = leg.points.front().pose;
        const float aside = Dot(Position() - first.place, first.Right());
        const std::size_t count = std::min(points, leg.points.size());
        for (std::size_t i = 0; i < count; ++i) {
            GroundPose& pose = leg.points[i].pose;
            pose.place += pose.Right() * SmoothStep(aside, 0, float(i) / float(count));
        }
    }

    Leg WayThrough(const std::vector<GroundPose>& poses) {
        const StreetMap map;
        auto pointAt = [&](const GroundPose& pose) {
            std::optional<int> point = map.Under(pose);
            if (!point) point = map.Beside(pose, 0);
            if (!point) player.Fail(Format("there is no lane at {0:F0} {1:F0}", pose.place.x, pose.place.z));
            return *point;
        };
        Leg whole;
        int from = pointAt(GroundPose::Of(Vehicle().Object()));
        for (const GroundPose& pose : poses) {
            int to = pointAt(pose);
            Leg part = map.Shortest(std::exchange(from, to), to);
            if (part.points.empty())
                player.Fail(Format("no way leads to {0:F0} {1:F0}", pose.place.x, pose.place.z));
            whole.points.insert(whole.points.end(), part.points.begin() + !whole.points.empty(),
                                part.points.end());
        }
        return whole;
    }
};

} // namespace Lotmark
