#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/missions/generation/MissionTypeData.h"

namespace Lotmark {

// The settings that the generators of jobs and of joint missions both have.
class MissionGeneratorConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(MissionGeneratorConfigNode)

public:
    bool generatorActive = false;
    std::vector<engine::Ref<MissionTypeData>> missionTypeDatas;         // dealt by chance
    std::vector<engine::Ref<MissionTypeData>> preparedMissionTypeDatas; // one after each run of those
    int numberOfRandomMissionsBetweenPreparedOnes = 5;
    float secondsToComplementMission = 10; // before each new one
    float minDistanceBetweenTriggers = 20; // metres
    std::string pathToSpawnedMissionTriggerTemplate;
    std::string pathToMissionCanvasTemplate;
    std::string iconResourcesPath; // only carried along

    std::string Key() const override { return "baseMissionGenerator"; }
    virtual int MaxMissionsCount() const { return 3; }
};

// The settings of the jobs.
class SingleplayerMissionGeneratorConfigNode : public MissionGeneratorConfigNode {
    DESCRIBED(SingleplayerMissionGeneratorConfigNode)

public:
    static constexpr const char* configKey = "SingleplayerMissionGeneratorConfigNode";

    int maxMissionsCount = 3;
    float durationTime = 300;     // seconds for which one is on offer
    bool generateOffline = false; // without a server too

    std::string Key() const override { return configKey; }
    int MaxMissionsCount() const override { return maxMissionsCount; }
};

// Columns of a designer's sheet of counts and times. Nothing depends on them.
class MissionGenerationDataConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(MissionGenerationDataConfigNode)

public:
    std::vector<std::string> OneGeneratedMultiplayerMissionPerNPlayersInLobby;
    std::vector<std::string> OMaxGeneratedSinglePlayerMissionsAvailable;
    std::vector<std::string> GeneratedMultiplayerMissionGeneratingTime;
    std::vector<std::string> GeneratedSinglePlayerMissionGeneratingTime;

    std::string Key() const override { return "MultiplayerMissionGeneratorConfigNode"; }
};

} // namespace Lotmark
