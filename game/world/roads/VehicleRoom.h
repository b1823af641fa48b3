#pragma once

#include "engine/base/Box.h"
#include "engine/base/Quaternion.h"

#include <optional>

namespace Lotmark {

class CompoundVehicle;
class VehicleInfo;

// The room that a vehicle takes up, and where it finds that much.
class VehicleRoom {
public:
    struct Spot {
        engine::Vector3 position;
        engine::Quaternion heading;
    };

    explicit VehicleRoom(const VehicleInfo& vehicle);     // with its trailer straight behind
    explicit VehicleRoom(const CompoundVehicle& vehicle); // and with what is on its hook

    bool IsFree(const Spot& spot) const; // of all that stands fast
    // On the nearest lane within so many metres, as that runs, or against it where this is nearer to a given
    // way. Zones that would send the vehicle back are left out, and so is where it has no room, unless it has
    // none anywhere.
    std::optional<Spot> FindOnRoad(const engine::Vector3& place, float range,
                                   const engine::Vector3& way = {}) const;
    // The nearest spot along the same line without traffic. Where there is none, the cars go that stand on
    // this one, unless they belong to a room.
    Spot ClearOfTraffic(const Spot& spot) const;
    // The same spot with both ends of the vehicle on the ground, which may be steep.
    Spot OnGround(const Spot& spot) const;

private:
    bool IsInForbiddenZone(const Spot& spot) const;

    engine::Box bounds; // seen from the vehicle
};

} // namespace Lotmark
