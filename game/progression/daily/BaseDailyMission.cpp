/*
 * The state of one daily mission lives in saved properties and moves from start through progress
 * to completion. Init must come first, as it fetches the properties that the other methods
 * dereference, and it resumes a mission that was running. StartMission writes amounts and reward
 * and then begins to listen; progress arrives through IncreaseObjectiveDone, and FinishMission
 * passes a record of the result to DailyMissions.
 */
#include "game/progression/daily/BaseDailyMission.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "game/progression/daily/DailyMissions.h"
#include "game/progression/daily/DailyMissionsWindow.h"
#include "game/progression/goals/SavedRecord.h"
#include "game/ui/windows/UIWindowsManager.h"

#include <cmath>

namespace DailyMissions {

using namespace engine;
using Nembrio::Log;

DESCRIBE(BaseDailyMission) {
    c.Base<Lotmark::Goal>();
}

namespace {

// The earliest group that lists the kind wins, and later entries for it are ignored. A kind found
// nowhere gets a default setting.
DailyMissionSetting FirstSettingOf(const DailyMissionsConfig& config, const std::string& kind) {
    for (const DailyMissionGroup& group : config.dailyMissionsGroups) {
        auto found = std::ranges::find(group.dailyMissions, kind, &DailyMissionSetting::key);
        if (found != group.dailyMissions.end()) return *found;
    }
    return {};
}

} // namespace

void BaseDailyMission::Init(const DailyMissionsConfig& config) {
    std::string name = Name();
    settings = FirstSettingOf(config, name);
    // Every key begins with the described name, so under a changed name the earlier progress would
    // no longer be found.
    objectiveDone = Core::Data()->GetProperty<float>(name + "_objDone");
    inProgress = Core::Data()->GetProperty<bool>(name + "_inProgress");
    objectiveQuantity = Core::Data()->GetProperty<int>(name + "_quantity");
    rewardCurrency = Core::Data()->GetProperty<std::string>(name + "_rewardCurrency");
    rewardAmount = Core::Data()->GetProperty<int>(name + "_rewardAmount");
    Log::InfoFormat("<color=lime> Initialized {0} </color>", name);
    // The saved flag alone decides whether it listens again, and the progress is not reset.
    Enable(Active());
}

std::string BaseDailyMission::Name() const {
    return std::string(GetClass().Name());
}

std::string BaseDailyMission::Message() const {
    std::string message = settings.message;
    std::size_t place = message.find("{0}");
    // Only the first placeholder is replaced, and a message without one is returned unchanged.
    return place == message.npos ? message : message.replace(place, 3, std::to_string(ObjectiveAmount()));
}

void BaseDailyMission::Enable(bool state) {
    // Old listeners go first in either case, so enabling twice does not count one event twice.
    StopListening();
    DropCarriedMetres();
    if (!state) return;
    RememberLook();
    OnEnabled();
}

// A patch may take its setting out while it runs. It can be finished all the same, and keeps its title.
void BaseDailyMission::RememberLook() {
    Ref<RewardData> look = Lotmark::SavedRecord<RewardData>(Name() + "_look");
    // A setting with a key is current and refreshes the saved look. An empty key means that the
    // config lacks this kind, and then the look is read back from the save.
    if (!settings.key.empty()) {
        look->message = settings.message;
        look->useDistance = settings.useDistance;
        look->useSpecialLabel = settings.useSpecialLabel;
        return;
    }
    settings.message = look->message;
    settings.useDistance = look->useDistance;
    settings.useSpecialLabel = look->useSpecialLabel;
}

void BaseDailyMission::StartMission(int objectiveAmountOverride, int rewardAmountOverride) {
    if (settings.rewards.empty() || !settings.rewards[0])
        return Log::ErrorFormat("The daily mission {0} has no setting with a reward", Name());
    if (!RequirementsMet())
        return Log::InfoFormat("<color=lime> {0}: Mission cannot be started- player did not met requirements "
                               "for this mission.</color>",
                               Name());
    // The currency is drawn before anything is written, so an empty result leaves the saved state
    // untouched.
    std::string currency = settings.rewards[0]->Generate();
    if (currency.empty()) return;

    Log::InfoFormat("<color=lime> {0}: Mission started</color>", Name());
    inProgress->SetValue(true);
    objectiveDone->SetValue(0);
    // A mission that asks for all of something takes its amount from the subclass and ignores the
    // override. Otherwise a nonzero override comes before the drawn quantity.
    if (settings.objectiveQuantityAll)
        objectiveQuantity->SetValue(GetAllObjectivesAmount());
    else
        objectiveQuantity->SetValue(objectiveAmountOverride ? objectiveAmountOverride
                                                            : settings.DrawQuantity());
    rewardCurrency->SetValue(currency);
    // This has to follow the writing of the objective, since the reward is worked out from
    // ObjectiveAmount().
    rewardAmount->SetValue(rewardAmountOverride ? rewardAmountOverride
                                                : settings.GetRewardAmount(ObjectiveAmount()));
    Enable(true);
}

void BaseDailyMission::AbortMission() {
    inProgress->SetValue(false);
    Enable(false);
}

void BaseDailyMission::ForceFinish() {
    if (!Active()) return;
    objectiveDone->SetValue(float(ObjectiveAmount()));
    FinishMission();
}

void BaseDailyMission::GoToMission() {
    Lotmark::UIWindowsManager::HideWindow<DailyMissionsWindow>();
    OpenPlace();
}

void BaseDailyMission::IncreaseObjectiveDone(float step) {
    if (!Active()) return;
    float before = ObjectiveDone();
    // Progress is kept in hundredths, so from 0 a step of 0.004 rounds back to 0. Very small steps
    // have to be gathered before they are passed in.
    objectiveDone->SetValue(std::round((before + step) * 100) / 100); // or 300 hundredths fall short of 3
    if (settings.objectiveQuantityAll)
        Log::InfoFormat("<color=lime> {0}: Objective accomplished [step-All]</color>", Name());
    else if (IsWorthALogLine(before, ObjectiveDone()))
        Log::InfoFormat("<color=lime> {0}: Objective accomplished [{1}/{2}]</color>", Name(), ObjectiveDone(),
                        ObjectiveAmount());
    if (ObjectiveDone() >= float(ObjectiveAmount())) FinishMission();
}

void BaseDailyMission::FinishMission() {
    // The mission is stopped before its completion is reported, so it no longer listens to what
    // the report sets off. Stopping clears only the flag, and the amounts and reward can still be
    // read for the record.
    AbortMission();
    Log::InfoFormat("<color=lime> {0}: Mission complete!</color>", Name());
    auto record = Make<RewardData>();
    // The title is stored with its number already filled in, so the record does not depend on what
    // this mission draws next.
    record->message = Message();
    record->rewardCurrency = RewardCurrency();
    record->rewardAmount = RewardAmount();
    record->objectiveAmount = ObjectiveAmount();
    record->useSpecialLabel = UseSpecialLabel();
    record->useDistance = UseDistance();
    DailyMissions::AddCompletedMission(record);
}

} // namespace DailyMissions
