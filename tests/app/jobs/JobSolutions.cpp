/*
 * Plays one job to its end. It looks up the driving habits for the job's type, turns the waypoints
 * into goal poses, then keeps asking the objective which waypoint is active and drives there. The
 * objective decides when a point is done, so a point that stays active is tried again. The job
 * must already be started, its type must be in jobKinds, and it needs at least two waypoints.
 */
#include "tests/app/jobs/JobSolutions.h"

#include "engine/base/Format.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/objectives/WaypointObjective.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficUtils.h"

namespace Lotmark {

using namespace engine;

namespace {

GroundPose PoseOf(const WaypointData& point) {
    return {point.position, ToRadians(point.rotation.y)};
}

// Where a lane begins he drives on into it, or he would not know by which way he is to come.
GroundPose GoalAt(const WaypointData& point, const JobKind& kind) {
    using namespace TrafficSystem;
    Ref<TrafficPointData> nearest = TrafficUtils::GetClosestTrafficPoint(point.position, 1);
    bool beginsLane =
        nearest &&
        nearest == TrafficLineGroup::FindGroup(PointType::Traffic, nearest->groupId)->points.front();
    // A stop set by the kind wins over the lane rule: a taxi job aims 6.8 ahead. Kinds without one
    // aim 7 ahead at the first point of a lane and 0 elsewhere.
    return PoseOf(point).After(kind.stopAhead > 0 ? kind.stopAhead : beginsLane ? 7 : 0);
}

} // namespace

void DriveJob(Player& player, Driver& driver, const GeneratedMission& job) {
    const JobKind& kind = *std::ranges::find(jobKinds, job.generationData->missionType, &JobKind::name);
    const std::vector<WaypointData>& points = job.generationData->waypoints;
    auto route = job.GetFirstComponent<Nembrio::Missions::ObjectivesComponent>()
                     ->GetFirstObjective<WaypointObjective>();
    const bool endsInBay = !points[points.size() - 2].props.empty() && !kind.parks;
    // With five points and props at the fourth, lastGate is 3, so point 4 is parked at; without
    // those props it is 4.
    const std::size_t lastGate = points.size() - (endsInBay ? 2 : 1);
    std::vector<GroundPose> goals;
    for (const WaypointData& point : points) goals.push_back(GoalAt(point, kind));
    driver.keepsRules = true;
    driver.speed = 80;
    driver.isCalledOff = [&job] { return !job.IsStarted(); }; // or a tilted stick would move the selection
    player.Wait(0.2);
    auto lastOnTheWay = [&](std::size_t gate) { // before he turns round for the next
        while (gate < lastGate && !driver.IsShorterTurned(goals[gate], goals[gate + 1])) ++gate;
        return gate;
    };
    bool hasSetOff = false;
    for (std::size_t before = 0, tries = 0; job.IsStarted();) {
        std::size_t next = route->GetData().activeWaypoint;
        // The same point active on two passes running counts as another try, and the fourth repeat
        // fails. As before starts at 0, a first pass that finds point 0 active is already try 1.
        tries = std::exchange(before, next) == next ? tries + 1 : 0;
        if (tries == 4) player.Fail(Format("never reaches point {0} of {1}", next, points.size()));
        try {
            if (tries == 0 && driver.IsShorterTurned(GroundPose::Of(driver.Car()), goals[next]))
                driver.TurnRound();
            if (next > lastGate || kind.parks)
                driver.Park(PoseOf(points.at(next)));
            else if (kind.drivesOn && hasSetOff && tries == 0)
                driver.DriveThrough({&goals[next], &goals[lastOnTheWay(next)] + 1}, true);
            else
                driver.DriveTo(goals[next]);
            hasSetOff = true;
        } catch (const PlayerFailure&) {
            // The first failure at a new point is swallowed and the loop tries again; a later one
            // ends the test unless the job itself is over.
            if (job.IsStarted() && tries > 0) throw;
        }
        player.Wait(kind.stopAhead > 0 ? 3.5 : 0.3);
    }
    driver.isCalledOff = nullptr;
    if (!job.IsCompleted()) player.Fail(Format("he lost {0}: {1}", job.Identifier(), job.failCase));
}

} // namespace Lotmark
