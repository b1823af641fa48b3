/*
 * Ties the stages of a level to its mission. StartMission starts the first stage, subscribes to
 * the mission's end and its rewards, and only then starts tracking and the mission itself.
 * Completion and failure each have a handler that records the time and reports the run. The
 * subscriptions in awaitingEnd double as the sign that a run is open, so whatever ends a run
 * clears them.
 */
#include "game/missions/finish/LotmarkFinishController.h"

#include "framework/core/logging/Log.h"
#include "framework/missions/ChallengeBase.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "framework/missions/rewards/RewardsComponent.h"
#include "game/common/GameplayEvents.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/services/analytics/GameReporter.h"

namespace Lotmark::Missions {

using namespace engine;
using Analytics::GameReporter;
using Nembrio::Missions::IMission;

DESCRIBE(LotmarkFinishController) {
    c.Base<GameFinishMonitor::GameFinishController>();
}

// The mission's class is only declared in the header.
LotmarkFinishController::LotmarkFinishController() = default;
LotmarkFinishController::~LotmarkFinishController() = default;

void LotmarkFinishController::OnCreated() {
    // A restart records an open run as lost; an unload only ends the tracking and records no time.
    GameplayEvents::GameWillRestart.Add(this, &LotmarkFinishController::RecordLostRun);
    GameplayEvents::LevelWillUnload.Add(this, &LotmarkFinishController::EndTracking);
}

void LotmarkFinishController::StartMission() {
    RegisterControllers();
    Ref<LotmarkMission> loaded = LevelsConfigHelper::LoadedMission();
    auto holder = loaded ? loaded->GetFirstComponent<Nembrio::Missions::ObjectivesComponent>() : nullptr;
    // Without objectives the stages have still started, but no mission is tracked and no end is
    // reported.
    if (!holder || holder->Objectives().empty()) return;

    mission = loaded;
    mission->StopTracking(); // the controllers find their objectives when it begins
    awaitingEnd.clear();
    // These come before tracking and start, so that an end or a reward raised during either is
    // heard.
    awaitingEnd.push_back(mission->Completed.Add({this, &LotmarkFinishController::HandleMissionCompleted}));
    awaitingEnd.push_back(mission->Failed.Add({this, &LotmarkFinishController::HandleGameFailed}));
    FollowRewards();
    mission->StartTracking();
    if (mission->IsMultiplayer())
        LotmarkMission::overrideRequirements = true; // who has left since holds nobody up
    mission->Start();
}

// Not all that a mission lists is paid in each run: much is given only once.
void LotmarkFinishController::FollowRewards() {
    using namespace Nembrio::Missions;
    paidRewards.clear();
    auto follow = [this](const Ref<RewardsComponent>& payer) {
        if (!payer) return;
        awaitingEnd.push_back(payer->RewardAcquired.Add(
            [this](IMission&, RewardBase& reward) { paidRewards.emplace_back(&reward); }));
    };
    follow(mission->GetFirstComponent<RewardsComponent>());
    for (const auto& challenge : MissionFacts::Challenges(*mission)) follow(challenge->rewardsComponent);
}

void LotmarkFinishController::HandleMissionCompleted(IMission&) {
    // Cleared first, so that a restart after the win finds no open run to record as lost. Rewards
    // acquired from here on are not collected for the report.
    awaitingEnd.clear();
    Nembrio::Log::Info("MISSION '" + mission->Identifier() + "' COMPLETED");
    for (const auto& reward : std::exchange(paidRewards, {})) GameReporter::CollectReward(reward);
    GameReporter::ReportRewards("mission");
    mission->GetData().SetTimeLast(SharedProperties::ElapsedTime()->Value());
    GameReporter::MissionFinished(*mission);
    if (Handle<GameplayState> state = GameplayState::Instance()) state->OnGameFinished();
}

void LotmarkFinishController::HandleGameFailed(IMission&) {
    RecordLostRun();
    GameReporter::MissionFinished(*mission);
}

void LotmarkFinishController::RecordLostRun() {
    // A run that is already won, lost or ended has no subscriptions left, so no second time is
    // written. While there are some, mission is set.
    if (awaitingEnd.empty()) return;
    awaitingEnd.clear();
    mission->GetData().SetTimeLastOfLostRun(SharedProperties::ElapsedTime()->Value());
}

void LotmarkFinishController::EndTracking() {
    awaitingEnd.clear();
    // Both the unload and OnDestroyed lead here; the exchange leaves null behind, so the second
    // call has nothing to stop.
    Ref<LotmarkMission> tracked = std::exchange(mission, nullptr);
    if (tracked && tracked->IsInitialized()) tracked->StopTracking();
}

} // namespace Lotmark::Missions
