/*
 * Describes the dashboard's layouts and picks one by its key. The overload without a key reads the
 * selected profile from the dashboard window and passes it to the other one.
 */
#include "game/screens/hud/UIDashboardConfig.h"

#include "framework/core/logging/Log.h"
#include "game/screens/hud/DashboardWindow.h"

namespace Lotmark {

DESCRIBE(DashboardPanelData) {
    c.FIELD(dashboardPanelTemplatePath).FIELD(rectGroup);
}

DESCRIBE(DashboardProfile) {
    c.FIELD(key).FIELD(panels);
}

DESCRIBE(UIDashboardConfig) {
    c.Base<ResourcePathConfig>().FIELD(dashboardWindowTemplatePath).FIELD(profiles);
}

const DashboardProfile* UIDashboardConfig::DashBoardPanelsFromProfile(std::string_view profileKey) const {
    // front() below needs at least one profile.
    if (profiles.empty()) {
        Nembrio::Log::Error("[UIDashboard] No profiles found! Add to config");
        return nullptr;
    }
    auto found = std::ranges::find(profiles, profileKey, &DashboardProfile::key);
    // The pointer leads into the vector, so it holds only until profiles is changed. Of two
    // profiles with the same key, the first one wins.
    if (found != profiles.end()) return &*found;
    if (!profileKey.empty())
        Nembrio::Log::WarningFormat("[UIDashboard] Profile {0} not found. Using first", profileKey);
    return &profiles.front();
}

const DashboardProfile* UIDashboardConfig::DashBoardPanelsFromProfile() const {
    return DashBoardPanelsFromProfile(DashboardWindow::SelectedProfile()->Value());
}

} // namespace Lotmark
