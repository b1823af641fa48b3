/*
 * Fills and empties the two static lists of promoted games. Entries are appended in the order of
 * the calls, neither sorted by priority nor checked for duplicates, so a new list needs
 * ClearMGAppList() first.
 */
#include "pluginmanager/crosspromo/PMMGAppList.h"

namespace PM {

void PMMGAppList::ClearMGAppList() {
    mgAppList.clear();
    mgBannerList.clear();
}

void PMMGAppList::AddMGApp(const std::string& appId, int priority, const std::string& title,
                           const std::string& text, float rating, const std::string& link) {
    mgAppList.push_back({appId, II_PREFIX + appId, priority, title, text, rating, link});
}

void PMMGAppList::AddMGBanner(const std::string& appId, int priority, float rating, const std::string& link) {
    mgBannerList.push_back({appId, IB_PREFIX + appId, priority, "", "", rating, link});
}

} // namespace PM
