#include "game/garage/scene/GarageModule.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark::Garage {

DESCRIBE(GarageModule) {
    c.Base<Nembrio::CoreService>();
}

void GarageModule::Initialize() {
    currentGarageIndex =
        Core::Data()->GetProperty<int>("CurrendGarageIndex", 0, Core::Data()->DefaultLocalContainerKey());
    config = Core::Config()->GetDeserializedPropertyTree<GarageConfigNode>(GarageConfigNode::configKey);
}

void GarageModule::Deinitialize() {
    config = nullptr;
    currentGarageIndex = nullptr;
}

} // namespace Lotmark::Garage
