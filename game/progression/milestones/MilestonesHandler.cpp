/*
 * Keeps the chain of milestones and the player's place in it. InitMilestones reads the
 * configuration and the saved level, and TakeMilestones sets up the list, now and after each
 * external update. The level doubles as the index of the current milestone, and BeginCurrent
 * either starts it or opens its claim. CompleteMilestone closes that claim, raises the level and
 * begins the next one.
 */
#include "game/progression/milestones/MilestonesHandler.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/player/profile/PlayerProfileManager.h"

namespace Milestones {

using namespace engine;
using Lotmark::PlayerProfileManager;
using Nembrio::Log;

DESCRIBE(MilestonesDataConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(Milestones);
}
DESCRIBE(MilestonesDataImportConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(DescriptionID).FIELD(CountFromStart).FIELD(UseDistance);
    c.FIELD(ObjectiveType).FIELD(ObjectiveParam_1).FIELD(ObjectiveParam_2).FIELD(RewardName_1);
    c.FIELD(RewardAmount_1).FIELD(RewardName_2).FIELD(RewardAmount_2).FIELD(Medal).FIELD(Suppress);
}
DESCRIBE(MilestonesHandler) {
    c.Base<Nembrio::CoreService>();
}

void MilestonesHandler::InitMilestones() {
    // The level property marks the set-up as done; a second call would subscribe and load again.
    if (Current().currentMilestoneID) return;
    Current().config = MilestonesDataConfig::Read();
    Current().updates = Current().config->UpdatedExternally.Add(&TakeMilestones);
    Current().currentMilestoneID = Core::Data()->GetProperty<int>(
        Lotmark::PropertyManager::GetDirectKey(Lotmark::MiscConfigNode::playerMilestoneLevelPropertyKey));
    // A negative level means no valid place yet, so the chain starts at 0.
    if (Current().currentMilestoneID->Value() < 0) PlayerProfileManager::SetPlayerMilestoneLevel(0);
    TakeMilestones();
}

void MilestonesHandler::TakeMilestones() {
    // The old ones must stop listening before the list is replaced, or they would go on counting
    // beside the new ones.
    for (const Ref<BaseMilestone>& old : Current().milestones) old->Deinitialize();
    Current().milestones = Current().config->Milestones;
    // With the chain complete, nothing is loaded and nothing listens. An empty list also counts as
    // complete.
    if (AllMilestonesCompleted())
        return Log::Info("<color=yellow> All milestones are completed, nothing to initialize</color>");

    for (int i = 0; i < std::ssize(Current().milestones); ++i) {
        Current().milestones[i]->Init(i);
        Current().milestones[i]->Verify();
    }
    Log::InfoFormat("<color=yellow> Milestones initialized, current milestone ID: {0}</color>",
                    CurrentMilestoneID());
    // This needs every Init behind it, since Finished reads the record that Init loads.
    BeginCurrent();
}

void MilestonesHandler::Deinitialize() {
    // Ended first, so that no update can set the milestones up again.
    updates.End();
    for (const Ref<BaseMilestone>& milestone : milestones) milestone->Deinitialize();
    prompt.Cancel();
}

int MilestonesHandler::CurrentMilestoneID() {
    // The upper bound is one past the last index and means that all are claimed: with 8
    // milestones, a saved level of 10 is read as 8.
    return Current().currentMilestoneID
               ? std::clamp(Current().currentMilestoneID->Value(), 0, int(Current().milestones.size()))
               : 0;
}

Ref<BaseMilestone> MilestonesHandler::CurrentMilestone() {
    return AllMilestonesCompleted() ? nullptr : Current().milestones[CurrentMilestoneID()];
}

void MilestonesHandler::CompleteMilestone() {
    if (AllMilestonesCompleted()) return;
    // The claim is closed before the level changes, because CurrentMilestone follows the level.
    CurrentMilestone()->SetRequestClaim(false);
    // A request still waiting for a free screen would otherwise open the window for a milestone
    // already claimed.
    Current().prompt.Cancel();
    PlayerProfileManager::SetPlayerMilestoneLevel(CurrentMilestoneID() + 1);
    // Listeners find the new level in place, but the next milestone has not begun yet.
    MilestoneCompleted.Raise();
    if (AllMilestonesCompleted())
        return Log::Info("<color=yellow> All milestones completed! Congratulations!</color>");
    Log::InfoFormat("<color=yellow> Current milestone ID: {0} </color>", CurrentMilestoneID());
    BeginCurrent();
}

void MilestonesHandler::BeginCurrent() {
    Ref<BaseMilestone> current = CurrentMilestone();
    // A milestone active from the start may have finished before its turn, and its claim opens
    // only now. Callers make sure that there is a current one.
    current->Finished() ? current->SetRequestClaim(true) : current->SetActive(true);
}

} // namespace Milestones
