/*
 * Remembers the trigger whose mission passes the filter and makes its marker the GPS target, at
 * most once between two level preloads. The trigger has to be announced before its marker, since
 * the marker's trigger is compared with the remembered one. When a guidance ends by itself, a
 * routine waits for a while and then activates the GPS towards that trigger. A newly set target or
 * an offered mission calls the wait off.
 */
#include "game/missions/start/NavigationHelper.h"

#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/missions/model/CareerMissionFilter.h"
#include "game/missions/start/MissionNavigationItem.h"
#include "game/missions/start/MissionNavigationPoint.h"
#include "game/missions/start/MissionTrigger.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/gps/GPSManager.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(NavigationHelper) {
    c.Base<Component>();
}

DESCRIBE(VehicleMissionsPointer) {
    c.Base<Component>();
}

void NavigationHelper::OnCreated() {
    GameplayEvents::LevelPreload.Add(this, [this] { gpsTargetSet = false; });
    SelectedMissionController::MissionTriggerEnabled.Add(this, &NavigationHelper::HandleTriggerEnabled);
    MissionNavigationPoint::NavigationItemCreated.Add(this, &NavigationHelper::HandleItemCreated);
    GPS::GPSManager::EndedByItself.Add(this, &NavigationHelper::HandleGuidanceEnded);
    GPS::GPSManager::GPSTargetSet.Add(this, &NavigationHelper::StopLeadingOn);
    SelectedMissionController::MissionChangedEvent.Add(this, [this](const Ref<LotmarkMission>& offered) {
        if (offered) StopLeadingOn();
    });
}

void NavigationHelper::OnEnabled() {
    // A guidance that ended while this was inactive left only the flag, so the wait starts here,
    // from the beginning.
    if (mustLeadOn) leadingOn = Start(LeadOn());
}

void NavigationHelper::HandleGuidanceEnded() {
    mustLeadOn = true;
    if (IsActive()) leadingOn = Start(LeadOn());
}

void NavigationHelper::StopLeadingOn() {
    mustLeadOn = false;
    leadingOn.Stop();
}

void NavigationHelper::HandleTriggerEnabled(Handle<MissionTrigger> trigger) {
    Handle<IMissionFilter> filter = Get<IMissionFilter>();
    if (!filter || filter->IsValid(trigger->AssignedMission())) defaultMissionTrigger = trigger;
}

void NavigationHelper::HandleItemCreated(Handle<MissionTrigger> trigger, Handle<NavigationItem> item) {
    // An item without a trigger has to go first, or it would equal a default that is none as well.
    if (gpsTargetSet || !trigger || trigger != defaultMissionTrigger) return;
    Handle<MissionNavigationItem> marker = As<MissionNavigationItem>(item);
    if (!marker || Moment::IsLesson()) return;
    if (!marker->IsTracked()) marker->SetGPSTarget();
    gpsTargetSet = true;
}

Routine NavigationHelper::LeadOn() {
    constexpr float patience = 5;  // seconds
    constexpr float drivenOn = 30; // metres
    std::optional<Vector3> end;
    for (float waited = 0; waited < patience;) {
        // Yielding comes before the check for a car, so that going without one takes frames and
        // not an endless loop. That time does not count as waited.
        co_await NextFrame();
        Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle(); // he may take another one meanwhile
        if (!vehicle) continue;
        const Vector3 place = vehicle->Transform().Position();
        if (!end) end = place;
        // Measured from the first place seen. Above 6 m/s he covers the 30 metres before the 5
        // seconds are over.
        if (Distance(place, *end) > drivenOn) break;
        waited += FrameTime();
    }
    // Cleared before the offer is checked, so that the next OnEnabled does not start a second wait
    // even if nothing can be pointed at.
    mustLeadOn = false;
    Handle<GPS::GPSManager> gps = GPS::GPSManager::Instance();
    const bool isOffered = defaultMissionTrigger && defaultMissionTrigger->Enabled();
    if (gps && isOffered && Moment::isOpenWorld && !Moment::IsLesson())
        gps->ActivateGPSToSpecifiedTarget(defaultMissionTrigger->Transform().Position(), true);
}

} // namespace Lotmark
