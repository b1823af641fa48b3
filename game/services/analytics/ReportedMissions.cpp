// What the reporter says of a mission's life, from its panel to its end.

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/missions/ChallengeBase.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/model/CustomMissionModule.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/services/analytics/ExponeaReporterModule.h"
#include "game/world/gps/TrafficGPS.h"

namespace Lotmark::Analytics {

using namespace engine;
using Nembrio::Missions::IMission;

namespace {

const char* GameModeOf(const LotmarkMission& mission) {
    return mission.IsMultiplayer() ? "multiplayer" : "singleplayer";
}

std::string ObjectiveTypeOf(const LotmarkMission& mission) {
    if (mission.IsMultiplayer()) return "race";
    const auto* generated = dynamic_cast<const GeneratedMission*>(&mission);
    return generated ? generated->generationData->missionType : mission.missionTargetToDisplay;
}

LevelOpenData PanelOf(const LotmarkMission& mission, bool isFromJoin, const std::string& carName) {
    auto finished = mission.IsMultiplayer() ? CustomMissionModule::MultiplayerMissionsFinishedCount()
                    : mission.IsGenerated() ? CustomMissionModule::QuickJobsFinishedCount()
                                            : CustomMissionModule::CareerMissionsFinishedCount();
    LevelOpenData panel;
    panel.objectiveType = ObjectiveTypeOf(mission);
    panel.gameMode = GameModeOf(mission);
    panel.carName = carName;
    panel.missionName = mission.Identifier();
    panel.levelNumber = finished->Value() + 1;
    panel.enterMethod = isFromJoin ? "join" : "trigger";
    return panel;
}

std::string NameOfDrivenCar() {
    Handle<GameplayState> state = GameplayState::Instance();
    return state && state->VehicleInfo() ? state->VehicleInfo()->id : ExponeaHelper::defaultString;
}

int RatingPointsFor(const LotmarkMission& mission) {
    if (!mission.IsGenerated()) return MiscConfigNode::rateMePointsCareerMission;
    return mission.IsMultiplayer() && mission.position == 0
               ? MiscConfigNode::rateMePointsMultiplayerMissionWon
               : MiscConfigNode::rateMePointsGeneratedMission;
}

} // namespace

void ExponeaReporterModule::LevelOpened(const LotmarkMission& mission, bool isFromJoin, Text carName) {
    Current().levelOpenData = PanelOf(mission, isFromJoin, carName);
    Report(Current().levelOpenData);
}

void ExponeaReporterModule::LevelClosed(const LotmarkMission& mission, bool isFromJoin, Text carName,
                                        int timeFromOpen) {
    Current().levelCloseData.panel = PanelOf(mission, isFromJoin, carName);
    Current().levelCloseData.timeFromOpen = timeFromOpen;
    Report(Current().levelCloseData);
}

void ExponeaReporterModule::JoinClosed(int timeFromAppearing) {
    auto gps = TrafficSystem::GPS::TrafficGPS::Instance();
    Current().joinClosedData.timeFromAppearing = timeFromAppearing;
    Current().joinClosedData.gpsSet = gps && gps->DrawPath() ? "True" : "False";
    Current().joinClosedData.carName = NameOfDrivenCar();
    Report(Current().joinClosedData);
}

void ExponeaReporterModule::GameplayStateLevelLoaded() {
    if (!Moment::isLevelNew) return;
    followingMission.clear();
    loadedLevel = LevelsConfigHelper::LoadedMission();
    if (!loadedLevel || Moment::isOpenWorld) return;

    levelStartData.gameMode = GameModeOf(*loadedLevel);
    levelStartData.objective_type = ObjectiveTypeOf(*loadedLevel);
    levelStartData.carName = NameOfDrivenCar();
    levelStartData.time_before_start = int(loadedLevel->timeBeforeStart);
    levelStartData.missionName = loadedLevel->Identifier();
    levelEndData.ClearToDefault();
    levelEndData.levelStartData = levelStartData;
    Mirror(levelEndData);

    followingMission.push_back(
        loadedLevel->Completed.Add({this, &ExponeaReporterModule::LoadedMissionCompleted}));
    followingMission.push_back(loadedLevel->Failed.Add({this, &ExponeaReporterModule::LoadedMissionFailed}));
    if (auto objectives = loadedLevel->GetFirstComponent<Nembrio::Missions::ObjectivesComponent>())
        followingMission.push_back(
            objectives->ObjectivesReseted.Add([](IMission&) { LoadedMissionReset(); }));
    Report(levelStartData);
}

void ExponeaReporterModule::SetOutcome(Text result, Text failCause) {
    Current().levelEndData.result = result;
    Current().levelEndData.failCause = failCause;
    Mirror(Current().levelEndData);
}

// A job that reaches its goal without a single medal is lost.
void ExponeaReporterModule::LoadedMissionCompleted(IMission&) {
    bool isLost = loadedLevel->IsGenerated() &&
                  std::ranges::none_of(MissionFacts::Challenges(*loadedLevel),
                                       [](const auto& challenge) { return challenge->IsCompleted(); });
    levelEndData.position = loadedLevel->position;
    isLost ? SetOutcome("loss", loadedLevel->failCase) : SetOutcome("win", LotmarkMission::noFail);
}

void ExponeaReporterModule::LoadedMissionFailed(IMission&) {
    const std::string& failCase = loadedLevel->failCase;
    if (loadedLevel->IsAbandoned) return SetOutcome("quit", failCase == "hit_pedestrian" ? failCase : "quit");
    levelEndData.position = loadedLevel->position + 1;
    SetOutcome(failCase == "restart" ? levelEndData.result : "loss", failCase);
}

void ExponeaReporterModule::LoadedMissionReset() {
    SetOutcome("restart", "restart");
}

void ExponeaReporterModule::MissionFinished(const LotmarkMission& mission) {
    ExperienceModule::SaveCompletedMissions();

    auto rewindHuds = Core::UI()->GetWindows<UITimeRewindHud>();
    Current().levelEndData.duration = mission.GetData().TimeLast();
    Current().levelEndData.rewindAmount = rewindHuds.empty() ? 0 : rewindHuds.front()->UseCount();
    Current().levelEndData.pedestrians_hit = mission.pedestriansHit;
    MirrorAndReport(Current().levelEndData);

    if (!TutorialsHandler::MissionIsTutorial(mission.Identifier()))
        PropertyManager::ChangeIntValueBy(MiscConfigNode::rateMePointsPropertyKey, RatingPointsFor(mission));
}

} // namespace Lotmark::Analytics
