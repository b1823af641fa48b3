/*
 * Runs the pause menu: decides when it may open, shows one of its panels at a time and holds the
 * HUD still meanwhile. All changes of panel go through SwitchTo, which also turns the dragging of
 * the touch controls on and off. OnWillShow locks the HUD and starts the pause, and OnHidden
 * undoes both. Restart, GiveUp and BackOntoRoad do not act at once but hand their action to Hide.
 * The menu also opens when the gamepad in use is gone or the focus is lost, and closes when the
 * loaded mission ends.
 */
#include "game/screens/menus/UIGameplayMenu.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/input/DeviceEvents.h"
#include "engine/render/Curtain.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/Hierarchy.h"
#include "game/audio/EngineInPause.h"
#include "game/common/Moment.h"
#include "game/controls/SteeringModule.h"
#include "game/controls/hud/SteeringHud.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/flow/states/LoadingCover.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/ui/MissionConditions.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/multiplayer/missions/JointVerdict.h"
#include "game/ui/panels/PanelWithEffects.h"
#include "game/vehicles/cameras/EndGameAnimation.h"

namespace Lotmark {

using namespace engine;
using OrbitingFollowCamera::EndGameAnimation;

DESCRIBE(UIGameplayMenu) {
    c.Base<Nembrio::UI::StandardWindow>();
    c.FIELD(elementsToShowOnActiveMission).FIELD(elementsToShowInSingleplayerMissions);
    c.FIELD(mainPanel).FIELD(controllsPanel).FIELD(settingsPanel).FIELD(layoutPanel).FIELD(shade);
    c.FIELD(groupPageAddress).FIELD(groupPageButton);
    c.METHOD(Open).METHOD(ShowMainPanel).METHOD(ShowControllsPanel).METHOD(ShowSettingsPanel);
    c.METHOD(ShowLayoutPanel).METHOD(Restart).METHOD(GiveUp).METHOD(BackOntoRoad).METHOD(OpenGroupPage);
}

void UIGameplayMenu::Open() {
    Handle<UIGameplayMenu> menu = Core::UI()->GetWindow<UIGameplayMenu>();
    // Opening is refused while a loading cover or a closed curtain is in the way, and while the
    // animation at the end of a run plays.
    if (!menu || LoadingCover::IsUp() || Curtain::IsClosed() || EndGameAnimation::IsAnyPlaying()) return;
    if (Moment::isRewinding) return; // whose screen, a moment later, would lock it
    // Several events can call this in a row. A menu that already waits in the queue is not asked
    // for twice.
    if (menu->IsHidden() && !menu->IsRegisteredInShowQueue()) menu->Show();
}

Routine UIGameplayMenu::ShowPanel(Handle<PanelWithEffects> panel) {
    co_await Seconds(0.4);
    SwitchTo(panel);
}

void UIGameplayMenu::Restart() {
    auto restart = [] {
        GameplayCommands::OnLevelRestarted();
        GameplayCommands::RestartMission();
    };
    Hide(restart, nullptr);
}

void UIGameplayMenu::GiveUp() {
    // Mission and state are noted at the press and compared again when the action runs, since a
    // mission can end in between. Without a started mission the player simply leaves for the town.
    const Ref<LotmarkMission> mission = LevelsConfigHelper::LoadedMission();
    const bool hasRun = mission && mission->IsStarted(); // its end then leads back to the town
    auto giveUp = [mission, hasRun] {
        // It has ended meanwhile, and its result follows.
        if (hasRun && (!mission->IsStarted() || JointVerdict::IsAwaitedIn(*mission))) return;
        GameplayCommands::OnLevelAbadoned();
        hasRun ? GameplayCommands::AbandonMission() : GameplayCommands::LeaveMissionAndLoadLevel0();
    };
    Hide(giveUp, nullptr);
}

void UIGameplayMenu::BackOntoRoad() {
    auto reset = [] {
        // A level without such a resetter leaves the car where it is.
        if (auto resetter = scenes.Find<ResetCarPosition>()) resetter->ResetToNearestTrafficPoint();
    };
    Hide(reset, nullptr);
}

void UIGameplayMenu::OpenGroupPage() {
    Device::Get<Apps>().OpenAddress(groupPageAddress);
}

void UIGameplayMenu::ProcessBackRequest() {
    if (!IsVisible()) return;
    if (shownPanel == mainPanel) return Hide();
    // From the layout panel the way leads to the controls, from there to the main panel, and from
    // that one out of the menu.
    SwitchTo(shownPanel == layoutPanel ? controllsPanel : mainPanel);
}

void UIGameplayMenu::Initialize() {
    StandardWindow::Initialize();
    for (const Handle<PanelWithEffects>& panel : Panels()) panel->Initialize();
    groupPageButton->SetActive(!groupPageAddress.empty());
    LotmarkMission::MissionFinished.Add(this, [this](LotmarkMission& ended) { CloseWithRun(ended); });
    DeviceEvents::UsedGamepadGone.Add(this, [] {
        if (Moment::IsAtWheel()) Open();
    });
    Core::TarselHost()->ApplicationFocus.Add(this, [](bool hasFocus) {
        // In a joint online game the loss of focus does not open the menu.
        if (!hasFocus && Moment::IsAtWheel() && (Moment::PlaysAlone() || Moment::PlaysOffline())) Open();
    });
}

void UIGameplayMenu::CloseWithRun(const LotmarkMission& ended) {
    // The event reports any mission that ends. Comparing addresses lets only the loaded one close
    // the menu.
    if (&ended != LevelsConfigHelper::LoadedMission().Get()) return;
    ParentHierarchy()->CancelShowRequest(*this);
    if (IsShownOrOnItsWay() && !IsHiding()) Hide();
}

void UIGameplayMenu::OnWillShow() {
    StandardWindow::OnWillShow();
    LockHud();
    // No panel is up while the window comes in; OnShown brings the main one.
    SwitchTo(nullptr);
    for (const auto& element : elementsToShowOnActiveMission) element->UpdateState();
    for (const auto& element : elementsToShowInSingleplayerMissions) element->UpdateState();
    Get<EngineInPause>()->Begin();
    GameplayCommands::OnPauseMenuShowed();
}

void UIGameplayMenu::OnShown() {
    StandardWindow::OnShown();
    ShowMainPanel();
}

void UIGameplayMenu::OnHidden() {
    StandardWindow::OnHidden();
    // Also ends the dragging of controls if the menu closes from the layout panel.
    SwitchTo(nullptr);
    UnlockHud();
    Get<EngineInPause>()->End();
    GameplayCommands::OnPauseMenuHided();
}

// SwitchTo hides and Initialize prepares just what is listed here, so a further panel must be
// added, along with the array's size.
std::array<Handle<PanelWithEffects>, 4> UIGameplayMenu::Panels() const {
    return {mainPanel, controllsPanel, settingsPanel, layoutPanel};
}

void UIGameplayMenu::SwitchTo(Handle<PanelWithEffects> panel) {
    for (const Handle<PanelWithEffects>& each : Panels()) each->HidePanel();
    const Handle<PanelWithEffects> left = std::exchange(shownPanel, panel);
    // The steering is told only when the layout panel is entered or left: main to layout sets
    // true, layout to controls sets false, and main to settings changes nothing.
    bool movesControls = panel == layoutPanel, movedControls = left == layoutPanel;
    shade->SetActive(!movesControls);
    if (auto steering = Steering::SteeringModule::Instance(); steering && movesControls != movedControls)
        steering->DraggableUI->SetValue(movesControls);
    if (!panel) return;
    panel->ShowPanel();
    // If the entry of the panel just left lies inside the new one, the player has gone back, and
    // that entry is selected again.
    const bool isWayBack = left && left->entry && left->entry->Object().IsBelow(panel->Object());
    if (isWayBack) left->entry->Select();
}

// The shade stops only pointers; the keys of the buttons beneath it would still press them.
void UIGameplayMenu::LockHud() {
    for (const auto& hud : Core::UI()->GetWindows<Nembrio::UI::HudWindow>()) {
        bool isBeneath = hud->hudLayer == Nembrio::UI::HudLayer::Default;
        // Windows that are already disabled are not noted, so UnlockHud will not enable what
        // something else has switched off. The steering HUD stays usable.
        if (!isBeneath || !hud->IsEnabled() || As<Steering::UI::SteeringHud>(hud)) continue;
        hud->Disable();
        lockedHud.push_back(hud);
    }
}

void UIGameplayMenu::UnlockHud() {
    // The list is emptied as it is read, so the next pause starts afresh. Windows that are gone or
    // hidden by now are passed over.
    for (const auto& hud : std::exchange(lockedHud, {})) {
        if (hud && hud->IsVisible()) hud->Enable();
    }
}

} // namespace Lotmark
