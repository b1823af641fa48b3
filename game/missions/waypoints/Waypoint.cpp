/*
 * Ties a waypoint to the rest of the game: its state goes to the navigation mark and the GPS, its
 * visit plays a sound, and the contestants who touch its trigger are tracked. Init only waits for
 * the level; the visual and the GPS point are set up once that is loaded, and until then the
 * trigger ignores everyone. Trigger contacts go through CheckIfPlayer, which notes a contestant's
 * passage before it asks whether this is the player.
 */
#include "game/missions/waypoints/Waypoint.h"

#include "engine/physics/RigidBody.h"
#include "engine/physics/SphereCollider.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/finish/PrecisionParkingElement.h"
#include "game/missions/waypoints/WaypointController.h"
#include "game/multiplayer/missions/MissionLeaderboard.h"
#include "game/world/gps/GPSWaypoint.h"

namespace Lotmark {

using namespace engine;
using TrafficSystem::GPS::GPSWaypoint;

DESCRIBE(Waypoint) {
    c.Base<GameFinishMonitor::Waypoints::WaypointElement>();
    c.FIELD(MaxSkipDistance).FIELD(OnActivate).FIELD(OnDeactivate).FIELD(audioToPlay).FIELD(missedTextKey);
    c.FIELD(mayLieOnTheWay);
}
DESCRIBE(SphereWaypoint) {
    c.Base<Waypoint>();
}

namespace {

constexpr int codesPerGroup = 1000;

} // namespace

Handle<WaypointController> Waypoint::RouteController() const {
    return As<WaypointController>(Controller());
}

bool Waypoint::IsDue() const {
    Handle<WaypointController> route = RouteController();
    // Without a route controller there is no order to keep, so being unvisited is enough.
    return !IsVisited && (!route || route->IsDue(*this));
}

void Waypoint::Init() {
    awaitingLevel = GameplayEvents::LevelPreload.Add({this, &Waypoint::InitAfterLevelIsLoaded});
}

void Waypoint::InitAfterLevelIsLoaded() {
    awaitingLevel.End();
    SetupVisual();
    // The GPS point may exist only from here on, which is why the other methods check for it.
    Object().GetOrAdd<GPSWaypoint>()->Init(index, isOptional);
    isInitialized = true;
}

void Waypoint::SetActive(float visibility) {
    WaypointElement::SetActive(visibility);
    SetNavigationState(IsVisited ? "visited" : NavigationStateAt(visibility));
}

// One that is still hidden counts as visited too, so that the GPS draws no way to it yet.
const char* Waypoint::NavigationStateAt(float visibility) const {
    // Full visibility is the active one, 0 is hidden, and anything between, such as 0.5, is a
    // waypoint ahead.
    if (Approximately(visibility, 1.0f)) return "active";
    return Approximately(visibility, 0.0f) ? "visited" : "ahead";
}

bool Waypoint::KeepsTriggerWhileHidden() const {
    // Contestants are tracked through the trigger, and one of them may get here before the
    // waypoint is shown to this player.
    return MissionLeaderboard::HasContestants();
}

void Waypoint::VisitWaypoint() {
    // The sound, the GPS and the deactivation belong to the first visit only. The base is called
    // last, and on repeated visits too, so that this test still sees the state from before.
    if (!IsVisited) {
        SetNavigationState("visited");
        if (Handle<GPSWaypoint> gpsPoint = Get<GPSWaypoint>()) gpsPoint->OnVisited();
        if (!isOptional && !audioToPlay.empty()) Core::Audio()->Play(audioToPlay);
        OnBecameInactive();
    }
    WaypointElement::VisitWaypoint();
}

void Waypoint::OnBecameActive() {
    if (Handle<GPSWaypoint> gpsPoint = Get<GPSWaypoint>(); gpsPoint && !IsVisited) gpsPoint->OnBecameActive();
    OnActivate.Run();
}

void Waypoint::OnBecameInactive() {
    WaypointElement::OnBecameInactive();
    OnDeactivate.Run();
}

bool Waypoint::CheckIfPlayer(const Collider& collider) {
    if (!isInitialized) return false;
    TrackContestant(collider); // on any layer: a player's car has another while it is inside a second one
    return WaypointElement::CheckIfPlayer(collider);
}

int Waypoint::ProgressCode() const {
    // Index 3 in group 2 gives 2003. An index has to stay below 1000, or it would run into the
    // codes of the next group.
    return index + group * codesPerGroup;
}

void Waypoint::TrackContestant(const Collider& collider) {
    Ref<Contestant> contestant = MissionLeaderboard::ContestantOf(collider);
    Handle<WaypointController> route = RouteController();
    if (!contestant || !route) return;
    // One without a player is finished at the last point, where no other follows.
    if (!contestant->player && !route->GetNextPoint(*this))
        return MissionLeaderboard::FinishGhost(*contestant);

    int last = contestant->LastPointIndex;
    // After 2003 the next in turn is 2004, or the first point of the following group: 2003 / 1000
    // + 1 is 3, so 3000. Others count only where the route allows skipping.
    bool isInTurn = ProgressCode() == last + 1 || (index == 0 && group == last / codesPerGroup + 1);
    if (isInTurn || route->CurrentVisitMode() == WaypointController::VisitMode::OrderedAllowSkipping)
        NotePassage(*contestant);
}

void Waypoint::NotePassage(Contestant& contestant) {
    Handle<WaypointElement> following = RouteController()->GetNextPoint(*this);
    // Behind the last point the contestant heads for the parking bay. Without a bay there is no
    // further target, and the passage is not noted.
    Handle<PrecisionParkingElement> bay = following ? nullptr : scenes.Find<PrecisionParkingElement>();
    if (!following && !bay) return;
    contestant.Pass(ProgressCode(), following ? following->Center() : bay->Transform().Position(),
                    MissionLeaderboard::RaceTime());
    if (contestant.isLocalPlayer) MissionLeaderboard::TellProgress(contestant);
}

Vector3 SphereWaypoint::VisualSize() {
    Handle<SphereCollider> sphere = Get<SphereCollider>();
    // Gives the radius on each axis, scaled with the object; without a sphere a radius of 1 is
    // assumed.
    return Transform().LocalScale() * (sphere ? sphere->Radius() : 1);
}

} // namespace Lotmark
