#pragma once

#include "game/common/catalogues/ItemsConfigNode.h"
#include "game/garage/scene/GarageInfo.h"
#include "game/garage/scene/GarageState.h"

namespace Lotmark {
class VehicleInfo;
}

namespace Lotmark::Garage {

// The garages as they are configured, and the vehicles that the player has picked in them. Each app scenario
// saves its own picks.
class GarageConfigNode : public ItemsConfigNode<GarageInfo> {
    DESCRIBED(GarageConfigNode)

public:
    static constexpr std::string_view configKey = "garageConfig";
    std::string Key() const override { return std::string(configKey); }

    GarageAnimationType garageAnimationType = GarageAnimationType::animator;
    std::string defaultSymbolAssetPath; // for a garage without a symbol

    engine::Ref<GarageInfo> GetGarageInfo(std::string_view id) const;

    // These see the current app scenario, and answer none or -1 for what is unknown.
    static List GetItems();
    static engine::Ref<GarageInfo> GetGarageInfoStatic(std::string_view id);
    static engine::Ref<GarageInfo> GetGarageInfoByVehicleId(std::string_view vehicleId);
    static engine::Ref<GarageInfo> GetGarageInfoByVehicleStoreKey(std::string_view storeKey);
    static engine::Ref<engine::Sprite> GetGarageSymbol(std::string_view id);
    static std::vector<engine::Ref<VehicleInfo>> GetGarageVehiclesList(std::string_view garageId);
    static std::vector<std::string> GetGarageVehiclesStrings(std::string_view garageId);
    static std::vector<std::string> GetAllGarageObjectTypes();        // the vehicles that have a garage
    static int GetIndexOfGarageObjectKey(std::string_view vehicleId); // among those of its garage
    static int GetIndexOfGarageObjectStoreKey(std::string_view storeKey);
    // The key of the car that a lesson's stands for.
    static std::string WithoutTutorialMark(std::string_view storeKey);

    static bool HasSelectedVehicle(); // not before the first drive

    // The vehicle that the player drives; never empty.
    std::string LastSelectedVehicle() const;
    void SetLastSelectedVehicle(const std::string& vehicleId); // the garage then shows it too
    engine::Event<const std::string&> LastSelectedVehicleChanged;

    // The vehicle that the garage shows, by its id or by its key in the store.
    std::string CurrentGarageObjectType() const;
    void SetCurrentGarageObjectType(const std::string& vehicleId);
    std::string CurrentGarageObjectStoreType() const;
    void SetCurrentGarageObjectStoreType(std::string_view storeKey); // an unknown key changes nothing
    engine::Event<const std::string&> CurrentGarageObjectTypeChanged;
};

} // namespace Lotmark::Garage
