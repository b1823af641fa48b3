#pragma once

#include "engine/base/Quaternion.h"
#include "game/world/roads/SpawnPoint.h"

namespace TrafficSystem {
class TrafficCarBehaviour;
class TrafficCrossing;
class TrafficLineGroup;
} // namespace TrafficSystem

namespace TrafficSystem::Multiplayer {

class MultiplayerTrafficManager;

// Works out from its pose where on the lanes a car is that another player has driven until now.
class RouteFinder {
public:
    explicit RouteFinder(const MultiplayerTrafficManager& manager) : manager(manager) {}

    [[nodiscard]] bool Attach(TrafficCarBehaviour& car) const; // it drives on; false where it has no route

    static engine::Handle<TrafficCrossing> CrossroadAt(const engine::Vector3& position); // may be none
    // The nearest whose lane runs that way, or else the nearest. None without lanes.
    engine::Ref<SpawnPoint> GetBestSpawnPoint(const engine::Vector3& position,
                                              const engine::Vector3& forward) const;

private:
    struct Place {
        engine::Handle<TrafficLineGroup> lane;
        engine::Ref<TrafficPointData> point;
        int crossroadDirection = -1; // among the lane's next ones, once the car has left it
    };

    Place FindOnCrossroad(const engine::Vector3& position, const engine::Vector3& forward,
                          Direction turn) const;
    Place FindOnLane(const engine::Vector3& position, const engine::Vector3& forward) const;

    const MultiplayerTrafficManager& manager;
};

} // namespace TrafficSystem::Multiplayer
