/*
 * Keeps the records of the quick jobs in the local save and turns them into missions. A job comes
 * about in two steps: a kind is dealt, its template checked and a route drawn, which gives a
 * record; the mission is built from that record when first asked for and then held for later
 * calls. Records and missions thus stand in two lists joined by the record, and removing a job
 * clears both. The static methods work on the running service, whose config is loaded in
 * Initialize.
 */
#include "game/missions/generation/SingleplayerMissionsGenerator.h"

#include "engine/base/Format.h"
#include "engine/scene/Template.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "game/common/util/AppTime.h"
#include "game/missions/generation/GeneratedComponents.h"
#include "game/missions/generation/MissionTemplatesConfig.h"

namespace Lotmark {

using namespace engine;
using namespace Nembrio::Missions;

DESCRIBE(SingleplayerMissionsGenerator) {
    c.Base<Nembrio::CoreService>();
}

namespace {

using JobRecords = std::vector<Ref<GeneratedMissionData>>;

// Counts the random kinds dealt since the last prepared one. The count is kept with the saved
// data, so the rhythm goes on in the next session.
Ref<Nembrio::SmartProperty<int>> RandomPicksSincePrepared() {
    return Core::Data()->GetProperty<int>("single_random_generated_missions_count", 0,
                                          Core::Data()->DefaultLocalContainerKey());
}

// Gives the mission a generated component of each of the four kinds, even where the template has
// none; that component then stays empty.
void FillComponents(GeneratedMission& mission, const LotmarkMission& from) {
    auto objectives = Make<GeneratedObjectivesComponent>();
    if (auto own = from.GetFirstComponent<ObjectivesComponent>())
        objectives->CreateObjectives(own->Objectives());
    mission.AddComponent(objectives);

    auto requirements = Make<GeneratedRequirementsComponent>();
    if (auto own = from.GetFirstComponent<RequirementsComponent>())
        requirements->CreateRequirements(own->Requirements(), "");
    mission.AddComponent(requirements);

    auto challenges = Make<GeneratedChallengesComponent>();
    if (from.GetFirstComponent<ChallengesComponent>()) challenges->CreateChallenges(from.Challenges(), false);
    mission.AddComponent(challenges);

    auto rewards = Make<GeneratedRewardsComponent>();
    if (auto own = from.GetFirstComponent<RewardsComponent>()) {
        rewards->CreateRewards(own->Rewards());
        rewards->SetAutoAcquire(own->AutoAcquire());
    }
    mission.AddComponent(rewards);
}

} // namespace

void SingleplayerMissionsGenerator::Initialize() {
    using Node = SingleplayerMissionGeneratorConfigNode;
    config = Core::Config()->GetDeserializedPropertyTree<Node>(Node::configKey);
    // A won job must go in the save that holds its pay, or ending the game would offer it again.
    finishing = LotmarkMission::MissionFinished.Add([](LotmarkMission& mission) {
        // The event hands over any LotmarkMission. One that is no generated mission casts to null
        // and is passed over, and a job that ended without being completed keeps its record.
        auto* job = dynamic_cast<GeneratedMission*>(&mission);
        if (job && job->IsCompleted() && !job->IsMultiplayer()) RemoveMissionData(job->generationData);
    });
}

void SingleplayerMissionsGenerator::Deinitialize() {
    // The subscription ends first, so that no finished mission reaches the handler while the
    // others are taken down.
    finishing.End();
    for (const Ref<GeneratedMission>& mission : generatedMissions) mission->Deinitialize();
}

Ref<Template> SingleplayerMissionsGenerator::GetMissionTriggerTemplate() {
    return resources.Load<Template>(Current().config->pathToSpawnedMissionTriggerTemplate);
}

Ref<Template> SingleplayerMissionsGenerator::GetMissionCanvasTemplate() {
    return resources.Load<Template>(Current().config->pathToMissionCanvasTemplate);
}

JobRecords& SingleplayerMissionsGenerator::Records() {
    auto saved = Core::Data()->GetProperty<Ref<JobRecords>>("single_generated_missions_data", nullptr,
                                                            Core::Data()->DefaultLocalContainerKey());
    // There is no list before the first use. The one made here becomes the property's value, and
    // callers change that same list through the returned reference.
    if (!saved->Value()) saved->SetValue(Make<JobRecords>());
    return *saved->Value();
}

bool SingleplayerMissionsGenerator::IsEnoughMissions() {
    // Counts just the records whose kind is offered at present. With a limit of 5 and 5 records, 2
    // of them for another garage, the count is 3 and a further job may be made.
    return std::ranges::count_if(Records(), [](const Record& data) {
               Type type = data ? GetMissionTypeData(data->missionType) : nullptr;
               return type && type->IsMet();
           }) >= Current().config->maxMissionsCount;
}

Ref<MissionTypeData> SingleplayerMissionsGenerator::GetMissionTypeData() {
    Random& random = Random::Shared();
    auto picks = RandomPicksSincePrepared();
    // With 3 random missions between prepared ones, three deals raise the count to 3; the fourth
    // call finds 3 >= 3, sets it back to 0 and deals a prepared kind.
    if (picks->Value() >= Current().config->numberOfRandomMissionsBetweenPreparedOnes &&
        !Current().config->preparedMissionTypeDatas.empty()) {
        picks->SetValue(0);
        return PickFrom(Current().config->preparedMissionTypeDatas, random);
    }
    std::vector<Type> met;
    std::ranges::copy_if(Current().config->missionTypeDatas, std::back_inserter(met),
                         [](const Type& type) { return type->IsMet(); });
    // Nothing was dealt, so the count of picks stays as it is.
    if (met.empty()) {
        WarnOnce("no kind of job suits the player");
        return nullptr;
    }
    picks->SetValue(picks->Value() + 1);
    return PickFrom(met, random);
}

Ref<MissionTypeData> SingleplayerMissionsGenerator::GetMissionTypeData(std::string_view missionType) {
    for (const auto* types :
         {&Current().config->missionTypeDatas, &Current().config->preparedMissionTypeDatas}) {
        for (const Type& type : *types) {
            if (type->name == missionType) return type;
        }
    }
    // A saved record may name a kind that the config does not have. Dealing one in its place moves
    // the count of picks like any other deal.
    return GetMissionTypeData();
}

GeneratedRoute SingleplayerMissionsGenerator::FindRoute(const MissionTypeData& type,
                                                        const TakenPlaces& activeMissions) {
    constexpr int mostDraws = 300;
    GeneratedRoute route;
    for (int draw = 0; draw < mostDraws && type.waypointsGenerator; ++draw) {
        route = type.waypointsGenerator->GenerateWaypointsData(
            type, activeMissions, Current().config->minDistanceBetweenTriggers, -1);
        // A route that cannot be played ends the search as well, and GenerateMissionData refuses
        // it. Only playable routes that make no sense are drawn again, up to the limit.
        if (!type.CanBePlayedOn(route) || type.waypointsGenerator->MakesSense(type, route)) break;
    }
    return route;
}

Ref<GeneratedMissionData>
SingleplayerMissionsGenerator::GenerateMissionData(const TakenPlaces& activeMissions) {
    Type type = GetMissionTypeData();
    // The template is looked for before the route, since a route can cost hundreds of draws and is
    // of no use without a mission to copy.
    if (!type || !GetMissionTemplate(*type)) return nullptr;
    auto data = Make<GeneratedMissionData>();
    data->missionType = type->name;
    data->disapearTime = CurrentTime() + TimeSpan::FromSeconds(Current().config->durationTime);
    data->waypoints = FindRoute(*type, activeMissions);
    // Tested before the record joins the list, so that no job without a playable route gets into
    // the save.
    if (!type->CanBePlayedOn(data->waypoints)) {
        WarnOnce(Format("no route was found for \"{0}\"", type->name));
        return nullptr;
    }
    Records().push_back(data);
    return data;
}

Ref<Lotmark::Missions::MissionTemplate>
SingleplayerMissionsGenerator::GetMissionTemplate(const MissionTypeData& type) {
    using Node = Lotmark::Missions::MissionTemplatesConfig;
    Ref<Node> templates = Core::Config()->GetDeserializedPropertyTree<Node>(Node::configKey);
    auto found = templates ? templates->Find(type.missionTemplate) : nullptr;
    if (!found)
        WarnOnce(Format("\"{0}\" names the unknown template \"{1}\"", type.name, type.missionTemplate));
    return found;
}

Ref<GeneratedMission> SingleplayerMissionsGenerator::GetDataFromTemplate(const MissionTypeData& type) {
    auto missionTemplate = GetMissionTemplate(type);
    if (!missionTemplate) return nullptr;
    auto mission = Make<GeneratedMission>(type.generatedMissionIdentifier, true);
    mission->levelData.scenesToReload.emplace_back().sceneName = type.generatedMissionIdentifier;
    FillComponents(*mission, *missionTemplate);
    mission->TakeSettingsOf(*missionTemplate);
    mission->Initialize();
    // A new job begins without stars, whatever Initialize found for its identifier.
    mission->GetData().starCount = 0;
    return mission;
}

Ref<GeneratedMission> SingleplayerMissionsGenerator::GetOrCreateMissionFromData(Record data) {
    // One record has one mission: asking again with the same record gives the mission that was
    // built the first time.
    for (const Ref<GeneratedMission>& mission : Current().generatedMissions) {
        if (mission->generationData == data) return mission;
    }
    Type type = GetMissionTypeData(data->missionType);
    Ref<GeneratedMission> mission = type ? GetDataFromTemplate(*type) : nullptr;
    // A failed build leaves nothing behind, so a later call tries again.
    if (!mission) return nullptr;
    mission->generationData = data;
    Current().generatedMissions.push_back(mission);
    return mission;
}

void SingleplayerMissionsGenerator::FitToClock(GeneratedMissionData& data) {
    // A new record ends one full duration from now. An end that lies further ahead than that can
    // only come from a clock that was set back, which is why the duration goes along as the
    // measure.
    data.disapearTime =
        Misc::AppTime::EndOfWait(data.disapearTime, TimeSpan::FromSeconds(Current().config->durationTime));
}

void SingleplayerMissionsGenerator::RemoveMission(Ref<GeneratedMission> mission) {
    RemoveMissionData(mission->generationData);
}

// The record is taken by value because callers pass the generationData of a mission that may be
// erased here; the copy keeps it alive through both erasures.
void SingleplayerMissionsGenerator::RemoveMissionData(Record data) {
    std::erase(Records(), data);
    std::erase_if(Current().generatedMissions,
                  [&](const Ref<GeneratedMission>& mission) { return mission->generationData == data; });
}

void SingleplayerMissionsGenerator::WarnOnce(const std::string& cause) {
    // insert reports whether the cause is new. The text holds the kind's name where one is known,
    // so each kind gets its own warning.
    if (Current().warnings.insert(cause).second) Nembrio::Log::WarningFormat("No job was made: {0}.", cause);
}

} // namespace Lotmark
