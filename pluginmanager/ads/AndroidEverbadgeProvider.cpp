/*
 * Opens a page of more games in the browser, at an address made of a local parameter, the game's
 * id and its name. Initialize has to come first, since it stores the id.
 */
#include "pluginmanager/ads/AndroidEverbadgeProvider.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/scene/Routine.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

DESCRIBE(AndroidEverbadgeProvider) {
    c.Base<IProvider>();
}

void AndroidEverbadgeProvider::Initialize(Handle<SceneObject> parent, const Texts& ids) {
    PMLogger::Info("Start Everbadge Initialization");
    PlaceBelow(parent);
    if (!ids.empty()) everbadgeId = ids.front();
    PMLogger::Info("Finish Everbadge Initialization");
}

// Real time, since the game may stand still behind the browser.
bool AndroidEverbadgeProvider::ShowMoreGames(const std::string&) {
    std::string service = PluginManager::GetLocalParameter("Everbadge_url");
    if (service.empty()) return false;
    FalseBackFromBackgroundEvent.Raise();
    // With the service "S/", the id "7" and the name "town" this gives "S/7?source=town".
    std::string address = service + everbadgeId + "?source=" + PluginManager::GetLocalParameter("app_name");
    if (!Device::Get<Apps>().OpenAddress(address)) return false;
    PMLogger::Info("EVERBADGE");
    // The end is told 0.2 seconds after the opening, without waiting for the player's return. A
    // call that returned false tells none.
    AfterReal(0.2, Delegate<void()>(this, [this] { EndOfAdEvent.Raise(); }));
    return true;
}

} // namespace PM
