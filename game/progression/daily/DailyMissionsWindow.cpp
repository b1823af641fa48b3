/*
 * Shows the day's missions and rewards in a fixed set of panels, with the time left until the day
 * ends. Creating the window also sets up DailyMissions. While it is shown, a new draw or a claim
 * makes it read the missions and records afresh and fill the panels again, as it keeps no list of
 * its own. After each such redraw the keys are pointed at the button that matters most.
 */
#include "game/progression/daily/DailyMissionsWindow.h"

#include "engine/base/Format.h"
#include "engine/ui/Selectable.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/util/AppTime.h"
#include "game/progression/daily/DailyMissionPanel.h"
#include "game/progression/daily/DailyMissions.h"
#include "game/progression/goals/GoalWindow.h"

namespace DailyMissions {

using namespace engine;
using Lotmark::GoalWindow;

DESCRIBE(DailyMissionsWindow) {
    c.Base<Nembrio::UI::StandardWindow>();
    c.FIELD(resetTime).FIELD(specialMissionPanel).FIELD(dailyMissionPanels).FIELD(closeButton);
}

Handle<DailyMissionsWindow> DailyMissionsWindow::Instance() {
    return Core::UI()->GetWindow<DailyMissionsWindow>();
}

void DailyMissionsWindow::Initialize() {
    StandardWindow::Initialize();
    DailyMissions::InitDailyMissions();
}

void DailyMissionsWindow::OnWillShow() {
    StandardWindow::OnWillShow();
    RefreshAndSelect();
    GoalWindow::SlideIn(*this);
    // Both events can remove the button the keys were on, so they select again as well as redraw.
    // OnWillHide ends both, so a hidden window does not redraw.
    draws = DailyMissions::DailyMissionsReset.Add({this, &DailyMissionsWindow::RefreshAndSelect});
    claims = DailyMissionPanel::RewardClaimed.Add({this, &DailyMissionsWindow::RefreshAndSelect});
}

void DailyMissionsWindow::OnWillHide() {
    StandardWindow::OnWillHide();
    draws.End();
    claims.End();
}

void DailyMissionsWindow::Refresh() {
    ShowTimeLeft();
    DrawSpecialPanel();
    DrawList();
}

void DailyMissionsWindow::RefreshAndSelect() {
    // Has to come first: MostUrgentButton reads which panels and buttons the redraw left active.
    Refresh();
    GoalWindow::PointKeysAt(*this, MostUrgentButton());
}

void DailyMissionsWindow::DrawSpecialPanel() {
    DailyMissions::Missions missions = DailyMissions::GetActiveMissions();
    DailyMissions::Records& records = DailyMissions::RewardsToClaim();
    auto running = std::ranges::find_if(missions, &BaseDailyMission::UseSpecialLabel);
    auto finished = std::ranges::find_if(records, &RewardData::useSpecialLabel);
    specialMissionPanel->Object().SetActive(finished != records.end() || running != missions.end());
    // A finished special mission goes before a running one, and its record keeps the panel even
    // after the claim, until the records are cleared.
    if (finished != records.end()) return specialMissionPanel->Populate(*finished);
    if (running != missions.end()) specialMissionPanel->Populate(*running);
}

// What waits to be claimed, then what runs, then what is over.
void DailyMissionsWindow::DrawList() {
    // Items beyond the number of panels are not shown. With four panels and five items the last is
    // left out, so claimed records, which come last, give way first.
    std::size_t used = 0;
    // Takes a mission or a record; the type of the item chooses the Populate overload.
    auto show = [&](const auto& item) {
        if (used < dailyMissionPanels.size()) dailyMissionPanels[used++]->Populate(item);
    };
    auto showRecords = [&](bool claimed) {
        for (const Ref<RewardData>& record : DailyMissions::RewardsToClaim()) {
            if (record->claimed == claimed && !record->useSpecialLabel) show(record);
        }
    };
    showRecords(false);
    for (const Ref<BaseDailyMission>& mission : DailyMissions::GetActiveMissions()) {
        if (!mission->UseSpecialLabel()) show(mission);
    }
    showRecords(true);
    // Panels without an item are hidden and stay ready for the next redraw.
    for (std::size_t i = 0; i < dailyMissionPanels.size(); ++i)
        dailyMissionPanels[i]->Object().SetActive(i < used);
}

Handle<engine::Selectable> DailyMissionsWindow::MostUrgentButton() const {
    std::vector<Handle<DailyMissionPanel>> panels = Object().GetAllBelow<DailyMissionPanel>(true);
    // The kind of button is the outer loop, so a claim button in the last panel wins over a
    // running mission in the first.
    for (auto kind :
         {&DailyMissionPanel::missionStateButtonClaim, &DailyMissionPanel::missionStateButtonInProgress}) {
        for (const Handle<DailyMissionPanel>& panel : panels) {
            Handle<SceneObject> button = (*panel).*kind;
            // A hidden panel keeps the button state of its last Populate, so the panel itself has
            // to be active too.
            if (panel->Object().IsActiveSelf() && button->IsActiveSelf())
                return button->Get<engine::Selectable>();
        }
    }
    // With nothing to claim and nothing running, the keys go to the close button.
    return closeButton;
}

void DailyMissionsWindow::ShowTimeLeft() {
    constexpr double day = 24 * 3600;
    if (!Lotmark::Misc::AppTime::Instance()) return;
    // A day end that has already passed gives a negative time, which is shown as zero.
    int left = int(std::clamp(Lotmark::Misc::AppTime::TimeToDayEnd().TotalSeconds(), 0., 2 * day));
    // Sets the text only when the whole second has changed.
    if (std::exchange(shownSeconds, left) == left) return;
    // 3725 seconds read 01:02:05.
    resetTime->SetTextDirectly(Format("{0:00}:{1:00}:{2:00}", left / 3600 % 24, left / 60 % 60, left % 60));
}

} // namespace DailyMissions
