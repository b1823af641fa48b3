#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/ui/windows/HudWindow.h"
#include "game/screens/hud/UIDashboardConfig.h"

namespace Lotmark {

class DashboardPanel;

// The instruments of the player's car, as his profile lays them out. Another profile builds it anew.
class DashboardWindow final : public Nembrio::UI::HudWindow, public IConfigUpdate<UIDashboardConfig> {
    DESCRIBED(DashboardWindow)

public:
    static constexpr const char* dashBoardWindowKey = UIDashboardConfig::configKey;
    inline static engine::Event<> Initialized; // a new window has its panels

    static engine::Ref<Nembrio::SmartProperty<std::string>> SelectedProfile(); // saved
    static engine::Handle<DashboardWindow> Init(); // one that is there stays as it is
    static void DeInit();

    const std::vector<engine::Handle<DashboardPanel>>& Panels() const { return panels; }
    void UpdateConfig(engine::Ref<UIDashboardConfig> newConfig) override;
    void Reposition();
    void StartTracking();

private:
    static void HandleProfileChanged();
    void OnInitialized(const DashboardProfile* profile);

    inline static engine::Subscription followingProfile;
    engine::Ref<UIDashboardConfig> config;
    std::vector<engine::Handle<DashboardPanel>> panels; // as the profile lists them; none for a missing one
};

} // namespace Lotmark
