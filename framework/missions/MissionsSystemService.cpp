/*
 * Reads which data container missions are saved in and reports whether it can be used. Initialize
 * loads the configuration node, asks the data service for the container and hands the answer to
 * its callback; other code then gets the name from DataContainerKey.
 */
#include "framework/missions/MissionsSystemService.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(MissionsSystemConfig) {
    c.Base<Config::ConfigNode>().FIELD(dataContainerKey);
}
DESCRIBE(MissionsSystemModule) {}
DESCRIBE(MissionsSystemService) {
    // Initialize asks the data service for the container, so that service has to come first.
    c.Base<AsyncCoreService, MissionsSystemModule>().With(RequiredServices{ClassOf<Data::IDataService>()});
}

void MissionsSystemService::Initialize(std::function<void(bool)> onFinished) {
    config =
        Core::Config()->GetDeserializedPropertyTree<MissionsSystemConfig>(MissionsSystemConfig::DefaultKey);
    // The configuration must be loaded by now, since DataContainerKey answers from it. An empty
    // name counts as no container and the data service isn't asked.
    bool hasContainer = !DataContainerKey().empty() && Core::Data()->IsContainerAvailable(DataContainerKey());
    if (!hasContainer) {
        Log::ErrorFormat(
            "{0} requires proper data container. Setup key to the missions data container in the {1}.",
            GetClass().ShortName(), config->GetClass().ShortName());
    }
    onFinished(hasContainer);
}

void MissionsSystemService::Deinitialize(std::function<void()> onDone) {
    // From here on DataContainerKey answers with an empty name.
    config = nullptr;
    onDone();
}

} // namespace Nembrio::Missions
