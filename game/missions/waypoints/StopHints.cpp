#include "game/missions/waypoints/StopHints.h"

#include "engine/input/Input.h"
#include "framework/ui/kit/KeyHint.h"
#include "game/common/Moment.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/waypoints/Waypoint.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

void StopHints::Check(const Open& open, const CompoundVehicle& vehicle, bool mayRewind) {
    constexpr float standing = 0.5f;        // m/s
    constexpr float beside = 6, along = 12; // metres
    if (Moment::isCountingDown || Moment::isRewinding) return;
    for (const auto& point : open) {
        Handle<Waypoint> stop = As<Waypoint>(point);
        if (!stop || !stop->IsStop() || !stop->IsSeen() || stop->IsInsideTrigger()) continue;
        const Vector3 place =
            stop->Transform().DirectionToLocal(vehicle.Transform().Position() - stop->Center());
        if (std::abs(vehicle.Velocity()) < standing && std::abs(place.x) < beside &&
            std::abs(place.z) < along)
            DriverHints::Remind("default", "route.pullIn");
        if (open.size() == 1) CheckForMiss(stop, place, mayRewind);
    }
}

void StopHints::CheckForMiss(const Handle<Waypoint>& stop, const Vector3& place, bool mayRewind) {
    constexpr float stillThere = 12; // metres beyond it; he can back up
    constexpr float nearby = 15;     // metres beside it
    constexpr float longest = 5;     // metres in a frame; who was set elsewhere has missed nothing
    const float depth = place.z - stillThere, before = std::exchange(lastDepth, depth);
    if (std::exchange(followed, stop) != stop) return;
    if (before < 0 && depth >= 0 && depth - before < longest && std::abs(place.x) < nearby)
        WarnOfMissed("missedStop", mayRewind);
}

void StopHints::WarnOfMissed(const std::string& text, bool mayRewind) {
    std::string key = mayRewind ? Nembrio::UI::KeyHint::NameOf("Rewind", input.LastDevice()) : "";
    if (key.empty())
        DriverHints::Remind("WindowPopupOrange", text);
    else
        DriverHints::Remind("WindowPopupOrange", text + ".rewind", {key});
}

} // namespace Lotmark
