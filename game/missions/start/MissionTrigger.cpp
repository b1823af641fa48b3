/*
 * Holds the mission of a place and opens its panel when the player has waited there. The mission
 * comes from levelName or through SetAssignedMission, and MissionAssigned tells the navigation
 * point, which then opens or closes the trigger. HandleTimerEnd leads to Offer, which makes the
 * mission the selected one, and CallTriggerExit takes that back. The selection is shared with
 * other triggers and with the map's markers, so a trigger has to compare it with its own mission
 * before clearing it.
 */
#include "game/missions/start/MissionTrigger.h"

#include "engine/render/Renderer.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/flow/states/WindowPrompt.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/ui/UIMissionPanel.h"
#include "game/missions/ui/UIMissionReqNotMetPanel.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/screens/menus/UIGameplayMenu.h"
#include "game/screens/signs/MissionCanvas.h"
#include "game/screens/signs/MissionCanvasCreator.h"
#include "game/world/triggers/IVehicleTriggerEnterOverride.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MissionTrigger) {
    c.Base<StayInsideTrigger>().FIELD(levelName).FIELD(autoAssignMission).METHOD(TriggerRemotely);
    c.FIELD(missionCanvas).FIELD(missionCanvasCreator).FIELD(autoSpawnCanvas);
}

namespace {

// A window that waits in the queue counts as up, although it is still hidden.
template <class T>
bool IsWindowUp() {
    Handle<T> window = Core::UI()->GetWindow<T>();
    return window && (!window->IsHidden() || window->IsRegisteredInShowQueue());
}

template <class T>
void CloseOfferWindow() {
    Handle<T> window = Core::UI()->GetWindow<T>();
    if (window && (window->IsVisible() || window->IsShowing())) window->Hide();
}

} // namespace

void MissionTrigger::Offer(const Ref<LotmarkMission>& mission) {
    SelectedMissionController::SetMission(mission);
    // A refused joint mission goes to the mission panel even if the car does not fit, so the panel
    // about the car comes up only when nothing else is in the way.
    bool isRefused = mission->IsMultiplayer() && !MultiplayerMissionManager::Refusal(*mission).empty();
    if (isRefused || mission->AreVehicleRequirementsMet()) {
        if (auto panel = Core::UI()->GetWindow<UIMissionPanel>()) panel->Show();
    } else if (auto panel = Core::UI()->GetWindow<UIMissionReqNotMetPanel>()) {
        panel->Show();
        panel->Populate(mission, -1, nullptr);
    }
}

void MissionTrigger::OnCreated() {
    StayInsideTrigger::OnCreated();
    OnTimerEnd.Add(this, &MissionTrigger::HandleTimerEnd);
    // A mission given before creation is kept, and levelName is then not looked up. The sign comes
    // after this, because it needs the mission.
    if (autoAssignMission && !assignedMission) SetAssignedMission(LevelsConfigHelper::GetMission(levelName));
    HandleMissionCanvas();
}

void MissionTrigger::HandleMissionCanvas() {
    if (!missionCanvas && !missionCanvasCreator) missionCanvasCreator = GetAbove<MissionCanvasCreator>();
    if (!autoSpawnCanvas || !assignedMission) return;
    if (!missionCanvas) return SpawnMissionTrigger();
    // The trigger's own sign is hidden once the mission is completed, but is still given the
    // mission.
    missionCanvas->Object().SetActive(!assignedMission->IsCompleted());
    missionCanvas->Initialize(assignedMission);
}

void MissionTrigger::SpawnMissionTrigger() {
    if (missionCanvasCreator) missionCanvasCreator->SpawnMissionCanvas(*this);
}

void MissionTrigger::OnStarted() {
    // The last moment for a mission to have arrived; with autoAssignMission off, whoever makes the
    // trigger must have given it one by now.
    if (assignedMission) return;
    Nembrio::Log::ErrorFormat("The trigger '{0}' has no mission '{1}'", Object().Name(), levelName);
    SetTriggerEnabled(false);
}

void MissionTrigger::SetAssignedMission(Ref<LotmarkMission> mission) {
    // Giving it the same mission again raises no event. The new one is stored before the event,
    // because MissionNavigationPoint reads AssignedMission() while handling it. Taking the mission
    // away raises it too, so that listeners can let go of the old one.
    if (std::exchange(assignedMission, mission) == mission) return;
    TintGlow();
    MissionAssigned.Raise();
}

bool MissionTrigger::AreRequirementsMet() const {
    return assignedMission && assignedMission->AreVehicleRequirementsMet() &&
           assignedMission->AreCarTypeRequirementsMet();
}

void MissionTrigger::SetTriggerEnabled(bool enabled) {
    StayInsideTrigger::SetTriggerEnabled(enabled);
    if (Handle<SceneObject> glow = Glow()) glow->SetActive(enabled);
}

void MissionTrigger::TriggerRemotely() {
    // The overrides on this object are applied first, as no vehicle has entered to set them off;
    // then the offer follows without the timer.
    for (const auto& entering : Object().GetAll<IVehicleTriggerEnterOverride>()) entering->Apply();
    HandleTimerEnd();
}

void MissionTrigger::HandleTimerEnd() {
    // Keeps an offer from replacing the selected mission while a panel or the menu is open or
    // about to open.
    if (IsWindowUp<UIMissionPanel>() || IsWindowUp<UIMissionReqNotMetPanel>() || IsWindowUp<UIGameplayMenu>())
        return;
    if (!assignedMission) return;
    Offer(assignedMission);
    WindowPrompt::SparePresses(); // he may hold the car with the button that starts the mission
}

void MissionTrigger::CallTriggerExit(Handle<Collider> other) {
    StayInsideTrigger::CallTriggerExit(other);
    // Another mission may have been selected since, for example from its marker on the map. Its
    // selection and its panel must survive the player's leaving this trigger.
    if (SelectedMissionController::Mission() != assignedMission) return;
    SelectedMissionController::SetMission(nullptr);
    CloseOfferWindow<UIMissionPanel>();
    CloseOfferWindow<UIMissionReqNotMetPanel>();
}

Handle<SceneObject> MissionTrigger::Glow() const {
    // A trigger without children has no glow, so callers have to check for null.
    return Object().Children().empty() ? nullptr : Handle<SceneObject>(Object().Children().front());
}

void MissionTrigger::TintGlow() {
    if (!assignedMission || !Glow()) return;
    Overrides tint;
    tint.Set(PropertyId::Of("_TintColor"), assignedMission->MissionColor());
    for (const Handle<Renderer>& renderer : Glow()->GetAllBelow<Renderer>(true)) renderer->SetOverrides(tint);
}

} // namespace Lotmark
