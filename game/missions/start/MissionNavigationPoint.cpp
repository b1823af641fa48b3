/*
 * Decides whether the trigger on the same object is open, and announces its mission when that is
 * new. An assigned mission or progress in its requirements leads through
 * HandleRequirementStatusChanged to HandleMissionUnlocked, which sets the trigger and the point.
 * Windows come by another path, HandleTrackingStarted, and may come later; awaitsMinimap carries
 * an announcement over to them.
 */
#include "game/missions/start/MissionNavigationPoint.h"

#include "framework/missions/requirements/RequirementsComponent.h"
#include "game/common/Moment.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/requirements/ProgressRequirements.h"
#include "game/missions/start/MissionTrigger.h"
#include "game/world/map/MinimapWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MissionNavigationPoint) {
    c.Base<NavigationPoint>().FIELD(enableInTutorial).FIELD(disableMinimapIcon);
}

Ref<LotmarkMission> MissionNavigationPoint::Mission() const {
    Handle<MissionTrigger> trigger = Get<MissionTrigger>();
    return trigger ? trigger->AssignedMission() : nullptr;
}

bool MissionNavigationPoint::DisabledByTutorial() const {
    return disableMinimapIcon && !Moment::areLessonsOff && Moment::isNewPlayer;
}

std::string MissionNavigationPoint::TranslatedName() const {
    return Mission() ? Mission()->TranslatedTitle() : "";
}

void MissionNavigationPoint::OnCreated() {
    // Leaves before the base call and the subscription, so a point without enableInTutorial stays
    // out of a lesson even if a mission is assigned later.
    if (Moment::IsLesson() && !enableInTutorial) {
        if (Handle<MissionTrigger> closed = Get<MissionTrigger>()) closed->SetTriggerEnabled(false);
        return;
    }
    NavigationPoint::OnCreated();
    missionTrigger = Get<MissionTrigger>();
    if (!missionTrigger) return;
    missionTrigger->MissionAssigned.Add(this, &MissionNavigationPoint::HandleMissionAssigned);
    // The trigger may have got its mission before the subscription above, and that event will not
    // come again.
    HandleMissionAssigned();
}

void MissionNavigationPoint::HandleMissionAssigned() {
    // Ends before the check for a mission, so that progress in the former mission's requirements
    // no longer moves this trigger, even when no new one follows.
    watchingRequirements.End();
    if (!Mission()) return;
    icon = Mission()->Symbol();
    auto needs = Mission()->GetFirstComponent<Nembrio::Missions::RequirementsComponent>();
    canBeDiscovered = needs && needs->GetFirstRequirement<DiscoverRequirement>();
    if (needs) {
        watchingRequirements = needs->RequirementProgressChanged.Add(
            {this, [this](auto&, auto&) { HandleRequirementStatusChanged(); }});
    }
    HandleRequirementStatusChanged();
}

void MissionNavigationPoint::HandleRequirementStatusChanged() {
    if (ActiveByDefault || Mission()->IsUnlocked())
        HandleMissionUnlocked();
    else
        missionTrigger->SetTriggerEnabled(false);
}

// A replay that is lost does not make the mission new again.
void MissionNavigationPoint::HandleMissionUnlocked() {
    bool isNew = !Mission()->WasCompleted();
    // A mission that was completed and can't be repeated closes its trigger. One that can be
    // repeated stays open, but is not announced below.
    bool isOffered = (isNew || Mission()->AllowRepeating()) && missionTrigger->IsOnOffer();
    missionTrigger->SetTriggerEnabled(isOffered);
    SetKnown(isOffered);
    if (!isNew || !isOffered) return;
    NotifyAboutNewMission();
    SelectedMissionController::OnMissionTriggerEnabled(missionTrigger);
}

void MissionNavigationPoint::NotifyAboutNewMission() {
    // Stays set if the loop meets no minimap; HandleTrackingStarted then announces the mission
    // when one comes.
    awaitsMinimap = true;
    for (const Handle<NavigationWindow>& window : NavigationWindow::Tracking()) {
        Handle<MinimapWindow> minimap = As<MinimapWindow>(window);
        if (!minimap) continue;
        minimap->PlayNewMissionEffects();
        Mission()->GetData().wasUnlocked = true;
        awaitsMinimap = false;
    }
}

void MissionNavigationPoint::HandleTrackingStarted(Handle<NavigationWindow> window) {
    bool isMinimap = bool(As<MinimapWindow>(window));
    // Another kind of window leaves awaitsMinimap as it is, since the exchange runs only for a
    // minimap. wasUnlocked is kept with the mission's data, so one that was announced before is
    // not announced again here.
    if (isMinimap && std::exchange(awaitsMinimap, false) && !Mission()->GetData().wasUnlocked)
        NotifyAboutNewMission();
    if (isMinimap && DisabledByTutorial()) return;

    Handle<NavigationItem> item = window->AddPoint(*this);
    if (!item) return;
    // Listeners hear only of a marker that differs from the last one, not of a window that hands
    // back the same.
    if (std::exchange(navigationItem, item) != item) NavigationItemCreated.Raise(missionTrigger, item);
    window->SetState(*this);
    window->OnPointAdded(*this);
}

} // namespace Lotmark
