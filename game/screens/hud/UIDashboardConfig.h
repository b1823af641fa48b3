#pragma once

#include "game/ui/windows/RectGroup.h"
#include "game/ui/windows/ResourcePathConfig.h"

namespace Lotmark {

// One instrument and its place on the screen.
struct DashboardPanelData {
    std::string dashboardPanelTemplatePath;
    RectGroup rectGroup;
};

struct DashboardProfile {
    std::string key;
    std::vector<DashboardPanelData> panels;
};

// The layouts that the dashboard can have.
class UIDashboardConfig final : public ResourcePathConfig {
    DESCRIBED(UIDashboardConfig)

public:
    static constexpr const char* configKey = "uiDashboard";
    std::string Key() const override { return configKey; }

    std::string dashboardWindowTemplatePath;
    std::vector<DashboardProfile> profiles;

    // The first one for an empty or unknown key; none when there are no profiles.
    const DashboardProfile* DashBoardPanelsFromProfile(std::string_view profileKey) const;
    const DashboardProfile* DashBoardPanelsFromProfile() const; // the player's
};

} // namespace Lotmark
