/*
 * Runs one milestone from its saved state through counting to the request to be claimed. Init
 * loads the record and resumes counting, and the kinds then report progress, which ends up in
 * SetObjectiveDone. Reaching the amount leads to FinishMission, which stops the counting and asks
 * for the claim only if the milestone is current. Init has to come first, since it sets the ID and
 * the record that the other steps use.
 */
#include "game/progression/milestones/BaseMilestone.h"

#include "engine/base/Maths.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/PlayersCulture.h"
#include "game/progression/goals/SavedRecord.h"
#include "game/progression/goals/ShownCount.h"
#include "game/progression/milestones/MilestonesHandler.h"
#include "game/ui/indicators/IndicatorGroup.h"

namespace Milestones {

using namespace engine;
using Lotmark::ShownCount;
using Nembrio::Log;
using Nembrio::Localization::PlayersCulture;

DESCRIBE(MilestoneData) {
    c.FIELD(objectiveDone).FIELD(active).FIELD(finished).FIELD(claimRequestOpened);
}
// Only the settings are listed. Progress lives in MilestoneData, and the ID and the subscriptions
// are set up while the game runs.
DESCRIBE(BaseMilestone) {
    c.Base<Lotmark::Goal>().FIELD(objectiveAmount).FIELD(activeAtStart).FIELD(useDistance);
    c.FIELD(suppressClaimRequest).FIELD(rewards).FIELD(receiveMedal).FIELD(message).FIELD(objectiveParameter);
}

namespace {

void ShowMilestoneBadge(bool isOn) {
    Lotmark::IndicatorGroup::Indicate("Milestones", isOn);
}

} // namespace

void BaseMilestone::Init(int id) {
    ID = id;
    auto fresh = Make<MilestoneData>();
    fresh->active = activeAtStart;
    data = Lotmark::SavedRecord("MilestonesData_" + std::to_string(id), fresh);
    if (!Finished()) return SetCounting(Active());
    // A finished milestone whose turn has not come stays quiet here; BeginCurrent opens its claim
    // later.
    if (!RequestClaim()) return;
    Tell("still wait to be claimed");
    ShowMilestoneBadge(true);
}

void BaseMilestone::Deinitialize() {
    SetCounting(false);
    occasions.clear();
}

void BaseMilestone::Verify() const {
    if (ID == 0 && !activeAtStart) Log::Error("First milestone is not set as active on start!");
    if (rewards.empty()) Log::ErrorFormat("Milestone id:{0} have no rewards!", ID);
    if (Approximately(objectiveAmount, 0)) Log::ErrorFormat("Milestone id:{0} objective amount is 0!", ID);
    if (message.empty()) Log::ErrorFormat("Milestone id:{0} have no message set!", ID);
}

void BaseMilestone::SetActive(bool isActive) {
    data->active = isActive && !Finished();
    SetCounting(Active());
}

void BaseMilestone::SetCounting(bool counts) {
    // Only a real change gets past this line, so a repeated SetActive(true) does not subscribe a
    // second time.
    if (std::exchange(isCounting, counts) == counts) return;
    Tell(counts ? "activated" : "deactivated");
    if (counts) return OnActivated();
    StopListening();
    OnDeactivated();
}

void BaseMilestone::SetRequestClaim(bool isOpen) {
    // A request that was already open in the save ends here, so after a restart the badge returns
    // but OnClaimRequestOpened does not run again.
    if (std::exchange(data->claimRequestOpened, isOpen) == isOpen) return;
    ShowMilestoneBadge(isOpen);
    occasions.clear();
    if (isOpen && !suppressClaimRequest) OnClaimRequestOpened();
}

// The saved request stays open, so another SetRequestClaim(true) will not bring the occasions
// back.
void BaseMilestone::PutOff() {
    occasions.clear();
}

// The amount may also fall, until the milestone is finished; from then on it is frozen.
void BaseMilestone::SetObjectiveDone(float amount) {
    if (Finished()) return;
    if (IsWorthALogLine(std::exchange(data->objectiveDone, amount), amount))
        Log::InfoFormat("<color=yellow> Milestone {0} objective done ({1}) [{2}/{3}]</color>", ID,
                        GetClass().Name(), amount, objectiveAmount);
    if (Finished()) FinishMission();
}

void BaseMilestone::RaiseObjectiveDoneTo(float amount) {
    if (amount > ObjectiveDone()) SetObjectiveDone(amount);
}

// It raises the amount and does not add to it, so activating again cannot count the past twice:
// with 5 saved, a history of 7 gives 7 and one of 3 leaves 5.
void BaseMilestone::CountHistory(float allEverDone) {
    if (activeAtStart) RaiseObjectiveDoneTo(allEverDone);
}

void BaseMilestone::FinishMission() {
    // The flag keeps it finished even if a later configuration asks for a larger amount.
    data->finished = true;
    SetActive(false);
    if (ID == MilestonesHandler::CurrentMilestoneID()) SetRequestClaim(true);
    Log::InfoFormat("<color=yellow> Milestone {0} finished ({1}) [{2}/{3}]</color>", ID, GetClass().Name(),
                    ObjectiveDone(), objectiveAmount);
}

void BaseMilestone::ForceFinishMission() {
    // Written directly, because SetObjectiveDone would finish the milestone itself and
    // FinishMission would then run twice.
    data->objectiveDone = objectiveAmount;
    FinishMission();
    Core::UI()->ShowWindow(MilestonesHandler::windowKey);
}

void BaseMilestone::RequestShowWindow() {
    MilestonesHandler::Current().prompt.Request();
}

std::string BaseMilestone::ProgressText() const {
    return Format("{0}", objectiveAmount);
}

ShownCount BaseMilestone::ShownProgress() const {
    return ShownCount::Of(Finished() ? objectiveAmount : ObjectiveDone(), objectiveAmount, useDistance);
}

void BaseMilestone::ShowDescriptionIn(Nembrio::UI::Label& label) const {
    ShownCount count = ShownProgress();
    // A distance is written in the player's number format; other kinds supply their own text, such
    // as the name of a car.
    label.SetText(message, useDistance ? Format(PlayersCulture(), "{0}", count.all) : ProgressText(),
                  count.unit);
}

void BaseMilestone::Tell(std::string_view what) const {
    Log::InfoFormat("<color=yellow> Milestone {0} {1} ({2})</color>", ID, what, GetClass().Name());
}

} // namespace Milestones
