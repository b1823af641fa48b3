/*
 * Links a side panel's events to its list of entries and to the window that holds the focus. A
 * pressed entry, a pedal, a hidden panel or a lost focus leads to Retract(), while the entries and
 * the focus window are put away only when OnRetracted arrives. Each loaded level decides whether
 * the panel is shown.
 */
#include "game/screens/hud/SidePanelMenu.h"

#include "framework/ui/controls/Button.h"
#include "framework/ui/windows/FreeWindow.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/controls/PlayerInput.h"
#include "game/ui/panels/UISidePanel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SidePanelMenu) {
    c.Base<Component>().FIELD(entries).FIELD(focus);
}

void SidePanelMenu::OnCreated() {
    using Nembrio::UI::Button;
    panel = Get<UISidePanel>();
    entries->SetActive(false);
    for (const Handle<Button>& entry : entries->GetAllBelow<Button>(true))
        entry->Click.Add(this, [this](Button&) { Retract(); });
    GameplayEvents::LevelLoaded.Add(this, &SidePanelMenu::FollowLevel);
    // These two events belong to the class and not to one panel, so TakeKeys() and LeaveKeys()
    // first check the state of their own.
    UISidePanel::OnExtend.Add(this, &SidePanelMenu::TakeKeys);
    UISidePanel::OnRetracted.Add(this, &SidePanelMenu::LeaveKeys);
    panel->WillHide.Add(this, &SidePanelMenu::Retract);
    if (focus) focus->Unfocused.Add(this, &SidePanelMenu::Retract);
}

// Who takes a pedal on the screen wants to drive on; it is in reach beside the panel.
void SidePanelMenu::OnFrame() {
    const Steering::PlayerInput& pedals = Steering::PlayerInput::Instance();
    bool isPedalHeld = pedals.Throttle() > 0 || pedals.Brakes() > 0;
    // Only a new press counts: a pedal that was held already doesn't close a panel that comes out
    // meanwhile.
    if (!std::exchange(wasPedalHeld, isPedalHeld) && isPedalHeld) Retract();
}

void SidePanelMenu::FollowLevel() {
    bool belongs = Moment::isOpenWorld && !Moment::IsLesson();
    // Equal values mean that the panel is in the wrong state: it belongs but is hidden, or it
    // doesn't and is shown.
    if (belongs == panel->IsHidden()) belongs ? panel->Show() : panel->Hide();
}

void SidePanelMenu::TakeKeys() {
    if (!panel->IsExtended()) return;
    entries->SetActive(true);
    if (focus && focus->IsHidden()) focus->Show();
}

void SidePanelMenu::LeaveKeys() {
    if (panel->IsExtended()) return;
    entries->SetActive(false);
    if (focus && !focus->IsHidden()) focus->Hide();
}

void SidePanelMenu::Retract() {
    panel->RetractIfExtended();
}

} // namespace Lotmark
