#pragma once

#include "engine/base/OnlyOne.h"
#include "game/world/traffic/CarTrafficManager.h"

namespace Lotmark::Multiplayer {
class MultiplayerCarController;
class MultiplayerTrafficCarController;
} // namespace Lotmark::Multiplayer

namespace TrafficSystem::Multiplayer {

// The cars that a room shares. The master makes them, and a queue puts those that are wanted elsewhere back
// onto the lanes near a player. Either the master drives them all, or each goes to the player who has the
// fewest. It knows nothing of levels, and its lists hold only the cars that are driven here.
class MultiplayerTrafficManager final : public CarTrafficManager,
                                        public engine::OnlyOne<MultiplayerTrafficManager> {
    DESCRIBED(MultiplayerTrafficManager)

public:
    using Car = Lotmark::Multiplayer::MultiplayerTrafficCarController;
    using RoomCar = engine::Handle<Lotmark::Multiplayer::MultiplayerCarController>;

    static constexpr engine::Vector3 poolPlace = {0, -100, 0}; // of the cars that are off the road

    MultiplayerTrafficManager() : CarTrafficManager("CarTrafficMultiplayer") {}
    bool Initialize() override;
    void Deinitialize() override; // tells the room nothing: there the cars drive on

    void Enlist(Car& car); // it is driven here from now on
    void Dismiss(Car& car);
    void Queue(Car& car);   // unless it is queued
    void Receive(Car& car); // the room has given it to this player

    // A free place near the target, or else near the player with the least traffic around him. May be none.
    engine::Ref<SpawnPoint> GetSpawnPoint(RoomCar target);
    RoomCar GetTransformForSpawnPoints() const;
    RoomCar GetTransformForTarget(int currentOwner) const; // of the player who owns the fewest
    static int GetTrafficCount(int actorID);               // the master's include the room's

    // All points within ten metres, or further where there are none; the nearest first.
    Points SearchAround(const engine::Vector3& position) const;
    engine::Handle<TrafficLineGroup> LaneOf(const SpawnPoint& point) const;
    engine::Ref<TrafficRoute> FindRoute(const TrafficLineGroup& lane) const; // may be none

    std::span<const engine::Handle<engine::RigidBody>> Players() override; // of the open world
    bool GameStateRecorderIsRewinding() const override { return false; }

private:
    void InitializeGamestateHandlers() override;
    void FindTrafficRouteContainer() override;
    void CollectSpawnPoints() override;
    void AddEnds(const TrafficLineGroup& lane);
    int RouteIdOf(const TrafficLineGroup& lane) const; // -1 without a route
    void CreateEntitiesPool() override;
    engine::Handle<engine::SceneObject> CreateTrafficBehaviourInstance(const std::string& path) override;
    Entity InitializeTrafficBehaviourInstance(engine::SceneObject& entity, int type,
                                              const std::string& prefix) override;
    void SpawnTrafficBehaviours() override;

    void QueueIdleCars();
    engine::Routine WorkQueue();
    bool Serve(Car& car);
    bool HandOver(Car& car);
    bool SpawnBehaviourNearbyTransform(Car& car, RoomCar target);
    bool WaitForPlace(Car& car); // off the road, in the queue; false
    bool IsAtLimit(const Car& wanting) const;
    void GatherCandidates(RoomCar target);
    bool HasRoomOnLane(const SpawnPoint& point) const;

    std::deque<engine::Handle<Car>> spawnQueue;
    std::set<int> toldFailures; // views

    // Kept for their memory.
    std::vector<const engine::Ref<SpawnPoint>*> searchResults;
    std::vector<std::pair<engine::Vector3, float>> takenPlaces; // each with its squared reach
    std::vector<engine::Handle<engine::RigidBody>> players;
};

} // namespace TrafficSystem::Multiplayer
