#include "game/missions/finish/LotmarkFinishController.h"

#include "framework/core/logging/Log.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/player/profile/ExperienceModule.h"

namespace Lotmark::Missions {

using namespace engine;
using Nembrio::Missions::IMission;

DESCRIBE(LotmarkFinishController) {
    c.Base<GameFinishMonitor::GameFinishController>();
}

// The mission's class is only declared in the header.
LotmarkFinishController::LotmarkFinishController() = default;
LotmarkFinishController::~LotmarkFinishController() = default;

void LotmarkFinishController::OnCreated() {
    GameplayState::GameWillRestart.Add(this, &LotmarkFinishController::RecordLostRun);
    GameplayState::LevelWillUnload.Add(this, &LotmarkFinishController::EndTracking);
}

void LotmarkFinishController::StartMission() {
    RegisterControllers();
    Ref<LotmarkMission> loaded = LevelsConfigHelper::lastLoadedMission;
    auto holder = loaded ? loaded->GetFirstComponent<Nembrio::Missions::ObjectivesComponent>() : nullptr;
    if (!holder || holder->Objectives().empty()) return;

    mission = loaded;
    mission->StopTracking(); // the controllers find their objectives when it begins
    awaitingEnd.clear();
    awaitingEnd.push_back(mission->Completed.Add({this, &LotmarkFinishController::HandleMissionCompleted}));
    awaitingEnd.push_back(mission->Failed.Add({this, &LotmarkFinishController::HandleGameFailed}));
    mission->StartTracking();
    if (mission->IsMultiplayer())
        LotmarkMission::overrideRequirements = true; // who has left since holds nobody up
    mission->Start();
}

void LotmarkFinishController::HandleMissionCompleted(IMission&) {
    awaitingEnd.clear();
    Nembrio::Log::Info("MISSION '" + mission->Identifier() + "' COMPLETED");
    mission->GetData().SetTimeLast(SharedProperties::ElapsedTime()->Value());
    ExperienceModule::SaveCompletedMissions();
    if (Handle<GameplayState> state = GameplayState::Instance()) state->OnGameFinished();
}

void LotmarkFinishController::HandleGameFailed(IMission&) {
    RecordLostRun();
    ExperienceModule::SaveCompletedMissions();
}

void LotmarkFinishController::RecordLostRun() {
    if (awaitingEnd.empty()) return;
    awaitingEnd.clear();
    mission->GetData().SetTimeLastOfLostRun(SharedProperties::ElapsedTime()->Value());
}

void LotmarkFinishController::EndTracking() {
    awaitingEnd.clear();
    Ref<LotmarkMission> tracked = std::exchange(mission, nullptr);
    if (tracked && tracked->IsInitialized()) tracked->StopTracking();
}

} // namespace Lotmark::Missions
