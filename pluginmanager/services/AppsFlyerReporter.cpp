/*
 * Leads the player to a promoted game, either by a link that counts the click or directly to its
 * store page. IsReported chooses between them from the parameters; the link is opened by a routine
 * that first waits for the device's ids, while the store page is asked for at once.
 */
#include "pluginmanager/services/AppsFlyerReporter.h"

#include "engine/base/PercentEncoding.h"
#include "engine/base/Text.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/services/KnownIds.h"

namespace PM {

using namespace engine;

namespace {

constexpr const char* linkAddress = "APPS_FLAYER_URL"; // where clicks are counted; empty: nowhere

// A missing id is sent as "0", so the parameter in the link is never left empty.
std::string OrZero(const std::string& id) {
    return id.empty() ? "0" : PercentEncode(id);
}

} // namespace

void AppsFlyerReporter::OpenStoreAndReport(const std::string& appId, const std::string& source,
                                           const std::string& type, const std::string& oldType) {
    if (IsReported(appId))
        Start(OpenLink(appId, source, type));
    else
        OpenStorePage(appId, oldType);
}

// In some countries, and of some games.
bool AppsFlyerReporter::IsReported(const std::string& appId) {
    if (appId.empty() || PluginManager::GetLocalParameter(linkAddress).empty()) return false;
    std::string countries = PluginManager::GetParameter("APPS_FLAYER_COUNTRIES");
    // The country is looked for anywhere within the parameter's text, while the app ids below must
    // match a whole part of the list.
    if (countries != "ALL" && !Contains(countries, PluginManager::GetDeviceLocalization())) return false;
    // Without the list, every app counts in the countries that passed.
    if (!EqualsIgnoringCase(PluginManager::GetParameter("APPS_FLAYER_USE_APP_LIST"), "TRUE")) return true;
    std::vector<std::string> apps = Split(PluginManager::GetParameter("APPS_FLAYER_APPS"), ";");
    return std::ranges::find(apps, appId) != apps.end();
}

// The texts are taken by value because the routine goes on after a wait, when the caller's own may
// be gone.
Routine AppsFlyerReporter::OpenLink(std::string appId, std::string source, std::string type) {
    KnownIds ids = co_await KnownIds::Ask();
    // The app id follows the configured address directly, so that address must end where the id
    // belongs and bring no query of its own.
    std::string address = PluginManager::GetLocalParameter(linkAddress) + PercentEncode(appId) +
                          "?pid=" + PercentEncode(source) + "&c=" + PercentEncode(type) +
                          "&af_siteid=" + PercentEncode(PluginManager::GetParameter("appId")) +
                          "&idfa=" + OrZero(ids.advertising) + "&idfv=" + OrZero(ids.device);
    Device::Get<Apps>().OpenAddress(address);
}

void AppsFlyerReporter::OpenStorePage(const std::string& appId, const std::string& campaign) {
    if (appId.empty())
        return PMLogger::Info(
            "[Olvex More Games] Was about to show app in the store, but the app id is null!");
    PluginManager::DisplayAppInStore(appId, campaign, PluginManager::GetLocalParameter("appId"));
}

} // namespace PM
