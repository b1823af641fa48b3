/*
 * Reminds a player whose tow hook is empty, either as his vehicle enters the trigger or, with a
 * reach other than 0, frame by frame from where this object lies as seen from the vehicle. Both
 * paths ask IsHookEmpty, which is false without a vehicle or a hook.
 */
#include "game/missions/zones/TowReminder.h"

#include "engine/physics/Collider.h"
#include "game/common/Moment.h"
#include "game/missions/finish/DriverHints.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/towing/TowController.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TowReminder) {
    c.Base<Component>().FIELD(text).FIELD(reach);
}

bool TowReminder::IsHookEmpty() {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    Handle<Kordyn::TowController> hook = vehicle ? vehicle->GetBelow<Kordyn::TowController>() : nullptr;
    return hook && !hook->IsHooked();
}

void TowReminder::OnFrame() {
    constexpr float beside = 25, longestDetour = 2; // metres, seconds
    if (reach == 0 || !Moment::PlayerDrives() || !IsHookEmpty()) return;
    const Vector3 way = PlayersCar::Vehicle()->Transform().ToLocal(Transform().Position());
    const float length = way.Length();
    // The exchange stores this frame's distance while handing back the last one. A single frame
    // without growth, or within 25 m, starts the count again from 0.
    const bool isLeaving = length > std::exchange(distance, length) && length > beside;
    leavingFor = isLeaving ? leavingFor + FrameTime() : 0;
    // In the vehicle's own axes a negative z is behind it: with a reach of 40, an object at z =
    // -41 brings the reminder at once.
    if (way.z < -reach || leavingFor > longestDetour) DriverHints::Remind("WindowPopupOrange", text);
}

void TowReminder::OnTriggerEnter(Handle<Collider> other) {
    // With no player's vehicle, a collider outside any vehicle would match as null against null;
    // IsHookEmpty then stops it.
    const bool isPlayer = other && other->GetAbove<CompoundVehicle>() == PlayersCar::Vehicle();
    if (isPlayer && IsHookEmpty()) DriverHints::Remind("WindowPopupOrange", text);
}

} // namespace Lotmark
