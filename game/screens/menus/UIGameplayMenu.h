#pragma once

#include "framework/ui/windows/StandardWindow.h"

namespace Lotmark {

class LotmarkMission;
class PanelWithEffects;
class ShowElementIfMissionActive;
class ShowElementIfSingleplayerMission;

// The pause. The town lives on; only the player's car stands still, and the clock of a mission that he plays
// alone. Who plays alone gets it too when another window takes the keyboard.
class UIGameplayMenu final : public Nembrio::UI::StandardWindow, public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(UIGameplayMenu)

public:
    std::vector<engine::Handle<ShowElementIfMissionActive>> elementsToShowOnActiveMission;
    std::vector<engine::Handle<ShowElementIfSingleplayerMission>> elementsToShowInSingleplayerMissions;
    engine::Handle<PanelWithEffects> mainPanel;
    engine::Handle<PanelWithEffects> controllsPanel;
    engine::Handle<PanelWithEffects> settingsPanel;
    engine::Handle<PanelWithEffects> layoutPanel; // over the touch controls, while the player moves them
    engine::Handle<engine::SceneObject> shade;
    std::string groupPageAddress; // empty: there is no button for it
    engine::Handle<engine::SceneObject> groupPageButton;

    static void Open(); // unless it is open, or the player is not at the wheel

    void ShowMainPanel() { SwitchTo(mainPanel); }
    void ShowControllsPanel() { SwitchTo(controllsPanel); }
    void ShowSettingsPanel() { SwitchTo(settingsPanel); }
    void ShowLayoutPanel() { SwitchTo(layoutPanel); }
    engine::Routine ShowPanel(engine::Handle<PanelWithEffects> panel); // after a moment

    void Restart();
    void GiveUp();
    void BackOntoRoad();
    void OpenGroupPage();

    void ProcessBackRequest() override; // one panel back, and from the main one to the road

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnShown() override;
    void OnHidden() override;

private:
    std::array<engine::Handle<PanelWithEffects>, 4> Panels() const;
    void SwitchTo(engine::Handle<PanelWithEffects> panel); // none: all are hidden
    void CloseWithRun(const LotmarkMission& ended);
    void LockHud();
    void UnlockHud();

    engine::Handle<PanelWithEffects> shownPanel;
    std::vector<engine::Handle<Nembrio::UI::Window>> lockedHud;
};

} // namespace Lotmark
