/*
 * Starts the search for installed apps and logs what it reports.
 */
#include "pluginmanager/spare/DiscoverApps.h"

#include "engine/device/Device.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/spare/AppDiscovery.h"

namespace PM {

using namespace engine;

DESCRIBE(DiscoverApps) {
    c.Base<Component>();
}

void DiscoverApps::OnStarted() {
    auto& discovery = Device::Get<partners::AppDiscovery>();
    // Added before Initialize, so that a result raised during that call isn't missed.
    discovery.installedApps.Add(this, &DiscoverApps::InstalledApps);
    discovery.Initialize();
}

void DiscoverApps::InstalledApps(const std::string& found) {
    PMLogger::Info([&] { return "Received appData: " + found; });
}

} // namespace PM
