#pragma once

#include "game/world/roads/TrafficPointData.h"

namespace TrafficSystem {

enum class SpawnType { Certain, Optional };
enum class PreferedVehicle { Random, Defined };

// Where a traffic manager may put somebody onto a route.
class SpawnPoint : public engine::Described {
    DESCRIBED(SpawnPoint)

public:
    int pointId = 0; // in the first lane of the route
    TrafficSystem::SpawnType spawnType = TrafficSystem::SpawnType::Certain;
    int vehicleType = 0;
    TrafficSystem::PreferedVehicle preferedVehicle = TrafficSystem::PreferedVehicle::Random;

    // Known once the routes are resolved.
    engine::Ref<TrafficPointData> data;
    int routeId = 0;

    const engine::Vector3& Position() const { return data->cachedGlobalPosition; }
};

} // namespace TrafficSystem
