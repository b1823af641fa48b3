/*
 * Turns level events, the player's choices and a check on every host update into calls on
 * TrafficGPS. It keeps two targets: lastTarget for the guidance of the moment, and
 * LastTargetInLobby, a stored property. Changes of lastTarget go through SetLastTarget, which
 * resets wasAway and raises TargetChanged. Initialize must come first, since it makes trafficGPS
 * and the property that the other methods use without a check.
 */
#include "game/world/gps/GPSManager.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/missions/model/LevelSettings.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/gps/GPSPlayerCar.h"
#include "game/world/gps/TrafficGPS.h"

namespace Lotmark::GPS {

using namespace engine;

DESCRIBE(GPSManager) {
    c.Base<Described>();
}

void GPSManager::Initialize() {
    instance = this;
    trafficGPS = Make<TrafficSystem::GPS::TrafficGPS>();
    trafficGPS->Initialize();
    LastTargetInLobby = Core::Data()->GetProperty<Vector3>("GPSLastSelectedTarget", Vector3());
    GameplayEvents::LevelLoaded.Add(this, &GPSManager::OnLevelLoaded);
    GameplayEvents::LevelUnloaded.Add(this, &GPSManager::OnLevelUnloaded);
    GameplayEvents::VehicleLoaded.Add(this, &GPSManager::OnVehicleLoaded);
    forgettingTarget = GameplayEvents::GameFinished.Add([this] { LastTargetInLobby->SetValue({}); });
    watchingArrival = Core::TarselHost()->Update.Add({this, &GPSManager::EndAtTarget});
}

void GPSManager::Deinitialize() {
    GameplayEvents::LevelLoaded.Remove(this, &GPSManager::OnLevelLoaded);
    GameplayEvents::LevelUnloaded.Remove(this, &GPSManager::OnLevelUnloaded);
    GameplayEvents::VehicleLoaded.Remove(this, &GPSManager::OnVehicleLoaded);
    forgettingTarget.End();
    watchingArrival.End();
    trafficGPS->Deinitialize();
}

bool GPSManager::IsGuidingTo(const Vector3& target) const {
    return lastTarget && Approximately(*lastTarget, target);
}

bool GPSManager::HandleTargetGone(const Vector3& target) {
    // Asked before EndGuidance, which clears lastTarget and with it the answer.
    const bool wasOnHisWay = Moment::isCarReady && IsGuidingTo(target);
    if (wasOnHisWay) EndGuidance();
    return wasOnHisWay;
}

// Or the way would lead him back when he drives on. Who stands at a target from the start hasn't come for it
// yet, and who rushes past has missed it.
void GPSManager::EndAtTarget() {
    constexpr float arrival = 8, away = 20; // metres
    constexpr float slow = 4;               // metres per second
    if (!lastTarget || !Moment::isOpenWorld || Moment::IsLesson()) return;
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (!vehicle) return;
    float distance = Distance(vehicle->Transform().Position(), *lastTarget);
    // Once true, it stays so until the target changes. A target set 5 m away can't end the
    // guidance at once; after he has been 21 m off, coming back to 7 m at 3 m/s ends it.
    wasAway |= distance > away;
    if (wasAway && distance < arrival && vehicle->Velocity() < slow) EndGuidance();
}

void GPSManager::EndGuidance() {
    Deactivate();
    // In a lesson the saved target stays, because GuideInLobby takes it up again.
    if (!Moment::IsLesson()) LastTargetInLobby->SetValue({});
    // Raised last, so that listeners find the guidance already ended.
    EndedByItself.Raise();
}

void GPSManager::SetVisible(bool visible) {
    trafficGPS->SetDrawPath(visible);
}

bool GPSManager::ActivateGPSToSpecifiedTarget(const Vector3& target, bool visibleFromStart) {
    if (!IsGuidingTo(target)) return GuideTo(target, visibleFromStart);
    Deactivate();
    return false;
}

bool GPSManager::GuideTo(const Vector3& target, bool visibleFromStart) {
    // On failure nothing is changed here: the earlier lastTarget and the saved one stay.
    if (!trafficGPS->GuideToTargetPoint(target)) return false;
    SetVisible(visibleFromStart);
    // Saved before SetLastTarget, so that listeners to TargetChanged already find the new value in
    // the property.
    if (Moment::isOpenWorld) LastTargetInLobby->SetValue(target);
    SetLastTarget(target);
    GPSTargetSet.Raise();
    return true;
}

void GPSManager::ActivateGPSThroughWaypoints(bool visibleFromStart) {
    if (!trafficGPS->GuideToWaypoint()) return Deactivate();
    SetVisible(visibleFromStart);
    // Waypoints have no single target, so EndAtTarget and IsGuidingTo have nothing to compare
    // with.
    SetLastTarget(std::nullopt);
}

void GPSManager::Deactivate() {
    SetVisible(false);
    trafficGPS->Deactivate();
    SetLastTarget(std::nullopt);
}

void GPSManager::SetLastTarget(const std::optional<Vector3>& target) {
    // The new target is stored first and then compared with the old one. Setting the same target
    // again neither raises the event nor resets wasAway.
    if (std::exchange(lastTarget, target) == target) return;
    wasAway = false;
    TargetChanged.Raise();
}

void GPSManager::OnLevelLoaded() {
    if (!Moment::isLevelNew) return;
    Moment::isOpenWorld ? GuideInLobby() : GuideInMission();
}

// What the player chose outlasts a level only while he is being taught.
void GPSManager::GuideInLobby() {
    Handle<LevelSettings> settings = LevelSettings::Instance();
    bool hasOwnTarget = settings && settings->enableGPS && settings->gpsTarget != Vector3();
    Vector3 saved = LastTargetInLobby->Value();
    if (saved != Vector3() && Moment::IsLesson())
        GuideTo(saved, true);
    else if (hasOwnTarget && trafficGPS->GuideToTargetPoint(settings->gpsTarget))
        SetVisible(settings->visibleFromStart);
}

void GPSManager::GuideInMission() {
    Handle<LevelSettings> settings = LevelSettings::Instance();
    if (!settings || !settings->enableGPS)
        Deactivate();
    else if (settings->gpsTarget != Vector3())
        GuideTo(settings->gpsTarget, settings->visibleFromStart);
    else
        ActivateGPSThroughWaypoints(settings->visibleFromStart);
    if (!Moment::IsLesson()) LastTargetInLobby->SetValue({});
}

void GPSManager::OnLevelUnloaded() {
    // The saved target stays, for GuideInLobby to read in the next level.
    SetLastTarget(std::nullopt);
}

void GPSManager::OnVehicleLoaded() {
    trafficGPS->AddGPSPlayerCar();
    // AddGPSPlayerCar comes first, as the component looked up here may be the one that it adds.
    if (auto guided = PlayersCar::Vehicle()->Get<TrafficSystem::GPS::GPSPlayerCar>()) guided->OnStopRewind();
}

} // namespace Lotmark::GPS
