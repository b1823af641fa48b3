/*
 * Runs the stops at which the player has to wait: entering a due one publishes the waiting time
 * and shows a counter or ring, and a visit or an early exit takes it away. BusStopBase holds the
 * order of these steps and leaves the display to ShowWait and ShowWaitOver of its subclasses. The
 * patrol point does the same on a sphere, without the check for a rewind. The elapsed time is not
 * counted here; the waypoints only set up the shared properties and windows. A small handler
 * passes a first visit on to its own event.
 */
#include "game/missions/waypoints/Stops.h"

#include "framework/core/logging/Log.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/waypoints/WaitTimerWindows.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/vehicles/cameras/RelativePosition.h"

namespace Lotmark::Waypoints {

using namespace engine;
using OrbitingFollowCamera::RelativePosition;

DESCRIBE(BusStopBase) {
    c.Base<Waypoint>().FIELD(OnEnter).FIELD(OnExit).FIELD(waitingTimePropertyName).FIELD(timeToStay);
    c.FIELD(customCameraOffset).FIELD(busOutsideCameraPich).FIELD(busOutsideCameraYaw);
    c.FIELD(busOutsideCameraDistance);
}
DESCRIBE(BusStop) {
    c.Base<BusStopBase>();
}
DESCRIBE(BusStopSlider) {
    c.Base<BusStopBase>().FIELD(waitingTimeElapsedPropertyName);
}
DESCRIBE(PatrolWaypoint) {
    c.Base<SphereWaypoint>().FIELD(waitingTimePropertyName).FIELD(waitingTimeElapsedPropertyName);
    c.FIELD(timeToStay);
}
DESCRIBE(Waypoint_SerializedPropertyHandler) {
    c.Base<Component>().FIELD(onVisited);
}

namespace {

constexpr std::string_view stopView = "busStopView";

// In a level without rewind nothing is ever recorded, and its stops work all the same.
bool DoStopsCount() {
    Handle<BaseGameRecorder> recorder = BaseGameRecorder::Instance();
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    // Any one of these is enough: no recorder, one that is recording, or a loaded mission without
    // rewind. With a recorder in another state and no mission loaded, stops do not count.
    return !recorder || recorder->recorderState == RecorderState::Recording ||
           (mission && !mission->timeRewindEnabled);
}

} // namespace

void BusStopBase::HandleTriggerEnter(Collider&) {
    // These calls run even when the stop is not due; only the wait depends on its turn.
    OnEnter.Run();
    hasArrived = false;
    if (IsDue()) Arrive();
}

// A rewind may end inside the stop, and the stop before it may lie there too.
void BusStopBase::OnTriggerStay(Handle<Collider> other) {
    if (IsInsideTrigger() && !hasArrived && IsDue()) Arrive();
    Waypoint::OnTriggerStay(other);
}

void BusStopBase::Arrive() {
    // hasArrived stays false here, so OnTriggerStay tries again until recording goes on.
    if (!DoStopsCount()) return;
    hasArrived = true;
    SharedProperties::WaitingTime(waitingTimePropertyName)->SetValue(timeToStay);
    ShowWait();
    if (customCameraOffset) LookFromOutside();
}

void BusStopBase::HandleTriggerExit() {
    OnExit.Run();
    outsideView.End();
}

void BusStopBase::VisitWaypoint() {
    // A visit reported during a rewind is dropped, and the stop stays open.
    if (IsVisited || !DoStopsCount()) return;
    // Should a rewind take the visit back while the bus stands inside, OnTriggerStay can start the
    // wait anew. Until then the visited stop is not due, so it does not start again at once.
    hasArrived = false;
    outsideView.End();
    Waypoint::VisitWaypoint();
    ShowWaitOver();
}

void BusStopBase::OnDestroyed() {
    outsideView.End();
    Waypoint::OnDestroyed();
}

void BusStopBase::LookFromOutside() {
    // The outside view borrows its damping from the usual one, so without that there is none.
    Ref<RelativePosition> usual = Cameras::PassingView::Usual();
    if (!usual) return;
    auto outside =
        Make<RelativePosition>(stopView, busOutsideCameraDistance, busOutsideCameraYaw, busOutsideCameraPich);
    outside->detectObstacles = false;
    outside->freeMoveEnabled = true;
    outside->distanceMin = 1;
    // At the default distance of 25 the player can move the camera between 1 and 26 metres.
    outside->distanceMax = busOutsideCameraDistance + 1;
    outside->rotationDamping = usual->rotationDamping;
    outsideView.Show(outside);
}

void BusStop::ShowWait() {
    DriverHints::AskToStop();
}

void BusStop::ShowWaitOver() {
    DriverHints::LetGo();
    SharedProperties::WaitingTime(waitingTimePropertyName)->SetValue(0);
}

void BusStop::HandleTriggerExit() {
    // After a visit ShowWaitOver has already dealt with the display, so only leaving too early
    // hides the counter.
    if (!IsVisited) DriverHints::HideCounter();
    BusStopBase::HandleTriggerExit();
}

void BusStop::OnDestroyed() {
    // The counter is not part of this object and would outlast it.
    DriverHints::HideCounter();
    BusStopBase::OnDestroyed();
}

void BusStopSlider::ShowWait() {
    WaitTimerWindow::Begin(UIWaypointSliderTimer::windowKey,
                           SharedProperties::WaitingTimeElapsed(waitingTimeElapsedPropertyName), timeToStay);
}

void BusStopSlider::ShowWaitOver() {
    DriverHints::SetWindowShown(UIWaypointSliderTimer::windowKey, false);
}

void BusStopSlider::HandleTriggerExit() {
    if (!IsVisited) ShowWaitOver(); // else the ring may be the next stop's already
    BusStopBase::HandleTriggerExit();
}

void BusStopSlider::OnDestroyed() {
    // Unlike on exit, the ring goes whether the stop was visited or not.
    ShowWaitOver();
    BusStopBase::OnDestroyed();
}

void PatrolWaypoint::HandleTriggerEnter(Collider&) {
    if (IsDue()) AskToStop();
}

// He may stand in it already.
void PatrolWaypoint::OnBecameActive() {
    SphereWaypoint::OnBecameActive();
    // Whoever is inside already causes no new trigger entry, so the wait has to be asked for here.
    if (IsInsideTrigger()) AskToStop();
}

void PatrolWaypoint::AskToStop() {
    // Both ways in, by entry and by activation, end here, so the time and the ring start afresh
    // each time.
    SharedProperties::WaitingTime(waitingTimePropertyName)->SetValue(timeToStay);
    WaitTimerWindow::Begin(UIPatrolStartTimer::windowKey,
                           SharedProperties::WaitingTimeElapsed(waitingTimeElapsedPropertyName), timeToStay);
    DriverHints::Remind("default", "route.stopVehicle");
}

void PatrolWaypoint::HandleTriggerExit() {
    if (!IsVisited) DriverHints::SetWindowShown(UIPatrolStartTimer::windowKey, false);
}

void PatrolWaypoint::VisitWaypoint() {
    if (IsVisited) return;
    // The ring goes before the visit is passed on, so that one opened by what follows is not
    // closed again.
    DriverHints::SetWindowShown(UIPatrolStartTimer::windowKey, false);
    SphereWaypoint::VisitWaypoint();
    SharedProperties::WaitingTime(waitingTimePropertyName)->SetValue(0);
}

void PatrolWaypoint::OnDestroyed() {
    DriverHints::SetWindowShown(UIPatrolStartTimer::windowKey, false);
    SphereWaypoint::OnDestroyed();
}

void Waypoint_SerializedPropertyHandler::OnStarted() {
    using GameFinishMonitor::Waypoints::WaypointElement;
    Handle<WaypointElement> waypoint = Get<WaypointElement>();
    if (!waypoint) {
        // Without a waypoint there is nothing to listen to, so the component switches itself off.
        SetEnabled(false);
        return Nembrio::Log::Error("Didnt find Waypoint type component on object.");
    }
    awaitingVisit = waypoint->WaypointVisited.Add([this](WaypointElement&) {
        // Ended before the calls run, so that a further visit caused by them does not run them
        // twice.
        awaitingVisit.End();
        onVisited.Execute();
    });
}

} // namespace Lotmark::Waypoints
