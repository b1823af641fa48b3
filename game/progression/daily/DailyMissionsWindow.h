#pragma once

#include "framework/ui/windows/StandardWindow.h"

namespace engine {
class Selectable;
}
namespace Nembrio::UI {
class Label;
}

namespace DailyMissions {

class DailyMissionPanel;

// Today's missions and their rewards, and the time until the next ones. The counting begins with this window.
class DailyMissionsWindow final : public Nembrio::UI::StandardWindow {
    DESCRIBED(DailyMissionsWindow)

public:
    static engine::Handle<DailyMissionsWindow> Instance(); // none in a state without it

    engine::Handle<Nembrio::UI::Label> resetTime;
    engine::Handle<DailyMissionPanel> specialMissionPanel;
    std::vector<engine::Handle<DailyMissionPanel>> dailyMissionPanels; // what finds none is not shown
    engine::Handle<engine::Selectable> closeButton;

    void Refresh();

    void OnFrame() override { ShowTimeLeft(); }

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnWillHide() override;

private:
    void DrawList();
    void DrawSpecialPanel();
    void RefreshAndSelect();
    engine::Handle<engine::Selectable> MostUrgentButton() const;
    void ShowTimeLeft();

    int shownSeconds = -1;
    engine::Subscription draws, claims;
};

} // namespace DailyMissions
