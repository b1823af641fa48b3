#include "pluginmanager/common/Surroundings.h"

#include "engine/net/Network.h"
#include "pluginmanager/common/Web.h"
#include "pluginmanager/config/RemoteConfig.h"

namespace PM {

using namespace engine;

bool Surroundings::IsOnline() {
    if (pretendedOnline) return *pretendedOnline;
    return Web::IsContent(RemoteConfig::XmlUrl()) || network.IsConnected();
}

} // namespace PM
