// What the reporter says of a mission's life, from its panel to its end.

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/missions/ChallengeBase.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/PropertyManager.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/model/CustomMissionModule.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/progression/tutorials/TutorialsHandler.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/services/analytics/GameReporter.h"
#include "game/vehicles/PlayersCar.h"
#include "game/world/gps/TrafficGPS.h"

namespace Lotmark::Analytics {

using namespace engine;
using Nembrio::Missions::IMission;

namespace {

const char* GameModeOf(const LotmarkMission& mission) {
    return mission.IsMultiplayer() ? "multiplayer" : "singleplayer";
}

// Multiplayer is asked first, so a generated mission played by several is still a "race". Other
// generated missions give the type from their generation data, the rest the target text they
// display.
std::string ObjectiveTypeOf(const LotmarkMission& mission) {
    if (mission.IsMultiplayer()) return "race";
    const auto* generated = dynamic_cast<const GeneratedMission*>(&mission);
    return generated ? generated->generationData->missionType : mission.missionTargetToDisplay;
}

LevelOpenData PanelOf(const LotmarkMission& mission, bool isFromJoin, const std::string& carName) {
    // Each kind of mission has its own counter of finished ones. The multiplayer question comes
    // before the generated one, because a mission may be both.
    auto finished = mission.IsMultiplayer() ? CustomMissionModule::MultiplayerMissionsFinishedCount()
                    : mission.IsGenerated() ? CustomMissionModule::QuickJobsFinishedCount()
                                            : CustomMissionModule::CareerMissionsFinishedCount();
    LevelOpenData panel;
    panel.objectiveType = ObjectiveTypeOf(mission);
    panel.gameMode = GameModeOf(mission);
    panel.carName = carName;
    panel.missionName = mission.Identifier();
    // The number is that of the mission about to be played: with 4 finished missions of this kind
    // the panel reports 5.
    panel.levelNumber = finished->Value() + 1;
    panel.enterMethod = isFromJoin ? "join" : "trigger";
    return panel;
}

std::string NameOfDrivenCar() {
    // There may be no car to ask, for which defaultString stands in.
    return PlayersCar::Info() ? PlayersCar::Info()->id : defaultString;
}

// A mission that isn't generated earns the career points, whatever else it is. Among generated
// ones, only a multiplayer mission finished at position 0, the first place, earns the points for a
// win.
int RatingPointsFor(const LotmarkMission& mission) {
    if (!mission.IsGenerated()) return MiscConfigNode::rateMePointsCareerMission;
    return mission.IsMultiplayer() && mission.position == 0
               ? MiscConfigNode::rateMePointsMultiplayerMissionWon
               : MiscConfigNode::rateMePointsGeneratedMission;
}

} // namespace

// The panel is built anew from the mission each time, here and in LevelClosed, so both events
// describe it by the same rules.
void GameReporter::LevelOpened(const LotmarkMission& mission, bool isFromJoin, Text carName) {
    Reporter::Current().levelOpenData = PanelOf(mission, isFromJoin, carName);
    Reporter::Report(Reporter::Current().levelOpenData);
}

void GameReporter::LevelClosed(const LotmarkMission& mission, bool isFromJoin, Text carName,
                               int timeFromOpen) {
    LevelCloseData& closing = Reporter::Current().levelCloseData;
    closing.panel = PanelOf(mission, isFromJoin, carName);
    closing.timeFromOpen = timeFromOpen;
    Reporter::Report(closing);
}

void GameReporter::JoinClosed(int timeFromAppearing) {
    JoinClosedData& join = Reporter::Current().joinClosedData;
    auto gps = TrafficSystem::GPS::TrafficGPS::Instance();
    join.timeFromAppearing = timeFromAppearing;
    // Without a GPS instance, or with one that draws no path, this is "False". The values are
    // texts, not booleans.
    join.gpsSet = gps && gps->DrawPath() ? "True" : "False";
    join.carName = NameOfDrivenCar();
    Reporter::Report(join);
}

void GameReporter::GameplayStateLevelLoaded() {
    // When the level isn't new, the subscriptions and the end record stay as they are, and no
    // second start is reported.
    if (!Moment::isLevelNew) return;
    // Must come before the checks below: even if the next level is the open world, the former
    // mission may no longer write into the end record.
    followingMission.clear();
    loadedLevel = LevelsConfigHelper::LoadedMission();
    if (!loadedLevel || Moment::isOpenWorld) return;

    LevelStartData& start = Reporter::Current().levelStartData;
    LevelEndData& end = Reporter::Current().levelEndData;
    start.gameMode = GameModeOf(*loadedLevel);
    start.objective_type = ObjectiveTypeOf(*loadedLevel);
    start.carName = NameOfDrivenCar();
    // The conversion cuts off the fraction: 3.9 seconds are reported as 3.
    start.time_before_start = int(loadedLevel->timeBeforeStart);
    start.missionName = loadedLevel->Identifier();
    // Clearing comes first, as it would otherwise wipe the start data copied in next. The end
    // report thus repeats how the mission began and carries no outcome of the mission before.
    end.ClearToDefault();
    end.levelStartData = start;
    Reporter::Mirror(end);

    followingMission.push_back(loadedLevel->Completed.Add({this, &GameReporter::LoadedMissionCompleted}));
    followingMission.push_back(loadedLevel->Failed.Add({this, &GameReporter::LoadedMissionFailed}));
    // Not every mission has objectives that can be reset, so this subscription is optional.
    if (auto objectives = loadedLevel->GetFirstComponent<Nembrio::Missions::ObjectivesComponent>())
        followingMission.push_back(objectives->ObjectivesReset.Add([](IMission&) { LoadedMissionReset(); }));
    Reporter::Report(start);
}

// Only notes and mirrors the outcome. The report itself waits for MissionFinished, and until then
// a later call replaces an earlier one.
void GameReporter::SetOutcome(Text result, Text failCause) {
    LevelEndData& end = Reporter::Current().levelEndData;
    end.result = result;
    end.failCause = failCause;
    Reporter::Mirror(end);
}

// A job that reaches its goal without a single medal is lost.
void GameReporter::LoadedMissionCompleted(IMission&) {
    // Only generated missions can be lost this way; any other that completes is a win. none_of
    // also holds for an empty list, so a generated mission without challenges ends as a loss.
    bool isLost = loadedLevel->IsGenerated() &&
                  std::ranges::none_of(MissionFacts::Challenges(*loadedLevel),
                                       [](const auto& challenge) { return challenge->IsCompleted(); });
    Reporter::Current().levelEndData.position = loadedLevel->position;
    isLost ? SetOutcome("loss", loadedLevel->failCase) : SetOutcome("win", LotmarkMission::noFail);
}

void GameReporter::LoadedMissionFailed(IMission&) {
    const std::string& failCase = loadedLevel->failCase;
    // Giving up is a "quit" whatever happened, but a hit pedestrian is kept as the cause. It
    // returns early, so the position in the record is left alone.
    if (loadedLevel->IsAbandoned)
        return SetOutcome("quit", failCase == LotmarkMission::hitPedestrian ? failCase : "quit");
    Reporter::Current().levelEndData.position = loadedLevel->position + 1;
    // A failure caused by "restart" keeps the result noted so far and changes only the cause. If
    // the record says "loss", it stays "loss" with the cause "restart"; for other causes the
    // result is "loss".
    SetOutcome(failCase == "restart" ? Reporter::Current().levelEndData.result : "loss", failCase);
}

// Runs when the objectives are reset, and is public so that others can note a restart too. Result
// and cause are both overwritten.
void GameReporter::LoadedMissionReset() {
    SetOutcome("restart", "restart");
}

void GameReporter::MissionFinished(const LotmarkMission& mission) {
    ExperienceModule::SaveCompletedMissions();

    LevelEndData& end = Reporter::Current().levelEndData;
    // The count of rewinds is kept by the HUD window, so it has to be read while that is still
    // there. With no such window the mission counts as played without rewinding.
    auto rewindHuds = Core::UI()->GetWindows<UITimeRewindHud>();
    end.duration = mission.GetData().TimeLast();
    end.rewindAmount = rewindHuds.empty() ? 0 : rewindHuds.front()->UseCount();
    end.pedestrians_hit = mission.pedestriansHit;
    // The result and the cause were put into this record by SetOutcome, so the handlers for
    // completion or failure must have run by now.
    Reporter::MirrorAndReport(end);

    // Tutorials are reported like other missions but earn no rating points.
    if (!TutorialsHandler::MissionIsTutorial(mission.Identifier()))
        PropertyManager::ChangeIntValueBy(MiscConfigNode::rateMePointsPropertyKey, RatingPointsFor(mission));
}

} // namespace Lotmark::Analytics
