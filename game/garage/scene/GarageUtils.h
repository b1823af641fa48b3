#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark::Garage {

class GarageInfo;

// What the rest of the game asks of the garage.
class GarageUtils {
public:
    static bool IsCarAvaible(std::string_view storeKey); // owned or free; a rental never is
    static bool IsCarForRent(std::string_view vehicleId);
    static void ReturnToGameFromCarDealer();                     // with the last selected vehicle
    static void OpenGarage(const GarageInfo& garage);            // from the town
    static void LoadGarageWithScene(std::string_view sceneName); // from another garage

    // The car will start on the ground there when the next level loads, whatever other placements exist. An
    // object to move is put on the spot.
    using Object = engine::Handle<engine::SceneObject>;
    static Object CreateCarPlacement(const engine::Vector3& position, const engine::Quaternion& rotation,
                                     std::string_view placementSceneName, Object objectToMove = nullptr);
    static Object CreateCarPlacement(const engine::Transform& place, std::string_view placementSceneName,
                                     Object objectToMove = nullptr);
    static Object CreateCarPlacementInCurrentCarPosition(); // none without a car
};

} // namespace Lotmark::Garage
