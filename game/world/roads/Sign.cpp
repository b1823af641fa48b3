/*
 * Judges how the player passes a stop or no-entry sign, as a small state machine. The line
 * triggers call the virtual line methods, which change the state through SetState and raise a
 * static event with the sign's class on a violation or on obedience. SignStop also watches the
 * player's speed on each host update while the state is PlayerInZone. A loaded vehicle puts the
 * sign back to PlayerOutsideZone.
 */
#include "game/world/roads/Sign.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/rewind/recorders/SignStateRecorder.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/traffic/BaseTrafficManager.h"

namespace TrafficSystem {

using namespace engine;

using Nembrio::Log;

DESCRIBE(SignState) {
    c.VALUE(PlayerOutsideZone).VALUE(PlayerInZone).VALUE(PlayerStoppedInZone).VALUE(PlayerInZoneRed);
}
DESCRIBE(Sign) {
    c.Base<Component>();
}
DESCRIBE(SignStop) {
    c.Base<Sign>();
}
DESCRIBE(SignNoEntry) {
    c.Base<Sign>();
}

void Sign::OnCreated() {
    Object().GetOrAdd<Lotmark::SignStateRecorder>();
    restarting = Lotmark::GameplayEvents::VehicleLoaded.Add({this, &Sign::Restart});
}

void Sign::SetState(SignState newState) {
    state = newState;
    Log::InfoFormat("<color=olive> SignStateChanged {0}</color>",
                    ClassOf<SignState>().FindMember(int(state))->name);
    // Comes after the new state is stored, because SignStop reads State() in its override.
    OnSignStateChanged();
}

// Who comes the other way has no sign before him, and who backs in comes out of the junction.
void Sign::OnStartLineEnter() {
    Handle<Lotmark::CompoundVehicle> player = BaseTrafficManager::PlayersVehicle();
    if (!player) return;
    const Vector3 ahead = player->Transform().Forward();
    const bool backsIn = Dot(player->Body()->Velocity(), ahead) < 0;
    // The product is 1 along the sign's z, 0 across it and -1 head-on, so only a car within about
    // 45 degrees of head-on is ignored.
    if (!backsIn && Dot(ahead, Transform().Forward()) > -0.7f) SetState(SignState::PlayerInZone);
}

void Sign::OnSignViolation() {
    Log::InfoFormat("<color=olive> {0} SignViolaton</color>", GetClass().ShortName());
    SignViolation.Raise(GetClass());
}

void Sign::OnSignObedience() {
    Log::InfoFormat("<color=olive> {0} SignObedience</color>", GetClass().ShortName());
    SignObedience.Raise(GetClass());
}

void SignStop::OnStartLineEnter() {
    // Past the end line the case is closed: entering the zone again starts no new judgement until
    // a restart.
    if (State() != SignState::PlayerInZoneRed) Sign::OnStartLineEnter();
}

void SignStop::OnEndLineEnter() {
    // PlayerStoppedInZone passes without a violation, and so does somebody who was never counted
    // as entering.
    if (State() == SignState::PlayerInZone) OnSignViolation();
    SetState(SignState::PlayerInZoneRed);
}

void SignStop::OnSignStateChanged() {
    // Ending the old subscription first keeps the check from running twice or outliving
    // PlayerInZone.
    checking.End();
    if (State() == SignState::PlayerInZone)
        checking = Core::TarselHost()->Update.Add({this, &SignStop::CheckStop});
}

// Under a window or the map the car stands without his doing. The body has its speed back at once, before the
// vehicle knows.
void SignStop::CheckStop() {
    if (!Lotmark::Moment::IsAtWheel()) return;
    Handle<Lotmark::CompoundVehicle> player = BaseTrafficManager::PlayersVehicle();
    if (!player) return;
    // Speed along the car's own axis, so sliding sideways doesn't count as driving.
    float speed = Dot(player->Body()->Velocity(), player->Transform().Forward());
    if (std::abs(speed) >= 0.1f) return;
    // Changing the state also ends this check, so obedience is raised once for each stop.
    SetState(SignState::PlayerStoppedInZone);
    OnSignObedience();
}

void SignNoEntry::OnEndLineEnter() {
    if (State() == SignState::PlayerInZone) OnSignViolation();
    // Back to the start state, so a second violation needs a new entry over the start line.
    Restart();
}

} // namespace TrafficSystem
