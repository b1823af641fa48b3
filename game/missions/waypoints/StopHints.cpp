/*
 * Compares the vehicle's place with the open stops and reminds the driver to pull in or to come
 * back. Check works in the axes of each stop, and CheckForMiss needs the depth of the call before,
 * so its fields carry over from one call to the next. WarnOfMissed uses none of that state and
 * only picks the text.
 */
#include "game/missions/waypoints/StopHints.h"

#include "engine/input/Input.h"
#include "framework/ui/kit/KeyHint.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/waypoints/Waypoint.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

void StopHints::Check(const Open& open, const CompoundVehicle& vehicle, bool mayRewind) {
    constexpr float standing = 0.5f;        // m/s
    constexpr float beside = 6, along = 12; // metres
    for (const auto& point : open) {
        Handle<Waypoint> stop = As<Waypoint>(point);
        if (!stop || !stop->IsStop() || !stop->IsSeen()) continue;
        // In the stop's own axes x runs across it and z along it, positive beyond its centre.
        const Vector3 place =
            stop->Transform().DirectionToLocal(vehicle.Transform().Position() - stop->Center());
        // A sphere has no side to pull in from, so it gets no such hint.
        const bool isBesideBay = !As<SphereWaypoint>(stop) && !stop->IsInsideTrigger() &&
                                 std::abs(place.x) < beside && std::abs(place.z) < along;
        if (isBesideBay && vehicle.Velocity() < standing)
            DriverHints::Remind("WindowPopupOrange", "route.pullIn");
        // While several are open, passing one is no miss yet, and the remembered depth fits only
        // one stop.
        if (open.size() == 1) CheckForMiss(stop, place, mayRewind);
    }
}

void StopHints::CheckForMiss(const Handle<Waypoint>& stop, const Vector3& place, bool mayRewind) {
    constexpr float stillThere = 12;   // metres beyond it; he can back up
    constexpr float nearby = 15;       // metres beside it
    constexpr float longest = 5;       // metres in a frame; who was set elsewhere has missed nothing
    constexpr float onceInTurn = 2.9f; // seconds; another reminder may hold it back so long
    const float step = place.z - std::exchange(lastDepth, place.z);
    const bool isBeyond = place.z >= stillThere && !stop->IsInsideTrigger();
    const bool hasLeft = !std::exchange(wasBeyond, isBeyond) && isBeyond;
    // The depth before belonged to another stop, so the step means nothing. The exchanges above
    // have already stored the values of the new one for the next call.
    if (std::exchange(followed, stop) != stop) return void(tellsFor = 0);
    // From a depth of 11.5 to 12.3 the step is 0.8 and the limit of 12 is crossed, so the reminder
    // starts. Reversing over it gives a negative step and starts none.
    if (hasLeft && step > 0 && step < longest && std::abs(place.x) < nearby) tellsFor = onceInTurn;
    if (tellsFor <= 0) return;
    tellsFor -= FrameTime();
    WarnOfMissed("missedStop", mayRewind);
}

void StopHints::WarnOfMissed(const std::string& text, bool mayRewind) {
    const InputDevice device = input.LastDevice();
    const bool isPointer = device == InputDevice::Mouse || device == InputDevice::Finger;
    std::string key = isPointer ? "◀◀" : Nembrio::UI::KeyHint::NameOf("Rewind", device); // as on its button
    if (!mayRewind) key = "";
    if (key.empty())
        DriverHints::Remind("WindowPopupOrange", text);
    else
        DriverHints::Remind("WindowPopupOrange", text + ".rewind", {key});
}

} // namespace Lotmark
