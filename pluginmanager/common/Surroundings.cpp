/*
 * Opens the way for partners and tells whether their configuration can be reached.
 */
#include "pluginmanager/common/Surroundings.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/net/Network.h"
#include "engine/net/Web.h"
#include "framework/core/config/ConfigTools.h"
#include "pluginmanager/config/PublisherConfig.h"
#include "pluginmanager/partners/SimulatedApps.h"

namespace PM {

using namespace engine;

void Surroundings::Permit() {
    isPermitted = true;
    Nembrio::Config::ConfigTools::laidOver = "Partners/config.json";
    Device::Use<Apps>(partners::SimulatedApps::Get()); // has the store with the promoted games
}

// A set pretendedOnline decides, even when it holds false. Otherwise a configuration address that
// begins with "content:" counts as online before the network is asked.
bool Surroundings::IsOnline() {
    if (pretendedOnline) return *pretendedOnline;
    return Web::IsContent(PublisherConfig::XmlUrl()) || network.IsConnected();
}

} // namespace PM
