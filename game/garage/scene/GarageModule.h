#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/core/services/RunningService.h"
#include "game/garage/scene/GarageConfigNode.h"

namespace Lotmark::Garage {

class GarageObject;

// Knows in which garage the player is and what he has picked: GarageModule::Config()->LastSelectedVehicle().
class GarageModule : public Nembrio::RunningService<GarageModule> {
    DESCRIBED(GarageModule)

public:
    static const engine::Ref<GarageConfigNode>& Config() { return Current().config; }
    engine::Ref<Nembrio::SmartProperty<int>> currentGarageIndex; // in GarageConfigNode::GetItems

    inline static engine::Event<> GarageModuleInitialized;
    inline static engine::Event<engine::Handle<GarageObject>> GarageObjectChanged; // another is on show

    // None for an unknown garage or vehicle.
    static engine::Ref<GarageInfo> GetGarageInfo(std::string_view key);
    static engine::Ref<GarageInfo> GetGarageInfoByVehicleStoreKey(std::string_view storeKey);

    // A saved index that names no garage becomes that of the first.
    static engine::Ref<GarageInfo> CurrentGarage();
    static std::string CurrentGarageProfile() { return CurrentGarage()->id; }
    static std::string CurrentGarageSceneName() { return CurrentGarage()->garageSceneName; }
    static std::string CurrentCarDealerSceneName() { return CurrentGarage()->carDealerSceneName; }
    static void SetCurrentGarageScene(std::string_view sceneName); // an unknown one changes nothing

    // Each makes the neighbouring garage with cars the current one.
    static std::string NextGarageSceneName() { return StepToGarage(1); }
    static std::string PreviousGarageSceneName() { return StepToGarage(-1); }

    void HandleCurrentGarageObjectChanged(const std::string& type);
    void GarageObjectType_ValueChanged(const std::string& type); // nothing if it is the list's current one

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    engine::Ref<GarageConfigNode> config;

    static std::string StepToGarage(int step);
};

} // namespace Lotmark::Garage
