/*
 * Builds the dashboard from the selected profile and keeps its panels in step with it. Init loads
 * and registers the window, then fills it with one panel per entry of the profile. A change of
 * profile tears all that down and runs Init again, while a new config only moves the panels that
 * are there.
 */
#include "game/screens/hud/DashboardWindow.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IUIService.h"
#include "game/screens/hud/DashboardPanel.h"
#include "game/ui/windows/TemplateLoader.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DashboardWindow) {
    c.Base<Nembrio::UI::HudWindow>();
}

Ref<Nembrio::SmartProperty<std::string>> DashboardWindow::SelectedProfile() {
    return Core::Data()->GetProperty<std::string>("selectedDashboardProfileKey");
}

Handle<DashboardWindow> DashboardWindow::Init() {
    // Comes before the early returns, so that a later change of profile is heard even if no window
    // could be built now. DeInit ends it and the next Init renews it.
    followingProfile =
        SelectedProfile()->ValueChanged.Add([](const std::string&) { HandleProfileChanged(); });
    if (auto existing = Core::UI()->GetWindow<DashboardWindow>(dashBoardWindowKey)) return existing;

    auto settings = Core::Config()->GetDeserializedPropertyTree<UIDashboardConfig>(dashBoardWindowKey);
    if (!settings) return nullptr;
    auto window = As<DashboardWindow>(
        Core::UI()->LoadAndRegisterWindow(settings->dashboardWindowTemplatePath, dashBoardWindowKey));
    if (!window) return nullptr;
    window->config = settings;
    window->OnInitialized(settings->DashBoardPanelsFromProfile());
    return window;
}

void DashboardWindow::DeInit() {
    followingProfile.End();
    if (auto window = Core::UI()->GetWindow(dashBoardWindowKey))
        Core::UI()->UnloadAndUnregisterWindow(window);
}

void DashboardWindow::HandleProfileChanged() {
    DeInit();
    // New panels wait for the next level to load; starting them here lets them work in the level
    // that is already running.
    if (Handle<DashboardWindow> window = Init()) window->StartTracking();
}

// The panels sleep with the window until one of them shows it, so they can't begin to listen by themselves.
void DashboardWindow::OnInitialized(const DashboardProfile* profile) {
    for (std::size_t i = 0; profile && i < profile->panels.size(); ++i) {
        const DashboardPanelData& data = profile->panels[i];
        auto panel = TemplateLoader::LoadObject<DashboardPanel>(data.dashboardPanelTemplatePath, &Object());
        // A panel that failed to load still takes its place, because Reposition matches panels and
        // profile entries by index.
        panels.push_back(panel);
        if (!panel) continue;
        panel->rectGroup = data.rectGroup;
        panel->Object().SetLayer(Object().Layer(), true);
        panel->Transform().SetLocalScale({1, 1, 1});
        panel->TrackFromNextLevel();
    }
    Initialized.Raise();
}

void DashboardWindow::UpdateConfig(Ref<UIDashboardConfig> newConfig) {
    config = std::move(newConfig);
    Reposition();
}

void DashboardWindow::Reposition() {
    const DashboardProfile* profile = config->DashBoardPanelsFromProfile();
    // The new config may list more or fewer panels: with 5 panels and 3 entries, the last two stay
    // where they are.
    for (std::size_t i = 0; profile && i < std::min(panels.size(), profile->panels.size()); ++i) {
        if (!panels[i]) continue;
        panels[i]->rectGroup = profile->panels[i].rectGroup;
        panels[i]->PositionAndShow();
    }
}

void DashboardWindow::StartTracking() {
    for (const Handle<DashboardPanel>& panel : panels) {
        if (panel) panel->StartTracking();
    }
}

} // namespace Lotmark
