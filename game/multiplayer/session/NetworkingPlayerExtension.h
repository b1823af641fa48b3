#pragma once

#include "engine/scene/SceneObject.h"
#include "framework/networking/IPlayer.h"

namespace Lotmark {

// What the game knows of a player of the room.
class NetworkingPlayerExtension {
public:
    // None while it has not come.
    static engine::Handle<engine::SceneObject>& Car(const Nembrio::Networking::IPlayer& player) {
        return cars[player.actorID()];
    }
    // The id of the vehicle that he has chosen for a joint mission.
    static std::string& MissionVehicleType(const Nembrio::Networking::IPlayer& player) {
        return vehicleTypes[player.actorID()];
    }

private:
    inline static std::map<int, engine::Handle<engine::SceneObject>> cars;
    inline static std::map<int, std::string> vehicleTypes;
};

} // namespace Lotmark
