/*
 * Keeps the current garage as a saved index into the configured list, and passes changes of the
 * shown vehicle on to the list of objects in the hall. Reading the current garage goes through
 * CurrentGarage, which first brings the index into range, so a list that has become shorter does
 * no harm. A change of vehicle comes in as an event of the configuration and goes out as
 * GarageObjectChanged once the hall shows it.
 */
#include "game/garage/scene/GarageModule.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "game/garage/cars/GarageObjectList.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageModule) {
    c.Base<Nembrio::CoreService>();
}

Ref<GarageInfo> GarageModule::GetGarageInfo(std::string_view key) {
    return GarageConfigNode::GetGarageInfoStatic(key);
}

Ref<GarageInfo> GarageModule::GetGarageInfoByVehicleStoreKey(std::string_view storeKey) {
    return GarageConfigNode::GetGarageInfoByVehicleStoreKey(storeKey);
}

Ref<GarageInfo> GarageModule::CurrentGarage() {
    GarageConfigNode::List garages = GarageConfigNode::GetItems();
    // Without this, resetting the index to 0 below would still point past the end of an empty
    // list.
    Check(!garages.empty(), "No garage is configured");
    if (Current().currentGarageIndex->Value() < 0 ||
        Current().currentGarageIndex->Value() >= int(garages.size())) {
        Nembrio::Log::Error("Current garage index bigger then garage infos count. Check garage config");
        Current().currentGarageIndex->SetValue(0);
    }
    return garages[Current().currentGarageIndex->Value()];
}

void GarageModule::SetCurrentGarageScene(std::string_view sceneName) {
    GarageConfigNode::List garages = GarageConfigNode::GetItems();
    auto found = std::ranges::find_if(
        garages, [&](const Ref<GarageInfo>& one) { return one->garageSceneName == sceneName; });
    // Where garages share a scene name, the first of them is chosen.
    if (found != garages.end()) Current().currentGarageIndex->SetValue(int(found - garages.begin()));
}

std::string GarageModule::StepToGarage(int step) {
    CurrentGarage(); // repairs the index
    GarageConfigNode::List garages = GarageConfigNode::GetItems();
    int count = int(garages.size()), index = Current().currentGarageIndex->Value();
    for (int tried = 0; tried < count; ++tried) {
        // Adding count keeps the sum from going negative: with three garages, a step of -1 from 0
        // gives (0 + 3 - 1) % 3 = 2. If that garage has no cars, the next try gives 1. The last
        // try comes back to the starting garage, so the loop ends there when no other has cars.
        index = (index + count + step) % count;
        if (!garages[index]->carOrder.empty()) break;
    }
    Current().currentGarageIndex->SetValue(index);
    return garages[index]->garageSceneName;
}

void GarageModule::HandleCurrentGarageObjectChanged(const std::string& type) {
    if (type.empty()) return;
    Handle<GarageObjectList> list = GarageObjectList::Instance();
    // Listeners hear of the change only after the list has managed to show the object. Without a
    // hall, or for a vehicle that it lacks, just the log entry is written.
    if (list && list->TryShowSpecificGarageObject(type))
        return GarageObjectChanged.Raise(list->GetGarageObjectOfGarageObjectType(type));
    Nembrio::Log::InfoFormat("GarageManager: VehicleType was changed outside to \"{0}\" - which is not "
                             "present in GarageVehiclesList",
                             type);
}

void GarageModule::GarageObjectType_ValueChanged(const std::string& type) {
    Handle<GarageObjectList> list = GarageObjectList::Instance();
    Handle<GarageObject> current = list ? list->CurrentGarageObject() : nullptr;
    if (!current || current->GarageObjectType() != type) HandleCurrentGarageObjectChanged(type);
}

void GarageModule::Initialize() {
    // This key names the saved value, so its spelling has to stay for saved garages to be found
    // again.
    currentGarageIndex =
        Core::Data()->GetProperty<int>("CurrendGarageIndex", 0, Core::Data()->DefaultLocalContainerKey());
    config = Core::Config()->GetDeserializedPropertyTree<GarageConfigNode>(GarageConfigNode::configKey);
    GarageModuleInitialized.Raise();
    // Added after the event above, so a vehicle change made by its listeners does not come back
    // through this handler.
    if (config)
        config->CurrentGarageObjectTypeChanged.Add(this, &GarageModule::HandleCurrentGarageObjectChanged);
}

void GarageModule::Deinitialize() {
    if (config)
        config->CurrentGarageObjectTypeChanged.Remove(this, &GarageModule::HandleCurrentGarageObjectChanged);
}

} // namespace Lotmark::Garage
