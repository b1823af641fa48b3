/*
 * Works on copies of the lists in PMMGAppList, so these stay as they were read. The running game
 * is dropped, and remote parameters decide whether installed games stay and how many entries are
 * left. Smaller priorities come first, though for the games being installed or not weighs more.
 */
#include "pluginmanager/crosspromo/MoreGamesChoice.h"

#include "engine/base/Number.h"
#include "pluginmanager/api/PluginManager.h"

#include <algorithm>

namespace PM {

using namespace engine;

namespace {

// A text that is no such value counts as false.
bool IsOn(std::string_view key, bool otherwise) {
    std::string text = PluginManager::GetRemoteParameter(key);
    return text.empty() ? otherwise : ParseBool(text).value_or(false);
}

void DropThisGame(std::vector<PMMGAppInfo>& apps) {
    std::string own = PluginManager::GetLocalParameter("appId");
    std::erase_if(apps, [&](const PMMGAppInfo& app) { return app.appId == own; });
}

bool IsInstalled(const PMMGAppInfo& app) {
    return PluginManager::AppIsInstalled(app.appId);
}

} // namespace

bool MoreGamesChoice::ShowsInstalledApps() {
    return IsOn("PM_MG_SHOW_INSTALLED_APPS", true);
}

bool MoreGamesChoice::ShowsBannersOfInstalledApps() {
    return IsOn("PM_SHOW_BANNERS_INSTALLED_APPS", false);
}

std::vector<PMMGAppInfo> MoreGamesChoice::Apps() {
    std::vector<PMMGAppInfo> apps = PMMGAppList::mgAppList;
    DropThisGame(apps);
    std::ranges::stable_sort(apps, {}, &PMMGAppInfo::priority);
    bool newOnesFirst = IsOn("PM_MG_SHOW_NOT_INSTALLED_APPS_FIRST", true);
    if (!ShowsInstalledApps()) {
        std::erase_if(apps, IsInstalled);
    } else {
        // Stable, so both groups keep their order by priority. With newOnesFirst the games that
        // are not installed pass the test and go to the front; without it the installed ones do.
        std::ranges::stable_partition(
            apps, [&](const PMMGAppInfo& app) { return IsInstalled(app) != newOnesFirst; });
    }
    int most = ParseInt(PluginManager::GetRemoteParameter("PM_MG_MAX_APPS")).value_or(-1);
    // Cut after sorting, so the last games go. A limit that is 0, negative or no number leaves the
    // list whole.
    if (most >= 1 && std::size_t(most) < apps.size()) apps.resize(std::size_t(most));
    return apps;
}

std::vector<PMMGAppInfo> MoreGamesChoice::Banners() {
    std::vector<PMMGAppInfo> banners = PMMGAppList::mgBannerList;
    DropThisGame(banners);
    if (!ShowsBannersOfInstalledApps()) std::erase_if(banners, IsInstalled);
    std::string limit = PluginManager::GetRemoteParameter("PM_MG_MAX_BANNERS");
    // Unlike for the games, 0 or a text that is no number leaves no banner; a missing or negative
    // limit leaves all.
    int most = limit.empty() ? -1 : ParseInt(limit).value_or(0);
    if (most >= 0 && std::size_t(most) < banners.size()) banners.resize(std::size_t(most));
    std::ranges::stable_sort(banners, {}, &PMMGAppInfo::priority);
    return banners;
}

} // namespace PM
