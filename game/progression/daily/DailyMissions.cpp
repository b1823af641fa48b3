/*
 * Runs the daily cycle: it holds one reusable object for each kind of mission, draws a weighted
 * random set of them each day and keeps the rewards of finished ones in a saved record.
 * InitDailyMissions has to come first; it ties InitMissions to config updates and
 * StartRandomMissions to the end of the day. StartRandomMissions settles the old day by paying,
 * clearing and aborting, and then starts what DrawMissions picked. Finished missions arrive
 * through AddCompletedMission as records, which wait there to be claimed or for the next draw.
 */
#include "game/progression/daily/DailyMissions.h"

#include "engine/base/Random.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"
#include "game/common/Moment.h"
#include "game/common/properties/PropertiesConfigNode.h"
#include "game/common/util/AppTime.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/progression/daily/DailyMissionKinds.h"
#include "game/progression/goals/SavedRecord.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/ui/indicators/IndicatorGroup.h"

namespace DailyMissions {

using namespace engine;
using Lotmark::TutorialsHandler;
using Nembrio::Log;

DESCRIBE(RewardData) {
    c.FIELD(message).FIELD(rewardCurrency).FIELD(rewardAmount).FIELD(objectiveAmount).FIELD(claimed);
    c.FIELD(useSpecialLabel).FIELD(useDistance);
}
DESCRIBE(DailyMissions) {
    c.Base<Nembrio::CoreService>();
}

namespace {

using Groups = std::vector<DailyMissionGroup>;

// In a random order, a group is taken whenever the sum of the weights so far passes the number taken.
Groups PickGroups(Groups groups) {
    // Shuffles from the back: each place n - 1 swaps with a random place from 0 to n - 1, itself
    // included.
    for (int n = int(groups.size()); n >= 2; --n)
        std::swap(groups[n - 1], groups[Random::Shared().Range(0, n)]);
    float remaining = 0;
    for (const DailyMissionGroup& group : groups) remaining += group.groupProbability;
    // A group is picked when its weight takes remaining below threshold, and each pick lowers
    // threshold by 1. With weights 0.5, 0.5 and 1 in that order both start at 2: the first leaves
    // 1.5 and is picked, the second leaves 1, equal to the new threshold, and is passed over, the
    // third leaves 0 and is picked. With weights from 0 to 1, a weight of 1 is picked in any
    // order, a weight of 0 in none, and the number picked is the sum rounded up.
    float threshold = remaining;
    Groups picked;
    for (DailyMissionGroup& group : groups) {
        remaining -= group.groupProbability;
        if (remaining >= threshold) continue;
        threshold -= 1;
        picked.push_back(std::move(group));
    }
    return picked;
}

// Weights that sum up to less than 1 leave a chance of none.
const DailyMissionSetting* PickSetting(const DailyMissionGroup& group) {
    // With weights 0.3 and 0.5, a stage of 0.6 passes the first sum, 0.3, and stops at the second,
    // 0.8; a stage of 0.9 picks nothing.
    float stage = Random::Shared().Value(), sum = 0;
    for (const DailyMissionSetting& setting : group.dailyMissions) {
        sum += setting.inGroupProbability;
        Log::InfoFormat("<color=lime> Stage: {0}, Sum: {1} </color>", stage, sum);
        if (sum >= stage) return &setting;
    }
    return nullptr;
}

} // namespace

void DailyMissions::InitDailyMissions() {
    // The list is filled below and not emptied again, so it also serves as the mark that the setup
    // is done.
    if (!Current().dailyMissions.empty()) return;
    Log::Info("<color=lime> DailyMission init </color>");
    // Null entries go before anything else, because the code that counts and pays looks into each
    // record unchecked.
    std::erase(RewardsToClaim(), nullptr);
    RefreshIndicator();
    Current().dailyMissions = MakeOneOfEachKind();
    Current().config = DailyMissionsConfig::Read();
    // A patch to the config runs InitMissions again on the same mission objects, without a new
    // draw.
    Current().updates = Current().config->UpdatedExternally.Add(&InitMissions);
    InitMissions();

    // This stored flag tells the very first start, which draws at once, from later ones, which
    // draw nothing until the day ends.
    auto cycleStarted =
        Core::Data()->GetProperty<bool>(Lotmark::PropertiesConfigNode::dailyMissionsCycleStartedKey);
    if (!cycleStarted->Value()) {
        Log::Info("<color=lime> Daily mission initialized for the first time </color>");
        cycleStarted->SetValue(true);
        StartRandomMissions();
    }
    Current().dayEnds = Lotmark::Misc::AppTime::OnDayEnded.Add(&StartRandomMissions);
    if (TutorialExpected()) Lotmark::GameplayCommands::StartTutorial(TutorialName);
}

void DailyMissions::InitMissions() {
    for (const Ref<BaseDailyMission>& mission : Current().dailyMissions) mission->Init(*Current().config);
}

void DailyMissions::Deinitialize() {
    // Both handlers are static and reach for the current service, so they must not fire once it is
    // gone.
    updates.End();
    dayEnds.End();
}

bool DailyMissions::TutorialExpected() {
    return !Lotmark::Moment::areLessonsOff && !TutorialsHandler::GetTutorialFinished(TutorialName);
}

void DailyMissions::StartRandomMissions() {
    // Before InitDailyMissions there is nothing to draw from, and the lookups below would find no
    // mission.
    if (Current().dailyMissions.empty()) return;
    Log::Info("<color=lime> Generate new daily missions </color>");
    bool isForTutorial = TutorialExpected();
    if (isForTutorial) { // the easy mission comes again, and pays then
        // A record does not hold its kind's key, so the message identifies it. This has to come
        // before pays is worked out, or the old record would be paid on top of the new one.
        std::erase_if(RewardsToClaim(),
                      [easy = GetMission(TutorialFixedMissionKey)->Message()](const Ref<RewardData>& record) {
                          return record->message == easy;
                      });
    }
    // Taken now, because the next steps mark the records as claimed and clear them, and the save
    // at the end still needs to know.
    bool pays = std::ranges::count(RewardsToClaim(), false, &RewardData::claimed) > 0;
    if (pays) ClaimUnclaimedMissions();
    RemoveCompletedMissions();
    // The same objects are started again below, so the old run has to end first.
    for (const Ref<BaseDailyMission>& mission : Current().dailyMissions) mission->AbortMission();

    Missions drawn = DrawMissions(isForTutorial);
    // This starts the easy mission itself and takes it out of drawn, so the loop below does not
    // start it again with random amounts.
    if (isForTutorial) StartTutorialMission(drawn);
    for (const Ref<BaseDailyMission>& mission : drawn) mission->StartMission();
    // Only a mission that has been started can be finished, so this follows the starts.
    if (isForTutorial && TutorialsHandler::GetTutorialFinished(RequiredTutorial))
        GetMission(TutorialFixedMissionKey)->ForceFinish();
    if (pays) Core::Data()->SaveAllImmediately(); // with the money, or a kill would pay it again
    // Raised last, so that a listener that redraws finds the whole new set.
    DailyMissionsReset.Raise();
}

DailyMissions::Missions DailyMissions::DrawMissions(bool isForTutorial) {
    // A copy, as groups are erased and moved out of it below while the config must stay whole.
    Groups groups = DailyMissionsConfig::Read()->dailyMissionsGroups;
    auto excluded = std::ranges::find(groups, TutorialExcludeGroupId, &DailyMissionGroup::ID);
    if (isForTutorial && excluded != groups.end()) groups.erase(excluded);

    Missions drawn;
    for (const DailyMissionGroup& group : PickGroups(std::move(groups))) {
        // Points into the picked groups, which live until the loop ends.
        const DailyMissionSetting* setting = PickSetting(group);
        // The group was picked but its weights left a gap, so it brings no mission today.
        if (!setting) continue;
        Log::InfoFormat("<color=lime> Mission picked: {0} </color>", setting->key);
        if (Ref<BaseDailyMission> mission = GetMission(setting->key))
            drawn.push_back(mission);
        else
            Log::ErrorFormat("There is no daily mission of the kind {0}", setting->key);
    }
    // False sorts before true, so special missions go last, and the stable sort keeps the random
    // order otherwise. StartTutorialMission relies on this when it looks at the third place.
    std::ranges::stable_sort(drawn, {}, &BaseDailyMission::UseSpecialLabel);
    return drawn;
}

// It takes the place of its own kind, or else of the third ordinary mission.
void DailyMissions::StartTutorialMission(Missions& drawn) {
    constexpr int crates = 1, reward = 5;
    Ref<BaseDailyMission> easy = GetMission(TutorialFixedMissionKey);
    easy->StartMission(crates, reward);
    // The erase runs in every case. If it removed the easy mission, nobody else has to go.
    // Otherwise, of A, B, C and a special one, C is dropped; of A, B and a special one, none is,
    // since the third place is special.
    if (std::erase(drawn, easy) == 0 && drawn.size() > 2 && !drawn[2]->UseSpecialLabel())
        drawn.erase(drawn.begin() + 2);
}

Ref<BaseDailyMission> DailyMissions::GetMission(std::string_view name) {
    // Compares the whole described name, with its namespace, as in TutorialFixedMissionKey.
    auto found = std::ranges::find(Current().dailyMissions, name, &BaseDailyMission::Name);
    return found != Current().dailyMissions.end() ? *found : nullptr;
}

DailyMissions::Missions DailyMissions::GetActiveMissions() {
    Missions active;
    std::ranges::copy_if(Current().dailyMissions, std::back_inserter(active), &BaseDailyMission::Active);
    return active;
}

DailyMissions::Records& DailyMissions::RewardsToClaim() {
    // Loaded on first use, so the records can be reached before the missions are set up. Callers
    // get the live list and change it in place.
    if (!Current().records) Current().records = Lotmark::SavedRecord<Records>("DailyMissionRewardData");
    return *Current().records;
}

void DailyMissions::AddCompletedMission(Ref<RewardData> record) {
    DailyMissionCompleted.Raise();
    RewardsToClaim().push_back(std::move(record));
    RefreshIndicator();
}

void DailyMissions::RemoveCompletedMission(const Ref<RewardData>& record) {
    std::erase(RewardsToClaim(), record);
    RefreshIndicator();
}

void DailyMissions::RemoveCompletedMissions() {
    RewardsToClaim().clear();
    RefreshIndicator();
}

void DailyMissions::ClaimUnclaimedMissions() {
    for (const Ref<RewardData>& record : RewardsToClaim()) {
        // Marks and tests in one step, so a reward that was already claimed is not paid twice. The
        // records stay in the list; StartRandomMissions clears them afterwards.
        if (std::exchange(record->claimed, true)) continue;
        Log::InfoFormat("<color=lime> Reward {0} [{1}] has not been claimed, auto-claiming...",
                        record->rewardCurrency, record->rewardAmount);
        Core::Store()->AddCurrency(record->rewardCurrency, record->rewardAmount);
    }
}

void DailyMissions::RefreshIndicator() {
    // Claimed records remain in the list, so the unclaimed ones are counted rather than its size
    // taken.
    Lotmark::IndicatorGroup::Indicate("DailyMissions",
                                      int(std::ranges::count(RewardsToClaim(), false, &RewardData::claimed)));
}

} // namespace DailyMissions
