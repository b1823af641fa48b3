#pragma once

#include "framework/core/services/RunningService.h"
#include "game/flow/levels/LevelLoader.h"

namespace Nembrio::Networking {
class INetworkingView;
}

namespace Lotmark::Multiplayer {

class MultiplayerCarController;
class MultiplayerTrafficCarController;
class MultiplayerTrailer;

// The cars of the room, in the order in which they came. It makes the player's own, and remembers where that
// stood when he has lost the room.
class RoomCars final : public Nembrio::RunningService<RoomCars> {
    DESCRIBED(RoomCars)

public:
    using Object = engine::Handle<engine::SceneObject>;
    using Car = engine::Handle<MultiplayerCarController>;
    using Trailer = engine::Handle<MultiplayerTrailer>;
    using TrafficCar = engine::Handle<MultiplayerTrafficCarController>;

    static std::vector<Car>& Cars() { return Current().cars; }
    static std::vector<Trailer>& Trailers() { return Current().trailers; }
    static std::vector<TrafficCar>& TrafficCars() { return Current().trafficCars; }

    static void RegisterCar(Car car);
    static void UnregisterCar(const MultiplayerCarController& car);
    static void RegisterTrailer(Trailer trailer);
    static void UnregisterTrailer(const MultiplayerTrailer& trailer);
    static void RegisterTrafficCar(TrafficCar car);
    static void UnregisterTrafficCar(const MultiplayerTrafficCarController& car);
    static void SpawnTrailer(int index);

    static Car GetLocalCar();
    static Car GetCarByOwner(int actorID);
    static Car GetCarByView(int viewID);
    static int GetCarCountByOwner(int actorID);
    static Car GetCarWithTrailerByOwner(int actorID);
    static TrafficCar GetTrafficCarById(int viewID);
    static int AvailableTrafficCars(); // inactive, and controlled here

    // Of one that another controls the master is asked, who obeys for a claimable template.
    static void DestroyNetworkObject(Object object);
    static void SendDestroyNetworkObject(Object object);

    // The player's own.
    static Object InstantiatePlayersCar(const std::string& templatePath, const engine::Vector3& position,
                                        const engine::Quaternion& rotation);
    static void DropPlayersCar();
    static void HandleVehicleDestroyed() { Current().hasNetworkedCar = false; }
    static const std::optional<SpawnPlayerData>& ReconnectData() { return Current().reconnectData; }
    static void UpdateReconnectData(const engine::Vector3& position, const engine::Quaternion& rotation);
    static void UpdateReconnectData(const std::string& templatePath);

    // What the room tells.
    static void OnObjectInstantiated(engine::Handle<Nembrio::Networking::INetworkingView> view);
    static void OnOwnershipTransferred(int viewID, int newOwner, int oldOwner);
    static void OnPlayerActivityChanged(int actorID);
    static void TakeOverAbandonedTraffic();

protected:
    void Initialize() override {}
    void Deinitialize() override {}

private:
    static void RegisterOwnCar(Car car);

    std::vector<Car> cars;
    std::vector<Trailer> trailers;
    std::vector<TrafficCar> trafficCars;
    std::optional<SpawnPlayerData> reconnectData; // none before his first car
    bool hasNetworkedCar = false;                 // the gameplay state's vehicle ends with the room
    Object networkedCar;
};

} // namespace Lotmark::Multiplayer
