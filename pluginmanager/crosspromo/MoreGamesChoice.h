#pragma once

#include "pluginmanager/crosspromo/PMMGAppList.h"

namespace PM {

// Which games the window "More games" lists now, and in which order. The configuration decides, and what is
// installed.
class MoreGamesChoice {
public:
    static std::vector<PMMGAppInfo> Apps();
    static std::vector<PMMGAppInfo> Banners();

    static bool ShowsInstalledApps();
    static bool ShowsBannersOfInstalledApps();
};

} // namespace PM
