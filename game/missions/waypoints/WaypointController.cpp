/*
 * Leads the player along a route whose waypoints lie in groups, each with its own visit mode. A
 * waypoint that is reached goes through CheckElement, which accepts it, refuses it or, where the
 * route only leads, first marks those before it as visited. A change of the active index clears
 * the measurements and passes the count on to the mission's objective. In between, OnFrame watches
 * the car and looks for a skip or a miss, depending on the mode. Distances and timers belong to
 * one active waypoint, so InitVisitMode has to clear them when that changes, a level loads or time
 * goes back.
 */
#include "game/missions/waypoints/WaypointController.h"

#include "engine/render/Camera.h"
#include "engine/scene/NamedValues.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/util/DebugSwitches.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/finish/LevelObjectives.h"
#include "game/missions/finish/LotmarkFinishController.h"
#include "game/missions/waypoints/Waypoint.h"
#include "game/missions/zones/TowReminder.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/gps/TrafficGPS.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(WaypointController) {
    c.Base<GameFinishMonitor::Waypoints::BaseWaypointController>();
}

namespace {

// Any recorder state but Idle and Recording counts as a rewind. Without a recorder the answer is
// no, so updates of the objective are then sent at once.
bool IsRouteBeingRewound() {
    Handle<BaseGameRecorder> recorder = BaseGameRecorder::Instance();
    return recorder && recorder->recorderState != RecorderState::Idle &&
           recorder->recorderState != RecorderState::Recording;
}

// On the way to the stop that is due he may drive through a later one.
bool DoesPlayerStand() {
    constexpr float creeping = 0.3f; // metres a second
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    return vehicle && vehicle->Velocity() < creeping;
}

void WarnOfSkippedWaypoint() {
    DriverHints::Remind("WindowPopupOrange", "skippedWaypoint");
}

} // namespace

void WaypointController::OnCreated() {
    BaseWaypointController::OnCreated();
    activeWaypointColor = NamedValues::Get<Color>("green");
    ConditionMet.Add(this, &WaypointController::HandleConditionMet);
    ConditionMissed.Add(this, &WaypointController::HandleConditionMissed);
    // A load or a jump back in time moves the car without driving. Measurements kept from before
    // would be compared with the new place in the next frame, so both clear them.
    GameplayEvents::LevelLoaded.Add(this, &WaypointController::InitVisitMode);
    Moment::WentBack.Add(this, &WaypointController::InitVisitMode);
    // This may be none. HandleMissionStarted is then not subscribed, which is why it can use the
    // mission unchecked, and the objective stays none.
    mission = LevelObjectives::Mission();
    if (mission) mission->ObjectivesTrackingStarted.Add(this, &WaypointController::HandleMissionStarted);
}

void WaypointController::InitGameFinishController() {
    using Missions::LotmarkFinishController;
    SetFinishController(LotmarkFinishController::Init<LotmarkFinishController>(Scene()));
}

bool WaypointController::CheckElement(GameFinishMonitor::FinishConditionElement& element) {
    auto* waypoint = dynamic_cast<Waypoint*>(&element);
    // In any order the base class is not asked. A waypoint that is already visited is refused, so
    // staying in its trigger does not count twice.
    if (CurrentVisitMode() == VisitMode::AnyOrder)
        return waypoint && !waypoint->IsVisited && waypoint->group == CurrentWaypointGroupIndex();
    if (BaseWaypointController::CheckElement(element)) return true;
    // With waypoint 2 active and waypoint 5 reached, 2, 3 and 4 are marked first, and 5 is then
    // accepted like one that was due.
    if (waypoint && OnlyLeads()) {
        LeaveOutUntil(waypoint);
        return true;
    }
    if (!waypoint || !waypoint->IsSeen()) return false;
    // A gate without mayLieOnTheWay brings the warning even in passing. Other waypoints bring it
    // only if the car stands in them.
    const bool mayPass = !waypoint->IsGate() || waypoint->mayLieOnTheWay;
    if (!mayPass || DoesPlayerStand()) WarnOfSkippedWaypoint();
    return false;
}

void WaypointController::MarkActiveWaypoint() {
    if (CurrentVisitMode() != VisitMode::AnyOrder) return BaseWaypointController::MarkActiveWaypoint();
    for (const Point& waypoint : WaypointsToShow())
        waypoint->AnimateWaypointVisibility(1, activeWaypointColor);
}

std::vector<WaypointController::Point> WaypointController::WaypointsToShow() const {
    if (CurrentVisitMode() != VisitMode::AnyOrder) return BaseWaypointController::WaypointsToShow();
    std::vector<Point> open;
    // The test is the same as in CheckElement, so in this mode the waypoints shown are those that
    // can be visited.
    for (int i = 0; i < Count(); ++i) {
        Handle<Waypoint> waypoint = GetElement<Waypoint>(i);
        if (waypoint && !waypoint->IsVisited && waypoint->group == CurrentWaypointGroupIndex())
            open.push_back(waypoint);
    }
    return open;
}

std::vector<WaypointController::Point> WaypointController::OpenWaypoints() const {
    return CurrentVisitMode() == VisitMode::AnyOrder ? WaypointsToShow()
                                                     : BaseWaypointController::OpenWaypoints();
}

// The objective

void WaypointController::HandleMissionStarted() {
    objective = LevelObjectives::FindOrAdd<WaypointObjective>(*mission, "waypointObjective");
    // The total has to be set before CountForObjective, which may send the update at once, and who
    // hears of it may read both numbers.
    objective->GetData().waypointsCount = Count();
    CountForObjective();
}

void WaypointController::OnActiveWaypointIndexChanged(int) {
    InitVisitMode();
    CountForObjective();
}

void WaypointController::CountForObjective() {
    if (!objective) return;
    objective->GetData().activeWaypoint = ActiveWaypointIndex(); // in any order too it grows with each visit
    objective->GetData().visitedAll = false;                     // until the condition is met
    // During a rewind the data changes at once but the update waits. If three visits are taken
    // back, OnFrame sends one update afterwards, with the last values.
    owesUpdate = IsRouteBeingRewound();
    if (!owesUpdate) objective->Update();
}

void WaypointController::HandleConditionMet() {
    if (!objective) return;
    objective->GetData().visitedAll = true;
    objective->Update();
}

// Skipping

bool WaypointController::OnlyLeads() const {
    // Until the mission has started there is no objective, and the route is then treated as one
    // that must be kept.
    return objective && objective->onlyLead;
}

void WaypointController::LeaveOutUntil(const Waypoint* next) {
    // The loop counts for itself, because each visit may move the active index on. A null next
    // matches no existing element, so it then runs to the end of the route.
    for (int i = ActiveWaypointIndex(); i < Count() && GetElement(i).Get() != next; ++i)
        HandleWaypointVisited(*GetElement(i));
}

void WaypointController::HandleConditionMissed() {
    // A route that only leads cannot be failed: what is left of it is marked as visited and the
    // condition counts as met.
    if (OnlyLeads()) {
        LeaveOutUntil(nullptr);
        OnConditionMet();
    } else if (!DebugSwitches::ignoreMissionsRequirements) {
        WarnOfSkippedWaypoint();
    }
}

void WaypointController::InitVisitMode() {
    // The next waypoint may belong to another group, so the mode is read anew at each change.
    checksForSkips = CurrentVisitMode() == VisitMode::OrderedAllowSkipping;
    lastDistance.reset();
    stopHints = {};
    ForgetMiss();
}

void WaypointController::OnFrame() {
    if (owesUpdate && !IsRouteBeingRewound()) {
        // The debt exists only if CountForObjective found an objective, so that needs no check
        // here.
        owesUpdate = false;
        objective->Update();
    }
    if (VisitedAll() || !Moment::PlayerDrives()) return;
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (!vehicle) return;
    stopHints.Check(ActiveWaypoints(), *vehicle, MayRewind());
    // In any order there is no single waypoint that is due, so neither a skip nor a miss is looked
    // for.
    if (checksForSkips)
        CheckForSkip(vehicle->Transform().Position());
    else if (CurrentVisitMode() != VisitMode::AnyOrder)
        CheckForMiss(*vehicle);
}

bool WaypointController::MayRewind() const {
    return mission && mission->timeRewindEnabled;
}

// He is told until he sees the way back for more than a moment, as who drives in circles does not.
void WaypointController::CheckForMiss(const CompoundVehicle& vehicle) {
    constexpr float glimpse = 1.5f; // seconds
    Handle<Waypoint> gate = As<Waypoint>(ActiveWaypoint());
    if (!gate || !gate->IsGate() || OnlyLeads()) return ForgetMiss();
    if (gate->Get<TowReminder>() && TowReminder::IsHookEmpty()) return ForgetMiss(); // which tells him
    // Both calls stand on their own lines because they also store depth, distance and timers for
    // the next frame. Joined by || in one expression, the second would be left out whenever the
    // first is true.
    const bool isPast = HasPassedBeside(*gate, vehicle.Transform().Position());
    const bool isLost = HasLostWay(*gate, vehicle);
    if (gate->IsInsideTrigger() || !gate->IsSeen()) return;
    // A pass beside the gate is true for one frame, and hasMissed carries it on. A look of one
    // second at the way back does not end the warning; 1.5 seconds without a break do.
    hasMissed = isPast || isLost || (hasMissed && seenFor < glimpse);
    if (!hasMissed) return;
    StopHints::WarnOfMissed(gate->missedTextKey, MayRewind());
}

void WaypointController::ForgetMiss() {
    // The depth is measured along the axes of one gate, so it must not be compared with that of
    // the next.
    lastDepth.reset();
    hasMissed = false;
    leavingFor = strayingFor = standingFor = seenFor = 0;
}

bool WaypointController::HasPassedBeside(const Waypoint& gate, const Vector3& player) {
    constexpr float nearby = 25; // metres
    constexpr float longest = 5; // metres in a frame; who was set elsewhere has missed nothing
    // In the gate's own axes z is the depth and x the distance to the side. From z -0.4 to 0.2 at
    // x 12 is a miss; from -30 to 1 is a jump of 31 metres and is ignored.
    Vector3 place = gate.Transform().DirectionToLocal(player - gate.Center());
    std::optional<float> before = std::exchange(lastDepth, place.z);
    return before && *before < 0 && place.z >= 0 && place.z - *before < longest && std::abs(place.x) < nearby;
}

// He stands or drives away from the gate, and sees no way on. In its yard, where no lane can lead him back,
// driving away is enough.
bool WaypointController::HasLostWay(const Waypoint& gate, const CompoundVehicle& vehicle) {
    constexpr float longestDetour = 2, longestHalt = 3; // seconds
    constexpr float standing = 0.3f;                    // m/s
    const Vector3 player = vehicle.Transform().Position();
    const float distance = Distance(player, gate.Center());
    const bool isStanding = vehicle.Velocity() < standing, seesWay = SeesWayTo(gate);
    const bool isLeaving = distance > std::exchange(gateDistance, distance);
    // A condition that fails for one frame starts its count from 0 again.
    auto count = [](float& seconds, bool goesOn) { seconds = goesOn ? seconds + FrameTime() : 0; };
    count(seenFor, seesWay);
    count(standingFor, isStanding && !seesWay);
    // While he stands, both counts for driving away keep their values, so a short halt does not
    // wipe out the wrong way already driven.
    if (!isStanding) {
        count(leavingFor, isLeaving);
        count(strayingFor, isLeaving && !seesWay);
    }
    using TrafficSystem::GPS::TrafficGPS;
    return standingFor > longestHalt || strayingFor > longestDetour ||
           (leavingFor > longestDetour && TrafficGPS::IsInYard(player) &&
            TrafficGPS::IsInYard(gate.Center()));
}

bool WaypointController::SeesWayTo(const Waypoint& gate) {
    Handle<Camera> camera = Camera::Main();
    // Without a camera nobody can tell what he sees, so no miss is claimed.
    if (!camera) return true;
    const Vector3 seen = camera->WorldToViewport(gate.Center());
    auto gps = TrafficSystem::GPS::TrafficGPS::Instance();
    // In the picture x and y lie between 0 and 1, and z above 0 means in front of the camera. What
    // stands in between is not considered.
    return (seen.z > 0 && seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1) ||
           (gps && gps->PathDrawer().IsAnySeen());
}

// A waypoint is skipped by driving away from it, once the next one is nearer.
void WaypointController::CheckForSkip(const Vector3& player) {
    constexpr float tolerance = 0.01f; // metres
    Handle<Waypoint> active = As<Waypoint>(ActiveWaypoint());
    if (!active) return;
    float distance = Distance(player, active->Center());
    std::optional<float> before = std::exchange(lastDistance, distance);
    // The distance must grow by more than a centimetre in one frame: at 60 frames a second, that
    // is moving away faster than 0.6 m/s.
    bool isLeaving = before && distance - *before > tolerance && distance < active->MaxSkipDistance;
    if (!isLeaving) return;
    Point following = GetNextPoint(*active);
    // With the active waypoint 20 metres away and the next one 15, the difference is -5 and the
    // skip goes on. At 25 metres it is 5 and nothing happens. Where none follows, driving away is
    // enough.
    if (following && Distance(player, following->Center()) - distance >= -tolerance) return;
    if (active->IsSeen() && !active->IsInsideTrigger()) WarnOfSkippedWaypoint();
    // The skipped waypoint counts as visited, which lets the route move on.
    HandleWaypointVisited(*active);
}

} // namespace Lotmark
