#pragma once

#include "framework/core/services/RunningService.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/generation/MissionGeneratorConfigNode.h"

namespace engine {
class Template;
}

namespace Lotmark {

namespace Missions {
class MissionTemplate;
} // namespace Missions

// Makes the quick jobs: deals a kind, has a route found, keeps the record in the save, and builds the mission
// of a record when it is wanted. What cannot be made is none, with one warning for each cause.
class SingleplayerMissionsGenerator : public Nembrio::RunningService<SingleplayerMissionsGenerator> {
    DESCRIBED(SingleplayerMissionsGenerator)

public:
    using Record = engine::Ref<GeneratedMissionData>;
    using Type = engine::Ref<MissionTypeData>;

    static SingleplayerMissionGeneratorConfigNode& Config() { return *Current().config; }
    static bool IsGenerationActive() { return Current().config && Current().config->generatorActive; }
    static float GetTimeBetweenComplementing() { return Current().config->secondsToComplementMission; }
    static engine::Ref<engine::Template> GetMissionTriggerTemplate();
    static engine::Ref<engine::Template> GetMissionCanvasTemplate();
    static engine::DateTime CurrentTime() { return GeneratedMission::CurrentTime(); }

    static std::vector<Record>& Records(); // as they are saved
    static int MissionsCount() { return int(Records().size()); }
    static bool IsEnoughMissions(); // for the selected car

    static Type GetMissionTypeData();                             // deals the next
    static Type GetMissionTypeData(std::string_view missionType); // deals one when there is none of that name
    static Record GenerateMissionData(const TakenPlaces& activeMissions);
    // Draws routes until one makes sense to a driver. Where the town has none, the last will do.
    static GeneratedRoute FindRoute(const MissionTypeData& type, const TakenPlaces& activeMissions);

    static engine::Ref<Missions::MissionTemplate> GetMissionTemplate(const MissionTypeData& type);
    static engine::Ref<GeneratedMission> GetDataFromTemplate(const MissionTypeData& type);
    static engine::Ref<GeneratedMission> GetOrCreateMissionFromData(Record data);

    static void FitToClock(GeneratedMissionData& data); // after that was set back

    // With its record. It can still be tried again while its level is loaded.
    static void RemoveMission(engine::Ref<GeneratedMission> mission);
    static void RemoveMissionData(Record data);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    static void WarnOnce(const std::string& cause);

    engine::Ref<SingleplayerMissionGeneratorConfigNode> config;
    std::vector<engine::Ref<GeneratedMission>> generatedMissions;
    std::set<std::string> warnings;
    engine::Subscription finishing;
};

} // namespace Lotmark
