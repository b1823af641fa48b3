#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark::Garage {

class GarageInfo;

// What buttons and the rest of the game ask of the garage. What needs a hall does nothing without one.
//
//     <call class="Lotmark.Garage.GarageUtils" method="GoToGarageDealer"/>
class GarageUtils {
public:
    static bool IsCarAvailable(std::string_view storeKey); // owned or free; a rental never is
    static bool IsCarForRent(std::string_view storeKey);
    static bool IsCarForRent(); // the one on show

    // From the town.
    static void OpenGarage(const GarageInfo& garage);
    static void OpenGarageOfDrivenCar(); // the first garage for a lent or rented one

    // Within the menu state.
    static void LoadCurrentGarage();
    static void LoadGarageWithScene(std::string_view sceneName);
    static void LoadDealerOf(const GarageInfo& garage);
    static void LoadNextGarage();
    static void LoadPreviousGarage();
    static void UnloadCurrentGarage(); // or its dealer

    // Into the town, in the last selected vehicle.
    static void ReturnToGameFromGarage();
    static void ReturnToGameFromCarDealer();

    static void ShowNexCar();
    static void ShowPrevoiusCar();
    static void ShowCurrentCar();
    static void ShowCurrentCarFromOverview();
    static void GoToGarageDealer();
    static void GoToGarageOverview();
    static void GoToSlotSelect();
    static void ReturnToHallFromCarDealer();

    static void FocusCurrentCar();
    static void UnfocusCurrentCar();
    static void ShowNextCarPart();
    static void ShowPreviousCarPart();
    static void ResetCamera();
    static void MoveCarToCustomizationArea();

    static void BuyCurrentGarageObject();
    static void BuyCurrentGarageObjectDebug();
    static void CraftFocusedGarageObject(const std::string& successSoundKey);
    static void UpgradeFocusedGarageObject();
    // Tells the statistics where the next purchase is made.
    static void SavePurchaseSourceForExponea(const std::string& location);

    // The car will start on the ground there when the next level loads, whatever other placements exist. An
    // object to move is put on the spot.
    using Object = engine::Handle<engine::SceneObject>;
    static Object CreateCarPlacement(const engine::Vector3& position, const engine::Quaternion& rotation,
                                     std::string_view placementSceneName, Object objectToMove = nullptr);
    static Object CreateCarPlacement(const engine::Transform& place, std::string_view placementSceneName,
                                     Object objectToMove = nullptr);
    static Object CreateCarPlacement(bool moveCar);         // before the garage of the last selected vehicle
    static Object CreateCarPlacementFixedPoints();          // before the current garage
    static Object CreateCarPlacementInCurrentCarPosition(); // none without a car
};

} // namespace Lotmark::Garage
