#pragma once

#include "engine/scene/Template.h"
#include "framework/core/services/RunningService.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/generation/MissionGeneratorConfigNode.h"

namespace Lotmark {

// The settings of the generated joint missions.
class MultiplayerMissionGeneratorConfigNode final : public MissionGeneratorConfigNode {
    DESCRIBED(MultiplayerMissionGeneratorConfigNode)

public:
    static constexpr const char* configKey = "MultiplayerMissionGeneratorConfigNode";

    int numberOfPlayersPerMission = 4;

    std::string Key() const override { return configKey; }
    int MissionsFor(int players) const;
    int MaxMissionsCount() const override; // for the players of the room
};

// Keeps as many generated joint missions on offer as the room has players for. The master publishes a seed
// for each kind, from which every machine makes the same route. He needs no town for that.
class MultiplayerMissionGenerator final : public Nembrio::RunningService<MultiplayerMissionGenerator> {
    DESCRIBED(MultiplayerMissionGenerator)

public:
    using Record = engine::Ref<GeneratedMissionData>;
    using Type = engine::Ref<MissionTypeData>;

    // Of a property of the room; the kind's identifier follows.
    static constexpr std::string_view seedKeyPrefix = "multi_generated_missions_seed";

    static MultiplayerMissionGeneratorConfigNode& Config() { return *Current().config; }
    // Whether the triggers of such missions show.
    static bool IsGenerationActive() { return Current().config && Current().config->generatorActive; }
    static engine::Ref<engine::Template> GetMissionTriggerTemplate();
    static engine::Ref<engine::Template> GetMissionCanvasTemplate();

    static Type FindType(std::string_view missionId); // may be none
    static int SeedOf(const std::string& missionId);  // negative while the room has none of that kind
    static int MissionsCount() { return int(OfferedTypes().size()); }
    static bool IsEnoughMissions();

    static std::vector<Record> GeneratedMissionsDatas(); // a route is made once for a seed
    static Record GenerateMissionData(int seed, const MissionTypeData& type);
    static bool HasOldRoute(const LotmarkMission& mission); // a patch has given its seed another
    static engine::Ref<LotmarkMission> GetMissionTemplate(const MissionTypeData& type); // may be none
    static engine::Ref<GeneratedMission> GetMissionFromData(const Record& data);        // may be none
    static void RefreshTriggers();

    // These act only on the master.
    static void ComplementMultiplayerMissions();
    static void RemoveMission(const std::string& missionId); // another takes its place
    // False when others wait for another route of that kind. At an empty table the first to ask brings his,
    // as a restarted server has forgotten it.
    static bool OfferRoute(const std::string& missionId, int seed);

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    static std::vector<Type> OfferedTypes(); // the ordinary ones first
    static int NewSeed();
    static Type GetMissionTypeData(int seed); // the next to offer; none when all are in use
    static void FitToRoom();

    engine::Ref<MultiplayerMissionGeneratorConfigNode> config;
    std::vector<Record> generatedMissionsData; // as last read
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Lotmark
